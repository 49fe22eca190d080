/*
 * Follows the building queues' jobs from the server's records to their end. OnQueueDataUpdate
 * notes which building a job is for and starts the work on its model; OnNetBackFinish or
 * OnQueueCancel later closes it through EndJob and settles the model. The upgrade handler also
 * keeps the building as it will be after the job, and applies that when the job finishes. The pack
 * handler keeps no such record and goes by the model's OperationType. BuildingUuid links a handler
 * to its building, so whatever needs the building must run before EndJob or use what it returns.
 */
#include "city/buildings/control/BuildingQueueHandlers.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "progression/tutorial/GuideProvider.h"

namespace {

// The record was made when the upgrade began: he may have collected, boosted and ordered products since.
void TakeNextLevel(BuildingModel& model, SFSObject record) {
    // These values are dropped so that the old record doesn't put them back over the newer ones in
    // the model.
    for (const char* key : {"refreshTime", "effectTime", "eid"}) record.RemoveElement(key);
    BuildingSystem& buildings = *Systems().Building();
    const Ptr<ConstructionProductionInfo> factory =
        buildings.ConstructionProductionController().GetConstructionProductionInfo(model.BuildingKey);
    // Parsing a record with "produce_item" resets the factory's queue, so the running product is
    // copied first and put back afterwards. A mere pointer to it wouldn't do, because the same
    // info object is changed in place.
    const auto product = factory ? std::optional(factory->queueInfo) : std::nullopt;
    buildings.DataParser().ParseNextLevel(model, record);
    if (product) factory->queueInfo = *product;
}

}  // namespace

// The building must be found before the uuid is emptied, because GetCurrentBuilding searches by
// it. Both ends of the link are cut here: the handler's uuid and the model's queue id.
Ref<BuildingModel> BuildingJobHandler::EndJob() {
    const Ref<BuildingModel> model = GetCurrentBuilding();
    BuildingUuid.clear();
    if (model) model->QueueUUid.clear();
    return model;
}

Ptr<BuildingLogic> BuildingJobHandler::GetAssociateLogic() {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByUuid(BuildingUuid);
}

// ---- building and upgrading ----

Ptr<BuildingModel> UpgradeQueueHandler::GetCurrentBuilding() const {
    Ptr<BuildingSystem> buildings = Systems().Building();
    return buildings && !BuildingUuid.empty() ? buildings->DataProvider().TryGetModelWithUuid(BuildingUuid) : nullptr;
}

void UpgradeQueueHandler::OnBuildingStartUpgradeAfterNetBack() {
    Ptr<BuildingModel> model = GetCurrentBuilding();
    if (!model || model->Type != EnumBuildingType::MAIN) return;
    // The upgrade has only started, so the model still has its old level: at level 5 the section
    // for 6 begins.
    Systems().Guide()->GuideExecutive.StartSectionOnHomeBaseLevelup(model->Level + 1);
}

void UpgradeQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    if (!record.ContainsKey("itemObj") || !record.ContainsKey("itemId") || TargetQueue.StartTimeMillSeconds <= 0)
        return;
    if (record.ContainsKey("count")) return updateItemCount(record);  // "itemId" names the item that sped it up
    mNextBuildingParam = record.GetSFSObject("itemObj");
    if (mNextBuildingParam.Size() == 0) return;
    // When the id isn't a string, the uuid from an earlier record stays in use.
    if (const SFSValue uuid = record.GetData("itemId"); uuid.Type() == SFSType::UtfString)  // a number is an item
        BuildingUuid = uuid.ToUtfString();
    Ptr<BuildingModel> model = GetCurrentBuilding();
    if (!model) return;
    // Example: the model has level 6 and the job leads to 6, so the job is dropped. A job that
    // leads to level 1 is never dropped this way, whatever level the model shows.
    const int32_t nextLevel = GetWillUpgradeBuildingLevel();
    // Such an upgrade is done. Of a new building live servers may send level 0 while it is built.
    if (nextLevel > 1 && model->Level >= nextLevel) return BuildingUuid.clear();
    model->QueueUUid = TargetQueue.Uuid;
    City().HandleLevelUpBuilding(model);
}

void UpgradeQueueHandler::OnNetBackFinish(bool) {
    // EndJob leaves mNextBuildingParam alone, so the target level and the record can still be used
    // below.
    const Ref<BuildingModel> model = EndJob();
    if (!model) return;
    BuildingSystem& buildings = *Systems().Building();
    // It ended while the line was lost: the new level and its power came with the login's data.
    if (model->OperationType == EnumServerOpType::NORMAL && model->Level >= GetWillUpgradeBuildingLevel())
        return buildings.DataProvider().InstantUpgradeFinish(model, /*reloadHud=*/false);
    Systems().Audio()->PlayUIAudio("building_levelup_done");
    // The new level and the normal state are set before UpgradeQueueFinish, which thus gets the
    // finished building.
    TakeNextLevel(*model, mNextBuildingParam);
    model->OperationType = EnumServerOpType::NORMAL;
    buildings.DataProvider().UpgradeQueueFinish(model);
    if (Ptr<BuildingLogic> logic = buildings.LogicCtrl().GetBuildingLogicByModel(*model)) {
        if (logic->StateMgr.CurState() == EnumBuildingStates::Normal)
            logic->StateMgr.Clear();  // it still shows its old level
        logic->TriggerTickJobTick();
    }
}

