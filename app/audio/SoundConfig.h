#pragma once
// The game's sounds by name, with the layer that each plays on and the bundle of its clip.

#include "engine/core/OrderedMap.h"
#include "engine/object/Component.h"

// No sound is on Surround yet.
enum class AudioLayerType { Background = 0, Surround = 1, Effect = 2, Dub = 3 };
ENUM_NAMES(AudioLayerType, Background, Surround, Effect, Dub)

// Only `building` has an effect: such a sound ends when the next building's begins (AudioSystem::PlayBuilding). The
// others just sort the list.
enum class EnumSoundSystemType {
    UI = 0,
    RTS = 1,
    build = 2,
    building = 3,
    home = 4,
    sales = 5,
    resource = 6,
    hero = 7,
    field = 8,
    sfx = 9,
    bgm = 10,
    dub = 11
};
ENUM_NAMES(EnumSoundSystemType, UI, RTS, build, building, home, sales, resource, hero, field, sfx, bgm, dub)

struct SoundCfgFile {
    std::string ID;  // also the clip's name in its bundle
    AudioLayerType Layer = AudioLayerType::Effect;
    EnumSoundSystemType SystemType = EnumSoundSystemType::UI;
    std::string AssetBunldeName;
    void ListFields(Fields& f) { f("id", ID)("layer", Layer)("systemType", SystemType)("bundle", AssetBunldeName); }
};

class SoundConfigContainer : public Component {
public:
    std::vector<SoundCfgFile> SoundConfigList;

    // Null when there is none; the first of a name wins. Defined in AudioManager.cpp.
    SoundCfgFile* GetSoundConfigInfo(const std::string& soundName);
    void ListFields(Fields& f) override { f("sounds", SoundConfigList); }

private:
    OrderedMap<std::string, SoundCfgFile*> mByName;
};
