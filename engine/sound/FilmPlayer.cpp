/*
 * Plays a film by its own clock: Advance adds the time, and ReachTime takes pictures from the
 * reader until they have caught up. Play makes a new reader, so it starts from the first picture;
 * Stop drops it and hides the screen.
 */
#include "engine/sound/FilmPlayer.h"

#include "engine/anim/AnimationClip.h"
#include "engine/ui/Image.h"

void FilmPlayer::ListFields(Fields& f) {
    f("clip", Clip)("screen", Screen)("onPrepared", OnPrepared)("onFinished", OnFinished);
}

// Once reported, it isn't reported again until Stop.
void FilmPlayer::Prepare() { preparing = !prepared; }

void FilmPlayer::Play() {
    Prepare();
    playing = true;
    time = reached = 0;
    reader = Clip ? std::make_unique<FilmReader>(Clip->Bytes()) : nullptr;
    ShowScreen(reader != nullptr);
}

void FilmPlayer::Stop() {
    preparing = prepared = playing = false;
    reader.reset();
    ShowScreen(/*isSeen=*/false);
}

void FilmPlayer::ShowScreen(bool isSeen) {
    if (!Screen) return;
    Screen->SetActive(isSeen);
    if (Ptr<RawImage> picture = Screen->GetBelow<RawImage>(/*inactiveToo=*/true))
        picture->SetTexture(isSeen ? reader->Picture : nullptr);
}

bool FilmPlayer::ReachTime() {
    if (!reader) return time < UndrawnLength;
    // At 0.04 seconds a picture, a time of 0.1 takes two more and leaves reached at 0.08.
    for (; reached + reader->FrameTime <= time; reached += reader->FrameTime)
        if (!reader->Next()) return false;
    return true;
}

void FilmPlayer::Advance(double seconds) {
    if (std::exchange(preparing, false)) {
        prepared = true;
        OnPrepared.Invoke(this);
    }
    if (!playing) return;
    time += seconds;
    if (ReachTime()) return;
    // Cleared before the report, so that a listener can call Play again.
    playing = false;
    OnFinished.Invoke(this);
}
