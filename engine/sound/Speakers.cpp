/*
 * Opens SDL's audio for the sounds: on the real device if Use() was called, else, or if that
 * fails, on the dummy driver, where they can still be read and timed. The state is one Mixer in a
 * slot. Use() has to come before OpenMixer(), which returns at once when the mixer is open.
 */
#include "engine/sound/Speakers.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {

constexpr int voices = 48;  // at the same time

struct Mixer {
    bool wanted = false, heard = false, open = false;

    bool Open(bool silently) {
        // The override also beats a driver that the environment names.
        if (silently) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, /*channels=*/2, /*chunksize=*/1024) == 0;
        if (silently) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        // Takes back a half-made start, so the silent attempt can choose its driver afresh.
        if (!open) SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return open;
    }
    ~Mixer() {
        if (!open) return;
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
};
Slot<Mixer> mixer;

}  // namespace

void Speakers::Use() { mixer->wanted = true; }

void Speakers::OpenMixer() {
    if (mixer->open) return;
    mixer->heard = mixer->wanted && mixer->Open(/*silently=*/false);
    if (mixer->wanted && !mixer->heard) Log::Warning("no sound device: {0}", SDL_GetError());
    if (!mixer->open && !mixer->Open(/*silently=*/true))
        throw std::runtime_error(std::string("no mixer: ") + SDL_GetError());
    Mix_AllocateChannels(voices);
}

bool Speakers::AreHeard() { return mixer->heard; }
