#pragma once
// The sounds of the tower defence, by their rows in t_soundBean. A sound's object is used again once it has ended.

#include <map>

#include "engine/object/Node.h"
#include "engine/sound/AudioSource.h"

namespace TD {

enum class MuteGroup { None = 0, Music = 1 };  // of the music, one piece plays at a time

class AudioManager {
public:
    struct AudioObject : Counted {
        Ref<AudioSource> m_Audio;
        MuteGroup m_Mute = MuteGroup::None;
    };

    static AudioManager& GetInstance();
    void Init(Callback<> call);  // calls back only if the sounds weren't set up yet
    void Destory();
    void CacheAudio();                      // loads all sounds in advance; nobody calls it yet
    void SetEnabledListener(bool enabled);  // nobody disables it yet

    // None before Init, and for an unknown sound.
    Ptr<AudioObject> Play2D(int32_t id, MuteGroup mute = MuteGroup::None);
    Ptr<AudioObject> Play3D(int32_t id, const Vector3& pos, MuteGroup mute = MuteGroup::None);
    void StopAudio(Ptr<AudioObject> audio);
    void SetMusicPaused(bool paused);  // while a page over the battle plays other music

    // In decibels, plus 80: 0 is off, 80 as recorded. The values are stored; switches store 0 and 100.
    void SetBackgroundVolume(float value) { SetVolume("background", value); }
    void SetUIVolume(float value) { SetVolume("ui", value); }
    void SetSound3dVolume(float value) { SetVolume("sound3d", value); }
    void SetVolume(const std::string& name, float value);

private:
    RefList<AudioObject> SoundsOf(MuteGroup mute) const;
    Ptr<AudioObject> FindIdle(int32_t id);  // loads one more if all of them play
    Ptr<AudioObject> Load(int32_t id);

    Ref<AudioMixer> mMixer;
    Ref<Node> mRoot;
    std::map<int32_t, RefList<AudioObject>> mSounds;
};

}  // namespace TD
