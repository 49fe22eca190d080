#pragma once
// Plays single clips by name. The last pose stays. Without any clip, as long as nobody has drawn them, each name asked
// for plays for half a second.

#include "engine/anim/Animated.h"
#include "engine/anim/AnimationClip.h"

class ClipPlayer : public Animated {
public:
    Ref<AnimationClip> DefaultClip;
    std::vector<Ref<AnimationClip>> Clips;
    bool PlayAutomatically = true;  // the default clip, whenever its object begins to take part
    float Speed = 1;                // below 0 it plays backwards, from the end

    Ptr<AnimationClip> GetClip(std::string_view name) const;  // empty: the default one
    bool Play(std::string_view name = {});                    // from its beginning; false when there is no such clip
    void Stop();
    bool IsPlaying() const { return playing; }
    bool IsPlaying(std::string_view name) const { return playing && name == playedName; }
    // Of the clip played last.
    float Length() const { return clip ? clip->Length : UndrawnLength; }
    float Time() const { return static_cast<float>(time / Length()); }  // as a share of its length

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;
    void Advance(double seconds) override;

private:
    Ref<AnimationClip> clip;
    std::string playedName;  // of the clip; without any, whatever was asked for
    ClipPose pose;
    double time = 0;  // in seconds
    bool playing = false;
};
