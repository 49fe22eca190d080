// The crazy discount shop: any purchase earns points, and a pack is sold as the product of the step that he has paid
// for, as often as he may still buy it.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

constexpr int32_t discountShopId = 57228;

// "c_t" says how many of a pack he has bought, "l_t" how many are sold to him at most.
DevValue TellDiscounts(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, discountShopId);
    DevValue packs = DevValue::List(), points = DevValue::List();
    for (const DevValue& pack : state["packs"]) {
        DevValue record = pack.Only({"id", "e_id", "l_t", "c_t"});
        const int32_t step = pack["step"].Int();  // how many he has paid for
        if (step > 0) record["c_p_id"] = pack["steps"].At(step - 1);
        if (step < pack["steps"].Size())
            record.Merge({{"t_p_id", pack["steps"].At(step)}, {"n_p", pack["needs"].At(step)}});
        packs.Add(record);
    }
    const DevValue& earned = std::as_const(player.Kingdom())["discountShop"]["points"];
    for (const std::string& product : earned.Keys()) points.Add({{"p_id", product}, {"a_p", earned[product]}});
    return {{"p", state["points"]},
            {"p_et", RunningActivity(player, discountShopId)["pointsUntil"]},
            {"p_a", points},
            {"e_a", packs}};
}

DevValue BuyDiscountStep(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, discountShopId);
    DevValue& pack = state["packs"].Get("id", body.EnsureGetUtfString("id"));
    const int32_t step = pack["step"].Int();
    // "n_p" is the price that he has seen: he pays no other.
    if (pack["c_t"].Int() >= pack["l_t"].Int() || step >= pack["steps"].Size() ||
        pack["needs"].At(step).Int() != body.EnsureGetInt("n_p"))
        throw DevError(soldOutForNow);
    if (state["points"].Int() < pack["needs"].At(step).Int()) throw DevError("166113");  // "You have too few points..."
    state["points"] -= pack["needs"].At(step).Int();
    pack["step"] += 1;
    return TellDiscounts(player, body);
}

// ---- packs ----

DevValue OfferDiscountPack(DevPlayer& player, const DevValue& pack) {
    DevValue& row = ActivityState(player, discountShopId)["packs"].Get("e_id", pack["id"]);
    if (row["c_t"].Int() >= row["l_t"].Int()) throw DevError(soldOutForNow);
    const int32_t step = row["step"].Int();
    return step > 0 ? DevValue{{"product_id", row["steps"].At(step - 1)}} : DevValue();
}

DevValue DeliverDiscountPack(DevPlayer& player, const DevValue& pack) {
    ActivityState(player, discountShopId)["packs"].Get("e_id", pack["id"])["c_t"] += 1;
    return {};
}

DevValue EarnDiscountPoints(DevPlayer& player, const DevValue& pack) {
    if (RunningActivity(player, discountShopId)["pointsUntil"].Long() > player.Now())
        ActivityState(player, discountShopId)["points"] +=
            std::as_const(player.Kingdom())["discountShop"]["points"][pack["product_id"].Text()].Int();
    return {};
}

}  // namespace

void AddDiscountShopHandlers(DevServer& server) {
    server.Handle("get.crazy.discount.info", TellDiscounts);
    server.Handle("crazy.discount", BuyDiscountStep);
    server.OnPack(discountShopId,
                  {.Offer = OfferDiscountPack, .Deliver = DeliverDiscountPack, .Hear = EarnDiscountPoints});
}
