#pragma once
// What others need of the arenas and the ladder.

#include <string>

#include "config/general/KingdomTables.h"
#include "engine/core/Unbuilt.h"
#include "net/data/SFSObject.h"

// A buff that the ladder sells.
struct LadderBuffInfoModel : Counted {
    std::string Id;
    int32_t Gold = 0;
    int32_t Enum = 0;            // its value
    int32_t During = 0;          // hours
    int32_t Start = 0, End = 0;  // world seconds
    int32_t Status = 0;          // 1: it runs
    Ladder_BuffConfigLine Config;

    void ParseFrom(const SFSObject& data) { Unbuilt(); }
};
