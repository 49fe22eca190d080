// The throne's treasure: a chest every few hours, which the login announces. It counts down for "wait_time" seconds,
// and can then be claimed for "reward_time" seconds. Claimed chests leave the plan.

#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace Treasures {

constexpr int32_t treasureId = 58021, chestsAnnounced = 3;
constexpr const char* chestClosed = "throne.treasure.closed";

// For how many milliseconds a chest is there.
int64_t Lifetime(const DevValue& rules) { return (rules["wait_time"].Long() + rules["reward_time"].Long()) * 1000; }

// Lists the chests that haven't expired, the next ones first. The last one can be opened before the event's end.
DevValue NextChests(DevPlayer& player, const DevValue& rules) {
    const DevValue& event = RunningActivity(player, treasureId);
    const int64_t start = event["startTime"].Long(), end = event["endTime"].Long();
    const int64_t every = rules["every"].Long() * 1000, lifetime = Lifetime(rules);
    const int64_t lastClaimed = ActivityState(player, treasureId)["claimed"].Long();
    const int64_t firstOpen = std::max<int64_t>((player.Now() - lifetime - start) / every, 0);
    const DevValue& kinds = rules["chests"];
    DevValue chests = DevValue::List();
    for (int64_t n = firstOpen; chests.Size() < chestsAnnounced; ++n) {
        const int64_t showTime = start + n * every;
        if (showTime + lifetime > end) break;
        if (showTime + lifetime > player.Now() && lastClaimed < showTime)
            chests.Add(kinds.At(static_cast<int32_t>(n % kinds.Size())).With({{"show_time", showTime}}));
    }
    return chests;
}

DevValue PlanOf(DevPlayer& player) {
    const DevValue& rules = std::as_const(player.Kingdom())["throneTreasure"];
    const bool isRunning = IsActivityRunning(player, treasureId);
    return rules.Only({"wait_time", "reward_time"})
        .With({{"plan_list", isRunning ? NextChests(player, rules) : DevValue::List()}});
}

// Whenever a chest has closed, a player who is still online is told of the next one.
void AwaitClosing(DevPlayer& player, const DevValue& plan) {
    if (plan["plan_list"].Size() == 0) return;
    const int64_t closes = plan["plan_list"].At(0)["show_time"].Long() + Lifetime(plan);
    DevValue& awaited = ActivityState(player, treasureId)["awaited"];
    if (std::exchange(awaited, closes) != closes) player.LaterAt(closes, chestClosed);
}

void OnClosed(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, treasureId)) return;
    const DevValue plan = PlanOf(player);
    player.Push("push.throne.treasure2", plan);
    AwaitClosing(player, plan);
}

DevValue Claim(DevPlayer& player, const SFSObject& body) {
    DevValue plan = PlanOf(player);
    const DevValue& chest = plan["plan_list"].At(0);  // none once the event is over
    const int64_t opens = chest["show_time"].Long() + plan["wait_time"].Long() * 1000;
    // "The next cargo has not arrived yet."
    if (player.Now() < opens || chest["id"] != DevValue(body.GetUtfString("id"))) throw DevError("111094");
    ActivityState(player, treasureId)["claimed"] = chest["show_time"];
    player.Push("push.throne.treasure2", PlanOf(player));
    return {
        {"reward_array", player.Give({{EnumRewardType{chest["type"].Int()}, chest["num"].Long(), chest["id"].Int()}})}};
}

}  // namespace Treasures
}  // namespace

void AddThroneTreasureHandlers(DevServer& server) {
    using namespace Treasures;
    // The client tells that he looks at the chest. Nothing depends on it.
    server.Handle("throne.treasure2.click", [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    server.Handle("throne.treasure2.get", Claim);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player.Data.Remove("throne_treasure2");
        if (!IsActivityRunning(player, treasureId)) return;
        player["throne_treasure2"] = PlanOf(player);
        AwaitClosing(player, player["throne_treasure2"]);
    });
    server.On(chestClosed, OnClosed);
}
