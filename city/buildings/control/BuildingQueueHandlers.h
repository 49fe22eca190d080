#pragma once
// The jobs of the building queues. In these queues' records "itemId" is the building's uuid.

#include "city/queues/QueueSystem.h"
#include "net/data/SFSObject.h"

class BuildingModel;

class BuildingJobHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string BuildingUuid;  // empty when the job has ended

    virtual Ptr<BuildingModel> GetCurrentBuilding() const = 0;
    std::string ProductItemId() override { return BuildingUuid; }
    bool IsFinishCmdAutoSend() override { return true; }
    Ptr<BuildingLogic> GetAssociateLogic() override;

protected:
    Ref<BuildingModel> EndJob();  // returns its building; null if that is gone
};

// Builds or upgrades. A queue has one handler for both: only the building's level shows which of them a job is.
class UpgradeQueueHandler : public BuildingJobHandler {
public:
    using BuildingJobHandler::BuildingJobHandler;

    Ptr<BuildingModel> GetCurrentBuilding() const override;
    int32_t GetWillUpgradeBuildingLevel() override { return mNextBuildingParam.EnsureGetInt("level"); }
    bool IsConstruction() { return GetWillUpgradeBuildingLevel() == 1; }
    void OnBuildingStartUpgradeAfterNetBack();

    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnQueueCancel(const SFSObject& reply) override;
    int32_t GetSpeedUpFreeTime() override;
    std::string GetNotifyContent() override;

private:
    SFSObject mNextBuildingParam;  // the building after the job
};

// Packs a building away, or unpacks one onto a seat.
class PackBuildingQueueHandler : public BuildingJobHandler {
public:
    using BuildingJobHandler::BuildingJobHandler;

    Ptr<BuildingModel> GetCurrentBuilding() const override;
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnQueueCancel(const SFSObject& reply) override;
    std::string GetNotifyContent() override;
};
