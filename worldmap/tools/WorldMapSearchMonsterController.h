#pragma once
// Hunting monsters, and the box that enough hunts a day bring.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapSearchMonsterController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseSomeOtherInfo2(const SFSObject& data) { Unbuilt(); }
    void ProcessWorldMarchPushWin(const SFSObject& push) { Unbuilt(); }

    ReactiveProperty<int32_t> CurrentAttackMonsterNumber;
    int32_t MaxAttackMonsterNumber = 5;
    ReactiveProperty<bool> MonsterRewardStatus;  // the box is taken
};

struct FindMonsterRewardView {
    static void Open() { Unbuilt(); }
};
