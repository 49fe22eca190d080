// The beasts of the old year hide near the player while their hunt runs. Beaten ones are back on the next day.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/worldmap/DevHunts.h"

namespace {
namespace BeastHunt {

constexpr int32_t huntId = 59169, beastsOnTheMap = 5, beast = 900071;

void ShowBeasts(DevPlayer& player) {
    if (!IsActivityRunning(player, huntId)) return;
    const DevValue healthy = DevHunt::Monster(EnumTileType::FieldMonster, beast);
    // Worlds of older versions hold some without health, which nobody can hunt.
    for (DevValue& tile : player.Kingdom()["tiles"])
        if (std::as_const(tile)["t1"].Int() == beast && !tile.Has("mchp")) tile.Merge(healthy);
    DevValue& areShown = DevTasks::Today(player, ActivityState(player, huntId))["areShown"];
    if (areShown.Bool()) return;
    DevHunt::Scatter(player, healthy, beastsOnTheMap, RunningActivity(player, huntId)["endTime"].Long());
    areShown = true;
}

}  // namespace BeastHunt
}  // namespace

void AddBeastHuntHandlers(DevServer& server) {
    OnActivityLogin(server, BeastHunt::huntId,
                    [](DevPlayer& player, DevValue&, DevValue&) { BeastHunt::ShowBeasts(player); });
    AtEachMidnight(server, "beasts", BeastHunt::ShowBeasts);
}
