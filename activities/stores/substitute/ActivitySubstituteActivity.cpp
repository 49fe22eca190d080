/*
 * Keeps the packs of the event and the points that goods are worth, and sends what he gives away
 * or buys. A DonationChoice collects a count for each key and works out the points from the
 * activity's point table, so that table has to be loaded before the sums mean anything. After a
 * donation or a purchase, GiftBoughtObserver fires first; then the panel may be requested again,
 * which renews the packs, the points and the red dot.
 */
#include "activities/stores/substitute/ActivitySubstituteActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/substitute/ActivitySubstituteActivityView.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/GoodsTables.h"
#include "engine/math/Round.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Substitute {

ACTIVITY_MAKER(ActivitySubstituteActivity, ActivitySubstituteActivityView)

// ---- a pack ----

void ActivitySubstituteActivityGiftModel::ParseFrom(const SFSObject& data) {
    constexpr int32_t pictures = 3;
    data.Take("id", Id).Take("e_id", GiftId).Take("d", Discount).Take("pri", DiscountDollar).Take("m", Name);
    data.Take("p", NeedPoint).Take("n", LimitNum).Take("b", BoughtNum).Take("is_d", IsDonated).Take("p_i", GiftPic);
    if (!Name.empty()) Name = Lang::GetString(Name);
    // A picture number outside 1 to 3, such as 0 or 7, becomes 3.
    if (GiftPic < 1 || GiftPic > pictures) GiftPic = pictures;
}

PackOffer ActivitySubstituteActivityGiftModel::Offer() const {
    // Until he has lowered the price, the product and the dollar price keep their defaults, and
    // just the pack and the number left are filled in.
    PackOffer offer{.PackId = GiftId, .Left = Left()};
    if (!IsDonated) return offer;
    offer.ProductId = Discount;
    offer.Dollar = DiscountDollar;
    return offer;
}

std::string ActivitySubstituteActivityGiftModel::CheaperPrice() const {
    // Prefers the store's own price text; while there is none, the dollar price from the server
    // stands in.
    const std::string price = IAPDataProvider::GetDisplayPrice(Discount);
    return price.empty() ? "$" + DiscountDollar : price;
}

// ---- the choice ----

namespace {

// Cuts off the fraction for one kind of goods: 7 units at 0.25 points make 1.75, which counts as
// 1. Two such kinds bring 2 points together, not 3.
int32_t PointsOf(int32_t key, int64_t count) {
    const float points = GetActivity<ActivitySubstituteActivity>()->GetPointByKey(key) * static_cast<float>(count);
    return Truncate32(points);
}

// As the request lists them.
SFSArray ItemsOf(const DonationChoice& choice) {
    SFSArray items;
    for (const auto& [key, count] : choice.SelectItem) {
        // A key that he has set back to none stays in the map with 0, so it is left out here.
        if (count < 1) continue;
        SFSObject item;
        item.PutUtfString("i", std::to_string(key));
        // The count fits into 32 bits: the sliders end at 50 million, and counts of items are
        // capped at INT32_MAX.
        item.PutInt("c", static_cast<int32_t>(count));
        items.AddSFSObject(item);
    }
    return items;
}

}  // namespace

int32_t DonationChoice::GetPointCount(int32_t withoutKey) const {
    int32_t sum = 0;
    for (const auto& [key, count] : SelectItem)
        if (key != withoutKey) sum += PointsOf(key, count);
    return sum;
}

// Leaves out what is already chosen of this key, so the result is the whole number for it, not an
// addition. With 100 points needed, 40 from other goods and 7 per unit, 60 / 7 = 8.57 is rounded
// up to 9. If the others already bring enough, the result is 0, as it is for goods without points.
int32_t DonationChoice::UnitsThatFill(int32_t key, int32_t needPoint) const {
    const float perUnit = GetActivity<ActivitySubstituteActivity>()->GetPointByKey(key);
    if (perUnit <= 0) return 0;
    return std::max(Truncate32(std::ceil(static_cast<float>(needPoint - GetPointCount(key)) / perUnit)), 0);
}

void DonationChoice::SetSelectItem(int32_t key, int64_t count) {
    // A negative count changes nothing, but the observers are still told.
    if (count >= 0) SelectItem[key] = count;
    SelectItemObserver.OnNext();
}

// ---- the event ----

// "Each pack has a second, lower price. Give away resources and items..."
std::string ActivitySubstituteActivity::GetTipStr() { return Lang::GetString("substitute_2"); }

float ActivitySubstituteActivity::GetPointByKey(int32_t key) const {
    // The event's own points for a key go before those in the goods table.
    if (mPointMap.Has(key)) return mPointMap.Get(key);
    const auto row = GoodsConfig::GetDataById(key);
    return row ? row->Donate_Points : 0;
}

// The red dot means that he has lowered a price and can still buy at it.
void ActivitySubstituteActivity::SendGetViewInfoCmd() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Read("e_s", mGiftList);
        // Emptied first, so that resources which the server no longer lists disappear. If a key
        // comes twice in the reply, its first value stays.
        mPointMap.Clear();
        for (const SFSObject& resource : reply.GetSFSArray("m_p").Objects())
            if (const int32_t key = resource.EnsureGetInt("i"); !mPointMap.Has(key))
                mPointMap[key] = resource.EnsureGetFloat("p");
        BoolNotify().SetValue(
            std::ranges::any_of(mGiftList, [](const auto& gift) { return gift->IsDonated && gift->Left() > 0; }));
        // Comes last, so that listeners find the new packs, points and dot.
        GiftsChanged.OnNext();
    };
    Request("recharge.discount.panel.get").Loading().Send({this, onPanel});
}

void ActivitySubstituteActivity::SendDonateCmd(const std::string& giftId, const DonationChoice& choice) {
    // The points are worked out before sending. The choice is held by reference and may be gone
    // when the reply comes, so the callback must not use it.
    const auto onGiven = [this, points = choice.GetPointCount()](const SFSObject& reply) {
        ToastOf("substitute_13", points);  // "You have given goods worth {0:N0}..."
        for (const SFSObject& spent : reply.GetSFSArray("items").Objects()) Bag().HandleUpdateResAndItem(spent);
        reply.Take("point", Me().ToyPoints);
        // This also closes the window in which he chose the goods.
        GiftBoughtObserver.OnNext();
        if (Page()) SendGetViewInfoCmd();
    };
    Request("donate.good.discount.handle")
        .PutUtfString("id", giftId)
        .PutSFSArray("items", ItemsOf(choice))
        .Waiting()
        .Send({this, onGiven});
}

void ActivitySubstituteActivity::BuyItem(const ActivitySubstituteActivityGiftModel& gift, const PackOffer& offer) {
    // The offer is copied into the callback, since the question stays open after this method has
    // returned.
    if (gift.IsDonated) return offer.Buy();
    // "For what you give away this pack would cost only {0}. Buy it at..."
    UIManager::CreateConfirmAlert(Lang::GetString("substitute_5", gift.CheaperPrice()), [offer] { offer.Buy(); });
}

void ActivitySubstituteActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Purchases that don't belong to this event must not cause a request.
    if (std::ranges::none_of(mGiftList, [&](const auto& gift) { return gift->GiftId == pack.Id; })) return;
    GiftBoughtObserver.OnNext();
    SendGetViewInfoCmd();  // without an open page, too: the red dot may have to go out
}

}  // namespace Substitute
