#pragma once
// Ties buildings to the queues that work on them.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingSystem;
class QueueInfo;

class ModelQueueAttacher : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    void AttachQueueUuidToBuilding(BuildingModel& model, const std::string& queueUuid) { model.QueueUUid = queueUuid; }
    void AttachQueueUuidToBuilding(EnumBuildingType type, const std::string& queueUuid,
                                   bool overrideIfBuildingExistOtherQueue);  // all of the kind
    void AttachQueueByBuildingKey(int32_t buildingKey, const std::string& queueUuid);
    void DetachQueueFromBuilding(BuildingModel& model) { model.QueueUUid.clear(); }
    void InitModelQueueUuidAfterLogin(BuildingModel& model);  // queues are parsed before the buildings

    static Ptr<QueueInfo> QueueOf(const BuildingModel& model);         // the one that is attached
    static Ptr<QueueInfo> UpgradeQueueOf(const BuildingModel& model);  // the one whose job names it
};
