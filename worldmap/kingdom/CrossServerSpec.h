#pragma once
// The ways to another server. The first four also have a name, a price and an end for the alert before the move.

#include <cstdint>
#include <string>

#include "config/types/ItemIds.h"

enum class EnumCrossServerType {
    None = 0,
    CrossKingdom,  // "Kingdom Raid"
    ArcadeGame,    // "Arena"
    NewPlayer,     // for good, like FreeMigration
    FourKing,      // "War of the Camps"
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
