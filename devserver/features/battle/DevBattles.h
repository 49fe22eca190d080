#pragma once
// The game server's battles, for the campaign's modes. Players' events: "rts.begins" with a fight's "level" and "type"
// (EnumRTSGameLevelValue), where a DevError keeps him out; "rts.fought" after each fight that was reported, and
// "rts.won" after those of the campaign that he has won, both with its "level".

#include "devserver/DevPlayer.h"

namespace DevBattles {

constexpr int32_t gveBases = 3, gveBaseId = 5000;  // those for which alliances fight: the first is 5001
inline bool IsGveBase(int32_t level) { return level > gveBaseId && level <= gveBaseId + gveBases; }

int32_t LevelOf(const SFSObject& body);  // of a fight's start or result

// A reply that starts a battle; `map` is one of the files' maps. A boss is its first unit. Many players hurt him, so
// his level, life and full life are given here and not by the map.
DevValue Enter(DevPlayer& player, const std::string& map, const std::vector<int32_t>& boss = {});
// The heroes who defend a level with their troops: a reply's "heros", by which the client knows those of the map.
DevValue EnemiesOf(DevPlayer& player, int32_t level);
int32_t LifeLeft(DevPlayer& player, int32_t level);  // of its buildings, in percent
void Rebuild(DevPlayer& player, int32_t level);

}  // namespace DevBattles
