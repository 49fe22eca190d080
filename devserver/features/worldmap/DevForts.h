#pragma once
// Buildings that are fought for: the player with troops in one holds it. A kingdom or battlefield has them in "forts":
//
//   {"x": 600, "y": 600, "t": 10, "fight": 300}    where, of which type, and how many seconds it stays
//                                                 contested once somebody has taken it
//
// and further keys of their event. The server adds the "holder", the time "since" he has been there, the "fightEnd",
// and the "fights" for a throne's chronicle. A row of DevForts.cpp defines what is sent about a type of fort, and who
// may enter it. A lord's events: "fort.changed" when his troops have taken one or left it, "fort.inherited" when an
// ally's have left it to him, and "fort.held" when he still has it at the end of the fight, all with its "point".

#include "devserver/features/worldmap/WorldHandlers.h"
#include "worldmap/TileType.h"

namespace DevForts {

inline RapidVector2Int PlaceOf(const DevValue& fort) { return {fort["x"].Int(), fort["y"].Int()}; }
inline int64_t PointOf(const DevValue& fort) { return DevWorld::PointOf(PlaceOf(fort)); }
inline EnumTileType TypeOf(const DevValue& fort) { return EnumTileType{fort["t"].Int()}; }
DevPlayer* HolderOf(const DevWorld& world, const DevValue& fort);  // null: nobody
bool IsFoughtFor(const DevWorld& world, const DevValue& fort);     // its holder's time isn't over yet

DevValue* At(const DevWorld& world, int64_t point);             // null: there is none, or not now
DevValue TileOf(const DevWorld& world, const DevValue& fort);   // none: it isn't there now
DevValue Marks(const DevWorld& world);                          // for the mini-map
DevValue WholeLists(const DevWorld& world);                     // the kinds that players get in full on entering
bool MayEnter(DevPlayer& lord, const DevValue& fort);           // else his troops turn back
void SetHolder(DevPlayer& lord, DevValue& fort, bool isTaken);  // taken, or left
void Reset(DevValue& fort);                                     // for a new battle: it is nobody's, without a chronicle
// Called after a fight. No defender: nobody stood there.
void NoteFight(DevPlayer& attacker, DevPlayer* defender, DevValue& fort, bool hasWon, bool isRally);
void NoteVictory(DevPlayer& winner, DevValue& fort);  // he has kept it until the end

}  // namespace DevForts
