/*
 * Keeps the state of a server merge and sends the player's requests. The replies of all four
 * requests run through one handler, which takes over the gold, parses the data into the model,
 * announces it and then runs the sender's follow-up. Direction, task, times and totals change only
 * when the data contains them, so a partial reply leaves the rest as it was. The current stage is
 * worked out from the clock and the stages' times, so SetStage must be called again as time
 * passes. After the login, a player whose server closes gets a notice that moves his city.
 */
#include "activities/kingdom/mergeevent/MergeEventActivity.h"

#include "activities/kingdom/mergeevent/MergeEventView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace MergeEvent {

ACTIVITY_MAKER(MergeEventActivity, MergeEventView)

namespace {

struct TrendTexts {
    const char *Name, *Des, *Poster;
};
// "Growth", "For a kingdom that wants to grow."
constexpr TrendTexts trendTexts[] = {{"merge_event_13", "merge_event_17", "merge_event_select0_l"},
                                     {"merge_event_11", "merge_event_16", "merge_event_select1_l"},
                                     {"merge_event_8", "merge_event_15", "merge_event_select2_l"}};

// The direction's number is the index into trendTexts, so the rows must stay in the order of
// Trend1 to Trend3. None is -2 and would point outside the table, hence the check.
const TrendTexts* TextsOf(EnumMergeEventTrend trend) {
    return trend == EnumMergeEventTrend::None ? nullptr : &trendTexts[static_cast<size_t>(trend)];
}

// An unknown trend counts as none.
EnumMergeEventTrend TrendOf(const SFSValue& sent) {
    // A sent 3 becomes 2, which is Trend3, and -1 becomes -2, which is None. A sent 9 becomes 8,
    // which isn't among the directions and so counts as None.
    const EnumMergeEventTrend trend{sent.ToInt() - 1};
    return std::ranges::count(allTrends, trend) > 0 ? trend : EnumMergeEventTrend::None;
}

// The keys of the stages follow one another: Stage3 has the number 2, so its name is
// merge_event_24 and its description merge_event_29.
std::string StageText(EnumMergeEventStage stage, int32_t keyOfFirst) {
    return Lang::GetString(Format("merge_event_{0}", keyOfFirst + static_cast<int32_t>(stage)));
}

}  // namespace

// ---- models ----

// "Choice", "Result", "Pairing", "Merge"
std::string MergeEventStageModel::Name() const { return StageText(Type, /*keyOfFirst=*/22); }
// "Choose a direction, and earn points for it with..."
std::string MergeEventStageModel::Des() const { return StageText(Type, /*keyOfFirst=*/27); }

std::string MergeEventTrendModel::Name() const { return TextsOf(Type) ? Lang::GetString(TextsOf(Type)->Name) : ""; }
std::string MergeEventTrendModel::Des() const { return TextsOf(Type) ? Lang::GetString(TextsOf(Type)->Des) : ""; }
std::string MergeEventTrendModel::Poster() const { return TextsOf(Type) ? TextsOf(Type)->Poster : ""; }

ItemPresenterInfoList MergeEventTaskModel::RewardsIn(const SFSObject& data) const {
    // The points for the direction come as a bare number beside the usual rewards. They are added
    // as one more item, so that the task lists them like any other reward.
    ItemPresenterInfoList rewards = GoalTaskModel::RewardsIn(data);
    if (data.ContainsKey("score"))
        if (const auto score =
                RewardItemFactory::CreateRewardItem(EnumRewardType::R_MergerEvent, data.EnsureGetInt("score"), ""))
            rewards.push_back(score);
    return rewards;
}

MergeEventModel::MergeEventModel() {
    // All three directions exist from the start, so GetTrendModel finds them before any reply has
    // come and gives null just for None.
    for (const EnumMergeEventTrend trend : allTrends) TrendModels[trend].Type = trend;
}

void MergeEventModel::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    data.Take("leave", Merge).Take("to_id", MergeServerId).Take("r_n_g", RefreshGold).Take("self_score", SelfScore);
    if (const SFSValue ownDirection = data.GetData("self_direction")) SelfTrend.SetValue(TrendOf(ownDirection));
    if (const SFSValue finalDirection = data.GetData("final_direction")) FinalTrend = TrendOf(finalDirection);
    data.Take("rule", RuleModels).Take("server", Servers);
    if (const SFSObject task = data.GetSFSObject("task")) {
        // The task object stays the same and is only filled anew, so its listeners can't notice a
        // change by themselves and are told here.
        TaskModel->ParseFrom(task);
        TaskModelObserver.OnNext();
    }
    if (const SFSValue times = data.GetData("time")) ParseStages(times);
    if (const SFSValue totals = data.GetData("total_score")) ParseScores(totals);
    Bulb.SetValue(TaskModel->CanReceive() && TaskModel->TargetNum > 0);  // 0: he has no task yet
}

