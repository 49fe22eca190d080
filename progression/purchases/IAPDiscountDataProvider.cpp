/*
 * Works out what a pack costs now, from the server's timed discounts, discount cards and events.
 * Parse, purchase replies and card replies bring the discounts, which are kept by pack id, and a
 * timer removes those that have ended. A discount is a number of steps down a ladder of products
 * sorted by price, so it means nothing until Parse has filled the ladder. PriceOf brings the
 * event's price and the discount together, and the card question compares its offer with that
 * result. Changes to the discounts are announced through the pack catalogue's
 * OnDataChanagedListener.
 */
#include "progression/purchases/IAPDiscountDataProvider.h"

#include <algorithm>

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackActivity.h"
#include "activities/payments/members/MemberActivity.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "ui/style/Amounts.h"

namespace {

// CardFor tries these in order, so with both cards for a product the first one is spent.
constexpr int32_t discountCards[] = {ItemIds::DiscountCard, ItemIds::GreatDiscountCard};

using Event = EnumActivityEventType;
// While one of these events is open, no discount card is offered for any product, because
// IsPricedByEvent doesn't look at the product here.
constexpr Event eventsWithPricesOfTheirOwn[] = {Event::kEventTypeShopDay, Event::kEventTypeChristmasDay,
                                                Event::kEventPointDiscountSeason};

// The season's event, or null while it isn't open.
Ptr<PointDiscountSeason::PointDiscountSeasonActivity> Season() {
    // Callers must test for null each time. The season can close between two calls, so the result
    // isn't kept across a question to the player.
    if (!IsActivityOpen(Event::kEventPointDiscountSeason)) return nullptr;
    return GetActivity<PointDiscountSeason::PointDiscountSeasonActivity>();
}

// Whether the card's text names the product, and not only one whose name begins with it, as "gold_20" does with
// "gold_2".
bool ListsProduct(std::string_view products, std::string_view product) {
    // Only a digit after the match makes it a longer name; a separator or the end of the text
    // doesn't. In "gold_20|gold_2", the search for "gold_2" first hits position 0, where "0"
    // follows, and goes on to position 8, where the text ends: found.
    const auto isLongerName = [&](size_t end) { return end < products.size() && IsDigit(products[end]); };
    size_t found = products.find(product);
    while (found != std::string_view::npos && isLongerName(found + product.size()))
        found = products.find(product, found + 1);
    return found != std::string_view::npos;
}

// The first card that he has for the product.
Ptr<ItemInfo> CardFor(const std::string& productId) {
    // An empty id would be found at the start of a card's text, though the card names no such
    // product.
    if (productId.empty()) return nullptr;
    for (int32_t id : discountCards) {
        const Ptr<ItemInfo> card = Bag().EnsureGetItemById(id);
        if (card && card->Count.Value() > 0 && ListsProduct(card->Para2, productId)) return card;
    }
    return nullptr;
}

bool IsPricedByEvent(const std::string& productId) {
    return std::ranges::any_of(eventsWithPricesOfTheirOwn, [](Event type) { return IsActivityOpen(type); }) ||
           IAPActivityDataAffectHandler::IsShowChristmasOverflowActExchangeEnter(productId);
}

// Gives 0 for a product without a readable price, which Parse takes as a reason to reject the
// whole ladder.
float DollarsOf(const std::string& productId) {
    return NumberOrZero<float>(ConfigIAPList::GetDollarByProductId(productId));
}

}  // namespace

void IAPDiscountItem::ParseFrom(const SFSObject& data) {
    data.Read("eId", ExchangeID).Read("pt", DownLv);
    // The server sends milliseconds, while IsValid compares with world seconds. The division drops
    // the rest: 1999 becomes 1.
    Endtime = data.EnsureGetLong("et") / 1000;
}

// The end is exclusive: in the second that equals Endtime the discount no longer counts.
bool IAPDiscountItem::IsValid() const { return Endtime > TimeHelper::GetWorldTimestampInSec(); }

// ---- what the server grants ----

void IAPDiscountDataProvider::OnLoaded() {
    // Through this registration the replies to purchases reach HandlePurchase, which may bring new
    // discounts.
    mParentSystem.PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
    Timer::Every(1, {this, &IAPDiscountDataProvider::EndDiscounts}).AddTo(Disposables());
}

