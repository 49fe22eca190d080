#pragma once
// The preferences of one group.

#include <cstdint>

#include "engine/core/Unbuilt.h"

enum class EnumUserPreferGroup : int32_t { Alliance = 3 };

struct InnerSettingView {
    static void Open(EnumUserPreferGroup group) { Unbuilt(); }
};
