#pragma once
// Plays sounds. Each has its own object, cloned from one of the templates and reused when it is silent. A paused sound
// counts as playing in all functions.

#include <optional>

#include "app/audio/SoundConfig.h"
#include "engine/core/Disposable.h"
#include "engine/sound/AudioSource.h"

class AudioManager;

enum class AudioTemplateType { Background = 0, Effect2D = 1, Effect3D = 2, Dub2D = 3 };
ENUM_NAMES(AudioTemplateType, Background, Effect2D, Effect3D, Dub2D)
enum class AudioPosType { Audio2D = 0, Audio3DDontFollow = 1, Audio3DFollow = 2 };

// Replaces the template's loop, too: background music with only a volume would play once.
struct AudioParam {
    bool IsLoop = false;
    float Volume = 1;
};

struct AudioLayerInfo {
    ::AudioLayerType AudioLayerType = ::AudioLayerType::Background;
    float LayerVolume = 1;
    int32_t TotalPlayingNumber = 0;  // the most that may play at once; 0 or less: any number
    bool mute = false;               // new sounds of the layer start muted
    void ListFields(Fields& f) {
        f("layer", AudioLayerType)("volume", LayerVolume)("totalPlayingNumber", TotalPlayingNumber)("mute", mute);
    }
};

class IAudioClipLoader {
public:
    virtual Ref<AudioClip> LoadAudioClip(const std::string& bundleName, const std::string& soundName,
                                         AudioLayerType layer) = 0;

protected:
    ~IAudioClipLoader() = default;
};

class Audio : public Component {
public:
    const SoundCfgFile* config = nullptr;  // the entry that it plays
    ::AudioLayerInfo* LayerInfo = nullptr;
    AudioManager* Manager = nullptr;
    float TemplateVolume = 1;
    ::AudioTemplateType TemplateType = ::AudioTemplateType::Background;
    int32_t AudioId = 0;
    std::string AudioName;
    double StartPlayTimer = 0;  // real time

    Ptr<AudioSource> Source() const { return Get<AudioSource>(); }
    bool IsPlaying() const { return Source()->IsPlaying(); }
    bool IsCanReuse() const { return !mIsPaused && !IsPlaying(); }

    int32_t InitAudio(AudioTemplateType type, const std::string& name, const std::optional<AudioParam>& param,
                      Ptr<AudioClip> clip);
    // Plays again, or plays another clip, under the same id.
    void PlayAudio(const std::string& name, const std::optional<AudioParam>& param, Ptr<AudioClip> clip);
    void StopAndClear();
    void SetMute(bool mute) { Source()->Mute = mute; }
    void SetPause(bool pause);
    void RefreshAudioVolume();

    void OnWake() override { Source()->PlayOnAwake = false; }
    void OnDestroy() override { mEndTimer.Dispose(); }

private:
    bool mIsPaused = false;
    float mVolume = 1;
    Disposable mEndTimer;
};

class AudioManager : public Component {
public:
    std::vector<::AudioLayerInfo> AudioLayerInfoList;
    std::vector<Ref<Audio>> AudioTemplateList;

    static Ptr<AudioManager> Instance();
    void InitAudioManager(IAudioClipLoader& loader) { mClipLoader = &loader; }

    // ---- plays: the new sound's id, or 0 ----
    int32_t PlayAudio2D(AudioTemplateType type, const SoundCfgFile& entry, const std::optional<AudioParam>& param = {});
    int32_t PlayAudio3DDontFollow(AudioTemplateType type, const SoundCfgFile& entry, const Vector3& position,
                                  const std::optional<AudioParam>& param = {});
    int32_t PlayAudio3DFollow(AudioTemplateType type, const SoundCfgFile& entry, Ptr<Node> follow,
                              const std::optional<AudioParam>& param = {});
    void ChangePlayAudio(Ptr<Audio> audio, const SoundCfgFile& entry, const std::optional<AudioParam>& param = {});

    // ---- volume, mute, pause, stop ----
    float AllVolume() const { return mAllVolume; }
    void ChangeAllVolume(float volume);                          // only tests call it
    void ChangeLayerVolume(AudioLayerType layer, float volume);  // only tests call it
    void RefreshAllAudioVolume();
    void SetMuteForAllAudio(bool mute);  // nobody calls it yet
    void SetMuteForAllAudioByLayerType(AudioLayerType layer, bool mute);
    void SetMuteForAllAudioByAudioName(const std::string& name, bool mute);
    void SetPauseForAllAudio(bool pause);  // nobody calls it yet
    void SetPauseForAllAudioByLayerType(AudioLayerType layer, bool pause);
    void SetPauseForAllAudioByAudioName(const std::string& name, bool pause);  // nobody calls it yet
    void StopAndClearAllAudio();
    void StopAndClearAllAudioByLayerType(AudioLayerType layer);
    void StopAndClearAllAudioByAudioName(const std::string& name);
    void StopAndClearAllAudioByAudioTemplate(AudioTemplateType type);
    void StopAndClearAudioById(int32_t id);
    void Clear();

    // ---- questions ----
    Ptr<Audio> GetAudioById(int32_t id);
    bool CheckAudioIsPlaying(int32_t id);
    AudioLayerInfo* GetAudioLayerInfo(AudioLayerType layer);  // null when there is none
    int32_t GetPlayingAudioCountByAudioLayerType(AudioLayerType layer);
    Ptr<Audio> GetFirstPlayingAudioByAudioLayerType(AudioLayerType layer);
    Ptr<Audio> GetLastPlayingAudioByAudioLayerType(AudioLayerType layer);
    int32_t GetPlayingAudioByName(const std::string& name);  // how many
    Ptr<Audio> GetLastPlayingAudioByAudioName(const std::string& name);
    Ptr<Audio> GetFirstPlayingAudioByEnumSoundSystemType(EnumSoundSystemType kind, AudioLayerType layer);
    bool CanPlayByLimitTime(double time);  // false if a sound was started after that time

    void ListFields(Fields& f) override { f("layers", AudioLayerInfoList)("templates", AudioTemplateList); }
    void OnWake() override;

private:
    template <class Which>
    std::vector<Ref<Audio>> Select(Which&& which);  // in the order of their making
    template <class Which>
    std::vector<Ref<Audio>> Playing(Which&& which);

    int32_t Play(AudioTemplateType type, AudioPosType posType, const SoundCfgFile& entry,
                 const std::optional<AudioParam>& param, Ptr<Node> follow, const Vector3& position);
    Ref<AudioClip> LoadClip(const SoundCfgFile& entry);
    Ptr<Audio> GetAudioTemplate(AudioTemplateType type, AudioPosType posType);
    Ptr<Audio> CreateOrGetAudio(AudioTemplateType type, AudioPosType posType, const SoundCfgFile& entry);
    void CheckAudioRootAndSetToChildren(Ptr<Audio> audio);

    std::vector<Ref<Audio>> mSounds;
    IAudioClipLoader* mClipLoader = nullptr;
    float mAllVolume = 1;
};
