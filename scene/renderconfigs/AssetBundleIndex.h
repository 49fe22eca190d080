#pragma once
// The list of a project's bundles. Other assets refer to a bundle by its position here. Nobody uses it yet.
// Project and flag are only stored: nothing here depends on them.

#include "foundation/toolkit/motion/TransformRecords.h"

enum class AssetBundleProject { Tarnwright = 0, UI = 1 };
ENUM_NAMES(AssetBundleProject, Tarnwright, UI)

enum class InfoFlag { None = 0, ResFile = 1 };
ENUM_NAMES(InfoFlag, None, ResFile)

struct AssetBundleInfo {
    AssetBundleProject project = AssetBundleProject::Tarnwright;
    int32_t index = 0;
    ManifestType type = ManifestType::none;
    std::string bundleName;
    InfoFlag flag = InfoFlag::None;
    std::vector<std::string> assetList;  // the paths of its assets
    std::vector<int32_t> dependencies;   // positions of the bundles that it needs
    bool bEncrypted = false;

    bool HasAsset(std::string_view name) const;  // its path, or its file's name with or without ending; ignores case
    bool HasFlag(InfoFlag wanted) const;
    void AddFlag(InfoFlag more);
    void ListFields(Fields& f);
};

class AssetBundleIndex : public Component {
public:
    AssetBundleProject project = AssetBundleProject::Tarnwright;
    std::vector<AssetBundleInfo> infoList;

    // After the list has changed. Of two bundles of one name the later one is found.
    void RefreshBundleDictionary();
    bool TryGetAssetBundleIndex(const std::string& bundleName, int32_t& index);

    // Normalizes the names of bundles, and fills in their positions: -1 for an empty name, unchanged if it isn't found.
    // Encrypted bundles are listed with the ending ".ab".
    void VerifyAssetIndex(bool bEncrypt, std::vector<std::string>& assetNames, std::vector<int32_t>& assetIndexs);
    void VerifyAssetIndex(bool bEncrypt, std::vector<std::string>& assetNames, std::vector<std::string>& assetIndexs);

    static ManifestType GetManifestType(std::string_view path);  // by the third of its folders

    void ListFields(Fields& f) override { f("project", project)("infoList", infoList); }

private:
    OrderedMap<std::string, int32_t> bundleDic;
};
