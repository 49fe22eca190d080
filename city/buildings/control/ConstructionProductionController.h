#pragma once
// Some buildings make items, one at a time, in a queue of their own.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingSystem;

enum class EnumProductionQueueState { IDLE = 0, Working = 1, Compelete = 2 };

struct ConstructionProductionInfo : Counted {
    int32_t buildId = 0;                   // the building's key
    int32_t queue_cur = 0, queue_max = 1;  // jobs
    std::vector<std::string> production;   // ids of what it can make
    struct {
        std::string productId;  // empty: nothing is being made
        int64_t endTime = 0;    // world seconds
    } queueInfo;

    void UpdateQueue(const SFSObject& queue);
    EnumProductionQueueState GetQueueState() const;
    int32_t GetQueueLeftTime() const;
};

class ConstructionProductionController : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    void UpdateProductionInfo(const SFSObject& building, int32_t buildId);
    Ptr<ConstructionProductionInfo> GetConstructionProductionInfo(int32_t buildId) const { return mInfos.Get(buildId); }
    // With `isGold` he pays: gold for missing materials, Vouchers for the time left.
    void SendBuildingProduceItemCommand(const BuildingModel& building, const std::string& productId, bool isGold);
    void SendBuildingProduceItemCompleteCommand(const BuildingModel& building, bool isGold,
                                                Callback<> callback = nullptr);

private:
    OrderedMap<int32_t, Ref<ConstructionProductionInfo>> mInfos;
};
