#pragma once
// A drawn scene of many things at once: clips, sounds and cues of code, each at its time.

#include "engine/anim/Animated.h"
#include "engine/anim/AnimationClip.h"
#include "engine/sound/AudioClip.h"

class TimelinePlayer;

// A part of a timeline that is carried out by code.
class TimelineCue : public Asset {
public:
    virtual void OnBegin(Ptr<TimelinePlayer> player) = 0;  // it may put another timeline on the player
};

struct TimelinePart {
    float Start = 0, Length = 0;
    Ref<AnimationClip> Clip;
    Ref<AudioClip> Sound;
    Ref<TimelineCue> Cue;
    void ListFields(Fields& f) { f("start", Start)("length", Length)("clip", Clip)("sound", Sound)("cue", Cue); }
};

struct TimelineTrack {
    std::string Path;  // from the player's node to the one that its clips and sounds play on; empty: the player's
    bool Muted = false;
    std::vector<TimelinePart> Parts;
    bool IsAudio() const;
    void ListFields(Fields& f) { f("path", Path)("muted", Muted)("parts", Parts); }
};

class Timeline : public Asset {
public:
    float Length = UndrawnLength;
    bool Loop = false;
    std::vector<TimelineTrack> Tracks;
    void ListFields(Fields& f) override { f("length", Length)("loop", Loop)("tracks", Tracks); }
};

class TimelinePlayer : public Animated {
public:
    bool PlayAutomatically = true;
    SafeAction<> OnFinished;  // it has reached its end, once a play

    Ptr<Timeline> Current() const { return timeline; }
    void SetTimeline(Ptr<Timeline> newTimeline);  // from its beginning; it keeps playing if it was
    double Time() const { return time; }
    void SetTime(double seconds);
    void Play();  // goes on where it stands; from the beginning when it had ended
    void Pause() { playing = false; }
    void Resume() { playing = true; }
    void Stop();  // back to the beginning
    bool IsPlaying() const { return playing; }

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void Advance(double seconds) override;

private:
    void Show(double from, double to);
    void ShowTrack(const TimelineTrack& track, size_t index, double from, double to);
    void Begin(const TimelineTrack& track, const TimelinePart& part, Ptr<Node> node);
    void PoseClip(const TimelinePart& part, size_t trackIndex, Ptr<Node> node, double time);

    Ref<Timeline> timeline;
    std::vector<ClipPose> poses;  // a track's
    double time = 0;
    bool playing = false;
    uint32_t changeCount = 0;  // of what makes a running step obsolete: another timeline or time
};
