/*
 * Finds files by path and hands out streams of their unwrapped content. Internal files come from
 * an archive if AssetBundleSpec::ResourceTest() holds, and otherwise from loose files below the
 * package path; external ones come from the data folder. The shared Package decides this once,
 * when it is made, and sets the containers' key then, ahead of the first internal file. Exceptions
 * while opening end here as a log line and a null stream.
 */
#include "assets/resources/ResourceLoader.h"

#include <memory>

#include "assets/resources/SpecialDirectories.h"
#include "assets/resources/ZipFile.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"

// ---- the package ----

namespace {

struct Package {
    Package() {
        // Without an archive zip stays null, which the functions below take as the sign to read
        // loose files.
        if (!AssetBundleSpec::ResourceTest()) return;
        zip = std::make_unique<ZipResourceManager>(AssetBundleSpec::PackagePath());
        // The result isn't needed: zip stays set after a failure, so there is no fallback to loose
        // files.
        zip->Initialize();
        if (!zip->IsResourceExist(ResourceLoader::ContainerKeyPath)) return;
        // Reads through zip directly. The functions of ResourceLoader would use the package that
        // is still being made, and would unwrap the file before there is a key.
        Guard("reading the package's key",
              [this] { Sugars::SetKey(zip->OpenResourceStream(ResourceLoader::ContainerKeyPath)->ReadToEnd()); });
    }
    std::unique_ptr<ZipResourceManager> zip;
};
Slot<Package> package;

std::string PathUnder(const std::string& folder, const std::string& path) {
    // An absolute path is taken as it is; "data/a" under "/home" becomes "/home/data/a".
    return path.starts_with('/') ? path : folder + "/" + path;
}

}  // namespace

ZipResourceManager::ZipResourceManager(std::string zipFilePath) : mZipFilePath(std::move(zipFilePath)) {}
// Defined here because the header only declares ZipFile, and unique_ptr needs the whole type to
// delete it.
ZipResourceManager::~ZipResourceManager() = default;

bool ZipResourceManager::Initialize() {
    try {
        mZipFile = std::make_unique<ZipFile>(Make<FileStream>(mZipFilePath));
        // Thrown so that a bad archive and an unreadable file share one handler and one log line.
        if (mZipFile->LoadHeader() != ZipFile::EnumErrorCode::NoError) throw std::runtime_error("this is no archive");
        return true;
    } catch (const std::exception& error) {
        Log::Error("ApkAssetManager.Load.error:{0}", error.what());
        return false;
    }
}

bool ZipResourceManager::IsResourceExist(const std::string& resourcePath) const {
    return mZipFile && mZipFile->IsResourceExist(PathRoot + resourcePath);
}

Ref<Stream> ZipResourceManager::OpenResourceStream(const std::string& resourcePath) const {
    if (!mZipFile) return nullptr;
    Ref<ZipFileEntryInputStream> entry = mZipFile->GetSubStreamForResourcePath(PathRoot + resourcePath);
    // A stored entry is read straight from the archive; only a deflated one takes the detour
    // below.
    if (!entry || !entry->IsDeflected()) return entry;
    // It works, but holds the whole file in memory. Our packer stores all files as they are.
    Log::Warning("Find deflected resource asset[{0}], please keep it away from aapt zip process.", resourcePath);
    return SugarHelper::InflateAll(entry, entry->OriginalSize());
}

// ---- files ----

Ref<Stream> ResourceLoader::OpenInternalResourceStream(const std::string& assetPath) {
    const char* error =
        package->zip ? "OpenInternalResourceStream_zip:error:{0}" : "OpenInternalResourceStream:error:{0}";
    try {
        if (package->zip) return SugarHelper::Unwrap(package->zip->OpenResourceStream(assetPath));
        return SugarHelper::Unwrap(Make<FileStream>(PathUnder(AssetBundleSpec::PackagePath(), assetPath)));
    } catch (const std::exception& caught) {
        Log::Error(error, caught.what());
        return nullptr;
    }
}

bool ResourceLoader::IsInternalResourceExist(const std::string& assetPath) {
    if (package->zip) return package->zip->IsResourceExist(assetPath);
    return Files::Exists(PathUnder(AssetBundleSpec::PackagePath(), assetPath));
}

Ref<Stream> ResourceLoader::OpenExternalResourceStream(const std::string& assetPath) {
    try {
        return SugarHelper::Unwrap(Make<FileStream>(PathUnder(Files::DataFolder(), assetPath)));
    } catch (const std::exception& caught) {
        Log::Error("OpenExternalResourceStream:error:{0}", caught.what());
        return nullptr;
    }
}

bool ResourceLoader::IsExternalResourceExist(const std::string& assetPath) {
    return Files::Exists(PathUnder(Files::DataFolder(), assetPath));
}
