#pragma once
// A dialogue of the story.

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

struct PlotViewCCB {
    static void Open(int32_t plotId, Callback<> goNext) { Unbuilt(); }
};
