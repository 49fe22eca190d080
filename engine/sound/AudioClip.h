#pragma once
// A sound as content has it: .wav .ogg .mp3. One without a file sounds like another one, or is silence of its length.

#include "engine/assets/Asset.h"

struct Mix_Chunk;

class AudioClip : public Asset {
public:
    ~AudioClip() override;

    float Length() const { return like ? like->length : length; }  // in seconds
    Mix_Chunk* Samples() const { return like ? like->samples : samples; }

    void ReadBytes(std::string_view bytes) override;  // throws when they are no sound
    void ListFields(Fields& f) override { f("length", length)("like", like); }

private:
    Mix_Chunk* samples = nullptr;
    float length = 0.5f;
    Ref<AudioClip> like;
};
