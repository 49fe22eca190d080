#pragma once
// The part of a list's row that a finger slides to the left, so that the button on its right comes in sight. Its
// template has an "eventCatcher" that lies under the row's other parts; drags on that scroll the list, too.
//
//   node("mNodeMove", mSliding);                    Ref<SlidingRow> mSliding
//   mSliding->CanSlide = mail->CanBeDeleted();      in the binding
//   mSliding->Reset();

#include "ui/core/UIObject.h"

class Tween;
struct PointerEvent;

class SlidingRow : public UIItem {
public:
    bool CanSlide = true;
    void Reset();                                    // shut, at once
    bool IsDragging() const { return mIsDragging; }  // the click that ends the touch means nothing

private:
    void OnInitializeComponent() override;
    Vector2 MovementOf(const PointerEvent& event) const;  // of the finger, in the row's units
    void OnTouchBegan();
    void OnTouchMoved(PointerEvent* event);
    void OnTouchEnded(PointerEvent* event);
    void SlideTo(float x);

    Ref<Tween> mSettling;
    float mStartX = 0;
    bool mIsDragging = false;
};
