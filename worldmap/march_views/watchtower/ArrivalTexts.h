#pragma once
// What the watchtower writes on the bar of a march that comes.

#include <string>

#include "worldmap/MarchMethodType.h"

class EnemyModel;

namespace ArrivalTexts {

int32_t SecondsLeft(const EnemyModel& enemy);  // below 0 once it is there
// "Reaches your city in 00:01:00", as for a march of that method; the bare time where there are no words for it.
std::string Countdown(const EnemyModel& enemy, EnumMarchMethodType method);
std::string WithoutTime(const EnemyModel& enemy, EnumMarchMethodType method);  // for a tower that can't tell when

}  // namespace ArrivalTexts
