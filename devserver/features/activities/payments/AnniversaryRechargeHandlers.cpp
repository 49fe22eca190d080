// The anniversary's packs: a set of them at a time, with a blessing for the first purchase of each. The next set comes
// when he draws it, or at midnight.
//
// "ei" lists the offers of a set: "e_id" is the pack, and "p_id" the cheaper product that it is sold as. He can draw
// "lt" more sets until "rt".
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {
namespace Blessings {

constexpr int32_t anniversaryId = 57124;

DevValue& SetNow(DevValue& state) { return state["sets"].At(state["set"].Int())["ei"]; }

void DrawSet(DevValue& state) {
    state["set"] = (state["set"].Int() + 1) % state["sets"].Size();
    for (DevValue& offer : SetNow(state)) offer["at"] = 0;
}

DevValue& StateOfBlessings(DevPlayer& player) {
    DevValue& state = ActivityState(player, anniversaryId);
    if (state["rt"].Long() > player.Now()) return state;
    if (state["rt"].Long() > 0) DrawSet(state);
    return state.Merge({{"rt", player.NextMidnight()}, {"lt", state["draws"]}});
}

DevValue& OffersNow(DevPlayer& player) { return SetNow(StateOfBlessings(player)); }

// Applies to the first "ft" purchases of each.
bool IsBlessed(DevPlayer& player, const DevValue& offer) {
    return offer["at"].Int() < ActivityState(player, anniversaryId)["ft"].Int();
}

DevValue TellBlessings(DevPlayer& player, const SFSObject&) {
    DevValue offers = OffersNow(player);
    for (DevValue& offer : offers) {
        offer["ra"] = AsRecords(ContentsOfPack(player["exchange"].Get("id", offer["e_id"])));
        if (offer.Has("p_id")) offer["dcp"] = ConfigIAPList::GetDollarByProductId(offer["p_id"].Text());
    }
    return StateOfBlessings(player).Only({"ft", "lt", "rt"}).With({{"ei", offers}});
}

DevValue DrawBlessings(DevPlayer& player, const SFSObject&) {
    DevValue& state = StateOfBlessings(player);
    if (state["lt"].Int() < 1) throw DevError(claimedAlready);
    state["lt"] -= 1;
    DrawSet(state);
    return DevValue::Object();
}

// A blessed pack is sold as a cheaper product, or with its contents "mt" times.
DevValue OfferBlessedPack(DevPlayer& player, const DevValue& pack) {
    const DevValue& offer = OffersNow(player).Get("e_id", pack["id"]);
    if (!IsBlessed(player, offer)) return {};
    return offer.Has("p_id") ? DevValue{{"product_id", offer["p_id"]}} : DevValue{{"times", offer["mt"]}};
}

DevValue DeliverBlessedPack(DevPlayer& player, const DevValue& pack) {
    if (DevValue* offer = OffersNow(player).Find("e_id", pack["id"])) (*offer)["at"] += 1;
    return {};
}

}  // namespace Blessings
}  // namespace

void AddAnniversaryRechargeHandlers(DevServer& server) {
    using namespace Blessings;
    server.Handle("great.bless.info", TellBlessings);
    server.Handle("great.bless.refresh", DrawBlessings);
    server.OnPack(anniversaryId, {.Offer = OfferBlessedPack, .Deliver = DeliverBlessedPack});
    PushAtMidnight(server, anniversaryId, "great.bless.bulb", [](DevPlayer&) { return DevValue::Object(); });
    OnActivityLogin(server, anniversaryId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const DevValue offers = OffersNow(player);
        element["bulb"] = state["lt"].Int() > 0 ||
                          std::ranges::any_of(offers, [&](const DevValue& offer) { return IsBlessed(player, offer); });
    });
}
