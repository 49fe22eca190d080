// The sign-in of new players: seven rewards, one a day.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Gives new players the rewards of the kingdom's list in order, one until each midnight. The
// record in Kept holds "day", the number of rewards taken, and "until", before which no other can
// be claimed. ClaimNewSignIn changes both and answers with the same board that the login sends.
DevValue TellNewSignIn(DevPlayer& player) {
    const DevValue& signIn = player.Kept["newSignIn"];
    DevValue days = DevValue::List();
    for (const DevValue& reward : player.Kingdom()["newSignIn"])
        days.Add({{"day", days.Size() + 1}, {"reward", reward}});
    return {{"signIn", signIn["until"].Long() > player.Now()}, {"day", signIn["day"].Int()}, {"rewardInfo", days}};
}

DevValue ClaimNewSignIn(DevPlayer& player, const SFSObject&) {
    DevValue& signIn = player.Kept["newSignIn"];
    DevValue& rewards = player.Kingdom()["newSignIn"];
    // One error serves both cases: today's reward is taken, or the list is used up. The second
    // check also keeps the index below the list's size.
    if (signIn["until"].Long() > player.Now() || signIn["day"].Int() >= rewards.Size()) throw DevError(claimedAlready);
    const DevValue reward = player.Give(FromRecords(rewards.At(signIn["day"].Int())));
    signIn["day"] += 1;
    signIn["until"] = player.NextMidnight();
    return {{"signIn", TellNewSignIn(player)}, {"reward", reward}};
}

}  // namespace

void AddNewSignInHandlers(DevServer& server) {
    server.Handle("fresh.signIn", ClaimNewSignIn);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // Players without such a record are told nothing of this sign-in.
        if (player.Kept.Has("newSignIn")) player["newSignIn"] = TellNewSignIn(player);
    });
}
