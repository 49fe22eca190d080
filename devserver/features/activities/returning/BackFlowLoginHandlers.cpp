// The gift for returning players, which is claimed once.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// The claim, the mail for what is left and the login element all work on one activity record: "ra"
// holds the gift and "taked" says whether it is gone. Once the flag is set, the mail finds nothing
// more to send.
constexpr int32_t backFlowLoginId = 57205;

DevValue ClaimBackFlowGift(DevPlayer& player, const SFSObject&) {
    DevValue& gift = ActivityState(player, backFlowLoginId);
    // The exchange sets the flag and hands back its former value in one step, so a second claim
    // throws before anything is given.
    if (std::exchange(gift["taked"], true).Bool()) throw DevError(claimedAlready);
    return {{"ra", player.Give(FromRecords(gift["ra"]))}};
}

}  // namespace

void AddBackFlowLoginHandlers(DevServer& server) {
    server.Handle("back.flow.login.panel", [](DevPlayer& player, const SFSObject&) {
        return ActivityState(player, backFlowLoginId).Only({"ra"});
    });
    server.Handle("back.flow.login.reward", ClaimBackFlowGift);
    MailWhatIsLeft(server, backFlowLoginId, [](DevPlayer& player) {
        const DevValue& gift = ActivityRecord(player, backFlowLoginId);
        return gift["taked"].Bool() ? DevRewards() : FromRecords(gift["ra"]);
    });
    OnActivityLogin(
        server, backFlowLoginId,
        [](DevPlayer&, DevValue& element, DevValue& gift) {
            element["taked"] = gift["taked"].Bool();
            element["ra"] = gift["ra"];
        },
        /*alsoBefore=*/true);
}
