#include "foundation/utils/ui/AdvancedButton.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"

namespace {

void Show(const Ref<Node>& part, bool visible) {
    if (part) part->SetActive(visible);
}
void Put(const Ref<Node>& part, Vector2 place) {
    if (part) part->SetAnchoredPosition(place);
}

}  // namespace

// ---- on and off ----

void AdvancedButton::TakeParts() {
    if (std::exchange(mTookParts, true)) return;
    RefList<Node> needed{mBgEnableRT, mDragInsideRT, mDragOutsideRT}, unused{mBgHaloRT};
    const char* problem = "A joystick needs pictures of its ground and its middle";
    if (mMode == ButtonMode::Button) {
        needed = {mBgEnableRT, mBgDisableRT, mBgHaloRT};
        unused = {mDragInsideRT, mDragOutsideRT};
        problem = "A button needs a picture of its ground";
    } else if (mMode == ButtonMode::FixedJoystick) {
        unused.push_back(mBgDisableRT);
    } else {
        needed.push_back(mBgPointRT);
    }
    for (const Ref<Node>& part : unused) Show(part, false);
    mHasParts = std::all_of(needed.begin(), needed.end(), [](const Ref<Node>& part) { return part != nullptr; });
    if (!mHasParts) Log::Error(problem);
}

void AdvancedButton::OnStart() {
    if (mTookParts) return;  // it was switched on or off before
    TakeParts();
    mIsEnable = mHasParts;
    ShowRest();
}

void AdvancedButton::SetIsEnable(bool enable) {
    TakeParts();
    if (!enable) EndTouch();
    mIsEnable = enable && mHasParts;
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
    if (mIsDown || mAxisEventOnOff) ResetButton();
}

void AdvancedButton::ResetButton() {
    mIsDown = mIsPress = false;
    ShowRest();
    OnPointerUpEvent.Invoke();
    if (std::exchange(mAxisEventOnOff, false)) OnEndDragEvent.Invoke({});
}

// ---- a finger ----

void AdvancedButton::OnPointerClick(PointerEvent* event) {
    if (Responds()) OnClickEvent.Invoke(event);
}

void AdvancedButton::OnPointerDown(PointerEvent* event) {
    if (!event || !Responds()) return;
    mIsDown = mIsPress = true;
    mPressTimer = 0;
    if (mMode == ButtonMode::FollowJoystick || mMode == ButtonMode::FollowFixedPointJoystick) {
        MoveBase(PointAt(event->Position));
        Show(mBgPointRT, true);
    }
    if (mMode == ButtonMode::Button)
        Show(mBgHaloRT, true);
    else
        PullTo(event->Position);
    OnPointerDownEvent.Invoke();
}

void AdvancedButton::OnPointerUp(PointerEvent*) {
    if (!std::exchange(mIsDown, false)) return;
    mIsPress = false;
    ShowRest();
    OnPointerUpEvent.Invoke();
}

void AdvancedButton::OnDragBegin(PointerEvent* event) {
    if (!event || !mIsDown) return;
    mAxisEventOnOff = true;
    mDragPosition = event->Position;
    OnBeginDragEvent.Invoke(event->Position);
}

void AdvancedButton::OnDrag(PointerEvent* event) {
    if (!event || !mAxisEventOnOff) return;
    mDragPosition = event->Position;
    OnDragEvent.Invoke(event->Position);
}

void AdvancedButton::OnDragEnd(PointerEvent* event) {
    if (std::exchange(mAxisEventOnOff, false)) OnEndDragEvent.Invoke(event ? event->Position : Vector2());
}

void AdvancedButton::OnUpdate() {
    if (mIsPress) mPressTimer += static_cast<float>(Clock::FrameTime());
    if (mIsPress && mPressTimer >= mPressInterval) {
        mPressTimer = 0;
        mIsPress = !mPressOnce;
        OnPressEvent.Invoke();
    }
    if (!mAxisEventOnOff) return;
    const Pull pull = PullTo(mDragPosition);
    (pull.isOutsideCore ? OnAxisEvent : OnInnerAxisEvent).Invoke(pull.axis, pull.strength);
}

