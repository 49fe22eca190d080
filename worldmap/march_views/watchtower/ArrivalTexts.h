#pragma once
// The watchtower's texts on the bar of an approaching march, in its list and on the march's own page.

#include <string>

#include "worldmap/MarchMethodType.h"

class EnemyModel;

namespace ArrivalTexts {

bool ComesFromAnAlly(const EnemyModel& enemy);
int32_t SecondsLeft(const EnemyModel& enemy);  // below 0 once it is there
// "Reaches your city in 00:01:00", as for a march of that method; only the time if there is no text.
std::string Countdown(const EnemyModel& enemy, EnumMarchMethodType method);
// If the tower doesn't reveal the time.
std::string WithoutTime(const EnemyModel& enemy, EnumMarchMethodType method);
std::string WithoutTimeInList(const EnemyModel& enemy);

}  // namespace ArrivalTexts
