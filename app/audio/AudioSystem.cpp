/*
 * Turns a sound's name into a play: the name is checked against the repeat limits, looked up in
 * the sound config and handed as an entry to the audio manager, which has AudioClipLoader as its
 * source of clips. Music, dubs and building sounds skip the repeat limits and take over the sound
 * that already plays. OnLoaded must run first, as it sets up the manager and the config that the
 * lookups need; before it and after OnUnloaded, plays are refused with -1.
 */
#include "app/audio/AudioSystem.h"

#include "app/audio/UIPlayAudio.h"
#include "app/display/UI3DHeroDirector.h"
#include "assets/bundles/InternalAssets.h"
#include "assets/content/AssetDownloader.h"
#include "config/types/BuildingType.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/QNLogger.h"

namespace {

constexpr int32_t refused = -1;
// Compared with the copies that already play: with two of them a third still starts, with three
// the next is refused.
constexpr int32_t maxCopies = 3;  // of a UI sound at once
constexpr double EqualNameLimitSecond = 0.1;
// The first is the time since any sound started, the second the time since the same one did. Both
// must have passed.
constexpr double rtsQuietSeconds = 0.2, rtsEqualNameSeconds = 1;

constexpr const char* DefaultSoundAssetBundleName = "sounds/res.assetbundle";
constexpr const char* s01LayerDefaultPlaySoundName = "m_city";
constexpr const char* s03LayerDefaultPlaySoundName = "click_button";

// Static, because sSoundConfig() is called without an AudioSystem. It is empty until OnLoaded has
// found the config and again after OnUnloaded.
Slot<Ref<SoundConfigContainer>> soundConfig;

}  // namespace

// ---- clips ----

Ref<AudioClip> AudioClipLoader::LoadAudioClip(const std::string& bundleName, const std::string& soundName,
                                              AudioLayerType layer) {
    AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix(bundleName);
    if (AssetDownloader::EnsureDownload(EnumLoaderType::Scene, bundle)) return PlaySound(bundle, soundName);
    // A substitute is cached under its own name, not the wanted one, so it doesn't keep the real
    // clip from being loaded by a later call, once the download is done.
    AssetBundleLocator standIns = AssetBundleLocator::Create(DefaultSoundAssetBundleName);
    if (layer == AudioLayerType::Effect) return PlaySound(standIns, s03LayerDefaultPlaySoundName);
    if (layer == AudioLayerType::Background) return PlaySound(standIns, s01LayerDefaultPlaySoundName);
    // Other layers, such as dubs, get no substitute; their play then ends with the id 0.
    return nullptr;
}

// Fills the cache ahead of the first play. True means that the bundle is here, even if it has no
// clip of that name.
bool AudioClipLoader::LoadPrepareLocalClip(const std::string& bundleName, const std::string& soundName) {
    AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix(bundleName);
    if (!AssetDownloader::EnsureDownload(EnumLoaderType::Scene, bundle)) return false;
    PlaySound(bundle, soundName);
    return true;
}

// The cache goes by the sound's name alone and doesn't look at the bundle on a hit, so a name must
// mean the same clip in all bundles.
Ref<AudioClip> AudioClipLoader::PlaySound(const AssetBundleLocator& bundle, const std::string& soundName) {
    if (DisposableAsset<AudioClip>* cached = mClips.Find(soundName)) return cached->LoomEngineAsset();
    DisposableAsset<AudioClip> loaded =
        AssetBundleLoader::LoadAssetAsDisposable<AudioClip>(EnumLoaderType::Scene, bundle, soundName);
    Ref<AudioClip> clip = loaded.LoomEngineAsset();
    // A failed load isn't stored, so the next call tries again. The clip was taken out before this
    // move, which leaves nothing usable in the local handle.
    if (clip) mClips[soundName] = std::move(loaded);
    return clip;
}

// ---- life ----

Ptr<SoundConfigContainer> AudioSystem::sSoundConfig() { return soundConfig.Get(); }

void AudioSystem::OnLoaded() {
    Ref<Template> manager = InternalAssets::Load<Template>("Audio/AudioManager");
    if (manager) {
        Ref<Node> root = manager->Clone();
        Stage::Keep(root);
        mAudioManager = root->Get<::AudioManager>();
        // The manager keeps a bare pointer to the loader, a member of this system, so it must not
        // be used after this system is gone.
        mAudioManager->InitAudioManager(mClipLoader);
    }
    mSoundConfig = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix("sounds/prefab/soundconfigprefab.assetbundle"), "");
    // The container is read from the loaded prefab itself, not from a clone, so mSoundConfig must
    // hold the asset for as long as the slot is in use. If loading fails, the slot stays empty and
    // FindConfig refuses every name.
    if (mSoundConfig.LoomEngineAsset())
        *soundConfig = mSoundConfig.LoomEngineAsset()->Tree()->Get<SoundConfigContainer>();
    // UI elements reach the system through this static hook, without knowing it. DoUIPlayAudio
    // takes just the name, because a default argument isn't part of a function's type.
    UIPlayAudio::sDoPlayAudio() = {this, &AudioSystem::DoUIPlayAudio};
}

