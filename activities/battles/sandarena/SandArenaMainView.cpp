/*
 * Shows the arena's countdown, its two rankings and its exchange, all read from the activity's
 * Provider. When the page is shown, its content stays hidden until the request for the players'
 * ranking has ended; then ShowRanks fills the rankings and selects the first tab. The exchange
 * asks for its own data, so it also works outside this page. Its purchases go through the
 * activity, and the coins that come back reach the label by subscription.
 */
#include "activities/battles/sandarena/SandArenaMainView.h"

#include "activities/battles/sandarena/SandArenaActivity.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/cards/ItemStoreCells.h"
#include "city/resources/ResourceModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace SandArena {

// ---- the exchange ----

SandArenaExchangeView::SandArenaExchangeView() : mActivity(GetActivity<SandArenaActivity>()) {}

void SandArenaExchangeView::OnBind(Binder& node) {
    node("CCLayer/mLblMyRanking", mLastSeasonRank)("CCLayer/mLblMyCoin", mCoinCount);
    node("ScrollView/Viewport/Content/mBuilding", mBuildingOffers);
    node("ScrollView/Viewport/Content/mExchange", mExchangeOffers);
}

void SandArenaExchangeView::OnInitializeComponent() {
    // The label follows the resource itself, so the balance that OnData books after a purchase
    // appears without another ShowStore.
    Resources()
        .GetResPropertyByType(EnumWorldResourceType::SandCoin)
        .Subscribe({this, [this](int64_t coins) { mCoinCount->SetText(Lang::GetString("my_left_daibi_text", coins)); }})
        .AddTo(Disposables());
}

void SandArenaExchangeView::OnShow() {
    // Offers known from an earlier reply are shown at once, and the request below then brings them
    // up to date. Without any, the lists wait for the reply.
    if (!mActivity->Provider.ExchangeLists.empty()) ShowStore();
    mActivity->SendGetStoreInfoCmd({this, &SandArenaExchangeView::ShowStore});
}

// Between two seasons the ranking is that of the last.
void SandArenaExchangeView::ShowStore() {
    const SandArenaDataProvider& store = mActivity->Provider;
    // While a season runs, SelfRank doesn't tell the last season's rank, so a dash stands for it,
    // as it does for a rank of 0. Rank 7 reads "7" after the season and "-" during it.
    const int32_t rank = IsSeason() ? 0 : store.SelfRank->Rank;
    mLastSeasonRank->SetText(Lang::GetString("my_last_season_ranking", rank > 0 ? std::to_string(rank) : "-"));
    ShowOffers(mBuildingOffers, store.BuildingLists);
    ShowOffers(mExchangeOffers, store.ExchangeLists);
}

bool SandArenaExchangeView::IsSeason() const { return mActivity->Info.IsSeason(TimeHelper::GetWorldTimestampInSec()); }

void SandArenaExchangeView::ShowOffers(const Ref<Node>& parent, const RefList<SandArenaExchangeModel>& offers) {
    ShowItems<ItemPresenterWithPrice>(
        parent, offers, [this](ItemPresenterWithPrice& cell, const auto& offer) { ShowOffer(cell, offer); });
}

void SandArenaExchangeView::ShowOffer(ItemPresenterWithPrice& cell, const Ref<SandArenaExchangeModel>& offer) {
    const std::string lock =
        Lang::GetString("sand_arena_lock", BuildingUtils::GetEntireBuildLevelDisplayText(offer->Lv));
    // A function rather than a stored bool, as the building may be upgraded while the list is
    // open. An offer whose Lv is 0 is never locked, since the level without a building is 0 too.
    const auto isLocked = [offer] { return SandArenaDataProvider::BuildingLevel() < offer->Lv; };
    const auto toast = [](const std::string& text) { return [text] { UIManager::CreateToast(text); }; };
    const auto buy = [this, offer](const auto&, int32_t count) {
        mActivity->SendStoreBuyCmd(offer, count, [] { ToastOf("sand_arena_bought"); });
    };
    cell.SetData(offer);
    if (isLocked()) cell.SetUnlock(lock);
    // Each pair is a reason to refuse and the toast that explains it. Both are asked when he wants
    // to buy, not when the cell is filled, so a season that begins in the meantime stops the
    // purchase.
    cell.Condition = {{{this, &SandArenaExchangeView::IsSeason}, toast(Lang::GetString("sand_arena_exchange_tip"))},
                      {isLocked, toast(lock)}};
    cell.ConfirmBuyCallback = {this, buy};
}

