#pragma once
// Hunting monsters, and the box that enough hunts a day bring.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class WorldMapSearchMonsterController : public Counted {
public:
    ReactiveProperty<int32_t> CurrentAttackMonsterNumber;
    int32_t MaxAttackMonsterNumber = 5;
    ReactiveProperty<bool> MonsterRewardStatus;  // the box is taken
};

struct FindMonsterRewardView {
    static void Open() { Unbuilt(); }
};
