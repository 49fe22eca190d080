#pragma once
// What a research needs.

#include "city/buildings/conditions/UpgradeCondition.h"

class ScienceUpgradeCondition : public IUpgradeCondition {
public:
    ScienceUpgradeCondition(int32_t scienceID, int32_t needLevel, int32_t hasLevel, std::string name)
        : IUpgradeCondition(EnumConditionType::Science),
          ScienceID(scienceID),
          NeedLevel(needLevel),
          HasLevel(hasLevel),
          Name(std::move(name)) {
        IsCanUp = IsConditionOk = hasLevel >= needLevel;
    }

    const int32_t ScienceID, NeedLevel, HasLevel;
    const std::string Name;
};
