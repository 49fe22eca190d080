#pragma once
// The days around the player's birthday, in which his city is decorated.

#include <cstdint>

class BirthDayModel {
public:
    int64_t StartTime = 0, EndTime = 0;  // in seconds of the world

    bool IsInBirthDay() const;
};
