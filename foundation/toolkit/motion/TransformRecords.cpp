/*
 * Keeps named records in a list that is searched from the front, so the first match counts. Also
 * turns texts into bundle kinds and asset paths into the names to load by.
 */
#include "foundation/toolkit/motion/TransformRecords.h"

#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

ManifestType String2ManifestType(std::string_view str) {
    for (ManifestType each : EnumValues<ManifestType>())
        if (EnumText(each) == str) return each;
    return ManifestType::none;
}

void ConfigContent::ListFields(Fields& f) {
    f("configName", configName)("type", type)("target", target)("numbers", numbers)("contents", contents);
}

void ConfigRecords::ListFields(Fields& f) {
    ConfigContent::ListFields(f);
    f("name", name)("extensionList", ExtensionList);
}

// The pointer leads into ConfigList, so don't keep it across a change of the list: adding a record
// may move them all.
const ConfigRecords* TransformRecords::GetRecord(std::string_view name) const {
    for (const ConfigRecords& each : ConfigList)
        if (each.name == name) return &each;
    return nullptr;
}

void TransformRecords::ChangeRecord(const ConfigRecords& record) {
    for (ConfigRecords& each : ConfigList)
        if (each.name == record.name) {
            each = record;
            return;
        }
    ConfigList.push_back(record);
}

void TransformRecords::ClearRecord(std::string_view shortName, std::string_view configName) {
    const std::string part = LowerAscii(std::string(shortName));
    for (ConfigRecords& each : ConfigList) {
        if (LowerAscii(each.name).find(part) == std::string::npos) continue;
        if (each.configName == configName) {
            // The cast limits the reset to the ConfigContent part; the record's name and its
            // extensions stay.
            static_cast<ConfigContent&>(each) = {};
            return;
        }
        auto& extensions = each.ExtensionList;
        auto found = std::find_if(extensions.begin(), extensions.end(),
                                  [&](const auto& one) { return one.configName == configName; });
        if (found != extensions.end()) extensions.erase(found);
        // The search ends at the first record whose name matches, even if it has no such
        // extension.
        return;
    }
}

// For example, "Assets\Game\Res\UI\Main.prefab" becomes "assets/game/res/ui/main", which gives the
// bundle "ui/main" and the asset "main". A path of three parts or fewer gives two empty names.
TransformRecords::ResName TransformRecords::GetLoadResName(std::string name) {
    constexpr size_t levelsAbove = 3;  // folders of the project that hold the bundles
    std::replace(name.begin(), name.end(), '\\', '/');
    name = Replaced(LowerAscii(name), ".prefab", "");
    const std::vector<std::string_view> parts = Split(name, '/');
    if (parts.size() <= levelsAbove) return {};
    // The parts are views into name, so the distance between the pointers is the offset of the
    // fourth part. Don't change name between the split and this line.
    const auto start = static_cast<size_t>(parts[levelsAbove].data() - name.data());
    return {name.substr(start), std::string(parts.back())};
}
