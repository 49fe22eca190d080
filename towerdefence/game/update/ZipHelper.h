#pragma once
// Folders into zip archives and back. A password, unless it is empty, encrypts in the format's traditional way.
// A folder or archive that isn't there throws; any other failure goes to the tower defence's own log. Only tests use
// it.

#include <optional>
#include <string>

namespace TD::ZipHelper {

// The archive bears the folder's name, unless it is given another.
void CompressDirectory(const std::string& directory, const std::string& compressedDirectory,
                       const std::string& aliasFileName = "", const std::string& password = "");
std::optional<std::string> CompressDirectoryBytes(const std::string& directory, const std::string& password = "");
// Nothing is written outside the folder. It stops at the first entry that can't be read.
void UnCompressFile(const std::string& compressedFile, const std::string& directory, const std::string& password,
                    bool overWrite);

}  // namespace TD::ZipHelper
