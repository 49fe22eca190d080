/*
 * Joins two server replies into the page's ranking of alliances. The detail reply brings the
 * points and the holders of the ranks, the phase reply the rewards by rank. Each is parsed into
 * its own model; PrepareSelfData then pairs them into rows and sets the player's own entry, so
 * both models must be filled before it runs.
 */
#include "activities/alliances/alliancescore/AllianceActivity.h"

#include "activities/alliances/alliancescore/ActivityAllianceView.h"

namespace AllianceScore {

ACTIVITY_MAKER(AllianceActivity, ActivityAllianceView)

// ---- models ----

void ActivityAllianceDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (data.ContainsKey("sra")) mShowReward.Receive(data.GetSFSArray("sra"));
}

void ActivityAllianceDetailModel::ParseFrom(const SFSObject& data) {
    ScorePointsModel::ParseFrom(data);
    // In this reply "score" is the alliance's, while his own comes as "user_score". The base reads
    // first, so what is read here has the last word.
    data.Read("user_score", Score).Take("name", Name).Take("score", AlScore).Take("allianceRank", AlTotalRank);
    if (const SFSArray holders = data.GetSFSArray("allianceRewardRank")) AllianceRewardRank = holders;
}

// ---- the event ----

AllianceActivity::AllianceActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<ActivityAllianceDataCom>,
                    {.DetailCommand = "al.score.info",
                     .EventCommand = "score.login",
                     .PhaseKey = "alScoreAct",
                     .CompletePush = "score.al.activity.complete",
                     .FinishTitle = "160114",  // "Alliance Contest"
                     .FinishScoreKey = "alliance_score"}) {}

// The two replies are matched by position in their lists, not by the rank that a holder is given.
void AllianceActivity::PrepareSelfData() {
    const RefList<RewardModel>& rewards = PhaseModel.TotalRankRewardModels;
    RefList<AllianceRankRewardModel> rows;
    int32_t place = 0;  // from 1
    for (const SFSValue& holder : DetailModel.AllianceRewardRank) {
        // Counted before the check: a row that is no object still uses up its place, so later
        // holders keep their own rewards.
        ++place;
        if (!holder.Is<SFSObject>()) continue;
        AllianceRankRewardModel& row = *rows.emplace_back(Make<AllianceRankRewardModel>());
        holder.Fill(row);
        if (row.Holder() && row.Holder()->Uid.empty()) row.AlRankRewardModel = nullptr;  // nobody has this rank
        const SFSValue rank = holder.As<SFSObject>().GetData("i");  // from 0; only live servers send it
        // An "i" of 4 gives rank 5; without it the third holder gets rank 3. Holders beyond the
        // last reward get an empty list.
        row.Rank = rank ? rank.ToInt() + 1 : place;
        row.Rewards = place <= std::ssize(rewards) ? rewards[place - 1]->Rewards : ItemPresenterInfoList();
    }
    AllianceModels.FinalRankRewards.Refill(std::move(rows));
    AllianceModels.InitSelf(static_cast<int32_t>(DetailModel.AlTotalRank), DetailModel.AlScore);
}

}  // namespace AllianceScore
