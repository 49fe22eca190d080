#pragma once
// Files and folders that must be there. False after a line in the log. Only tests use them.

#include <string>

namespace FileHelper {
bool CreateEmptyFile(const std::string& path);  // one that exists stays as it is
}
namespace DirectoryHelper {
bool CreateDirectory(const std::string& path);  // with its parents
}

// Reads a whole file at an address ("file://", "http://") while its caller waits.
class BytesFileReader {
public:
    explicit BytesFileReader(std::string path) : Path(std::move(path)) {}
    bool Load();

    std::string Path, Content;
};
