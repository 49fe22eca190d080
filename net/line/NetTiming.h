#pragma once
// How long the player waits on his way into the game. Some of it is reported to the game server.

#include <cstdint>

#include "engine/core/Enum.h"

NAMED_ENUM(EnumNetTimingType, GetServerList = 0, Login, LoadDatabase, PushInit, PushInitExtTail, CrossServerTotal)

namespace NetTiming {

void Start(EnumNetTimingType timingType);
bool End(EnumNetTimingType timingType);  // false when it wasn't started
bool IsStarted(EnumNetTimingType timingType);
void Clear(EnumNetTimingType timingType);
// False and -1 when it hasn't ended since its last start.
bool GetLastDuration(EnumNetTimingType timingType, int64_t& durationInMilliSec);

}  // namespace NetTiming
