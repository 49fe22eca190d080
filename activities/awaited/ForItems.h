// What items ask of events.
#pragma once

#include "engine/core/Unbuilt.h"

inline bool IsThanksgivingRechargeSkinned() { return Unbuilt(); }
