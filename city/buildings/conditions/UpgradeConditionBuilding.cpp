/*
 * Compares the highest level he has of one kind of building with a needed level, and presents the
 * result as a row with an icon, a label and a button. The test runs at the start and, until it
 * succeeds, after each change in the city's level table that concerns this kind. The button leaves
 * it to the build controller to find the building, or a seat for it.
 */
#include "city/buildings/conditions/UpgradeConditionBuilding.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"

void UpgradeConditionBuilding::OnMade() {
    UpdateCondition();
    if (IsConditionOk) return;
    const auto& levels = City().BuildMaxLevelDict;
    // The pack takes whatever else an event carries, so that one lambda serves additions and
    // replacements alike.
    auto onLevel = [this](EnumBuildingType type, auto...) {
        if (type == BuildType) UpdateCondition();
    };
    levels.ObserveAdd().Subscribe({this, onLevel}).AddTo(mWatching);
    levels.ObserveReplace().Subscribe({this, onLevel}).AddTo(mWatching);
}

void UpgradeConditionBuilding::UpdateCondition() {
    IsConditionOk = City().GetMaxLvOfBuildByType(BuildType) >= NeedLevel;
    IsCanUp = IsConditionOk;
    // With level 5 needed, reaching 5 ends the watch, so later changes no longer lead here.
    if (IsConditionOk) mWatching.Clear();
}

void UpgradeConditionBuilding::ClearBindings() {
    IUpgradeCondition::ClearBindings();
    mWatching.Clear();
}

std::string UpgradeConditionBuildingItemAdapter::GetIcon() {
    auto row = BuildingConfig::GetDataById(static_cast<int32_t>(mCondition->BuildType));
    return row ? row->Icon() : "";
}

std::string UpgradeConditionBuildingItemAdapter::GetNameLabelText() {
    auto row = BuildingConfig::GetDataById(static_cast<int32_t>(mCondition->BuildType));
    return (row ? Lang::GetString(row->Name) + " " : "") +
           BuildingUtils::GetBuildLevelDisplayText(mCondition->NeedLevel);
}

bool UpgradeConditionBuildingItemAdapter::GetOperationVisible() {
    if (!ShowOperationButton || mCondition->IsConditionOk) return false;
    // Without such a building the button stays, since it then leads to a seat.
    Ptr<BuildingModel> highest = City().getMaxLvBuildByType(mCondition->BuildType);
    return !highest || !highest->IsQueueRunning();
}

std::string UpgradeConditionBuildingItemAdapter::GetOperationText() { return Lang::GetString(Lang::GoToWork); }

void UpgradeConditionBuildingItemAdapter::Operation() {
    Systems().Building()->BuildController().GoToBuildOrBuildPos(mCondition->BuildType, ClickCallback, ClickCallback);
}
