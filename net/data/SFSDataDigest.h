#pragma once
// The digest that every command carries as "crc": the game server works out the same and refuses what was altered.

#include "net/data/SFSObject.h"

namespace SFSDataDigest {

constexpr const char* SKIP_SFS_KEY = "cmd_delay";  // left out, with all below it

// Texts count only once the login reply has asked for it.
std::string GetCommandDigest(const std::string& cmdName, const SFSObject& cmdBody);
std::string GetCommandDigest(const std::string& cmdName, const SFSObject& cmdBody, bool withTexts);

int64_t GetObjectDigest(const SFSObject& data, bool withTexts);  // a sum that wraps around
int64_t GetStringDigest(std::string_view str);                   // of its bytes
std::string GetSIByKey();                                        // the key that scrambles it

}  // namespace SFSDataDigest
