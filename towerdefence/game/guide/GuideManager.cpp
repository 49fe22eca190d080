#include "towerdefence/game/guide/GuideManager.h"

#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/tutorial/GuideTracker.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/views/TDHangUpAlertView.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UIManager.h"
#include "ui/windows/RewardLists.h"

namespace TD {
namespace {

constexpr const char* groupKey = "TD_GRUIDE_GROUP_KEY";
constexpr int32_t nextLineSound = 50;
enum StepState { GoesOn = 0, SavesAndGoesOn = 1, EndsGroup = 2, SavesAndEndsGroup = 3 };

Slot<GuideManager> guideManager;

// True while a window with rewards or another page is open; the guide goes on when he has closed it.
bool WaitsForHim() {
    Ptr<UIView> shown = PageOverBattle();
    if (TopAlert<UIGetRewardsAlert>() || TopAlert<TDHangUpAlertView>())
        shown = ::UIManager::TryGetTopViewAsType<UIAlertView>();
    if (!shown) return false;
    const bool isPaused = BattleManager::GetPlayState() == PlayState::Pause;
    shown->OnViewClosed.AddListener([isPaused] {
        if (isPaused) BattleManager::Pause();  // closing an alert has ended the pause
        GuideManager::GetInstance().StartSteps();
    });
    return true;
}

}  // namespace

GuideManager::GuideManager() = default;
GuideManager& GuideManager::GetInstance() { return *guideManager; }

void GuideManager::Init(const std::string& playerId) {
    mIsEnabled = true;
    if (!mGuideWnd) mGuideWnd = Cast<guide_wnd>(UIManager::OpenWindow("guide_wnd"));
    mPlayerId = playerId;
    mCurGroup = UserDefaultSecured::GetIntForKeyWithUserId(groupKey);
}

void GuideManager::Clear() {
    mCurGroup = 0;
    mCurStep = nullptr;
    mGuideSteps.clear();
    mAddedIds.clear();
    if (const Ref<guide_wnd> window = std::exchange(mGuideWnd, nullptr)) UIManager::CloseWindow(window);
}

// ---- steps ----

bool GuideManager::AddStep(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    if (!mIsEnabled) return false;
    if (!t_guideBeanHF::GetConfig(guideId)) {
        Log::Error("No such step of the tutorial: {0}", guideId);
        return false;
    }
    if (!mAddedIds.insert(guideId).second) return false;
    Log::Info("guide id:{0}", guideId);
    Queue(guideId, addCall, update);
    return true;
}

void GuideManager::AddStepTest(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    mCurGroup = guideId / StepsInGroup;
    mGuideSteps.clear();
    Queue(guideId, addCall, update);
}

void GuideManager::Queue(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    const Ref<GuideStep> step = mGuideSteps.emplace_back(Make<GuideStep>());
    step->m_StepCfg = t_guideBeanHF::GetConfig(guideId);
    step->m_Update = update;
    addCall(*step);
}

void GuideManager::StartSteps() {
    if (IsInGuide() || mGuideSteps.empty() || WaitsForHim()) return;
    const Ref<GuideStep> step = mCurStep = mGuideSteps.front();
    mGuideSteps.pop_front();
    if (const int32_t id = GetCurrentId(); id % StepsInGroup == 0)
        GMTrackerHelperNew::TrackGuide_Progress(
            GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(id / StepsInGroup));
    if (mGuideWnd) mGuideWnd->ShowGuide(step);
    ::UIManager::BackToUIMain(/*autoResume=*/false);  // closes alerts that he needn't answer first
}

void GuideManager::NextStep() {
    const Ref<GuideStep> step = mCurStep;
    if (!step) return;
    const t_guideBeanHF& row = *step->m_StepCfg;
    const int32_t group = mCurGroup, state = row.t_step_state;
    mLastGuideId = row.t_id;
    step->StepFinishCall();
    if (state < GoesOn || state > SavesAndEndsGroup) return;

    mCurStep = nullptr;
    if (state == SavesAndGoesOn || state == SavesAndEndsGroup) SaveGroup(row.t_next_group_id);
    if (state >= EndsGroup) mCurGroup = row.t_next_group_id;
    // Steps that still wait begin with the next lesson's.
    state >= EndsGroup || mGuideSteps.empty() ? OnGuideStepFinishCall(group, row.t_id) : StartSteps();
}

void GuideManager::StepEnd(int32_t guideId) {
    if (!IsInGuide() || GetCurrentId() != guideId) return;
    if (mGuideWnd) mGuideWnd->StepEnd();
    NextStep();
}

void GuideManager::JumpStep() {
    const Ref<GuideStep> step = std::exchange(mCurStep, nullptr);
    if (!step) return;
    mLastGuideId = step->m_StepCfg->t_id;
    SaveGroup(mCurGroup = step->m_StepCfg->t_next_group_id);
    const int32_t group = mLastGuideId / StepsInGroup;
    std::erase_if(mGuideSteps,
                  [group](const Ref<GuideStep>& later) { return later->m_StepCfg->t_id / StepsInGroup == group; });
    // After a skipped drag, he can use all seats again.
    if (Ptr<IBattle> battle = BattleManager::GetBattle())
        battle->GetTowerMover()->m_GuideStartAreaId = battle->GetTowerMover()->m_GuideEndAreaId = NoId;
    BattleManager::Play();
}

void GuideManager::JumpGroup() {
    if (Ptr<const t_guideBeanHF> first = t_guideBeanHF::GetConfig(mCurGroup * StepsInGroup))
        SaveGroup(mCurGroup = first->t_next_group_id);
}

void GuideManager::UpdateStep(Ptr<GuideStep> step) {
    if (mGuideWnd) mGuideWnd->UpdateGuide(step, /*first=*/false);
}

void GuideManager::UpdateMaskShape(GuideMaskShape shape) {
    if (mGuideWnd) mGuideWnd->UpdateShape(shape);
}

void GuideManager::PrintGuide(Ptr<Node> rect) const {
    Ptr<Node> window = mGuideWnd ? mGuideWnd->GetWindowObj() : nullptr;
    if (!window) return Log::Error("guide_wnd isn't open");
    const Vector3 centre = window->LocalPoint(rect->Position());
    const Vector2 size = rect->Size();
    Log::Info("guide target info: center({0}, {1}) width({2}) height({3}) radius({4})", centre.x, centre.y, size.x,
              size.y, std::max(size.x, size.y) / 2);
}

// ---- what is kept ----

void GuideManager::SaveGroup(int32_t group) {
    UserDefaultSecured::SetIntForKeyWithUserId(groupKey, group);
    UserDefaultSecured::Flush();
}

bool GuideManager::CheckAndSaveGuideKeyByStage(int32_t stage, bool needSave) {
    const std::string key = "TD_GUIDE_SAVE_KEY" + std::to_string(stage);
    const bool wasShown = UserDefaultSecured::GetBoolForKeyWithUserId(key);
    if (needSave) {
        UserDefaultSecured::SetBoolForKeyWithUserId(key, true);
        UserDefaultSecured::Flush();
    }
    return !wasShown;
}

// ---- dialogue ----

void GuideDialogCtrl::ShowDialog(Ptr<UIAbstract> window, const Panel& panel, const GuideStep& step,
                                 Callback<> finishCall) {
    mWin = window.Raw();
    mDialog = panel;
    mIndex = 0;
    mFinishCall = std::move(finishCall);
    mIds = ParseNumbers(step.m_StepCfg->t_dialog_ids, '+');
    std::erase(mIds, -1);
    panel.m_back->Clicked.SetListener({this, &GuideDialogCtrl::NextTalk});
    if (mIds.empty()) return NextTalk();
    DropTowerInHand();
    ShowLine();
}

void GuideDialogCtrl::NextTalk() {
    if (mIndex > 0) AudioManager::GetInstance().Play2D(nextLineSound);
    ++mIndex < mIds.size() ? ShowLine() : std::exchange(mFinishCall, nullptr)();
}

void GuideDialogCtrl::ShowLine() {
    Ptr<const t_dialogueBeanHF> line = t_dialogueBeanHF::GetConfig(mIds[mIndex]);
    if (!line) return;
    const bool isLeft = line->t_symmetric == 1;
    mDialog.m_leftback->SetActive(isLeft);
    mDialog.m_txtleft->SetActive(isLeft);
    mDialog.m_rightback->SetActive(!isLeft);
    mDialog.m_txtright->SetActive(!isLeft);

    std::string words;
    // Each line break counts three times, so that what is said stands apart.
    for (char letter : RenderAPI::GetTextByLanId(line->t_des)) words.append(letter == '\n' ? 3 : 1, letter);
    (isLeft ? mDialog.m_txtleft : mDialog.m_txtright)->SetText(words);

    const Vector2 side{isLeft ? 0.0f : 1.0f, 0.5f};
    Ptr<Node> speaker = mDialog.m_imagerole->GetNode();
    speaker->SetPivot(side);
    speaker->SetAnchors(side, side);
    speaker->SetAnchoredPosition({});
    if (const Ref<UIAbstract> window = mWin.Lock()) window->SetImage(mDialog.m_imagerole, line->t_res);
}

}  // namespace TD
