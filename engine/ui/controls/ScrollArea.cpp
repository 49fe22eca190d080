/*
 * Moves a content node behind a viewport by finger, wheel or code. Each way ends in
 * SetContentPosition, which respects the allowed axes, and Overhang tells how far the content must
 * go back to reach the edge. While a finger drags, the late update measures the speed; after it
 * lets go, Glide uses that speed to fly on or spring back. The same update compares positions
 * between frames and reports a change from any source, at most once a frame.
 */
#include "engine/ui/controls/ScrollArea.h"

#include <cmath>

#include "engine/math/Spring.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"

namespace {

constexpr float smallestSpeed = 1;    // units a second
constexpr float smallestGap = 0.01f;  // units: less is rounding
constexpr float followRate = 10;      // a second: the content flies on as fast as the finger in its last 0.1 s

// How far a pulled-out edge follows the finger: in a view of 100, it moves by 35 when pulled by 100, and by 52 for 200.
float RubberOffset(float pulled, float size) {
    // The factor stays below 1, so an edge never moves by the whole view, however far it is
    // pulled. The sign is put back last, as the curve uses the absolute distance.
    return size <= 0 ? 0 : std::copysign((1 - 1 / (std::abs(pulled) * 0.55f / size + 1)) * size, pulled);
}

}  // namespace

Rect ScrollArea::ContentRect() const {
    if (!content) return {};
    Rect rect = content->LocalRect();
    // The way through world space takes in the content's scale and any nodes between it and the
    // viewport.
    Vector3 min = Viewport()->LocalPoint(content->WorldPoint({rect.x, rect.y}));
    Vector3 max = Viewport()->LocalPoint(content->WorldPoint({rect.XMax(), rect.YMax()}));
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// What to add to the position after this movement so that no gap shows. If the view spans 0 to 100
// and the content would span -150 to 50, the answer is 50.
Vector2 ScrollArea::Overhang(Vector2 movement) const {
    Vector2 offset;
    if (Movement == ScrollMovement::Unrestricted) return offset;
    Rect rect = ContentRect(), view = Viewport()->LocalRect();
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis ? Vertical : Horizontal)) continue;
        float min = rect.Min()[axis] + movement[axis], max = rect.Max()[axis] + movement[axis];
        // Content smaller than the view stays at the side of its pivot.
        if (float room = view.Size()[axis] - (max - min); room >= 0)
            offset[axis] = view.Min()[axis] + room * content->Pivot()[axis] - min;
        else if (min > view.Min()[axis])
            offset[axis] = view.Min()[axis] - min;
        else if (max < view.Max()[axis])
            offset[axis] = view.Max()[axis] - max;
        // Without this, rounding would keep Glide busy with a content that already rests at its
        // edge.
        if (std::abs(offset[axis]) < smallestGap) offset[axis] = 0;
    }
    return offset;
}

void ScrollArea::SetContentPosition(Vector2 position) {
    Vector2 old = content->AnchoredPosition();
    if (!Horizontal) position.x = old.x;
    if (!Vertical) position.y = old.y;
    if (position != old) content->SetAnchoredPosition(position);
}

Vector2 ScrollArea::NormalizedPosition() const {
    Rect rect = ContentRect(), view = Viewport()->LocalRect();
    Vector2 position;
    for (int axis = 0; axis < 2; ++axis) {
        float room = rect.Size()[axis] - view.Size()[axis];
        // 0 shows the left or lower end, 1 the right or upper one. With a content of 300 in a view
        // of 100, the room is 200, and a content that starts 200 below the view gives 1. Where
        // nothing can scroll, it reports the top left.
        position[axis] = room > 0 ? (view.Min()[axis] - rect.Min()[axis]) / room : axis ? 1 : 0;
    }
    return position;
}

void ScrollArea::SetNormalizedPosition(Vector2 position) {
    if (!content) return;
    Rect rect = ContentRect(), view = Viewport()->LocalRect();
    Vector2 target = content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis) {
        float room = rect.Size()[axis] - view.Size()[axis];
        // Adds the difference between the wanted and the present edge. With a room of 200, a
        // position of 0.5 wants the edge at -100; if it is at -200, the content moves by 100.
        if (room > 0) target[axis] += view.Min()[axis] - position[axis] * room - rect.Min()[axis];
    }
    // Otherwise Glide would carry the content away from the place just set.
    velocity = {};
    SetContentPosition(target);
}

// ---- the finger ----

void ScrollArea::OnDragPossible(PointerEvent* event) {
    if (event) StopMovement();
}

