/*
 * Plays sounds through a pool of Audio objects, mSounds, that are cloned from templates and used
 * again once silent. Play loads the clip, lets CreateOrGetAudio find or clone an object and set it
 * up from its template and layer, and starts it with InitAudio, which gives each play a new id.
 * Queries about sounds and the changes of volume, mute, pause and stop go through Select, which
 * first drops the destroyed objects. A sound's loudness is worked out in RefreshAudioVolume, so a
 * change of volume must call it to be heard.
 */
#include "app/audio/AudioManager.h"

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/QNLogger.h"

namespace {

Slot<Ref<AudioManager>> instance;
Slot<int32_t> lastAudioId;

}  // namespace

// The index is built at the first lookup and points into SoundConfigList, so the list must stay as
// it is from then on. Of entries with the same ID the first one counts, and an unknown name gives
// null.
SoundCfgFile* SoundConfigContainer::GetSoundConfigInfo(const std::string& soundName) {
    if (mByName.IsEmpty())
        for (SoundCfgFile& entry : SoundConfigList)
            if (!mByName.Has(entry.ID)) mByName[entry.ID] = &entry;
    return mByName.Get(soundName, nullptr);
}

// ---- one sound ----

int32_t Audio::InitAudio(AudioTemplateType type, const std::string& name, const std::optional<AudioParam>& param,
                         Ptr<AudioClip> clip) {
    SetActive(true);
    TemplateType = type;
    // A reused object gets a new id as well, so the id of an earlier play no longer finds it.
    ++lastAudioId.Get();
    AudioId = lastAudioId.Get();
    if (!clip) {
        AudioName = name;
        StopAndClear();
        return -1;  // can't happen: AudioManager only plays what it has loaded
    }
    PlayAudio(name, param, clip);
    return AudioId;
}

void Audio::PlayAudio(const std::string& name, const std::optional<AudioParam>& param, Ptr<AudioClip> clip) {
    // Times the clip's length. Then the sound ends even if it is paused: one that nobody resumes would never be reused.
    constexpr int longestPlay = 10;
    // A timer left from the previous play would cut the new one short.
    mEndTimer.Dispose();
    mIsPaused = false;
    AudioName = name;
    Ptr<AudioSource> source = Source();
    source->Clip = clip;
    mVolume = param ? param->Volume : 1;
    // Without a param the loop setting stays as it was, which after CreateOrGetAudio is the
    // template's.
    if (param) source->Loop = param->IsLoop;
    RefreshAudioVolume();
    StartPlayTimer = Clock::RealTime();
    source->Play();
    // A clip of 3 seconds is cleared 30 seconds after its start; a looping one gets no timer and
    // plays until something stops it.
    if (!source->Loop) mEndTimer = Timer::After(clip->Length() * longestPlay, Callback(this, &Audio::StopAndClear));
}

void Audio::StopAndClear() {
    mEndTimer.Dispose();
    mIsPaused = false;
    Source()->Stop();
    Source()->Clip = nullptr;
}

void Audio::SetPause(bool pause) {
    if (IsCanReuse()) return;  // a silent object can be reused for other sounds
    mIsPaused = pause;
    if (pause)
        Source()->Pause();
    else
        Source()->Resume();
}

void Audio::RefreshAudioVolume() {
    float layer = LayerInfo ? LayerInfo->LayerVolume : 1, all = Manager ? Manager->AllVolume() : 1;
    // With 0.5 for the play, 0.8 for the template, 0.5 for the layer and 1 for all, the source
    // gets 0.2.
    Source()->Volume = mVolume * TemplateVolume * layer * all;
}

// ---- plays ----

Ptr<AudioManager> AudioManager::Instance() { return *instance ? Ptr<AudioManager>(*instance) : nullptr; }
void AudioManager::OnWake() { *instance = this; }

Ref<AudioClip> AudioManager::LoadClip(const SoundCfgFile& entry) {
    Ref<AudioClip> clip = mClipLoader->LoadAudioClip(entry.AssetBunldeName, entry.ID, entry.Layer);
    if (!clip) QNLogger::Log("No such sound: " + entry.AssetBunldeName + ", " + entry.ID);
    return clip;
}

int32_t AudioManager::PlayAudio2D(AudioTemplateType type, const SoundCfgFile& entry,
                                  const std::optional<AudioParam>& param) {
    return Play(type, AudioPosType::Audio2D, entry, param, nullptr, {});
}

