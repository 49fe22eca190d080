#pragma once
// "Alliance Contest": what all members earn in a phase climbs one ladder, and ranks their alliance.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"

namespace AllianceScore {

class ActivityAllianceDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

struct ActivityAllianceDetailModel : ScorePointsModel {
    void ParseFrom(const SFSObject& data);

    std::string Name;                       // as sent; shown nowhere
    int64_t AlScore = 0;                    // the alliance's; Score is what he has earned of it
    int64_t AlTotalRank = 0;                // 0: none
    SFSArray AllianceRewardRank = nullptr;  // the ranking, without its rewards
};

class AllianceActivity : public ScoreActivity {
public:
    explicit AllianceActivity(const ActivityContext& context);

    ActivityAllianceDetailModel DetailModel;
    ::PhaseModel PhaseModel;
    AllianceRankModels AllianceModels{"totalRankReward"};  // filled by PrepareSelfData, from two replies

private:
    const ScorePointsModel& Points() const override { return DetailModel; }
    void ParseDetail(const SFSObject& reply) override { DetailModel.ParseFrom(reply); }
    void ParsePhase(const SFSObject& phase) override { PhaseModel.ParseFrom(phase); }
    void PrepareSelfData() override;
};

}  // namespace AllianceScore
