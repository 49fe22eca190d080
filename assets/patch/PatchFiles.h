#pragma once
// Two small text files that describe a patch: its version and its files. The values of a line are separated by commas;
// the first empty line ends a file.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"

struct VersionConfig {
    int32_t m_AppVersion = 0;
    int32_t m_ResVersion = 0;
    std::string m_ServerConfigUrl;
    std::string m_PatchUrl;
    std::string m_AppDownloadUrl;
    std::string m_IsFirstConfigFile = "true";  // only kept: nobody asks for it

    // What went wrong, or none.
    std::optional<std::string> Read(const std::string& filePath);
    std::optional<std::string> Write(const std::string& filePath) const;
    // The same from the file's text; a line without a comma throws.
    std::optional<std::string> ReadText(std::string_view text);
};

struct PatchFileInfo {
    std::string m_FileName;  // below the patch's root
    std::string m_FileMd5;
    int64_t m_FileSize = 0;
};

// Whether a file of this name lies below the patch's root.
bool StaysBelowRoot(std::string_view name);

class FileListInfo {
public:
    // Of several lines for one file, the first counts. Throws for a line that can't be read, and for a name that leads
    // out of the patch's root; what came before stays.
    void ReadFileList(std::string_view text);
    std::string WriteFileList() const;
    OrderedMap<std::string, PatchFileInfo>& GetFileList() { return mFiles; }

private:
    OrderedMap<std::string, PatchFileInfo> mFiles;
};
