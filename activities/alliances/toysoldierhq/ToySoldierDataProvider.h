#pragma once
// The battlefield of the toy soldiers' headquarters: points that lie in reach of each other, and the player's one
// march, which goes from one to the next. The map adds the points here as it loads them; they then show whether the
// march can reach them.

#include "engine/core/OrderedMap.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "player/controllers/IWorldMapSizeOverride.h"

class MarchQueueEntry;
class MassMarchTeamMemberModel;
class ToySoliderHqBaseTileModel;

// A player whose troop stands on a point.
struct ToySoldierInfoModel : ISFSModel {
    ToySoldierInfoModel();
    void ParseFrom(const SFSObject& data) override;

    std::string Uid, Name, AllianceName, AllianceId;
    int32_t Server = 0, PicVer = 0;
    int64_t Power = 0;
    int64_t StartTime = 0;                      // as sent; shown nowhere
    ReactiveProperty<int64_t> AttackCdTime;     // when this player can be attacked again: world seconds
    Ref<MassMarchTeamMemberModel> MemberModel;  // this player's troop; none until it was asked for

    std::string FullName() const;  // as it was typed
};

struct ToySoldierRankModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Name, AllianceName;
    int32_t Server = 0;
    int64_t Socre = 0;

    std::string FullName() const;
};

class ToySoldierDataProvider : public IWorldMapSizeOverride {
public:
    using Occupants = RefList<ToySoldierInfoModel>;

    explicit ToySoldierDataProvider(PlayerSystem& system);

    int32_t MarchTime = 0;  // seconds, to any point
    ReactiveProperty<int32_t> SelfScore, AllianceMemberNum, AllianceScore;
    ReactiveProperty<int32_t> SelfOccupidIndex;             // of the point that he holds; below 1: none
    ReactiveProperty<bool> ToySoldierHqNodeVisible{false};  // the list of those who stand there
    RefList<ToySoldierRankModel> RankModels;                // the best first
    Subject<> Changed;                                      // times, scores or ranking
    Subject<> OccupantsChanged;                             // of his own point

    void ParsePushInit(const SFSObject& data);  // he has arrived
    void ParseFrom(const SFSObject& data);
    void AddPushCommandHandler();
    static void CrossBattlefield(Callback<> onRefused = nullptr);  // to the battlefield, or home again
    int32_t GetType() const override;

    // ---- his march ----
    Ptr<MarchQueueEntry> GetMarchQueueEntry() const;
    bool HasMarchQueue() const { return GetMarchQueueEntry() != nullptr; }
    bool HasOccupidPoint() const { return SelfOccupidIndex.Value() > 0 && HasMarchQueue(); }
    int64_t GetSelfOccupidLocationId() const;              // also while it is on its way there; -1: none
    bool IsSelfOccupidLoaction(int64_t locationId) const;  // it stands there
    void RegisterObserveAdd();                             // from now on the points follow it
    void Fight(const std::string& uid);                    // a player on the same point
    void Return();                                         // the march goes home, and he sees his city
    static void ShowPlace(int64_t locationId);

    // ---- points ----
    void AddTileModelByIndex(const Ref<ToySoliderHqBaseTileModel>& tile);
    Ptr<ToySoliderHqBaseTileModel> GetTileModelByIndex(int32_t index) const;
    bool IsInAttackRange(const ToySoliderHqBaseTileModel& tile) const { return IsInReach(HeldTile(), tile); }
    void DoConnection();  // draws the lines between them

    // ---- who stands there, the strongest first ----
    void RequestOccupants(int64_t locationId, Callback<> onDone);                      // of another point
    void RequestTroop(int64_t locationId, const std::string& uid, Callback<> onDone);  // that player's, on any point
    void ParseSelfOccupidInfo(const SFSObject& data);
    void ParseDetailInfo(const SFSObject& data);  // of another point
    void UpdateDetailInfo(int64_t locationId, const std::string& uid, const SFSObject& data);
    Occupants GetSelfInfoModelList() const;
    Occupants GetSelfInfoModelListNoAllianceMember() const;  // himself first, and no ally
    Occupants GetDetailInfoModelList() const;

private:
    using OccupantsByUid = OrderedMap<std::string, Ref<ToySoldierInfoModel>>;

    void AddOccupant(const SFSObject& occupant);
    void RemoveOccupant(const SFSObject& occupant);
    void OnBeaten();
    void ForgetHeldTile();
    void ForgetOwnPoint();
    Ptr<ToySoliderHqBaseTileModel> HeldTile() const;
    static bool IsInReach(Ptr<ToySoliderHqBaseTileModel> heldTile, const ToySoliderHqBaseTileModel& tile);
    void UpdateTilesSoon();
    void UpdateTiles();
    void LetNeighborsWait(const ToySoliderHqBaseTileModel& heldTile) const;
    void DrawLine(RapidVector2Int start, RapidVector2Int end);

    OrderedMap<int32_t, Ref<ToySoliderHqBaseTileModel>> mTileModels;  // by index
    OccupantsByUid mOwnPointOccupants, mOtherPointOccupants;
    std::vector<std::pair<RapidVector2Int, RapidVector2Int>> mLines;
    SerialDisposable mUpdate;
    bool mObservesMarches = false, mWillUpdate = false;
};

ToySoldierDataProvider& ToySoldiers();
