#pragma once
// A team of the world arena in the march screen.

#include "airforce/core/AirforceTypes.h"
#include "city/troops/formations/FormationInitializers.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

namespace WorldArena {

// A team to be edited, from what the other teams leave free. One without heroes begins with the best free ones. Its
// soldiers are chosen anew each time that it is opened.
class WorldArenaBattleFormationInitializer : public SavedFormationInitializer {
public:
    explicit WorldArenaBattleFormationInitializer(const Ref<SavedMarchFormationInfo>& team);
    void InitArmies(FormationContext& context) override;
};

// The team as the server holds it, only to be looked at. Kinds of soldiers of which none is at home aren't listed,
// though they fight.
class WorldArenaViewFormationInitializer : public SavedFormationInitializer {
public:
    using SavedFormationInitializer::SavedFormationInitializer;
    void InitArmies(FormationContext& context) override;
};

// Offers the march screen the heroes who are in none of his other teams of this arena.
class HeroWorldArenaDataProvider : public HeroBehaviorMarchDataProvider {
public:
    HeroCards GetUsableHeroList() override;
};

bool IsPlaneFree(EnumPlaneType plane);  // for the team in the march screen

}  // namespace WorldArena
