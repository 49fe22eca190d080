/*
 * Connects the queues for training, traps and promotion with their buildings and with the player's
 * troops. The server's record sets mTroopId, from which the product, its notice and the text on
 * the progress bar are found. OnTick writes that text only while it is empty, so whoever changes
 * the job has to clear it. Collecting hands the queue's id and the troop id to the controller of
 * the troops.
 */
#include "city/troops/TroopQueueHandlers.h"

#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/operations/PanelSources.h"
#include "city/troops/TroopClass.h"

void TroopQueueHandler::Begin(Ptr<QueueInfo> queue) {
    const Ptr<TroopQueueHandler> handler = queue ? Cast<TroopQueueHandler>(queue->Handler) : nullptr;
    // A missing queue, or one with a handler of another kind, is passed over in silence.
    if (!handler) return;
    // Cleared before the tick, or the text of the previous job would stay on the bar.
    handler->ProgressBarExtraInfo.clear();
    queue->OnTick();
    Systems().Building()->LogicCtrl().TriggerDetectorDecideImmediately(handler->GetAssociateBuildingType());
}

EnumBuildingType TroopQueueHandler::GetAssociateBuildingType() const {
    if (const TroopClass* kind = TroopClass::By(&TroopClass::Queue, TargetQueue.Type)) return kind->Barracks;
    // Queues of the four barracks were found in the table above. What is left is the fort or the
    // training field, so SOLDIER_UPGRADE leads to TRAIN_FIELD.
    return TargetQueue.Type == EnumQueueType::WAR_FORT ? EnumBuildingType::FORT : EnumBuildingType::TRAIN_FIELD;
}

Ptr<BuildingLogic> TroopQueueHandler::GetAssociateLogic() {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(GetAssociateBuildingType());
}

void TroopQueueHandler::OnQueueUpdate() {
    AbsQueueHandler::OnQueueUpdate();
    if (!TargetQueue.IsRunning() && !TargetQueue.CanCollect()) return;  // barracks without a job rest
    Systems().Building()->QueueAttacher().AttachQueueUuidToBuilding(GetAssociateBuildingType(), TargetQueue.Uuid);
}

Ptr<ArmyModel> TroopQueueHandler::Product() const {
    return Systems().Troops() ? OwnTroops().GetArmyModelById(mTroopId) : nullptr;
}

std::string TroopQueueHandler::WithProductName(const char* key) const {
    const Ptr<ArmyModel> product = Product();
    return product ? Lang::GetString(key, product->GetName()) : "";
}

// Only the record of a job has an "itemObj".
bool TroopQueueHandler::NamesItem(const SFSObject& record) {
    return record.ContainsKey("itemObj") && record.ContainsKey("itemId");
}

// ---- training ----

std::string TrainQueueHandler::GetNotifyContent() {
    // "Your {0} is built.", "Training complete: {0}."
    return WithProductName(TargetQueue.Type == EnumQueueType::WAR_FORT ? "102116" : "102117");
}

void TrainQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    if (!NamesItem(record)) return;
    // Here "itemId" is an item and not a troop, so mTroopId must stay untouched.
    if (record.ContainsKey("count")) return updateItemCount(record);  // the item that sped up the job
    record.Take("itemId", mTroopId);
}

void TrainQueueHandler::OnTick() {
    if (Ptr<ArmyModel> product = Product(); product && ProgressBarExtraInfo.empty())
        ProgressBarExtraInfo = Format("{0} {1}", product->GetName(), product->TrainingCount);
}

void TrainQueueHandler::Collect(bool isAwaited) {
    OwnTroops().CollectArmy(TargetQueue.Uuid, mTroopId, isAwaited);
    ProgressBarExtraInfo.clear();
}

// ---- promotion ----

void UpgradeSoldierQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    if (!NamesItem(record)) return;
    // The id alone decides: if ArmsConfig knows it, it is a troop and becomes the product;
    // otherwise the product stays.
    if (ArmsConfig::GetDataById(record.EnsureGetInt("itemId"))) record.Take("itemId", mTroopId);
    if (record.ContainsKey("count")) updateItemCount(record);
    ProgressBarExtraInfo.clear();
}

void UpgradeSoldierQueueHandler::OnTick() {
    if (Ptr<ArmyModel> product = Product(); product && ProgressBarExtraInfo.empty())
        ProgressBarExtraInfo = Format("{0}   {1}", product->GetName(), product->UpgradingCount);
}

void UpgradeSoldierQueueHandler::Collect(bool isAwaited) {
    OwnTroops().SendPromoteComplete(mTroopId, TargetQueue.Uuid, isAwaited);
}
