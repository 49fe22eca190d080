/*
 * Runs each sound by a clock of its own, with a channel of the mixer while it can get one. Play,
 * Pause, Resume and Stop set the state and the channel together; Advance moves the time, wraps or
 * ends it and tunes the channel anew. The table voiceOwners is shared by the sources: a channel is
 * a source's own only while its entry there points back to it. The listeners and the named
 * volumes, which HeardVolume combines, are kept here too.
 */
#include "engine/sound/AudioSource.h"

#include <SDL_mixer.h>

#include "engine/core/Slot.h"
#include "engine/sound/Speakers.h"

namespace {
// In the order of enabling. When the first one is disabled, the next takes its place.
Slot<std::vector<AudioListener*>> listeners;
Slot<std::vector<AudioSource*>> voiceOwners;  // by channel
}  // namespace

// ---- listener and mixer ----

Ptr<AudioListener> AudioListener::Current() { return listeners->empty() ? nullptr : listeners->front(); }
void AudioListener::OnEnable() { listeners->push_back(this); }
void AudioListener::OnDisable() { std::erase(*listeners, this); }

float AudioMixer::Decibels(std::string_view name) const {
    for (const Volume& each : volumes)
        if (each.name == name) return each.decibels;
    return 0;
}

void AudioMixer::SetDecibels(std::string_view name, float decibels) {
    // Changes the first entry of that name, the same one that Decibels() finds, so a name isn't
    // added twice here.
    for (Volume& each : volumes)
        if (each.name == name) {
            each.decibels = decibels;
            return;
        }
    volumes.push_back({std::string(name), decibels});
}

// ---- source ----

void AudioSource::ListFields(Fields& f) {
    f("clip", Clip)("mixer", Mixer)("group", Group)("volume", Volume)("pitch", Pitch)("priority", Priority);
    f("spatialBlend", SpatialBlend)("nearDistance", NearDistance)("farDistance", FarDistance)("loop", Loop);
    f("mute", Mute)("playOnAwake", PlayOnAwake);
}

void AudioSource::OnEnable() {
    Animated::OnEnable();
    if (PlayOnAwake && Clip) Play();
}

void AudioSource::OnDisable() {
    Animated::OnDisable();
    Stop();
}

void AudioSource::Play() {
    // Comes first, while voice still names the old channel. Otherwise the earlier sound would go
    // on with nobody to stop it.
    EndVoice();
    time = 0;
    paused = false;
    playing = Clip && IsOn();
    if (playing) StartVoice();
}

void AudioSource::Pause() {
    // A source that isn't playing can't become paused.
    paused = playing;
    if (HasVoice()) Mix_Pause(voice);
}

void AudioSource::Resume() {
    paused = false;
    if (HasVoice()) Mix_Resume(voice);
}

void AudioSource::Stop() {
    playing = paused = false;
    time = 0;
    EndVoice();
}

void AudioSource::Advance(double seconds) {
    if (!IsPlaying()) return;
    if (!Clip) return Stop();
    // The samples weren't ready at the last try, so it asks again each frame until they are.
    if (isAwaited) StartVoice();
    time += seconds * std::abs(Pitch);
    if (time >= Clip->Length() - 1e-6) {  // the clock counts microseconds
        if (!Loop) return Stop();
        // Keeps what went past the end: 2.5 seconds into a loop of 2 go on at 0.5. A length of 0
        // would make fmod return no number.
        time = Clip->Length() > 0 ? std::fmod(time, Clip->Length()) : 0;
    }
    TuneVoice();
}

float AudioSource::HeardVolume() const {
    if (Mute) return 0;
    float volume = Volume;
    // -20 decibels make a tenth of the volume, 20 ten times as much, which the clamp at the end
    // cuts to 1.
    if (Mixer) volume *= std::pow(10.0f, Mixer->Decibels(Group) / 20);
    if (Ptr<AudioListener> listener = AudioListener::Current(); listener && SpatialBlend > 0) {
        float distance = Distance(listener->GetNode()->Position(), GetNode()->Position());
        // With a NearDistance of 1, a distance of 4 gives 0.25, and a SpatialBlend of 0.5 softens
        // that to 0.625. The max keeps it at 1 within NearDistance.
        float nearness = distance >= FarDistance ? 0 : NearDistance / std::max(distance, NearDistance);
        volume *= Lerp(1.0f, nearness, SpatialBlend);
    }
    return std::clamp(volume, 0.0f, 1.0f);
}

// ---- what is heard of it ----

void AudioSource::StartVoice() {
    if (!Speakers::AreHeard()) return;
    // Asked before Samples(), which would hold up the frame until they are made. Silence counts as
    // ready, but has no samples and so takes no channel.
    isAwaited = !Clip->HasSamples();
    if (isAwaited || !Clip->Samples()) return;
    voice = Mix_PlayChannel(/*channel=*/-1, Clip->Samples(), /*loops=*/Loop ? -1 : 0);  // on any free one
    if (voice < 0) return;  // too many at once: this one runs unheard
    if (voice >= static_cast<int>(voiceOwners->size())) voiceOwners->resize(voice + 1);
    (*voiceOwners)[voice] = this;
    // A channel keeps the volume of its last sound, so it is set before the next frame.
    TuneVoice();
}

// Else the channel may have run out, and another sound has it.
bool AudioSource::HasVoice() const { return voice >= 0 && (*voiceOwners)[voice] == this; }

void AudioSource::EndVoice() {
    // Otherwise Advance could start a voice later for a sound that no longer waits.
    isAwaited = false;
    if (HasVoice()) {
        Mix_HaltChannel(voice);
        (*voiceOwners)[voice] = nullptr;
    }
    voice = -1;
}

void AudioSource::TuneVoice() {
    if (!HasVoice()) return;
    Mix_Volume(voice, static_cast<int>(HeardVolume() * MIX_MAX_VOLUME));
    Ptr<AudioListener> listener = AudioListener::Current();
    if (!listener || SpatialBlend <= 0) return;
    // Turned into the listener's own axes, so that x is sideways for it, wherever it looks.
    Vector3 fromListener =
        listener->GetNode()->Rotation().Inverse() * (GetNode()->Position() - listener->GetNode()->Position());
    float pan = fromListener.Normalized().x * SpatialBlend;  // -1 left, 1 right
    // Only the far side gets quieter: a pan of 0.5 gives 127 on the left and 255 on the right.
    Mix_SetPanning(voice, static_cast<Uint8>(255 * std::min(1.0f, 1 - pan)),
                   static_cast<Uint8>(255 * std::min(1.0f, 1 + pan)));
}
