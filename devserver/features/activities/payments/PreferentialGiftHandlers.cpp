// Preferential gifts: some of the pool are on offer at a time. Others are drawn at midnight, or when he asks for it.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"

namespace {
namespace PreferentialGifts {

// Every command reads the state through StateOfGifts, which first brings it up to date, so the
// first one after midnight makes the day's draw. The "pool" holds each gift with its stock in
// "num", while "now" holds only the ids on offer. An order is checked against both, and its
// delivery lowers the stock.
constexpr int32_t preferentialId = 57127;

// The gifts that he could see next: not those that he sees now.
std::vector<DevValue> OtherGifts(const DevValue& state) {
    std::vector<DevValue> others;
    // A gift needs stock left to be drawn, so one that is sold out drops out of later draws.
    for (const DevValue& gift : state["pool"])
        if (!state["now"].Contains(gift["id"]) && gift["num"].Int() > 0) others.push_back(gift["id"]);
    return others;
}

void DrawGifts(DevValue& state) {
    std::vector<DevValue> others = OtherGifts(state);
    // With a "size" of 3 and only two others, those two become the whole offer. Without the
    // minimum, the range below would run past the end of the list.
    const size_t count = std::min<size_t>(state["size"].Int(), others.size());
    Random::Shuffle(others);
    // If there are no others, the present gifts stay, so that the offer doesn't become empty.
    if (count > 0) state["now"] = DevValue::List({others.begin(), others.begin() + count});
}

DevValue& StateOfGifts(DevPlayer& player) {
    DevValue& state = ActivityState(player, preferentialId);
    // "ref_t" is the next midnight after the last daily draw. Until then this changes nothing, so
    // it can be called repeatedly within a command.
    if (state["ref_t"].Long() > player.Now()) return state;
    DrawGifts(state);
    // The free turns are set back to "free" rather than added to, so unused ones lapse. After
    // several days away there is still just one draw, as the next midnight is counted from now.
    return state.Merge({{"ref_t", player.NextMidnight()}, {"free_ref_num", state["free"]}});
}

DevValue TellGifts(DevPlayer& player) {
    DevValue& state = StateOfGifts(player);
    DevValue gifts = DevValue::List();
    for (const DevValue& id : state["now"]) gifts.Add(state["pool"].Get("id", id));
    return state.Only({"ref_t", "ref_gold_num", "free_ref_num"}).With({{"gifts", gifts}, {"gold", player.Gold()}});
}

DevValue DrawOthers(DevPlayer& player, const SFSObject&) {
    DevValue& state = StateOfGifts(player);
    // This comes before the payment, so that neither a free turn nor gold is spent when no other
    // gift could appear.
    if (OtherGifts(state).empty()) throw DevError(soldOutForNow);
    if (state["free_ref_num"].Int() > 0)
        state["free_ref_num"] -= 1;
    else
        player.Take({{EnumRewardType::R_GOLD, state["ref_gold_num"].Long()}});
    DrawGifts(state);
    return TellGifts(player);
}

// The search covers the whole pool, not just "now", so a delivery finds its gift even if another
// draw has replaced it since the order.
DevValue& GiftOfPack(DevPlayer& player, const DevValue& pack) {
    return StateOfGifts(player)["pool"].Get("gift_id", pack["id"]);
}

DevValue OfferGift(DevPlayer& player, const DevValue& pack) {
    const DevValue& gift = GiftOfPack(player, pack);
    if (gift["num"].Int() < 1 || !StateOfGifts(player)["now"].Contains(gift["id"])) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverGift(DevPlayer& player, const DevValue& pack) {
    // The sold gift stays in "now". Once its "num" is 0, OfferGift refuses it there.
    DevValue& packsLeft = GiftOfPack(player, pack)["num"];
    packsLeft = std::max(packsLeft.Int() - 1, 0);  // the last one may have been ordered twice
    return {};
}

}  // namespace PreferentialGifts
}  // namespace

void AddPreferentialGiftHandlers(DevServer& server) {
    using namespace PreferentialGifts;
    server.Handle("get.preferential.gift", [](DevPlayer& player, const SFSObject&) { return TellGifts(player); });
    server.Handle("get.preferential.all.gift", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"gifts", StateOfGifts(player)["pool"]}};
    });
    server.Handle("preferential.gift.refresh", DrawOthers);
    server.OnPack(preferentialId, {.Offer = OfferGift, .Deliver = DeliverGift});
    PushAtMidnight(server, preferentialId, "preferential.bulb",
                   [](DevPlayer&) -> DevValue { return {{"bulb", true}}; });
    OnActivityLogin(server, preferentialId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = StateOfGifts(player)["free_ref_num"].Int() > 0;
    });
}
