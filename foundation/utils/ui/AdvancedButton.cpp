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
    RefList<Node> needed{BgEnableRT, DragInsideRT, DragOutsideRT}, unused{BgHaloRT};
    const char* problem = "A joystick needs pictures of its ground and its middle";
    if (Mode == ButtonMode::Button) {
        needed = {BgEnableRT, BgDisableRT, BgHaloRT};
        unused = {DragInsideRT, DragOutsideRT};
        problem = "A button needs a picture of its ground";
    } else if (Mode == ButtonMode::FixedJoystick) {
        unused.push_back(BgDisableRT);
    } else {
        needed.push_back(BgPointRT);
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
    if (Mode == ButtonMode::FollowJoystick || Mode == ButtonMode::FollowFixedPointJoystick) {
        MoveBase(PointAt(event->Position));
        Show(BgPointRT, true);
    }
    if (Mode == ButtonMode::Button)
        Show(BgHaloRT, true);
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
    if (mIsPress && mPressTimer >= PressInterval) {
        mPressTimer = 0;
        mIsPress = !PressOnce;
        OnPressEvent.Invoke();
    }
    if (!mAxisEventOnOff) return;
    const Pull pull = PullTo(mDragPosition);
    (pull.isOutsideCore ? OnAxisEvent : OnInnerAxisEvent).Invoke(pull.axis, pull.strength);
}

// ---- the parts ----

void AdvancedButton::ShowRest() {
    if (!mHasParts) return;
    if (Mode == ButtonMode::Button) {
        mOrigin = BgEnableRT->AnchoredPosition();
        Show(BgEnableRT, mIsEnable);
        Show(BgDisableRT, !mIsEnable);
        Show(BgHaloRT, false);
        return;
    }
    MoveBase(Mode == ButtonMode::FixedJoystick ? BgEnableRT->AnchoredPosition() : OrginalUiPosition);
    Put(DragInsideRT, mOrigin);
    Put(DragOutsideRT, mOrigin);
    Show(DragInsideRT, mIsEnable);
    Show(DragOutsideRT, false);
    Show(BgPointRT, false);
}

void AdvancedButton::MoveBase(Vector2 origin) {
    mOrigin = origin;
    Put(BgEnableRT, origin);
    Put(BgPointRT, origin);
}

Vector2 AdvancedButton::PointAt(Vector2 screenPosition) const {
    Vector2 point;
    Canvas::LocalPoint(ParentRT ? Ptr<Node>(ParentRT) : GetNode(), screenPosition, point);
    return point;
}

AdvancedButton::Pull AdvancedButton::Measure(Vector2 finger) const {
    const Vector2 way = finger - mOrigin;
    Pull pull{way.Normalized(), finger};
    if (CoreRadius >= RangeRadius) {
        if (Mode != ButtonMode::Button || CoreRadius > 0)  // a plain button needs no circles
            Log::Error("The inner circle isn't smaller than the outer one");
        return pull;
    }
    const float distance = std::min(way.Length(), RangeRadius);
    if (distance <= CoreRadius) return pull;
    if (distance == RangeRadius) pull.knob = mOrigin + pull.axis * RangeRadius;
    pull.strength = (distance - CoreRadius) / (RangeRadius - CoreRadius);
    pull.isOutsideCore = true;
    return pull;
}

AdvancedButton::Pull AdvancedButton::PullTo(Vector2 screenPosition) {
    const Vector2 finger = PointAt(screenPosition);
    Pull pull = Measure(finger);
    if (Mode == ButtonMode::Button) return pull;
    if (Mode == ButtonMode::FollowJoystick) {
        MoveBase(mOrigin + finger - pull.knob);
        pull.knob = finger;
    }
    const bool showsInside = Mode == ButtonMode::FixedJoystick && pull.isOutsideCore;
    Show(DragInsideRT, showsInside);
    Show(DragOutsideRT, !showsInside);
    Put(showsInside ? DragInsideRT : DragOutsideRT, pull.knob);
    return pull;
}

void AdvancedButton::ListFields(Fields& f) {
    NoDrawcallRect::ListFields(f);
    f("Mode", Mode)("PressInterval", PressInterval)("PressOnce", PressOnce);
    f("CoreRadius", CoreRadius)("RangeRadius", RangeRadius)("ParentRT", ParentRT);
    f("OrginalUiPosition", OrginalUiPosition)("BgEnableRT", BgEnableRT)("BgDisableRT", BgDisableRT);
    f("BgHaloRT", BgHaloRT)("BgPointRT", BgPointRT)("DragInsideRT", DragInsideRT)("DragOutsideRT", DragOutsideRT);
    f("click", OnClickEvent)("pointerDown", OnPointerDownEvent)("pointerUp", OnPointerUpEvent)("press", OnPressEvent);
    f("beginDrag", OnBeginDragEvent)("drag", OnDragEvent)("endDrag", OnEndDragEvent);
    f("axis", OnAxisEvent)("innerAxis", OnInnerAxisEvent);
}
