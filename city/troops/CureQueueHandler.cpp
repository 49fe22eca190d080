/*
 * Ties the healing job to the hospital and to the wounded troops: a queue update gives the
 * building the queue's id and the bar its label, while the end of the job, the reply to a finish
 * and a cancellation are passed on to the wounded, who hold the actual numbers.
 */
#include "city/troops/CureQueueHandler.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/troops/TroopsSystem.h"

std::string CureQueueHandler::GetNotifyContent() { return Lang::GetString(103678); }  // "Your wounded troops are..."

Ptr<BuildingLogic> CureQueueHandler::GetAssociateLogic() {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::HOSPITAL);
}

void CureQueueHandler::OnQueueDataUpdate(const SFSObject& record) {
    // A record without a job leaves mProductId as it was, so the id of the last job stays
    // readable.
    if (const SFSObject job = record.GetSFSObject("itemObj")) job.Take("itemId", mProductId);
}

void CureQueueHandler::OnQueueUpdate() {
    AbsQueueHandler::OnQueueUpdate();
    Systems().Building()->QueueAttacher().AttachQueueUuidToBuilding(EnumBuildingType::HOSPITAL, TargetQueue.Uuid);
    ProgressBarExtraInfo = Lang::GetString(102114);  // "Healing"
}

void CureQueueHandler::OnQueueTickFinish() {
    Systems().Troops()->Wounded().HospitalCureDone(TargetQueue.Uuid);
    ProgressBarExtraInfo.clear();
}

void CureQueueHandler::OnNetBackFinish(bool) { Systems().Troops()->Wounded().OnCureSpeedFinished(); }

void CureQueueHandler::OnQueueCancel(const SFSObject& reply) {
    Systems().Troops()->Wounded().CancelHospitalCure(reply);
}