// Without "limit_discount_goods" both the ladder and the discounts stay as they were. Within it,
// the two parts are independent: either can be replaced without the other.
void IAPDiscountDataProvider::Parse(const SFSObject& data) {
    const SFSObject discounts = data.GetSFSObject("limit_discount_goods");
    if (!discounts) return;
    const std::string products = discounts.EnsureGetUtfString("product");
    std::vector<std::string> ladder;
    for (std::string_view product : Split(products, '|')) ladder.emplace_back(product);
    // With a product that has no known price, the steps would be wrong: then the last ladder stays.
    if (!ladder.empty() &&
        std::ranges::all_of(ladder, [](const std::string& product) { return DollarsOf(product) > 0; })) {
        // The dearest comes first, so that a higher index is a cheaper product. Prices of 4.99,
        // 99.99 and 19.99 become 99.99, 19.99, 4.99, and one step down from 99.99 is 19.99.
        SortBy(ladder, [](const std::string& a, const std::string& b) { return DollarsOf(a) > DollarsOf(b); });
        mProductLadder = std::move(ladder);
    }
    // This comes after the ladder because ReadDiscounts notifies listeners, and the prices they
    // ask for are looked up in the ladder.
    if (const SFSValue records = discounts.GetData("einfo")) ReadDiscounts(records.Elements());
}

// Replaces the whole set: a discount that the new list lacks is gone, and an empty list ends them
// all. Records that have already expired are dropped here. Listeners are told even if nothing
// differs.
void IAPDiscountDataProvider::ReadDiscounts(const SFSArray& discounts) {
    mDiscounts.Clear();
    for (const SFSObject& record : discounts.Objects()) {
        IAPDiscountItem discount;
        discount.ParseFrom(record);
        if (discount.IsValid()) mDiscounts.Set(discount.ExchangeID, discount);
    }
    mParentSystem.DataProvider.OnDataChanagedListener.OnNext(true);
}

// Prices don't depend on this, since ValidDiscountOf ignores an expired entry by itself. The
// removal is what lets listeners learn that a price has gone up again, and it keeps them from
// being told on every tick.
void IAPDiscountDataProvider::EndDiscounts() {
    bool hasEnded = false;
    for (const std::string& id : mDiscounts.Keys())
        if (!mDiscounts.Find(id)->IsValid()) hasEnded = mDiscounts.Remove(id);
    if (hasEnded) mParentSystem.DataProvider.OnDataChanagedListener.OnNext(true);
}

// The pack doesn't matter, as "einfo" holds the full list of discounts and not just that of the
// pack bought. A reply without it leaves the discounts alone and returns false.
bool IAPDiscountDataProvider::HandlePurchase(Ptr<GoldExchangeItem>, const SFSObject& data) {
    const SFSValue records = data.GetData("einfo");
    if (records) ReadDiscounts(records.Elements());
    return bool(records);
}

// ---- what packs cost ----

const IAPDiscountItem* IAPDiscountDataProvider::ValidDiscountOf(const GoldExchangeItem& item) const {
    // The pointer leads into mDiscounts, so use it at once and don't keep it past ReadDiscounts or
    // EndDiscounts.
    const IAPDiscountItem* discount = mDiscounts.Find(item.Id);
    return discount && discount->IsValid() ? discount : nullptr;
}

// 0 means no discount. Until EndDiscounts has removed an expired entry, this can still return a
// time in the past.
int64_t IAPDiscountDataProvider::GetDiscountEndTime(const GoldExchangeItem& item) const {
    const IAPDiscountItem* discount = mDiscounts.Find(item.Id);
    return discount ? discount->Endtime : 0;
}

std::string IAPDiscountDataProvider::GetDiscountProductId(const std::string& productId, int32_t downLv) const {
    const std::vector<std::string>& ladder = mProductLadder;
    const auto productStep = std::ranges::find(ladder, productId);
    // With the ladder A, B, C, one step from B gives C, as 1 is less than the 2 entries left from
    // B on; two steps give an empty string. Zero steps give the product itself. A product outside
    // the ladder or a negative step also gives an empty string, which callers take as no discount.
    return productStep != ladder.end() && downLv >= 0 && downLv < ladder.end() - productStep ? productStep[downLv] : "";
}

