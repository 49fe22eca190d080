#include "activities/battles/hell/HellActivity.h"

#include "activities/battles/hell/ActivityHellView.h"

namespace Hell {

ACTIVITY_MAKER(HellActivity, ActivityHellView)

// ---- models ----

// The event's id is under "activityId": "id" is the round's. "reward" has the stages of its ladder, not the rewards
// that its preview shows.
void ActivityHellDataCom::ParseFrom(const SFSObject& data) {
    SFSObject element = data;
    if (SFSValue id = data.GetData("activityId")) element.PutData("id", id);
    element.RemoveElement("reward");
    ActivityInfo::ParseFrom(element);
    ScheduleType = EnumActivitySchedule::ClientLongTerm;
}

void ActivityHellDetailModel::ParseFrom(const SFSObject& data) {
    ScorePointsModel::ParseFrom(data);
    data.Take("name", Name).Take("rank", Rank).Take("totalRank", TotalRank);
}

void HellPhaseModel::ParseFrom(const SFSObject& data) {
    PhaseModel::ParseFrom(data);
    data.Take("cross", Cross).Take("activityId", ActivityId).Take("name", Name);
    if (!data.ContainsKey("rankReward")) return;
    RefList<PlayerRankRewardModel> rows;
    data.Take("rankReward", rows);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Rank = i + 1;
    TotalRankRewardModels.Refill(std::move(rows));
}

void HellPhaseModel::InitSelf(int32_t rank, int64_t score, int32_t minScore) {
    const RefList<PlayerRankRewardModel>& rows = TotalRankRewardModels.Items();
    SelfModel = OwnRankRow(rows, rank, score);
    // No rewards if the ranking has no holder at his rank.
    if (rank >= 1 && rank <= std::ssize(rows) && !rows[rank - 1]->Holder()) SelfModel->Rewards.clear();
    for (const Ref<PlayerRankRewardModel>& row : rows) row->RankMinScore = minScore;
}

// ---- the event ----

HellActivity::HellActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<ActivityHellDataCom>,
                    {.DetailCommand = "hell.score.info",
                     .EventCommand = "hell.score.login",
                     .PhaseKey = "hellScoreAct",
                     .CompletePush = "hell.activity.complete",
                     .FinishTitle = "251057"}) {}  // "Hell Event"

// Listed only once the server has sent a round.
bool HellActivity::CanShow() { return (GetInfo().StartTime > 0 || GetInfo().EndTime > 0) && ScoreActivity::CanShow(); }

void HellActivity::SendUpdateInfoCommand(Callback<> then) {
    auto onReply = [this, then](const SFSObject& reply) {
        const SFSObject round = reply.GetSFSObject("hellScoreAct");
        if (!round) return;
        GetInfo().ParseFrom(round);
        DetailModel.ParseFrom(round);
        PhaseModel.ParseFrom(round);
        PrepareSelfData();
        then();
    };
    Request("hell.info.update").Send({this, onReply});
}

void HellActivity::PrepareSelfData() {
    if (!DetailModel.IsNotEmpty) return;
    PhaseModel.InitSelf(static_cast<int32_t>(DetailModel.Rank), DetailModel.Score,
                        DetailModel.MaxScore());  // only players who have reached the last stage are ranked
}

}  // namespace Hell
