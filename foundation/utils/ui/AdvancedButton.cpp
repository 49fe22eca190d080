/*
 * Turns the touches on a control into press, click, drag and axis events, and moves the linked
 * pictures to match. Pointer callbacks only set flags and remember the finger's place; OnUpdate
 * then times the hold and reports the pull once per frame, even when the finger rests. PullTo does
 * the joystick work: it converts the place, has Measure compare it with the two circles around
 * mOrigin, and shows the result. TakeParts must have run before anything is shown, and ShowRest
 * brings the pictures back to the state that mIsEnabled asks for.
 */
#include "foundation/utils/ui/AdvancedButton.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"

namespace {

// Links may be empty in a template, so a missing part is passed over.
void Show(const Ref<Node>& part, bool visible) {
    if (part) part->SetActive(visible);
}
void PlacePart(const Ref<Node>& part, Vector2 place) {
    if (part) part->SetAnchoredPosition(place);
}

}  // namespace

// ---- on and off ----

void AdvancedButton::TakeParts() {
    // Runs once, from OnStart or SetIsEnable, whichever comes first; so missing parts are logged
    // once, too.
    if (std::exchange(mTookParts, true)) return;
    RefList<Node> needed{mGround, mRestingKnob, mDraggedKnob}, unused{mHalo};
    const char* problem = "A joystick needs pictures of its ground and its middle";
    if (mMode == ButtonMode::Button) {
        needed = {mGround, mDisabledGround, mHalo};
        unused = {mRestingKnob, mDraggedKnob};
        problem = "A button needs a picture of its ground";
    } else if (mMode == ButtonMode::FixedJoystick) {
        unused.push_back(mDisabledGround);
    } else {
        needed.push_back(mTouchedPoint);
    }
    for (const Ref<Node>& part : unused) Show(part, false);
    mHasParts = std::all_of(needed.begin(), needed.end(), [](const Ref<Node>& part) { return part != nullptr; });
    if (!mHasParts) Log::Error(problem);
}

void AdvancedButton::OnStart() {
    // A SetIsEnable(false) from before the start has to last, and the lines below would switch the
    // control on again.
    if (mTookParts) return;  // it was switched on or off before
    TakeParts();
    mIsEnabled = mHasParts;
    ShowRest();
}

void AdvancedButton::SetIsEnable(bool enable) {
    TakeParts();
    // The touch ends while mIsEnabled still has its old value, so ShowRest must run again after
    // the change.
    if (!enable) EndTouch();
    mIsEnabled = enable && mHasParts;
    ShowRest();
    const Ptr<AlphaGroup> group = GetNode()->GetOrAdd<AlphaGroup>();
    group->SetInteractable(enable);
    group->SetTakesHits(enable);
}

void AdvancedButton::OnDisable() {
    NoDrawcallRect::OnDisable();
    EndTouch();
}

void AdvancedButton::EndTouch() {
    // Both flags count, because OnPointerUp clears mIsDown while the drag lasts until OnDragEnd.
    if (mIsDown || mIsDragged) ResetButton();
}

void AdvancedButton::ResetButton() {
    mIsDown = mAwaitsPress = false;
    ShowRest();
    OnPointerUpEvent.Invoke();
    // The flag is cleared before the call, so a later OnDragEnd from the same finger isn't told a
    // second time.
    if (std::exchange(mIsDragged, false)) OnEndDragEvent.Invoke({});
}

// ---- a finger ----

void AdvancedButton::OnPointerClick(PointerEvent* event) {
    if (Responds()) OnClickEvent.Invoke(event);
}

void AdvancedButton::OnPointerDown(PointerEvent* event) {
    if (!event || !Responds()) return;
    mIsDown = mAwaitsPress = true;
    mPressTimer = 0;
    if (mMode == ButtonMode::FollowJoystick || mMode == ButtonMode::FollowFixedPointJoystick) {
        // Must come before PullTo, which measures from mOrigin: the finger then lies on the middle
        // and the pull starts at 0. A fixed joystick keeps its place and can be pulled by the
        // first touch.
        MoveBase(PointAt(event->Position));
        Show(mTouchedPoint, true);
    }
    if (mMode == ButtonMode::Button)
        Show(mHalo, true);
    else
        PullTo(event->Position);
    OnPointerDownEvent.Invoke();
}

void AdvancedButton::OnPointerUp(PointerEvent*) {
    // After ResetButton the finger still goes up some time; that release was already told.
    if (!std::exchange(mIsDown, false)) return;
    mAwaitsPress = false;
    ShowRest();
    OnPointerUpEvent.Invoke();
}

void AdvancedButton::OnDragBegin(PointerEvent* event) {
    if (!event || !mIsDown) return;
    mIsDragged = true;
    mDragPosition = event->Position;
    OnBeginDragEvent.Invoke(event->Position);
}

void AdvancedButton::OnDrag(PointerEvent* event) {
    if (!event || !mIsDragged) return;
    mDragPosition = event->Position;
    OnDragEvent.Invoke(event->Position);
}

void AdvancedButton::OnDragEnd(PointerEvent* event) {
    if (std::exchange(mIsDragged, false)) OnEndDragEvent.Invoke(event ? event->Position : Vector2());
}

