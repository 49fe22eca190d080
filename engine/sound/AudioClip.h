#pragma once
// A sound as content has it: .wav .ogg .mp3. One without a file sounds like another one, or is silence of its length.

#include "engine/assets/Asset.h"

template <class T>
class Ahead;
struct Mix_Chunk;

class AudioClip : public Asset {
public:
    float Length() const { return like ? like->length : length; }  // in seconds
    // As the mixer plays them; none for silence. A worker makes them where sounds are heard.
    Mix_Chunk* Samples() const;
    bool HasSamples() const;  // false: Samples() would wait for them

    void ReadBytes(std::string_view bytes) override;  // throws when they are no sound
    void ListFields(Fields& f) override { f("length", length)("like", like); }

private:
    using Chunk = std::shared_ptr<Mix_Chunk>;
    std::shared_ptr<Ahead<Chunk>> samples;
    float length = 0.5f;
    Ref<AudioClip> like;
};
