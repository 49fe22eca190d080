#pragma once
// The lists of the best players and alliances.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class RankSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    void ShowRankView() { Unbuilt(); }
};
