#pragma once
// "Alien Defence": attacks on the bases of the aliens (worldmap/seasonal/AlienDefendTiles.h) earn a score, which climbs
// a ladder of rewards and ranks his alliance.

#include "activities/common/ranks/RankModels.h"
#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace AlienDefend {

struct ActivityAlienDefendRwdInfoModel {
    void ParseFrom(const SFSObject& data);

    int64_t Score = 0, MaxScore = 0;
    std::string ItemId;    // of the reward for an attack
    std::string HurtRate;  // percent of his troops that an attack on a wall costs
    ItemPresenterInfoList AttackRewardList, KillRewardList, AlienRewardList;
};

struct ActivityAlienDefendStageRewardData : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override { return TipsFormatter; }
    std::string AdapterTipsValue() const override { return std::to_string(NeedScore); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardList; }

    int32_t Id = 0, NeedScore = 0;
    enum { Unclaimed = 0, Claimed = 1 };  // of State
    int32_t State = Unclaimed;
    int64_t CurrentScore = 0;
    std::string TipsFormatter;  // with a placeholder for the score needed
    ItemPresenterInfoList RewardList;
};

class AlienDefendActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    ActivityAlienDefendRwdInfoModel Rewards;
    RefList<ActivityAlienDefendStageRewardData> Stages;
    std::string StageName;  // of all stages: a text's key
    AllianceRankModels Ranks{"allianceRankReward"};
    Subject<> RewardsChanged, StagesChanged, RanksChanged;  // at each reply

    void SendAlienDefendGetRwdInfoCommand();                   // requests Rewards
    void SendAlienDefendGetStageRwdInfoCommand();              // requests Stages
    void SendAlienDefendStageRwdGetRewardCommand(int32_t id);  // claims a stage's reward
    void SendAlienDefendGetRankInfoCommand();                  // requests Ranks

    std::string GetTipStr() override;
    void RefreshPage() override {
        SendAlienDefendGetRwdInfoCommand();  // his score
        SendAlienDefendGetStageRwdInfoCommand();
    }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

private:
    void OnAddPushCommandHandler() override;
    void OnStages(const SFSObject& reply);
};

}  // namespace AlienDefend
