/*
 * Carries the arena's requests and keeps what the replies bring. Teams are changed locally in
 * ArenaModel through EditTeam and KeepTeam, and go to the server together in SendSaveTeamCommand.
 * A reply first updates the models and then fires TeamsChanged or RewardsChanged, on which the
 * page draws itself. The bulb is derived from the report dot, the two reward flags and the fetched
 * reward lists, so whatever changes one of them has to call ShowBulb afterwards.
 */
#include "activities/battles/worldarena/ActivityWorldArena.h"

#include "activities/battles/worldarena/ActivityWorldArenaView.h"
#include "activities/battles/worldarena/WorldArenaMatchViews.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/formations/MarchParamFactory.h"
#include "city/troops/formations/TroopController.h"
#include "heroes/formation/HeroMarchViewV2.h"
#include "ui/alerts/ToastOf.h"

namespace WorldArena {

ACTIVITY_MAKER(ActivityWorldArena, ActivityWorldArenaView)

void ActivityWorldArenaDataCom::ParseFrom(const SFSObject& data) {
    DefaultActivityInfo::ParseFrom(data);
    TakeDots(data);
}

void ActivityWorldArenaDataCom::TakeDots(const SFSObject& data) {
    data.Take("un_read", ReportRedPoint).Take("task_ra", EveryDayRewardRP).Take("stage_ra", RankLevelRewardRP);
    // Can only light the bulb, never put it out: these flags know nothing of rewards in lists
    // already fetched. ShowBulb weighs both.
    if (ReportRedPoint.Value() || EveryDayRewardRP.Value() || RankLevelRewardRP.Value()) Bulb.SetValue(true);
}

std::string ActivityWorldArena::GetTipStr() {
    return Lang::GetString("worldarena_desc", ArenaModel->WinPoint, ArenaModel->LosePoint);
}

void ActivityWorldArena::OnAddPushCommandHandler() {
    // Makes a handler for one dot. The captured reference leads to a member of Info, not to the
    // parameter, so it is still valid when a push comes after this function has returned.
    const auto light = [this](ReactiveProperty<bool>& dot) {
        return [this, &dot] {
            dot.SetValue(true);
            TellNews();
        };
    };
    AddPushHandler("push.world.tournament.task.ra", {this, light(Info.EveryDayRewardRP)});
    AddPushHandler("push.world.tournament.stage.ra", {this, light(Info.RankLevelRewardRP)});
}

// Fetches only the lists for which the server has announced a reward; each reply then clears its
// flag.
void ActivityWorldArena::RefreshPage() {
    if (Info.EveryDayRewardRP.Value()) GetBattleEveryDayRewardsPanelData();
    if (Info.RankLevelRewardRP.Value()) GetBattleRankLevelRewardsPanelCmd();
}

// ---- teams ----

void ActivityWorldArena::EditTeam(int32_t index) {
    const Ptr<WorldArenaTeamModel> team = ArenaModel->GetTeamModelById(index);
    if (!team) return;
    // The march screen works on an object of its own. The team in ArenaModel changes only when
    // KeepTeam takes the result over.
    const auto edited = Make<SavedMarchFormationInfo>();
    edited->Index = index;
    edited->InitWorldArenaBattleDefuntFormation(team->FormationInfo->HeroList, team->FormationInfo->Plane);
    // This shared slot tells KeepTeam, and the formation code of the march screen, by its Index
    // which team is being edited.
    Systems().Troops()->Troop().WorldArenaFormationInfo = edited;

    HeroMarchViewV2::Open(MarchParamFactory::CreateWorldArenaMarchParam(ArenaModel->IsClientChangeTeamData));
}

// Does nothing if no team was put up for editing or its index is unknown.
void ActivityWorldArena::KeepTeam(const MarchContext& march, int64_t power) {
    const Ptr<SavedMarchFormationInfo> edited = Systems().Troops()->Troop().WorldArenaFormationInfo;
    const Ptr<WorldArenaTeamModel> team = edited ? ArenaModel->GetTeamModelById(edited->Index) : nullptr;
    if (!team) return;
    team->FormationInfo->TakeTeam(march, power);
    // Marks that the teams now differ from what the server sent; EditTeam hands this on to the
    // march screen.
    ArenaModel->IsClientChangeTeamData = true;
    TeamsChanged.OnNext();
}

void ActivityWorldArena::SendTeamMainViewCommand(bool showRankUpgradeView) {
    const auto onStanding = [=, this](const SFSObject& reply) { OnStanding(reply, showRankUpgradeView); };
    Command request = Request("get.world.tournament.info");
    // After a match he waits, or he could press for the next one too early.
    (showRankUpgradeView ? request.Waiting() : request.Loading()).Send({this, onStanding});
}

// A rank gained in a match is announced once, after he has seen the result.
void ActivityWorldArena::OnStanding(const SFSObject& reply, bool showRankUpgradeView) {
    // Read before ParseFrom overwrites it. If the rank was 4 and the reply says 5, the upgrade
    // view opens with 4 and 5; an equal or lower rank opens nothing.
    const int32_t before = ArenaModel->Rank;
    ArenaModel->ParseFrom(reply);
    NextCanClickTime = reply.EnsureGetLong("nat");
    // Fired even if no team has changed, because the page waits for it to show the teams for the
    // first time.
    TeamsChanged.OnNext();
    if (showRankUpgradeView && before < ArenaModel->Rank) WorldArenaRankUpgradeView::Open(before, ArenaModel->Rank);
}

void ActivityWorldArena::SendSaveTeamCommand(Callback<> onDone) {
    SFSArray teams;
    // Teams that aren't valid are left out, so the array may be shorter than TeamModels.
    for (const Ref<WorldArenaTeamModel>& team : ArenaModel->TeamModels)
        if (team->IsValid()) teams.AddSFSObject(team->ParamsForMarch());
    const auto onSaved = [this, onDone](const SFSObject& reply) {
        // The reply replaces the local state before anyone is told, so listeners and onDone see
        // the teams as the server holds them.
        ArenaModel->ParseFrom(reply);
        TeamsChanged.OnNext();
        onDone();
    };
    Request("set.world.tournament.troops").PutSFSArray("all_soldiers", teams).Waiting().Send({this, onSaved});
}

void ActivityWorldArena::SendRemoveTeamCommand() {
    // If the server holds no teams there is nothing to take back, and a local reset is enough.
    // Otherwise the local teams are kept until the server has answered.
    if (!ArenaModel->IsValidFromServer) return ResetTeams();
    Request("remove.world.tournament.troops").Waiting().Send({this, [this] { ResetTeams(); }});
}

void ActivityWorldArena::ResetTeams() {
    ArenaModel->InitTeamModels();
    ToastOf(Lang::Done);
    TeamsChanged.OnNext();
}

// ---- matches ----

void ActivityWorldArena::SendStartBattleCmd() {
    const auto onFought = [this](const SFSObject& reply) {
        // A reply without the key says nothing about reports, so the dot keeps its value.
        if (!reply.ContainsKey("un_read")) return;
        reply.Take("un_read", Info.ReportRedPoint);
        ShowBulb();
    };
    Request("battle.world.tournament.result")
        .Waiting()
        .LeadsTo({this, &ActivityWorldArena::ShowMatch}, {this, &ActivityWorldArena::OnResultSeen})
        .Send({this, onFought});
}

void ActivityWorldArena::ShowMatch(const SFSObject& reply) {
    using Encounter = ActivityPeakBattleAttackView;
    // A score of zero or less is shown as "none" instead of a number.
    const auto scoreOf = [](const PersionModel& side) {
        const std::string score = side.PreScore <= 0 ? Lang::GetString(Lang::NoneThere) : std::to_string(side.PreScore);
        return Lang::GetString("Ganenhuikui_2", score);  // "Score: {0:N0}"
    };
    WorldArenaBattleModel match;
    match.ParseFrom(reply);
    // The match is captured by value: the result opens when the encounter is over, long after this
    // function and its local variable are gone.
    Encounter::Open({match.Attack, scoreOf(match.Attack)}, {match.Deffend, scoreOf(match.Deffend)},
                    Encounter::Course::ClashOnly, {this, [match] { WorldArenaResultView::Open(match); }});
}

void ActivityWorldArena::OnResultSeen() {
    // If he has left the page, no standing is requested, and so no new rank is announced for this
    // match.
    if (Page()) SendTeamMainViewCommand(/*showRankUpgradeView=*/true);
}

void ActivityWorldArena::GetBattleReportListCmd(Callback<> onDone) {
    const auto onReports = [this, onDone](const SFSObject& reply) {
        PkMailProvider.ParseMailList(reply);
        // Fetching the list counts as having seen the reports; single ones needn't be opened to
        // put out the dot.
        Info.ReportRedPoint.SetValue(false);
        ShowBulb();
        onDone();
    };
    Request("world.tournament.mail.list").Loading().Send({this, onReports});
}

void ActivityWorldArena::GetBattleReportDetailByIdCmd(int32_t id, Callback<> onDone) {
    const auto onReport = [this, onDone](const SFSObject& reply) {
        PkMailProvider.ParseMailDetailList(reply);
        onDone();
    };
    Request("world.tournament.mail.read").PutInt("id", id).LeadsOn().Send({this, onReport});
}

// ---- rewards ----

// The server's flag for an open reward counts until the full list has come. This one is also requested at midnight,
// when he may be looking at something else.
void ActivityWorldArena::GetBattleEveryDayRewardsPanelData() {
    const auto onRewards = [this](const SFSObject& reply) {
        // The list must be read before the flag is cleared. Clearing notifies the page, which asks
        // HasEveryDayReward, and with the old list a reward that is still open could seem to be
        // gone.
        reply.Read("task", EveryDayRewards);
        Info.EveryDayRewardRP.SetValue(false);
        ShowBulb();
        // Needed besides the flag: after a claim the flag may have been false already, while the
        // list has changed.
        RewardsChanged.OnNext();
    };
    Request("world.tournament.task.panel").Loading().Send({this, onRewards});
}

void ActivityWorldArena::GetBattleRankLevelRewardsPanelCmd() {
    const auto onRewards = [this](const SFSObject& reply) {
        // Same order as for the daily rewards: first the model, then the flag, the bulb and the
        // listeners.
        RankLevelRewardModel.ParseFrom(reply);
        Info.RankLevelRewardRP.SetValue(false);
        ShowBulb();
        RewardsChanged.OnNext();
    };
    Request("world.tournament.stage.panel").Loading().Send({this, onRewards});
}

// Doesn't mark the task as claimed here. The list is requested again after the reward, and its
// reply brings the new state and the bulb.
void ActivityWorldArena::GetEveryDayRewardsCmd(const GoalTaskModel& task) {
    Request("world.tournament.task.ra")
        .PutInt("id", task.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityWorldArena::GetBattleEveryDayRewardsPanelData},
                        EnumRewardAlertType::ShowRewardList));
}

// The rank's reward follows the same path: claim, then a fresh panel from the server.
void ActivityWorldArena::GetRankLevelRewardsCmd(int32_t id) {
    Request("world.tournament.stage.ra")
        .PutInt("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityWorldArena::GetBattleRankLevelRewardsPanelCmd},
                        EnumRewardAlertType::ShowRewardList));
}

// The flag covers the time before the list is there, the list the time after. Once it has come the
// flag is false, and a single task that can be received keeps this true.
bool ActivityWorldArena::HasEveryDayReward() const {
    return Info.EveryDayRewardRP.Value() || std::ranges::any_of(EveryDayRewards, &GoalTaskModel::CanReceive);
}

// Computes the bulb anew from all sources, so it can also go out here, unlike in TakeDots.
void ActivityWorldArena::ShowBulb() {
    Info.Bulb.SetValue(Info.ReportRedPoint.Value() || HasEveryDayReward() || HasRankLevelReward());
}

}  // namespace WorldArena
