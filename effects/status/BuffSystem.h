#pragma once
// Statuses that items give: how often those that are used up by uses still work.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class BuffSystem;

class BuffSystemDataController : public KelSystemController<BuffSystem> {
public:
    using KelSystemController::KelSystemController;

    void InitEffectTimeToolStatus(const SFSObject& data) {
        effectTimes = {};
        if (!data.ContainsKey("state_effect_times")) return;
        for (const SFSValue& uses : data.GetSFSObject("state_effect_times"))
            effectTimes.Set(std::string(uses.Key()), uses.ToInt());
    }
    int32_t GetLeftEffectCountsToolStatus(int32_t status) const { return effectTimes.Get(std::to_string(status)); }

    // An item has begun a status: one that counts its uses, or one that runs between two times in milliseconds.
    void UpdateEffectTimeToolStatus(int32_t status, int32_t uses, int32_t statusType) { Unbuilt(); }
    void AddOrUpdateStatusItem(int32_t statusType, int32_t status, int64_t start, int64_t end) { Unbuilt(); }

private:
    OrderedMap<std::string, int32_t> effectTimes;  // by status
};

class BuffSystem : public KelBaseSystem {
public:
    explicit BuffSystem(KelSystemManager& manager)
        : KelBaseSystem(manager), dataController(AddController<BuffSystemDataController>(this)) {}

    BuffSystemDataController& DataController() { return *dataController; }

private:
    Ref<BuffSystemDataController> dataController;
};
