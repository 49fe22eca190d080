/*
 * Holds the running marches and answers how long a march takes. Pushes come in through the Process
 * methods, while windows and checks ask through the Get and Any methods. Travel time has two
 * levels: GetMarchTime splits the road and calls GetMarchTimeByDistance for each stretch.
 */
#pragma once
// Marches on the world map: how long they take.

#include "app/KelBaseSystem.h"
#include "effects/BuffParams.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveMap.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/marches/MarchLineManager.h"
#include "worldmap/marches/MarchState.h"

// Counted, so one entry can be held by several owners through Ref, such as both maps of marches
// below.
class MarchQueueEntry : public Counted {
public:
    std::string Uuid;
};
class BaseTileModel;
// The name alone is enough for this header. Code that uses the system's members, as the .cpp does,
// must include WorldMapSystem.h itself.
class WorldMapSystem;

// Says which push brought the march's data. Values count up from 0, so PushDigSpeed is 7, and a
// new entry in the middle would shift those after it.
enum class EnumMarchDataSource {
    PushInit = 0,
    PushMarch,
    PushMarchWin,
    PushMarchFailed,
    PushMarchRetreat,
    PushMarchReturn,
    PushMarchAdd,
    PushDigSpeed
};

// Needs its parent system for travel times: the player's rates and the effects are both reached
// through that system's manager.
class WorldMapMarchController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    ::MarchLineManager MarchLineManager;
    // The key is the entry's Uuid, so it mustn't change while the entry is in a map.
    ReactiveMap<std::string, Ref<MarchQueueEntry>> RunningMarches, MyRunningMarches;  // by uuid

    void ProcessWorldMarchPush(EnumMarchDataSource dataSource, const SFSObject& march) { Unbuilt(); }
    void ProcessWorldMarchPushReturn(const SFSObject& push) { Unbuilt(); }
    void ProcessWorldMarchPushAdd(const SFSObject& push) { Unbuilt(); }
    void ProcessWorldMarchPushWin(const SFSObject& push) { Unbuilt(); }
    void ProcessWorldMarchRetreat(const SFSObject& push) { Unbuilt(); }
    void ProcessWorldMarchFailed(const SFSObject& push) { Unbuilt(); }
    void ProcessWorldMarchDel(const SFSObject& push) { Unbuilt(); }
    void ProcessPushMarchSpeedup(const SFSObject& push) { Unbuilt(); }
    void ProcessPushMarchAllianceArea(const SFSObject& push) { Unbuilt(); }
    void ProcessPushMarchAllianceRes(const SFSObject& push) { Unbuilt(); }
    void ProcessPushMarchAllianceWeaponOrArea(const SFSObject& push) { Unbuilt(); }
    void ProcessTileUpdate(const SFSObject& tile);

    // Seconds for the road from a city, each of its stretches slowed down as the ground there demands.
    int32_t GetMarchTime(RapidVector2Int source, RapidVector2Int target, WorldMarchTime_BuffParam march) const;
    // Takes the length as it is and knows nothing of the ground: SlowDown must already be set in
    // `march`. Returns 0 while there is no player system, since the rates come from its config.
    int32_t GetMarchTimeByDistance(double distance, const WorldMarchTime_BuffParam& march) const;

    EnumMarchMethodType GetDefaultMarchMethod(const Ref<BaseTileModel>& tile) const { return Unbuilt(); }
    Ref<MarchQueueEntry> GetMyMarchQueneEntry(int64_t locationId, EnumMarchState state) const { return Unbuilt(); }
    bool AnyMyMarchYuanSoldier(int64_t locationId) const { return Unbuilt(); }
    void SendSinglePVPMarch(const Ref<BaseTileModel>& dstModel) { Unbuilt(); }
    bool AnyMarchInRallyOrUnion() const { return Unbuilt(); }
    // Of RunningMarches: whether one has that destination; the uuid of the reinforcement that stands there, if any.
    bool AnyMarchTo(int64_t locationId) const { return Unbuilt(); }
    std::string GetReinforcementAt(int64_t locationId) const { return Unbuilt(); }

    int32_t GetMarchMaxQueueCount() const { return Unbuilt(); }
    int32_t GetMyRunningMarchCount() const { return Unbuilt(); }

    // `onFailed`: nothing was sent, or it was refused.
    void MarchRetreat(const std::string& marchUuid, Callback<> onFailed = nullptr) {
        Unbuilt();
        onFailed();
    }
    void MarchRetreatWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId) { Unbuilt(); }
};
