/*
 * Moves one clip's time along by the frame, writes its pose to the node and sends the texts passed
 * on the way. Play picks the clip and sets the time, Advance carries it on until an end is
 * reached, and disabling stops it.
 */
#include "engine/anim/ClipPlayer.h"

void ClipPlayer::ListFields(Fields& f) {
    f("defaultClip", DefaultClip)("clips", Clips)("playAutomatically", PlayAutomatically)("speed", Speed);
}

void ClipPlayer::OnEnable() {
    Animated::OnEnable();
    if (PlayAutomatically && DefaultClip) Play();
}

void ClipPlayer::OnDisable() {
    Animated::OnDisable();
    playing = false;
}

Ptr<AnimationClip> ClipPlayer::GetClip(std::string_view name) const {
    if (name.empty() || (DefaultClip && DefaultClip->Name() == name)) return DefaultClip;
    for (const Ref<AnimationClip>& each : Clips)
        if (each && each->Name() == name) return each;
    return nullptr;
}

bool ClipPlayer::Play(std::string_view name) {
    Ref<AnimationClip> found = GetClip(name);
    // With neither a default nor a list any name is accepted and runs for UndrawnLength; otherwise
    // an unknown one leaves what is playing untouched.
    bool isDrawn = DefaultClip || !Clips.empty();
    if (isDrawn && !found) return false;
    clip = found;
    playedName = found ? found->Name() : name;
    time = Speed < 0 ? Length() : 0;
    playing = true;
    return true;
}

void ClipPlayer::Stop() { playing = false; }

void ClipPlayer::Advance(double seconds) {
    if (!playing) return;
    double from = time;
    time += seconds * Speed;
    const bool isLooping = clip && clip->Loop;
    if (!isLooping && (Speed < 0 ? time <= 0 : time >= Length())) {
        time = Speed < 0 ? 0 : Length();
        // Cleared before the listeners are called, so a Play from one of them stays in force.
        playing = false;
    }
    double to = time;
    Ref<AnimationClip> playedClip = clip;  // a listener may play another one
    pose.Show(GetNode(), playedClip, to);
    ClipPose::SendTexts(GetNode(), playedClip, from, to);
}
