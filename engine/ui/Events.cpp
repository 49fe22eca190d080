#include "engine/ui/Events.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PressMemory.h"

namespace {

Slot<std::vector<Ref<EventSystem>>> systems;  // that are on; the first counts
// Fingers of a system that was turned off: whoever is handling one of them still reads it in this frame.
Slot<std::vector<std::shared_ptr<void>>> forgotten;

Ref<Node> HitAt(Vector2 position) {
    std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(position);
    return hits.empty() ? Ref<Node>() : Ref<Node>(hits.front()->GetNode());
}

// A press that didn't count is no tap, but may become a drag. If the dragged one also takes presses, it gets that
// first.
void PressLate(PointerEvent& event) {
    if (!EventSystem::Takes<TakesPress>(event.Dragged)) return;
    event.Pressed = event.Dragged;
    const Vector2 position = std::exchange(event.Position, event.PressPosition);
    EventSystem::Send<TakesPress>(event.Pressed, [&](TakesPress& taker) { taker.OnPointerDown(&event); });
    event.Position = position;
}

auto FirstUnder(Ptr<Node> node, const std::vector<Canvas::HitPlace>& places) {
    return std::ranges::find_if(places, [&](const auto& each) { return each.node->IsUnder(node); });
}

// A window, a question or the waiting screen lies over it.
bool IsCovered(Ptr<Node> node) {
    const std::vector<Canvas::HitPlace> places = Canvas::HitPlaces();
    const auto ownPlace = FirstUnder(node, places);
    const Ref<Node> front = ownPlace == places.end() ? Ref<Node>() : HitAt(ownPlace->area.Center());
    return front && !front->IsUnder(node);
}

// A button shrinks under the finger. Who presses its edge and lets go there means it, though he now hits what lies
// behind it.
bool HasShrunkAway(Ptr<Node> button, const PointerEvent& event) {
    Vector2 point;
    if (Distance(event.Position, event.PressPosition) >= EventSystem::DragThreshold()) return false;
    if (!Canvas::LocalPoint(button, event.Position, point)) return false;
    const Vector3& scale = button->LocalScale();
    if (!button->LocalRect().Contains({point.x * std::abs(scale.x), point.y * std::abs(scale.y)})) return false;
    const std::vector<Canvas::HitPlace> places = Canvas::HitPlaces();  // from back to front
    const auto ownPlace = FirstUnder(button, places);
    if (ownPlace == places.end()) return false;
    return !event.Hit ||
           std::any_of(places.begin(), ownPlace, [&](const auto& each) { return event.Hit == each.node; });
}

bool IsDragBesideWindow(const PointerEvent& event) {
    return event.Hit && event.Hit->Get<BesideWindow>() &&
           Distance(event.Position, event.PressPosition) >= EventSystem::DragThreshold();
}

// `target`: what a click goes to; none if the press didn't count, or became another node's drag.
bool IsClick(const PointerEvent& event, Ptr<Node> target) {
    return target && !IsDragBesideWindow(event) &&
           (EventSystem::FindTaker<TakesClick>(event.Hit) == target || HasShrunkAway(target, event));
}

}  // namespace

Ptr<EventSystem> EventSystem::Current() { return systems->empty() ? nullptr : Ptr<EventSystem>(systems->front()); }

void EventSystem::OnEnable() { systems->push_back(this); }

void EventSystem::OnDisable() {
    std::erase(systems.Get(), Ref<EventSystem>(this));
    for (auto& [finger, pointer] : std::exchange(pointers, {})) forgotten->push_back(std::move(pointer));
}

void EventSystem::Run() {
    forgotten->clear();
    Ref<EventSystem> system = Current();
    if (!system) return;
    PressMemory::RememberFrame();
    for (const Touch& touch : std::vector(Input::Touches())) system->Handle(touch);
    system->RunMouse();
    system->RunSelected();
}

