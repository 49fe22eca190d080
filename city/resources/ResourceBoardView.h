#pragma once
// What the city produces and uses up.

#include "engine/core/Unbuilt.h"

struct ResourceBoardView {
    static void Open() { Unbuilt(); }
};
