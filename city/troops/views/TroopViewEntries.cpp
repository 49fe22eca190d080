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
Ref<VIEW> OpenFor(TroopsSystem* owner) {
    return UIManager::Instance().CreateActionBarView<VIEW>(ViewLayer::ActionBarView, false, owner);
}

bool IsOpenToHim(EnumUnlockType feature) {
    return Systems().Player()->UnlockDataProvider.IsNewUnlockLevelUnlocked(feature, true);
}

}  // namespace

void TroopsSystem::ShowTrainView(Ptr<BuildingLogic> logic) {
    if (logic) OpenFor<ProductionSoldierView>(this)->RefreshProductionUIByLogic(logic);
}

void TroopsSystem::ShowSpecialTrainView() {
    if (IsOpenToHim(EnumUnlockType::TX)) OpenFor<SoldierSpecialTrainingListView>(this);
}

void TroopsSystem::ShowPromoteView(Ptr<BuildingLogic>) {
    if (IsOpenToHim(EnumUnlockType::JS)) OpenFor<SoldierPromotionView>(this);
}

void TroopsSystem::ShowTroopsInfoView(Ptr<BuildingLogic>) { OpenFor<ViewTroopsView>(this)->ShowTroopsView(); }

void TroopsSystem::ShowSoldierStrengthView(Ptr<BuildingLogic> logic) {
    constexpr int32_t fromLevel = 16;
    if (Systems().Building()->BaseLevel() < fromLevel)
        return UIManager::CreateToast(Format(Lang::GetString("request_castle_level_text"), fromLevel));
    OpenFor<SoldierStrengthView>(this)->ShowView(logic && logic->BModel() ? logic->BModel()->Type
                                                                          : EnumBuildingType::BARRACK1);
}
