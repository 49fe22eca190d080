#pragma once
// Cities that stand in another kingdom for a while: in a raid, or on the battlefield of an event.
//
// A battlefield is a kingdom of its own, with another map. It is described in its event's file of content/server/:
//
//   "battlefields": {"9008": {
//       "map": "BattleRoyalWorldMap",                            its ground, of content/worldmaps/
//       "status": 8,                                             its UserSession::EnumCrossServerState
//       "over": "push.leave.nation.war.complete",                how the client knows that his time is up
//       "farewell": "national_war_home",                         the text that he reads then
//       "camps": [{"x": 60, "y": 200}, {"x": 340, "y": 200}],    where the cities of each side arrive
//       "landmarks": [...], "forts": [...],                      what stands there, as in every kingdom
//       "told": {"b_l_bunker": [92]},                            types that he always gets in full, in these lists
//       "marchSeconds": 20                                       how long every march takes; none: by its distance
//   }}
//
//   server.Handle("national.war.access", [](DevPlayer& player, const SFSObject&) {
//       return DevCrossings::Cross(player, {.Kingdom = 9008, .Until = end, .Side = 1});
//   });
//
// When his time is up his troops come back, and then he is taken home, even if the server restarts meanwhile. Nobody
// can cross while his troops are out. The return home raises "field.left", with the "kingdom" where he was.

#include "devserver/features/worldmap/WorldHandlers.h"

struct DevVisit {
    int32_t Kingdom = 0;
    int64_t Until = 0;  // milliseconds
    int32_t Side = 1;   // of a battlefield, by its camps
    int64_t Point = 0;  // none: beside his side's camp
};

namespace DevCrossings {

bool CanCross(DevPlayer& lord);  // his city is at home, and so are his troops
// Takes him there, or home if he is there already. Returns the new address, or the command is refused.
DevValue Cross(DevPlayer& lord, const DevVisit& visit);
DevValue GoHome(DevPlayer& lord, int64_t point = 0);  // none: to his old place, or beside it
// His time is up early: in so many seconds his troops are called back, and he is taken home.
void EndVisit(DevPlayer& lord, double inSeconds);
// A permanent move, for an item. What belongs to his old kingdom stays there.
DevValue Migrate(DevPlayer& lord, const SFSObject& body, const DevReward& price);
// A permanent move to free ground there, because his own kingdom is closed.
DevValue Resettle(DevPlayer& lord, int32_t kingdom);
// Enemies arrive there, too, one for each target, and attack the targets one after the other, as soon as the field is
// open to attacks. Enemies who are busy stay at home.
void BringEnemies(const std::vector<DevPlayer*>& enemies, const DevVisit& visit, const std::vector<int64_t>& targets,
                  int64_t opens = 0);
inline int32_t HomeOf(DevPlayer& lord) { return lord["user"]["src_server_id"].Int(); }  // 0: he is there
inline bool IsAway(DevPlayer& lord) { return HomeOf(lord) > 0; }                        // from his own kingdom
void CheckIsHome(DevPlayer& lord);                                                      // or the command is refused
inline int32_t KingdomOf(DevPlayer& lord) { return IsAway(lord) ? HomeOf(lord) : lord.KingdomId(); }  // also abroad
inline DevWorld HomeWorld(DevPlayer& lord) { return {lord.Server, KingdomOf(lord)}; }
// Where his city stands in his own kingdom, or will stand once it is back.
inline int64_t HomePointOf(DevPlayer& lord) {
    return (IsAway(lord) ? std::as_const(lord.Kept)["visit"]["from"] : lord["world"]["point"]).Long();
}
// On some battlefields the wounded lie in a field hospital, and are healed when he leaves.
bool HasFieldHospital(DevServer& server, int32_t kingdom);
inline int32_t SideOf(DevPlayer& lord) { return std::as_const(lord.Kept)["visit"]["side"].Int(); }

}  // namespace DevCrossings
