#pragma once
// "Super Lord": a week of phases, a day each. Players are ranked by the day and by the week, alliances by the week.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"

namespace SuperLord {

// It is always open; its times decide what is shown.
class SuperLordActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

struct PointsModel : ScorePointsModel {
    void ParseFrom(const SFSObject& data);

    int64_t TotalScore = 0;           // of the week
    int32_t Rank = 0, TotalRank = 0;  // 0: none
    int64_t AlScore = 0, AlTotalRank = 0;
};

class SuperLordActivity : public ScoreActivity {
public:
    explicit SuperLordActivity(const ActivityContext& context);

    SuperLord::PointsModel PointsModel;
    ::PhaseModel PhaseModel;
    PlayerRankModels PlayerDayModels{"rankReward"}, PlayerWeekModels{"totalRankReward"};
    AllianceRankModels AllianceWeekModels{"allianceRankReward"};

    bool CanShow() override;

private:
    const ScorePointsModel& Points() const override { return PointsModel; }
    void ParseDetail(const SFSObject& reply) override { PointsModel.ParseFrom(reply); }
    void ParsePhase(const SFSObject& phase) override;
    void PrepareSelfData() override;
};

}  // namespace SuperLord
