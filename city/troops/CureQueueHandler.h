#pragma once
// The queue of the hospital.

#include "city/queues/QueueHandler.h"

class CureQueueHandler : public AbsQueueHandler {
public:
    using AbsQueueHandler::AbsQueueHandler;

    std::string ProductItemId() override { return mProductId; }
    std::string GetNotifyContent() override;
    Ptr<BuildingLogic> GetAssociateLogic() override;
    void OnQueueDataUpdate(const SFSObject& record) override;
    void OnQueueUpdate() override;
    void OnQueueTickFinish() override;
    void OnNetBackFinish(bool isSpeedUpFinish) override;
    void OnQueueCancel(const SFSObject& reply) override;

private:
    std::string mProductId = "1";  // the id for healing in calls for help, unless the server sends another
};
