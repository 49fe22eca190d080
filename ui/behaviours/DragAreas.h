#pragma once
// Invisible areas that tell clicks from drags.

#include "engine/ui/Events.h"
#include "foundation/utils/ui/PointerEvents.h"

// A drag never ends in a click. A long press does, if it is let go on the area; it can also begin during a drag.
class ClickAndDragAreMutuallyButton : public NoDrawcallRect, public TakesPress, public TakesClick, public TakesDrag {
public:
    SafeAction<> OnClickEvent, OnPointerDownEvent;
    SafeAction<bool> OnLongPressEvent;  // true: it began, false: it ended
    SafeAction<PointerEvent*> OnBeginDragEvent, OnDragEvent, OnEndDragEvent;
    float LongPressThreshold = 0.85f;  // seconds

    void OnUpdate() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void ListFields(Fields& f) override;

private:
    bool Responds(const PointerEvent* event) const;

    float mPressedSeconds = 0;
    bool mIsPointerDown = false, mIsLongPressed = false, mIsDragged = false;
};

// ---- no present template carries these ----

// Reports clicks, and how far the world must turn to follow the finger: opposite to its movement.
class ShowtimeDragArea : public NoDrawcallRect, public TakesClick, public TakesDrag {
public:
    SafeAction<PointerEvent*> OnClickEvent;
    SafeAction<Vector2> OnAxisChange;  // pixels

    void OnPointerClick(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override { Keep(event); }
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override { Keep(event); }
    void ListFields(Fields& f) override;

private:
    void Keep(const PointerEvent* event);  // what is kept at a drag's end matters to nobody: the next one begins anew

    Vector2 mLastPoint;
};

// Shrinks a little while it is pressed, and follows the finger up and down.
class DragableObject : public Component, public TakesPress, public TakesDrag {
public:
    void OnPointerDown(PointerEvent* event) override { GetNode()->SetLocalScale(Vector3::One * 0.95f); }
    void OnPointerUp(PointerEvent* event) override { GetNode()->SetLocalScale(Vector3::One); }
    void OnDrag(PointerEvent* event) override;
};
