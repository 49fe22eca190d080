#pragma once
// What the actions of battles share.

#include "engine/math/Vector.h"
#include "engine/time/Routine.h"

class ActionBaseProperty : public Counted {
protected:
    // Lasts `duration` seconds of real time. Calls the action at once, then about every 0.05 s or, without interval,
    // each frame.
    static Routine WaitforDuration(float duration, Callback<> action = nullptr);
    static Routine WaitforDurationWithoutInterval(float duration, Callback<> action);  // only tests call it
    // On the ground round a place, between 0.2 and 0.9 of the radius away.
    static Vector3 RandomPosition(const Vector3& position, float radius);
};
