#pragma once
// Whole files, and the folders that the program may count on. Paths end without "/".

#include <optional>
#include <string>
#include <string_view>

namespace Files {

std::string DataFolder();     // of the player: settings, downloads, logs; made when missing
std::string ProgramFolder();  // where the program stands, with what was packed for it

bool Exists(const std::string& path);                      // and is a file
std::optional<std::string> Read(const std::string& path);  // none when it can't be read
// Writes beside it, then moves into place: the file is the old one or the new one, never a half. Makes its folder.
// False, after a line in the log, when that fails.
bool Write(const std::string& path, std::string_view bytes);

}  // namespace Files
