#pragma once
// "Hell Event": short rounds, one after the other, each with its own rules, ladder and ranking.

#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/RankModels.h"

namespace Hell {

// It is always open; the times are those of the round.
class ActivityHellDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

struct ActivityHellDetailModel : ScorePointsModel {
    void ParseFrom(const SFSObject& data);

    std::string Name;
    int64_t Rank = 0;       // in this round; 0: none
    int32_t TotalRank = 0;  // nothing shows it, nor the name
};

struct HellPhaseModel : PhaseModel {
    void ParseFrom(const SFSObject& data);
    void InitSelf(int32_t rank, int64_t score, int32_t minScore);  // minScore: needed for any rank

    bool Cross = false;  // with other servers. Nothing shows it, nor the next two
    std::string ActivityId, Name;
    ReactiveCollection<Ref<PlayerRankRewardModel>> TotalRankRewardModels;
    Ref<PlayerRankRewardModel> SelfModel;
};

class HellActivity : public ScoreActivity {
public:
    explicit HellActivity(const ActivityContext& context);

    ActivityHellDetailModel DetailModel;
    HellPhaseModel PhaseModel;

    void SendUpdateInfoCommand(Callback<> then);  // asks for the present round; calls `then` only if there is one

    bool CanShow() override;

private:
    const ScorePointsModel& Points() const override { return DetailModel; }
    void ParseDetail(const SFSObject& reply) override { DetailModel.ParseFrom(reply); }
    void ParsePhase(const SFSObject& phase) override { PhaseModel.ParseFrom(phase); }
    void PrepareSelfData() override;
};

}  // namespace Hell
