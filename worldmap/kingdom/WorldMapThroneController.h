#pragma once
// The kingdom's throne and its offices.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/Subject.h"
#include "login/SessionSystem.h"
#include "worldmap/kingdom/KingBuffModels.h"

class WorldMapSystem;
enum class EnumBigThroneState;

struct ThroneInfoModel : Counted {
    int32_t LeftTime() const { return Unbuilt(); }  // seconds of the present phase
    EnumBigThroneState BigThroneState() const { return Unbuilt(); }
};

class WorldMapThroneController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void SetOfficer(const std::string& officer) { Systems().Session()->User().Officer = officer; }  // empty: none
    bool IsOfficerKingAndInLookSelfServer() const { return Unbuilt(); }
    void SendKingdomOfficersCommand() { Unbuilt(); }
    // All of these cells lie near a small throne, and he hasn't moved for free today.
    bool CheckCanMoveToSmallThroneRangeByFree(RapidVector2Int place,
                                              const std::vector<RapidVector2Int>& offsets) const {
        return Unbuilt();
    }
    void RefreshLastMoveCityTime() { Unbuilt(); }  // he did now
    int64_t SmallThroneIndex = 0;                  // where the small throne of the player's alliance stands
    void SetWorldMapTileOfficer(int64_t locationId, const std::string& officer) { Unbuilt(); }

    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
    void ReceivePushKingdomRes(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomBuff(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomBuffNew(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomBanner(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomKing(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomName(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomThroneOwner(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomThroneOwnerCountDown(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomThronePic(const SFSObject& push) { Unbuilt(); }
    void ReceivePushKingdomWinner(const SFSObject& push) { Unbuilt(); }
    void ReceivePushSmallThroneFightComing(const SFSObject& push) { Unbuilt(); }

    struct {
        Ref<ThroneInfoModel> ThroneInfo;  // none until the server has told of it
        ReactiveProperty<int64_t> KingScore;
        RefList<KingBuffModel> KingBuffs;
        ::KingTotemModel KingTotemModel;
    } KindomOfficerModel;
    Subject<> KindomOfficerModelSubject;  // it has changed

    void RequestKindomOfficers(Callback<SFSObject> onReceived);
    void ReceiveKindomOfficers(const SFSObject& reply) { Unbuilt(); }
    void SendKingBuff(const std::string& buffID, const std::string& playerUuid) { Unbuilt(); }  // empty: for all
    void SendResourceFlush(int32_t resType) { Unbuilt(); }
};
