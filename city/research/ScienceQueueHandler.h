#pragma once
// A queue in which a research runs. There are two at most, and the institute shows the one that ends first.

#include "city/queues/QueueHandler.h"

class ScienceQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string ProductItemId() override { return mScienceId; }
    int32_t GetSpeedUpFreeTime() override;
    bool IsFinishCmdAutoSend() override { return true; }
    std::string GetNotifyContent() override;
    Ptr<BuildingLogic> GetAssociateLogic() override;

    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnQueueTickFinish() override;
    void OnQueueSpeedUp(const SFSObject& reply) override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnFinishRefused() override;
    void OnQueueCancel(const SFSObject& reply) override;

private:
    void MarkEnding(bool isEnding);
    void ShowAtInstitute(Ptr<QueueInfo> queue);  // null: it shows none
    Ptr<QueueInfo> OtherBusyQueue() const;

    std::string mScienceId;
};
