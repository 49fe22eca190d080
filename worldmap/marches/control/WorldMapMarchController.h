#pragma once
// All marches that the client knows. The server decides: a march that was sent appears here with its push.
//
//   marches.SendMarch(tile, context);                          troops, heroes and stamina are taken at once
//   marches.MyRunningMarches.ObserveReplace().Subscribe(...)   also called when a record is updated in place

#include "effects/BuffParams.h"
#include "engine/reactive/ReactiveMap.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/MarchContext.h"
#include "worldmap/marches/MarchQueueEntry.h"
#include "worldmap/marches/render/MarchLineManager.h"

class MarchDetailModel;
struct MarchOrder;

// A tile of an event that states how many marches a player may have out, anywhere, once he sends one there.
struct ITileModelQueueComponent {
    int32_t MaxQueue = 0;
};

struct MarchTimeFunctionParam : IAirplane_BuffParam {
    OrderedMap<std::string, int32_t> TroopsList;
    RefList<HeroCardInfo> HeroList;
    bool IsOriginal = false;   // changes nothing: see GetMatchTimeOriginal for a time without bonuses
    int32_t LightScience = 0;  // of the player at the target: see PlayerTileDetailModel
};

class WorldMapMarchController : public KelSystemController<WorldMapSystem> {
public:
    enum class EnumMarchPolicy { CheckAndMarch = 0, PreCheckThenMatch = 1 };  // the latter first asks who is there
    using Marches = ReactiveMap<std::string, Ref<MarchQueueEntry>>;           // by uuid

    using KelSystemController::KelSystemController;

    Marches RunningMarches;  // those of others only while the map is shown
    Marches MyRunningMarches;
    ::MarchLineManager MarchLineManager{mParentSystem};
    ::MarchLineArrowPathManager MarchLineArrowPathManager{mParentSystem};

    // ---- questions ----
    Ptr<MarchQueueEntry> GetMarchByUuid(const std::string& uuid) const { return RunningMarches.Get(uuid); }
    // The first that matches.
    Ptr<MarchQueueEntry> RunningMarchFilter(const Function<bool, const MarchQueueEntry&>& matches) const;
    int32_t GetMyRunningMarchCount() const { return static_cast<int32_t>(MyRunningMarches.Count()); }
    int32_t GetMarchMaxQueueCount(Ptr<BaseTileModel> tile = nullptr) const;  // once he sends one there; null: anywhere
    int32_t GetMarchMaxHeroSlots() const;
    // Returns his march to that place.
    Ref<MarchQueueEntry> GetMyMarchQueneEntry(int64_t locationId, EnumMarchState state) const;
    // Returns his march to that place or from it.
    Ref<MarchQueueEntry> GetMyAnyMarchQueneEntry(int64_t locationId, EnumMarchState state) const;
    RefList<MarchQueueEntry> GetMyMarchQueneEntryList(EnumMarchMethodType method) const;
    Ptr<MarchQueueEntry> OwnMarchTo(int64_t locationId) const;  // the player's own, moving or there
    bool AnyMyMarchYuanSoldier(int64_t locationId) const;       // his reinforcements, moving or there
    // AnyMarch... counts everybody's marches, not only his own.
    bool AnyMarchToDstTileWithState(const BaseTileModel& tile, EnumMarchState state) const;
    bool AnyMarchInRallyOrUnion() const;
    bool IsInRaindropRally() const;
    bool AnyMarchTo(int64_t locationId) const;
    std::string GetReinforcementAt(int64_t locationId) const;  // the uuid of his own that stands there
    EnumMarchMethodType GetDefaultMarchMethod(Ptr<BaseTileModel> tile) const;
    EnumMarchPolicy GetMarchPolicyForTile(Ptr<BaseTileModel> tile, const std::string& ownerAtFirst) const;
    static bool NeedConfirmMatch(EnumMarchMethodType method);  // despite its name: it neither calls nor joins a rally
    std::string GetDebugString(const std::string& uid) const;  // empty: of all

    // ---- requests for what a window shows (MarchSending.cpp) ----
    void RequestDetail(const std::string& marchUuid, Callback<Ref<MarchDetailModel>> onDetail);
    // How long a scout would take, and what it would cost. `onEnd`: however the request ended.
    void RequestScouting(int64_t locationId, Callback<SFSObject> onReply, Callback<> onEnd);

