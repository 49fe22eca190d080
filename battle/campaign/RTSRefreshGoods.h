#pragma once

#include "engine/core/Unbuilt.h"

// The player comes from the item that refreshes the campaign's map: sets its container's IsUseRefreshGoods.
inline void UseRTSRefreshGoods() { Unbuilt(); }
