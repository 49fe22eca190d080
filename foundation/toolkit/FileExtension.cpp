/*
 * Derives bundle and asset names from paths, and walks, empties and copies folder trees. Both
 * public copy functions turn backslashes into slashes and hand over to one recursive Copy,
 * differing only in which folders and files they leave out. Failures of the file system surface as
 * exceptions from std::filesystem.
 */
#include "foundation/toolkit/FileExtension.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

constexpr std::string_view bundleSuffix = ".assetbundle";
const std::vector<std::string> ignoredFolders = {".svn", ".git"};

std::string WithSlashes(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

bool Has(const std::vector<std::string>& list, const std::string& text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

// Excluded names match folders at any depth, and isCopied sees the bare file name, not its path.
// An empty isCopied admits every file.
void Copy(const fs::path& from, const fs::path& to, const std::vector<std::string>& excludeFolders,
          const FileExtension::Chooser& isCopied) {
    fs::create_directories(to);
    for (const fs::directory_entry& each : fs::directory_iterator(from)) {
        const fs::path name = each.path().filename();
        if (each.is_directory()) {
            if (!Has(excludeFolders, name)) Copy(each, to / name, excludeFolders, isCopied);
        } else if (!isCopied || isCopied(name)) {
            // Throws if the target file already exists, so a copy over an earlier one stops here.
            fs::copy_file(each, to / name);
        }
    }
}

}  // namespace

std::string FileExtension::GetBundleName(const std::string& bundleName) {
    return bundleName.find(bundleSuffix) == bundleName.npos ? bundleName + std::string(bundleSuffix) : bundleName;
}

// "ui/main.assetbundle" gives "main". Without a slash, npos + 1 wraps to 0 and the whole name
// stays.
std::string FileExtension::GetAssetName(const std::string& bundleName) {
    const std::string path = bundleName.substr(0, bundleName.rfind(bundleSuffix));
    return path.substr(path.rfind('/') + 1);
}

// The dot is part of the result: "a.tar.gz" gives ".gz".
std::string FileExtension::GetSuffix(const std::string& path) {
    const size_t dot = path.rfind('.');
    return dot == path.npos ? "" : path.substr(dot);
}

void FileExtension::ScanFolder(const std::string& folderPath, std::string rootFolder, const Chooser& filter,
                               const Callback<std::string, std::string>& call) {
    rootFolder = WithSlashes(std::move(rootFolder));
    std::vector<std::string> files;
    for (const fs::directory_entry& each : fs::directory_iterator(folderPath)) {
        // True means skip here, the reverse of the choosers for copying; a skipped folder is not
        // entered.
        if (filter(each.path().string())) continue;
        if (each.is_directory())
            ScanFolder(each.path(), rootFolder, filter, call);
        else
            files.push_back(WithSlashes(each.path()));
    }
    // Files are reported after those of the subfolders. With root "a/b", "a/b/c/d.txt" is passed
    // as "/c/d.txt"; rootFolder has to occur in the path.
    for (const std::string& file : files) call(rootFolder, file.substr(file.find(rootFolder) + rootFolder.size()));
}

// The folder itself stays; a missing one is left missing.
void FileExtension::CleanFolder(const std::string& folderPath) {
    if (!fs::is_directory(folderPath)) return;
    for (const fs::directory_entry& each : fs::directory_iterator(folderPath)) fs::remove_all(each);
}

void FileExtension::CopyFolder(const std::string& srcFolder, const std::string& dstFolder,
                               const std::vector<std::string>& excludeFolders) {
    Copy(WithSlashes(srcFolder), WithSlashes(dstFolder), excludeFolders, {});
}

void FileExtension::CopyFolderWithoutFileExtensions(const std::string& srcFolder, const std::string& dstFolder,
                                                    const Chooser& retainFunc,
                                                    const std::vector<std::string>& excludeFileExtentions) {
    // Excluded extensions need their dot, as GetSuffix returns it. An exclusion wins even if
    // retainFunc would keep the file.
    Copy(WithSlashes(srcFolder), WithSlashes(dstFolder), ignoredFolders, [&](const std::string& file) {
        return !Has(excludeFileExtentions, GetSuffix(file)) && (!retainFunc || retainFunc(file));
    });
}
