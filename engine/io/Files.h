#pragma once
// Whole files, and the folders that the program may count on. Paths end without "/".

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Files {

std::string DataFolder();     // of the player: settings, downloads, logs; made when missing
std::string ProgramFolder();  // where the program stands, with what was packed for it

bool Exists(const std::string& path);                      // and is a file
std::optional<std::string> Read(const std::string& path);  // none when it can't be read
// Writes a new file and then renames it, so that a crash never leaves half a file. Creates the folder. Returns false,
// after a line in the log, when that fails.
bool Write(const std::string& path, std::string_view bytes);
void Remove(const std::string& path);  // a file, or a folder with all that is in it
// Keeps a lock on the file, which is made when missing, until this process ends, however that ends. False if it is
// locked already.
bool Lock(const std::string& path);
// Removes what Write has left below a folder in programs that were killed meanwhile, if it is older than that.
void RemoveRemains(const std::string& folder, int64_t beforeUtcMs);

// A safe file name for a text from outside: letters, digits, "-" and "_" stay, all else becomes "_".
std::string SafeName(std::string_view text);

struct Found {
    std::string path;
    int64_t accessedMs, writtenMs;  // UTC
};
// The files in a folder, and those in all folders below it, by path. A folder that isn't there has none.
std::vector<Found> FilesIn(const std::string& folder, bool withSubfolders = false);

}  // namespace Files