void AdvancedButton::OnUpdate() {
    if (mAwaitsPress) mPressTimer += static_cast<float>(Clock::FrameTime());
    if (mAwaitsPress && mPressTimer >= mPressInterval) {
        mPressTimer = 0;
        // Settled before the call, so a listener that ends the touch isn't overruled by a
        // repeating press.
        mAwaitsPress = !mPressesOnce;
        OnPressEvent.Invoke();
    }
    // Looked at only now, since a press listener may have ended the drag.
    if (!mIsDragged) return;
    const Pull pull = PullTo(mDragPosition);
    (pull.isOutsideCore ? OnAxisEvent : OnInnerAxisEvent).Invoke(pull.axis, pull.strength);
}

// ---- the parts ----

void AdvancedButton::ShowRest() {
    if (!mHasParts) return;
    if (mMode == ButtonMode::Button) {
        mOrigin = mGround->AnchoredPosition();
        Show(mGround, mIsEnabled);
        Show(mDisabledGround, !mIsEnabled);
        Show(mHalo, false);
        return;
    }
    // A fixed joystick's ground is never moved elsewhere, so its own place serves as the origin.
    MoveBase(mMode == ButtonMode::FixedJoystick ? mGround->AnchoredPosition() : mRestingPlace);
    PlacePart(mRestingKnob, mOrigin);
    PlacePart(mDraggedKnob, mOrigin);
    Show(mRestingKnob, mIsEnabled);
    Show(mDraggedKnob, false);
    Show(mTouchedPoint, false);
}

void AdvancedButton::MoveBase(Vector2 origin) {
    mOrigin = origin;
    PlacePart(mGround, origin);
    PlacePart(mTouchedPoint, origin);
}

Vector2 AdvancedButton::PointAt(Vector2 screenPosition) const {
    Vector2 point;
    // Without a linked parent, places are measured in the control's own node.
    Canvas::LocalPoint(mParent ? Ptr<Node>(mParent) : GetNode(), screenPosition, point);
    return point;
}

AdvancedButton::Pull AdvancedButton::Measure(Vector2 finger) const {
    const Vector2 fromOrigin = finger - mOrigin;
    Pull pull{fromOrigin.Normalized(), finger};
    // Leaving here also keeps the division below from a zero or negative width. The pull then has
    // strength 0 and counts as inside the core.
    if (mCoreRadius >= mRangeRadius) {
        if (mMode != ButtonMode::Button || mCoreRadius > 0)  // a plain button needs no circles
            Log::Error("The inner circle isn't smaller than the outer one");
        return pull;
    }
    // Cut to the radius, so that the exact comparison below holds for any finger on or beyond the
    // outer circle.
    const float distance = std::min(fromOrigin.Length(), mRangeRadius);
    if (distance <= mCoreRadius) return pull;
    if (distance == mRangeRadius) pull.knob = mOrigin + pull.axis * mRangeRadius;
    // With circles of 20 and 100, a finger at 60 gives (60 - 20) / 80 = 0.5, and one at 150 is cut
    // to 100 and gives 1.
    pull.strength = (distance - mCoreRadius) / (mRangeRadius - mCoreRadius);
    pull.isOutsideCore = true;
    return pull;
}

AdvancedButton::Pull AdvancedButton::PullTo(Vector2 screenPosition) {
    const Vector2 finger = PointAt(screenPosition);
    Pull pull = Measure(finger);
    if (mMode == ButtonMode::Button) return pull;
    if (mMode == ButtonMode::FollowJoystick) {
        // The base moves by what the finger has beyond the circle: at 150 with a radius of 100 the
        // knob would stop at 100, so the base goes 50 along. Inside the circle knob and finger
        // agree and nothing moves.
        MoveBase(mOrigin + finger - pull.knob);
        pull.knob = finger;
    }
    const bool showsInside = mMode == ButtonMode::FixedJoystick && pull.isOutsideCore;
    // One of the two knobs is seen at a time and only that one is moved; ShowRest puts both back
    // to the origin.
    Show(mRestingKnob, showsInside);
    Show(mDraggedKnob, !showsInside);
    PlacePart(showsInside ? mRestingKnob : mDraggedKnob, pull.knob);
    return pull;
}

// Templates address the fields by these strings, so they have to stay spelled as they are,
// OrginalUiPosition included.
void AdvancedButton::ListFields(Fields& f) {
    NoDrawcallRect::ListFields(f);
    f("Mode", mMode)("PressInterval", mPressInterval)("PressOnce", mPressesOnce);
    f("CoreRadius", mCoreRadius)("RangeRadius", mRangeRadius)("ParentRT", mParent);
    f("OrginalUiPosition", mRestingPlace)("BgEnableRT", mGround)("BgDisableRT", mDisabledGround);
    f("BgHaloRT", mHalo)("BgPointRT", mTouchedPoint)("DragInsideRT", mRestingKnob)("DragOutsideRT", mDraggedKnob);
    f("click", OnClickEvent)("pointerDown", OnPointerDownEvent)("pointerUp", OnPointerUpEvent)("press", OnPressEvent);
    f("beginDrag", OnBeginDragEvent)("drag", OnDragEvent)("endDrag", OnEndDragEvent);
    f("axis", OnAxisEvent)("innerAxis", OnInnerAxisEvent);
}
