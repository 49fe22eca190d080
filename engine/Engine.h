#pragma once
// Starts, runs and stops the engine.

#include "engine/core/SafeAction.h"

// Events from the operating system. Losing the window's focus is no pause; only a suspended device is.
struct EngineEvents {
    SafeAction<bool> OnPause;  // true: paused, false: resumed
    SafeAction<> OnQuit;
    SafeAction<> OnLowMemory;
    SafeAction<> OnAfterRender;
    SafeAction<> OnFrame;  // before its clock moves: for servers in this program
};

struct EngineOptions {
    bool window = false;  // else frames are played without one, and can still be saved as pictures
    std::string title;
    int width = 0, height = 0;  // of the screen; 0 follows from the display
};

class Engine {
public:
    static void Start(const EngineOptions& options = {});  // throws when the window can't be opened
    static void RunFrame();
    static EngineEvents& Events();
    static void Pause(bool pause);  // the device suspends the program, or lets it go on
    static void Quit();             // the program ends after this frame
    static bool IsQuitting();
    static void Stop();  // afterwards nothing of it is left, and it can be started anew
};
