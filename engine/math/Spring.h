#pragma once

#include <algorithm>

// A critically damped spring, which arrives after about `seconds`. `speed` goes on from frame to frame, of `delta`
// seconds each.
inline float SpringTo(float from, float to, float& speed, float seconds, float delta) {
    float omega = 2 / std::max(0.0001f, seconds), x = omega * delta;
    // e to the -x, nearly.
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float change = from - to, step = (speed + omega * change) * delta;
    speed = (speed - omega * step) * decay;
    return to + (change + step) * decay;
}