int32_t AudioManager::PlayAudio3DDontFollow(AudioTemplateType type, const SoundCfgFile& entry, const Vector3& position,
                                            const std::optional<AudioParam>& param) {
    return Play(type, AudioPosType::Audio3DDontFollow, entry, param, nullptr, position);
}

int32_t AudioManager::PlayAudio3DFollow(AudioTemplateType type, const SoundCfgFile& entry, Ptr<Node> follow,
                                        const std::optional<AudioParam>& param) {
    return Play(type, AudioPosType::Audio3DFollow, entry, param, follow, {});
}

int32_t AudioManager::Play(AudioTemplateType type, AudioPosType posType, const SoundCfgFile& entry,
                           const std::optional<AudioParam>& param, Ptr<Node> follow, const Vector3& position) {
    // At an overall volume of 0 nothing starts, so a loop asked for then isn't heard when the
    // volume is raised later. The answer 0 means that no sound was played.
    if (entry.ID.empty() || mAllVolume == 0) return 0;
    Ref<AudioClip> clip = LoadClip(entry);
    Ptr<Audio> audio = clip ? CreateOrGetAudio(type, posType, entry) : nullptr;
    if (!audio) return 0;
    Ptr<Node> node = audio->GetNode();
    if (posType != AudioPosType::Audio3DFollow) CheckAudioRootAndSetToChildren(audio);
    int32_t id = audio->InitAudio(type, entry.ID, param, clip);
    if (posType == AudioPosType::Audio3DDontFollow) node->SetPosition(position);
    if (posType == AudioPosType::Audio3DFollow) {
        node->SetParent(follow);
        // The object may have been used elsewhere before, so its own offset, turn and scale are
        // reset to sit exactly on the followed node.
        node->SetLocalPosition({});
        node->SetLocalRotation({});
        node->SetLocalScale(Vector3::One);
    }
    return id;
}

void AudioManager::ChangePlayAudio(Ptr<Audio> audio, const SoundCfgFile& entry,
                                   const std::optional<AudioParam>& param) {
    Ref<AudioClip> clip = audio->Source()->Clip;
    // The same sound with its clip still set is started again without loading. The clip is missing
    // after StopAndClear, and if loading fails, the old sound goes on untouched.
    if (audio->config->ID != entry.ID || !clip) {
        clip = LoadClip(entry);
        if (!clip) return;
        audio->config = &entry;
    }
    audio->PlayAudio(entry.ID, param, clip);
}

Ptr<Audio> AudioManager::GetAudioTemplate(AudioTemplateType type, AudioPosType posType) {
    for (const Ref<Audio>& each : AudioTemplateList) {
        if (!each || each->Name() != EnumText(type)) continue;
        // A template with a spatial blend of 0 serves 2D sounds, any other the 3D ones. The first
        // template with the right name decides: if it doesn't fit, the search ends with null.
        const bool is2D = each->Source()->SpatialBlend == 0, needs2D = posType == AudioPosType::Audio2D;
        if (is2D == needs2D) return each;
        QNLogger::LogError(is2D ? "A 3D sound needs a template with a spatial blend above 0: {0}"
                                : "A 2D sound needs a template with a spatial blend of 0: {0}",
                           each->Name());
        return nullptr;
    }
    QNLogger::LogError("No such sound template: {0}", EnumText(type));
    return nullptr;
}

Ptr<Audio> AudioManager::CreateOrGetAudio(AudioTemplateType type, AudioPosType posType, const SoundCfgFile& entry) {
    Ptr<Audio> model = GetAudioTemplate(type, posType);
    if (!model) return nullptr;
    AudioLayerInfo* layer = GetAudioLayerInfo(entry.Layer);
    // A limit of 0 or less means none. With 3, a fourth sound of the layer is refused until one of
    // the three becomes free.
    if (layer && layer->TotalPlayingNumber > 0 &&
        GetPlayingAudioCountByAudioLayerType(entry.Layer) >= layer->TotalPlayingNumber)
        return nullptr;

    const std::vector<Ref<Audio>> silent =
        Select([&](Audio& each) { return each.TemplateType == type && each.IsCanReuse(); });
    if (silent.empty()) mSounds.push_back(model->GetNode()->Clone(GetNode())->Get<Audio>());
    const Ref<Audio> audio = silent.empty() ? mSounds.back() : silent.front();

    Ptr<AudioSource> source = audio->Source(), from = model->Source();
    // An earlier play may have changed these, such as the loop by its param, so the template's
    // values are put back.
    source->Volume = audio->TemplateVolume = from->Volume;
    source->Loop = from->Loop;
    source->Pitch = from->Pitch;
    source->Priority = from->Priority;
    // A sound that starts in a muted layer is muted from the start.
    source->Mute = layer && layer->mute;
    audio->LayerInfo = layer;
    audio->Manager = this;
    // Only the address is kept, so the entry must live on as long as the sound is in the pool;
    // OfLayer reads it for silent ones too.
    audio->config = &entry;
    return audio;
}

