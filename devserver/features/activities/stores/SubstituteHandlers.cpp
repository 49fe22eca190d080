// The substitute: a player who gives away goods worth a pack's points can buy it at the lower price.
#include "config/general/GoodsTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/math/Round.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {
namespace Substitutes {

constexpr int32_t substituteId = 59141;

DevValue TellOffers(DevPlayer& player, const SFSObject&) {
    DevValue offers = ActivityState(player, substituteId).Only({"e_s", "m_p"});
    for (DevValue& gift : offers["e_s"]) gift["pri"] = ConfigIAPList::GetDollarByProductId(gift["d"].Text());
    return offers;
}

float PointsOfOne(const DevValue& resources, int32_t key) {
    if (const DevValue* resource = resources.Find("i", key)) return static_cast<float>((*resource)["p"].Double());
    const auto row = GoodsConfig::GetDataById(key);
    return row ? row->Donate_Points : 0;
}

// The client counts points like this: in single precision, each kind cut to whole points.
int32_t PointsOf(const DevValue& resources, int32_t key, int32_t count) {
    return Truncate32(PointsOfOne(resources, key) * static_cast<float>(count));
}

DevValue Donate(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, substituteId);
    DevValue& gift = state["e_s"].Get("id", body.GetUtfString("id"));
    if (gift["b"].Int() >= gift["n"].Int()) throw DevError(soldOutForNow);
    DevRewards donation;
    int32_t points = 0;
    const DevValue request = body;
    for (const DevValue& item : request["items"]) {
        if (item["c"].Int() < 1) throw DevError("item_use_error");
        const int32_t key = item["i"].Int();
        const bool isResource = state["m_p"].Find("i", key);  // named by its type, as vouchers are
        donation.push_back(isResource ? DevReward(EnumRewardType{key}, item["c"].Long())
                                      : DevReward::ById(key, item["c"].Long()));
        points += PointsOf(state["m_p"], key, item["c"].Int());
    }
    if (gift["is_d"].Bool() || points < gift["p"].Int()) throw DevError("substitute_12");  // "What you have chosen..."
    player.Take(donation);
    gift["is_d"] = true;
    DevValue itemsLeft = DevValue::List();
    for (const DevReward& each : donation) itemsLeft.Add(player.StockLeft(each.Type, each.Id));
    return {{"items", itemsLeft}, {"point", player.Count(EnumRewardType::R_PrerechargePoints)}};
}

// "b" of "n" are bought. Once he has given goods worth "p" points, all that are left are sold as the product "d".
DevValue OfferSubstitute(DevPlayer& player, const DevValue& pack) {
    const DevValue& gift = ActivityState(player, substituteId)["e_s"].Get("e_id", pack["id"]);
    if (gift["b"].Int() >= gift["n"].Int()) throw DevError(soldOutForNow);
    return gift["is_d"].Bool() ? DevValue{{"product_id", gift["d"]}} : DevValue();
}

DevValue DeliverSubstitute(DevPlayer& player, const DevValue& pack) {
    ActivityState(player, substituteId)["e_s"].Get("e_id", pack["id"])["b"] += 1;
    return {};
}

}  // namespace Substitutes
}  // namespace

void AddSubstituteHandlers(DevServer& server) {
    using namespace Substitutes;
    server.Handle("recharge.discount.panel.get", TellOffers);
    server.Handle("donate.good.discount.handle", Donate);
    server.OnPack(substituteId, {.Offer = OfferSubstitute, .Deliver = DeliverSubstitute});
    OnActivityLogin(server, substituteId, [](DevPlayer&, DevValue& element, DevValue& state) {
        element["bulb"] = std::ranges::any_of(state["e_s"], [](const DevValue& gift) {
            return gift["is_d"].Bool() && gift["b"].Int() < gift["n"].Int();
        });
    });
}
