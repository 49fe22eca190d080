#pragma once
// Takes names from the paths of bundles, and walks, empties or copies whole folders. An error of the file system is
// thrown, and leaves the operation half done. Only tests use it.

#include <string>
#include <vector>

#include "engine/core/Callback.h"

namespace FileExtension {

// ---- names ----
std::string GetBundleName(const std::string& bundleName);  // ends in ".assetbundle", unless that is anywhere in it
std::string GetAssetName(const std::string& bundleName);   // of "home/prefab/tank.assetbundle": "tank"
std::string GetSuffix(const std::string& path);            // from the last dot on, wherever that stands

// ---- folders ----
using Chooser = Function<bool, std::string>;  // asked with a path, or with a file's name
// Each file that isn't rejected: the root in front of it, and its path from there on. Rejected folders aren't entered.
void ScanFolder(const std::string& folderPath, std::string rootFolder, const Chooser& filter,
                const Callback<std::string, std::string>& call);
void CleanFolder(const std::string& folderPath);  // the folder itself stays, empty
// Folders of these names are left out at any depth. No file is overwritten.
void CopyFolder(const std::string& srcFolder, const std::string& dstFolder,
                const std::vector<std::string>& excludeFolders);
// Without files of these endings, those that aren't retained, and what version control keeps.
void CopyFolderWithoutFileExtensions(const std::string& srcFolder, const std::string& dstFolder,
                                     const Chooser& retainFunc, const std::vector<std::string>& excludeFileExtentions);

}  // namespace FileExtension
