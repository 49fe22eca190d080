#pragma once
// The heroes that can be picked for the world arena.

#include "engine/core/Unbuilt.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

class HeroWorldArenaDataProvider : public HeroBehaviorMarchDataProvider {
public:
    HeroCards GetUsableHeroList() override { return Unbuilt(); }
};