// ---- the page ----

SandArenaMainView::SandArenaMainView() : mActivity(GetActivity<SandArenaActivity>()) {}

void SandArenaMainView::OnBind(Binder& node) {
    node("DisplayContent", mContent)("BusyIndicator", mBusyIndicator);
    node("DisplayContent/Widget/mLabelTime", mTimeLeft);
    node("DisplayContent/Widget/mBtnRules", &SandArenaMainView::OnBtnRulesClicked)("DisplayContent/FirstTab", mTabs);
    node("DisplayContent/RankContent/Players", mPlayerRankView);
    node("DisplayContent/RankContent/Alliances", mAllianceRankView);
    node("DisplayContent/RankContent/Exchange", mExchangeView);
}

void SandArenaMainView::OnInitializeComponent() {
    // The titles must keep the order of the enum Tab, because ShowTab compares the tab's index
    // with its values.
    mTabs->InitTabs({Lang::GetString("personal_ranking_title"), Lang::GetString("alliance_ranking_title"),
                     Lang::GetString("sand_arena_exchange_title")});
    mTabs->onTabChanged.AddListener({this, &SandArenaMainView::ShowTab});
    mAllianceRankView->ShowHelp(Lang::GetString("sand_arena_alliances"));
    ShowPhase();
}

// The ranks are asked for whenever the page is seen: those of alliances first, so that they are there when the players'
// come and the page appears.
void SandArenaMainView::OnShow() {
    // Undone by ShowRanks alone, which must therefore be called after a failed request too.
    mBusyIndicator->SetActive(true);
    mContent->SetActive(false);
    mActivity->SendAllianceRankingCmd({this, &SandArenaMainView::ShowAllianceRanks});
    mActivity->SendPlayerRankingCmd({this, &SandArenaMainView::ShowRanks});
}

// Also runs when the ranking couldn't be fetched. It then shows what the Provider holds, which
// starts with empty lists and own ranks that aren't null.
void SandArenaMainView::ShowRanks() {
    const SandArenaDataProvider& ranks = mActivity->Provider;
    mBusyIndicator->SetActive(false);
    mContent->SetActive(true);
    mPlayerRankView->ShowView(ranks.SelfRank, ranks.PlayerRanks, "", /*iconVisible=*/true, /*isGotoVisible=*/true);
    // The alliances' reply may have come already, may still come or may have failed. Filling the
    // view here covers each case, and a late reply fills it again through its own callback.
    ShowAllianceRanks();
    // The callback is suppressed and ShowTab called directly, so the views are switched exactly
    // once, even if this tab was selected before.
    mTabs->SetSelectTab(PlayerTab, /*sendCallback=*/false);
    ShowTab(PlayerTab);
}

void SandArenaMainView::ShowAllianceRanks() {
    mAllianceRankView->ShowView(mActivity->Provider.SelfAllianceRank, mActivity->Provider.AlRanks);
}

// Each countdown ends by calling this again, which moves the label to the next phase. With a
// season from 1000 to 2000, it counts to 1000 at first, then to 2000, and then says that the
// season is over and starts no further countdown. The end is tested first, as IsSeason is false
// both before and after the season.
void SandArenaMainView::ShowPhase() {
    const SandArenaDataCom& info = mActivity->Info;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (now >= info.EndTime) return mTimeLeft->SetText(Lang::GetString("sand_arena_over"));
    const bool isSeason = info.IsSeason(now);
    // "The season hasn't begun yet.", "Starts in {0}"
    mTimeLeft->Pattern = isSeason ? Lang::GetString("challenge_attack_time")
                                  : Lang::GetString("sand_arena_ahead") + "\n" + Lang::GetString(105804);
    mTimeLeft->Until(isSeason ? info.EndTime : info.StartTime, {this, &SandArenaMainView::ShowPhase});
}

void SandArenaMainView::ShowTab(int32_t index) {
    mPlayerRankView->SetActive(index == PlayerTab);
    mAllianceRankView->SetActive(index == AllianceTab);
    mExchangeView->SetActive(index == ExchangeTab);
}

void SandArenaMainView::OnBtnRulesClicked() {
    const SandArenaDataCom& info = mActivity->Info;
    // "While the season runs, victories over others bring points and..."
    GameHelpSpec::ShowHelpTips(Lang::GetString(161533, info.DailyCoin, info.Percent));
}

}  // namespace SandArena
