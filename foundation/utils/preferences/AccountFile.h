#pragma once
// Where the device keeps its account. The login writes it; preferences of one user or zone take their keys from it.

#include "foundation/utils/preferences/MiniConfigFile.h"

namespace AccountFile {

constexpr const char* isInFile = "account_v2";  // set once the values have moved here from the preferences

MiniConfigFile& File();
// A value of the file, or of the preferences before it was moved.
std::string StoredText(const std::string& key, const std::string& otherwise = "");
int32_t StoredNumber(const std::string& key, int32_t otherwise);

}  // namespace AccountFile
