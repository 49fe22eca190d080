#pragma once
// What advances with game time after routines and tweens: animators, clips, timelines, figures, particles.

#include "engine/object/Node.h"

class Animated : public Component {
public:
    virtual void Advance(double seconds) = 0;  // once a frame while it is on, also in the frame in which it began

    void OnEnable() override;
    void OnDisable() override;

    static void AdvanceAll();  // the engine's frame

private:
    double lastAdvance = 0;  // game time in seconds
};
