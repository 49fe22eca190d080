#pragma once
// The output of resource buildings: how much is ready, collecting it, and boosting it.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingSystem;
class ItemInfo;
enum class EnumWorldResourceType : int32_t;

class OutputController : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    int64_t GetOutput(const ResBuilding& building);                          // up to ten seconds old; 0 at first
    bool HaveUnCollectResource(const ResBuilding& building);                 // enough to be worth a bubble
    int64_t GetOutPutAll(EnumWorldResourceType type, bool isOrignal) const;  // per hour
    void TryCollectResource(ResBuilding& building);                          // collects from all buildings of its kind
    void PlayFlyEffect(const ResBuilding& building, int64_t collectValue, int64_t extraCollectValue);

    static Ptr<ItemInfo> GetUsableBoostItem(EnumBuildingType type);
    void BoostOutputWithItem(const Ref<ResBuilding>& building, const Ref<ItemInfo>& item);

private:
    struct OutputModel {
        int64_t UpdateTime = 0, Output = 0;  // world seconds when it was worked out, and what was ready then
    };

    void OnCollected(const SFSObject& reply, bool isSpray);
    void OnBoosted(const SFSObject& reply, ResBuilding& building, const ItemInfo& item);

    OrderedMap<int32_t, OutputModel> mOutputs;            // by building key
    OrderedMap<EnumBuildingType, int64_t> mLastRequests;  // world seconds
};
