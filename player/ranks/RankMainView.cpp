/*
 * Shows who leads each ranking, in tabs, with the league on a tab of its own. Selecting a tab runs
 * ShowTab, which empties the table and asks RankDataProvider for the tab's data; the answers end
 * in ShowLeaders or ShowLeague. Since an answer can come after the player has moved on, the tab it
 * was requested for is compared with the selected one before anything is shown. A tap on a leader
 * opens that whole ranking through RankSystem.
 */
#include "player/ranks/RankMainView.h"

#include "alliance/core/AllianceModel.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/KingdomTables.h"
#include "player/config/DataConfigModel.h"
#include "player/ranks/LeagueRankView.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

RankDataProvider& RankData() { return *Systems().Rank()->DataProvider; }

// The opening time is in milliseconds and the clock in seconds. Dividing by 1000.0 makes the days
// fractional: a server opened 36 hours ago is 1.5 days old, which meets a required 1 but not 2.
bool AreGlobalRankingsOpen() {
    const SwitchModel& switches = Tuning().Switch;
    const double daysOpen =
        (TimeHelper::GetWorldTimestampInSec() - switches.ServerOpenTimestamp / 1000.0) / TimeHelper::ONE_DAY;
    return daysOpen >= switches.ServerCrossOpenDay && switches.ClientSwitches.GlobalRankingSwitch;
}

// A heading between the groups of leaders; its background is shown for alliances alone.
class RankMainViewTitleCell : public UIItem {
public:
    void SetTitle(const std::string& title, bool isAlliance) {
        mTitle->SetText(title);
        mTitleBackground->SetActive(isAlliance);
    }

private:
    void OnBind(Binder& node) override { node("mSprTitleBG", mTitleBackground)("mLblTitle", mTitle); }

    Ref<Node> mTitleBackground;
    Ref<StyledText> mTitle;
};

// One leader. The row stands for a ranking, so a tap opens the ranking and not the player or
// alliance.
class RankMainViewCell : public UIItem {
public:
    void Binding(const Ref<RankingInfoModel>& leader) {
        using enum TextStyleEnum;
        mLeader = leader;
        const bool isAlliance = leader->IsAlliance();
        mBackground->SetSprite(SpriteCollectionManager::GetSprite(isAlliance ? "S_list_common_bg5" : "row_back"));
        // Without a config entry the row still appears, just with no name for its ranking.
        const auto kind = Ranking_ListConfig::GetDataById(static_cast<int32_t>(leader->RankType));
        mRankingName->SetText(kind ? Lang::GetString(kind->Name) : "");
        mName->SetText(leader->ServerPrefix() +
                       AsTyped(isAlliance ? leader->AllianceName
                                          : WorldMapSpec::GetFormattedPlayerNameFlat(leader->Abbr, leader->Name)));
        mName->SetStyle(isAlliance ? KEL_White_Normal_ : KEL_Green_W4_Normal_);
        mScore->SetText(leader->ScoreText("{0:###,###}"));
        mScore->SetStyle(isAlliance ? KEL_White_Medium_ : KEL_Green_W3_Medium_);
        mPlayerHead->SetActive(!isAlliance);
        mAllianceIcon->SetActive(isAlliance);
        if (isAlliance)
            mAllianceIcon->SetSprite(
                SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(leader->AllianceIcon)));
        else
            mPlayerHead->SetPlayerInfo(leader->Uid, leader->PicVer);
    }

private:
    void OnBind(Binder& node) override {
        node("Head/PlayerHead", mPlayerHead)("Head/mSprAllianceIcon", mAllianceIcon);
        node("Texts/mLblRankText", mRankingName)("Texts/mLblName", mName)("mLblPoint", mScore);
        // Reads mLeader at the time of the tap, so it opens the ranking of the entry bound last.
        node("", mBackground, [this] { Systems().Rank()->ShowRankListView(mLeader->RankType); });
    }

    Ref<RankingInfoModel> mLeader;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mBackground, mAllianceIcon;
    Ref<StyledText> mRankingName, mName, mScore;
};

}  // namespace

void RankMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SOCIAL_MUTEX, Lang::GetString(Lang::Ranking));
}

void RankMainView::OnBind(Binder& node) {
    node("mTopTab", mTopTab)("mInfoList", mRankings)("mLeagueContent", mLeagueContent);
    // The same node again, now as the view that fills it; mLeagueContent switches it on and off.
    node("mLeagueContent", mLeagueRankView);
}

void RankMainView::OnInitializeComponent() {
    const ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    const bool offersLeague = OffersLeague();
    struct TabSpec {
        const char* Title;
        bool IsShown;
    };
    // In the order of Tab.
    const TabSpec tabs[] = {{"rank_tab_league", offersLeague},
                            {"rank_tab_daily", switches.DailyRankSwitch},
                            {"rank_tab_monthly", switches.MonthRankSwitch},
                            {"rank_tab_kingdom", true},
                            {"rank_tab_global", AreGlobalRankingsOpen()}};
    std::vector<std::string> titles;
    for (const TabSpec& tab : tabs) titles.push_back(Lang::GetString(tab.Title));
    mTopTab->InitTabs(titles, Kingdom);
    // A tab's value is its index in tabs and in titles: League is 0, Global is 4. A new tab needs
    // the same position in the enum and in the table.
    for (int32_t tab = League; tab <= Global; ++tab) mTopTab->SetTabActive(tab, tabs[tab].IsShown);
    // The kingdom's tab is shown in any case, so the count is at least 1; a bar with that single
    // tab would offer no choice and is hidden.
    mTopTab->SetActive(std::ranges::count(tabs, true, &TabSpec::IsShown) > 1);
    // Added before Select below, which relies on it to fill the window for the first time.
    mTopTab->onTabChanged.AddListener({this, &RankMainView::ShowTab});
    // On another tab there is nothing to do: opening the league's tab requests it anew.
    const auto onLeagueChanged = [this] {
        if (mTopTab->SelectedIndex() == League) ShowTab(League);
    };
    mLeagueRankView->OnTimeUp = {this, onLeagueChanged};
    // Forced, because InitTabs was already given Kingdom, and choosing it again must still lead to
    // ShowTab.
    mTopTab->Select(offersLeague ? League : Kingdom, /*force=*/true);
}

