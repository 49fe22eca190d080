#include "scene/input/InputFilter.h"

#include <algorithm>

#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/time/Clock.h"
#include "engine/ui/Events.h"
#include "scene/camera/CameraProperty.h"
#include "scene/core/SceneContext.h"

namespace {

constexpr float zoomPerPixel = 0.02f;
constexpr float wheelPixels = 40;  // a notch of the wheel is a pinch of that much

constexpr float shortestGlide = 0.1f, glideEnd = 0.01f, glideLoss = 0.105f;
constexpr float zoomBand = 0.2f, springSpeed = 0.4f, springSeconds = 0.25f;

Slot<std::vector<Ref<Node>>> blocking;

}  // namespace

// ---- glides ----

void InputFlippingProperty::OnInputActionEnd(After action, Ptr<Component> runner) {
    if (!camera || !camera->Target() || camera->LockFlipping) return;
    lastMove = 0;
    Routine next;
    if (action == After::Move) {
        if (camera->LastMove.Length() >= shortestGlide) next = GlideOn();
    } else {
        if (std::abs(camera->LastFovChange) < zoomBand) {  // near a limit it springs away from it
            if (camera->IsNearMaxFov(zoomBand))
                camera->LastFovChange = zoomBand;
            else if (camera->IsNearMinFov(zoomBand))
                camera->LastFovChange = -zoomBand;
        }
        next = SpringBack();
    }
    running = next;
    if (next && runner) runner->StartRoutine(next);
}

Routine InputFlippingProperty::GlideOn() {
    while (camera && camera->LastMove.Length() > glideEnd) {
        Vector3 move = camera->LastMove * (1 - glideLoss);
        if (!camera->MoveCameraByTouch(move)) break;
        co_await Wait::Frame();
    }
    End();
}

Routine InputFlippingProperty::SpringBack() {
    double start = Clock::RealTime();
    float direction = camera->LastFovChange < 0 ? -1.0f : 1.0f;
    while (camera && Clock::RealTime() - start < springSeconds) {
        float range = camera->MaxFov() - camera->MinFov();
        if (!camera->ChangeFov(-direction * range * springSpeed * zoomPerPixel, true)) break;
        co_await Wait::Frame();
    }
    End();
}

void InputFlippingProperty::End() {
    lastMove = 0;
    if (camera) camera->ClearLastRecord();
    running = {};
}

void InputFlippingProperty::InterruptFlipping() {
    if (!running.IsRunning()) return;
    std::exchange(running, {}).Stop();
    lastMove = camera ? camera->LastMove.Length() : 0;
    if (camera) camera->ClearLastRecord();
}

bool InputFlippingProperty::InFlipping() const { return lastMove > glideEnd; }

void InputFlippingProperty::Clear() {
    InterruptFlipping();
    camera = nullptr;
    lastMove = 0;
}

// ---- may the scene see it ----

void InputFilterProperty::BlockInput(Ptr<Node> node) { blocking->push_back(node); }
void InputFilterProperty::UnblockInput(Ptr<Node> node) { std::erase(blocking.Get(), Ref<Node>(node)); }

void InputFilterProperty::AddUIIgnorObject(Ptr<Node> node) { ignoredUi.push_back(node); }
void InputFilterProperty::RemoveUIIgnorObject(Ptr<Node> node) { std::erase(ignoredUi, Ref<Node>(node)); }

bool InputFilterProperty::UiHandlesPointer() const {
    Ptr<EventSystem> events = EventSystem::Current();
    if (!events.WasSet()) return false;
    Ref<Node> selected = events->Selected();
    if (events->IsPointerOverUi(0) && !std::count(ignoredUi.begin(), ignoredUi.end(), selected)) return true;
    return std::any_of(Input::Touches().begin(), Input::Touches().end(),
                       [&](const Touch& touch) { return touch.finger > 0 && events->IsPointerOverUi(touch.finger); });
}

// How far two fingers came together, in pixels.
float InputFilterProperty::TouchesDiff() {
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() < 2) return 0;
    Vector2 a = touches[0].position, b = touches[1].position;
    return Distance(a - touches[0].movement, b - touches[1].movement) - Distance(a, b);
}

