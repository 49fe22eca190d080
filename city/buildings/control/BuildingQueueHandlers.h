#pragma once
// What the jobs of the building queues mean. A queue's record names its building by "itemId", which is a uuid here.

#include "city/queues/QueueSystem.h"

class BuildingModel;

// Builds or upgrades. A queue keeps its handler through all its jobs, so only the level tells the two apart.
class UpgradeQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string BuildingUuid;  // empty once the job is over

    Ptr<BuildingModel> GetCurrentBuilding() const;
    int32_t GetWillUpgradeBuildingLevel() override { return nextBuildingParam.EnsureGetInt("level"); }
    bool IsConstruction() { return GetWillUpgradeBuildingLevel() == 1; }
    void OnBuildingStartUpgradeAfterNetBack();

    std::string ProductItemId() override { return BuildingUuid; }
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnQueueCancel(const SFSObject& reply) override;
    int32_t GetSpeedUpFreeTime() override;
    bool IsFinishCmdAutoSend() override { return true; }
    std::string GetNotifyContent() override;
    Ptr<BuildingLogic> GetAssociateLogic() override;

private:
    Ref<BuildingModel> EndJob();

    SFSObject nextBuildingParam;  // the building as it will be
};

// Packs a building away, or unpacks one onto a seat.
class PackBuildingQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string BuildingUuid;  // empty once the job is over

    std::string ProductItemId() override { return BuildingUuid; }
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnQueueCancel(const SFSObject& reply) override;
    bool IsFinishCmdAutoSend() override { return true; }
    std::string GetNotifyContent() override;
    Ptr<BuildingLogic> GetAssociateLogic() override;

private:
    Ptr<BuildingModel> Building() const;
    Ref<BuildingModel> EndJob();
};
