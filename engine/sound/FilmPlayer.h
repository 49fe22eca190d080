#pragma once
// Plays a film. It reports its steps also when nothing can be shown, as stories wait for them: a film that can't be
// shown is over after half a second.

#include "engine/anim/Animated.h"

class FilmPlayer : public Animated {
public:
    SafeAction<Ref<FilmPlayer>> OnPrepared, OnFinished;

    void Prepare();  // reported in a later frame
    void Play();
    void Stop();
    bool IsPrepared() const { return prepared; }
    bool IsPlaying() const { return playing; }

    void ListFields(Fields& f) override;
    void Advance(double seconds) override;

private:
    bool preparing = false, prepared = false, playing = false;
    double time = 0;
};