void UpgradeQueueHandler::OnQueueCancel(const SFSObject& reply) {
    const Ref<BuildingModel> model = EndJob();
    if (!model) return;
    BuildingSystem& buildings = *Systems().Building();
    // A cancelled construction leaves no building behind, so there is nothing to restore. A
    // cancelled upgrade keeps its building, which goes back to normal and then takes the server's
    // values if the reply has them.
    if (IsConstruction()) return buildings.DataProvider().HandleCreateQueueCancel(model);
    buildings.DataProvider().UpgradeQueueCancel(*model);
    if (SFSObject building = reply.GetSFSObject("building")) buildings.DataParser().ParseBuilding(*model, building);
    buildings.LogicCtrl().TriggerDetectorDecideImmediately(model->UUID);
}

int32_t UpgradeQueueHandler::GetSpeedUpFreeTime() {
    Ptr<BuildingSystem> buildings = Systems().Building();
    return buildings ? buildings->DataProvider().GetBuildFreeTime() : 0;
}

// Works only while the job is open: after EndJob no building is found and the text is empty.
std::string UpgradeQueueHandler::GetNotifyContent() {
    Ptr<BuildingModel> model = GetCurrentBuilding();
    // "Your {0} is built.", "The upgrade of your {0} is complete."
    return model ? Lang::GetString(IsConstruction() ? 102116 : 102115, model->DisplayName()) : "";
}

// ---- packing and unpacking ----

Ptr<BuildingModel> PackBuildingQueueHandler::GetCurrentBuilding() const {
    Ptr<BuildingSystem> buildings = Systems().Building();
    if (!buildings || BuildingUuid.empty()) return nullptr;
    return buildings->DataProvider().TryGetModelWithFilter(  // unlike TryGetModelWithUuid, also finds packed ones
        [&](BuildingModel& each) { return each.UUID == BuildingUuid; });
}

void PackBuildingQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    if (!record.ContainsKey("itemObj") || TargetQueue.StartTimeMillSeconds <= 0) return;
    // With a "count", "itemId" names the item that sped it up, which the queue system counts.
    if (!record.ContainsKey("count")) BuildingUuid = record.EnsureGetUtfString("itemId");
    const Ref<BuildingModel> model = GetCurrentBuilding();
    if (!model) return;
    BuildingDataProvider& city = City();
    // The direction isn't read from the record but from where the building is now. One in storage
    // is being unpacked; otherwise it is being packed, unless its model already says UNPACKING.
    // Without that last test, a later record of the same job, such as one for a speed-up item,
    // could start packing a building that has just left storage.
    if (city.PackedBuildingModels.Has(BuildingUuid))
        city.UnPackStart(model, TargetQueue);
    else if (model->OperationType != EnumServerOpType::UNPACKING)  // that began with an earlier record
        city.PackStart(*model, TargetQueue);
}

void PackBuildingQueueHandler::OnNetBackFinish(bool) {
    const Ref<BuildingModel> model = EndJob();
    if (!model) return;
    BuildingSystem& buildings = *Systems().Building();
    if (model->OperationType == EnumServerOpType::PACKING) buildings.DataProvider().PackingFinish(model);
    if (model->OperationType == EnumServerOpType::UNPACKING) buildings.DataProvider().OnUnPackingFinish(model);
    buildings.LogicCtrl().TriggerDetectorDecideImmediately(model->UUID);
}

// A building that was being packed still has its seat, so resetting its state is enough. One that
// was being unpacked has to be taken off its new seat, which the provider does.
void PackBuildingQueueHandler::OnQueueCancel(const SFSObject&) {
    const Ref<BuildingModel> model = EndJob();
    if (!model) return;
    BuildingSystem& buildings = *Systems().Building();
    if (model->OperationType == EnumServerOpType::PACKING) model->OperationType = EnumServerOpType::NORMAL;
    if (model->OperationType == EnumServerOpType::UNPACKING) buildings.DataProvider().OnUnPackCancel(model);
    buildings.LogicCtrl().TriggerDetectorDecideImmediately(model->UUID);
}

// Unpacking gives no notice. As above, ask before the job ends.
std::string PackBuildingQueueHandler::GetNotifyContent() {
    Ptr<BuildingModel> model = GetCurrentBuilding();
    if (!model || model->OperationType != EnumServerOpType::PACKING) return "";
    return Lang::GetString("w10129", model->DisplayName());  // "Your {0} is packed and lies in storage."
}
