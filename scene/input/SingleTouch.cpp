/*
 * Follows one finger from press to release and decides who gets it, whether it drags the camera,
 * and whether it ends as a click, a long click or neither. OnPressDown notes the pointer, the time
 * and the touchable that was hit; OnMove and OnPressUp do nothing unless a press is under way and
 * the camera has a target. Rays from the camera find colliders, whose ids lead to the registered
 * touchables. Callbacks may clear the handler, so the camera is checked again after them.
 */
#include "scene/input/SingleTouch.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "engine/ui/Events.h"
#include "engine/ui/PressMemory.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "scene/camera/CameraProperty.h"
#include "scene/core/SceneContext.h"

namespace {
constexpr double longPressSeconds = 0.5;
constexpr float leftBorder = 0.05f, rightBorder = 0.95f;  // parts of the screen's width
}  // namespace

// ---- border ----

void InputBorderEventProperty::CheckBorder() {
    // On a screen 720 pixels wide, x = 36 gives 0.05 and still counts as border, while x = 38
    // gives 0.053 and doesn't.
    float share = Input::PointerPosition().x / static_cast<float>(Screen::Width());
    beganAtBorder = share <= leftBorder || share >= rightBorder;
}

bool InputBorderEventProperty::HasBorderEvent() {
    if (!beganAtBorder || !scene) return false;
    // Forgotten before the listeners run, so one press is told once.
    beganAtBorder = false;
    OnPressUpWhenPressDownNearBorder.Invoke(scene->SceneType);
    return true;
}

void InputBorderEventProperty::Clear() {
    scene = nullptr;
    beganAtBorder = false;
    dragsFromBorder = true;
    OnPressUpWhenPressDownNearBorder.Clear();
}

// ---- picking ----

void SingleTouchInputHandlerProperty::RegisterTouchable(Ref<ITouchable> touchable) {
    // emplace keeps an entry that exists: if two touchables share an id, the first one stays.
    for (int32_t id : touchable->GetColliderIds()) touchables.emplace(id, touchable);
}

void SingleTouchInputHandlerProperty::UnregisterTouchable(const Ref<ITouchable>& touchable) {
    for (int32_t id : touchable->GetColliderIds()) touchables.erase(id);
}

Disposable SingleTouchInputHandlerProperty::RegisterTouchableWithCredential(Ref<ITouchable> touchable) {
    RegisterTouchable(touchable);
    return Disposable(
        {this, [this, ids = touchable->GetColliderIds()] {  // only ids: the touchable may own this Disposable
             for (int32_t id : ids) touchables.erase(id);
         }});
}

Ref<ITouchable> SingleTouchInputHandlerProperty::PickNearest() const {
    RayHit hit;
    if (!Raycast::Nearest(camera->Target()->ScreenRay(Input::PointerPosition()), hit)) return {};
    // A nearer collider that nobody registered hides the touchables behind it: the answer is then
    // none.
    auto found = touchables.find(hit.collider->InstanceId());
    return found == touchables.end() ? Ref<ITouchable>() : found->second;
}

bool SingleTouchInputHandlerProperty::IsUnderPointer(const Ref<ITouchable>& touchable) const {
    if (!touchable) return false;
    std::vector<int32_t> ids = touchable->GetColliderIds();
    for (const RayHit& hit : Raycast::All(camera->Target()->ScreenRay(Input::PointerPosition())))
        if (std::count(ids.begin(), ids.end(), hit.collider->InstanceId())) return true;
    return false;
}

Ptr<CameraProperty> SingleTouchInputHandlerProperty::OperatingCamera() const { return camera; }

// ---- the press ----

bool SingleTouchInputHandlerProperty::CheckMoveThreshold = true;

float SingleTouchInputHandlerProperty::ClickMoveThreshold() {
    constexpr float pixelsWithoutUi = 15;  // in some tests
    return EventSystem::Current() ? EventSystem::ClickSlack() : pixelsWithoutUi;
}

bool SingleTouchInputHandlerProperty::IsLongPress() const { return Clock::RealTime() - pressTime >= longPressSeconds; }

void SingleTouchInputHandlerProperty::MoveAnchor() {
    anchor = Input::PointerPosition();
    anchorPlace = camera->GetScreenPos(0.0f);
}

void SingleTouchInputHandlerProperty::OnPressDown() {
    if (!camera || !camera->Target()) return;
    pressed = true;
    BorderEvent.CheckBorder();
    pressTime = Clock::RealTime();
    MoveAnchor();
    touched = IsUnderPointer(topPriority) ? topPriority : PickNearest();
    dragged = false;
    // A press on what he hasn't seen yet, such as where a window has just closed, can only be a drag.
    canClick = PressMemory::Counts(Input::PointerPosition());
    if (Ref<ITouchable> receiver = Receiver()) receiver->OnTouchDown();
}

