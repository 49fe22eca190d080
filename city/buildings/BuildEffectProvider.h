#pragma once
// What the player's buildings give to rule values: effects of a kind of building from a level on, and values of single
// buildings.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/Unbuilt.h"

class BuildingModel;
class BuildingSystem;
struct BuildIncrease_BuffParam;

class BuildEffectProvider : public KelSystemController<BuildingSystem>,
                            public IBuildLevelEffectProviderInterface,
                            public IFunBuildEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    EffectValue GetEffectValue(BuildLevelEffect effect, const AbsBuffParam* param) override;
    EffectValue GetEffectValue(FunBuildEffect effect, const AbsBuffParam* param) override;
    static bool IsAbsoluteAValue(BuildLevelEffect effect);  // all others are percentages

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    EffectValue ParaOfStable(std::string BuildingModel::* para) const;
    EffectValue BoostedOutput(const BuildIncrease_BuffParam& param) const;
};

// The basic value of the DefenseValueLine of the highest wall; 0 without one.
inline int64_t BasicWallDefense() { return Unbuilt(); }
