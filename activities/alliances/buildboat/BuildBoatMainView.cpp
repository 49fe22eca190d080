/*
 * Shows the page with its three tabs, or only the offer to join an alliance if the player has
 * none. OnAlliance decides between the two, builds the tabs' contents when they are first needed
 * and opens the first tab. From then on a change of tab passes CheckTabChange and ends in ShowTab,
 * which requests fresh data for that tab. The contents redraw themselves on the activity's events.
 */
#include "activities/alliances/buildboat/BuildBoatMainView.h"

#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/alliances/buildboat/BuildBoatTabs.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"

namespace BuildBoat {

using enum ActivityBuildBoat::Tab;

BuildBoatMainView::BuildBoatMainView() : mActivity(GetActivity<ActivityBuildBoat>()) {}
// The activity outlives the page. If the page closes during the shuffle, the flag would otherwise
// stay set and lock the tabs next time.
BuildBoatMainView::~BuildBoatMainView() { mActivity->IsInAni = false; }

void BuildBoatMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("FirstTab", mTabs)("mContent{0}", mPages, TabCount)("mNoAlliance", mNoAlliance);
    node("mNoAlliance/mJointAlliance", [] { JoinAllianceJumper(/*backToUIMainAndJump=*/true).Goto(); });
}

void BuildBoatMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Task", "Help", "Prizes"
    mTabs->InitTabs({Lang::GetString("buildboat_1"), Lang::GetString("buildboat_3"), Lang::GetString("buildboat_2")});
    mTabs->PreToggleOnCheck = {this, &BuildBoatMainView::CheckTabChange};
    mTabs->onTabChanged.AddListener({this, &BuildBoatMainView::ShowTab});
    mActivity->JumpToTabEvent.Subscribe({this, [this](int32_t tab) { mTabs->Select(tab); }}).AddTo(Disposables());
    for (const Subject<>& news : {mActivity->RefreshTaskViewEvent, mActivity->RefreshLotteryViewEvent})
        news.Subscribe({this, &BuildBoatMainView::ShowRedPoints}).AddTo(Disposables());
    // An alliance may accept him while the page is open.
    Me().AllianceId.Subscribe({this, &BuildBoatMainView::OnAlliance}).AddTo(Disposables());
}

void BuildBoatMainView::OnAlliance() {
    const bool isInAlliance = Me().IsInAlliance();
    mNoAlliance->SetActive(!isInAlliance);
    if (!isInAlliance) {
        // The pages are only hidden, so they can be used again if he joins another alliance.
        for (const Ref<Node>& page : mPages) page->SetActive(false);
        return;
    }
    // The board's view also serves as the sign that all three were built, so they aren't added
    // twice.
    if (!mLotteryView) {
        AddSubitemToNode<BuildBoatTaskView>(mPages[Tasks]);
        AddSubitemToNode<BuildBoatHelpView>(mPages[Help]);
        mLotteryView = AddSubitemToNode<BuildBoatLotteryView>(mPages[Board]);
    }
    const ActivityBuildBoat::Tab first = std::exchange(mActivity->IsJumpFromAllianceChat, false) ? Help : Tasks;
    // The tab is selected without its callback and shown by the next line, so its data is
    // requested even if the selection didn't change.
    mTabs->SetSelectTab(first, /*sendCallback=*/false);
    ShowTab(first);
}

bool BuildBoatMainView::CheckTabChange(int32_t) {
    // During the shuffle the change is refused without a word.
    if (Me().IsInAlliance()) return !mActivity->IsInAni;
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::JoinAnAllianceFirst));
    return false;
}

void BuildBoatMainView::ShowTab(int32_t tab) {
    for (int32_t i = 0; i < std::ssize(mPages); ++i) mPages[i]->SetActive(i == tab);
    // Needs the board's view, which is why OnAlliance builds the contents before it calls this.
    mLotteryView->HidePartical();
    ShowRedPoints();
    if (tab == Tasks) mActivity->GetTaskData();
    if (tab == Help) mActivity->GetHelpListData();
    if (tab == Board) mActivity->GetLotteryData();
}

void BuildBoatMainView::ShowRedPoints() {
    const int32_t tab = mTabs->SelectedIndex();
    const BuildBoatDataProvider& data = mActivity->Provider;
    // The open tab gets no red point, since he sees there what waits for him.
    mTabs->SetRedPoint(Tasks, tab != Tasks && data.Task.CanClaim());
    mTabs->SetRedPoint(Board, tab != Board && data.CanOpenCard());
}

}  // namespace BuildBoat
