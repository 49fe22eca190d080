#pragma once
// What quests ask of events. Without its event, each answers nothing.

#include <string>

#include "engine/core/Unbuilt.h"

inline std::string GetCrazyRobotName(const std::string& robotId) { return Unbuilt(); }

namespace CityEvents {
inline bool IsCrazyRobotUnlocked() { return Unbuilt(); }
inline void ShowPackageDiscountView() { Unbuilt(); }
}  // namespace CityEvents
