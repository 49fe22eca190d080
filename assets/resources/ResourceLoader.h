#pragma once
// Opens the files that ship with the client (internal) and those in the player's data folder (external). Containers are
// unwrapped, so that callers always read the plain content.

#include <memory>

#include "engine/io/Stream.h"

class ZipFile;

namespace ResourceLoader {

constexpr const char* ContainerKeyPath = "container.key";  // the packaged file with the containers' key

// None, after a line in the log, when it can't be opened.
Ref<Stream> OpenInternalResourceStream(const std::string& assetPath);
bool IsInternalResourceExist(const std::string& assetPath);
// Relative to the player's data folder, or an absolute path.
Ref<Stream> OpenExternalResourceStream(const std::string& assetPath);
bool IsExternalResourceExist(const std::string& assetPath);

}  // namespace ResourceLoader

// The package, opened at the first use of ResourceLoader.
class ZipResourceManager {
public:
    static constexpr const char* PathRoot = "assets/";  // of all packaged files

    explicit ZipResourceManager(std::string zipFilePath);
    ~ZipResourceManager();

    bool Initialize();
    bool IsResourceExist(const std::string& resourcePath) const;
    // Inflated when the entry is; none when it isn't there.
    Ref<Stream> OpenResourceStream(const std::string& resourcePath) const;

private:
    std::string mZipFilePath;
    std::unique_ptr<ZipFile> mZipFile;
};
