#pragma once
// The lord's talents.

#include "engine/core/Unbuilt.h"

struct LordTalentMainView {
    static void Open() { Unbuilt(); }
};
