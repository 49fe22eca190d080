#pragma once
// The kinds of asset bundles, and named records that a scene may keep. Only tests use the records.

#include "engine/object/Component.h"

enum class ManifestType : int32_t {
    none = 0,
    scene = 1,
    hero = 2,
    effect = 3,
    ui = 4,
    weapon = 5,
    item = 6,
    audiosource = 7,
    index = 8,
    entitie = 9
};
ENUM_NAMES(ManifestType, none, scene, hero, effect, ui, weapon, item, audiosource, index, entitie)
ManifestType String2ManifestType(std::string_view str);  // in the same letters; none for any other text

struct ConfigContent {
    std::string configName;
    int32_t type = 0, target = 0;  // codes of the scene's own
    std::vector<int32_t> numbers;
    std::vector<std::string> contents;
    void ListFields(Fields& f);
};

struct ConfigRecords : ConfigContent {
    std::string name;
    std::vector<ConfigContent> ExtensionList;  // more of the same record
    void ListFields(Fields& f);
};

class TransformRecords : public Component {
public:
    std::vector<ConfigRecords> ConfigList;

    const ConfigRecords* GetRecord(std::string_view name) const;
    void ChangeRecord(const ConfigRecords& record);  // or adds it
    // Of the first record with a part of its name, whatever the case: its own content, or the extension of that name.
    void ClearRecord(std::string_view shortName, std::string_view configName);

    struct ResName {
        std::string bundleName, assetName;  // both empty for a path without bundle
    };
    static ResName GetLoadResName(std::string name);  // of an asset's path in the project

    void ListFields(Fields& f) override { f("configList", ConfigList); }
};