void ScrollArea::OnDragBegin(PointerEvent* event) {
    if (!event || !content) return;
    if (!Canvas::LocalPoint(Viewport(), event->Position, pressPoint)) return;
    pressPosition = content->AnchoredPosition();
    finger = event->Finger;
    dragging = true;
}

void ScrollArea::OnDrag(PointerEvent* event) {
    Vector2 point;
    if (!dragging || !event || event->Finger != finger || !content) return;
    if (!Canvas::LocalPoint(Viewport(), event->Position, point)) return;
    // Counted from where the drag began and not from the last event, so the rubber's resistance
    // does not add up over events.
    Vector2 position = pressPosition + (point - pressPoint);
    Vector2 offset = Overhang(position - content->AnchoredPosition());
    // First back to the edge, then out again by the rubber's share. Pulled 100 too far in a view
    // of 100, the offset is -100 and the content ends up 35 beyond the edge.
    position += offset;
    if (Movement == ScrollMovement::Elastic)
        for (int axis = 0; axis < 2; ++axis)
            if (offset[axis] != 0) position[axis] -= RubberOffset(offset[axis], Viewport()->Size()[axis]);
    SetContentPosition(position);
}

void ScrollArea::OnDragEnd(PointerEvent* event) {
    // Lifting another finger does not end the drag, but a call without an event does.
    if (!event || event->Finger == finger) dragging = false;
}

void ScrollArea::OnPointerScroll(PointerEvent* event) {
    if (!event || !content) return;
    Vector2 movement = event->Movement * WheelStep;
    movement.y = -movement.y;
    if (!Vertical) movement = {-movement.y, 0};  // one wheel turns whatever list it is over: down is towards its end
    // The overhang is added in full, so the wheel stops at the edge even where a finger could pull
    // beyond it.
    SetContentPosition(content->AnchoredPosition() + movement + Overhang(movement));
}

// ---- each frame ----

void ScrollArea::OnEnable() {
    // Moves made while it was disabled count neither as speed nor as a change.
    if (content) lastPosition = content->AnchoredPosition();
}

void ScrollArea::OnDisable() {
    dragging = false;
    velocity = {};
}

// It flies on, or springs back.
void ScrollArea::Glide(float delta) {
    const Vector2 offset = Overhang({});
    if (offset == Vector2() && velocity == Vector2()) return;
    Vector2 position = content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis) {
        if (Movement == ScrollMovement::Elastic && offset[axis] != 0) {
            position[axis] = SpringTo(position[axis], position[axis] + offset[axis], velocity[axis], Elasticity, delta);
            if (std::abs(velocity[axis]) < smallestSpeed) velocity[axis] = 0;
        } else if (Inertia) {
            // A power of the time makes the slowdown independent of the frame rate: at a rate of
            // 0.25, half the speed is left after half a second, in however many frames.
            velocity[axis] *= std::pow(DecelerationRate, delta);
            if (std::abs(velocity[axis]) < smallestSpeed) velocity[axis] = 0;
            position[axis] += velocity[axis] * delta;
        } else {
            velocity[axis] = 0;
        }
    }
    // The content itself has not moved yet, so the overhang is asked for the whole step, and the
    // step is cut at the edge.
    if (Movement == ScrollMovement::Clamped) position += Overhang(position - content->AnchoredPosition());
    SetContentPosition(position);
}

void ScrollArea::OnLateUpdate() {
    if (!content) return;
    float delta = static_cast<float>(Clock::FrameTime());
    // Without time passed there is no speed, and the division below needs a delta above 0.
    if (delta <= 0) return;
    if (!dragging) Glide(delta);
    Vector2 now = content->AnchoredPosition();
    // Blends in the newest speed, by a fifth in a frame of 0.02 s, so one jerky frame does not
    // decide the flight.
    if (dragging && Inertia) velocity = Lerp(velocity, (now - lastPosition) / delta, delta * followRate);
    if (now == lastPosition) return;
    // Stored before the listeners run, so that a move made by one of them is noticed in the next
    // frame.
    lastPosition = now;
    Changed.Invoke(NormalizedPosition());
}

void ScrollArea::ListFields(Fields& f) {
    f("content", content)("viewport", viewport)("horizontal", Horizontal)("vertical", Vertical)("inertia", Inertia);
    f("movement", Movement)("elasticity", Elasticity)("decelerationRate", DecelerationRate)("wheelStep", WheelStep);
    f("changed", Changed);
}
