/*
 * Turns pointer events into actions for three kinds of area. The first times a press from update
 * to update until it counts as long, and remembers a running drag so that a click can be held
 * back. The second reports the steps between pointer positions, for which it keeps the last one.
 * The third moves its own node.
 */
#include "ui/behaviours/DragAreas.h"

#include "engine/time/Clock.h"

// ---- click or drag ----

bool ClickAndDragAreMutuallyButton::Responds(const PointerEvent* event) const {
    return IsOn() && IsHitTarget() && event;
}

void ClickAndDragAreMutuallyButton::OnPointerDown(PointerEvent* event) {
    if (!Responds(event)) return;
    OnPointerDownEvent.Invoke();
    mPressedSeconds = 0;
    mIsPointerDown = true;
    mIsLongPressed = false;
}

// The threshold is tested before the frame's time is added, so the long press is told one update
// after the sum reaches it. With frames of 0.5 seconds the sum is 1.0 after the second update, and
// the third one tells it.
void ClickAndDragAreMutuallyButton::OnUpdate() {
    if (!mIsPointerDown || mIsLongPressed) return;
    if (mPressedSeconds >= LongPressThreshold) {
        mIsLongPressed = true;
        OnLongPressEvent.Invoke(true);
    }
    mPressedSeconds += static_cast<float>(Clock::FrameTime());
}

void ClickAndDragAreMutuallyButton::OnPointerUp(PointerEvent* event) {
    if (!Responds(event)) return;
    mIsPointerDown = false;
    if (mIsLongPressed) OnLongPressEvent.Invoke(false);
}

// Ends a press, as the area no longer hears when the finger leaves it.
void ClickAndDragAreMutuallyButton::OnDisable() {
    NoDrawcallRect::OnDisable();
    mIsDragged = false;
    // After an ordinary release mIsLongPressed is still set. As mIsPointerDown is false by then,
    // the second exchange is skipped and the end isn't told twice.
    if (std::exchange(mIsPointerDown, false) && std::exchange(mIsLongPressed, false)) OnLongPressEvent.Invoke(false);
}

void ClickAndDragAreMutuallyButton::OnPointerClick(PointerEvent* event) {
    // OnDragEnd clears the flag, so a click is held back only while it comes before the drag's
    // end.
    if (Responds(event) && !mIsDragged) OnClickEvent.Invoke();
}

void ClickAndDragAreMutuallyButton::OnDragBegin(PointerEvent* event) {
    if (!Responds(event)) return;
    mIsDragged = true;
    OnBeginDragEvent.Invoke(event);
}

void ClickAndDragAreMutuallyButton::OnDrag(PointerEvent* event) {
    if (Responds(event)) OnDragEvent.Invoke(event);
}

void ClickAndDragAreMutuallyButton::OnDragEnd(PointerEvent* event) {
    if (!Responds(event)) return;
    mIsDragged = false;
    OnEndDragEvent.Invoke(event);
}

void ClickAndDragAreMutuallyButton::ListFields(Fields& f) {
    NoDrawcallRect::ListFields(f);
    f("longPressThreshold", LongPressThreshold)("click", OnClickEvent)("pointerDown", OnPointerDownEvent);
    f("longPress", OnLongPressEvent)("beginDrag", OnBeginDragEvent)("drag", OnDragEvent)("endDrag", OnEndDragEvent);
}

// ---- turning ----

void ShowtimeDragArea::OnPointerClick(PointerEvent* event) {
    if (IsOn() && event) OnClickEvent.Invoke(event);
}

void ShowtimeDragArea::Keep(const PointerEvent* event) {
    if (IsOn() && event) mLastPoint = event->Position;
}

void ShowtimeDragArea::OnDrag(PointerEvent* event) {
    if (!IsOn() || !event || event->Position == mLastPoint) return;
    // The old point minus the new one: from x 320 to x 350 gives -30. OnDragBegin has set the old
    // point, so the first step doesn't start from an earlier drag.
    const Vector2 change = mLastPoint - event->Position;
    mLastPoint = event->Position;
    OnAxisChange.Invoke(change);
}

void ShowtimeDragArea::ListFields(Fields& f) {
    NoDrawcallRect::ListFields(f);
    f("click", OnClickEvent)("axisChange", OnAxisChange);
}

// ---- following ----

void DragableObject::OnDrag(PointerEvent* event) {
    if (!event) return;
    Vector3 place = GetNode()->LocalPosition();
    place.y = event->Position.y;
    GetNode()->SetLocalPosition(place);
}
