#pragma once
// Plays a film in the raw image of its screen, a node below its own that is visible from Play to Stop. It reports
// its steps even without a film, as stories wait for them: it then ends after half a second.

#include "engine/anim/Animated.h"
#include "engine/sound/Film.h"

class FilmPlayer : public Animated {
public:
    Ref<Film> Clip;
    Ref<Node> Screen;
    SafeAction<Ref<FilmPlayer>> OnPrepared, OnFinished;

    void Prepare();  // reported in a later frame
    void Play();
    void Stop();
    bool IsPlaying() const { return playing; }

    void ListFields(Fields& f) override;
    void Advance(double seconds) override;

private:
    void ShowScreen(bool isSeen);
    bool ReachTime();  // false: the film was over before

    std::unique_ptr<FilmReader> reader;
    bool preparing = false, prepared = false, playing = false;
    double time = 0, reached = 0;
};
