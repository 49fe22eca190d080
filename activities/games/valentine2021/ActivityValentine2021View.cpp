/*
 * Runs the two tabs of the event's page. Showing a tab requests its data, and the reply returns as
 * MainViewChanged, on which RefreshView draws whichever tab is selected by then. The factory's tab
 * holds one subpage, for the game or for the time before it, and is built anew at each refresh.
 */
#include "activities/games/valentine2021/ActivityValentine2021View.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/valentine2021/Valentine2021PreView.h"
#include "activities/games/valentine2021/Valentine2021StartView.h"
#include "ui/ViewParts.h"

namespace Valentine2021 {

ActivityValentine2021View::ActivityValentine2021View() : mActivity(GetActivity<ActivityValentine2021>()) {}

void ActivityValentine2021View::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTabs)("mFactory", mFactory)("mTableNode", mTasks);
}

void ActivityValentine2021View::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<Valentine2021QuestModel>({mActivity, &ActivityValentine2021::SendTaskGetReward}));
    mTabs->InitTabs({Lang::GetString("valentine2021_factory"), Lang::GetString("valentine2021_quests")});
    mTabs->onTabChanged.AddListener({this, &ActivityValentine2021View::ShowTab});
    mActivity->TabAsked.Subscribe({this, [this](int32_t tab) { mTabs->Select(tab); }}).AddTo(Disposables());
    mActivity->MainViewChanged.Subscribe({this, &ActivityValentine2021View::RefreshView}).AddTo(Disposables());
    // The first request goes out last, when the listeners above are in place.
    ShowTab(FactoryTab);
}

void ActivityValentine2021View::ShowTab(int32_t tab) {
    mFactory->SetActive(tab == FactoryTab);
    mTasks->SetActive(tab == QuestsTab);
    if (tab == FactoryTab)
        mActivity->SendValentineCommand();
    else
        mActivity->SendGetTaskInfo();
}

void ActivityValentine2021View::RefreshView() {
    // The quests' dot is hidden while their own tab is open.
    mTabs->SetRedPoint(QuestsTab, mTabs->SelectedIndex() != QuestsTab && mActivity->Info.Bulb.Value());
    if (mTabs->SelectedIndex() == QuestsTab) return mTasks->ShowTasks(mActivity->ModelQuests);
    RemoveSubitemsFromNode(mFactory);
    // The wish moves from the activity into the page, so it is taken once but outlives a running
    // game. Asked for during a game, the list opens at the first refresh without one, and not
    // again after that.
    mMustShowTeams |= std::exchange(mActivity->IsTeamListAsked, false);
    if (mActivity->ModelInfo.IsStarting) return void(AddSubitemToNode<Valentine2021StartView>(mFactory));
    const Ref<Valentine2021PreView> page = AddSubitemToNode<Valentine2021PreView>(mFactory);
    if (std::exchange(mMustShowTeams, false)) page->ClickTeam();
}

}  // namespace Valentine2021
