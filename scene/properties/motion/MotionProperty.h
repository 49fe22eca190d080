#pragma once
// Points that fly while their owner hands them the time of each frame: straight ahead, or in an arc. Thousands move in
// a frame: keep them in one list, each fills a cache line.

#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"

class MoveProperty {
public:
    MoveProperty(const Vector3& start, const Vector3& end, float speed, const Callback<Vector3>& onArrival = nullptr);

    SafeAction<Vector3> OnArrival;  // once, with the end
    const Vector3& mDirection() const { return direction; }
    // False once it had arrived before; the position is then the end.
    bool OnMove(float delta, Vector3& position) {
        position = target;
        passed += delta;
        if (passed >= duration) [[unlikely]]
            return Arrive();
        position = start + direction * passed * speed;
        return true;
    }

private:
    bool Arrive();

    Vector3 start, target, direction;
    float speed, passed = 0, duration;
    bool arrived = false;
};

class ParabolicMotionProperty {
public:
    // A start that is below the end is raised to just above it.
    void SetTarget(const Vector3& begin, const Vector3& end, float newHorizontalSpeed, float newVerticalSpeed);
    void Calculate(float deltaTime);

    const Vector3& FlyPosition() const { return flyPosition; }
    const Vector3& FlyForward() const { return flyForward; }
    const Vector3& BeginPosition() const { return begin; }
    const Vector3& EndPosition() const { return end; }
    float HorizontalSpeed() const { return horizontalSpeed; }
    float VerticalSpeed() const { return verticalSpeed; }

private:
    Vector3 flyPosition, flyForward, begin, end, direction;
    float horizontalSpeed = 0, verticalSpeed = 0, verticalAcceleration = 1, flownSeconds = 0;
};
