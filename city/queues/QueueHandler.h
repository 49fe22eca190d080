#pragma once
// Defines what the jobs of a type of queue do. A feature derives a handler, and registers it when it is loaded:
//
//   Queues().RegisterHandler<CureQueueHandler>(EnumQueueType::HOSPITAL);   in OnAllSystemsLoaded

#include "city/queues/QueueModel.h"

class BuildingLogic;
class BuildingModel;

class AbsQueueHandler : public Counted {
public:
    explicit AbsQueueHandler(QueueInfo& queue) : TargetQueue(queue) {}

    QueueInfo& TargetQueue;  // its owner
    std::string ProgressBarExtraInfo;

    // ---- what it is ----
    virtual std::string ProductItemId() { return ""; }  // what the job works on: a building's uuid, a research ...
    virtual int32_t GetWillUpgradeBuildingLevel() { return 0; }
    virtual int32_t GetSpeedUpFreeTime() { return 0; }  // the last seconds that are free
    virtual bool IsFinishCmdAutoSend() { return false; }
    virtual std::string GetNotifyContent() { return ""; }  // text of the phone's notification; empty: none
    virtual Ptr<BuildingLogic> GetAssociateLogic() = 0;    // the building that shows the queue

    // ---- what happens to it ----
    virtual void OnQueueDataUpdate(const SFSObject& record) {}  // after each record, and then:
    virtual void OnQueueUpdate();                               // checks whether a job has begun
    virtual void OnQueueTickStart();
    virtual void OnTick() {}
    virtual void OnQueueTickFinish() {}                     // its time has passed
    virtual void OnQueueSpeedUp(const SFSObject& reply) {}  // before the reply is applied
    virtual void OnNetBackFinish(bool isSpeedUpFinish) {}   // the server has ended the job
    virtual void OnFinishRefused() {}                       // it hasn't, or is silent; it may still do so
    virtual void OnQueueCollect() {}
    virtual void OnQueueCancel(const SFSObject& reply) {}  // before the reply is applied

    bool SendReminder();  // to the phone, which shows it at the job's end; false if this type has none
    bool CanSpeedUpByFree();
    bool CanAttachHandlerToBuilding(Ptr<BuildingModel> building) const;  // the building shows the queue that ends first
    static void updateItemCount(const SFSObject& record);                // for the item named in the record

private:
    bool mLastIsRunning = false;
};

// ---- the price of finishing a job now: its last seconds are free ----
int64_t SecondsToPay(const QueueInfo& queue);  // below 1: it can be finished for free
// With `isInstant` it is at least 1, otherwise 0 when nothing is left to pay.
int32_t GoldToFinish(const QueueInfo& queue, bool isInstant);

class DefaultQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;
    Ptr<BuildingLogic> GetAssociateLogic() override { return nullptr; }
};
