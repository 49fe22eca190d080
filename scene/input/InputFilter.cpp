/*
 * Turns touches and the mouse wheel into presses, drags and zooms of the scene, and lets the
 * camera glide on afterwards. InputTrigger looks at the current touches, drops what belongs to the
 * UI and picks the next InputState. ChangeState then acts on the pair of old and new state,
 * passing the work to the press handler, the zoom or the glide. All three work on the same camera,
 * and a new press or zoom from rest stops a running glide before it does anything else.
 */
#include "scene/input/InputFilter.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/time/Clock.h"
#include "engine/ui/Events.h"
#include "scene/core/SceneContext.h"
#include "scene/properties/InputIgnorProperty.h"

namespace {
constexpr float wheelPixels = 40;         // a notch of the wheel counts as a pinch of this length
constexpr double longestStep = 1.0 / 30;  // seconds; in a longer frame, a glide slows down as in several
}  // namespace

// ---- glides ----

void InputFlippingProperty::OnInputActionEnd(After action, Ptr<Component> runner) {
    if (!camera || !camera->Target() || camera->LockFlipping()) return;
    lastMove = 0;
    current = {};
    // The last move before the finger was lifted decides: after a short one the camera just stays
    // where it is.
    if (action == After::Move && camera->LastMove.Length() < MoveFlippingDuration) return;
    if (action == After::Zoom) TurnFromNearLimit();
    current = action == After::Move ? GlideOn() : SpringBack();
    // Starts a copy, because End empties current and may do so within that first step.
    if (runner) runner->StartRoutine(Routine(current));  // its first step may end it
}

// SpringBack uses only the sign of the last change. After a small one, a near limit decides.
void InputFlippingProperty::TurnFromNearLimit() {
    // A large change already has the right sign. A small one may be mere trembling, so the limit
    // close by sets the direction instead.
    if (std::abs(camera->LastFovChange) >= ZoomFlippingDuration) return;
    if (camera->IsNearMaxFov(ZoomFlippingDuration))
        camera->LastFovChange = ZoomFlippingDuration;
    else if (camera->IsNearMinFov(ZoomFlippingDuration))
        camera->LastFovChange = -ZoomFlippingDuration;
}

Routine InputFlippingProperty::GlideOn() {
    while (camera && camera->LastMove.Length() > MoveFlippingMin) {
        // Makes the glide slow down by time rather than by frames. A frame of 0.1 seconds counts
        // as 3 steps, so the factor is applied three times. Shorter frames count as one whole
        // step.
        const double steps = std::max(Clock::FrameTime() / longestStep, 1.0);
        Vector3 move = camera->LastMove * std::pow(1 - MoveFlippingSpeed, static_cast<float>(steps));
        if (!camera->MoveCameraByTouch(move)) break;
        co_await Wait::Frame();
    }
    End();
}

Routine InputFlippingProperty::SpringBack() {
    const double start = Clock::RealTime();
    // Taken once before the loop, because each ChangeFov below may alter the last change. The
    // camera then moves against that direction, and a last change of 0 counts as positive.
    const float direction = camera->LastFovChange < 0 ? -1.0f : 1.0f;
    while (camera && Clock::RealTime() - start < ZoomFlippingTime) {
        const float range = camera->MaxFov() - camera->MinFov();
        if (!camera->ChangeFov(-direction * range * ZoomFlippingSpeed * CameraZoomProperty::TouchZoomScale,
                               /*zooming=*/true))
            break;
        co_await Wait::Frame();
    }
    End();
}

void InputFlippingProperty::End() {
    lastMove = 0;
    if (camera) camera->ClearLastRecord();
    current = {};
}

// Unlike End, keeps the length of the interrupted move in lastMove. It has to be read before the
// camera's record is cleared.
void InputFlippingProperty::InterruptFlipping() {
    if (!current.IsRunning()) return;
    std::exchange(current, {}).Stop();
    lastMove = camera ? camera->LastMove.Length() : 0;
    if (camera) camera->ClearLastRecord();
}

