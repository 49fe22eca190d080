#pragma once
// Names a buff that a throne event grants.

#include "engine/core/Unbuilt.h"

namespace Throne {

struct BuffTipsView {
    static void Open(int32_t buffID) { Unbuilt(); }
};

}  // namespace Throne
