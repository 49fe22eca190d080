#pragma once
// A buff that the ladder sells.

#include "config/general/KingdomTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/data/SFSObject.h"

struct LadderBuffInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsRunning() const { return TimeHelper::GetWorldTimestampInSec() < End; }

    std::string Id;
    int32_t Gold = 0;
    int32_t Enum = 0;            // by how many percent his team is stronger
    int32_t During = 0;          // hours
    int32_t Start = 0, End = 0;  // world seconds
    Ladder_BuffConfigLine Config;
};
