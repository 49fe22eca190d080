#pragma once
// A figure with bones, as far as code asks for it: what plays on its tracks, how fast, and when it ends.
// No template has one yet.

#include "engine/anim/Animated.h"
#include "engine/anim/AnimationClip.h"

struct FigureAnimation {
    std::string Name;
    float Length = UndrawnLength;
    void ListFields(Fields& f) { f("name", Name)("length", Length); }
};

class SkeletonFigure : public Animated {
public:
    std::vector<FigureAnimation> Animations;  // drawn ones; any other lasts half a second
    float TimeScale = 1;
    SafeAction<int, std::string> OnComplete;  // track and name; a looping one calls it after each round

    void Play(int track, std::string name, bool loop);
    const std::string& Playing(int track) const;  // empty: nothing

    void ListFields(Fields& f) override;
    void Advance(double seconds) override;

private:
    struct Track {
        std::string name;
        double time = 0;
        float length = 0;
        bool loop = false, ended = true;
    };
    std::vector<Track> tracks;
};