void InputFlippingProperty::Clear() {
    // Comes first because it still needs the camera, and because it may set lastMove, which is
    // reset after it.
    InterruptFlipping();
    camera = nullptr;
    lastMove = 0;
}

// ---- may the scene see it ----

void InputFilterProperty::AddUIIgnorObject(Ptr<Node> node) { ignoredUi.push_back(node); }
void InputFilterProperty::RemoveUIIgnorObject(Ptr<Node> node) { std::erase(ignoredUi, Ref<Node>(node)); }

// The list of ignored nodes helps only the first pointer, and only by the node that is selected.
// Any further finger on the UI keeps the input from the scene.
bool InputFilterProperty::UiHandlesPointer() const {
    Ptr<EventSystem> events = EventSystem::Current();
    if (events == nullptr) return false;
    Ref<Node> selected = events->Selected();
    if (events->IsPointerOverUi(0) && !std::count(ignoredUi.begin(), ignoredUi.end(), selected)) return true;
    return std::any_of(Input::Touches().begin(), Input::Touches().end(),
                       [&](const Touch& touch) { return touch.finger > 0 && events->IsPointerOverUi(touch.finger); });
}

bool InputFilterProperty::IsForbidden() const {
    return sDebugForbidInput || !enabled || InputIgnorProperty::ExistIgnorObj();
}

// Takes over a finger that is already down. Starting from None makes ChangeState treat it as a new
// press, which also stops a glide. With moving set, InputTrigger no longer asks whether the finger
// is over the UI.
void InputFilterProperty::TakeDrag() {
    if (IsForbidden() || Input::Touches().size() != 1) return;
    state = InputState::None;
    ChangeState(InputState::PressDown);
    PressInputProperty->BecomeDrag();
    moving = true;
}

void InputFilterProperty::InputTrigger() {
    if (IsForbidden()) return;
    // A drag that began in the scene goes on when the finger passes over a window.
    if (!moving && SwallowUiTouchEventEnabled && UiHandlesPointer()) return;
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() >= 2) return ChangeState(InputState::TwoPointTouch, CameraZoomProperty::GetTouchesDiff());
    // The wheel counts only without fingers. A movement of 1 acts as a pinch of -40 pixels.
    if (float wheel = Input::WheelMovement().y; wheel != 0 && touches.empty())
        return ChangeState(InputState::MiddleMouse, -wheel * wheelPixels);
    if (touches.empty() || touches[0].phase == TouchPhase::Canceled) return OnNoFinger();
    switch (touches[0].phase) {
        case TouchPhase::Began:
            state = InputState::None;  // a quick second tap may follow the end of the first without a frame between
            return ChangeState(InputState::PressDown);
        case TouchPhase::Ended: return OnLifted(touches[0]);
        default: return ChangeState(InputState::Move);
    }
}

bool InputFilterProperty::IsPressed() const { return state == InputState::PressDown || state == InputState::Move; }

// In a long frame, much of a drag comes with its end, or all of it.
void InputFilterProperty::OnLifted(const Touch& touch) {
    if (IsPressed() && touch.movement.Length() >= SingleTouchInputHandlerProperty::ClickMoveThreshold()) {
        PressInputProperty->BecomeDrag();
        ChangeState(InputState::Move);
    }
    ChangeState(InputState::PressUp);
}

void InputFilterProperty::OnNoFinger() {
    moving = false;                                       // ClearInputState may have hidden the end of the drag
    if (IsPressed()) PressInputProperty->ReleasePress();  // the window took the finger away
    ChangeState(InputState::None);
}

// ---- from one state to the next ----

namespace {

bool IsZoom(InputState state) { return state == InputState::TwoPointTouch || state == InputState::MiddleMouse; }

// The zoom for each pixel, by two fingers or by the wheel.
float ZoomScale(InputState state) {
    return state == InputState::MiddleMouse ? CameraZoomProperty::MouseZoomScale : CameraZoomProperty::TouchZoomScale;
}

}  // namespace