// ---- the parts ----

void AdvancedButton::ShowRest() {
    if (!mHasParts) return;
    if (mMode == ButtonMode::Button) {
        mOrigin = mBgEnableRT->AnchoredPosition();
        Show(mBgEnableRT, mIsEnable);
        Show(mBgDisableRT, !mIsEnable);
        Show(mBgHaloRT, false);
        return;
    }
    MoveBase(mMode == ButtonMode::FixedJoystick ? mBgEnableRT->AnchoredPosition() : mOrginalUiPosition);
    Put(mDragInsideRT, mOrigin);
    Put(mDragOutsideRT, mOrigin);
    Show(mDragInsideRT, mIsEnable);
    Show(mDragOutsideRT, false);
    Show(mBgPointRT, false);
}

void AdvancedButton::MoveBase(Vector2 origin) {
    mOrigin = origin;
    Put(mBgEnableRT, origin);
    Put(mBgPointRT, origin);
}

Vector2 AdvancedButton::PointAt(Vector2 screenPosition) const {
    Vector2 point;
    Canvas::LocalPoint(mParentRT ? Ptr<Node>(mParentRT) : GetNode(), screenPosition, point);
    return point;
}

AdvancedButton::Pull AdvancedButton::Measure(Vector2 finger) const {
    const Vector2 way = finger - mOrigin;
    Pull pull{way.Normalized(), finger};
    if (mCoreRadius >= mRangeRadius) {
        if (mMode != ButtonMode::Button || mCoreRadius > 0)  // a plain button needs no circles
            Log::Error("The inner circle isn't smaller than the outer one");
        return pull;
    }
    const float distance = std::min(way.Length(), mRangeRadius);
    if (distance <= mCoreRadius) return pull;
    if (distance == mRangeRadius) pull.knob = mOrigin + pull.axis * mRangeRadius;
    pull.strength = (distance - mCoreRadius) / (mRangeRadius - mCoreRadius);
    pull.isOutsideCore = true;
    return pull;
}

AdvancedButton::Pull AdvancedButton::PullTo(Vector2 screenPosition) {
    const Vector2 finger = PointAt(screenPosition);
    Pull pull = Measure(finger);
    if (mMode == ButtonMode::Button) return pull;
    if (mMode == ButtonMode::FollowJoystick) {
        MoveBase(mOrigin + finger - pull.knob);
        pull.knob = finger;
    }
    const bool showsInside = mMode == ButtonMode::FixedJoystick && pull.isOutsideCore;
    Show(mDragInsideRT, showsInside);
    Show(mDragOutsideRT, !showsInside);
    Put(showsInside ? mDragInsideRT : mDragOutsideRT, pull.knob);
    return pull;
}

void AdvancedButton::ListFields(Fields& f) {
    NoDrawcallRect::ListFields(f);
    f("Mode", mMode)("PressInterval", mPressInterval)("PressOnce", mPressOnce);
    f("CoreRadius", mCoreRadius)("RangeRadius", mRangeRadius)("ParentRT", mParentRT);
    f("OrginalUiPosition", mOrginalUiPosition)("BgEnableRT", mBgEnableRT)("BgDisableRT", mBgDisableRT);
    f("BgHaloRT", mBgHaloRT)("BgPointRT", mBgPointRT)("DragInsideRT", mDragInsideRT)("DragOutsideRT", mDragOutsideRT);
    f("click", OnClickEvent)("pointerDown", OnPointerDownEvent)("pointerUp", OnPointerUpEvent)("press", OnPressEvent);
    f("beginDrag", OnBeginDragEvent)("drag", OnDragEvent)("endDrag", OnEndDragEvent);
    f("axis", OnAxisEvent)("innerAxis", OnInnerAxisEvent);
}
