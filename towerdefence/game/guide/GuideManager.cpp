/*
 * Queues guide steps, shows them singly in the guide's window and remembers the group to go on
 * with. AddStep only puts a step into the queue; StartSteps takes the front one, unless a step is
 * already showing or a page is in the way. A step ends through NextStep, which reads from its
 * config row whether to save, to end the group or to go on, or through JumpStep, when it is
 * skipped. mStep is the step being shown, and it being null is what lets StartSteps begin another.
 */
#include "towerdefence/game/guide/GuideManager.h"

#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/tutorial/GuideTracker.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/views/TDHangUpAlertView.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UIManager.h"
#include "ui/windows/RewardLists.h"

namespace TD {
namespace {

// Devices hold saved groups under this very spelling; with another one, players would lose their
// place.
constexpr const char* groupKey = "TD_GRUIDE_GROUP_KEY";
// The values of t_step_state. "Saves": the device keeps the group to go on with.
enum StepState { GoesOn = 0, SavesAndGoesOn = 1, EndsGroup = 2, SavesAndEndsGroup = 3 };

Slot<GuideManager> guideManager;

// True while a window with rewards or another page is open; the guide goes on when he has closed it.
bool WaitsForHim() {
    Ptr<UIView> page = PageOverBattle();
    if (TopAlert<UIGetRewardsAlert>() || TopAlert<TDHangUpAlertView>())
        page = ::UIManager::TryGetTopViewAsType<UIAlertView>();
    if (!page) return false;
    const bool isPaused = BattleManager::GetPlayState() == PlayState::Pause;
    page->OnViewClosed.AddListener([isPaused] {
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
    // A second Init keeps the window that is already open, but reads the group again.
    if (!mWindow) mWindow = Cast<guide_wnd>(UIManager::OpenWindow("guide_wnd"));
    mPlayerId = playerId;
    mGroup = UserDefaultSecured::GetIntForKeyWithUserId(groupKey);
}

void GuideManager::Clear() {
    mGroup = 0;
    mStep = nullptr;
    mWaitingSteps.clear();
    mAddedIds.clear();
    // mWindow is emptied before the window closes, so whatever the closing calls back finds no
    // window here.
    if (const Ref<guide_wnd> window = std::exchange(mWindow, nullptr)) UIManager::CloseWindow(window);
}

// ---- steps ----

bool GuideManager::AddStep(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    // Nothing is recorded for a disabled guide or an unknown id, so such a step can still be added
    // later. An accepted id is refused from then on, until Clear empties mAddedIds.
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

// Passes over both the switch and the list of added ids. The id needs a config row, as it isn't
// checked here. Step 305 sets the group to 305 / 100 = 3.
void GuideManager::AddStepTest(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    mGroup = guideId / StepsInGroup;
    mWaitingSteps.clear();
    Queue(guideId, addCall, update);
}

void GuideManager::Queue(int32_t guideId, const Callback<GuideStep&>& addCall, bool update) {
    // The step is in the queue before addCall fills it. The Ref held here keeps it alive even if
    // addCall changes the queue.
    const Ref<GuideStep> step = mWaitingSteps.emplace_back(Make<GuideStep>());
    step->m_StepCfg = t_guideBeanHF::GetConfig(guideId);
    step->m_Update = update;
    addCall(*step);
}

void GuideManager::StartSteps() {
    // WaitsForHim has to be asked last: it hangs a listener on the open page, which is wanted only
    // if a step is really waiting to be shown.
    if (IsInGuide() || mWaitingSteps.empty() || WaitsForHim()) return;
    const Ref<GuideStep> step = mWaitingSteps.front();
    mWaitingSteps.pop_front();
    mStep = step;
    // GetCurrentId reads mStep, which is therefore set before. Only the first step of a group is
    // tracked: 300 reports group 3, while 301 reports nothing.
    if (const int32_t id = GetCurrentId(); id % StepsInGroup == 0)
        GMTrackerHelperNew::TrackGuide_Progress(
            GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(id / StepsInGroup));
    if (mWindow) mWindow->ShowGuide(step);
    ::UIManager::BackToUIMain(/*autoResume=*/false);  // closes alerts that he needn't answer first
}

void GuideManager::NextStep() {
    const Ref<GuideStep> step = mStep;
    if (!step) return;
    const t_guideBeanHF& row = *step->m_StepCfg;
    // Taken before StepFinishCall, which may change mGroup; the group reported at the end is the
    // one the step belonged to.
    const int32_t group = mGroup, state = row.t_step_state;
    mLastStepId = row.t_id;
    // mStep is still set during this call, so a StartSteps inside it returns at once. Steps that
    // it adds are queued and count in the check for waiting steps below.
    step->StepFinishCall();
    if (state < GoesOn || state > SavesAndEndsGroup) return;  // it stays until it is skipped

    mStep = nullptr;
    const bool endsGroup = state == EndsGroup || state == SavesAndEndsGroup;
    // With state 3 and next group 4, the device and mGroup both get 4. With state 1 only the
    // device does: the present group goes on, but the next visit would begin with group 4.
    if (state == SavesAndGoesOn || state == SavesAndEndsGroup) SaveGroup(row.t_next_group_id);
    if (endsGroup) mGroup = row.t_next_group_id;
    if (endsGroup || mWaitingSteps.empty())
        OnGuideStepFinishCall(group, row.t_id);  // steps that still wait begin with the next group's
    else
        StartSteps();
}

void GuideManager::StepEnd(int32_t guideId) {
    if (!IsInGuide() || GetCurrentId() != guideId) return;
    // The window finishes the old step first, because NextStep may show the next one in it right
    // away.
    if (mWindow) mWindow->StepEnd();
    NextStep();
}

// Unlike NextStep, this doesn't run StepFinishCall or start another step, and it saves the next
// group whatever the step's state says.
void GuideManager::JumpStep() {
    const Ref<GuideStep> step = std::exchange(mStep, nullptr);
    if (!step) return;
    mLastStepId = step->m_StepCfg->t_id;
    mGroup = step->m_StepCfg->t_next_group_id;
    SaveGroup(mGroup);
    const int32_t group = mLastStepId / StepsInGroup;
    // The group comes from the id, as mGroup has already moved on. Skipping step 302 drops a
    // waiting 303 but keeps 401.
    std::erase_if(mWaitingSteps,
                  [group](const Ref<GuideStep>& later) { return later->m_StepCfg->t_id / StepsInGroup == group; });
    // After a skipped drag, he can use all seats again.
    if (Ptr<IBattle> battle = BattleManager::GetBattle()) {
        battle->GetTowerMover()->m_GuideStartAreaId = NoId;
        battle->GetTowerMover()->m_GuideEndAreaId = NoId;
    }
    BattleManager::Play();
}

void GuideManager::JumpGroup() {
    // Row 300 stands for group 3. If there is no such row, the group stays; queued steps and the
    // one on show aren't touched.
    const Ptr<const t_guideBeanHF> first = t_guideBeanHF::GetConfig(mGroup * StepsInGroup);
    if (!first) return;
    mGroup = first->t_next_group_id;
    SaveGroup(mGroup);
}

void GuideManager::UpdateStep(Ptr<GuideStep> step) {
    if (mWindow) mWindow->UpdateGuide(step, /*first=*/false);
}

void GuideManager::UpdateMaskShape(GuideMaskShape shape) {
    if (mWindow) mWindow->UpdateShape(shape);
}

void GuideManager::PrintGuide(Ptr<Node> rect) const {
    Ptr<Node> window = mWindow ? mWindow->GetWindowObj() : nullptr;
    if (!window) return Log::Error("guide_wnd isn't open");
    const Vector3 centre = window->LocalPoint(rect->Position());
    const Vector2 size = rect->Size();
    // The radius is half the longer side: a target of 120 by 80 gives 60.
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
    // Read before it is written, so the call that marks a stage still returns true, and later ones
    // return false.
    const bool wasShown = UserDefaultSecured::GetBoolForKeyWithUserId(key);
    if (needSave) {
        UserDefaultSecured::SetBoolForKeyWithUserId(key, true);
        UserDefaultSecured::Flush();
    }
    return !wasShown;
}

}  // namespace TD