float EventSystem::ClickSlack() { return std::clamp(Screen::Dpi() / 160 * 15, 5.0f, 30.0f); }
float EventSystem::DragThreshold() { return std::floor(ClickSlack()); }

bool EventSystem::IsPointerOverUi() const {
    return mouse.overUi ||
           std::any_of(pointers.begin(), pointers.end(), [](auto& each) { return each.second->overUi; });
}

bool EventSystem::IsPointerOverUi(int32_t finger) const {
    for (const auto& [id, pointer] : pointers)
        if (id == finger) return pointer->overUi;
    return finger == 0 && mouse.overUi;  // the mouse is finger 0, also without a press
}

void EventSystem::Select(Ptr<Node> node) {
    if (selected == node.Raw()) return;
    Ref<Node> previous = std::exchange(selected, Ref<Node>(node));
    Send<TakesSelection>(previous, [](TakesSelection& taker) { taker.OnDeselect(); });
    if (selected == node.Raw()) Send<TakesSelection>(node, [](TakesSelection& taker) { taker.OnSelect(); });
}

// ---- one finger ----

namespace {
constexpr auto fingerOf = [](const auto& entry) { return entry.first; };  // of `pointers`
}  // namespace

void EventSystem::Handle(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
        TakePointer(touch.finger);  // its end may have come while the system was off
        pointers.emplace_back(touch.finger, std::make_unique<Pointer>());
        Pointer& pointer = *pointers.back().second;
        pointer.event.Finger = touch.finger;
        pointer.event.Position = pointer.event.PressPosition = touch.position;
        Begin(pointer);
        return;
    }
    const auto found = std::ranges::find(pointers, touch.finger, fingerOf);
    if (found == pointers.end()) return;
    Pointer& pointer = *found->second;
    pointer.event.Position = touch.position;
    pointer.event.Movement = touch.movement;
    if (touch.movement != Vector2()) Move(pointer);
    const bool isCanceled = touch.phase == TouchPhase::Canceled;
    if (touch.phase != TouchPhase::Ended && !isCanceled) return;
    // It is gone if its handlers have just turned the whole system off.
    if (const std::unique_ptr<Pointer> ended = TakePointer(touch.finger)) End(*ended, isCanceled);
}

std::unique_ptr<EventSystem::Pointer> EventSystem::TakePointer(int32_t finger) {
    const auto found = std::ranges::find(pointers, finger, fingerOf);
    if (found == pointers.end()) return nullptr;
    std::unique_ptr<Pointer> taken = std::move(found->second);
    pointers.erase(found);
    return taken;
}

void EventSystem::Begin(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    event.Hit = HitAt(event.Position);
    pointer.overUi = event.Hit != nullptr;  // until it is lifted: a press belongs to the window or scene where it began
    Ref<Node> hit = event.Hit;
    event.Dragged = FindTaker<TakesDrag>(hit);
    if (PressMemory::Counts(event.Position)) {
        Select(FindTaker<TakesSelection>(hit));
        pointer.clickTarget = FindTaker<TakesClick>(hit);
        event.Pressed = FindTaker<TakesPress>(hit);
    }
    Hover(pointer, hit);
    if (event.Pressed) Send<TakesPress>(event.Pressed, [&](TakesPress& taker) { taker.OnPointerDown(&event); });
    // Who takes only clicks counts as pressed, too: a drag that it handles itself doesn't end its click.
    if (event.Pressed == nullptr) event.Pressed = pointer.clickTarget;
    if (event.Dragged) Send<TakesDrag>(event.Dragged, [&](TakesDrag& taker) { taker.OnDragPossible(&event); });
}

void EventSystem::Move(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    event.Hit = HitAt(event.Position);
    if (!event.Dragging && event.Dragged && Distance(event.Position, event.PressPosition) >= DragThreshold())
        BeginDrag(pointer);
    if (event.Dragging) Send<TakesDrag>(event.Dragged, [&](TakesDrag& taker) { taker.OnDrag(&event); });
    Hover(pointer, event.Hit);
}

