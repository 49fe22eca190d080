#pragma once
// Some stages of the tower defence send the beginner into his city, to learn something there.

#include <optional>

#include "config/guide/GuideTables.h"

// The lesson before this stage, unless his city shows that he doesn't need it.
std::optional<Section_Index_Enum> TowerLessonOfStage(int32_t stage);
// True if he closed the game during a lesson: the tower defence then sends him back to the city.
bool IsTowerLessonBrokenOff();
// Called when he returns to the city from the battle; each stage counts only once. Returns whether a lesson has begun.
bool StartTowerLesson();
// For a lesson that finds nothing to point at once he has ordered a building or an upgrade. If the order was lost with
// the line, it begins anew; if it only came late, it goes on from the building. The second time it ends. Returns false
// if it waits for something else.
bool RepeatLostUpgrade();

// True during a lesson in the city, or in the tower defence's own guide. Only the control that he is to press is
// accessible.
bool IsBeingTaught();
