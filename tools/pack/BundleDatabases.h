#pragma once
// The databases that tell the client which bundles there are. content/groups.txt names the groups that are downloaded;
// all else ships with the client:
//
//   hero3d {"storage": "Scene", "priority": 3, "bundles": ["hero3d/*"]}

#include "assets/bundles/AssetBundleLocator.h"
#include "engine/assets/Bundle.h"
#include "tools/pack/Packer.h"

struct BundleDraft {
    std::string name, file;  // without its ending; the first file that it was made from
    std::vector<PackedAsset> assets;
    std::vector<std::string> needed;  // other drafts
    std::string bytes;
};

// A database with its bundles, which are made from a folder of content/.
struct BundleStorage {
    EnumLoaderType type;
    std::string content, folder, database;  // the last two as AssetBundleLoader asks for them
    std::map<std::string, BundleDraft> drafts;
};

// Adds the bundles' files, too, and takes their bytes.
void WriteBundleDatabases(PackRun& run, std::span<BundleStorage> storages);