// The sounds of a layer are children of a node with the layer's name.
void AudioManager::CheckAudioRootAndSetToChildren(Ptr<Audio> audio) {
    std::string layer = EnumText(audio->config->Layer);
    Ptr<Node> root = GetNode()->Find(layer);
    if (root == nullptr) root = Node::Create(layer, GetNode());
    if (audio->GetNode()->Parent() != root) audio->GetNode()->SetParent(root);
}

// ---- choosing among them ----

template <class Which>
std::vector<Ref<Audio>> AudioManager::Select(Which&& which) {
    std::erase_if(mSounds, [](const Ref<Audio>& each) { return !each; });  // destroyed with the node that it follows
    // A list of its own lets the callers stop or change sounds while they walk it. Silent objects
    // are included; Playing leaves them out.
    std::vector<Ref<Audio>> chosen;
    for (const Ref<Audio>& each : mSounds)
        if (which(*each)) chosen.push_back(each);
    return chosen;
}

template <class Which>
std::vector<Ref<Audio>> AudioManager::Playing(Which&& which) {
    return Select([&](Audio& each) { return !each.IsCanReuse() && which(each); });
}

namespace {

auto Any() {
    return [](Audio&) { return true; };
}
auto OfLayer(AudioLayerType layer) {
    return [layer](Audio& each) { return each.config->Layer == layer; };
}
// Holds a reference, so the name must outlive the function returned here.
auto OfName(const std::string& name) {
    return [&name](Audio& each) { return each.AudioName == name; };
}

// First and last go by the place in the pool, which is the order of cloning: an object used again
// keeps its old place.
Ptr<Audio> FirstOf(const std::vector<Ref<Audio>>& sounds) {
    return sounds.empty() ? nullptr : Ptr<Audio>(sounds.front());
}
Ptr<Audio> LastOf(const std::vector<Ref<Audio>>& sounds) {
    return sounds.empty() ? nullptr : Ptr<Audio>(sounds.back());
}

}  // namespace

// Also finds a sound that has ended, until its object is used for another play;
// CheckAudioIsPlaying therefore asks the sound itself.
Ptr<Audio> AudioManager::GetAudioById(int32_t id) {
    if (id <= 0) return nullptr;
    return FirstOf(Select([id](Audio& each) { return each.AudioId == id; }));
}

bool AudioManager::CheckAudioIsPlaying(int32_t id) {
    Ptr<Audio> audio = GetAudioById(id);
    return audio && audio->IsPlaying();
}

AudioLayerInfo* AudioManager::GetAudioLayerInfo(AudioLayerType layer) {
    for (AudioLayerInfo& each : AudioLayerInfoList)
        if (each.AudioLayerType == layer) return &each;
    return nullptr;
}

int32_t AudioManager::GetPlayingAudioCountByAudioLayerType(AudioLayerType layer) {
    return static_cast<int32_t>(Playing(OfLayer(layer)).size());
}

Ptr<Audio> AudioManager::GetFirstPlayingAudioByAudioLayerType(AudioLayerType layer) {
    return FirstOf(Playing(OfLayer(layer)));
}

Ptr<Audio> AudioManager::GetLastPlayingAudioByAudioLayerType(AudioLayerType layer) {
    return LastOf(Playing(OfLayer(layer)));
}

int32_t AudioManager::GetPlayingAudioByName(const std::string& name) {
    return static_cast<int32_t>(Playing(OfName(name)).size());
}

Ptr<Audio> AudioManager::GetLastPlayingAudioByAudioName(const std::string& name) {
    return LastOf(Playing(OfName(name)));
}

