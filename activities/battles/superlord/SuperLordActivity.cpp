/*
 * Keeps the points, the phase and the three rankings of "Super Lord", and gives ScoreActivity the
 * commands and keys it works with. One phase object fills the phase and the rankings.
 * PrepareSelfData then takes his own ranks and scores from PointsModel, so the points have to be
 * parsed before it runs.
 */
#include "activities/battles/superlord/SuperLordActivity.h"

#include "activities/battles/superlord/SuperLordView.h"
#include "foundation/utils/time/TimeHelper.h"

namespace SuperLord {

ACTIVITY_MAKER(SuperLordActivity, SuperLordView)

void SuperLordActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    ScheduleType = EnumActivitySchedule::ClientLongTerm;
}

void PointsModel::ParseFrom(const SFSObject& data) {
    ScorePointsModel::ParseFrom(data);
    // Cleared first, so that a sum from an earlier reply can't remain when this one has none.
    TotalScore = 0;
    TakeScore(data, "total_score", TotalScore);
    // Some replies don't have his alliance's score and rank, which then stay as they are.
    data.Read("rank", Rank).Read("totalRank", TotalRank).Take("ap", AlScore).Take("ar", AlTotalRank);
}

SuperLordActivity::SuperLordActivity(const ActivityContext& context)
    : ScoreActivity(context, &MakeActivityInfo<SuperLordActivityInfo>,
                    {.DetailCommand = "score.info",
                     .EventCommand = "score.login",
                     .PhaseKey = "scoreAct",
                     .CompletePush = "score.activity.complete",
                     .FinishTitle = "251058"}) {}  // "Super Lord"

// Also before its start, even if its end isn't known yet.
bool SuperLordActivity::CanShow() {
    // With a start at 1000 and an end of 0 it shows until 1000; once the end is known to be 5000,
    // it shows until 5000.
    return TimeHelper::GetWorldTimestampInSec() < std::max(GetInfo().StartTime, GetInfo().EndTime);
}

void SuperLordActivity::ParsePhase(const SFSObject& phase) {
    PhaseModel.ParseFrom(phase);
    PlayerDayModels.ParseFrom(phase);
    PlayerWeekModels.ParseFrom(phase);
    AllianceWeekModels.ParseFrom(phase);
}

void SuperLordActivity::PrepareSelfData() {
    PlayerDayModels.InitSelf(PointsModel.Rank, PointsModel.Score);
    PlayerWeekModels.InitSelf(PointsModel.TotalRank, PointsModel.TotalScore);
    // The alliance's rank is held in 64 bits, unlike the two ranks above, hence the cast.
    AllianceWeekModels.InitSelf(static_cast<int32_t>(PointsModel.AlTotalRank), PointsModel.AlScore);
}

}  // namespace SuperLord