// A malformed element still counts as a stage.
void MergeEventModel::ParseStages(const SFSValue& times) {
    auto stage = EnumMergeEventStage::Stage1;
    for (const SFSValue& each : times.Elements()) {
        if (stage > EnumMergeEventStage::Stage4) break;
        std::vector<int64_t> startAndEnd;  // milliseconds
        if (each.IsList()) each.Fill(startAndEnd);
        // An element that can't be read stores nothing, but the stage still moves on: of {start,
        // end}, 7, {start, end} the last pair belongs to Stage3. A fifth element is ignored.
        if (startAndEnd.size() >= 2) StageModels[stage] = {stage, startAndEnd[0] / 1000, startAndEnd[1] / 1000};
        stage = EnumMergeEventStage{static_cast<int32_t>(stage) + 1};
    }
    // New times can put the present moment into another stage, so the stage is worked out again at
    // once.
    SetStage();
}

void MergeEventModel::ParseScores(const SFSValue& totals) {
    std::vector<int64_t> scores;
    totals.Fill(scores);
    // The totals come in the order of allTrends. Surplus ones are dropped, and with too few the
    // remaining directions keep their scores.
    for (size_t i = 0; i < std::min(scores.size(), std::size(allTrends)); ++i)
        TrendModels[allTrends[i]].Score.SetValue(scores[i]);
}

// Takes the first stage whose end is still ahead; an end equal to now counts as over. With ends at
// 100 and 200, the time 100 gives Stage2. Once Stage4 has ended too, nothing is set and the stage
// stays as it was.
void MergeEventModel::SetStage() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    for (int32_t i = 0; i <= static_cast<int32_t>(EnumMergeEventStage::Stage4); ++i) {
        const EnumMergeEventStage stage{i};
        const MergeEventStageModel* model = GetStageModel(stage);
        // A stage whose times aren't known yet hasn't ended.
        if (!model || model->StageEndTime > now) return CurStage.SetValue(stage);
    }
}

const MergeEventStageModel* MergeEventModel::GetStageModel(EnumMergeEventStage stage) const {
    const auto found = StageModels.find(stage);
    return found == StageModels.end() ? nullptr : &found->second;
}

const MergeEventTrendModel* MergeEventModel::GetTrendModel(EnumMergeEventTrend trend) const {
    const auto found = TrendModels.find(trend);
    return found == TrendModels.end() ? nullptr : &found->second;
}

// ---- its requests ----

// Rewards are booked from replies only: in the login's data, "ra" lists possible rewards.
Callback<SFSObject> MergeEventActivity::ReplyHandler(Callback<> then) {
    const auto onReply = [this, then](const SFSObject& reply) {
        reply.Take("gold", Me().Gold);
        // Parsing comes first, so that the listeners of Answered and the follow-up find the whole
        // reply in the model.
        Info.ParseFrom(reply);
        Answered.OnNext();
        then();
    };
    return Rewarding("ra", {this, onReply});
}

void MergeEventActivity::SendGetData() { Request("merge.event.panel").Loading().Send(ReplyHandler()); }

// The direction must be one of the three, as its model is used without a check for null. The toast
// waits for the reply instead of appearing with the tap.
void MergeEventActivity::SendSelect(EnumMergeEventTrend trend) {
    // "You have chosen "{0}"."
    const auto tell = [this, trend] { ToastOf("merge_event_7", Info.GetTrendModel(trend)->Name()); };
    Request("merge.event.direction.select")
        .PutInt("id", static_cast<int32_t>(trend) + 1)
        .Waiting()
        .Send(ReplyHandler({this, tell}));
}

void MergeEventActivity::SendTaskReward() {
    Request("merge.event.task.ra").PutInt("id", Info.TaskModel->Id).Waiting().Send(ReplyHandler());
}

void MergeEventActivity::SendTaskRefresh() {
    Request("merge.event.task.refresh").PutInt("id", Info.TaskModel->Id).Waiting().Send(ReplyHandler());
}

// ---- its life ----

// "Two kingdoms become one. First everybody chooses what the new..."
std::string MergeEventActivity::GetTipStr() { return Lang::GetString("merge_event_2"); }

// The notice has no way out: he must move. The server knows where to, so the request names no kingdom.
void MergeEventActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // The weak reference tells whether an earlier notice is still open, without keeping a closed
    // one alive.
    if (!Info.Merge || mMoveNotice.Lock()) return;  // it may have stayed open during a short loss of the line
    const auto move = [] {
        Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(0, {},
                                                                                 EnumCrossServerType::MergeEvent);
    };
    // "Your kingdom is merged into kingdom {0}. Your city moves there..."
    const Ref<UIYesNoAlert> notice =
        UIManager::CreateConfirmAlert(Lang::GetString("merge_event_41", Info.MergeServerId), move);
    // A tap beside the notice or the back key would close it without moving the city, so both are
    // switched off.
    notice->GetView()->SetClickBGClose(false);
    notice->GetView()->SetKeyBackEnable(false);
    mMoveNotice = notice;
}

}  // namespace MergeEvent
