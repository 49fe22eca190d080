/*
 * Runs the tabbed strike-back page and the ranking window. For the page, OnInitializeComponent
 * subscribes to the red points and refresh messages, then asks the server for the main data. The
 * reply sets mIsLoaded, and from then on the reply to this view's own request or a change of tab
 * makes RefreshView build the page for mTab. The ranking window works from a single mRanks: the
 * first reply fills it, pulling the players' list adds pages to it, and both lists are drawn from
 * it.
 */
#include "battle/modes/strikeback/RTSStrikeBackMainView.h"

#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/cooperation/AllianceHelpCtrl.h"
#include "alliance/core/AllianceCommon.h"
#include "alliance/war/RtsAssistViews.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "battle/modes/strikeback/CounterattackHuds.h"
#include "battle/modes/strikeback/RTSJointAttackView.h"
#include "battle/modes/strikeback/RTSJointRequestView.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSStrikeBackHardMainView.h"
#include "battle/modes/strikeback/StrikeBackStoreView.h"
#include "config/types/GuideTarget.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"

namespace {

// The player's Uid is part of the key, so two players on one device don't share what they have
// seen of the store.
std::string StoreFlagKey() { return "RTSStrike_RedFlag_" + Me().Uid; }

}  // namespace

void RTSStrikeBackMainView::OnBind(Binder& node) {
    node("Top/TopTab", mTabs)("mNodeContent", mPagePlace);
    // ---- only the tutorial's hand presses these ----
    node("mLayerGuide", mGuideTarget, [] {})("Top/mStoreBtn", mStoreButton, [this] { ShowTabView(Store); });
}

void RTSStrikeBackMainView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mGuideTarget, {Idientify_Index_Enum::Rtsstrikebackmainview_50010100});
    mGuide.AddIdentify(mStoreButton, {Idientify_Index_Enum::Rtsstrikebackmainview_510101100});
}

void RTSStrikeBackMainView::OnInitializeComponent() {
    std::vector<std::string> titles;
    // The titles count from 1 but the tabs from 0: "rts_war_game_tab_1" names Target (0) and
    // "rts_war_game_tab_4" names Store (3). A new tab needs its title in the same place as its
    // TabType value.
    for (int32_t tab = 1; tab <= 4; ++tab) titles.push_back(Lang::GetString(Format("rts_war_game_tab_{0}", tab)));
    mTabs->InitTabs(titles);
    mTabs->onTabChanged.AddListener({this, &RTSStrikeBackMainView::OnTopTabChange});
    StrikeBacks()->TipsChanged.Subscribe({this, &RTSStrikeBackMainView::ShowRedPoints}).AddTo(Disposables());
    // The message only causes a new request; the page is rebuilt when the reply comes, so it isn't
    // drawn from the old data.
    const auto ask = [this](const StrikeBackRefreshView&) { SendGetMainInfoCmd(); };
    MessageBroker::Receive<StrikeBackRefreshView>({this, ask}).AddTo(Disposables());
    Alliances::System()
        .HelpCtrl.AssistHelpObservableCount
        .Subscribe({this, [this](int32_t count) { mTabs->SetRedPoint(Assist, count > 0); }})
        .AddTo(Disposables());
    ShowRedPoints();
    SendGetMainInfoCmd();
}

// Values outside Target to Store are ignored. The callback must be sent, since OnTopTabChange is
// what sets mTab and builds the page. For Assist the data is asked for as well, without the
// rebuild callback, so that reply doesn't replace the page just shown.
void RTSStrikeBackMainView::ShowTabView(int32_t tab) {
    if (tab < Target || tab > Store) return;
    mTabs->SetSelectTab(tab, /*sendCallback=*/true);
    if (tab == Assist) StrikeBacks()->SendGetMainInfoCmd();
}

void RTSStrikeBackMainView::OnTopTabChange(int32_t index) {
    mTab = static_cast<TabType>(index);
    // Before the first reply the choice is merely stored in mTab; the rebuild after the reply then
    // shows that tab.
    if (mIsLoaded) RefreshView();
}

// Only this request rebuilds the page; those of other views don't, as the player may be touching it.
void RTSStrikeBackMainView::SendGetMainInfoCmd() {
    const auto rebuild = [this] {
        mIsLoaded = true;
        RefreshView();
    };
    StrikeBacks()->SendGetMainInfoCmd({this, rebuild});
}

void RTSStrikeBackMainView::RefreshView() {
    // The old page has to go first, since each case adds its view to the same node and they would
    // pile up.
    RemoveSubitemsFromNode(mPagePlace);
    switch (mTab) {
        case Target: ShowTarget(); break;
        case Request: AddSubitemToNode<RTSJointRequestView>(mPagePlace); break;
        case Assist:
            AddSubitemToNode<AllianceRtsWarAssistsView>(mPagePlace)->ShowView();
            StrikeBacks()->HelpTips = false;
            break;
        case Store:
            AddSubitemToNode<RTSJointStoreView>(mPagePlace);
            // What is saved is the current value of the flag, not "seen". ShowRedPoints below
            // compares the two, so the store's mark goes out with this visit.
            UserDefaultSecured::SetBoolForKey(StoreFlagKey(), StrikeBacks()->RedStoreFlag);
            UserDefaultSecured::Flush();
    }
    ShowRedPoints();
}

