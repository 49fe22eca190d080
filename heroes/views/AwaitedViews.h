#pragma once
// Where a hero gains levels, stars and ranks.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class HeroPromotionView : public Counted {
public:
    void DoUpgradeStarAni() { Unbuilt(); }
    void DoUpgradeLevelAni(int32_t levels) { Unbuilt(); }
};
