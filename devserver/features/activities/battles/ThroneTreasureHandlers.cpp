// The throne's treasure: a chest every few hours, which the login announces. It counts down for "wait_time" seconds,
// and can then be claimed for "reward_time" seconds. Claimed chests leave the plan.

#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace Treasures {

constexpr int32_t treasureId = 58021, announced = 3;
constexpr const char* closed = "throne.treasure.closed";

// The chests that haven't expired, the next ones first. The last one can be opened before the event's end.
DevValue PlanOf(DevPlayer& player) {
    DevValue plan = std::as_const(player.Kingdom())["throneTreasure"].Only({"wait_time", "reward_time"});
    plan["plan_list"] = DevValue::List();
    if (!IsActivityRunning(player, treasureId)) return plan;
    DevValue& rules = player.Kingdom()["throneTreasure"];
    const int64_t every = rules["every"].Long() * 1000, start = RunningActivity(player, treasureId)["startTime"].Long(),
                  length = (plan["wait_time"].Long() + plan["reward_time"].Long()) * 1000;
    const DevValue& claimed = ActivityState(player, treasureId)["claimed"];
    const int64_t end = RunningActivity(player, treasureId)["endTime"].Long();
    for (int64_t n = std::max<int64_t>((player.Now() - length - start) / every, 0);
         plan["plan_list"].Size() < announced; ++n) {
        const int64_t shown = start + n * every;
        if (shown + length > end) break;
        if (shown + length > player.Now() && claimed.Long() < shown)
            plan["plan_list"].Add(
                rules["chests"].At(static_cast<int32_t>(n % rules["chests"].Size())).With({{"show_time", shown}}));
    }
    return plan;
}

// Whenever a chest has closed, a player who is still online is told of the next one.
void AwaitClosing(DevPlayer& player, DevValue plan) {
    if (plan["plan_list"].Size() == 0) return;
    const int64_t closes =
        plan["plan_list"].At(0)["show_time"].Long() + (plan["wait_time"].Long() + plan["reward_time"].Long()) * 1000;
    DevValue& awaited = ActivityState(player, treasureId)["awaited"];
    if (std::exchange(awaited, closes) != closes) RaiseAt(player, closes, closed);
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
        if (!IsActivityRunning(player, treasureId)) return void(player.Data.Remove("throne_treasure2"));
        player["throne_treasure2"] = PlanOf(player);
        AwaitClosing(player, player["throne_treasure2"]);
    });
    server.On(closed, OnClosed);
}