// The event's price, or else that of the discount season or the pack's own; with a discount, whichever is lower.
PackPrice IAPDiscountDataProvider::PriceOf(const GoldExchangeItem& item, PackPrice price) const {
    // An event may give only a price in dollars, which is turned into a product here, because the
    // comparison below needs one. If it gives neither, the season's product is taken, which is the
    // pack's own when no season is open.
    if (price.ProductId.empty())
        price.ProductId = price.Dollar.empty() ? IAPActivityDataAffectHandler::GetExchangeDiscountProductId(item)
                                               : ConfigIAPList::GetProductIdByDollar(price.Dollar);
    const IAPDiscountItem* discount = ValidDiscountOf(item);
    // The steps count from the pack's own product and not from the event's, so an event price and
    // a discount are never added up.
    const std::string reduced = discount ? GetDiscountProductId(item.ProductID, discount->DownLv) : "";
    // The dollar text is emptied together with the change of product. Otherwise the event's price
    // would stay beside the reduced product, and the lookup below would be skipped.
    if (!reduced.empty() && ConfigIAPList::IsValidDiscount(price.ProductId, reduced)) price = {reduced, ""};
    // For the pack's own product the price stays empty, and GetDiscountDollar then falls back to
    // the pack's own text.
    if (price.Dollar.empty() && price.ProductId != item.ProductID)
        price.Dollar = ConfigIAPList::GetDollarByProductId(price.ProductId);
    return price;
}

std::string IAPDiscountDataProvider::GetDiscountProductId(const GoldExchangeItem& item) const {
    const PackPrice price = PriceOf(item, {item.DiscountProductID, item.DiscountDollar});
    return price.ProductId.empty() ? item.ProductID : price.ProductId;
}

std::string IAPDiscountDataProvider::GetDiscountDollar(const GoldExchangeItem& item) const {
    const PackPrice price = PriceOf(item, {item.DiscountProductID, item.DiscountDollar});
    return price.Dollar.empty() ? item.Dollar : price.Dollar;
}

void IAPDiscountDataProvider::UpdateExchangeItem(GoldExchangeItem& item) const {
    // Both values are worked out before the pack changes, since PriceOf starts from the very
    // fields that hold the pack's event price.
    if (IsInDiscountData(item)) item.SetDiscountInfo(GetDiscountProductId(item), GetDiscountDollar(item));
}

// ---- discount cards ----

bool IAPDiscountDataProvider::HandleUseDiscountItem(const PackPurchase& purchase) {
    const Ref<GoldExchangeItem>& item = purchase.Item;
    // A card can't be put on top of a running discount. False lets the purchase go on at the price
    // it has.
    if (IsInDiscountData(*item)) return false;
    const Ptr<ItemInfo> card = CardFor(item->ProductID);
    if (!card || !item->CanUsingDiscountCard || IsPricedByEvent(item->ProductID)) return false;
    const int32_t stepsDown = NumberOrZero(card->Para1);
    const std::string cheaper = GetDiscountProductId(item->ProductID, stepsDown);
    // The card's product must beat what he would pay now, not just the pack's own price. No
    // question appears if the ladder has too few steps below the product.
    if (cheaper.empty() || !ConfigIAPList::IsValidDiscount(GetDiscountProductId(*item), cheaper)) return false;

    // The answer comes later, so the closure copies the purchase and the card's ids instead of
    // holding the card, whose data may have changed by then. For the same reason CheckAllowed runs
    // at the answer.
    const auto useCard = [=, this, uuid = card->UUID, id = card->Id] {
        if (IAPShopHandler::CheckAllowed(*purchase.Item)) UseCard(uuid, id, purchase);  // else it would be wasted
    };
    // "Use 1 {0} to get this pack for {1}?"
    UIManager::CreateConfirmAndCancelAlert(
        Lang::GetString("new_goods_str2", card->Name(), IAPDataProvider::GetDisplayPrice(cheaper)), {this, useCard},
        [=] { IAPShopHandler::HandlePaymentChoose(purchase); }, "", "", {ViewLayer::Notice});
    return true;
}

void IAPDiscountDataProvider::UseCard(const std::string& uuid, int32_t goodsId, const PackPurchase& purchase) {
    const auto onUsed = [=, this](const SFSObject& reply) {
        Bag().UpdateItemCount(reply);
        const SFSObject effects = reply.GetSFSObject("itemEffectObj");
        // The new discounts must be in place before OnPayment goes on, so that the price it finds
        // is the reduced one. A reply without effects leaves them as they are.
        if (const SFSValue records = effects ? effects.GetData("einfo") : SFSValue()) ReadDiscounts(records.Elements());
        purchase.OnPayment(EnumPaymentCallbackType::UseDiscountItem);
    };
    Command("item.use")
        .PutInt("itemid", goodsId)
        .PutUtfString("uuid", uuid)
        .PutInt("num", 1)
        .PutUtfString("ref", "PayController")  // the place from which it is used, for analytics
        .PutUtfString("eId", purchase.Item->Id)
        .Waiting()
        .Send({this, onUsed});
}

// ---- events that change prices ----

bool IAPActivityDataAffectHandler::DiscountSeasonActOpen() { return IsActivityOpen(Event::kEventPointDiscountSeason); }

