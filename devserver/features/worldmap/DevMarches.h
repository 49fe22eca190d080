#pragma once
// Marches on the game server. Each is one of DevWorld::Marches(); its "kept" has "soldiers" ("armyId", "count"),
// "heroes", the "load" that it carries, the tile that was its "target", and the "timer" that ends what it does now.
//
// A lord's events: "troops.killed" with "num" and "enemy" after a fight against a lord, or with a monster that he has
// beaten; "troops.lost" after one against a lord; "march.fought" with "point", "tType", "won", whether he "attacked",
// and the "enemy" lord's uid, if there was one; "march.scouted" with "point", and "march.touched" likewise where
// somebody only went to see; "city.threatened" when an enemy sets out for his city.

#include "devserver/features/worldmap/WorldHandlers.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/marches/MarchState.h"

struct DevMarchOrder {
    int64_t Point = 0;
    EnumMarchMethodType Method = EnumMarchMethodType::MethodBattle;
    std::vector<std::pair<int32_t, int32_t>> Soldiers;  // kinds, and how many
    std::vector<std::string> Heroes;
    std::optional<int32_t> Plane;
    DevRewards Load;          // for an ally
    std::string Team;         // to join
    int32_t WaitIndex = 1;    // which of the four waiting times a new rally takes, from 1
    bool IsAtOnce = false;    // it arrives without travelling
    DevValue CaptainBonuses;  // of a strong rally
};

namespace DevMarches {

// ---- their ways (MarchWays.cpp) ----
DevValue& Send(DevPlayer& lord, const DevMarchOrder& order);  // or the command is refused
// With a fifth of his soldiers and a hero, if the order names no soldiers. False: he can't march, and stays at home.
bool SendNeighbour(DevPlayer& neighbour, DevMarchOrder order);
DevValue& MarchById(DevPlayer& lordOfKingdom, const std::string& uuid);  // of his kingdom, or the command is refused
DevPlayer& LordOf(DevServer& server, const DevValue& march);
inline EnumMarchMethodType MethodOf(const DevValue& march) { return EnumMarchMethodType{march["mType"].Int()}; }
inline EnumMarchState StateOf(const DevValue& march) { return EnumMarchState{march["sType"].Int()}; }
inline bool IsForAnAlly(const DevValue& march) {  // it joins his rally, or defends his city
    return MethodOf(march) == EnumMarchMethodType::MethodUnion ||
           MethodOf(march) == EnumMarchMethodType::MethodYuanSolider;
}
// Of troops with that speed, with the effects that the client's march page counts; its heroes hasten a march besides.
double PaceOf(DevPlayer& lord, double speed, EnumTileType target, EnumMarchMethodType method);
int64_t TravelMs(DevPlayer& lord, int64_t from, int64_t to, double pace);
// His marches that will still attack such a target, and rallies that still gather for it: for limits of attacks, which
// he could exceed by sending several at once.
int32_t CountUnderWay(DevPlayer& lord, EnumTileType target);
void DueAt(DevPlayer& lord, DevValue& march, int64_t time);
void GoOn(DevPlayer& lord, DevValue& march, int64_t point);  // from its present place to another
void Recall(DevPlayer& lord, DevValue& march);               // from wherever it is; a rally's leader takes all with him
void GiveBackStamina(DevPlayer& lord, DevValue& march);      // of an attack that doesn't take place
// Sends it home from its target. `details` are sent once, with the push.
void TurnBack(DevPlayer& lord, DevValue& march, const std::string& push, const DevValue& details = {});
void OnDue(DevPlayer& lord, const DevValue& due);
bool AreAllies(DevPlayer& one, DevPlayer& other);
bool AreOnOneSide(DevPlayer& one, DevPlayer& other);              // as allies, or as one and the same
bool AreAtPeace(DevPlayer& one, DevPlayer& other);                // as allies, or as their alliances are friends
bool IsAtARaindrop(DevPlayer& lord, const DevMarchOrder& order);  // or in a rally for one: nobody takes troops there
bool HasShield(DevPlayer& lord);                                  // around the throne none holds
void EndShield(DevPlayer& lord);
constexpr int32_t ScoutSpeed = 120, ScoutFood = 500;
constexpr double TradePace = 0;  // goods have rates of their own

// ---- what they do at their targets (MarchParts.h lists the files) ----
void Arrive(DevPlayer& lord, DevValue& march);
int64_t Gathered(const DevValue& work, int64_t now);                        // since its "sdt"
void LeaveTile(DevPlayer& lord, DevValue& march);                           // the field or camp that it holds, if any
DevValue* Holder(DevWorld& world, int64_t point);                           // the march in a field or camp
std::vector<DevValue*> GarrisonOf(DevWorld& world, int64_t point);          // all who are there; not a rally against it
std::vector<DevValue*> HelpersIn(DevPlayer& lordOfKingdom, int64_t point);  // allies' marches that defend that city
void SendGuestsHome(DevPlayer& host);                                       // before his city moves
DevPlayer* Defender(DevPlayer& lordOfKingdom, int64_t point);               // the lord of a city, fort, field or camp
DevValue Strike(DevPlayer& lord, const DevValue& monster, int64_t hit);     // returns "mchp" and "pointInfo"
void Wound(DevPlayer& lord, DevValue& march, int32_t percent);              // of its soldiers; they go to his hospital
int64_t WeightOf(DevPlayer& lord, EnumWorldResourceType type);              // of one, for those who carry or give it
int64_t LootIn(DevPlayer& lord, EnumWorldResourceType type);  // a tenth of what his warehouse doesn't protect
// How fast he gathers, with his boosts and those of the plane that flies with the march.
double GatheringSpeed(DevPlayer& lord, const DevValue& march, EnumWorldResourceType type, double basic);
int64_t SoldiersOf(const DevValue& march);    // its soldiers
int32_t SoldiersOfAll(const auto& marches) {  // of pointers to them
    int64_t soldiers = 0;
    for (const DevValue* march : marches) soldiers += SoldiersOf(*march);
    return static_cast<int32_t>(soldiers);
}
EnumWorldResourceType YieldOf(const DevValue& field);  // what can be gathered there
int32_t GiantLevelOf(const DevValue& tile);            // 0: none; a goblin is for everybody

// ---- rallies, and who hears of an attack (RallyHandlers.cpp) ----
std::vector<DevValue*> TeamOf(DevWorld& world, const DevValue& march);  // the leader first; itself when it is alone
void CheckRoomInRally(DevPlayer& lord, const DevMarchOrder& order);
int32_t CountWars(DevPlayer& lordOfKingdom, const std::string& alliance);  // that it wages or suffers in his kingdom
int32_t RoomForAllies(DevPlayer& host);  // how many of their soldiers his Embassy houses
void SetOut(DevPlayer& leader, DevValue& rally);
void AnnounceRally(DevPlayer& leader, const DevValue& rally);  // to his alliance; his client also calls in its chat
void TellOfWar(DevPlayer& lord, const DevValue& march);        // it has begun, changed or ended
DevValue TroopOf(DevServer& server, const DevValue& march);    // its lord, soldiers and heroes, as others see them

}  // namespace DevMarches
