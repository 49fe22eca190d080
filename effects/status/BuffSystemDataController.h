#pragma once
// The statuses that items have started: which one of each kind is active, its start and end, or its remaining uses. The
// effect engine knows what they add to a value.

#include <map>

#include "app/KelBaseSystem.h"
#include "effects/status/AppointmentProtectData.h"
#include "effects/status/ItemStatusDataSpec.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"

class BuffSystem;
class ItemInfo;
struct LadderBuffInfoModel;

// Published when an item has begun a status that runs for a time.
struct BuffAddOrUpdateEvent {
    EnumItemStatusType EventType;
};

// How often he can still scout a city under a shield, and how often in all. Only the server changes it.
struct ToolUseStatus {
    int32_t ToolLastUseTimes = 0, ToolTotalTimes = 0;
    void Init(const SFSObject& data);
};

// A row of the list of statuses: a heading, a status with the items that give it, an effect, or a buff of the ladder.
struct ItemStatusTypeData : Counted {
    explicit ItemStatusTypeData(EnumItemStatusType type);
    ItemStatusTypeData(int32_t effectId, int32_t effectValue);
    explicit ItemStatusTypeData(Ref<LadderBuffInfoModel> ladderBuff);

    EnumItemStatusType Type{};
    std::string Title, Desc;  // keys
    RefList<ItemInfo> ListItemInfo;
    int32_t EffectID = 0, EffectValue = 0;
    Ref<LadderBuffInfoModel> LadderBuffInfo;
};

class BuffSystemDataController : public KelSystemController<BuffSystem> {
public:
    using KelSystemController::KelSystemController;

    ToolUseStatus ToolUseTimes;
    const Ref<::AppointmentProtectData> AppointmentProtectData = Make<::AppointmentProtectData>();
    Subject<EnumItemStatusType> ItemStatusTypeDataChangedObserver;  // whoever listens renews all, whatever the type is
    void NotifyItemStatusTypeDataChanged(EnumItemStatusType type) { ItemStatusTypeDataChangedObserver.OnNext(type); }

    // ---- from the server ----
    void AddPushCommandHandler();
    void SendShowStatusItemCommand(Callback<SFSObject> callback = nullptr);  // requests all statuses
    void InitToolStatus(const SFSObject& data);                              // all of them
    void InitEffectTimeToolStatus(const SFSObject& data);                    // only those that count their uses
    void UpdateToolEffect(const SFSObject& data);                            // from the reply to a purchase

    // An item has begun a status: one that counts its uses, or one that runs between two times in milliseconds.
    void UpdateEffectTimeToolStatus(int32_t statusId, int32_t uses, EnumItemStatusType type);
    void AddOrUpdateStatusItem(EnumItemStatusType type, int32_t statusId, int64_t start, int64_t end);

    // ---- those that run for a time, in seconds ----
    bool IsFindToolStatus(EnumItemStatusType type) const { return mStatusItems.contains(type); }  // even an ended one
    bool IsActivedToolStatus(EnumItemStatusType type) const { return GetLeftTimeToolStatus(type) > 0; }
    int32_t GetLeftTimeToolStatus(EnumItemStatusType type) const;  // 0: there is none; below 0: it has ended
    int32_t GetMaxTimeToolStatus(EnumItemStatusType type) const;
    int32_t GetStatusIdToolStatus(EnumItemStatusType type) const;  // -1 without it

    // ---- those that count their uses ----
    int32_t GetLeftEffectCountsToolStatus(int32_t statusId) const { return mEffectTimes.Get(statusId); }
    int32_t GetLeftEffectCountsToolStatus(EnumItemStatusType type) const;
    int32_t GetStatusIdInEffectTimes(EnumItemStatusType type) const;  // 0 without it

    // ---- statuses that replace each other ----
    static std::vector<int32_t> GetStatusGroup(int32_t groupId);
    static bool IsActivedStatus(int32_t statusId);
    static void FinishFirstStatusInGroup(int32_t groupId);  // nobody calls it yet

    // Contains all headings, but no status whose items he can neither use nor get.
    RefList<ItemStatusTypeData> GenItemStatusTypeDataList(const std::vector<EnumItemStatusType>& types) const;
    Ref<ItemStatusTypeData> GenItemStatusTypeData(EnumItemStatusType type) const;

private:
    struct StatusItemData {
        int32_t StateId = 0;
        int64_t StartTime = 0, EndTime = 0;  // world milliseconds
    };

    void OnUnloaded() override;
    bool IsListed(const struct GoodsConfigLine& goods) const;

    std::map<EnumItemStatusType, StatusItemData> mStatusItems;
    OrderedMap<int32_t, int32_t> mEffectTimes;  // by status
};
