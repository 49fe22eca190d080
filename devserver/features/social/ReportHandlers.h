#pragma once
// Reports on marches, which lords get as mails. A march passes on what has happened; the functions here decide who gets
// a report, and from which side it is written.

#include "devserver/features/worldmap/DevMarches.h"

namespace DevReports {

// ---- battles (ReportHandlers.cpp) ----

// A lord's troops of one kind in a fight.
struct Fighter {
    DevPlayer* Lord;
    int32_t ArmyId;
    int64_t Sent = 0, Hurt = 0, Strength = 0;
    int64_t Dead = 0;       // of those hurt: they found no bed
    bool IsTrap = false;    // of the city; it is listed apart
    bool IsAtHome = false;  // soldiers who defend their own city
    bool IsInRally = false;
};
struct Army {
    DevPlayer* Leader;
    std::vector<Fighter> Troops;
    std::map<DevPlayer*, DevValue> Heroes;  // their "hero": uuids
    std::map<DevPlayer*, DevValue> Planes;  // that fly with them, or guard their city
};
struct Battle {
    DevValue March;  // of the attackers' leader; none of arenas
    Army Attackers, Defenders;
    bool HasWon = false;                    // the attackers
    int32_t Glory = 0;                      // their leader's
    std::map<DevPlayer*, DevRewards> Loot;  // of each attacker; the defender has lost it all
    std::map<DevPlayer*, int64_t> ArenaCoins;
    DevValue Captive;  // the uuid of the losing leader's hero who was taken; none: nobody was
};
std::map<DevPlayer*, DevValue> Tell(const Battle& battle);  // to all who fought; returns the uids of their mails
DevValue AsReport(const Battle& battle);                    // for an arena, which keeps its reports itself

// Against a visitor's city. It belongs to no player, so only the attacker gets a report.
struct VisitorFight {
    const DevValue &March, &Visitor;  // the visitor's tile
    bool HasWon = false;              // the attacker
    int64_t SoldiersThere = 0, Fallen = 0;
    DevRewards Rewards;
};
void TellVisitor(DevPlayer& attacker, const VisitorFight& fight);

// ---- hunts, gathering, places, help (MarchReports.cpp) ----
void TellHunt(DevPlayer& hunter, const DevValue& march, const DevValue& monster, int64_t hit, const DevValue& drops);
void TellLostTarget(DevPlayer& hunter, const DevValue& march, const DevValue& monster);  // somebody was faster
void TellGathering(DevPlayer& lord, const DevValue& march, const DevValue& field, const DevRewards& load,
                   const DevRewards& found);
void TellOccupation(DevPlayer& lord, const DevValue& march, DevPlayer* former);  // null: nobody held it
void TellHelp(DevPlayer& from, DevPlayer& to, const DevRewards& load);

// ---- scouts (ScoutReports.cpp) ----
void TellScouting(DevPlayer& scout, DevPlayer& target, const DevValue& march, const DevValue& soldiers);  // to both
void TellShielded(DevPlayer& scout, const DevValue& march);    // a city whose shield was raised while he came
void TellEmptyPlace(DevPlayer& scout, const DevValue& march);  // what he scouted is there, but nobody defends it
DevValue ResearchOf(DevPlayer& lord);                          // as scouts and watchtowers see it

// ---- lists that aren't mails ----
void AddNewest(DevValue& records, const DevValue& record);  // in front; the oldest fall out

}  // namespace DevReports
