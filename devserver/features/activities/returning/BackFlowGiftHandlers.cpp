// Packs for players who have come back, each with a limited number of purchases.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace BackFlowGifts {

constexpr int32_t backFlowGiftId = 57210;

DevValue& GiftOf(DevPlayer& player, const DevValue& pack) {
    return ActivityState(player, backFlowGiftId)["list"].Get("e_id", pack["id"]);
}

}  // namespace BackFlowGifts
}  // namespace

void AddBackFlowGiftHandlers(DevServer& server) {
    using namespace BackFlowGifts;
    server.Handle("back.gift.pack.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", ActivityState(player, backFlowGiftId)["list"]}};
    });
    server.OnPack(backFlowGiftId, {.Offer = [](DevPlayer& player, const DevValue& pack) -> DevValue {
                                       const DevValue& gift = GiftOf(player, pack);
                                       if (gift["l"].Int() > 0 && gift["al_buy"].Int() >= gift["l"].Int())
                                           throw DevError(soldOutForNow);
                                       return {};
                                   },
                                   .Deliver = [](DevPlayer& player, const DevValue& pack) -> DevValue {
                                       DevValue& gift = GiftOf(player, pack);
                                       // The last one may have been ordered twice.
                                       if (gift["l"].Int() == 0 || gift["al_buy"].Int() < gift["l"].Int())
                                           gift["al_buy"] += 1;
                                       return {};
                                   }});
}
