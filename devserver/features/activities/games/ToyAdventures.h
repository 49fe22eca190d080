#pragma once
// The toy adventure's tower, as its files share it: how it changes with time, and what the client is told of it. Teams
// form in ToyAdventureTeamHandlers.cpp, and climb it in ToyAdventureHandlers.cpp.

#include "config/combat/MiniGameTables.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace DevToyAdventure {

inline constexpr int32_t adventureId = 57209;
inline constexpr int32_t kinds = 3;  // of soldiers: plain ones (0), tanks (1), planes (2)
inline constexpr int32_t teamSize = 3;
enum Status { NoTeam, Leader, Member, Away };

const DevValue& Rules(DevPlayer& player);
// Has his "status"; of his team the "uid" and the "members"; and the "run", from when they set out to the end.
DevValue& AdventureState(DevPlayer& player);
void LeaveTeam(DevPlayer& player);
// The run has "army" and "hurt" by kind; "cells" that were scouted, fought for or taken; "quality" is the stage, -1
// once all are done.
void BeginAdventure(DevPlayer& player);
// The run as it is now; refused while there is none.
DevValue& UpdatedRun(DevPlayer& player);

// ---- cells ----

inline constexpr const char* isOutOfReach = "toyadventure78";  // "You can't reach this cell yet. Take one beside..."

using CellRow = Toy_Adventure_MapConfigLine;

Ptr<const CellRow> RowOf(int32_t cellId);  // refused if there is none
bool AreNeighbours(const CellRow& one, const CellRow& other);
// Higher cells open with the stages, and all once these are done.
bool IsOpen(const CellRow& row, const DevValue& run);
DevValue MonsterOf(const CellRow& row);  // its kind ("t"), and how many there are ("n")
// "of" is who has it, "blood" its monster's health in percent. It produces from "oc" on, is given up at "ac", and its
// monster is healthy again at "rt".
DevValue& CellOf(DevValue& run, int32_t id);

// ---- soldiers ----

int32_t SumOf(const DevValue& army);
int32_t CureSpeed(DevPlayer& player, const DevValue& run);  // soldiers a minute
void Heal(DevValue& run, int32_t count);

// ---- tasks of the present stage ----

// "c" of "a" are done; "r": he has claimed its reward.
DevValue TellTasks(DevPlayer& player, const DevValue& run);
bool IsToClaim(const DevValue& task);
bool IsStageToClaim(const DevValue& run, const DevValue& tasks);  // once he has claimed all of its tasks
void CountDeed(DevPlayer& player, DevValue& run, const char* deed);

// ---- data for the client ----

int32_t Seconds(int64_t milliseconds);  // as it gets all times of the adventure
DevValue TellArmy(const DevValue& run);
DevValue TellMap(DevPlayer& player, const DevValue& run);
DevValue TellAll(DevPlayer& player, const DevValue& run);

}  // namespace DevToyAdventure
