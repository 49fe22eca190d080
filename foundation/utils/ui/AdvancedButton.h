#pragma once
// A control that is a press button or a virtual joystick. It draws nothing itself: it moves and shows the parts that
// its template links, and tells where a finger pulls: a direction, and a strength from 0 on the core circle to 1 on the
// outer one. Its node's alpha group goes on and off with it. Only tests use it.

#include "foundation/utils/ui/PointerEvents.h"

enum class ButtonMode : int32_t {
    Button = 0,
    FixedJoystick = 1,             // stays where it was placed
    FollowJoystick = 2,            // comes to the finger, and is pulled along when that leaves the outer circle
    FollowFixedPointJoystick = 3,  // comes to the finger and stays there
};
ENUM_NAMES(ButtonMode, Button, FixedJoystick, FollowJoystick, FollowFixedPointJoystick)

class AdvancedButton : public NoDrawcallRect, public TakesPress, public TakesClick, public TakesDrag {
public:
    SafeAction<PointerEvent*> OnClickEvent;
    SafeAction<> OnPointerDownEvent, OnPointerUpEvent;
    SafeAction<> OnPressEvent;                                          // it was held for the interval
    SafeAction<Vector2> OnBeginDragEvent, OnDragEvent, OnEndDragEvent;  // places on the screen
    SafeAction<Vector2, float> OnAxisEvent, OnInnerAxisEvent;  // in each frame of a drag: outside the core, inside

    // False before its start, and for good when parts are missing.
    bool IsEnable() const { return mIsEnabled; }
    void SetIsEnable(bool enable);
    bool IsDragging() const { return mIsDragged; }
    void ResetButton();  // ends a touch, as when the view is hidden; a drag ends at (0, 0)

    void OnStart() override;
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
    struct Pull {
        Vector2 axis;
        Vector2 knob;  // never leaves the outer circle
        float strength = 0;
        bool isOutsideCore = false;
    };
    bool Responds() const { return mIsEnabled && IsOn(); }
    void TakeParts();
    void EndTouch();
    void ShowRest();
    void MoveBase(Vector2 origin);
    Vector2 PointAt(Vector2 screenPosition) const;
    Pull Measure(Vector2 finger) const;
    Pull PullTo(Vector2 screenPosition);

    ButtonMode mMode = ButtonMode::Button;
    float mPressInterval = 0.2f;  // seconds
    bool mPressesOnce = true;     // else again after each interval
    float mCoreRadius = 0, mRangeRadius = 0;
    Ref<Node> mParent;      // places are measured in it
    Vector2 mRestingPlace;  // where a joystick that follows rests
    Ref<Node> mGround, mDisabledGround, mHalo, mTouchedPoint;
    Ref<Node> mRestingKnob, mDraggedKnob;  // the knob at rest, and while it is dragged

    bool mTookParts = false, mHasParts = false, mIsEnabled = false;
    bool mIsDown = false, mAwaitsPress = false, mIsDragged = false;
    float mPressTimer = 0;
    Vector2 mDragPosition;  // on the screen
    Vector2 mOrigin;        // the middle of the two circles
};
