#pragma once
// Points that fly while their owner hands them the time of each frame: straight ahead, or in an arc.

#include "engine/core/Callback.h"
#include "engine/math/Vector.h"

class MoveProperty {
public:
    MoveProperty(const Vector3& start, const Vector3& end, float speed, Callback<Vector3> onArrival = nullptr);

    const Vector3& Direction() const { return direction; }
    // False once it had arrived before; the position is then the end.
    bool OnMove(float delta, Vector3& position);

private:
    Vector3 start, target, direction;
    float speed, passTime = 0, useTime;
    bool arrived = false;
    Callback<Vector3> onArrival;
};

class ParabolicMotionProperty {
public:
    // It sets out above its end.
    void SetTarget(const Vector3& begin, const Vector3& end, float newHorizontalSpeed, float newVerticalSpeed);
    void Calculate(float deltaTime);

    const Vector3& FlyPosition() const { return flyPosition; }
    const Vector3& FlyForward() const { return flyForward; }

private:
    Vector3 flyPosition, flyForward, begin, end, direction;
    float horizontalSpeed = 0, verticalSpeed = 0, verticalAcceleration = 1, timer = 0;
};

// On the ground round a place, between 0.2 and 0.9 of the radius away.
Vector3 RandomPosition(const Vector3& position, float radius);
