/*
 * Opens the troop screens through UIManager. Where a screen has a condition, such as a building,
 * an unlock or a base level, it is checked before the view is created, so a refused call leaves
 * nothing half open.
 */
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/operations/PanelSources.h"
#include "city/troops/strength/SoldierStrengthView.h"
#include "city/troops/views/ProductionSoldierView.h"
#include "city/troops/views/PromotionViews.h"
#include "city/troops/views/SpecialTrainingViews.h"
#include "city/troops/views/ViewTroopsView.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

void TroopsSystem::ShowTrainView(Ptr<BuildingLogic> logic) {
    if (logic) UIManager::CreateActionBarView<ProductionSoldierView>()->RefreshProductionUIByLogic(logic);
}

void TroopsSystem::ShowSpecialTrainView() {
    if (CheckUnlocked(EnumUnlockType::TX)) UIManager::CreateActionBarView<SoldierSpecialTrainingListView>();
}

void TroopsSystem::ShowPromoteView() {
    if (CheckUnlocked(EnumUnlockType::JS)) UIManager::CreateActionBarView<SoldierPromotionView>();
}

void TroopsSystem::ShowTroopsInfoView() { UIManager::CreateActionBarView<ViewTroopsView>()->ShowTroopsView(); }

void TroopsSystem::ShowSoldierStrengthView(Ptr<BuildingLogic> logic) {
    // At level 15 he gets a toast that names 16, and no view is made; at 16 the view opens.
    constexpr int32_t fromLevel = 16;
    if (BaseLevel() < fromLevel) return ToastOf("request_castle_level_text", fromLevel);
    // Without a building, or with one that has no model, the view starts on BARRACK1.
    UIManager::CreateActionBarView<SoldierStrengthView>()->ShowView(
        logic && logic->BModel() ? logic->BModel()->Type : EnumBuildingType::BARRACK1);
}
