#pragma once
// Statuses that items give: how often those that are used up by uses still work.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"
#include "net/SFSObject.h"

class BuffSystem;
class ItemInfo;
class Node;
class UIContainer;
class UIItem;

enum class EnumItemStatusType : int32_t { None = 0, Aegis = 1, MilitaryBoost = 27, ResourcePointAegis = 30 };

// A status, and the items that give it.
struct ItemStatusTypeData : Counted {
    EnumItemStatusType Type{};
    std::string Title;  // a key
    RefList<ItemInfo> ListItemInfo;
};

class BuffSystemDataController : public KelSystemController<BuffSystem> {
public:
    using KelSystemController::KelSystemController;

    struct {
        int32_t ToolLastUseTimes = 0;
    } ToolUseTimes;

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

    int32_t GetLeftEffectCountsToolStatus(EnumItemStatusType type) const { return Unbuilt(); }
    int32_t GetLeftTimeToolStatus(EnumItemStatusType type) const { return Unbuilt(); }  // seconds; 0 without it
    int32_t GetMaxTimeToolStatus(EnumItemStatusType type) const { return Unbuilt(); }
    Ref<ItemStatusTypeData> GenItemStatusTypeData(EnumItemStatusType type) const { return Unbuilt(); }
    Subject<EnumItemStatusType> ItemStatusTypeDataChangedObserver;
    void NotifyItemStatusTypeDataChanged(EnumItemStatusType type) { ItemStatusTypeDataChangedObserver.OnNext(type); }

private:
    OrderedMap<std::string, int32_t> effectTimes;  // by status
};

class BuffSystem : public KelBaseSystem {
public:
    explicit BuffSystem(KelSystemManager& manager)
        : KelBaseSystem(manager), dataController(AddController<BuffSystemDataController>(this)) {}

    BuffSystemDataController& DataController() { return *dataController; }
    static Ptr<UIItem> AddAppointmentProtectNode(UIContainer& view, Ptr<Node> parent) { return Unbuilt(); }
    void ShowBuffEntranceView() { Unbuilt(); }

private:
    Ref<BuffSystemDataController> dataController;
};