void SingleTouchInputHandlerProperty::OnMove() {
    // A border press that may not drag stops here, so it makes no long click either.
    if (!pressed || !camera || !camera->Target() || !BorderEvent.CanMove()) return;
    const Vector2 offset = Input::PointerPosition() - anchor;
    const float distance = offset.Length();
    if (dragged && distance == 0) return;
    // The anchor stays at the press until this is true, so small steps add up: with a threshold of
    // 15, moves of 5, 5 and 5 pixels one way make a drag in the third frame.
    if (distance >= ClickMoveThreshold() * thresholdScale || (!CheckMoveThreshold && distance != 0)) dragged = true;
    if (dragged) Drag(offset);
    if (camera) TryLongClick();
}

// Whoever is notified may change the scene, which takes the camera away.
void SingleTouchInputHandlerProperty::Drag(Vector2 offset) {
    OnTouchMove.Invoke();
    if (Ref<ITouchable> receiver = Receiver()) receiver->OnTouchMove(*camera);
    if (!camera) return;
    if (camera->LockMoving()) {
        pressTime = Clock::RealTime();  // something else is dragged: no long click meanwhile
    } else {
        Vector3 move = DragStep(offset);
        camera->MoveCameraByTouch(move);
        OnMoveHandle.Invoke(move);
    }
    // Only after the camera has moved: measured before, anchorPlace would hold the old view's
    // ground and the next step would pull the camera back.
    if (camera) MoveAnchor();
}

void SingleTouchInputHandlerProperty::TryLongClick() {
    if (captured || !canClick || !IsLongPress()) return;
    // Cleared first, so a press makes one long click at most and its release no click, even if the
    // finger has left the object.
    canClick = false;
    if (touched && PickNearest() == touched)
        Ref<ITouchable>(touched)->OnLongClick();  // the Ref keeps it alive meanwhile
}

// Keeps the grabbed ground under the finger. If no ground is visible there, uses the working depth.
Vector3 SingleTouchInputHandlerProperty::DragStep(Vector2 offset) const {
    const std::optional<Vector3> grabbed = camera->RaycastOnGround(anchorPlace),
                                 now = camera->RaycastOnGround(camera->GetScreenPos(0.0f));
    // The camera moves by what the ground slipped: grabbed at x = 10 with x = 7 now under the
    // finger gives +3, which brings 10 back under it.
    const Vector3 step = grabbed && now ? *grabbed - *now : anchorPlace - camera->GetScreenPos(offset.y);
    return step.Flat();
}

void SingleTouchInputHandlerProperty::OnPressUp() {
    // exchange ends the press here, so a second call, or one after ReleasePress or ClearPressDown,
    // stops at this line.
    if (!camera || !camera->Target() || !std::exchange(pressed, false)) return;
    if (BorderEvent.HasBorderEvent()) return;
    if (Ref<ITouchable> receiver = Receiver()) receiver->OnTouchUp();
    if (!canClick || dragged || captured || !camera) return;  // a slow frame doesn't make a tap long
    // A covered topPriority counts, too: the press was its own.
    const bool isReleasedOnIt = touched && (PickNearest() == touched || IsUnderPointer(topPriority));
    // The ground is that of the press, not of the release. The conditional yields a new Ref, so
    // the target stays alive if a listener clears the handler.
    Click(isReleasedOnIt ? touched : Ref<ITouchable>(), camera->RaycastOnGround(anchorPlace));
}

void SingleTouchInputHandlerProperty::Click(const Ref<ITouchable>& target, const Ground& ground) {
    OnAnyClick.Invoke(ground);
    if (target) {
        OnAnyPreClick.Invoke(ground);
        target->OnClick();
        OnAnyPostClick.Invoke(ground);
    } else {
        OnNothingClick.Invoke(ground);
    }
    OnPostClick.Invoke(ground);
}

void SingleTouchInputHandlerProperty::SimulateClickGround() {
    if (camera && camera->Target()) Click({}, camera->RaycastOnGround(camera->GetScreenPos(0.0f)));
}

void SingleTouchInputHandlerProperty::ReleasePress() {
    // The touchable gets no OnTouchUp after this; a holder hears OnTouchCaptureReleased instead.
    pressed = false;
    BorderEvent.ForgetPress();
    Capture(nullptr);
    touched = nullptr;
}

// ---- capture ----

void SingleTouchInputHandlerProperty::Capture(Ref<ITouchable> touchable) {
    if (touchable == captured) return;
    // The field changes before the callbacks, so they already see the new holder, and previous
    // keeps the old one alive through its own.
    Ref<ITouchable> previous = std::exchange(captured, touchable);
    if (previous) previous->OnTouchCaptureReleased();
    if (touchable) touchable->OnTouchCaptured();
}

void SingleTouchInputHandlerProperty::ReleaseCapture(const Ref<ITouchable>& touchable) {
    if (touchable && touchable == captured) Capture(nullptr);
}

void SingleTouchInputHandlerProperty::Clear() {
    Capture(nullptr);  // an old holder would swallow every click of the next scene
    touched = topPriority = nullptr;
    camera = nullptr;
    touchables.clear();
    for (auto* event : {&OnAnyClick, &OnAnyPreClick, &OnAnyPostClick, &OnNothingClick, &OnPostClick}) event->Clear();
    OnMoveHandle.Clear();
    OnTouchMove.Clear();
    BorderEvent.Clear();
    thresholdScale = 1;
    pressed = false;
}
