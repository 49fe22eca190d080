#pragma once
// "World Arena". His three teams meet those of other players, a round for each, and the score of a match moves his
// rank. Teams are changed here and sent together; a match is fought with those that the server holds.

#include "activities/battles/worldarena/WorldArenaModels.h"
#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

class MarchContext;

namespace WorldArena {

class ActivityWorldArenaDataCom : public DefaultActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    void TakeDots(const SFSObject& data);

    ReactiveProperty<bool> ReportRedPoint;                       // there are new reports
    ReactiveProperty<bool> EveryDayRewardRP, RankLevelRewardRP;  // the server says that there is one
};

class ActivityWorldArena : public GameActivity<ActivityWorldArenaDataCom> {
public:
    using GameActivity::GameActivity;

    const Ref<WorldArenaModel> ArenaModel = Make<WorldArenaModel>();
    int64_t NextCanClickTime = 0;  // world seconds from which the next match may begin
    WorldArenaPkMailProvider PkMailProvider;
    RefList<GoalTaskModel> EveryDayRewards;
    WorldArenaRankLevelRewardModel RankLevelRewardModel;
    Subject<> TeamsChanged, RewardsChanged;

    // ---- teams ----
    void EditTeam(int32_t index);  // in the march screen; or only looks at it, while the server holds it
    void KeepTeam(const MarchContext& march, int64_t power);  // the one that was edited
    void SendTeamMainViewCommand(bool showRankUpgradeView);   // requests his standing
    void SendSaveTeamCommand(Callback<> onDone);
    void SendRemoveTeamCommand();  // takes all teams back, so that they can be edited

    // ---- matches ----
    void SendStartBattleCmd();
    void OnResultSeen();  // an open page requests his standing, and announces a new rank
    void GetBattleReportListCmd(Callback<> onDone);
    void GetBattleReportDetailByIdCmd(int32_t id, Callback<> onDone);

    // ---- rewards ----
    void GetBattleEveryDayRewardsPanelData();               // requests EveryDayRewards
    void GetBattleRankLevelRewardsPanelCmd();               // requests RankLevelRewardModel
    void GetEveryDayRewardsCmd(const GoalTaskModel& task);  // claims a task's reward
    void GetRankLevelRewardsCmd(int32_t id);                // claims a rank's reward
    bool HasEveryDayReward() const;
    bool HasRankLevelReward() const { return Info.RankLevelRewardRP.Value() || RankLevelRewardModel.HasReward(); }

    std::string GetTipStr() override;
    void RefreshPage() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { Info.TakeDots(element); }

private:
    void OnAddPushCommandHandler() override;
    void OnStanding(const SFSObject& reply, bool showRankUpgradeView);
    void ShowMatch(const SFSObject& reply);
    void ResetTeams();
    void ShowBulb();
};

}  // namespace WorldArena
