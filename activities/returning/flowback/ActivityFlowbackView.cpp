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
    mTabs->onTabChanged.AddListener({this, [this](int32_t) { RefreshTask(); }});
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab) mTabs->SetTabActive(tab, false);
    mActivity->TasksChanged.Subscribe({this, &ActivityFlowbackView::RefreshView}).AddTo(Disposables());
    mActivity->CmdGetPanel();
}

void ActivityFlowbackView::RefreshView() {
    int32_t first = -1;
    bool isSelectedThere = false;
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab) {
        bool isThere = false, hasReward = false;
        for (const Ref<ActivityFlowbackTaskModel>& task : mActivity->Tasks) {
            isThere |= task->TaskType == tab;
            hasReward |= task->TaskType == tab && task->CanReceive();
        }
        mTabs->SetTabActive(tab, isThere);
        mTabs->SetRedPoint(tab, hasReward);
        if (isThere && first < 0) first = tab;
        isSelectedThere |= isThere && tab == mTabs->SelectedIndex();
    }
    if (!isSelectedThere) mTabs->Select(std::max(first, 0));
    RefreshTask();
}

void ActivityFlowbackView::RefreshTask() {
    RefList<ActivityFlowbackTaskModel> tasks = mActivity->Tasks;
    std::erase_if(tasks, [this](const auto& task) { return task->TaskType != mTabs->SelectedIndex(); });
    mTasks->ShowTasks(tasks);
}

}  // namespace Flowback
