#pragma once
// Says how many troops a member's city still takes, and offers to send some.

#include <cstdint>

#include "engine/core/Unbuilt.h"

struct YuanJunTipView {
    static void Open(int64_t pointId, int32_t forces, int32_t max) { Unbuilt(); }
};