Ptr<Audio> AudioManager::GetFirstPlayingAudioByEnumSoundSystemType(EnumSoundSystemType kind, AudioLayerType layer) {
    return FirstOf(
        Playing([=](Audio& each) { return each.config->SystemType == kind && each.config->Layer == layer; }));
}

// Silent sounds count by their last start as well. For a time of 10, a start at 10.5 gives false,
// one at exactly 10 doesn't.
bool AudioManager::CanPlayByLimitTime(double time) {
    return Select([=](Audio& each) { return each.StartPlayTimer > time; }).empty();
}

// ---- volume, mute, pause, stop ----

namespace {

// Not-a-number fails both comparisons and is refused too.
bool CheckVolume(float volume) {
    const bool isVolume = volume >= 0 && volume <= 1;
    if (!isVolume) QNLogger::LogError("A volume lies between 0 and 1");
    return isVolume;
}

}  // namespace

void AudioManager::ChangeAllVolume(float volume) {
    if (!CheckVolume(volume)) return;
    mAllVolume = volume;
    RefreshAllAudioVolume();
}

void AudioManager::ChangeLayerVolume(AudioLayerType layer, float volume) {
    if (!CheckVolume(volume)) return;
    AudioLayerInfo* info = GetAudioLayerInfo(layer);
    if (!info) return QNLogger::LogError("No volume can be set for a layer that was never added: " + EnumText(layer));
    info->LayerVolume = volume;
    RefreshAllAudioVolume();
}

void AudioManager::RefreshAllAudioVolume() {
    for (const Ref<Audio>& each : Select(Any())) each->RefreshAudioVolume();
}

void AudioManager::SetMuteForAllAudio(bool mute) {
    // The layers remember the mute for sounds that start later, through CreateOrGetAudio.
    for (AudioLayerInfo& layer : AudioLayerInfoList) layer.mute = mute;
    for (const Ref<Audio>& each : Select(Any())) each->SetMute(mute);
}

void AudioManager::SetMuteForAllAudioByLayerType(AudioLayerType layer, bool mute) {
    AudioLayerInfo* info = GetAudioLayerInfo(layer);
    if (!info) return;
    info->mute = mute;
    for (const Ref<Audio>& each : Select(OfLayer(layer))) each->SetMute(mute);
}

// Reaches only the sounds that are in the pool now; CreateOrGetAudio sets the mute from the layer
// at the next play.
void AudioManager::SetMuteForAllAudioByAudioName(const std::string& name, bool mute) {
    for (const Ref<Audio>& each : Select(OfName(name))) each->SetMute(mute);
}

void AudioManager::SetPauseForAllAudio(bool pause) {
    // No pause is remembered for later: a sound that starts after this call plays.
    for (const Ref<Audio>& each : Select(Any())) each->SetPause(pause);
}

void AudioManager::SetPauseForAllAudioByLayerType(AudioLayerType layer, bool pause) {
    for (const Ref<Audio>& each : Select(OfLayer(layer))) each->SetPause(pause);
}

void AudioManager::SetPauseForAllAudioByAudioName(const std::string& name, bool pause) {
    for (const Ref<Audio>& each : Select(OfName(name))) each->SetPause(pause);
}

void AudioManager::StopAndClearAllAudio() {
    for (const Ref<Audio>& each : Select(Any())) each->StopAndClear();
}

void AudioManager::StopAndClearAllAudioByLayerType(AudioLayerType layer) {
    for (const Ref<Audio>& each : Select(OfLayer(layer))) each->StopAndClear();
}

void AudioManager::StopAndClearAllAudioByAudioName(const std::string& name) {
    for (const Ref<Audio>& each : Select(OfName(name))) each->StopAndClear();
}

void AudioManager::StopAndClearAllAudioByAudioTemplate(AudioTemplateType type) {
    for (const Ref<Audio>& each : Select([=](Audio& audio) { return audio.TemplateType == type; }))
        each->StopAndClear();
}

void AudioManager::StopAndClearAudioById(int32_t id) {
    if (Ptr<Audio> audio = GetAudioById(id)) audio->StopAndClear();
}

void AudioManager::Clear() {
    // Must come before the pool is emptied, as Select finds nothing afterwards.
    StopAndClearAllAudio();
    mSounds.clear();
}
