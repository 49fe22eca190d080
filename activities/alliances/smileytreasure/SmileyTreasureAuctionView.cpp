/*
 * Shows one auction of the event: a row for each treasure with its bid and buy-out prices, a
 * countdown, and the player's coins. ShowView stores which auction is wanted and sends the
 * request; the activity's AuctionChanged then runs RefreshView, which fills the rows and sets the
 * countdown. Once a second ShowPhase chooses between the list and a line that tells why there is
 * none, and asks again if the auction has begun since the last request. Page and rows read the
 * activity's Model, and the rows send bids and purchases through the activity after a
 * confirmation.
 */
#include "activities/alliances/smileytreasure/SmileyTreasureAuctionView.h"

#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/GoodsTables.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/CountdownLabel.h"
#include "ui/items/ItemCards.h"

namespace SmileyTreasure {

namespace {

// Without an entry in the goods table the image keeps the sprite it had.
void ShowCoin(AdvancedImage& image) {
    const auto coin = GoodsConfig::GetDataById(GetActivity<SmileyTreasureActivity>()->Model.CoinItem());
    if (coin) image.SetSprite(SpriteCollectionManager::GetSprite(std::string(coin->GetIcon())));
}

class SmileyTreasureAuctionCell : public UIItem {
public:
    SmileyTreasureAuctionCell() : mActivity(GetActivity<SmileyTreasureActivity>()) {}

    void Binding(const Ref<SmileyAuctionItemModel>& item) {
        const bool isOwnBid = item->PlayerUid == Me().Uid;
        mItem = item;
        // The card row gets the first reward alone. The test for an empty list must stay, as
        // front() on one is undefined.
        mReward->SetRewards(item->Rewards.empty() ? ItemPresenterInfoList()
                                                  : ItemPresenterInfoList{item->Rewards.front()});
        mBid->SetText(Format("{0:N0}", item->Price));
        mBuyNowPrice->SetText(Format("{0:N0}", item->OnePrice));
        ShowCoin(*mBidCoin);
        ShowCoin(*mBuyNowCoin);
        // The hint and the bid button exclude each other: whoever holds the highest bid can't
        // raise it, but can still buy at once.
        mOwnBidHint->SetActive(isOwnBid);
        mBidButton->SetActive(!isOwnBid);
    }

private:
    void OnBind(Binder& node) override {
        node("RewardNode", mReward);
        node("DiscountNode/Price/lblDiscountValue", mBid);
        node("DiscountNode/Price/sprDiscountNode", mBidCoin);
        node("DiscountNode/btnDiscount", mBidButton, &SmileyTreasureAuctionCell::OnClickBid);
        node("DiscountNode/OwnerDesc", mOwnBidHint);
        node("OriginalNode/Price/lblOriginalValue", mBuyNowPrice);
        node("OriginalNode/Price/sprOriginalNode", mBuyNowCoin);
        node("OriginalNode/btnOriginal", &SmileyTreasureAuctionCell::OnClickBuyNow);
    }
    void OnClickBid() {
        // The new bid is the present price plus one step. At a price of 60 and a step of 6 he
        // needs 66 coins, and the buy-out price must be at least 66 too; when it equals the new
        // bid, the bid is still allowed.
        const int32_t bidStep = mItem->BidStep(mActivity->Model.AddRate);
        if (mActivity->Model.Coins() < mItem->Price + bidStep)
            return ToastOf("joker_32");  // "You don't have enough..."
        if (mItem->OnePrice < mItem->Price + bidStep)
            return ToastOf("joker_33");  // "A higher bid would be more than..."
        // Somebody may bid while he is asked: then the treasure has another price.
        const auto bid = [uuid = mItem->Uuid, seenPrice = mItem->Price, event = mActivity.Raw()] {
            event->SendAddPriceCommand(uuid, seenPrice);
        };
        // "Bid {0:N0} {0:coin|coins} more?"
        UIManager::CreateConfirmAlert(Lang::GetString("joker_35", bidStep), {mActivity, bid});
    }
    void OnClickBuyNow() {
        if (mActivity->Model.Coins() < mItem->OnePrice) return ToastOf("joker_39");  // "You don't have enough coins..."
        // The lambda keeps its own Ref to the item, so the purchase is for the treasure he was
        // asked about even if this row is bound to another one while the alert is open.
        const auto buy = [item = mItem, event = mActivity.Raw()] { event->SendOnePriceCommand(*item); };
        // "Buy it at once for {0:N0} {0:coin|coins}?"
        UIManager::CreateConfirmAlert(Lang::GetString("joker_41", mItem->OnePrice), {mActivity, buy});
    }