void InputFilterProperty::InputTrigger() {
    std::erase_if(blocking.Get(), [](const Ref<Node>& node) { return !node; });
    if (!enabled || !blocking->empty()) return;
    if (!moving && SwallowUiTouchEventEnabled && UiHandlesPointer()) return;
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() >= 2) return Change(InputState::TwoPointTouch, TouchesDiff());
    if (float wheel = Input::WheelMovement().y; wheel != 0 && touches.empty())
        return Change(InputState::TwoPointTouch, -wheel * wheelPixels);
    if (touches.empty() || touches[0].button != 0 || touches[0].phase == TouchPhase::Canceled) {
        if (state == InputState::PressDown || state == InputState::Move) {  // the window took the finger away
            moving = false;
            Press.ReleasePress();
        }
        return Change(InputState::None, 0);
    }
    switch (touches[0].phase) {
        case TouchPhase::Began: state = InputState::None; return Change(InputState::PressDown, 0);
        case TouchPhase::Ended: return Change(InputState::PressUp, 0);
        default: return Change(InputState::Move, 0);
    }
}

// ---- from one state to the next ----

void InputFilterProperty::Change(InputState next, float zoom) {
    InputState from = std::exchange(state, next);
    switch (from) {
        case InputState::None: FromNone(next, zoom); break;
        case InputState::TwoPointTouch:
        case InputState::MiddleMouse: FromPinch(next, zoom); break;
        case InputState::PressDown:
            FromPress(from, next);
            ClickNum.SetValue(ClickNum.Value() + 1);
            break;
        case InputState::Move: FromPress(from, next); break;
        case InputState::PressUp: break;
    }
}

void InputFilterProperty::Zoom(float amount) {
    if (ZoomActive && camera) camera->ChangeFov(amount * zoomPerPixel, true);
}

void InputFilterProperty::FromNone(InputState next, float zoom) {
    if (next != InputState::TwoPointTouch && next != InputState::MiddleMouse && next != InputState::PressDown) return;
    Flipping->InterruptFlipping();
    if (next == InputState::PressDown)
        Press.OnPressDown();
    else
        Zoom(zoom);
}

void InputFilterProperty::FromPinch(InputState next, float zoom) {
    if (next == InputState::TwoPointTouch || next == InputState::MiddleMouse) return Zoom(zoom);
    if (next != InputState::None) return;
    moving = false;
    Flipping->OnInputActionEnd(InputFlippingProperty::After::Zoom, context.Routines);
}

void InputFilterProperty::FromPress(InputState from, InputState next) {
    switch (next) {
        case InputState::TwoPointTouch:
        case InputState::MiddleMouse:
            Press.ReleasePress();
            Zoom(next == InputState::TwoPointTouch ? TouchesDiff() : 0);
            break;
        case InputState::Move:
            moving = true;
            Press.OnMove();
            break;
        case InputState::PressUp:
            moving = false;
            EndPress();
            Flipping->ClearLastMove();
            if (from == InputState::Move)
                Flipping->OnInputActionEnd(InputFlippingProperty::After::Move, context.Routines);
            break;
        default: break;
    }
}

// On the map, a press that stopped a glide is no click.
void InputFilterProperty::EndPress() {
    bool stoppedGlide = Flipping->InFlipping();
    if (!stoppedGlide || context.CurrentSceneType() != SceneType::BigMap) Press.OnPressUp();
    if (stoppedGlide) Press.ClearPressDown();
}

void InputFilterProperty::SetCamera(Ref<CameraProperty> newCamera) {
    camera = newCamera;
    Press.SetCamera(newCamera);
    Flipping->SetCamera(newCamera);
}

void InputFilterProperty::Clear() {
    state = InputState::None;
    moving = false;  // else the next tap on a window would go through it
    Press.Clear();
    Flipping->Clear();
    camera = nullptr;
    ZoomActive = true;
    ignoredUi.clear();
    ClickNum.SetValue(0);
    blocking->clear();
}
