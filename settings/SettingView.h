#pragma once
// The list of all settings.

#include "engine/core/Unbuilt.h"

struct SettingView {
    static void Open() { Unbuilt(); }
};
