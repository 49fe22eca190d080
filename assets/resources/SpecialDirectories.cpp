/*
 * Holds the package setting in one shared slot and builds the player's folders. The functions of
 * AssetBundleSpec only read or change that slot. Those of LocalSpecialDirectorySpec put a relative
 * path together and hand it to CreatedFolder, which makes the folder on each call, so the caller
 * gets one that exists or an exception.
 */
#include "assets/resources/SpecialDirectories.h"

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"

namespace {

struct Source {
    bool fromPackage = true;
    std::string package = Files::ProgramFolder() + "/package";
};
Slot<Source> source;

// The one of this path in the player's folder.
std::string CreatedFolder(const std::string& path, const std::string& name) {
    const std::string folder = Files::DataFolder() + "/" + path;
    std::error_code error;
    // A folder that already exists is no error, so repeated calls are fine. Missing parents are
    // made too.
    std::filesystem::create_directories(folder, error);
    if (!error) return folder;
    Log::Error("LocalSpecialDirectorySpec: cannot create {0} folder:{1} {2}", name, folder, error.message());
    throw std::system_error(error, folder);
}

}  // namespace

bool AssetBundleSpec::ResourceTest() { return source->fromPackage; }
void AssetBundleSpec::SetResourceTest(bool on) { source->fromPackage = on; }
std::string AssetBundleSpec::PackagePath() { return source->package; }
void AssetBundleSpec::SetPackagePath(std::string path) { source->package = std::move(path); }

std::string LocalSpecialDirectorySpec::RemoteDownloadedDataFolder() {
    return CreatedFolder(DataFolder, "RemoteDownloadedDataFolder");
}
std::string LocalSpecialDirectorySpec::RemoteDownloadedBundleFolder() {
    return CreatedFolder(LocalBundleFolder, "RemoteDownloadedBundleFolder");
}
std::string LocalSpecialDirectorySpec::RemoteDownloadedBundlePlatformFolder() {
    // Gives "data/Bundles/android/" below the player's folder. The std::string is needed because
    // two character pointers can't be added.
    return CreatedFolder(std::string(LocalBundleFolder) + PlatformName + "/", "RemoteDownloadedBundlePlatformFolder");
}
std::string LocalSpecialDirectorySpec::RemoteDownloadedDataFileFolder(const std::string& folderName) {
    return CreatedFolder(DataFolder + folderName + "/", folderName);
}
