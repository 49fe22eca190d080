#pragma once
// Waiting times for a battle's routines: co_await RoutineWaitfor::ShortTime;

#include <algorithm>

#include "engine/time/Routine.h"

namespace RoutineWaitfor {

inline constexpr Wait::Seconds ThirtyFPSTime{0.03}, TinyTime{0.05}, ShortTime{0.1}, FeelingTime{0.3}, HalfSecond{0.5},
    OneSecond{1}, OneAndHalfSecond{1.5}, TwoSeconds{2}, TwoAndHalfSeconds{2.5}, ThreeSeconds{3}, FourSeconds{4},
    MaxWaitfor{100};  // MaxWaitfor isn't a limit, and nobody uses it yet

constexpr int32_t DelayCount = 90;
// Starts that are spread over three seconds.
inline constexpr Wait::Seconds GetDelayGroups(int32_t index) { return {std::clamp(index, 0, DelayCount - 1) * 0.033}; }

}  // namespace RoutineWaitfor
