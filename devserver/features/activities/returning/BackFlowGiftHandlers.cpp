// Packs for players who have come back, each with a limited number of purchases.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace BackFlowGifts {

constexpr int32_t backFlowGiftId = 57210;

DevValue& GiftOf(DevPlayer& player, const DevValue& pack) {
    return ActivityState(player, backFlowGiftId)["list"].Get("e_id", pack["id"]);
}

// Without a limit "l" is 0.
bool IsSoldOut(const DevValue& gift) { return gift["l"].Int() > 0 && gift["al_buy"].Int() >= gift["l"].Int(); }

DevValue OfferReturnGift(DevPlayer& player, const DevValue& pack) {
    if (IsSoldOut(GiftOf(player, pack))) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverReturnGift(DevPlayer& player, const DevValue& pack) {
    DevValue& gift = GiftOf(player, pack);
    if (!IsSoldOut(gift)) gift["al_buy"] += 1;  // the last one may have been ordered twice
    return {};
}

}  // namespace BackFlowGifts
}  // namespace

void AddBackFlowGiftHandlers(DevServer& server) {
    using namespace BackFlowGifts;
    server.Handle("back.gift.pack.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", ActivityState(player, backFlowGiftId)["list"]}};
    });
    server.OnPack(backFlowGiftId, {.Offer = OfferReturnGift, .Deliver = DeliverReturnGift});
}