// The manager goes first: its sounds play the loader's clips and point to config entries, both of
// which are released afterwards.
void AudioSystem::OnUnloaded() {
    if (mAudioManager) {
        mAudioManager->Clear();
        Destroy(mAudioManager->GetNode());
        mAudioManager = nullptr;
    }
    mClipLoader.Clear();
    *soundConfig = nullptr;
    mSoundConfig = {};
}

// ---- plays ----

SoundCfgFile* AudioSystem::FindConfig(const std::string& soundName) {
    // Not being loaded gives null without a log entry; only an unknown name is logged.
    if (!mAudioManager || !sSoundConfig()) return nullptr;
    SoundCfgFile* entry = sSoundConfig()->GetSoundConfigInfo(soundName);
    if (!entry) QNLogger::Log("No config for the sound " + soundName);
    return entry;
}

// Keeps one sound per layer, or per kind within a layer. If one is found, it gets the new clip and
// keeps its id, so an id that a caller stored earlier now controls the new sound. Otherwise a new
// sound is made.
int32_t AudioSystem::PlaySingle(const std::string& soundName, AudioLayerType layer, AudioTemplateType type,
                                std::optional<EnumSoundSystemType> kind, const std::optional<AudioParam>& param) {
    SoundCfgFile* entry = FindConfig(soundName);
    if (!entry) return refused;
    // This writes to the config's own entry, so the layer stays changed for later plays of the
    // sound by other functions, too.
    ValidateConfig(*entry, layer);  // it plays on this layer, whatever its config names
    // The kind narrows the search on a layer that is shared: without it, a building sound would
    // replace a button click that happens to play on the effect layer.
    Ptr<Audio> playing = kind ? mAudioManager->GetFirstPlayingAudioByEnumSoundSystemType(*kind, layer)
                              : mAudioManager->GetFirstPlayingAudioByAudioLayerType(layer);
    if (!playing) return mAudioManager->PlayAudio2D(type, *entry, param);
    mAudioManager->ChangePlayAudio(playing, *entry, param);
    return playing->AudioId;
}

int32_t AudioSystem::PlayBgm(const std::string& soundName, const std::optional<AudioParam>& param) {
    return PlaySingle(soundName, AudioLayerType::Background, AudioTemplateType::Background, {}, param);
}

int32_t AudioSystem::PlayDub(const std::string& soundName, const std::optional<AudioParam>& param) {
    return PlaySingle(soundName, AudioLayerType::Dub, AudioTemplateType::Dub2D, {}, param);
}

int32_t AudioSystem::PlayBuilding(const std::string& soundName, const std::optional<AudioParam>& param) {
    return PlaySingle(soundName, AudioLayerType::Effect, AudioTemplateType::Effect2D, EnumSoundSystemType::building,
                      param);
}

// The names must also be in the sound config, or PlayBuilding returns -1 for them.
std::string AudioSystem::GetBuildingAudioName(int32_t buildingType) {
    using enum EnumBuildingType;
    constexpr std::pair<EnumBuildingType, const char*> sounds[] = {
        {MAIN, "building_bigtruck"},
        {SCIENCE, "building_institute"},
        {BARRACK, "building_pattern_factory"},
        {HOSPITAL, "building_hospital"},
        {STONE, "building_farm_metal"},
        {WOOD, "building_farm_paint"},
        {IRON, "building_farm_battery"},
        {FOOD, "building_farm_plastic"},
        {FORT, "building_defence_click"},
        {WATCH_TOWER, "building_scout"},
        {WALL, "building_gate"},
        {BARRACK1, "building_tank_click"},
        {BARRACK2, "building_infantry_click"},
        {BARRACK3, "building_chopper_click"},
        {BARRACK4, "building_artillery_click"},
        {TRAIN_FIELD, "building_square"},
        {RTS_CLIMB, "building_rts"},
        {SPRAY_PAINT_CAN, "building_farm_spray"},
    };
    // Types that aren't in the table, such as 0, fall through to the common click.
    for (const auto& [type, sound] : sounds)
        if (type == static_cast<EnumBuildingType>(buildingType)) return sound;
    return "building_common_click";
}

// Null too soon after the same sound, or without a config.
SoundCfgFile* AudioSystem::FindPlayable(const std::string& soundName, bool rts) {
    // The limit comes first, so a refused repetition costs no lookup. Without a manager it lets
    // the name pass, and FindConfig then returns null.
    return IsCanPlayEqualNameAudio(soundName, rts) ? FindConfig(soundName) : nullptr;
}

int32_t AudioSystem::PlayUIAudio(const std::string& soundName, const std::optional<AudioParam>& param) {
    SoundCfgFile* entry = FindPlayable(soundName, /*rts=*/false);
    // An entry proves that there is a manager, as FindConfig checks it; the functions below rely
    // on this as well.
    if (!entry || mAudioManager->GetPlayingAudioByName(entry->ID) >= maxCopies) return refused;
    return mAudioManager->PlayAudio2D(AudioTemplateType::Effect2D, *entry, param);
}