    const Ref<SmileyTreasureActivity> mActivity;
    // Replaced by each Binding and read by both click handlers, so a row has to be bound before it
    // can be pressed.
    Ref<SmileyAuctionItemModel> mItem;
    Ref<RewardCardRow> mReward;
    Ref<StyledText> mBid, mBuyNowPrice;
    Ref<AdvancedImage> mBidCoin, mBuyNowCoin;
    Ref<Node> mOwnBidHint, mBidButton;
};

}  // namespace

SmileyTreasureAuctionView::SmileyTreasureAuctionView() : mActivity(GetActivity<SmileyTreasureActivity>()) {}

void SmileyTreasureAuctionView::OnBind(Binder& node) {
    node("Top/TimeNode/TimeTitle", mTimeTitle)("Top/TimeNode/TimeValue", mTimeLeft);
    node("Top/ScoreNode/ScoreTitle", mCoinTitle)("Top/ScoreNode/ScoreIcon", mCoinIcon);
    node("Top/ScoreNode/ScoreValue", mCoinCount)("lblNoGoodsDesc", mNoTreasures)("ScrollView", mTreasures);
}

void SmileyTreasureAuctionView::OnInitializeComponent() {
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mActivity->AuctionChanged.Subscribe({this, &SmileyTreasureAuctionView::RefreshView}).AddTo(Disposables());
    Timer::Every(1, {this, &SmileyTreasureAuctionView::ShowPhase}).AddTo(Disposables());
}

void SmileyTreasureAuctionView::ShowView(EnumSmileyAuctionType auctionType) {
    // Has to come first: the request, the end time and the alliance check below all depend on it.
    mAuctionType = auctionType;
    // "The kingdom's auction ends in", "The alliance's auction ends in"
    mTimeTitle->SetText(Lang::GetString(auctionType == EnumSmileyAuctionType::Server ? "joker_43" : "joker_30"));
    if (const auto coin = GoodsConfig::GetDataById(mActivity->Model.CoinItem())) {
        mCoinTitle->SetText(Lang::GetString("joker_55", Lang::GetString(std::string(coin->Name))));  // "{0}:"
        ShowCoin(*mCoinIcon);
    }
    // The request goes first because it sets mHasAskedInAuction; in the other order ShowPhase
    // would send one itself and a second would follow. ShowPhase is called here so that the page
    // doesn't wait a second for the timer.
    AskForAuction();
    ShowPhase();
}

// He may have left it since the page opened.
bool SmileyTreasureAuctionView::LacksAlliance() const {
    return mAuctionType == EnumSmileyAuctionType::Alliance && !Me().IsInAlliance();
}

void SmileyTreasureAuctionView::AskForAuction() {
    if (LacksAlliance()) return;
    // Notes whether the auction was running when the request left. If it wasn't, the flag stays
    // false and ShowPhase asks once more after the start.
    mHasAskedInAuction = mActivity->Model.Status == EnumSmileyStatus::Auction;
    mActivity->SendAuctionViewCommand(mAuctionType);
}

// The kingdom's auction lasts as long as the event.
int64_t SmileyTreasureAuctionView::EndTime() const {
    // Both results are in milliseconds: the event's end is kept in seconds and has to be
    // multiplied, the alliance auction's end is not.
    return mAuctionType == EnumSmileyAuctionType::Server ? mActivity->Info.EndTime * DateTime::Second
                                                         : mActivity->Model.AuctionEndTime;
}

void SmileyTreasureAuctionView::RefreshView() {
    ShowRows<SmileyTreasureAuctionCell>(mTreasures, mActivity->Model.Auction(mAuctionType));
    mTimeLeft->UntilMs(EndTime());
    ShowPhase();
}

const char* SmileyTreasureAuctionView::WhyNoGoods(bool hasBegun, bool isOver) const {
    // The first reason that holds wins. The end is tested before the start, so an auction that is
    // over isn't reported as sold out.
    if (LacksAlliance()) return "E100057";              // "Join an alliance first."
    if (isOver) return "ChristmasAuction_BuyEndDesc2";  // "The auction is over."
    return hasBegun ? "joker_44" : "joker_45";          // "Everything is sold.", "The auction hasn't begun yet."
}

void SmileyTreasureAuctionView::ShowPhase() {
    const int64_t end = EndTime();
    const bool hasBegun = mActivity->Model.Status == EnumSmileyStatus::Auction;
    // An end of 0 means that no time has come in yet, and doesn't count as over.
    const bool isOver = end > 0 && end < TimeHelper::GetWorldTimestampInMilliSec();
    const bool isEmpty = mActivity->Model.Auction(mAuctionType).empty();
    const bool isShown = hasBegun && !isOver && !isEmpty && !LacksAlliance();
    mCoinCount->SetText(Format("{0:N0}", mActivity->Model.Coins()));
    mTreasures->SetActive(isShown);
    mNoTreasures->SetActive(!isShown);
    mNoTreasures->SetText(Lang::GetString(WhyNoGoods(hasBegun, isOver)));
    // Without an alliance AskForAuction returns before it sets the flag, so this is tried every
    // second and sends the request once he has joined one.
    if (hasBegun && !mHasAskedInAuction)
        AskForAuction();  // SmileyTreasureMainView::WatchPhase has learned that it began
}

}  // namespace SmileyTreasure
