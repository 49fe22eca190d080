#pragma once
// The folders of the client's files. Their paths end in "/". Those of packaged files are relative to the package's
// root; downloaded and written files are in the player's data folder.

#include <string>

namespace AssetBundleSpec {

constexpr const char* AssetBundleExt = ".assetbundle";

// True: packaged files are read from the package beside the program, as on a phone. False: from plain files in a folder
// of the same name. To use another package, set this before the first file is read.
bool ResourceTest();
void SetResourceTest(bool on);
std::string PackagePath();
void SetPackagePath(std::string path);

}  // namespace AssetBundleSpec

namespace LocalSpecialDirectorySpec {

constexpr const char* PlatformName = "android";  // this client uses the phones' content

// Of packaged files. The player's folder is Files::DataFolder().
constexpr const char* DataFolder = "data/";
constexpr const char* LocalBundleFolder = "data/Bundles/";
constexpr const char* LangFolder = "data/Lang/";
constexpr const char* ConfigFolder = "data/Config/";

// The same in the player's folder. Made when missing; one that can't be made is logged and throws.
std::string RemoteDownloadedDataFolder();
std::string RemoteDownloadedBundleFolder();
std::string RemoteDownloadedBundlePlatformFolder();
std::string RemoteDownloadedDataFileFolder(const std::string& folderName);

}  // namespace LocalSpecialDirectorySpec