void EventSystem::BeginDrag(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    if (event.Pressed == nullptr) PressLate(event);
    event.Dragging = true;
    if (event.Dragged != event.Pressed) {
        Ref<Node> pressed = std::exchange(event.Pressed, nullptr);
        pointer.clickTarget = nullptr;
        Send<TakesPress>(pressed, [&](TakesPress& taker) { taker.OnPointerUp(&event); });
    }
    Send<TakesDrag>(event.Dragged, [&](TakesDrag& taker) { taker.OnDragBegin(&event); });
}

void EventSystem::End(Pointer& pointer, bool canceled) {
    PointerEvent& event = pointer.event;
    event.Hit = canceled ? Ref<Node>() : HitAt(event.Position);
    const bool wasDragging = event.Dragging;
    if (canceled) {
        event.Dragging = true;                 // a release, but no tap
        event.Position = event.PressPosition;  // as if he had brought back what he was dragging
    }
    Send<TakesPress>(event.Pressed, [&](TakesPress& taker) { taker.OnPointerUp(&event); });
    if (!canceled && IsClick(event, pointer.clickTarget))
        Send<TakesClick>(pointer.clickTarget, [&](TakesClick& taker) { taker.OnPointerClick(&event); });
    if (!canceled && wasDragging)
        Send<TakesDrop>(FindTaker<TakesDrop>(event.Hit), [&](TakesDrop& taker) { taker.OnDrop(&event); });
    if (wasDragging) Send<TakesDrag>(event.Dragged, [&](TakesDrag& taker) { taker.OnDragEnd(&event); });
    Hover(pointer, nullptr);
}

void EventSystem::Hover(Pointer& pointer, Ptr<Node> hit) {
    Ref<Node> current = FindTaker<TakesHover>(hit);
    if (current == pointer.hovered) return;
    Ref<Node> previous = std::exchange(pointer.hovered, current);
    Send<TakesHover>(previous, [&](TakesHover& taker) { taker.OnPointerExit(&pointer.event); });
    Send<TakesHover>(current, [&](TakesHover& taker) { taker.OnPointerEnter(&pointer.event); });
}

// ---- the mouse without a press, the selected one ----

void EventSystem::RunMouse() {
    const Vector2 position = Input::PointerPosition(), wheel = Input::WheelMovement();
    // While it rests, a window may have come or gone there: whoever asks about the wheel must know.
    const bool isPressing = !Input::Touches().empty();  // also when it is just lifted
    if (position != mouse.event.Position || isPressing || wheel != Vector2()) {
        mouse.event.Position = position;
        mouse.event.Hit = isPressing ? Ref<Node>() : HitAt(position);
        mouse.overUi = mouse.event.Hit != nullptr;
        Hover(mouse, mouse.event.Hit);
    }
    if (wheel != Vector2()) {
        PointerEvent event = mouse.event;
        event.Hit = HitAt(position);
        event.Movement = wheel;
        Send<TakesScroll>(FindTaker<TakesScroll>(event.Hit),
                          [&](TakesScroll& taker) { taker.OnPointerScroll(&event); });
    }
}

void EventSystem::RunSelected() {
    if (!selected) return;
    // These keys are meant for the window in front. A selected one beneath it would take them.
    const auto isAnswer = [](const KeyPress& press) { return press.key == Key::Return || press.key == Key::Back; };
    if (std::ranges::any_of(Input::Keys(), isAnswer) && IsCovered(selected)) return Select(nullptr);
    Send<TakesSelection>(selected, [](TakesSelection& taker) { taker.OnUpdateSelected(); });
    for (const KeyPress& press : std::vector(Input::Keys()))
        if (press.key == Key::Return) Send<TakesSelection>(selected, [](TakesSelection& taker) { taker.OnSubmit(); });
}
