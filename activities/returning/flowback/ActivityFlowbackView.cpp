/*
 * Shows the activity's tasks under one tab for each task type. Setup hides the tabs, subscribes to
 * TasksChanged and asks for the panel; each change then runs RefreshView, which updates tabs and
 * dots, moves the selection if its tab has become empty, and fills the list.
 */
#include "activities/returning/flowback/ActivityFlowbackView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/flowback/ActivityFlowback.h"
#include "ui/ViewParts.h"

namespace Flowback {

ActivityFlowbackView::ActivityFlowbackView() : mActivity(GetActivity<ActivityFlowback>()) {}

void ActivityFlowbackView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("m_tableNode", mTasks);
}

void ActivityFlowbackView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTasks->SetUp(*mActivity, ClaimOrGo<ActivityFlowbackTaskModel>({mActivity, &ActivityFlowback::CmdGerReward}));
    mTabs->InitTabs(
        // "Growth", "Battles", "Supplies", "Friends"
        {Lang::GetString(165718), Lang::GetString(165719), Lang::GetString(165720), Lang::GetString(165721)});
    mTabs->onTabChanged.AddListener({this, &ActivityFlowbackView::ShowTasks});
    // No tab shows before the tasks are known; RefreshView turns on those that have some.
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab) mTabs->SetTabActive(tab, false);
    // Subscribed before the request goes out, so that its reply finds a listener.
    mActivity->TasksChanged.Subscribe({this, &ActivityFlowbackView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetPanel();
}

void ActivityFlowbackView::RefreshView() {
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab) {
        const RefList<ActivityFlowbackTaskModel> tasks = mActivity->TasksOf(tab);
        mTabs->SetTabActive(tab, !tasks.empty());
        mTabs->SetRedPoint(tab, std::ranges::any_of(tasks, &ActivityFlowbackTaskModel::CanReceive));
    }
    // With tasks only in tabs 1 and 3 while tab 0 is selected, this moves to tab 1.
    if (mActivity->TasksOf(mTabs->SelectedIndex()).empty()) mTabs->Select(FirstTab());
    ShowTasks();
}

// Tabs without tasks are hidden.
int32_t ActivityFlowbackView::FirstTab() const {
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab)
        if (!mActivity->TasksOf(tab).empty()) return tab;
    // Without any tasks, tab 0 is selected and its list is empty.
    return 0;
}

void ActivityFlowbackView::ShowTasks() { mTasks->ShowTasks(mActivity->TasksOf(mTabs->SelectedIndex())); }

}  // namespace Flowback
