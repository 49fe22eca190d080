#pragma once
// What the server marks on the mini-map, by the kinds of markers.

#include <vector>

#include "net/data/SFSObject.h"

// The order matters: kingdoms other than his own don't show the markers from AllianceMark on. Nothing marks Throne,
// TopPlayers, HighLand, Arean, SuperWeapon and MilitaryBase: the big throne is the Relic, small ones are StrongHolds.
enum class EnumMiniMapType {
    Self = 0,
    Chief,
    Member,
    Enemy,
    Relic,
    Throne,
    Territory,
    StrongHold,
    TopPlayers,
    HighLand,
    Shishi,
    Arean,
    SuperWeapon,
    MilitaryBase,
    CrossDefend,
    AllianceCrossDefend,
    AllianceMark = 100,
    AllianceArena,
    BattleLeague,
    ToySoldierHq,
    AllianceFriend,
    NationWarMianFlag,
    NationWarWinner
};

struct MiniMapModel {
    using Points = std::vector<int64_t>;  // location ids

    explicit MiniMapModel(const SFSObject& reply);

    int64_t PointId = 0;  // the alliance's leader
    Points MemberPointIds, AllianceFriends, EnemyIds, TerritoryPointIds;
    Points CksPointIds;  // Shishi: marked like enemies. Live servers may send them
    Points Sids;         // small thrones, in the order of their kinds
    Points WeaponIds;    // super weapons: not drawn
    Points CrossDefends, AllianceCrossDefends, AllianceArenaBase, AllianceArenaCenter, BattleLeagues;
    Points NationWarMainFlags, NationWarWinners;
    std::vector<std::pair<int32_t, Points>> ToySoldierHq;  // by EnumToySoldierHqTransferType
};
