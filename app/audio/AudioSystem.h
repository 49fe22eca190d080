#pragma once
// Plays all sounds of the game, by their names in the sound config:
//
//     Systems().Audio()->PlayUIAudio("click_button");
//
// These functions return the sound's id, with which it can be stopped; -1: refused, 0: it couldn't be played.

#include "app/KelBaseSystem.h"
#include "app/audio/AudioManager.h"
#include "assets/bundles/AssetBundleLoader.h"

// Clips by sound name, each loaded once.
class AudioClipLoader final : public IAudioClipLoader {
public:
    // While a clip isn't downloaded yet, the background and effect layers get a substitute.
    Ref<AudioClip> LoadAudioClip(const std::string& bundleName, const std::string& soundName,
                                 AudioLayerType layer) override;
    bool LoadPrepareLocalClip(const std::string& bundleName, const std::string& soundName);
    Ref<AudioClip> PlaySound(const AssetBundleLocator& bundle, const std::string& soundName);  // only loads it
    void Clear() { mClips.Clear(); }

private:
    OrderedMap<std::string, DisposableAsset<AudioClip>> mClips;
};

class AudioSystem : public KelBaseSystem {
public:
    explicit AudioSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    Ptr<::AudioManager> AudioManager() const { return mAudioManager; }
    static Ptr<SoundConfigContainer> sSoundConfig();

    // One at a time: the sound that plays is replaced.
    int32_t PlayBgm(const std::string& soundName, const std::optional<AudioParam>& param = {});
    int32_t PlayBuilding(const std::string& soundName, const std::optional<AudioParam>& param = {});
    int32_t PlayDub(const std::string& soundName, const std::optional<AudioParam>& param = {});
    static std::string GetBuildingAudioName(int32_t buildingType);

    int32_t PlayUIAudio(const std::string& soundName, const std::optional<AudioParam>& param = {});
    int32_t DoUIPlayAudio(const std::string& soundName) { return PlayUIAudio(soundName); }
    int32_t PlayEffect2D(const std::string& soundName, const std::optional<AudioParam>& param = {});
    int32_t PlayEffect3D(const std::string& soundName, Ptr<Node> follow, const std::optional<AudioParam>& param = {});
    // At a fixed place: for battles, where a sound is repeated less often.
    int32_t PlayEffect3D(const std::string& soundName, const Vector3& position,
                         const std::optional<AudioParam>& param = {});

    void StopBgm();
    void SetBgmPause(bool pause);
    void StopDub();  // nobody calls it yet
    void StopAudio(int32_t audioId);
    void StopAudio(const std::string& soundName);
    void StopAudio(AudioTemplateType type);
    void SetAudioMute(const std::string& soundName, bool mute);  // nobody calls it yet
    void SetMusic(bool isOpen);                                  // the background music
    void SetAudio(bool isOpen);                                  // all other sounds

    // False too soon after the same sound; rts: with the longer pauses of battles.
    bool IsCanPlayEqualNameAudio(const std::string& soundName, bool rts);
    int32_t GetPlayingAudioByName(const std::string& soundName);  // how many
    bool CheckAudioIsPlaying(int32_t audioId);
    bool LoadPrepareLocalClip(const std::string& soundName);  // false if it must be downloaded first, which begins
    static void ValidateConfig(SoundCfgFile& entry, AudioLayerType layer) { entry.Layer = layer; }

    void OnLoaded() override;
    void OnUnloaded() override;

private:
    SoundCfgFile* FindConfig(const std::string& soundName);
    SoundCfgFile* FindPlayable(const std::string& soundName, bool rts);
    int32_t PlaySingle(const std::string& soundName, AudioLayerType layer, AudioTemplateType type,
                       std::optional<EnumSoundSystemType> kind, const std::optional<AudioParam>& param);

    Ref<::AudioManager> mAudioManager;
    AudioClipLoader mClipLoader;
    DisposableAsset<Template> mSoundConfig;  // keeps the sound config loaded
};
