#pragma once
// Bosses whom a kingdom fights together. The neighbours strike as time passes, so that what the rankings say of them is
// what the boss has lost.

#include "devserver/features/activities/ActivityHandlers.h"

struct SharedBoss {
    int32_t ActivityId;
    const char* Rules;         // its key in the kingdom's data, where the "blows" are kept, too
    int64_t StrengthPerPoint;  // the stronger a neighbour is, the more he deals until the event's end
    int64_t LeastBlow;

    // Whether a new run has begun since this was asked last. Nobody has dealt anything then.
    bool BeginsAnew(DevPlayer& player) const;
    // `strike` hurts the boss as much as is possible, and returns how much that was.
    using Strike = std::function<int64_t(DevPlayer& neighbour, int64_t damage, int64_t time)>;
    void LetOthersStrike(DevPlayer& player, const Strike& strike) const;
    int64_t DealtBy(DevPlayer& neighbour) const;
};
