#pragma once
// The kingdom's throne and its offices: what the king and the officers do, and what the kingdom hears of it.

#include <span>

#include "app/KelBaseSystem.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/Subject.h"
#include "worldmap/kingdom/KindomOfficerModel.h"
#include "worldmap/kingdom/throne/ThroneTreasury.h"

class WorldMapSystem;
enum class EnumTileType : int32_t;

// The small thrones of a kingdom, as the server sends them when he enters its map.
struct SmallThroneModel {
    std::vector<int64_t> Sids;        // where they stand
    std::vector<int32_t> IIds;        // their ids
    int64_t LastMoveCityTime = 0;     // when the player last moved into the range of one: milliseconds
    int32_t Range = 0;                // the side of each one's square
    int32_t Ps = 0, Os = 0, Mlv = 0;  // nothing reads these two lines
    int64_t Pd = 0;

    void ParseFrom(const SFSObject& data);
};

class WorldMapThroneController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
    using Done = Callback<>;

    ::KindomOfficerModel KindomOfficerModel;
    Subject<> KindomOfficerModelSubject;  // it has changed
    const Ref<::ThroneResourceModel> ThroneResourceModel = Make<::ThroneResourceModel>();

    // ---- the king ----
    void SetOfficer(const std::string& officer);                                  // of the player; empty: none
    bool IsOfficerKingAndInSelfServer() const;                                    // his city is at home
    bool IsOfficerKingAndInLookSelfServer() const;                                // and the map shows no other kingdom
    void SetWorldMapTileOfficer(int64_t locationId, const std::string& officer);  // shown at the city there
    std::string GetKindomName() const;  // of the kingdom that the map shows; #12 without one

    void SendKingdomOfficersCommand() { RequestKindomOfficers(nullptr); }
    void RequestKindomOfficers(Callback<SFSObject> onReceived);
    void ReceiveKindomOfficers(const SFSObject& reply, bool isWhereHeIs);
    void TakeKingScore(const SFSObject& reply);  // of the kingdom where he is
    void SendAppoint(const std::string& uid, const std::string& positionId);
    void SendRemoveAppoint(const OfficersModel& officer);
    void SendChangeKindomFlag(const std::string& banner, Done whenChanged);
    void SendChangeKindomName(const std::string& name);
    void RequestNameCheck(const std::string& name, Callback<bool> onAnswer);  // whether it is available
    void SendAnnounce(const std::string& announce, Done whenSaved);
    void SendChangeTotem(const std::string& totemId, Done whenAnswered);
    void SendKingBuff(const std::string& buffID, const std::string& playerUuid);  // empty: for all
    void SendResourceFlush(int32_t resType);                // for a day the kingdom has more fields of that kind
    void SendSetTime(const std::string& id, Done whenSet);  // of the next war

    // ---- what the king hands out ----
    void SendResourceInfo();                                                       // requests the treasury
    void SendPlayerCheckCommand(const std::string& uid, Callback<bool> onAnswer);  // whether `uid` may get something
    void SendPlayerRewardCommand(const std::string& uid, const RefList<ResNumModel>& resources, Done whenGiven);
    void RequestKingGifts(Callback<RefList<KingGiftListModel>> onGifts);
    void SendKingGift(const std::string& uid, const std::string& name, int32_t presentId);
    void RequestKingGiftRecords(Callback<std::string, RefList<KingGiftHistoryListModel>> onRecords);  // the king's name

    void RequestFights(EnumTileType building, int64_t locationId, Callback<SFSObject> onFights);  // the latest for it

    // ---- small thrones ----
    int64_t SmallThroneIndex = 0;  // where the one of the player's alliance stands; 0: it has none
    bool IsTileInSmallThroneRange(RapidVector2Int logicPosition) const;
    // Whether all these cells are near a small throne, and he hasn't moved there for free today.
    bool CheckCanMoveToSmallThroneRangeByFree(RapidVector2Int place, std::span<const RapidVector2Int> offsets) const;
    void RefreshLastMoveCityTime();  // stores that he has just moved there for free
    void GotoNearestSmallThrone();
    int32_t GetThronePointIndexId(int32_t index) const;  // the id of that small throne, or 0; nothing calls it

    // ---- data from the server (KingdomPushes.cpp) ----
    void ParsePushInit(const SFSObject& data);
    void ReceivePushKingdomRes(const SFSObject& push);  // the king has chosen a resource for a day
    void ReceivePushKingdomBuff(const SFSObject& push);
    void ReceivePushKingdomBuffNew(const SFSObject& push);
    void ReceivePushKingdomBanner(const SFSObject& push);
    void ReceivePushKingdomKing(const SFSObject& push);
    void ReceivePushKingdomName(const SFSObject& push);
    void ReceivePushKingdomThroneOwner(const SFSObject& push);
    void ReceivePushKingdomThroneOwnerCountDown(const SFSObject& push);
    void ReceivePushKingdomThronePic(const SFSObject& push);
    void ReceivePushKingdomWinner(const SFSObject& push);
    void ReceivePushSmallThroneFightComing(const SFSObject& push);

    void ForgetKingdom();  // the player moves to another one, and the systems stay

private:
    void Publish() { KindomOfficerModelSubject.OnNext(); }

    SmallThroneModel mSmallThrones;
};
