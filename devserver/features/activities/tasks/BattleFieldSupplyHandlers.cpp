// The supply crates: one for each day on which he logs in.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

constexpr int32_t supplyId = 57039;

DevValue SupplyCalendar(const DevValue& supply) {
    DevValue days = DevValue::List();
    for (const DevValue& reward : supply["rewards"]) {
        const int32_t day = days.Size() + 1;
        const bool canClaim = day <= supply["days"].Int() && !supply["taken"].Contains(day);
        days.Add({{"day", day}, {"can_reward", canClaim}, {"reward", reward}});
    }
    return {{"rewardInfo", days}, {"total_day", supply["days"]}, {"reward_day", supply["taken"].Size()}};
}

// Counts a day once: at his login, or at midnight if he plays on.
void CountSupplyDay(DevPlayer& player) {
    DevValue& supply = ActivityState(player, supplyId);
    if (std::exchange(supply["reported"], player.NextMidnight()) != player.NextMidnight()) supply["days"] += 1;
}

DevValue ClaimSupply(DevPlayer& player, const SFSObject& body) {
    DevValue& supply = ActivityState(player, supplyId);
    const int32_t day = body.GetInt("day");
    if (day < 1 || day > supply["days"].Int() || supply["taken"].Contains(day)) throw DevError(claimedAlready);
    const DevValue reward = player.Give(FromRecords(supply["rewards"].At(day - 1)));
    supply["taken"].Add(day);
    return {{"reward", reward}, {"signIn", SupplyCalendar(supply)}};
}

}  // namespace

void AddBattleFieldSupplyHandlers(DevServer& server) {
    server.Handle("activity.signIn.new", ClaimSupply);
    AtEachMidnight(server, "supplies", [](DevPlayer& player) {
        if (IsActivityRunning(player, supplyId)) CountSupplyDay(player);
    });
    OnActivityLogin(
        server, supplyId,
        [](DevPlayer& player, DevValue& element, DevValue& supply) {
            const bool hasBegun = IsActivityRunning(player, supplyId);
            if (hasBegun) CountSupplyDay(player);
            // Whoever is still here when it begins has no other calendar: it shows the first day.
            element["signInActivityInfo"] = SupplyCalendar(hasBegun ? supply : supply.With({{"days", 1}}));
        },
        /*alsoBefore=*/true);
}
