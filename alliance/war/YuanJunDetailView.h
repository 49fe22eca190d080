#pragma once
// The troops of others in the player's city.

#include "engine/core/Unbuilt.h"

struct YuanJunDetailView {
    static void Open() { Unbuilt(); }
};