// Unlike PlayUIAudio, it doesn't count copies: a long effect can overlap itself, if its starts are
// far enough apart.
int32_t AudioSystem::PlayEffect2D(const std::string& soundName, const std::optional<AudioParam>& param) {
    SoundCfgFile* entry = FindPlayable(soundName, /*rts=*/false);
    return entry ? mAudioManager->PlayAudio2D(AudioTemplateType::Effect2D, *entry, param) : refused;
}

// Uses the short limit, although it plays in the world; the version with a position uses the one
// for battles.
int32_t AudioSystem::PlayEffect3D(const std::string& soundName, Ptr<Node> follow,
                                  const std::optional<AudioParam>& param) {
    SoundCfgFile* entry = FindPlayable(soundName, /*rts=*/false);
    return entry ? mAudioManager->PlayAudio3DFollow(AudioTemplateType::Effect3D, *entry, follow, param) : refused;
}

int32_t AudioSystem::PlayEffect3D(const std::string& soundName, const Vector3& position,
                                  const std::optional<AudioParam>& param) {
    SoundCfgFile* entry = FindPlayable(soundName, /*rts=*/true);
    return entry ? mAudioManager->PlayAudio3DDontFollow(AudioTemplateType::Effect3D, *entry, position, param) : refused;
}

// Prevents bursts of the same sound. In battles (rts) it isn't repeated right after another sound, either.
bool AudioSystem::IsCanPlayEqualNameAudio(const std::string& soundName, bool rts) {
    // Only a copy that still plays can hold the name back. Once it has ended, the sound may start
    // again at once, in battles too.
    Ptr<Audio> last = mAudioManager ? mAudioManager->GetLastPlayingAudioByAudioName(soundName) : nullptr;
    if (!last) return true;
    double now = Clock::RealTime();
    // With a last start at 10.0, the sound is refused up to 10.1 and allowed after that.
    if (!rts) return now > last->StartPlayTimer + EqualNameLimitSecond;
    // At 20.0, a sound that started after 19.8 refuses it, whatever its name, and so does a start
    // of the same sound at 19.0 or later.
    return mAudioManager->CanPlayByLimitTime(now - rtsQuietSeconds) && now > last->StartPlayTimer + rtsEqualNameSeconds;
}

bool AudioSystem::LoadPrepareLocalClip(const std::string& soundName) {
    SoundCfgFile* entry = FindConfig(soundName);
    // Also false for a name without a config, for which no download begins.
    return entry && mClipLoader.LoadPrepareLocalClip(entry->AssetBunldeName, entry->ID);
}

// ---- what plays ----

void AudioSystem::StopBgm() {
    // As in the functions below, there is nothing to do while no manager exists.
    if (mAudioManager) mAudioManager->StopAndClearAllAudioByLayerType(AudioLayerType::Background);
}
void AudioSystem::SetBgmPause(bool pause) {
    if (mAudioManager) mAudioManager->SetPauseForAllAudioByLayerType(AudioLayerType::Background, pause);
}
void AudioSystem::StopDub() {
    if (mAudioManager) mAudioManager->StopAndClearAllAudioByLayerType(AudioLayerType::Dub);
}
void AudioSystem::StopAudio(int32_t audioId) {
    if (mAudioManager) mAudioManager->StopAndClearAudioById(audioId);
}
void AudioSystem::StopAudio(const std::string& soundName) {
    if (mAudioManager) mAudioManager->StopAndClearAllAudioByAudioName(soundName);
}
void AudioSystem::StopAudio(AudioTemplateType type) {
    if (mAudioManager) mAudioManager->StopAndClearAllAudioByAudioTemplate(type);
}
void AudioSystem::SetAudioMute(const std::string& soundName, bool mute) {
    if (mAudioManager) mAudioManager->SetMuteForAllAudioByAudioName(soundName, mute);
}

// Mutes instead of stopping, so the music keeps its object and its id and can be heard again
// later.
void AudioSystem::SetMusic(bool isOpen) {
    if (mAudioManager) mAudioManager->SetMuteForAllAudioByLayerType(AudioLayerType::Background, !isOpen);
}

void AudioSystem::SetAudio(bool isOpen) {
    if (mAudioManager)
        for (AudioLayerType layer : {AudioLayerType::Surround, AudioLayerType::Dub, AudioLayerType::Effect})
            mAudioManager->SetMuteForAllAudioByLayerType(layer, !isOpen);
    // The heroes' voices are tracks of their timelines and unknown to the manager, so they need a
    // switch of their own. It works without a manager, too.
    UI3DHeroDirector::SetMuted(!isOpen);
}

int32_t AudioSystem::GetPlayingAudioByName(const std::string& soundName) {
    return mAudioManager ? mAudioManager->GetPlayingAudioByName(soundName) : 0;
}

// False for a paused sound, though that one still counts as playing on its layer.
bool AudioSystem::CheckAudioIsPlaying(int32_t audioId) {
    return mAudioManager && mAudioManager->CheckAudioIsPlaying(audioId);
}