void RTSStrikeBackMainView::ShowTarget() {
    // There may be no such activity, so the pointer is tested first. The return in this branch
    // also keeps the guide below from starting over the hard page.
    const auto hard = GetActivity<StrikeBack::RTSStrikeBackHardActivity>();
    // The hard ones stand here once he has chosen a troop for them, and still when they are won.
    if (hard && (hard->Model.Battle || hard->Model.IsWon())) {
        StrikeBacks()->AttackContext.Win = false;  // else tomorrow's first floor would begin with today's last victory
        AddSubitemToNode<RTSStrikeBackHardMainView>(mPagePlace);
        return;
    }
    AddSubitemToNode<RTSJointAttackView>(mPagePlace);
    const std::string guided = CounterattackActivityEntity::GetGuideKey();
    // The guide starts from here once for this key. The key is saved as soon as the section
    // starts, not when it ends, so a guide that was broken off isn't started again here.
    if (UserDefaultSecured::GetBoolForKey(guided)) return;
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Strikeback_Guide);
    UserDefaultSecured::SetBoolForKey(guided, true);
    UserDefaultSecured::Flush();
}

void RTSStrikeBackMainView::ShowRedPoints() {
    // Cleared before the points are set, so an open Request tab doesn't show a mark for what is on
    // the screen. Before the first reply the page isn't built and the tip stays.
    if (mIsLoaded && mTab == Request) StrikeBacks()->RequestTips = false;  // he sees them
    mTabs->SetRedPoint(Request, StrikeBacks()->RequestTips);
    // The store is marked when the flag differs from the saved value, whichever way it changed.
    // With true now and false saved the mark shows; a visit saves true and it goes out; if the
    // flag later turns false, it shows again.
    mTabs->SetRedPoint(Store, StrikeBacks()->RedStoreFlag != UserDefaultSecured::GetBoolForKey(StoreFlagKey()));
}

// ---- rankings ----

void RTSStrikeBackRankList::Open() {
    UIManager::CreateActionBarView<RTSStrikeBackRankList>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void RTSStrikeBackRankList::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                 Lang::GetString("chapter_task_title_5") + " " + Lang::GetString(Lang::Ranking));  // "Strike-Back"
}

void RTSStrikeBackRankList::OnBind(Binder& node) {
    node("CCNode/m_lblTime", mTimeLeft);
    node("CCNode/m_btnTips", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("RTSJoint_Rank_Desc")); });
    node("TopTab", mTabs)("m_nodeList", mListPlace);
}

void RTSStrikeBackRankList::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString("personal_ranking_title"), Lang::GetString("alliance_ranking_title")});
    mTabs->onTabChanged.AddListener({this, &RTSStrikeBackRankList::ShowTab});
    ShowStrikeBacksEnd(*mTimeLeft, Lang::GetString("prerecharge_my_coin_end"));  // "The event is over."
    StrikeBacks()->RequestRanks({this, &RTSStrikeBackRankList::OnRanks});
}

void RTSStrikeBackRankList::OnRanks(const SFSObject& reply) {
    mRanks.ParseFrom(reply);
    // A rank below 1 means that he isn't in the ranking, and the length of the list stands in for
    // it: rank 0 with 100 rows gives "100+", while rank 7 gives the text for rank 7.
    const auto caption = [](const char* title, int32_t rank, int32_t ranked) {
        return Format("{0}\n{1}", Lang::GetString(title),
                      rank < 1 ? Format("{0}+", ranked) : Lang::GetString(105828, rank));  // "Rank {0}"
    };
    mTabs->SetTab(OfPlayers,
                  caption("personal_ranking_title", mRanks.SelfModel->Rank, mRanks.FinalPlayerRewards.Count()));
    mTabs->SetTab(OfAlliances, caption("alliance_ranking_title", mRanks.SelfSAllianceModel->Rank,
                                       mRanks.FinalAllianceRewards.Count()));
    // Draws the open tab again from the new data; the other list is filled when its tab is chosen.
    ShowTab(mTabs->SelectedIndex());
}

void RTSStrikeBackRankList::ShowTab(int32_t index) {
    // A list is made at its first showing, then kept and hidden, so either pointer may still be
    // null here. Both must be switched before one is shown, as they share mListPlace.
    if (mPlayers) mPlayers->SetActive(index == OfPlayers);
    if (mAlliances) mAlliances->SetActive(index == OfAlliances);
    if (index == OfPlayers)
        ShowPlayers();
    else
        ShowAlliances();
}

// Both may be shown before the reply has come, and are filled again then.
void RTSStrikeBackRankList::ShowAlliances() {
    if (!mAlliances) mAlliances = AddSubitemToNode<ActivityRankRewardAllianceView>(mListPlace);
    mAlliances->ShowView(mRanks.SelfSAllianceModel, mRanks.FinalAllianceRewards);
}

void RTSStrikeBackRankList::ShowPlayers() {
    // Made once and filled again at each call, which is why a reply, a new page and a change of
    // tab can all end here.
    if (!mPlayers) mPlayers = AddSubitemToNode<ActivityRankRewardPlayerView>(mListPlace);
    mPlayers->ShowView(mRanks.SelfModel, mRanks.FinalPlayerRewards);
    mPlayers->SetPullAction({this, &RTSStrikeBackRankList::PullMore});
}

void RTSStrikeBackRankList::PullMore() {
    if (mRanks.PersonalEnd) return;
    // The page number is kept with the request to recognise a double pull. If two requests for
    // page 3 are under way, the first reply adds its rows and moves PersonalPage to 4; the second
    // then finds 3 against 4 and is dropped. Without this the rows would be added twice and page 4
    // would be skipped.
    const auto onPage = [this, page = mRanks.PersonalPage](const SFSObject& reply) {
        if (page == mRanks.PersonalPage) mRanks.UpdatePersonalRank(reply);  // else it was asked for twice
    };
    // Shown after a refusal, too: the list then asks again when it is pulled.
    StrikeBacks()->RequestPlayerRanks(mRanks.PersonalPage, {this, onPage}, {this, &RTSStrikeBackRankList::ShowPlayers});
}
