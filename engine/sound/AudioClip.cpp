#include "engine/sound/AudioClip.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/sound/Speakers.h"

AudioClip::~AudioClip() {
    if (samples) Mix_FreeChunk(samples);
}

void AudioClip::ReadBytes(std::string_view bytes) {
    Speakers::OpenMixer();
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!file) throw std::runtime_error(std::string("no sound: ") + SDL_GetError());
    Mix_Chunk* read = Mix_LoadWAV_RW(file, 0);
    SDL_RWclose(file);
    if (!read) throw std::runtime_error(std::string("no sound: ") + SDL_GetError());
    if (samples) Mix_FreeChunk(samples);
    samples = read;
    int rate = 0, channels = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &channels);
    length = static_cast<float>(samples->alen) / (rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
}
