#pragma once
// The troops' weapons, and the list of all that there are.

#include "engine/core/Unbuilt.h"

struct TroopsWeaponView {
    static void Open() { Unbuilt(); }
};

struct TroopsWeaponListView {
    static void Open() { Unbuilt(); }
};
