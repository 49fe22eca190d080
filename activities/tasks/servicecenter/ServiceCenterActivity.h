#pragma once
// "Service Centre": spending earns points. They bring rewards, rank him and his server, and unlock the rows of a store
// with its own coin.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"
#include "activities/common/stores/ActivityStoreModels.h"

namespace ServiceCenter {

struct ActivityServiceCenterInfoModel : ScorePointsModel {
    void ParseFrom(const SFSObject& data);

    std::string Name;        // live servers may send it; nothing shows it
    int32_t Rank = 0;        // 0: none
    int64_t TotalScore = 0;  // nothing shows it; our game server sends the same as for Score
};

struct ActivityServiceCenterRankModel {
    void ParseFrom(const SFSObject& data);

    RefList<PlayerRankRewardModel> ServerRewards;
    PlayerRankModels RankRewards{"rankReward"};
    int64_t BeginTime = 0, EndTime = 0;  // world milliseconds; nobody reads the first
};

class ServiceCenterActivity : public ScoreActivity {
public:
    explicit ServiceCenterActivity(const ActivityContext& context);

    ActivityServiceCenterInfoModel InfoModel;
    ActivityServiceCenterRankModel RankModel;
    const Ref<ActivityStoreBaseViewModel> StoreModel = Make<ActivityStoreBaseViewModel>();

    void SendGetStoreInfoCommand();

private:
    const ScorePointsModel& Points() const override { return InfoModel; }
    void ParseDetail(const SFSObject& reply) override { InfoModel.ParseFrom(reply); }
    void ParsePhase(const SFSObject& reply) override { RankModel.ParseFrom(reply); }
    void PrepareSelfData() override;
    bool HearsBulbPush() const override { return true; }  // the only one of the events with points that does
};

}  // namespace ServiceCenter
