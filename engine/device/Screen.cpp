/*
 * Keeps the size and density of the screen, with a phone's upright shape until somebody sets
 * another.
 */
#include "engine/device/Screen.h"

#include "engine/core/Slot.h"

namespace {
struct ScreenState {
    int width = 720, height = 1280;
    float dpi = 160;
};
Slot<ScreenState> screen;
}  // namespace

int Screen::Width() { return screen->width; }
int Screen::Height() { return screen->height; }
float Screen::Dpi() { return screen->dpi; }

void Screen::SetSize(int width, int height) {
    // At least 1, so that Aspect never divides by zero.
    screen->width = std::max(width, 1);
    screen->height = std::max(height, 1);
}

void Screen::SetDpi(float dpi) { screen->dpi = dpi; }
