/*
 * Fills a page with three tabs: the match with its clock and hours, the ranks with their rewards,
 * and the shop. The view asks the activity for data and doesn't wait for it; ViewDataChanged and
 * ShopChanged then call RefreshView and RefreshShop. Both are subscribed before GetViewData is
 * called, so its answer can't be missed. The goods are requested whenever the shop's tab is shown,
 * and a timer keeps the clock and the match button up to date between replies.
 */
#include "activities/battles/singlepvp/ActivitySinglePVPView.h"

#include "activities/battles/singlepvp/ActivitySinglePVP.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSystem.h"

namespace SinglePvp {

namespace {

// A row of the ranks' table, for one rank or for a range of them, with its rewards.
class ActivitySinglePVPRankCell : public UIItem {
public:
    void Binding(const Ref<SinglePVPRankModel>& row) {
        constexpr size_t maxShown = 4;
        constexpr float cardSide = 72;
        // A row from 1 to 1 shows a single badge; one from 4 to 10 shows both badges with the dash
        // between them.
        const bool isRange = row->Rank1 != row->Rank2;
        ShowRank(First, row->Rank1);
        // Written for a single rank too, though its badge is hidden then, so a cell that is bound
        // again keeps nothing from its former row.
        ShowRank(Last, row->Rank2);
        mDash->SetActive(isRange);
        mBadges[Last]->SetActive(isRange);
        mRewards->SetRewards(row->RwdList, cardSide, maxShown);
    }

private:
    // First and Last are indexes into the three vectors below, and EndCount is the size that the
    // binder fills them to.
    enum End { First, Last, EndCount };  // of a range of ranks

    void OnBind(Binder& node) override {
        node("mRank{0}", mBadges, EndCount)("mRank{0}/mSprRank", mRankIcons, EndCount);
        node("mRank{0}/mLblRank", mRanks, EndCount)("mLblNone", mDash)("reward_list", mRewards);
    }

    // The first three have badges of their own: pictures 2 to 4.
    void ShowRank(End end, int32_t rank) {
        constexpr int32_t withBadge = 3, others = 5;
        // Rank 1 gets Alliance_Ranking2 and rank 3 gets Alliance_Ranking4, both without text. Rank
        // 4 gets Alliance_Ranking5 with "4" written on it.
        const bool hasBadge = rank >= 1 && rank <= withBadge;
        mRankIcons[end]->SetSprite(
            SpriteCollectionManager::GetSprite(Format("Alliance_Ranking{0}", hasBadge ? rank + 1 : others)));
        mRanks[end]->SetText(hasBadge ? "" : std::to_string(rank));
    }

    std::vector<Ref<Node>> mBadges;
    std::vector<Ref<AdvancedImage>> mRankIcons;
    std::vector<Ref<StyledText>> mRanks;
    Ref<StyledText> mDash;
    Ref<RewardCardRow> mRewards;
};

// In world time, like the clock above them.
std::string HoursOf(const SinglePVPStage& stage) {
    const auto write = [](int64_t time) { return TimeHelper::GetGameSampleTimeHMString(static_cast<double>(time)); };
    return write(stage.StartTime) + " - " + write(stage.EndTime);
}

// Two stages in a line.
std::string HoursOfAll(const std::vector<SinglePVPStage>& stages) {
    std::string hours;
    for (size_t i = 0; i < stages.size(); ++i) {
        // An odd index continues the line and an even one starts a new line. Three stages give 0
        // and 1 side by side and 2 below them, with no break at the end.
        if (i > 0) hours += i % 2 == 1 ? "    " : "\n";
        hours += HoursOf(stages[i]);
    }
    return hours;
}

}  // namespace

ActivitySinglePVPView::ActivitySinglePVPView() : mActivity(GetActivity<ActivitySinglePVP>()) {}

void ActivitySinglePVPView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent{0}", mPages, TabCount);
    node("mContent1/Layout/mLbl1", mClock)("mContent1/Layout/mLbl3", mOpenHours);
    node("mContent1/Bottom/mBtnSetTroops", [] { Systems().WorldMap()->ShowSinglePVPMarchView(); });
    node("mContent1/Bottom/mBtnGo", mMatchButton, &ActivitySinglePVPView::OnClickMatch);
    node("mContent2/mLblRank", mScore)("mContent2/mRankRwdTableView", mRankRewards);
    node("mContent3/Points/mLblPointNum", mPointCount)("mContent3/mNodeExchangeList", mGoods);
}

