#pragma once
// A sound as content has it: .wav .ogg .mp3. One without a file is silence of its length.

#include "engine/assets/Asset.h"

struct Mix_Chunk;

class AudioClip : public Asset {
public:
    ~AudioClip() override;

    float Length() const { return length; }  // in seconds
    Mix_Chunk* Samples() const { return samples; }

    void ReadBytes(std::string_view bytes) override;  // throws when they are no sound
    void ListFields(Fields& f) override { f("length", length); }

private:
    Mix_Chunk* samples = nullptr;
    float length = 0.5f;
};
