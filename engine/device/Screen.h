#pragma once
// The screen that the game is shown on: its window, or the same without one. Pixels count from the bottom left.

#include "engine/math/Vector.h"

namespace Screen {

int Width();
int Height();
inline Vector2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
inline float Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
float Dpi();

// By the window, and by tests that need another shape.
void SetSize(int width, int height);
void SetDpi(float dpi);

}  // namespace Screen
