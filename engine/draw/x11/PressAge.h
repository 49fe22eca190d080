#pragma once
// SDL dates a press when the program reads it, which a long frame delays. X11 knows when it happened.
//
// X11's names clash with the engine's (Window, Font, None): so this folder includes none of its headers.

#include <SDL_events.h>

#include <optional>

// What follows `message`, if that announces a press: how many seconds ago it happened.
std::optional<double> SecondsSincePress(const SDL_Event& message);
