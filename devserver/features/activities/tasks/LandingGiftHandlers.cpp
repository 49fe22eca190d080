// The air drop, which is claimed once.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Pays the gifts in the activity's state once, and tells the client at login whether they are
// still to be had.
constexpr int32_t landingGiftId = 57211;

DevValue ClaimLandingGifts(DevPlayer& player, const SFSObject&) {
    DevValue& gifts = ActivityState(player, landingGiftId);
    // The exchange marks the gifts as taken and hands back the old value, so a second request
    // finds true and throws.
    if (std::exchange(gifts["taken"], true).Bool()) throw DevError(claimedAlready);
    return {{"rwd", player.Give(FromRecords(gifts["rwd"]))}};
}

}  // namespace

void AddLandingGiftHandlers(DevServer& server) {
    server.Handle("landing.gifts.reward", ClaimLandingGifts);
    OnActivityLogin(
        server, landingGiftId,
        [](DevPlayer&, DevValue& element, DevValue& gifts) {
            element.Merge({{"bulb", !gifts["taken"].Bool()}, {"rwd", gifts["rwd"]}});
        },
        /*alsoBefore=*/true);
}
