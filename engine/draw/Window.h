#pragma once
// The window of the program, and the system's events for it: fingers, mouse, keys, its size, its end.

#include <string>

#include "engine/math/Vector.h"

namespace Window {

// A side of 0 follows from the display. Throws when there is no video device.
void Open(const std::string& title, int width = 0, int height = 0);
bool IsOpen();
bool IsHidden();                      // minimized, for example: nothing needs to be drawn
void SetSize(int width, int height);  // in pixels; without a window, of the screen alone
void TakeEvents();                    // the engine's frame
// In a window of its own, until he closes that. Works before the engine starts, and does nothing without a display.
void Tell(const std::string& title, const std::string& text);

// While a field is typed into, the system may offer characters to choose from, beside the caret.
void SetTyping(bool typing);
void PlaceCaret(const Rect& pixels);

}  // namespace Window
