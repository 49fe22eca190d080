#include "engine/sound/Speakers.h"

#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {

constexpr int voices = 48;  // at the same time

struct Mixer {
    bool wanted = false, heard = false, open = false;

    bool Open(const char* driver) {
        if (SDL_AudioInit(driver) != 0) return false;
        open = Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
        if (!open) SDL_AudioQuit();
        return open;
    }
    ~Mixer() {
        if (!open) return;
        Mix_CloseAudio();
        SDL_AudioQuit();
    }
};
Slot<Mixer> mixer;

}  // namespace

void Speakers::Use() { mixer->wanted = true; }

void Speakers::OpenMixer() {
    if (mixer->open) return;
    mixer->heard = mixer->wanted && mixer->Open(nullptr);
    if (mixer->wanted && !mixer->heard) Log::Warning("no sound device: {0}", SDL_GetError());
    if (!mixer->open && !mixer->Open("dummy")) throw std::runtime_error(std::string("no mixer: ") + SDL_GetError());
    Mix_AllocateChannels(voices);
}

bool Speakers::AreUsed() { return mixer->heard; }
