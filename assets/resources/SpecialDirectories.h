#pragma once
// Where the client's files lie. Folders end in "/". Packaged ones are relative to the package's root; what was downloaded
// or written lies in the player's data folder.

#include <string>

namespace AssetBundleSpec {

constexpr const char* AssetBundleExt = ".assetbundle";

// Packaged files are read out of the package that stands beside the program, as on a phone; switched off, from plain
// files in a folder of the same name. Whoever brings a package of his own sets it before the first file is read.
bool ResourceTest();
void SetResourceTest(bool on);
std::string PackagePath();
void SetPackagePath(std::string path);

}  // namespace AssetBundleSpec

namespace LocalSpecialDirectorySpec {

constexpr const char* PlatformName = "android";  // this client plays the phones' content

constexpr const char* DataFolder = "data/";
constexpr const char* LocalBundleFolder = "data/Bundles/";
constexpr const char* LangFolder = "data/Lang/";
constexpr const char* ConfigFolder = "data/Config/";

// Made when missing; one that can't be made is logged and throws.
std::string RemoteDownloadedDataFolder();
std::string RemoteDownloadedBundleFolder();
std::string RemoteDownloadedBundlePlatformFolder();
std::string RemoteDownloadedDataFileFolder(const std::string& folderName);

}  // namespace LocalSpecialDirectorySpec
