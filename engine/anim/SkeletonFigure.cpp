/*
 * Keeps a clock for each track and tells listeners when what plays there has run its length; it
 * poses nothing. Play fills a track and Advance moves the clocks on. Both work on the same list,
 * which a listener may change in the middle of a step.
 */
#include "engine/anim/SkeletonFigure.h"

void SkeletonFigure::ListFields(Fields& f) {
    f("animations", Animations)("timeScale", TimeScale)("onComplete", OnComplete);
}

void SkeletonFigure::Play(int track, std::string name, bool loop) {
    if (track < 0) return;
    if (track >= static_cast<int>(tracks.size())) tracks.resize(track + 1);
    float length = UndrawnLength;
    for (const FigureAnimation& each : Animations)
        if (each.Name == name && each.Length > 0) length = each.Length;
    tracks[track] = {std::move(name), 0, length, loop, false};
}

const std::string& SkeletonFigure::Playing(int track) const {
    static const std::string none;
    return track >= 0 && track < static_cast<int>(tracks.size()) ? tracks[track].name : none;
}

void SkeletonFigure::Advance(double seconds) {
    for (size_t i = 0; i < tracks.size(); ++i) {  // by index: a listener may play the next one
        Track& track = tracks[i];
        if (track.ended) continue;
        track.time += seconds * TimeScale;
        if (track.time < track.length) continue;
        track.ended = !track.loop;
        // What goes beyond the end counts for the next round: 0.6 of a length of 0.5 goes on at
        // 0.1.
        if (track.loop) track.time = std::fmod(track.time, track.length);
        // The name is copied because a listener that calls Play may overwrite or move the track.
        OnComplete.Invoke(static_cast<int>(i), std::string(track.name));
    }
}
