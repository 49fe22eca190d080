#pragma once
// "Server Merge": servers are merged in four stages. First, each player chooses one of three directions and earns
// points for it with a task. Then the game announces the winning direction, the paired servers with their rules, and
// the end. Players who must move are told so.

#include <map>

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

class UIYesNoAlert;

namespace MergeEvent {

enum class EnumMergeEventStage : int32_t { Stage1, Stage2, Stage3, Stage4 };
// A direction. The server's numbers are higher by one: for none it sends -1.
enum class EnumMergeEventTrend : int32_t { None = -2, Trend1 = 0, Trend2, Trend3 };
constexpr EnumMergeEventTrend allTrends[] = {EnumMergeEventTrend::Trend1, EnumMergeEventTrend::Trend2,
                                             EnumMergeEventTrend::Trend3};

struct MergeEventStageModel {
    std::string Name() const;
    std::string Des() const;

    EnumMergeEventStage Type{};
    int64_t StageStartTime = 0, StageEndTime = 0;  // world seconds
};

struct MergeEventTrendModel {
    std::string Name() const;
    std::string Des() const;
    std::string Poster() const;

    EnumMergeEventTrend Type = EnumMergeEventTrend::None;
    ReactiveProperty<int64_t> Score;  // points of all players
};

struct MergeEventTaskModel : GoalTaskModel {
    std::string AdapterProgressDesc() const override { return ""; }

protected:
    ItemPresenterInfoList RewardsIn(const SFSObject& data) const override;
};

struct MergeEventModel : DefaultActivityInfo {
    MergeEventModel();
    void ParseFrom(const SFSObject& data) override;
    void SetStage();  // sets the stage that fits the time; the last one ends with the event

    bool HasSelectTrend() const { return SelfTrend.Value() != EnumMergeEventTrend::None; }
    const MergeEventStageModel* GetStageModel(EnumMergeEventStage stage) const;
    const MergeEventStageModel* GetCurStageModel() const { return GetStageModel(CurStage.Value()); }
    const MergeEventTrendModel* GetTrendModel(EnumMergeEventTrend trend) const;
    const MergeEventTrendModel* GetSelfTrendModel() const { return GetTrendModel(SelfTrend.Value()); }

    bool Merge = false;                   // his server is closed, and he must move
    int32_t MergeServerId = 0;            // the server that he must move to
    std::vector<int32_t> Servers;         // his own, and the one that it is merged with
    std::vector<std::string> RuleModels;  // text keys
    ReactiveProperty<int64_t> SelfScore;
    ReactiveProperty<EnumMergeEventStage> CurStage;
    ReactiveProperty<EnumMergeEventTrend> SelfTrend{EnumMergeEventTrend::None};
    EnumMergeEventTrend FinalTrend = EnumMergeEventTrend::None;
    ReactiveProperty<int32_t> RefreshGold;
    std::map<EnumMergeEventStage, MergeEventStageModel> StageModels;
    std::map<EnumMergeEventTrend, MergeEventTrendModel> TrendModels;
    const Ref<MergeEventTaskModel> TaskModel = Make<MergeEventTaskModel>();
    Subject<> TaskModelObserver;

private:
    void ParseStages(const SFSValue& times);
    void ParseScores(const SFSValue& totals);
};

class MergeEventActivity : public GameActivity<MergeEventModel> {
public:
    using GameActivity::GameActivity;

    Subject<> Answered;  // after each reply

    void SendGetData();
    void SendSelect(EnumMergeEventTrend trend);
    void SendTaskReward();
    void SendTaskRefresh();  // takes another task in place of his

    std::string GetTipStr() override;
    void RefreshPage() override { SendGetData(); }
    void OnAllSystemInitEnd() override;

private:
    Callback<SFSObject> ReplyHandler(Callback<> then = nullptr);

    Weak<UIYesNoAlert> mMoveNotice;
};

}  // namespace MergeEvent
