/*
 * Passes the engine's callbacks on to virtual hooks and counts frames on the way. Waking registers
 * for the engine's events before it calls OnInitInstance, so a derived class finds them connected
 * there.
 */
#include "app/AppBase.h"

#include "engine/Engine.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"
#include "engine/time/Clock.h"

namespace {
Slot<int> framesPerSecond;
struct WantedRate {
    int frames = 40;
};
Slot<WantedRate> targetFrameRate;
}  // namespace

int& AppBase::TargetFrameRate() { return targetFrameRate->frames; }

int AppBase::FPS() { return framesPerSecond.Get(); }

void AppBase::OnWake() {
    EngineEvents& events = Engine::Events();
    events.OnPause.AddListener({this, &AppBase::OnApplicationPause});
    events.OnQuit.AddListener({this, &AppBase::OnApplicationQuit});
    events.OnAfterRender.AddListener({this, &AppBase::OnRenderObject});
    events.OnLowMemory.AddListener({this, &AppBase::OnLowMemory});
    OnInitInstance();
}

void AppBase::OnUpdate() {
    float delta = static_cast<float>(Clock::FrameTime());
    OnFrame(delta);
    mCountedTime += delta;
    ++mCountedFrames;
    // Four frames of 0.3 seconds add up to 1.2, so FPS becomes 4; the 0.2 beyond the second is
    // dropped, not carried over.
    if (mCountedTime < 1) return;
    framesPerSecond.Get() = mCountedFrames;
    mCountedTime = 0;
    mCountedFrames = 0;
}

void AppBase::OnLateUpdate() { OnLateFrame(static_cast<float>(Clock::FrameTime())); }
void AppBase::OnFixedUpdate() { OnFixedFrame(static_cast<float>(Clock::StepFrame)); }

// An override has to call this one too if the node is to be kept.
void AppBase::OnInitInstance() { Stage::Keep(GetNode()); }