void InputFilterProperty::ChangeState(InputState next, float pinchPixels) {
    // The new state is stored before the handlers run, and the switch is on the old one.
    switch (std::exchange(state, next)) {
        case InputState::None: ChangeStateFromNone(next, pinchPixels); break;
        case InputState::TwoPointTouch:
        case InputState::MiddleMouse: ChangeStateFromZoom(next, pinchPixels); break;
        case InputState::PressDown:
            ChangeStateFromPress(next, pinchPixels);
            // Counts each press that leaves PressDown, also one that turns into a drag or a pinch.
            ClickNum.SetValue(ClickNum.Value() + 1);
            break;
        case InputState::Move:
            ChangeStateFromPress(next, pinchPixels);
            // Comes after ChangeStateFromPress, which has finished the press and cleared the last
            // move by then. A glide follows only a drag that ends by lifting the finger.
            if (next == InputState::PressUp)
                FlippingProperty->OnInputActionEnd(InputFlippingProperty::After::Move, context.Routine);
            break;
        case InputState::PressUp: break;
    }
}

void InputFilterProperty::ChangeStateFromNone(InputState next, float pinchPixels) {
    // Nothing else begins from rest. A finger lifted or moved here has no press to act on.
    if (!IsZoom(next) && next != InputState::PressDown) return;
    FlippingProperty->InterruptFlipping();
    if (next == InputState::PressDown)
        PressInputProperty->OnPressDown();
    else
        CameraZoom.OnZooming(pinchPixels * ZoomScale(next));
}

void InputFilterProperty::ChangeStateFromZoom(InputState next, float pinchPixels) {
    // Ignores fingers that rest or are lifted: the glide after the pinch depends on its last change.
    if (IsZoom(next) && pinchPixels != 0) CameraZoom.OnZooming(pinchPixels * ZoomScale(next));
    // Only the step straight to None starts the spring back. If one finger stays down after a
    // pinch, the state goes on to Move without it.
    if (next != InputState::None) return;
    moving = false;
    FlippingProperty->OnInputActionEnd(InputFlippingProperty::After::Zoom, context.Routine);
}

void InputFilterProperty::ChangeStateFromPress(InputState next, float pinchPixels) {
    if (IsZoom(next)) {
        // A second finger ends the press without OnPressUp, so a pinch doesn't also act as a
        // click.
        PressInputProperty->ReleasePress();
        if (CameraZoom.OperatingCamera) CameraZoom.OperatingCamera->ClearLastRecord();  // no glide after the pinch
        CameraZoom.OnZooming(pinchPixels * ZoomScale(next));
    } else if (next == InputState::Move) {
        moving = true;
        PressInputProperty->OnMove();
    } else if (next == InputState::PressUp) {
        moving = false;
        // EndPress asks InFlipping, so it has to come before ClearLastMove.
        EndPress();
        FlippingProperty->ClearLastMove();
    }
}

void InputFilterProperty::EndPress() {
    // On the world map, a press that falls into a glide is dropped and does not reach OnPressUp.
    if (FlippingProperty->InFlipping() && context.CurrentSceneType() == SceneType::BigMap)
        PressInputProperty->ClearPressDown();
    else
        PressInputProperty->OnPressUp();
}

void InputFilterProperty::SetCamera(Ref<CameraProperty> newCamera) {
    PressInputProperty->SetCamera(newCamera);
    CameraZoom.OperatingCamera = newCamera;
    FlippingProperty->SetCamera(newCamera);
}

// Also takes the camera from the glide, so SetCamera has to be called before the next one. The
// list of InputIgnorProperty is static and is emptied for everyone who uses it.
void InputFilterProperty::Clear() {
    state = InputState::None;
    moving = false;  // else the next tap on a window would go through it
    PressInputProperty->Clear();
    CameraZoom.Clear();
    FlippingProperty->Clear();
    ignoredUi.clear();
    ClickNum.SetValue(0);
    InputIgnorProperty::ClearIgnorList();
}
