#pragma once
// Touches, mouse and keys of the current frame. Positions are pixels from the bottom left. The window feeds it, and so
// do tests.

#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/math/Vector.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int32_t finger = 0;  // the mouse is finger 0
    TouchPhase phase = TouchPhase::Began;
    Vector2 position, movement;
    double pressTime = 0;  // in real time: a long frame reads it late
};

enum class Key {
    None,
    Back,
    Return,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    A,
    C,
    V,
    X,
    Z,
    Other
};

struct KeyPress {
    Key key = Key::None;
    std::string text;  // typed characters; keys themselves carry none, except Return and Tab
    bool shift = false, control = false, alt = false;
};

namespace Input {

// ---- facts of this frame ----
const std::vector<Touch>& Touches();
const std::vector<KeyPress>& Keys();
bool IsBackPressed();  // Escape is a phone's back key
bool HasActed();       // he has pressed or let go of something, or typed
Vector2 WheelMovement();
Vector2 PointerPosition();  // of the mouse or the last touch
// For the field that has the focus: nobody else sees the keys of this frame.
std::vector<KeyPress> TakeKeys();
// Characters that are still being composed, as in Chinese and Japanese.
const std::string& Composition();

// ---- feeding. A finger that goes down and up between two frames is held: it is up a frame later ----
void FingerDown(Vector2 position, int32_t finger = 0, double secondsAgo = 0);
void FingerMove(Vector2 position, int32_t finger = 0);  // of the mouse, also without a press
void FingerUp(Vector2 position, int32_t finger = 0);
void CancelFingers();  // the window lost its focus
void Wheel(Vector2 movement);
void Press(KeyPress key);
void Type(const std::string& text);
void Compose(const std::string& text);  // until it is empty again, keys only go to the composition

void NextFrame();  // the engine's frame

}  // namespace Input
