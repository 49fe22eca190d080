/*
 * Shows the missions as a task list that claims finished ones or leads to the others. It holds no
 * missions itself: each QuestsChanged makes it read the activity's list again.
 */
#include "activities/returning/churnpush/ActivityChurnPushQuestView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/churnpush/ActivityChurnPushQuest.h"
#include "ui/ViewParts.h"

namespace ChurnPush {

ActivityChurnPushQuestView::ActivityChurnPushQuestView() : mActivity(GetActivity<ActivityChurnPushQuest>()) {}

void ActivityChurnPushQuestView::OnBind(Binder& node) { node("mNodeTime", mTime)("m_tableNode", mTasks); }

void ActivityChurnPushQuestView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTasks->SetUp(*mActivity, ClaimOrGo<ActivityChurnPushQuestItemModel>(
                                  {mActivity, &ActivityChurnPushQuest::GetChurnPushQuestRewards}));
    // Subscribed before the request below, so the first reply already fills the list.
    mActivity->QuestsChanged.Subscribe({this, &ActivityChurnPushQuestView::RefreshView}).AddTo(Disposables());
    // Progress can change at the turn of the day without any action of his, so a page left open
    // has to ask again.
    AskEachDay(*mActivity, {mActivity, &ActivityChurnPushQuest::GetChurnPushQuestPanelData})
        .AddTo(Disposables());  // one mission counts days
    mActivity->GetChurnPushQuestPanelData();
}

// Puts the missions with a waiting reward on top, where he sees them without scrolling.
void ActivityChurnPushQuestView::RefreshView() { mTasks->ShowTasks(ClaimableFirst(mActivity->QuestLists)); }

}  // namespace ChurnPush
