/*
 * Queues what the window or a test feeds in and turns it, once a frame in NextFrame, into the
 * touches, keys and wheel movement that readers see until the next frame. An event that would hide
 * a phase of its finger goes back into the queue. The composition skips the queue and changes at
 * once.
 */
#include "engine/device/Input.h"

#include <algorithm>

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {

struct Event {
    enum class Kind { Down, Move, Up, Cancel } kind;
    int32_t finger;
    Vector2 position;
    double time = 0;  // of a press
};

struct State {
    std::vector<Event> waitingEvents;
    std::vector<KeyPress> waitingKeys, keys;
    std::vector<Touch> touches;
    std::string composition;
    Vector2 waitingWheel, wheel, pointer;
    bool hasActed = false;
};
Slot<State> state;

Touch* Find(int32_t finger) {
    for (Touch& touch : state->touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

// These three return false when the event must wait for the next frame.
bool ApplyDown(const Event& event) {
    // A released touch stays in the list until the next NextFrame erases it. A second entry for
    // the same finger would be hidden from Find by the old one, so the new press waits.
    if (const Touch* touch = Find(event.finger))
        return !IsOver(*touch);  // a repeated press is ignored; one right after a release waits
    state->touches.push_back({event.finger, TouchPhase::Began, event.position, {}, event.time});
    state->pointer = event.position;
    return true;
}

bool ApplyMoveOrUp(const Event& event) {
    Touch* touch = Find(event.finger);
    // Even in a long frame, a finger is seen where it began and where it ended.
    if (touch && (touch->phase == TouchPhase::Began || IsOver(*touch))) return false;
    state->pointer = event.position;
    // Without a touch, this is a mouse that moves unpressed, or a release whose press was
    // cancelled: it moves the pointer and nothing else.
    if (!touch) return true;
    // Moves within one frame add up: from 10 to 14 and then to 20 gives a movement of 10.
    touch->movement += event.position - touch->position;
    touch->position = event.position;
    if (event.kind == Event::Kind::Up)
        touch->phase = TouchPhase::Ended;
    else if (touch->phase == TouchPhase::Stationary)
        touch->phase = TouchPhase::Moved;
    return true;
}

bool Apply(const Event& event) {
    switch (event.kind) {
        case Event::Kind::Down: return ApplyDown(event);
        case Event::Kind::Move:
        case Event::Kind::Up: return ApplyMoveOrUp(event);
        case Event::Kind::Cancel: break;
    }
    for (Touch& touch : state->touches) touch.phase = TouchPhase::Canceled;
    return true;
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return state->touches; }
const std::vector<KeyPress>& Input::Keys() { return state->keys; }
const std::string& Input::Composition() { return state->composition; }
// Once taken, the keys are gone for IsBackPressed as well, but HasActed keeps its answer.
std::vector<KeyPress> Input::TakeKeys() { return std::exchange(state->keys, {}); }
Vector2 Input::WheelMovement() { return state->wheel; }
Vector2 Input::PointerPosition() { return state->pointer; }
bool Input::HasActed() { return state->hasActed; }

bool Input::IsBackPressed() {
    return std::any_of(state->keys.begin(), state->keys.end(),
                       [](const KeyPress& press) { return press.key == Key::Back; });
}

// The time is fixed here, so a press that has to wait a frame still keeps its true moment.
void Input::FingerDown(Vector2 position, int32_t finger, double secondsAgo) {
    state->waitingEvents.push_back({Event::Kind::Down, finger, position, Clock::RealTime() - secondsAgo});
}
void Input::FingerMove(Vector2 position, int32_t finger) {
    state->waitingEvents.push_back({Event::Kind::Move, finger, position});
}
void Input::FingerUp(Vector2 position, int32_t finger) {
    state->waitingEvents.push_back({Event::Kind::Up, finger, position});
}
void Input::CancelFingers() { state->waitingEvents.push_back({Event::Kind::Cancel, 0, {}}); }
void Input::Wheel(Vector2 movement) { state->waitingWheel += movement; }
void Input::Press(KeyPress key) {
    if (state->composition.empty()) state->waitingKeys.push_back(std::move(key));
}
void Input::Type(const std::string& text) { state->waitingKeys.push_back({Key::None, text}); }
void Input::Compose(const std::string& text) { state->composition = text; }

void Input::NextFrame() {
    // Touches that are over have been visible for one frame. They must go before the events are
    // applied, or a new press of the same finger would wait again.
    std::erase_if(state->touches, IsOver);
    for (Touch& touch : state->touches) {
        touch.phase = TouchPhase::Stationary;
        touch.movement = {};
    }
    std::vector<Event> later;
    std::vector<int32_t> waitingFingers;  // what follows an event that waits, waits too
    // Down, up and down of one finger in a single frame take three: the first shows Began, the
    // second Ended, the third Began again.
    for (const Event& event : std::exchange(state->waitingEvents, {})) {
        // The lists are cleared before Apply is asked. Otherwise a waiting finger 0 would hold
        // back the cancellation too, as that carries the number 0.
        if (event.kind == Event::Kind::Cancel) {  // also what hasn't begun yet
            waitingFingers.clear();
            later.clear();
        }
        if (std::ranges::count(waitingFingers, event.finger) || !Apply(event)) {
            waitingFingers.push_back(event.finger);
            later.push_back(event);
        }
    }
    state->waitingEvents = std::move(later);
    state->keys = std::exchange(state->waitingKeys, {});
    state->wheel = std::exchange(state->waitingWheel, {});
    // Moving and cancelled touches don't count, nor does a press that still waits.
    state->hasActed = !state->keys.empty() || std::ranges::any_of(state->touches, [](const Touch& touch) {
        return touch.phase == TouchPhase::Began || touch.phase == TouchPhase::Ended;
    });
}
