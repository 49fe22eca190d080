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
// For a lesson that finds nothing to point at, as an order, its answer or a list was refused, late or lost with the
// line. It begins anew, or goes on from what his city has. If it is stuck again from the same step, it ends. Returns
// false if it stands at that step already, and for other lessons.
bool RepeatLostUpgrade();

// True during a lesson in the city, or in the tower defence's own guide. Only the control that he is to press is
// accessible.
bool IsBeingTaught();
