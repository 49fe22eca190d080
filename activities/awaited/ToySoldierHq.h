#pragma once
// The stages of the toy soldiers' headquarters, from 0 to 9, as texts name them.

#include <string>

#include "engine/core/Unbuilt.h"

struct ActivityToySoldierHq {
    static std::string GetNames(int32_t index) { return Unbuilt(); }
    static std::string GetLevels(int32_t index) { return Unbuilt(); }
};
