#pragma once
// What the player's buildings give to rule values: effects of a kind of building from a level on, and values of single
// buildings.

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
    static float GetBuildLevelEffectValue(EnumBuildingType buildType, int32_t level);  // what that level adds
    static float GetBuildLevelEffectTotalValue(EnumBuildingType buildType, int32_t level, BuildLevelEffect type);
    static std::vector<BuildLevelEffect> GetBuildLevelEffectTypes(BuildLevelEffect type);  // some stand for three
    // The key of its name, with a place for the value or without; empty when it has none.
    static std::string GetLevelPriviligeDesc(BuildLevelEffect type, bool hasParms);

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

private:
    EffectValue ParaOfStable(int32_t para) const;
    EffectValue BoostedOutput(const BuildIncrease_BuffParam& param) const;
};

// What the highest wall holds without effects; 0 without one.
int64_t BasicWallDefense();
