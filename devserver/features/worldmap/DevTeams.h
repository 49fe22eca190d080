#pragma once
// Fights between teams, for the arenas. A team's troops stay at home and nobody is wounded; the report only says how
// many have fallen.
//
//   DevTeams::Check(player, {team});
//   const DevReports::Battle fight = DevTeams::Fight({player, team}, {rival, DevTeams::TeamsOf(rival).front()});
//   player.Kept["reports"].Add(DevReports::AsReport(fight));
//   return {{"win", fight.HasWon}};
//
// A team is what the client sends: "heroes" (uuids), "soldiers" (a count for each kind) and perhaps "plane_id".

#include <span>

#include "config/types/AttributeType.h"
#include "devserver/features/social/ReportHandlers.h"

namespace DevTeams {

struct Team {
    DevPlayer& Lord;
    const DevValue& Troops;
};

// Refuses the command if a team has no soldiers, or if all teams together have more than he owns.
void Check(DevPlayer& lord, const std::vector<DevValue>& teams);
// Teams of a lord who sends none: his own troops, divided evenly, with at most `maxSize` soldiers in each.
std::vector<DevValue> TeamsOf(DevPlayer& lord, int32_t count = 1, int64_t maxSize = INT64_MAX);
int64_t SizeOf(const DevValue& team);  // its soldiers
// The team with its "power", and its heroes as the client reads them.
DevValue AsClientReads(const Team& team, const DevPlayer& reader);
DevReports::Battle Fight(const Team& attackers, const Team& defenders);
int64_t BlowOf(const Team& team);               // its damage to a boss
DevValue CityOf(DevPlayer& lord, bool hasWon);  // as the two who fight are shown

// ---- reports that an event keeps, with "uid", "createTime" and "status" ----
DevValue ListReports(const DevValue& reports);
DevValue ReadReports(DevValue& reports, const std::string& uids);  // a "|" behind each

// ---- the rules, also of marches ----
struct Strength {
    const char* Key;        // of a soldier or trap: "attack", "defen", "health"
    AttributeType Bonuses;  // that raise it
};
std::span<const Strength> StrengthsOf(int32_t armyId);       // by the soldier's class; of traps only the attack
std::span<const Strength> StrengthsInRally(int32_t armyId);  // those that soldiers who attack in a rally have, too
// Soldiers who defend their own city have these, too.
constexpr Strength StrengthsAtHome[] = {{"attack", AttributeType::DefenderAtk},
                                        {"defen", AttributeType::DefenderDefense},
                                        {"health", AttributeType::DefenderHP}};
// These strengthen all soldiers, wherever they fight: they come from the alliance's robots.
constexpr Strength StrengthsInAlliance[] = {{"attack", AttributeType::ALLIANCE_ADD_ATK},
                                            {"defen", AttributeType::ALLIANCE_ADD_DEF},
                                            {"health", AttributeType::ALLIANCE_ADD_HP}};
DevReports::Fighter FighterOf(DevPlayer& lord, int32_t armyId, int64_t count);  // that many of his soldiers of a kind
// The side with the higher sum of attack, defence and health wins. Troops count more against the classes that they
// counter, and less against those that counter them. A fifth of the losers are hurt. For the winners, that fifth is
// multiplied by the square of the ratio of the losers' strength to theirs: the greater their superiority, the less a
// victory costs them in all.
void Decide(DevReports::Battle& battle);
constexpr int64_t DamageFrom(int64_t attack) { return std::max<int64_t>(attack / 5, 1); }

}  // namespace DevTeams
