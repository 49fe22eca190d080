// The beasts of the old year hide near the player while their hunt runs. Beaten ones are back on the next day.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/worldmap/DevHunts.h"

namespace {
namespace BeastHunt {

constexpr int32_t huntId = 59169, beastsOnTheMap = 5, beast = 900071;

void ShowBeasts(DevPlayer& player) {
    if (!IsActivityRunning(player, huntId)) return;
    // Worlds of older versions hold some without health, which nobody can hunt.
    player.Kingdom()["tiles"].RemoveIf(
        [](const DevValue& tile) { return tile["t1"].Int() == beast && !tile.Has("mchp"); });
    DevHunt::Scatter(player, DevHunt::Monster(EnumTileType::FieldMonster, beast), beastsOnTheMap,
                     RunningActivity(player, huntId)["endTime"].Long());
}

}  // namespace BeastHunt
}  // namespace

void AddBeastHuntHandlers(DevServer& server) {
    OnActivityLogin(server, BeastHunt::huntId,
                    [](DevPlayer& player, DevValue&, DevValue&) { BeastHunt::ShowBeasts(player); });
    AtEachMidnight(server, "beasts", BeastHunt::ShowBeasts);
}