// Before the first reply of the league its section is unknown and the last test passes, so the tab
// may be offered here and withdrawn later by ShowLeague.
bool RankMainView::OffersLeague() const {
    return RankDataProvider::IsLeagueOpen() && BaseLevel() >= Tuning().RankingCfg.K3 &&
           !RankData().IsLeagueLastSection();
}

// Selecting Kingdom leads back into ShowTab, so callers return right after this and touch nothing
// more.
void RankMainView::LeaveLeague() {
    mTopTab->SetTabActive(League, false);
    mTopTab->Select(Kingdom, /*force=*/true);
}

void RankMainView::ShowTab(int32_t tab) {
    mRankings->SetActive(tab != League);
    mLeagueContent->SetActive(tab == League);
    if (tab != League) mLeagueRankView->BackToFirstTab();
    // Empties the table first, or the rows of the previous tab would stand under the new one until
    // the reply comes.
    ShowRows(mRankings, RowList());
    const auto onPlayers = [this, tab](const Leaders& players) {
        // If the player goes from Daily to Global before the reply, the selected index is 4 and
        // not 1, and the daily leaders are dropped.
        if (mTopTab->SelectedIndex() == tab) ShowLeaders({}, players);
    };
    switch (tab) {
        case League:
            // The league can close while the window is open. The request would then return without
            // calling back, and the tab would stay empty.
            if (!RankDataProvider::IsLeagueOpen()) return LeaveLeague();
            return RankData().RequestLeagueRankInfoData({this, &RankMainView::ShowLeague});
        case Daily:
            return RankData().GetTopOneDataList(EnumRankForWho::Personal, EnumRankInWhen::Daily,
                                                EnumRankScope::SelfServer, {this, onPlayers});
        case Monthly: return RankData().GetHotMonthlyTopDataList({this, onPlayers});
        case Kingdom:
            // The month's rankings have a tab of their own; those of invitations and world bosses are shown on none.
            return RequestLeaders(EnumRankScope::SelfServer,
                                  {EnumRankType::MonthRank1, EnumRankType::MonthRank2, EnumRankType::MonthRank3,
                                   EnumRankType::InviteRank, EnumRankType::KillWorldbossRank});
        case Global: return RequestLeaders(EnumRankScope::AllServer);
    }
}

// First the players, then the alliances: the rows appear when both are there.
void RankMainView::RequestLeaders(EnumRankScope scope, const std::vector<EnumRankType>& exclude) {
    // Remembers the tab now, since by the time of the replies another may be selected. The inner
    // callback keeps a copy of the players until the alliances are there.
    const auto onPlayers = [this, scope, tab = mTopTab->SelectedIndex()](const Leaders& players) {
        const auto onAlliances = [this, tab, players](const Leaders& alliances) {
            if (mTopTab->SelectedIndex() == tab) ShowLeaders(alliances, players);
        };
        // Usually answered from the leaders that the first call has just stored, without a second
        // request. The exclusions apply to the players alone.
        RankData().GetTopOneDataList(EnumRankForWho::Alliance, EnumRankInWhen::All, scope, {this, onAlliances});
    };
    RankData().GetTopOneDataList(EnumRankForWho::Personal, EnumRankInWhen::All, scope, {this, onPlayers}, exclude);
}

void RankMainView::ShowLeague(const Ref<LeagueRankViewModel>& league) {
    // Comes first: otherwise LeaveLeague below could pull a player who is on another tab over to
    // the kingdom's.
    if (mTopTab->SelectedIndex() != League) return;
    // Asked again here because the reply has just updated the section on which the answer depends.
    if (RankData().IsLeagueLastSection()) return LeaveLeague();
    mLeagueRankView->SetData(league);
}

// Collects the rows of both groups and shows them in one go. A group without leaders gets no
// title.
void RankMainView::ShowLeaders(const Leaders& alliances, const Leaders& players) {
    const bool hidesHeroKills = Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch;
    RowList rows;
    const auto addTitle = [&](int32_t text, bool isAlliance) {
        // Text and flag are captured by value, as the row may be filled after addTitle has
        // returned.
        rows.Add<RankMainViewTitleCell>([title = Lang::GetString(text), isAlliance](RankMainViewTitleCell& row) {
            row.SetTitle(title, isAlliance);
        });
    };
    if (!alliances.empty()) addTitle(133085, /*isAlliance=*/true);  // "Alliances"
    for (const Ref<RankingInfoModel>& leader : alliances) rows.Add<RankMainViewCell>(leader);
    if (!players.empty()) addTitle(133086, /*isAlliance=*/false);  // "Commanders"
    // While the switch hides it, the leader of KillHeroRank is skipped, whichever tab asked.
    for (const Ref<RankingInfoModel>& leader : players)
        if (leader->RankType != EnumRankType::KillHeroRank || !hidesHeroKills) rows.Add<RankMainViewCell>(leader);
    ShowRows(mRankings, rows);
}