void ActivitySinglePVPView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Match", "Ranks", "Shop"
    mTabs->InitTabs({Lang::GetString("tsbg1"), Lang::GetString("tsbg_14"), Lang::GetString("tsbg_15")});
    mTabs->onTabChanged.AddListener({this, &ActivitySinglePVPView::ShowTab});
    // Called once by hand, so that the visible page agrees with the selected tab before he changes
    // it.
    ShowTab();
    mActivity->ViewDataChanged.Subscribe({this, &ActivitySinglePVPView::RefreshView}).AddTo(Disposables());
    mActivity->ShopChanged.Subscribe({this, &ActivitySinglePVPView::RefreshShop}).AddTo(Disposables());
    Timer::Every(1, {this, &ActivitySinglePVPView::ShowClock}).AddTo(Disposables());
    ShowClock();
    mActivity->GetViewData();
}

void ActivitySinglePVPView::ShowTab() {
    const int32_t tab = mTabs->SelectedIndex();
    // The tab's index is also the page's, so the titles given to InitTabs and the mContent nodes
    // must keep the order of Tab.
    for (int32_t i = 0; i < TabCount; ++i) mPages[i]->SetActive(i == tab);
    if (tab == ShopTab) mActivity->GetShopData();
}

void ActivitySinglePVPView::ShowClock() {
    const auto now = static_cast<double>(TimeHelper::GetWorldTimestampInSec());
    // "World time:"
    mClock->SetText(Format("{0} {1}", Lang::GetString(105259), TimeHelper::GetGameSampleTimeHHMMSSString(now)));
    // This changes just the look, and OnClickMatch checks the window for itself. Running every
    // second, it follows a window that opens or closes while he watches.
    ImageExtension::SetGrayForChildren(mMatchButton->GetNode(), !mActivity->InTimeWindow());
}

void ActivitySinglePVPView::RefreshView() {
    mOpenHours->SetText(HoursOfAll(mActivity->Stages));
    mMatchButton->SetButtonText(Lang::GetString("tsbg3"));  // "Find a match": again, if he has cancelled the search
    // New data may change whether the window is open, so the button is updated now and not at the
    // next tick.
    ShowClock();
    // "Points this week: {0:N0}/{1:N0}"
    mScore->SetText(Lang::GetString("tsbg_16", mActivity->PointCount, mActivity->MaxPoint));
    ShowRows<ActivitySinglePVPRankCell>(mRankRewards, mActivity->RankList);
}

void ActivitySinglePVPView::RefreshShop() {
    const StoreCoin coin = StoreCoin::OfItem(mActivity->ExchangeItemId);
    // Each refresh subscribes anew, as the exchange item may be another one. Assigning to the
    // SerialDisposable ends the former subscription, so two items can't write to the same label.
    if (const Ptr<ItemInfo> points = Bag().EnsureGetItemById(mActivity->ExchangeItemId))
        mPointListener =
            points->Count.Subscribe({this, [this](int64_t held) { mPointCount->SetText(Format("{0:N0}", held)); }});
    // Holds its own reference to the activity instead of going through the view, so a purchase
    // doesn't need the view to be alive.
    const auto buy = [activity = mActivity](const Ref<StoreGoods>& goods, int32_t count, Callback<bool> onDone) {
        activity->SingleShopExchange(*goods, count, std::move(onDone));
    };
    ShowRows<StoreGoodsCell>(
        mGoods, mActivity->ShopList,
        [coin, buy](StoreGoodsCell& cell, const Ref<StoreGoods>& goods) { cell.Binding(goods, coin, buy); });
}

// ---- into a match ----

void ActivitySinglePVPView::OnClickMatch() {
    // The hour comes before the team: outside the window he is told about the hour even if he has
    // no team either.
    if (!mActivity->InTimeWindow()) return ToastOf("tsbg_17");  // "No match begins at this hour."
    if (!mActivity->HasTroops) return ToastOf("tsbg10");        // "Choose your team first."
    const auto onQueued = [this] { mMatchButton->SetButtonText(Lang::GetString("tsbg4")); };  // "Looking for players"
    // The caption changes when the activity calls back, not at the click, and the next RefreshView
    // turns it back.
    mActivity->RequestMatch({this, onQueued});
}

}  // namespace SinglePvp
