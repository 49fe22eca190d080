/*
 * Moves things straight or along an arc. A straight movement fixes its direction and duration when
 * it is made; an arc is set up by SetTarget and then advanced by Calculate until it lies exactly
 * on its end.
 */
#include "scene/properties/motion/MotionProperty.h"

// A distance of 10 at speed 5 lasts 2 seconds. Equal ends last 0, without dividing by the speed.
MoveProperty::MoveProperty(const Vector3& start, const Vector3& end, float speed, const Callback<Vector3>& onArrival)
    : start(start),
      target(end),
      direction((end - start).Normalized()),
      speed(speed),
      duration(start == end ? 0 : Distance(start, end) / speed) {
    if (onArrival) OnArrival.AddListener(onArrival);
}

bool MoveProperty::Arrive() {
    // Marked before the listeners run, so a listener that calls this again doesn't set them off
    // twice.
    if (std::exchange(arrived, true)) return false;
    OnArrival.Invoke(target);  // which may end this movement
    return true;
}

void ParabolicMotionProperty::SetTarget(const Vector3& newBegin, const Vector3& newEnd, float newHorizontalSpeed,
                                        float newVerticalSpeed) {
    horizontalSpeed = newHorizontalSpeed;
    verticalSpeed = newVerticalSpeed;
    begin = newBegin;
    end = newEnd;
    if (begin.y <= end.y) begin.y = end.y + 0.1f;  // it lands as soon as it isn't above the end
    flyPosition = begin;
    direction = (end - begin).Normalized();
    flownSeconds = 0;
    // This isn't correct physics, but every shell's arc depends on it.
    verticalAcceleration = ((end.y - verticalSpeed) - begin.y) / ((Distance(begin, end) / horizontalSpeed) * 0.5f);
}

void ParabolicMotionProperty::Calculate(float deltaTime) {
    // Exact comparison works because landing copies `end`. A step that falls below it is corrected
    // by the next call.
    if (flyPosition.y == end.y) return;
    if (flyPosition.y < end.y) {
        flyPosition = end;
        return;
    }
    flownSeconds += deltaTime;
    const Vector3 ahead = direction * horizontalSpeed * deltaTime;
    flyPosition += ahead;
    const float height =
        begin.y + (verticalSpeed * flownSeconds + flownSeconds * (flownSeconds * (verticalAcceleration * 0.5f)));
    // The direction slopes towards the end, so `ahead` has changed the height too; this sets it to
    // the arc's.
    const Vector3 rise = Vector3::Up * (height - flyPosition.y);
    flyPosition += rise;
    flyForward = (ahead + rise).Normalized();
}
