#pragma once
// Events that have a building in the city.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

namespace CityEvents {
inline bool CanShowCentralizedStore() { return Unbuilt(); }  // CentralizedStoreController
}  // namespace CityEvents
