#pragma once
// A text file of plain runs and named regions, for tools that write such files:
//
//   plain text
//       #region fields
//   ...
//       #endregion
//
// Empty lines don't survive reading; regions don't nest. Only tests use it.

#include <string>
#include <vector>

struct FileSection {
    std::string tab;      // the indentation of a region's first line
    std::string flag;     // the region's name; "none" for plain text
    std::string content;  // its lines, each with "\r\n"
};

class TemplateFileContent {
public:
    // Adds the file's sections. If told to, it leaves out the lines with "#if" and "#endif" between regions.
    void ReadFile(const std::string& filePath, bool ignorIfMacro);
    FileSection* GetRegion(const std::string& region);          // none when there is none
    bool ContainedOriginally(const std::string& region) const;  // also as a part of a name
    void ReplaceRegion(const std::string& region, const std::string& content);
    void AddRegion(const std::string& tab, const std::string& region, const std::string& content);
    // Puts the added regions after the last one that was read, and leaves them out if there was none. An existing file
    // stays, unless it may be replaced.
    void WriteFile(const std::string& filePath, bool bOverride);

    std::vector<FileSection> Content;

private:
    void AddReadRegion(const FileSection& region);

    std::vector<FileSection> mAddedRegions;  // wait to be written
    size_t mLastRegion = 0;                  // its place in Content, counted from 1
};

namespace FileEncoding {
enum class Encoding { Default, Utf8, Utf16BigEndian, Utf16LittleEndian };
Encoding GetType(std::string_view firstBytes);  // by the byte-order mark
}  // namespace FileEncoding

namespace FileDelete {
// Deletes files below a folder that have this ending: those that `toDelete` names, and, if `notDelete` isn't empty, all
// that it doesn't name. The names are without the ending.
void DeleteFilesFromDirectory(const std::string& directory, const std::string& endwith,
                              const std::vector<std::string>& notDelete, const std::vector<std::string>& toDelete);
}  // namespace FileDelete