    // ---- sending, always from the player's city (MarchSending.cpp) ----
    void SendMarch(const Ref<BaseTileModel>& tile, Ref<MarchContext> context, bool isStrongRally = false);
    // Asks him first if the server says that his shield would end, or that others are there.
    void SendMarchOnOwnableTileWithCheck(const Ref<BaseTileModel>& tile, const Ref<MarchContext>& context);
    void SendSinglePVPMarch(const Ref<BaseTileModel>& tile);
    void SendToySoldierMarch(const Ref<BaseTileModel>& tile, Ref<MarchContext> context = nullptr);
    void OnResponseWorldMarchCommand(const SFSObject& reply);  // books what it cost; the march comes with a push
    // Recalls it without a question: DefaultTileSpec::AskToRecall asks first, for troops that stay somewhere, and
    // UseToolMarchCancelView takes an item for those on their way. RallyActions::Recall does neither. `onFailed`:
    // nothing was sent, or it was refused.
    void MarchRetreat(const std::string& marchUuid, Callback<> onFailed = nullptr);
    // By an item that is bought for it.
    void MarchRetreatWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId);

    // ---- duration of a future march, in seconds (MarchTime.cpp) ----
    float GetMarchSpeed(const OrderedMap<std::string, int32_t>& troops) const;  // none: of all his troops
    WorldMarchViewTime_BuffParam GetMarchTimeParam(RapidVector2Int source, Ptr<BaseTileModel> target,
                                                   EnumMarchMethodType method,
                                                   const MarchTimeFunctionParam& param) const;
    // The time that the player is told, with all bonuses.
    int32_t GetMarchTime(RapidVector2Int source, Ptr<BaseTileModel> target, EnumMarchMethodType method,
                         const MarchTimeFunctionParam& param) const;
    // The time of the same march without any bonus.
    int32_t GetMatchTimeOriginal(RapidVector2Int source, Ptr<BaseTileModel> target, EnumMarchMethodType method,
                                 const OrderedMap<std::string, int32_t>& troops) const;
    // Only the road from a city, with the bonuses that `march` has already. The ground slows down each stretch of it.
    int32_t GetMarchTime(RapidVector2Int source, RapidVector2Int target, WorldMarchTime_BuffParam march) const;
    int32_t GetMarchTimeByDistance(double distance, const WorldMarchTime_BuffParam& march) const;

    // ---- pushes (MarchPushes.cpp) ----
    void ProcessWorldMarchPush(EnumMarchDataSource dataSource, const SFSObject& march);
    void ProcessWorldMarchPushAdd(const SFSObject& push);
    void ProcessWorldMarchPushWin(const SFSObject& push);
    void ProcessWorldMarchFailed(const SFSObject& push);
    void ProcessWorldMarchRetreat(const SFSObject& push);
    void ProcessWorldMarchPushReturn(const SFSObject& push);
    void ProcessWorldMarchDel(const SFSObject& push);
    void ProcessPushMarchSpeedup(const SFSObject& push);
    void ProcessPushMarchAllianceArea(const SFSObject& push);
    void ProcessPushMarchAllianceRes(const SFSObject& push);           // of mines
    void ProcessPushMarchAllianceWeaponOrArea(const SFSObject& push);  // of super weapons only, despite its name
    void ProcessTileUpdate(const SFSObject& tile);
    void DropAllBut(const SFSArray& marches);  // marches that are missing in the list have ended

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    void OnBringToFront() override;
    void OnSendToBack() override;
    void RemoveReturned();

    void AddEntry(const Ref<MarchQueueEntry>& entry, EnumMarchDataSource dataSource, const SFSObject& data);
    void UpdateEntry(const Ref<MarchQueueEntry>& entry, EnumMarchDataSource dataSource, const SFSObject& data);
    void ReplaceEntry(const Ref<MarchQueueEntry>& entry);
    void RemoveEntry(Ref<MarchQueueEntry> entry);
    void ApplyResult(const SFSObject& data, MarchQueueEntry& entry, EnumMarchDataSource dataSource);
    void ApplyToTile(const SFSObject& data, int64_t locationId, int32_t flags);
    void ApplyToTeam(const MassMarchQueueEntry& rally, int32_t flags);
    void UpdateTeamMarches(const std::string& team, const Callback<Ref<MassMarchQueueEntry>>& action);
    template <class Tile>
    void RefreshMarchesAt(const SFSObject& push, const Marches& marches);

    bool HandledByRunningMarch(const BaseTileModel& tile, EnumMarchMethodType method);
    void OnMarchCheck(const SFSObject& reply, const Ref<BaseTileModel>& tile, const Ref<MarchContext>& context);
    void OnMarchRefused(const MarchOrder& order, const SFSObject& reply);
    void OnMarchUnanswered(const MarchContext& context);
    void ProcessMarchError(const std::string& code);
};
