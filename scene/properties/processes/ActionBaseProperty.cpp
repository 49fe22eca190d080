/*
 * Repeats an action over a span of real time, at intervals or frame by frame, and picks random
 * places round a point.
 */
#include "scene/properties/processes/ActionBaseProperty.h"

#include "engine/core/Random.h"
#include "engine/math/Rotation.h"
#include "engine/time/Clock.h"

Routine ActionBaseProperty::WaitforDuration(float duration, Callback<> action) {
    const double start = Clock::RealTime();
    // Read from the clock, not summed from the waits, so late wake-ups don't add up. A duration of
    // 0 never calls the action.
    for (float passed = 0; passed < duration; passed = static_cast<float>(Clock::RealTime() - start)) {
        action();
        co_await Wait::Seconds(0.05);
    }
}

Routine ActionBaseProperty::WaitforDurationWithoutInterval(float duration, Callback<> action) {
    const double start = Clock::RealTime();
    for (float passed = 0; passed < duration; passed = static_cast<float>(Clock::RealTime() - start)) {
        action();
        co_await Wait::Frame();
    }
}

Vector3 ActionBaseProperty::RandomPosition(const Vector3& position, float radius) {
    const float distance = Random::Range(0.2f, 0.9f);
    const float degrees = static_cast<float>(Random::Range(0, 360));
    // Turning about Up keeps the height; a radius of 10 gives 2 to 9 units.
    return position + Quaternion::AngleAxis(degrees, Vector3::Up) * Vector3(-1, 0, 0) * distance * radius;
}
