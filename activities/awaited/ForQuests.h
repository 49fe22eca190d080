#pragma once
// What quests ask of events. Without its event, each answers nothing.

#include <string>

#include "engine/core/Unbuilt.h"

namespace CityEvents {
inline void ShowPackageDiscountView() { Unbuilt(); }
}  // namespace CityEvents
