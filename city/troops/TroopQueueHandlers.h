#pragma once
// The queues that train and promote troops. The finished troops stay there until the player collects them.

#include "city/queues/QueueHandler.h"

class ArmyModel;
enum class EnumBuildingType : int32_t;

class TroopQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;
    static void Begin(Ptr<QueueInfo> queue);  // call it after an order: the building shows the job at once

    std::string ProductItemId() override { return mTroopId; }
    Ptr<BuildingLogic> GetAssociateLogic() override;
    void OnQueueUpdate() override;
    void OnQueueCollect() override { Collect(/*isAwaited=*/false); }
    virtual void Collect(bool isAwaited) = 0;  // true: he waits until the troops are there

protected:
    EnumBuildingType GetAssociateBuildingType() const;
    Ptr<ArmyModel> Product() const;
    std::string WithProductName(const char* key) const;  // empty if the product is unknown
    static bool NamesItem(const SFSObject& record);      // the troops, or the item that sped up the job

    std::string mTroopId;
};

class TrainQueueHandler : public TroopQueueHandler {
public:
    using TroopQueueHandler::TroopQueueHandler;

    std::string GetNotifyContent() override;
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnTick() override;
    void Collect(bool isAwaited) override;
};

class UpgradeSoldierQueueHandler : public TroopQueueHandler {
public:
    using TroopQueueHandler::TroopQueueHandler;

    std::string GetNotifyContent() override { return WithProductName("soldierpromotion_finished"); }
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnTick() override;
    void Collect(bool isAwaited) override;
};
