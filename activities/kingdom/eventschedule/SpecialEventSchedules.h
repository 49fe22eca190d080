#pragma once
// Entries of the event calendar that are no event with a page: a store, a pool of heroes, a battle. Jumps to events by
// panel id also come through here.

#include <string>

#include "engine/core/Callback.h"

namespace EventSchedule::Special {

bool IsSpecial(const std::string& activityId);
std::string GetName(const std::string& activityId);  // empty for other ids
std::string GetIconName(const std::string& activityId);
Callback<> GetJumper(const std::string& activityId);

}  // namespace EventSchedule::Special
