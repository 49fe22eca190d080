#pragma once
// What the device remembers of the player's account.

#include <string>

namespace AccountConfig {

std::string GameUid();
std::string GameZone();

}  // namespace AccountConfig