bool IAPActivityDataAffectHandler::IsShowChristmasOverflowActExchangeEnter(const std::string& productId) {
    const auto overflow = GetActivity<ChristmasOverflow::ChristmasOverflowFeedBackActivity>();
    return overflow && overflow->CanExchange(productId);
}

void IAPActivityDataAffectHandler::SendChristmasOverflowFeedBackExchangeCmd(const Ref<GoldExchangeItem>& item,
                                                                            Callback<> callback) {
    const Ref<ChristmasOverflow::ChristmasOverflowFeedBackActivity> overflow =
        GetActivity<ChristmasOverflow::ChristmasOverflowFeedBackActivity>();
    // The event may have closed while its window was still open, so this is checked before
    // anything is asked.
    if (!overflow || overflow->State() != EnumActivityState::Open) {
        UIManager::BackToUIMain();
        return ToastOf("blog_event_end_text");
    }
    if (IAPShopHandler::IsRefusedToNonMember(*item)) return;
    // A reply with "all_exchange" is handled like that of a paid purchase, but without the log
    // event.
    const auto onReply = [](const SFSObject& reply) {
        if (reply.ContainsKey("all_exchange"))
            Systems().IAP()->PurchaseHandler.HandlerPurchase(reply, /*logEvent=*/false);
    };
    const auto takePack = [=, event = overflow.Raw()] {
        event->GetChristmasOverflowFeedBackReward(item->Id, item->ProductID, callback, onReply);
    };
    UIManager::CreateConfirmAndCancelAlert(overflow->Info.GetLangString("166143"),  // "Take this pack with your..."
                                           {overflow, takePack});
}

void IAPActivityDataAffectHandler::SendPointDiscountCommand(int32_t needPoint, const std::string& itemId,
                                                            const std::string& productId, Callback<> callback) {
    using enum UIYesNoAlert::AlertButton;
    const auto season = Season();
    if (!season) return;
    const int32_t points = season->Info.CurPoint.Value();
    // The points turn red when he has too few, for example 30 of 50; the text then shows both
    // numbers.
    const std::string pointsText = RedUnless(points >= needPoint, std::to_string(points));
    // "Spend {0:N0} {0:point|points} to get this pack for {1}?"
    const Ref<UIYesNoAlert> question = UIManager::CreateConfirmAndCancelAlert(
        Lang::GetString(166124, needPoint, IAPDataProvider::GetDisplayPrice(productId)), [=] {
            // The season is looked up again, as it may have ended while the question was open.
            // Then nothing is sent.
            if (const auto current = Season()) current->SendPointDiscountSeasonDiscountCmd(needPoint, itemId, callback);
        });
    question->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalGreen, ButtonStyleEnum::LargeButtonNormalRed);
    // The button's text contains the coloured points, whose markup needs rich text.
    question->SetButtonSupportRichText(Positive, true);
    question->SetButtonText(
        Positive, Lang::GetString("btn_sale") + "\n" + Lang::GetString("newsolidermanual_page", pointsText, needPoint));
}

std::string IAPActivityDataAffectHandler::GetExchangeDiscountProductId(const GoldExchangeItem& item) {
    const auto season = Season();
    // The season's table is keyed by pack, not by product, so two packs of the same price can
    // stand at different steps. A pack without an entry keeps its own product.
    return season ? season->Info.CurItemDiscountDic.Get(item.Id, item.ProductID) : item.ProductID;
}

IAPActivityDataAffectHandler::NextReducedProduct IAPActivityDataAffectHandler::GetNextReducedProductInfo(
    const GoldExchangeItem& item) {
    using enum NextReducedProduct::StageOfPack;
    const auto season = Season();
    const PointDiscountSeason::DiscountSteps steps =
        season ? season->Info.ProductDiscountConfig.Get(item.ProductID) : PointDiscountSeason::DiscountSteps();
    // Stage None: no season is open, or it has no steps for this product.
    if (steps.empty()) return {};
    const std::string productNow = GetExchangeDiscountProductId(item);
    if (productNow == item.ProductID) return {CanBeBought, steps[0]};
    const auto found = std::ranges::find(steps, productNow, &DiscountSeasonConfigModel::ProductId);
    // With the steps A, B: a pack at its own price gets A, one at A gets B, and one at B gets
    // IsLast with B itself, so that Step is filled in either case.
    const size_t reached = found == steps.end() ? 0 : found - steps.begin();
    if (reached + 1 < steps.size()) return {CanBeBought, steps[reached + 1]};
    return {IsLast, steps[reached]};
}
