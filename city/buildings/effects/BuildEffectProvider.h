#pragma once
// The effects of the player's buildings on attributes: those that a kind of building has from a level on, and the
// values of single buildings.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"

enum class EnumBuildingType : int32_t;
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

    // ---- for the panels ----
    static float GetBuildLevelEffectValue(EnumBuildingType buildType, int32_t level);  // what this level adds
    static float GetBuildLevelEffectTotalValue(EnumBuildingType buildType, int32_t level, BuildLevelEffect type);
    static std::vector<BuildLevelEffect> GetBuildLevelEffectTypes(BuildLevelEffect type);  // some combine three
    // The key of its name; empty if it has none. `hasParms`: of the name with a place for the value.
    static std::string GetLevelPriviligeDesc(BuildLevelEffect type, bool hasParms);

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    EffectValue ParaOfStable(int32_t para) const;
    EffectValue BoostedOutput(const BuildIncrease_BuffParam& param) const;
};

// The full defence of the highest wall without effects; 0 if he has no wall.
int64_t BasicWallDefense();
