#pragma once
// The jobs of the building queues. In these queues' records "itemId" is the building's uuid.

#include "city/queues/QueueSystem.h"
#include "net/data/SFSObject.h"

class BuildingModel;

// Builds or upgrades. A queue has one handler for both: only the building's level shows which of them a job is.
class UpgradeQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string BuildingUuid;  // empty when the job has ended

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

    SFSObject nextBuildingParam;  // the building after the job
};

// Packs a building away, or unpacks one onto a seat.
class PackBuildingQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string BuildingUuid;  // empty when the job has ended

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
