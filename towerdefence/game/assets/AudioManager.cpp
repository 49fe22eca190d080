/*
 * Plays sounds by their id through objects that are kept and used again: a request takes one of
 * that id that isn't playing, or clones the row's template under a single kept root. That root is
 * also the sign that set-up succeeded, so playing yields null before Init and after Destory.
 * Volumes go to the mixer in decibels and to the settings as whole numbers, from which a later
 * Init restores them.
 */
#include "towerdefence/game/assets/AudioManager.h"

#include "engine/data/Settings.h"
#include "engine/math/Round.h"
#include "engine/object/Stage.h"
#include "engine/sound/AudioMixer.h"
#include "towerdefence/game/assets/ABLoader.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {
namespace {
constexpr int32_t asRecorded = 80;  // the volume that means 0 decibels
Slot<AudioManager> audioManager;
}  // namespace

AudioManager& AudioManager::GetInstance() { return *audioManager; }

// Without the mixer it returns before the root is made and without calling back, so a later call
// can try again.
void AudioManager::Init(Callback<> call) {
    if (mRoot) return;
    mMixer = ABLoader::LoadAsset<AudioMixer>("audio_mixer/main_mixer.jpg");
    if (!mMixer) return;
    mRoot = Node::Create("SoundManager");
    Stage::Keep(mRoot);
    mRoot->Add<AudioListener>();

    // Read before it is set, as it tells the first run from later ones. On the first run the
    // mixer's own levels are taken over: -20 decibels become 60 and are stored.
    const bool wereKept = Settings::GetInt("InitAudioVolume") != 0;
    Settings::SetInt("InitAudioVolume", 1);
    // A stored volume that is missing means off, but for sound3d as recorded.
    for (const auto& [name, ifMissing] : {std::pair("background", 0), {"ui", 0}, {"sound3d", asRecorded}})
        SetVolume(name, wereKept ? static_cast<float>(Settings::GetInt(name, ifMissing))
                                 : mMixer->Decibels(name) + asRecorded);
    call();
}

void AudioManager::Destory() {
    mSounds.clear();
    mMixer = nullptr;
    Destroy(std::exchange(mRoot, nullptr));
}

void AudioManager::SetEnabledListener(bool enabled) {
    if (mRoot) mRoot->Get<AudioListener>()->SetEnabled(enabled);
}

// A value of 60 gives -20 decibels. The setting is written even while there is no mixer.
void AudioManager::SetVolume(const std::string& name, float value) {
    if (mMixer) mMixer->SetDecibels(name, value - asRecorded);
    Settings::SetInt(name, Truncate32(value));
}

Ptr<AudioManager::AudioObject> AudioManager::Play2D(int32_t id, MuteGroup mute) {
    return mRoot ? Play3D(id, mRoot->Position(), mute) : nullptr;
}

// The object is chosen before the group is stopped. Asking again for music that still plays
// therefore starts a second object and stops the first.
Ptr<AudioManager::AudioObject> AudioManager::Play3D(int32_t id, const Vector3& pos, MuteGroup mute) {
    Ptr<AudioObject> audio = mRoot ? FindIdle(id) : nullptr;
    if (!audio) return nullptr;
    if (mute != MuteGroup::None)
        for (const Ref<AudioObject>& other : SoundsOf(mute)) StopAudio(other);
    // Set anew at each use, so an object that once played as music leaves that group when it is
    // played without one.
    audio->m_Mute = mute;
    audio->m_Audio->GetNode()->SetPosition(pos);
    audio->m_Audio->Play();
    return audio;
}

RefList<AudioManager::AudioObject> AudioManager::SoundsOf(MuteGroup mute) const {
    RefList<AudioObject> found;
    for (const auto& [id, sounds] : mSounds)
        std::ranges::copy_if(sounds, std::back_inserter(found),
                             [mute](const Ref<AudioObject>& sound) { return sound->m_Mute == mute; });
    return found;
}

// The list of an id only grows, up to the largest number that played at once, until Destory clears
// it.
Ptr<AudioManager::AudioObject> AudioManager::FindIdle(int32_t id) {
    for (const Ref<AudioObject>& each : mSounds[id])
        if (!each->m_Audio->IsPlaying()) return each;
    return Load(id);
}

// Goes past FindIdle, so each call adds one more object for every id whose template can be loaded.
void AudioManager::CacheAudio() {
    if (!mRoot) return;
    for (int32_t id : t_soundBean::GetKeys())
        if (Ptr<AudioObject> audio = Load(id)) StopAudio(audio);  // a template may play from the start
}

Ptr<AudioManager::AudioObject> AudioManager::Load(int32_t id) {
    Ptr<const t_soundBean> row = t_soundBean::GetConfig(id);
    if (!row) {
        Log::Error("No such sound: {0}", id);
        return nullptr;
    }
    const Ref<Template> sound = ABLoader::LoadAsset<Template>(row->t_res_abname, row->t_res_assetname);
    if (!sound) return nullptr;
    RefList<AudioObject>& made = mSounds[id];
    made.push_back(Make<AudioObject>());
    made.back()->m_Audio = sound->Clone(mRoot)->GetOrAdd<AudioSource>();
    return made.back();
}

void AudioManager::StopAudio(Ptr<AudioObject> audio) {
    if (audio && audio->m_Audio) audio->m_Audio->Stop();
}

void AudioManager::SetMusicPaused(bool paused) {
    for (const Ref<AudioObject>& music : SoundsOf(MuteGroup::Music)) {
        if (!music->m_Audio) continue;
        if (paused)
            music->m_Audio->Pause();
        else
            music->m_Audio->Resume();
    }
}

}  // namespace TD
