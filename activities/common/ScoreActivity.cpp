/*
 * Loads an event's points and phase with two requests, and shows a summary when the server pushes
 * its end. Each reply is parsed, marked as received and then announced, but listeners hear nothing
 * until all the needed replies are there. The summary needs the reward stages, so it may first
 * have to request the points.
 */
#include "activities/common/ScoreActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "app/localization/Lang.h"
#include "foundation/utils/time/TimeHelper.h"
#include "settings/PreferenceTypes.h"
#include "ui/alerts/ToastOf.h"

void ShowScoreSummary(ActivityFinishViewAdapter summary, EnumActivityEventType type) {
    if (!GetPreferValue(EnumUserPreference::ActivityEventDialog)) return;
    // After the event its page would close at once, or announce it anew. "This event has ended."
    const auto openPage = [type] {
        if (!IsActivityOpen(type)) return ToastOf("E40047");
        Systems().Activity()->ShowActivityView(type);
    };
    // The default button is only a fallback: a caller that has set its own keeps it.
    if (!summary.JumpCallback) summary.JumpCallback = openPage;
    ActivityFinishView::Open(summary);
}

// ---- models ----

void ScorePointsModel::ParseFrom(const SFSObject& data) {
    IsNotEmpty = true;
    data.Read("score", Score).Read("event", Event).Read("reward", PointsRewardModels);
}

void PhaseModel::ParseFrom(const SFSObject& data) {
    data.Take("readyTime", ReadyTime).Take("id", Id).Take("beginTime", BeginTime).Take("endTime", EndTime);
    // The server counts phases from 0 and the model from 1, so a 2 becomes 3. A missing key leaves
    // the old value, where adding 1 regardless would turn it into phase 1.
    if (SFSValue phase = data.GetData("curPhase")) CurPhase = phase.ToInt() + 1;
    if (SFSValue lastPhase = data.GetData("maxPhase")) MaxPhase = lastPhase.ToInt() + 1;
    data.Take("totalRankReward", TotalRankRewardModels);
}

bool PhaseModel::IsRanking() const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    // The end itself is excluded: at EndTime he is no longer ranked.
    return ReadyTime <= now && now < EndTime;
}

// ---- loading ----

void ScoreActivity::SendGetActivityDetailCommand(Callback<> then) {
    auto onReply = [this, then](const SFSObject& reply) {
        ParseDetail(reply);
        // Set before TellChanged, which checks it through DataOk. `then` runs even if the phase is
        // still awaited, so it may rely on the points only.
        mHasDetail = true;
        TellChanged();
        then();
    };
    Request(mProtocol.DetailCommand).Loading().Send({this, onReply});
}

void ScoreActivity::SendActivityEventCommand() {
    auto onReply = [this](const SFSObject& reply) {
        // Without a PhaseKey the whole reply is the phase. If the phase is absent from the reply,
        // parsing is skipped, yet the reply counts as received and the page doesn't wait on.
        if (const SFSObject phase = mProtocol.PhaseKey ? reply.GetSFSObject(mProtocol.PhaseKey) : reply)
            ParsePhase(phase);
        mHasPhase = true;
        TellChanged();
    };
    Request(mProtocol.EventCommand).Loading().Send({this, onReply});
}

void ScoreActivity::TellChanged() {
    if (!DataOk()) return;
    // The own rows come first, because listeners read them as soon as DataChanged fires.
    PrepareSelfData();
    DataChanged.OnNext();
}

// ---- its end ----

void ScoreActivity::OnAddPushCommandHandler() {
    AddPushHandler(mProtocol.CompletePush, {this, &ScoreActivity::OnComplete});
}

void ScoreActivity::OnComplete(const SFSObject& result) {
    // The stages are those of now, if they are known: when he sees them, the next round may have begun.
    AddPop({this, [this, result, stages = Points().PointsRewardModels] { ShowPopupView(result, stages); }});
}

// Runs when the popup's turn comes, which may be well after the push. Stages that were unknown at
// the push are taken from the points as they are by then.
void ScoreActivity::ShowPopupView(const SFSObject& result, const RefList<RewardModel>& stages) {
    const Callback<> show(this, [=, this] {
        ActivityFinishData data(result);
        result.Take(mProtocol.FinishScoreKey, data.Score);
        ShowScoreSummary({.Data = data,
                          .Title = Lang::GetString(mProtocol.FinishTitle),
                          .Rewards = stages.empty() ? Points().PointsRewardModels : stages},
                         ActivityType());
    });
    if (Points().IsNotEmpty) return show();
    // With the summaries switched off nothing would be shown, so the request is spared.
    if (GetPreferValue(EnumUserPreference::ActivityEventDialog)) SendGetActivityDetailCommand(show);  // for the stages
}
