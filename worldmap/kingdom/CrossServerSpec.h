#pragma once
// What each way to another server is called, costs and how long it is open.

#include <cstdint>
#include <string>

#include "config/types/ItemIds.h"

enum class EnumCrossServerType {
    None = 0,
    CrossKingdom,
    ArcadeGame,
    NewPlayer,
    FourKing,
    AllianceBattle,
    BigSmash,
    SinglePVP,
    BattleLeague,
    FreeMigration,
    ToySoldierHq,
    MergeEvent,
    NationWar
};

namespace CrossServerSpec {

constexpr int32_t ITEM_NEW_PLAYER_FREE_MOVE_CITY = ItemIds::BeginnersRelocator;

std::string GetName(EnumCrossServerType type);
std::string GetDesc(EnumCrossServerType type);
int32_t GetRequiredToolId(EnumCrossServerType type);  // 0: none
bool ShouldShowCountingDown(EnumCrossServerType type);
int32_t GetEndDurationInSec(EnumCrossServerType type);  // negative once it is over

}  // namespace CrossServerSpec
