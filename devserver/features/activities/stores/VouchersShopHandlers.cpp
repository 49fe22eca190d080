// Packs that vouchers make cheaper: each is sold as the product that he has reached with them.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {

// Lets a player lower a pack's price step by step with vouchers before he buys it. The activity
// record keeps the product he has reached in "user_product_id", and the running event supplies the
// list of steps and the voucher item. UseVouchers moves one step down that list, and
// OfferVoucherPack then sells the pack as the product reached. A purchase raises only
// "user_times", so the lower price stays for the next one.
constexpr int32_t vouchersShopId = 57044;

DevValue& VoucherPack(DevPlayer& player, const DevValue& packId) {
    return ActivityState(player, vouchersShopId)["packs"].Get("id", packId);
}

bool IsSoldOut(const DevValue& pack) {
    // A "times" of 0 means that the pack can be bought without limit.
    return pack["times"].Int() > 0 && pack["user_times"].Int() >= pack["times"].Int();
}

DevValue TellVoucherPacks(DevPlayer& player, const SFSObject&) {
    DevValue packs = DevValue::List();
    // The shop's pack comes first and the player's record is laid over it, so the record wins
    // where both have a key.
    for (const DevValue& pack : ActivityState(player, vouchersShopId)["packs"])
        packs.Add(player["exchange"]
                      .Get("id", pack["id"])
                      .With(pack)
                      .With({{"user_dollar", ConfigIAPList::GetDollarByProductId(pack["user_product_id"].Text())}}));
    return {{"exchangeArr", packs}};
}

struct Discount {
    std::string Product;  // that the pack is sold as then; empty: it is the cheapest already
    int32_t Vouchers = 0;
};

// The list has the cheapest first, each with the vouchers that lead from it to the one before.
Discount DiscountFrom(const std::string& products, const std::string& present) {
    Discount discount;
    // The vouchers are set before the comparison and the product after it, so the loop ends with
    // the present entry's cost and the product before it. For "a;0|b;5|c;8" and present c that is
    // b for 8 vouchers; for present a the product stays empty. The present product must be in the
    // list, or the loop runs on to the last entry.
    for (const std::string_view entry : Split(products, '|')) {
        const std::vector<std::string_view> words = Split(entry, ';');
        discount.Vouchers = NumberOrZero(words.at(1));
        if (words[0] == present) break;
        discount.Product = words[0];
    }
    return discount;
}

DevValue UseVouchers(DevPlayer& player, const SFSObject& body) {
    DevValue& pack = VoucherPack(player, body.EnsureGetUtfString("exchange_id"));
    const DevValue event = RunningActivity(player, vouchersShopId);
    if (IsSoldOut(pack) || pack["min_product_id"] == pack["user_product_id"]) throw DevError(soldOutForNow);
    const Discount next = DiscountFrom(event["product"].Text(), pack["user_product_id"].Text());
    // Nothing is cheaper than the first entry, so no vouchers are taken for it.
    if (next.Product.empty()) throw DevError(soldOutForNow);
    const int32_t voucher = event["item"].Int();
    player.Take({DevReward::Goods(voucher, next.Vouchers)});
    pack["user_product_id"] = next.Product;
    return {{"new_product_id", next.Product},
            {"new_dollar", ConfigIAPList::GetDollarByProductId(next.Product)},
            {"item", {{"itemId", std::to_string(voucher)}, {"count", player.Item(voucher)["count"]}}}};
}

// ---- packs ----

DevValue OfferVoucherPack(DevPlayer& player, const DevValue& pack) {
    const DevValue& state = VoucherPack(player, pack["id"]);
    if (IsSoldOut(state)) throw DevError(soldOutForNow);
    return {{"product_id", state["user_product_id"]}};
}

DevValue DeliverVoucherPack(DevPlayer& player, const DevValue& pack) {
    // Counted on delivery and not on the offer, so an offer that he doesn't pay for uses up
    // nothing.
    VoucherPack(player, pack["id"])["user_times"] += 1;
    return {};
}

}  // namespace

void AddVouchersShopHandlers(DevServer& server) {
    server.Handle("activity.voucher.info", TellVoucherPacks);
    server.Handle("activity.voucher.use", UseVouchers);
    server.OnPack(vouchersShopId, {.Offer = OfferVoucherPack, .Deliver = DeliverVoucherPack});
}
