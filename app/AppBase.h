#pragma once
// Turns the engine's events into hooks of an application's root object. Game-independent: KelGame derives from it.

#include "engine/object/Component.h"

class AppBase : public Component {
public:
    static int& TargetFrameRate();  // frames per second that the program aims at
    static int FPS();               // frames in the last full second; 0 during the first

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnFixedUpdate() override;

protected:
    virtual void OnInitInstance();
    virtual void OnFrame(float delta) {}
    virtual void OnLateFrame(float delta) {}
    virtual void OnFixedFrame(float delta) {}
    virtual void OnApplicationQuit() {}
    virtual void OnApplicationPause(bool pause) {}
    virtual void OnRenderObject() {}
    virtual void OnLowMemory() {}

private:
    float mCountedTime = 0;  // since FPS has last changed
    int mCountedFrames = 0;
};
