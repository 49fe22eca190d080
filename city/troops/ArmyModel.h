#pragma once
// One kind of the player's troops or traps.

#include "config/ArmsTables.h"
#include "engine/reactive/ReactiveProperty.h"

class ArmyModel : public Counted {
public:
    int32_t Id = 0;
    Ptr<const ArmsConfigLine> ArmsConfig;
    bool isArmy = true;  // else a trap
    int32_t Level = 0, Speed = 0;
    float Power = 0, Upkeep = 0;
    int32_t Load = 0;                // that one of them carries
    ReactiveProperty<int32_t> Free;  // at home
    int32_t March = 0;               // on their way
};
