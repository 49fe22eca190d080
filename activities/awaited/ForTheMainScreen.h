#pragma once
// What the main screen, bubbles and ring menus ask of events. Without its event, each answers nothing.

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

namespace CityEvents {
inline bool HasOpenedBusinessmenView() { return Unbuilt(); }
inline int64_t BusinessmenEndTime() { return Unbuilt(); }
inline void ShowBusinessmenView() { Unbuilt(); }
inline void ShowCentralizedStoreView() { Unbuilt(); }
}  // namespace CityEvents
