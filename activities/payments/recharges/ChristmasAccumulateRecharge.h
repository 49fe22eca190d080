#pragma once
// "Recharge Points": recharges bring points, and points bring rewards. There is also a ranking with rewards.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/ReactiveCollection.h"

namespace AccumulateRecharge {

struct ChristmasAccumulateRechargeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Target = 0;
    bool Received = false;
    ItemPresenterInfoList RwdList;
};

class ChristmasAccumulateRecharge : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    // The boxes open only once he has a score, that is, has recharged during the event. Live servers may give him
    // points without that; ours sends the same number for both.
    int32_t CurPoint = 0;                               // for the boxes
    RefList<ChristmasAccumulateRechargeModel> Rewards;  // the lowest target first
    int64_t PlayerScore = 0;                            // in the ranking
    Ref<PlayerRankRewardModel> SelfModel;
    ReactiveCollection<Ref<PlayerRankRewardModel>> FinalPlayerRewards;
    Subject<> ModelChanged;

    bool CanClaim(const ChristmasAccumulateRechargeModel& tier) const;
    void SendGetInfoCmd();
    void SendGetRwdCmd(int32_t target);

    void RefreshPage() override { SendGetInfoCmd(); }
    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
    void OnRanks(const SFSObject& ranks);
    void TakeOwnRank(const PlayerRankRewardModel& row, int64_t score);
    void OnTiers(const SFSObject& reply);
};

}  // namespace AccumulateRecharge
