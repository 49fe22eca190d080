#pragma once
// Some stages of the tower defence send the beginner into his city, to learn something there.

#include <optional>

#include "config/guide/GuideTables.h"

// The one that this stage brings, unless his city shows that he knows it.
std::optional<Section_Index_Enum> TowerLessonOfStage(int32_t stage);
// He has closed the game in the middle of one: the towers send him home again.
bool IsTowerLessonBrokenOff();
// When he comes home from the battle; a stage is asked only once. Whether a lesson has begun.
bool StartTowerLesson();

// In the city or by the towers' own guide. A veil lies over all but what he is to press.
bool IsBeingTaught();
