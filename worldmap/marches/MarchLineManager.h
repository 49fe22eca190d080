#pragma once
// The lines on which marches move.

#include "engine/core/Unbuilt.h"

class MarchLineManager {
public:
    void CancelFocusMarch() { Unbuilt(); }
};
