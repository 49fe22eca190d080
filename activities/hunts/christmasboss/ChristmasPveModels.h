#pragma once
// What the server sends about the Christmas boss.

#include "activities/common/ranks/RankModels.h"
#include "activities/common/stores/ExchangeRow.h"
#include "activities/framework/ActivityInfo.h"

namespace ChristmasPve {

class ChristmasPveDataCom : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

struct ActivityChristmasPveBossInfoModel {
    void ParseFrom(const SFSObject& data);
    bool IsHaveBoss() const { return LocationId != 0; }
    float Progress() const { return static_cast<float>(Nb) / static_cast<float>(std::max(Mb, 1)); }

    int32_t Nb = 0, Mb = 0;  // hunts of the whole kingdom so far, and those needed for the boss to appear
    int32_t LocationId = 0;  // the boss's place; 0: not there yet
};

struct GiftsModel : ExchangeOffer {
    void ParseFrom(const SFSObject& data);

    int32_t Id = 0;
    std::string ItemId, NeedItemId;      // of the reward, and of the coin
    int32_t ItemCount = 0;               // rewards of one exchange
    int32_t NeedCards = 0;               // coins for one exchange
    int32_t Sold = 0, Limit = 0;         // exchanges that he has made, and may; below 1: no limit
    bool Empty = false;                  // sold out for all players
    int32_t Type = 0, NeedItemType = 0;  // nobody reads them
};

struct AcModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsFinished() const { return Nn >= Tn; }
    bool IsClaimed() const { return R; }
    bool IsClaimable() const { return IsFinished() && !R; }
    std::string Description() const;  // hidden until it is done

    int32_t Id = 0, T = 0;   // T: kind
    int32_t P = 0;           // the item that must be collected or used, for kinds that have one
    int32_t Nn = 0, Tn = 0;  // done, and needed
    bool R = false;          // claimed
    ItemPresenterInfoList Rewards;
};

// The reward for claiming a number of achievements.
struct FrModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsClaimable() const { return !R && Nn >= Tn; }

    int32_t Nn = 0, Tn = 0;  // achievements claimed, and needed
    bool R = false;          // claimed
    ItemPresenterInfoList Rewards;
};

struct ActivityChristmasPveAchievementModel {
    void ParseFrom(const SFSObject& data);
    void OnGetReward(int32_t id);  // marks it as claimed
    bool IsShowTip() const;

    RefList<AcModel> Acs;  // claimable ones first
    Ref<FrModel> FinalReward = Make<FrModel>();
};

struct ActivityChristmasPveRankModel {
    void ParseFrom(const SFSObject& data);

    int64_t AP = 0, P = 0;  // his alliance's damage, and his own
    int32_t Ar = 0, R = 0;  // their ranks; 0: none
    AllianceRankModels AllianceRanks{"allianceRankReward"};
    PlayerRankModels PlayerRanks{"totalRankReward"};
};

}  // namespace ChristmasPve
