/*
 * Opens the panels for a building's details, its level tables and the storage, and prepares the
 * rows for the first and last of them. It also decides what counts as busy and asks before
 * packing, both of which BuildDetailView relies on.
 */
#include "city/operations/details/DetailHandlers.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/details/BuildDetailView.h"
#include "city/operations/details/BuildMoreInfoView.h"
#include "city/operations/details/BuildingStorageView.h"
#include "city/queues/QueueSystem.h"
#include "ui/ViewParts.h"

// Without a logic or model no panel opens, so the view can use both unchecked.
void BuildOperationDetailHandler::ShowBuildDetail(Ptr<BuildingLogic> logic) {
    if (logic && logic->BModel())
        OptSystem.OpenPanel<BuildDetailView>()->ShowBuildDetail(logic, GenDetailItemDataList(*logic));
}

void BuildOperationDetailHandler::ShowMoreDetailView(Ptr<BuildingLogic> logic) {
    if (logic && logic->BModel()) OptSystem.OpenPanel<BuildMoreInfoView>()->ShowMoreInfoView(logic);
}

RefList<BuildDetailItemData> BuildOperationDetailHandler::GenDetailItemDataList(BuildingLogic& logic) {
    const Ref<BuildingModel> model = logic.BModel();
    RefList<BuildDetailItemData> rows;
    // The prison's heading comes first and carries the model, from which the title item reads the
    // end of the effect. The other rows get null.
    if (model->Type == EnumBuildingType::HERO_PRISON)
        rows.push_back(Make<BuildDetailItemData>(BuffLineModel{.DisplayType = BuffLineDisplayType::Title}, model));
    for (const BuffLineModel& line : BuildingSpecs::GetSpec(model->Type).GetBuffLineModels(*model))
        rows.push_back(Make<BuildDetailItemData>(line, nullptr));
    return rows;
}

// A running promotion doesn't count as busy. A running queue that QueueOf can't find does, since
// its type is unknown.
bool BuildOperationDetailHandler::IsBusy(const BuildingModel& model) {
    Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(model);
    return model.IsQueueRunning() && !(queue && queue->Type == EnumQueueType::SOLDIER_UPGRADE);
}

void BuildOperationDetailHandler::ProcessBuildingPack(const Ref<BuildingModel>& model) {
    // Holds its own reference to the model, as the answer may come after the caller has returned.
    const auto pack = [model] { BuildingSys().BuildController().Pack(*model); };
    // "Pack this building into storage? You can place..."
    UIManager::CreateConfirmAlert(Lang::GetString("w10127"), {&OptSystem, pack});
}

// ---- storage ----

void BuildingOperationStorageHandler::ShowStorageView() {
    OptSystem.OpenPanel<BuildingStorageView>()->ShowStorageViewInfo(GenStorageBuildingListData());
}

std::vector<StorageBuildingCellData> BuildingOperationStorageHandler::GenStorageBuildingListData() {
    // Serves as the key for grouping and for sorting. Two FOOD of level 5 and one of level 6 form
    // two groups.
    auto rank = [](const StorageBuildingCellData& group) { return std::pair(group.Model->Type, group.Model->Level); };
    std::vector<StorageBuildingCellData> groups;
    for (const auto& [uuid, model] : BuildingSys().DataProvider().PackedBuildingModels) {
        // Wraps the model in a temporary group so that rank can be applied to it. A group keeps
        // the first model found for it.
        if (auto same = std::ranges::find(groups, rank({model}), rank); same != groups.end())
            ++same->BuildingNum;
        else if (model->Config)
            groups.push_back({model});
    }
    // Descending by type, then by level, so level 6 stands before level 5 of the same type. The
    // first group is the one the storage view selects on opening.
    std::ranges::sort(groups, std::greater(), rank);
    return groups;
}
