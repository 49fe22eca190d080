#pragma once
// The window of the program, and what the system around it tells: fingers, mouse, keys, its size, its end.

#include <string>

namespace Window {

// A side of 0 follows from the display. Throws when there is no video device.
void Open(const std::string& title, int width = 0, int height = 0);
bool IsOpen();
void TakeEvents();  // the engine's frame

}  // namespace Window
