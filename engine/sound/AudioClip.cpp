/*
 * Turns the bytes of a sound file into a length, known at once, and samples for the mixer.
 * ReadBytes first tries them as a WAV: then decoding is left to an Ahead, and a worker is asked
 * for it where sounds are heard. Other formats are decoded on the spot, as their length comes from
 * the decoded size. Readers go through the clip in like, if there is one, and not through their
 * own samples.
 */
#include "engine/sound/AudioClip.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/sound/Speakers.h"
#include "engine/time/Ahead.h"

namespace {

SDL_RWops* OpenSound(std::string_view bytes) {
    if (bytes.empty()) throw std::runtime_error("no sound: the file is empty");  // SDL would open nothing
    return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
}

std::shared_ptr<Mix_Chunk> ReadSamples(std::string_view bytes) {
    SDL_RWops* file = OpenSound(bytes);
    Mix_Chunk* samples = Mix_LoadWAV_RW(file, /*freesrc=*/0);
    SDL_RWclose(file);  // the mixer itself wouldn't close what is no sound
    if (!samples) throw std::runtime_error(std::string("no sound: ") + SDL_GetError());
    return {samples, Mix_FreeChunk};
}

// 88200 bytes of 16-bit stereo at 22050 Hz are 88200 / (22050 * 2 * 2) = 1 second.
float SecondsOf(uint32_t size, int rate, int channels, SDL_AudioFormat format) {
    return static_cast<float>(size) / static_cast<float>(rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
}

}  // namespace

void AudioClip::ReadBytes(std::string_view bytes) {
    // Samples are converted to the format of the open mixer, so it has to be open before any are
    // read.
    Speakers::OpenMixer();
    SDL_AudioSpec recorded;
    Uint8* data = nullptr;
    Uint32 size = 0;
    // Its length is known without the samples.
    if (SDL_LoadWAV_RW(OpenSound(bytes), /*freesrc=*/1, &recorded, &data, &size)) {
        SDL_FreeWAV(data);
        length = SecondsOf(size, recorded.freq, recorded.channels, recorded.format);
        // The call keeps a copy of the bytes, because it may run after the caller's view has
        // ended.
        samples = std::make_shared<Ahead<Chunk>>("reading the sound " + Name(),
                                                 [bytes = std::string(bytes)] { return ReadSamples(bytes); });
        if (Speakers::AreHeard()) AheadOfUse::MakeSoon(samples);
        return;
    }
    const Chunk read = ReadSamples(bytes);
    samples = std::make_shared<Ahead<Chunk>>("", [read] { return read; });
    int rate = 0, channels = 0;
    Uint16 format = 0;
    // The samples have been converted by now, so the mixer's format gives their length, not the
    // file's.
    Mix_QuerySpec(&rate, &format, &channels);
    length = SecondsOf(samples->Get()->alen, rate, channels, format);
}

Mix_Chunk* AudioClip::Samples() const {
    const auto& from = like ? like->samples : samples;
    return from ? from->Get().get() : nullptr;
}

bool AudioClip::HasSamples() const {
    const auto& from = like ? like->samples : samples;
    return !from || from->IsMade();
}
