#pragma once
// What alliances have on a kingdom's map: "buildings", each with its "uid", "type" (that of its tile), "point",
// "alliance", "level", "stat" (EnumAreaState), defence, times, the number of a fortress ("count"), when its beaten
// guards are back ("guardsBack") and what is left in a mine ("tq"); and bosses, whose parts are ordinary tiles.
// "founded" and the "endTime" of a weapon are in seconds, all other times in milliseconds.

#include "devserver/features/worldmap/DevMarches.h"

struct Alliance_Big_Boss_PlaceConfigLine;
enum class EnumAllianceEvent : int32_t;
enum class GameEffect : int32_t;

namespace DevTerritory {

DevValue* At(DevPlayer& lordOfKingdom, int64_t point);         // null: there is none
DevValue AsSent(DevServer& server, const DevValue& building);  // in the client's form
// The side of a fortress's ground; of a super weapon, how many tiles it reaches to each side.
int32_t RangeOf(const DevValue& building);
int32_t BestFortress(DevPlayer& player);  // the highest level among his alliance's
DevValue FortressForMine();               // the level that a mine of each resource takes
// Returns whose ground that is, null for nobody's: where two fortresses claim it, the older one has it.
const DevValue* FortressOver(DevPlayer& lordOfKingdom, int64_t point);
// The fortress was finished, raised or removed: raises "ground.changed" for each lord whose city stands on its ground.
void TellOfGround(DevPlayer& lordOfKingdom, const DevValue& fortress);
// How much his alliance's super weapons change this effect at a place, in percent.
int32_t EffectOfWeapons(DevPlayer& lord, int64_t point, GameEffect effect);
bool IsUnderTreaty(DevPlayer& holder, const DevValue& field);  // nobody can attack him there
// Another alliance's weapon keeps him from putting a city or monster of that size there.
bool IsDisturbed(const DevWorld& world, DevPlayer& lord, int64_t point, int32_t side);
double MarchSpeedTo(DevPlayer& lord, int64_t point);  // what his alliance's weapons and research add, in percent
void CountGathering(DevPlayer& lord, int64_t point);  // for tasks: a march got all that it could
// Call it after troops came, left or fought: the building's state depends on who is there. `leaving` is a march that is
// about to go, and doesn't count any more.
void Refresh(DevPlayer& lordOfKingdom, DevValue& building, const DevValue* leaving = nullptr);
bool IsHolder(DevPlayer& lord, const DevValue& building);  // of the alliance that has built it
// A fortress has guards of its own, for whom one of its alliance's lords fights. Null: it has none now.
constexpr int32_t Guards = 2'000, GuardsRestMs = 3'600'000;
DevPlayer* LordOfGuards(DevServer& server, const DevValue& building);
// What a mine's level adds, as a fraction: its page shows it from the same table.
enum class MineEffect { Gathering = 45104, Store = 45105 };
double MineBonus(MineEffect effect, int32_t level);
constexpr int32_t MineStore = 500'000;                                  // of the first level
DevValue Gather(DevPlayer& lord, const DevValue& march, int64_t room);  // a march's data about its work in a mine
// How fast the march gathers there, with all that helps it.
double SpeedIn(DevPlayer& lord, const DevValue& march, const DevValue& mine, double basic);
void Leave(DevPlayer& lord, DevValue& march, DevValue& building);
void Log(DevPlayer& player, const DevValue& building, EnumAllianceEvent event);          // what he has done with it
void Spend(DevPlayer& player, DevValue& alliance, int32_t supplies, int32_t parts = 0);  // throws when it has less
// What it costs to place or charge a super weapon of this kind, and how long it lasts.
DevValue WeaponRules(DevServer& server, const DevValue& itemId);
constexpr int32_t ChargeHours = 1;  // it is charged in its last ones only
constexpr int32_t FortressSupplies = 5'000,
                  MineSupplies = 2'000;  // what one costs; its upgrades cost more by its level
// A mine of an event: it stands at once, and as a tile of another type.
void PlaceEventMine(DevPlayer& player, EnumTileType tile, int64_t point, int32_t resource);
// To which formation this part of a boss belongs. Null: there is no such part.
Ptr<const Alliance_Big_Boss_PlaceConfigLine> FormationOf(int32_t partId);
// The level that the alliance needs to summon it. The formations of a kind follow each other by difficulty.
int32_t LevelForBoss(const Alliance_Big_Boss_PlaceConfigLine& boss);
void CheckBlow(DevPlayer& lord, const DevValue& part);                    // refuses a march against a boss
DevValue StrikeBoss(DevPlayer& lord, const DevValue& part, int64_t hit);  // returns the march's data
DevRewards RewardsOfABlow(int32_t partId);                                // against a part of a boss

}  // namespace DevTerritory
