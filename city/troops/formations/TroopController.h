#pragma once
// The formations in which troops march.

#include "config/types/ArmyType.h"
#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class SFSArray;

class TroopController {
public:
    int64_t GetMaxSoldier() const { return Unbuilt(); }  // of one march
    static bool CheckDistinationCanTroopArmyType(Ptr<class BaseTileModel> tile, ArmyType type) { return Unbuilt(); }
    void HandleTroopFormationData(const SFSArray& formations) { Unbuilt(); }
    void RequestLadderFormation(Callback<> onKnown) { Unbuilt(); }
    void RequestPeakBattleFormation(Callback<> onKnown) { Unbuilt(); }
};
