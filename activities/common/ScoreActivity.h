#pragma once
// An event in which everyday actions earn points, which bring the rewards of a ladder and rank him. Its page may need
// two replies, which come in either order: his points, and the phase with its rankings.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"

struct ActivityFinishViewAdapter;

// Shows his result in an event, with a button to its page, unless he has switched such windows off.
void ShowScoreSummary(ActivityFinishViewAdapter summary, EnumActivityEventType type);

struct ScorePointsModel {
    void ParseFrom(const SFSObject& data);
    int32_t MaxScore() const { return MaxScoreOf(PointsRewardModels); }

    bool IsNotEmpty = false;  // a reply has come
    int64_t Score = 0;
    std::string Event;  // what earns points, as ActivityEventView reads it
    RefList<RewardModel> PointsRewardModels;
};

struct PhaseModel {
    void ParseFrom(const SFSObject& data);
    bool IsRanking() const;  // now

    int64_t ReadyTime = 0, BeginTime = 0, EndTime = 0;  // world milliseconds; he is ranked from ReadyTime to EndTime
    int32_t Id = 0;
    int32_t CurPhase = 0, MaxPhase = 0;          // from 1
    RefList<RewardModel> TotalRankRewardModels;  // of each place
};

class ScoreActivity : public IGameActivity {
public:
    struct Protocol {
        const char *DetailCommand, *EventCommand;  // null: the first one's reply has all
        const char* PhaseKey;                      // in the second one's reply; null: the reply itself is the phase
        const char *CompletePush, *FinishTitle;
        const char* FinishScoreKey = "user_score";  // in the push
    };
    ScoreActivity(const ActivityContext& context, Ref<ActivityInfo> (*makeInfo)(), const Protocol& protocol)
        : IGameActivity(context, makeInfo), mProtocol(protocol) {}

    bool DataOk() const { return mHasDetail && (mHasPhase || !mProtocol.EventCommand); }  // all replies have come
    Subject<> DataChanged;  // at each reply, once both have come

    void SendGetActivityDetailCommand(Callback<> then = nullptr);  // requests his points
    void SendActivityEventCommand();                               // requests the phase with its rankings

protected:
    virtual const ScorePointsModel& Points() const = 0;
    virtual void ParseDetail(const SFSObject& reply) = 0;
    virtual void ParsePhase(const SFSObject& phase) {}
    virtual void PrepareSelfData() = 0;  // the own rows of its rankings
    void TellChanged();
    bool HearsBulbPush() const override { return false; }  // their red dots only come with the login's data
    void OnAddPushCommandHandler() override;

private:
    void OnComplete(const SFSObject& result);
    void ShowPopupView(const SFSObject& result, const RefList<RewardModel>& stages);

    const Protocol mProtocol;
    bool mHasDetail = false, mHasPhase = false;  // their replies have come
};
