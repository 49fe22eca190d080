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
                                   bool overrideIfBuildingExistOtherQueue = false);    // all buildings of the type
    void AttachQueueByBuildingKey(int32_t buildingKey, const std::string& queueUuid);  // nothing calls it
    void DetachQueueFromBuilding(BuildingModel& model) { model.QueueUUid.clear(); }
    void InitModelQueueUuidAfterLogin(BuildingModel& model);  // needed as queues are parsed before buildings

    static Ptr<QueueInfo> QueueOf(const BuildingModel& model);         // the queue attached to it
    static Ptr<QueueInfo> UpgradeQueueOf(const BuildingModel& model);  // the queue whose job names it
};
