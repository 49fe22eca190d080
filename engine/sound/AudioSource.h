#pragma once
// The source of a sound. A clip ends by the clock, whether it is heard or not, even if it is muted.

#include "engine/anim/Animated.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

// The place from which sounds are heard, mostly a camera. Only the first enabled one counts.
class AudioListener : public Component {
public:
    static Ptr<AudioListener> Current();
    void OnEnable() override;
    void OnDisable() override;
};

class AudioSource : public Animated {
public:
    Ref<AudioClip> Clip;
    Ref<AudioMixer> Mixer;  // heard through its volume of the name Group
    std::string Group;
    float Volume = 1, Pitch = 1;                // the pitch only makes it end sooner or later
    int32_t Priority = 128;                     // 0 is the most important. Without effect: the first ones are heard
    float SpatialBlend = 0;                     // 0: the same everywhere; 1: by its place
    float NearDistance = 1, FarDistance = 500;  // full volume up to the one, none beyond the other
    bool Loop = false, Mute = false;
    bool PlayOnAwake = true;  // each time it is enabled, not only the first

    void Play();  // from the beginning
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const { return playing && !paused; }  // false when it is paused or has run out
    double Time() const { return time; }                   // in seconds of the clip
    float HeardVolume() const;                             // after all that lowers it, 0 to 1

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void Advance(double seconds) override;

private:
    bool HasVoice() const;
    void StartVoice();
    void EndVoice();
    void TuneVoice();

    double time = 0;
    int voice = -1;          // the mixer's channel
    bool isAwaited = false;  // the samples aren't there yet
    bool playing = false, paused = false;
};
