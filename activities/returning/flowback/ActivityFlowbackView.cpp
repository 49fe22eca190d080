#include "activities/returning/flowback/ActivityFlowbackView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/flowback/ActivityFlowback.h"
#include "ui/ViewParts.h"

namespace Flowback {

ActivityFlowbackView::ActivityFlowbackView() : mActivity(GetActivity<ActivityFlowback>()) {}

void ActivityFlowbackView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mNodeTabBtn", mTab)("m_tableNode", mTableNode);
}

void ActivityFlowbackView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mTableNode->SetUp(*mActivity, ClaimOrGo<ActivityFlowbackTaskModel>({mActivity, &ActivityFlowback::CmdGerReward}));
    mTab->InitTabs(
        // "Growth", "Battles", "Supplies", "Friends"
        {Lang::GetString(165718), Lang::GetString(165719), Lang::GetString(165720), Lang::GetString(165721)});
    mTab->onTabChanged.AddListener({this, [this](int32_t) { RefreshTask(); }});
    for (int32_t tab = 0; tab < ActivityFlowback::TabCount; ++tab) mTab->SetTabActive(tab, false);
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
        mTab->SetTabActive(tab, isThere);
        mTab->SetRedPoint(tab, hasReward);
        if (isThere && first < 0) first = tab;
        isSelectedThere |= isThere && tab == mTab->SelectedIndex();
    }
    if (!isSelectedThere) mTab->Select(std::max(first, 0));
    RefreshTask();
}

void ActivityFlowbackView::RefreshTask() {
    RefList<ActivityFlowbackTaskModel> shown = mActivity->Tasks;
    std::erase_if(shown, [this](const auto& task) { return task->TaskType != mTab->SelectedIndex(); });
    mTableNode->ShowTasks(shown);
}

}  // namespace Flowback
