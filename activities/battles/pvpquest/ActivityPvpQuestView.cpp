/*
 * Shows one group of tasks at a time, next to the event's remaining time. Changing the tab and the
 * activity's ModelsChanged both lead to RefreshView, which takes the selected group's tasks anew
 * from the activity, so the view keeps no list of its own.
 */
#include "activities/battles/pvpquest/ActivityPvpQuestView.h"

#include "activities/battles/pvpquest/ActivityPvpQuest.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace PvpQuests {

ActivityPvpQuestView::ActivityPvpQuestView() : mActivity(GetActivity<ActivityPvpQuest>()) {}

void ActivityPvpQuestView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("m_tableNode", mTasks);
}

void ActivityPvpQuestView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("pvp_quest_12"), Lang::GetString("pvp_quest_11")});  // "Daily", "Elite"
    mTabs->onTabChanged.AddListener({this, &ActivityPvpQuestView::RefreshView});
    mTasks->SetUp(*mActivity, ClaimOrGo<ActivityPvpQuestModel>({mActivity, &ActivityPvpQuest::CmdGetReward}));
    // Subscribed before the request at the end of this method, so that no reply to it can go
    // unseen.
    mActivity->ModelsChanged.Subscribe({this, &ActivityPvpQuestView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityPvpQuest::CmdGetPanel}).AddTo(Disposables());
    mActivity->CmdGetPanel();
}

void ActivityPvpQuestView::RefreshView() {
    // Whatever isn't the first tab counts as Elite.
    const bool isDaily = mTabs->SelectedIndex() == DailyTab;
    mTasks->ShowTasks(mActivity->GetByGroup(isDaily ? DisplayGroup::Daily : DisplayGroup::Elite));
}

}  // namespace PvpQuests
