/*
 * Shows a task's progress in a bubble for a moment whenever the activity publishes it through
 * BattlefieldPassTaskData. The toggle hands his choice to the activity and keeps nothing here.
 */
#include "activities/tasks/battlefieldpass/UIBattlefieldPassTaskBubble.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

namespace BattlefieldPass {

void UIBattlefieldPassTaskBubble::OnBind(Binder& node) { node("mLblTask", mTask)("mToggle", mHideToggle); }

void UIBattlefieldPassTaskBubble::OnInitializeComponent() {
    const auto hide = [](bool isHidden) { GetActivity<BattlefieldPassActivity>()->SetCanShowBubble(!isHidden); };
    mHideToggle->Changed.AddListener({this, hide});
    // The main screen outlives a move to another server; the events don't.
    const auto onStatus = [this](SystemStatus status) {
        if (status == SystemStatus::OnInitialized) FollowPass();
    };
    Systems().ObserveSystemStatus<ActivitySystem>().AddListener({this, onStatus});
    // Serves the events that are already there; the listener above serves those set up later.
    FollowPass();
}

// Runs again after a move to another server: the new subscription takes the place of the one to
// the former activity.
void UIBattlefieldPassTaskBubble::FollowPass() {
    mNewsSubscription = GetActivity<BattlefieldPassActivity>()->BattlefieldPassTaskData.Subscribe(
        {this, &UIBattlefieldPassTaskBubble::ShowProgress});
}

void UIBattlefieldPassTaskBubble::ShowProgress(const TaskProgress& task) {
    constexpr double secondsShown = 2.5;
    mTask->SetText(Format("{0}\n{1:N0}/{2:N0}", Lang::GetString(task.NameId, task.TotalProgress), task.CurProgress,
                          task.TotalProgress));
    mHideToggle->SetChecked(false);  // he may have hidden it on another day
    Show();
    // New progress restarts the time: messages at 0 and 2 seconds hide the bubble at 4.5.
    mHideTimer = Timer::After(secondsShown, {this, &UIBattlefieldPassTaskBubble::Hide});
}

}  // namespace BattlefieldPass
