/*
 * Builds the two pages that FourKingActivity::ShowInActivityFrame chooses between: the tabs while
 * the war runs, and a countdown with a podium at other times. The tabbed page makes the content of
 * a tab on demand. The other page asks for the last winners and fills the podium from the reply;
 * once the war begins, it closes the windows and has the event opened anew, so that the choice
 * between the pages is made again.
 */
#include "activities/battles/fourking/ActivityFourKingView.h"

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/battles/fourking/FourKingCampViews.h"
#include "activities/battles/fourking/FourKingRankViews.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace FourKings {

ActivityFourKingView::ActivityFourKingView() : mActivity(War()) {}

void ActivityFourKingView::OnBind(Binder& node) {
    node("mNodeTime/mLblTime", mTimeLeft)("mNodeTime/mBtnTip", [this] { mActivity->ShowTips(); });
    node("mNodeTabBtn", mTabs)("mContent{0}", mPages, TabCount);
}

void ActivityFourKingView::OnInitializeComponent() {
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
    mTimeLeft->Until(mActivity->Info.EndTime);
    // "Camps", "Buildings", "Ranking"
    mTabs->InitTabs(
        {Lang::GetString(164919), Lang::GetString("Qunxiongzhengba_8"), Lang::GetString("Qunxiongzhengba_3")});
    mTabs->onTabChanged.AddListener({this, &ActivityFourKingView::ShowTab});
    // The listener was added after InitTabs and serves later changes, so the first page has to be
    // shown by hand.
    ShowTab();
}

// A page is created when it is first chosen, and then kept.
void ActivityFourKingView::ShowTab() {
    // An index of -1 would become a huge number here: no page matches it, all are hidden, and the
    // range check below returns before mPages is read.
    const auto chosen = static_cast<size_t>(mTabs->SelectedIndex());
    for (size_t i = 0; i < mPages.size(); ++i) mPages[i]->SetActive(i == chosen);
    if (chosen >= mPages.size() || !ItemsOf(mPages[chosen]).empty()) return;
    if (chosen == Camps) AddSubitemToNode<ActivityFourKingCampView>(mPages[chosen]);
    if (chosen == Buildings) AddSubitemToNode<ActivityFourKingBuildingListView>(mPages[chosen]);
    if (chosen == Ranking) AddSubitemToNode<ActivityFourKingRankView>(mPages[chosen]);
}

// ---- before the war ----

ActivityFourKingReadyView::ActivityFourKingReadyView() : mActivity(War()) {}

void ActivityFourKingReadyView::OnBind(Binder& node) {
    node("ReadyTitle/TimeText", mTimeToStart)("ReadyTitle/mBtnTip", [this] { mActivity->ShowTips(); });
    node("mLblContent", mHint)("Podium/mPlayer{0}/PlayerHead", mHeads, 3)("Podium/mPlayer{0}/mLblName", mNames, 3);
}

void ActivityFourKingReadyView::OnInitializeComponent() {
    // Stands until the winners arrive, and stays if the reply has no "history_rank".
    mHint->SetText(Lang::GetString(Lang::StartsSoon));
    mTimeToStart->Pattern = Lang::GetString(Lang::StartsIn);
    mTimeToStart->Write = &TimeSpec::SecondsToTimeString;
    AskSoonAfter(*mTimeToStart, mActivity->Info.StartTime, &ActivityFourKingReadyView::OnBegun);
    mActivity->RequestLastWinners({this, &ActivityFourKingReadyView::OnLastWinners});
}

// All windows close first, this one too; then the event opens again.
void ActivityFourKingReadyView::OnBegun() {
    constexpr double secondsUntilClosed = 0.1;
    UIManager::BackToUIMain();
    const Ptr<ActivitySystem> events = Systems().Activity();
    // The timer belongs to the activity system and captures nothing of this page, because the page
    // is closed before the timer fires. Tied to the page, it would end with it and the event would
    // not open again.
    Timer::After(secondsUntilClosed,
                 {events.Raw(), [events] { events->ShowActivityView(EnumActivityEventType::KEventTypeFourKing); }})
        .AddTo(events->Disposables());
}

void ActivityFourKingReadyView::OnLastWinners(const SFSObject& reply) {
    if (!reply.ContainsKey("history_rank")) return;  // live servers may leave it out; ours sends an empty list
    const std::vector<SFSObject> best = reply.GetSFSArray("history_rank").Objects();
    // "Nobody has won a war yet.", "They were the best of the last war."
    mHint->SetText(Lang::GetString(best.empty() ? "119269" : "Qunxiongzhengba_58"));
    // The places on the podium set the count, not the reply. With one winner, place 0 gets his
    // head and name, while 1 and 2 get only the text for an empty place; with five winners, the
    // last two are left out.
    for (size_t i = 0; i < mNames.size(); ++i) {
        mNames[i]->SetText(Lang::GetString("skill_empty"));
        if (i >= best.size()) continue;
        UserInfoModel user;
        user.ParseFrom(best[i]);
        mHeads[i]->SetPlayerInfo(user.Uid, user.PicVer, /*thumbnailHead=*/true);
        mNames[i]->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(user.Abbr, user.Name, user.Sid)));
    }
}

}  // namespace FourKings
