#pragma once
// What the template of a building says about it.

#include "engine/core/Enum.h"
#include "engine/object/Component.h"

// Chooses and scales the effects around a building; the camera aims higher at an L. No building is an M_2 now, but the
// effects are ready for it.
enum class HomeBuildingSize { None = 0, Gate = 1, S = 2, M = 3, M_2 = 4, L = 5, Max = 6 };
ENUM_NAMES(HomeBuildingSize, None, Gate, S, M, M_2, L, Max)

class HomeBuildingInfo : public Component {
public:
    HomeBuildingSize BuildingSize = HomeBuildingSize::None;
    std::string UnlockedEffectAssetBundleName, UnlockedEffectAssetName;

    bool HasUnlockedEffect() const {
        return !UnlockedEffectAssetBundleName.empty() && !UnlockedEffectAssetName.empty();
    }
    void ListFields(Fields& f) override {
        f("buildingSize", BuildingSize)("unlockedEffectAssetBundleName", UnlockedEffectAssetBundleName)(
            "unlockedEffectAssetName", UnlockedEffectAssetName);
    }
};
