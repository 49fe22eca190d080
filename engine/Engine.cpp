#include "engine/Engine.h"

#include <SDL_cpuinfo.h>
#include <atomic>

#include "engine/ContentTypes.h"
#include "engine/anim/Animated.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/data/Settings.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Window.h"
#include "engine/object/Stage.h"
#include "engine/sound/Speakers.h"
#include "engine/time/Clock.h"
#include "engine/time/Routine.h"
#include "engine/time/Timer.h"
#include "engine/time/Workers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/world/WorldRenderer.h"

namespace {

double fixedTime = 0;                // game time that the fixed steps have reached
std::atomic<bool> quitting = false;  // a signal may set it
bool paused = false;
Slot<EngineEvents> events;
constexpr int maxFixedSteps = 4;  // in one frame

// The program isn't told when the machine sleeps. We notice it afterwards and pause the game, with the clock still at
// the time before.
void NoticeSleep() {
    constexpr double shortestSleep = 1;
    const bool pauses = !paused && Clock::UncountedSleep() >= shortestSleep;
    if (pauses) Engine::Pause(true);
    Clock::CountSleep();
    if (pauses) Engine::Pause(false);
}

void RunFixedSteps() {
    // 1e-9: a sum of steps may be a trace above the time that it should be.
    for (int step = 0; step < maxFixedSteps && fixedTime + Clock::StepFrame <= Clock::GameTime() + 1e-9; ++step) {
        fixedTime += Clock::StepFrame;
        Stage::RunFixedUpdates();
        Routine::RunFixedStep();
    }
    if (fixedTime + Clock::StepFrame <= Clock::GameTime()) fixedTime = Clock::GameTime();  // a hitch is not caught up
}

}  // namespace

void Engine::Start(const EngineOptions& options) {
    // SDL checks the processor's features at the first need, without a lock. A second thread that asks meanwhile finds
    // none, and then no sound can be read in this run. So we ask before there are threads.
    SDL_HasSSE2();
    Clock::Reset();
    fixedTime = 0;
    quitting = paused = false;
    AddEngineContentTypes();
    if (options.window)
        Window::Open(options.title, options.width, options.height);
    else if (options.width > 0 && options.height > 0)
        Screen::SetSize(options.width, options.height);
    if (options.window) Speakers::Use();
}

EngineEvents& Engine::Events() { return events.Get(); }
void Engine::Quit() { quitting = true; }
bool Engine::IsQuitting() { return quitting; }

// The order of a frame. Headless frames and frames in a window are the same.
void Engine::RunFrame() {
    Events().OnFrame.InvokeGuarded("what comes before a frame");
    NoticeSleep();
    Clock::NextFrame();
    World::ForgetDrawnOnce();
    Workers::Deliver();
    Window::TakeEvents();
    Input::NextFrame();
    EventSystem::Run();
    RunFixedSteps();
    Stage::RunStartsAndUpdates();
    Timer::RunDue();
    Routine::RunWaiting();
    Tween::RunAll();
    Animated::AdvanceAll();
    Stage::RunLateUpdates();
    Canvas::UpdateAll();
    Guard("drawing a frame", [] { Frame::Show(); });
    Events().OnAfterRender.InvokeGuarded("after drawing");
    Timer::RunEndOfFrame();
    Routine::RunEndOfFrame();
    Stage::BuryDead();
}

void Engine::Pause(bool pause) {
    paused = pause;
    Events().OnPause.InvokeGuarded("pausing", pause);
    if (pause) Settings::Save();
}

void Engine::Stop() {
    quitting = true;  // also in tests: what is destroyed now may ask
    Events().OnQuit.InvokeGuarded("quitting");
    Stage::DestroyAll();
    Settings::Save();
    SlotBase::ClearAll();
}
