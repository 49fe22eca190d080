#include "engine/sound/FilmPlayer.h"

#include "engine/anim/AnimationClip.h"

void FilmPlayer::ListFields(Fields& f) { f("onPrepared", OnPrepared)("onFinished", OnFinished); }

void FilmPlayer::Prepare() { preparing = !prepared; }

void FilmPlayer::Play() {
    Prepare();
    playing = true;
    time = 0;
}

void FilmPlayer::Stop() { preparing = prepared = playing = false; }

void FilmPlayer::Advance(double seconds) {
    if (std::exchange(preparing, false)) {
        prepared = true;
        OnPrepared.Invoke(this);
    }
    if (!playing) return;
    time += seconds;
    if (time < UndrawnLength) return;
    playing = false;
    OnFinished.Invoke(this);
}
