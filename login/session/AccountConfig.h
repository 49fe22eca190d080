#pragma once
// What the device remembers of the player's account and server, in a small file of its own. Older clients kept it in
// the preferences, or in files of their own; it is moved over once.

#include <string>

struct GameServerInfo;

namespace AccountConfig {

std::string GameUid();
std::string GameZone();

void ReadFromLocal(GameServerInfo& server);
void Save2Local(const GameServerInfo& server);
void UpdateUserId(const std::string& gameUid, const std::string& uuid);

}  // namespace AccountConfig
