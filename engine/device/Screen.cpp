#include "engine/device/Screen.h"

#include "engine/core/Slot.h"

namespace {
struct State {
    int width = 720, height = 1280;
    float dpi = 160;
};
Slot<State> state;
}  // namespace

int Screen::Width() { return state->width; }
int Screen::Height() { return state->height; }
float Screen::Dpi() { return state->dpi; }

void Screen::SetSize(int width, int height) {
    state->width = std::max(width, 1);
    state->height = std::max(height, 1);
}

void Screen::SetDpi(float dpi) { state->dpi = dpi; }
