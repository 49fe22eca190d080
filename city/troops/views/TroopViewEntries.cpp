#include "city/buildings/BuildingLogic.h"
#include "city/operations/PanelSources.h"
#include "city/troops/strength/SoldierStrengthView.h"
#include "city/troops/views/ProductionSoldierView.h"
#include "city/troops/views/PromotionViews.h"
#include "city/troops/views/SpecialTrainingViews.h"
#include "city/troops/views/ViewTroopsView.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/ViewParts.h"

namespace {

template <class VIEW>
Ref<VIEW> OpenScreen() {
    return UIManager::Instance().CreateActionBarView<VIEW>();
}

bool IsOpenToHim(EnumUnlockType feature) {
    return Systems().Player()->UnlockDataProvider.IsNewUnlockLevelUnlocked(feature, true);
}

}  // namespace

void TroopsSystem::ShowTrainView(Ptr<BuildingLogic> logic) {
    if (logic) OpenScreen<ProductionSoldierView>()->RefreshProductionUIByLogic(logic);
}

void TroopsSystem::ShowSpecialTrainView() {
    if (IsOpenToHim(EnumUnlockType::TX)) OpenScreen<SoldierSpecialTrainingListView>();
}

void TroopsSystem::ShowPromoteView(Ptr<BuildingLogic>) {
    if (IsOpenToHim(EnumUnlockType::JS)) OpenScreen<SoldierPromotionView>();
}

void TroopsSystem::ShowTroopsInfoView(Ptr<BuildingLogic>) { OpenScreen<ViewTroopsView>()->ShowTroopsView(); }

void TroopsSystem::ShowSoldierStrengthView(Ptr<BuildingLogic> logic) {
    constexpr int32_t fromLevel = 16;
    if (Systems().Building()->BaseLevel() < fromLevel)
        return UIManager::CreateToast(Format(Lang::GetString("request_castle_level_text"), fromLevel));
    OpenScreen<SoldierStrengthView>()->ShowView(logic && logic->BModel() ? logic->BModel()->Type
                                                                         : EnumBuildingType::BARRACK1);
}
