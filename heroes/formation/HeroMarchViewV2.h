#pragma once
// Where heroes and troops are chosen for a march.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class MarchParam;

struct HeroMarchViewV2 {
    static void Open(const Ref<MarchParam>& param) { Unbuilt(); }
};
