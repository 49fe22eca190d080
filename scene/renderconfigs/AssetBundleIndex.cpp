/*
 * Finds the position of a bundle in the list by its name, and the kind of an asset by its path.
 * Positions come from a dictionary that the first lookup builds from infoList. Once filled, it
 * doesn't follow the list, so RefreshBundleDictionary has to run after a change. Both forms of
 * VerifyAssetIndex go through that lookup and rewrite the names that they are given.
 */
#include "scene/renderconfigs/AssetBundleIndex.h"

#include <filesystem>

#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace fs = std::filesystem;

// ---- a bundle ----

bool AssetBundleInfo::HasAsset(std::string_view name) const {
    // For "Assets/Art/Hero.asset" the whole path, "Hero.asset" and "Hero" match. A folder such as
    // "Art" doesn't, nor does a part of a name.
    return std::any_of(assetList.begin(), assetList.end(), [&](const std::string& asset) {
        const fs::path path(asset);
        return SameIgnoringCase(asset, name) || SameIgnoringCase(path.filename().string(), name) ||
               SameIgnoringCase(path.stem().string(), name);
    });
}

// True if all bits of the wanted flag are set, so asking for None (0) gives true whatever is
// stored.
bool AssetBundleInfo::HasFlag(InfoFlag wanted) const {
    return (static_cast<int>(flag) & static_cast<int>(wanted)) == static_cast<int>(wanted);
}

void AssetBundleInfo::AddFlag(InfoFlag more) {
    flag = static_cast<InfoFlag>(static_cast<int>(flag) | static_cast<int>(more));
}

void AssetBundleInfo::ListFields(Fields& f) {
    f("project", project)("index", index)("type", type)("bundleName", bundleName)("flag", flag);
    f("assetList", assetList)("dependencies", dependencies)("encrypted", bEncrypted);
}

// ---- all of them ----

void AssetBundleIndex::RefreshBundleDictionary() {
    bundleDic.Clear();
    for (size_t i = 0; i < infoList.size(); ++i) bundleDic.Set(infoList[i].bundleName, static_cast<int32_t>(i));
}

// If the name isn't found, index keeps its value, and the callers rely on that. While the list is
// empty, the dictionary is rebuilt at each call, which costs little.
bool AssetBundleIndex::TryGetAssetBundleIndex(const std::string& bundleName, int32_t& index) {
    if (bundleDic.IsEmpty()) RefreshBundleDictionary();
    const int32_t* found = bundleDic.Find(bundleName);
    if (found) index = *found;
    return found;
}

void AssetBundleIndex::VerifyAssetIndex(bool bEncrypt, std::vector<std::string>& assetNames,
                                        std::vector<int32_t>& assetIndexs) {
    // Only ever grows: entries beyond the names stay as they are. New ones start at 0, which is
    // also the position of the first bundle.
    if (assetIndexs.size() < assetNames.size()) assetIndexs.resize(assetNames.size());
    for (size_t i = 0; i < assetNames.size(); ++i) {
        std::string& name = assetNames[i];
        if (name.empty()) {
            assetIndexs[i] = -1;
            continue;
        }
        // The lookup has to come before the name gets its final ending. When encrypted,
        // "tanks.data" is looked up as "tanks.ab", otherwise as it stands; in both cases it leaves
        // as "tanks.assetbundle". A name without an ending gets one appended.
        TryGetAssetBundleIndex(bEncrypt ? fs::path(name).replace_extension(".ab").string() : name, assetIndexs[i]);
        name = fs::path(name).replace_extension(".assetbundle").string();
    }
}

void AssetBundleIndex::VerifyAssetIndex(bool bEncrypt, std::vector<std::string>& assetNames,
                                        std::vector<std::string>& assetIndexs) {
    // Neither a position nor the -1 of an empty name, so an entry that still holds it after the
    // lookup wasn't found, and its text stays.
    constexpr int32_t unknown = -2;
    if (assetIndexs.size() < assetNames.size()) assetIndexs.resize(assetNames.size());
    std::vector<int32_t> found(assetNames.size(), unknown);
    VerifyAssetIndex(bEncrypt, assetNames, found);
    for (size_t i = 0; i < found.size(); ++i)
        if (found[i] != unknown) assetIndexs[i] = std::to_string(found[i]);
}

ManifestType AssetBundleIndex::GetManifestType(std::string_view path) {
    // The first that the folder's name holds: "weaponeffects" are effects.
    constexpr std::pair<std::string_view, ManifestType> kinds[] = {{"audiosource", ManifestType::audiosource},
                                                                   {"effect", ManifestType::effect},
                                                                   {"hero", ManifestType::hero},
                                                                   {"item", ManifestType::item},
                                                                   {"scene", ManifestType::scene},
                                                                   {"ui", ManifestType::ui},
                                                                   {"weapon", ManifestType::weapon},
                                                                   {"entity", ManifestType::entitie},
                                                                   {"index", ManifestType::index}};
    // A copy, as the separators are changed in it. The parts are views into it, so it has to
    // outlive them.
    std::string plain(path);
    std::replace(plain.begin(), plain.end(), '\\', '/');
    const std::vector<std::string_view> parts = Split(plain, '/');
    if (parts.size() < 3) return ManifestType::none;
    // Upper and lower case differ here, and any part of the folder's name counts: "equipment"
    // holds "ui". The order of the kinds therefore decides when several match.
    for (const auto& [text, type] : kinds)
        if (parts[2].find(text) != std::string_view::npos) return type;
    return ManifestType::none;
}
