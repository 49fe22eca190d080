#pragma once
// Met when he has a building of the kind at the level.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/buildings/control/BuildController.h"

enum class EnumBuildingUpgradeConditionSource { Building = 0, Science = 1 };

class UpgradeConditionBuilding : public IUpgradeCondition {
public:
    UpgradeConditionBuilding(EnumBuildingType type, int32_t level)
        : IUpgradeCondition(EnumConditionType::Building), BuildType(type), NeedLevel(level) {}

    const EnumBuildingType BuildType;
    const int32_t NeedLevel;

    void OnMade() override;
    void UpdateCondition();
    void ClearBindings() override;

private:
    DisposableGroup mWatching;  // only while it isn't met
};

// Only the row of a building's upgrade has a button.
class UpgradeConditionBuildingItemAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    UpgradeConditionBuildingItemAdapter(const Ref<UpgradeConditionBuilding>& condition,
                                        EnumBuildingUpgradeConditionSource source)
        : DefaultUpgradeConditionItemAdapter(condition),
          ShowOperationButton(source == EnumBuildingUpgradeConditionSource::Building),
          mCondition(condition) {}

    BuildPosCallback ClickCallback;  // gets the building, or a seat for it
    bool ShowOperationButton;

    std::string GetIcon() override;
    std::string GetNameLabelText() override;
    bool GetYesSpriteVisible() override { return mCondition->IsConditionOk; }
    bool GetNoSpriteVisible() override { return !mCondition->IsConditionOk; }
    bool GetOperationVisible() override;
    std::string GetOperationText() override;
    Callback<> GetOperationCallback() override { return {this, &UpgradeConditionBuildingItemAdapter::Operation}; }
    void Operation();

private:
    const Ref<UpgradeConditionBuilding> mCondition;
};
