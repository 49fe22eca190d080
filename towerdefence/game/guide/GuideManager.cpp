#include "towerdefence/game/guide/GuideManager.h"

#include "engine/time/Clock.h"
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
    m_EnableGuide = true;
    if (!m_GuideWnd) m_GuideWnd = Cast<guide_wnd>(UIManager::OpenWindow("guide_wnd"));
    m_PlayerId = playerId;
    m_CurGroup = UserDefaultSecured::GetIntForKeyWithUserId(groupKey);
}

void GuideManager::Clear() {
    m_CurGroup = 0;
    m_CurStep = nullptr;
    m_GuideSteps.clear();
    m_GuideIdAdded.clear();
    if (const Ref<guide_wnd> window = std::exchange(m_GuideWnd, nullptr)) UIManager::CloseWindow(window);
}

// ---- steps ----

bool GuideManager::AddStep(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    if (!m_EnableGuide) return false;
    if (!t_guideBeanHF::GetConfig(guideId)) {
        Log::Error("No such step of the tutorial: {0}", guideId);
        return false;
    }
    if (!m_GuideIdAdded.insert(guideId).second) return false;
    Log::Info("guide id:{0}", guideId);
    Queue(guideId, addCall, update);
    return true;
}

void GuideManager::AddStepTest(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    m_CurGroup = guideId / StepsInGroup;
    m_GuideSteps.clear();
    Queue(guideId, addCall, update);
}

void GuideManager::Queue(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    const Ref<GuideStep> step = m_GuideSteps.emplace_back(Make<GuideStep>());
    step->m_StepCfg = t_guideBeanHF::GetConfig(guideId);
    step->m_Update = update;
    addCall(*step);
}

void GuideManager::StartSteps() {
    if (IsInGuide() || m_GuideSteps.empty() || WaitsForHim()) return;
    const Ref<GuideStep> step = m_CurStep = m_GuideSteps.front();
    m_GuideSteps.pop_front();
    if (const int32_t id = GetCurrentId(); id % StepsInGroup == 0)
        GMTrackerHelperNew::TrackGuide_Progress(
            GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(id / StepsInGroup));
    if (m_GuideWnd) m_GuideWnd->ShowGuide(step);
    ::UIManager::BackToUIMain(/*autoResume=*/false);  // closes alerts that he needn't answer first
}

void GuideManager::NextStep() {
    const Ref<GuideStep> step = m_CurStep;
    if (!step) return;
    const t_guideBeanHF& row = *step->m_StepCfg;
    const int32_t group = m_CurGroup, state = row.t_step_state;
    m_LastGuideId = row.t_id;
    step->StepFinishCall();
    if (state < GoesOn || state > SavesAndEndsGroup) return;

    m_CurStep = nullptr;
    if (state == SavesAndGoesOn || state == SavesAndEndsGroup) SaveGroup(row.t_next_group_id);
    if (state >= EndsGroup) m_CurGroup = row.t_next_group_id;
    // Steps that still wait begin with the next lesson's.
    state >= EndsGroup || m_GuideSteps.empty() ? OnGuideStepFinishCall(group, row.t_id) : StartSteps();
}

void GuideManager::StepEnd(int32_t guideId) {
    if (!IsInGuide() || GetCurrentId() != guideId) return;
    if (m_GuideWnd) m_GuideWnd->StepEnd();
    NextStep();
}

void GuideManager::JumpStep() {
    const Ref<GuideStep> step = std::exchange(m_CurStep, nullptr);
    if (!step) return;
    m_LastGuideId = step->m_StepCfg->t_id;
    SaveGroup(m_CurGroup = step->m_StepCfg->t_next_group_id);
    const int32_t group = m_LastGuideId / StepsInGroup;
    std::erase_if(m_GuideSteps,
                  [group](const Ref<GuideStep>& later) { return later->m_StepCfg->t_id / StepsInGroup == group; });
    // After a skipped drag, he can use all seats again.
    if (Ptr<IBattle> battle = BattleManager::GetBattle())
        battle->GetTowerMover()->m_GuideStartAreaId = battle->GetTowerMover()->m_GuideEndAreaId = NoId;
    BattleManager::Play();
}

void GuideManager::JumpGroup() {
    if (Ptr<const t_guideBeanHF> first = t_guideBeanHF::GetConfig(m_CurGroup * StepsInGroup))
        SaveGroup(m_CurGroup = first->t_next_group_id);
}

void GuideManager::UpdateStep(Ptr<GuideStep> step) {
    if (m_GuideWnd) m_GuideWnd->UpdateGuide(step, /*first=*/false);
}

void GuideManager::UpdateMaskShape(GuideMaskShape shape) {
    if (m_GuideWnd) m_GuideWnd->UpdateShape(shape);
}

void GuideManager::PrintGuide(Ptr<Node> rect) const {
    Ptr<Node> window = m_GuideWnd ? m_GuideWnd->GetWindowObj() : nullptr;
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
    m_win = window.Raw();
    m_dialog = panel;
    m_index = 0;
    m_FinishCall = std::move(finishCall);
    m_ids = ParseNumbers(step.m_StepCfg->t_dialog_ids, '+');
    std::erase(m_ids, -1);
    panel.m_back->Clicked.SetListener({this, &GuideDialogCtrl::OnTap});
    m_shownAt = Clock::RealTime();
    if (m_ids.empty()) return NextTalk();
    DropTowerInHand();
    OnUpdateTalk();
}

// He may be tapping in the battle when the first line appears, so it stays for a moment.
void GuideDialogCtrl::OnTap() {
    constexpr double timeToNotice = 1;
    if (m_index > 0 || Clock::RealTime() - m_shownAt >= timeToNotice) NextTalk();
}

void GuideDialogCtrl::NextTalk() {
    if (m_index > 0) AudioManager::GetInstance().Play2D(nextLineSound);
    ++m_index < m_ids.size() ? OnUpdateTalk() : std::exchange(m_FinishCall, nullptr)();
}

void GuideDialogCtrl::OnUpdateTalk() {
    Ptr<const t_dialogueBeanHF> line = t_dialogueBeanHF::GetConfig(m_ids[m_index]);
    if (!line) return;
    const bool isLeft = line->t_symmetric == 1;
    m_dialog.m_leftback->SetActive(isLeft);
    m_dialog.m_txtleft->SetActive(isLeft);
    m_dialog.m_rightback->SetActive(!isLeft);
    m_dialog.m_txtright->SetActive(!isLeft);

    std::string words;
    // Each line break counts three times, so that what is said stands apart.
    for (char letter : RenderAPI::GetTextByLanId(line->t_des)) words.append(letter == '\n' ? 3 : 1, letter);
    (isLeft ? m_dialog.m_txtleft : m_dialog.m_txtright)->SetText(words);

    const Vector2 side{isLeft ? 0.0f : 1.0f, 0.5f};
    Ptr<Node> speaker = m_dialog.m_imagerole->GetNode();
    speaker->SetPivot(side);
    speaker->SetAnchors(side, side);
    speaker->SetAnchoredPosition({});
    if (const Ref<UIAbstract> window = m_win.Lock()) window->SetImage(m_dialog.m_imagerole, line->t_res);
}

}  // namespace TD
