/*
 * Sends the toy adventure's commands to the server and keeps what comes back. Replies and pushes
 * are parsed into Team, TaskViewModel or one of the three providers, and a caller's callback runs
 * after that, so a view can read the new data at once. TeamState is set with a forced
 * notification, which lets it announce a change of members as well as of the player's own state.
 * Commands that change his state do so when the reply arrives, not when they are sent.
 */
#include "activities/games/toyadventure/ActivityToyAdventure.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/games/toyadventure/ToyAdventureTeamViews.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace ToyAdventure {

ACTIVITY_MAKER(ActivityToyAdventure, ToyAdventureMainView)

void ActivityToyAdventure::OnParseActivityInfoData(const SFSObject& data) {
    // The base class reads its part first. OnRenewInfoData leads here too, so a renewed event also
    // sets and announces the team's state.
    GameActivity::OnParseActivityInfoData(data);
    SetTeamState(EnumToyAdventureState{data.EnsureGetInt("status")});
}

void ActivityToyAdventure::OnAddPushCommandHandler() {
    const auto onStatus = [this](const SFSObject& push) {
        SetTeamState(EnumToyAdventureState{push.EnsureGetInt("status")});
    };
    const auto onMap = [this](const SFSObject& push) { MonsterDataProvider.ParseFrom(push); };
    // The push just lights the dot. Which tasks can be claimed is known after the next
    // GetTaskList, which works the dot out anew.
    const auto onTask = [this] { DataProvider.TaskRedPoint.SetValue(true); };
    AddPushHandler("team.status.change", {this, onStatus});
    AddPushHandler("team.member.status.change", {this, &ActivityToyAdventure::TellMembers});
    AddPushHandler("adventure.map.data.change", {this, onMap});
    AddPushHandler("push.adventure.task.complete", {this, onTask});
    AddPushHandler("push.adventure.random.event", {this, &ActivityToyAdventure::OnRandomEvent});
    AddPushHandler("push.adventure.reward", {this, &ActivityToyAdventure::OnAdventureOver});
}

void ActivityToyAdventure::OnRandomEvent(const SFSObject& push) {
    EnumRandomAction type = EnumRandomAction::NONE;
    push.Take("t", type);
    const std::string text = GetRandomEventName(type, push.EnsureGetUtfString("v"));
    if (!text.empty()) UIManager::CreateToast(text);  // a kind that this client doesn't know has none
    // This is outside the condition, so the map is requested even for a kind of event that has no
    // text here.
    SendGetAdventureMapDataCmd();
}

void ActivityToyAdventure::OnAdventureOver(const SFSObject& push) {
    // The state is left before the rewards are handled, so followers of TeamState know that the
    // adventure is over by the time the alert opens.
    SetTeamState(EnumToyAdventureState::None);
    // The controller is told to show no alert of its own, because the confirm alert below lists
    // the rewards, one to a line.
    const ItemPresenterInfoList rewards =
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(push.GetSFSArray("ra"), EnumRewardAlertType::None);
    std::string text = Lang::GetString("toyadventure82");  // "The adventure is over. These are your..."
    for (const auto& reward : rewards) text += "\n" + RewardSpec::WithCount(reward->Name(), reward->Count.Value());
    UIManager::CreateConfirmAlert(text);
}

std::string ActivityToyAdventure::GetTipStr() { return Lang::GetString("toyadventure_tips"); }

// ---- the team ----

Callback<SFSObject> ActivityToyAdventure::SetStateOnReply(EnumToyAdventureState state) {
    // The reply's content isn't used; its arrival is enough. Dismissing, quitting, joining and
    // terminating share this callback.
    return {this, [this, state](const SFSObject&) { SetTeamState(state); }};
}

void ActivityToyAdventure::GetTeamInfo(Callback<> callback) {
    const auto onTeam = [this, callback](const SFSObject& reply) {
        // Team is filled in place, as the Ref is const and other code may hold it. TeamState isn't
        // notified here, so the caller learns of the new data through its callback.
        Team->ParseFrom(reply);
        callback();
    };
    Request("get.adventure.team.info").Loading().Send({this, onTeam});
}

void ActivityToyAdventure::GetTeamList(Callback<RefList<ToyAdventureTeam>> callback) {
    const auto onTeams = [callback](const SFSObject& reply) {
        // The teams go straight to the caller and aren't kept in the activity, so each call gives
        // the list as it is at that moment.
        RefList<ToyAdventureTeam> teams;
        reply.Read("list", teams);
        callback(teams);
    };
    Request("alliance.adventure.team").Loading().Send({this, onTeams});
}

void ActivityToyAdventure::CreateTeam() {
    const auto onCreated = [this](const SFSObject& reply) {
        // Team has to be parsed before the state is set, because the notification makes followers
        // read it. KickOut keeps the same order.
        Team->ParseFrom(reply);
        SetTeamState(EnumToyAdventureState::Creator);
    };
    Request("create.adventure.team").Waiting().Send({this, onCreated});
}
void ActivityToyAdventure::DismissTeam() {
    Request("dismiss.adventure.team").Waiting().Send(SetStateOnReply(EnumToyAdventureState::None));
}
void ActivityToyAdventure::QuitTeam() {
    Request("quit.adventure.team").Waiting().Send(SetStateOnReply(EnumToyAdventureState::None));
}
void ActivityToyAdventure::KickOut(const std::string& uid) {
    const auto onRemoved = [this](const SFSObject& reply) {
        Team->ParseFrom(reply);
        // His own state is still the same after removing a member, so the notification has to be
        // forced for the views to see the shorter team.
        TellMembers();
    };
    Request("kick.out.adventure.team").PutUtfString("uid", uid).Waiting().Send({this, onRemoved});
}

void ActivityToyAdventure::JoinTeam(const std::string& teamUid, bool isFromChat) {
    const auto showTeam = [isFromChat] {
        // An invitation in the chat is answered outside the event's view, so the player is taken
        // to the main screen first and the event is opened from there. A join from elsewhere needs
        // no such move.
        if (!isFromChat) return;
        UIManager::BackToUIMain();
        ToastOf("toyadventure_joined");
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeToyAdventure);
    };
    Request("join.adventure.team")
        .PutUtfString("uid", teamUid)
        .Waiting()
        .LeadsTo({this, showTeam})
        .Send(SetStateOnReply(EnumToyAdventureState::Join));
}

void ActivityToyAdventure::InviteMember() {
    constexpr int64_t secondsBetweenInvitations = 15;
    // Without a team there is no TeamUid to put into the invitation.
    if (Team->TeamUid.empty()) return;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // After an invitation at second 100, one at 114 is refused and one at 115 passes. The time
    // starts at 0, so the first invitation isn't held up.
    if (now - mLastInvitationTime < secondsBetweenInvitations)
        return void(UIManager::CreateConfirmAlert(Lang::GetString(Lang::WaitAMoment)));
    SFSObject team;
    team.PutUtfString("TeamUid", Team->TeamUid);
    const std::string text = Lang::GetString("toyadventure05");  // "My toy adventure needs brave allies. Who comes..."
    // The server gets the text itself in place of its key, too.
    if (!Systems().Chat()->CallAlliance(text, Chat::POST_TYPE_TOY_ADVENTURE, team, text)) return;
    // The time is noted once CallAlliance has succeeded. A failed call returns above and doesn't
    // start the wait.
    mLastInvitationTime = now;
    ToastOf("toyadventure04");  // "Your invitation is in the alliance's chat."
}

// ---- the map ----

void ActivityToyAdventure::ParseAll(const SFSObject& reply) {
    // A map has come, so the start has succeeded. From here on a refused map request no longer
    // sends the player back to his team. Replies to fights pass through here as well.
    IsSettingOut = false;
    DataProvider.ParseFrom(reply);
    SoliderDataProvider.SetArmy(reply);
    MonsterDataProvider.ParseFrom(reply);
}

void ActivityToyAdventure::SendGetAdventureMapDataCmd() {
    // "Start" may have been pressed just when a member left: he gets back to his team, unless the adventure is over.
    const auto onRefused = [this] {
        // The flag is cleared whatever the state is, since the exchange stands first. A refusal
        // while it is false, as when the map is only being refreshed, leaves the state alone.
        if (std::exchange(IsSettingOut, false) && TeamState.Value() == EnumToyAdventureState::InAdventure)
            SetTeamState(EnumToyAdventureState::Creator);
    };
    Request("get.adventure.map.data")
        .Loading()
        .OnRefused({this, onRefused})
        .Send({this, &ActivityToyAdventure::ParseAll});
}

void ActivityToyAdventure::SendAdventureScoutCmd(int32_t cell) {
    // ParseAll isn't used here, because this reply may come without "army", and SetArmy should run
    // just when it has one.
    const auto onScouted = [this](const SFSObject& reply) {
        ToastOf("toyadventure_scouted");
        DataProvider.ParseFrom(reply);
        if (reply.ContainsKey("army")) SoliderDataProvider.SetArmy(reply);  // else all are still there
        MonsterDataProvider.ParseFrom(reply);
    };
    Request("adventure.scout").PutInt("id", cell).Waiting().Send({this, onScouted});
}

void ActivityToyAdventure::SendAdventureFightCmd(int32_t cell, const SFSArray& army) {
    const auto onFought = [this, cell](const SFSObject& reply) {
        ParseAll(reply);
        // The verdict is read from the cell's new state, so ParseAll has to run first.
        ToastOf(MonsterDataProvider.IsVictory(cell) ? 105117 : 105118);  // "Victory", "Defeat"
        // The fight has produced a report, and the dot stays lit until SendAdventureMailListCmd
        // gets the list.
        DataProvider.MailRedPoint.SetValue(true);
    };
    const auto onRefused = [this](const std::string& code) {
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code));
        SendGetAdventureMapDataCmd();  // the cell may have changed since he saw it
    };
    Request("adventure.fight")
        .PutInt("id", cell)
        .PutSFSArray("army", army)
        .Waiting()
        .OnError({this, onRefused})
        .Send({this, onFought});
}

void ActivityToyAdventure::SendAdventureAbandonCmd(int32_t cell) {
    const auto onAbandoned = [this](const SFSObject& reply) {
        ToastOf("toyadventure108");  // "You are leaving this cell."
        MonsterDataProvider.ParseFrom(reply);
    };
    // The cell's id goes under "grid" in this command, but under "id" in those for scouting and
    // fighting.
    Request("adventure.abandon").PutInt("grid", cell).Waiting().Send({this, onAbandoned});
}

void ActivityToyAdventure::SendAdventureMailListCmd(Callback<> callback) {
    const auto onReports = [this, callback](const SFSObject& reply) {
        DataProvider.ParseFrom(reply);
        // Fetching the reports counts as reading them. The dot goes out after the parsing and
        // before the callback, so the caller finds both up to date.
        DataProvider.MailRedPoint.SetValue(false);
        callback();
    };
    Request("adventure.mail.list").Loading().Send({this, onReports});
}

void ActivityToyAdventure::SendAdventureBuffDetailGetCmd(Callback<> callback) {
    const auto onEvents = [this, callback](const SFSObject& reply) {
        DataProvider.ParseFrom(reply);
        callback();
    };
    Request("adventure.random.event.history.get").Loading().Send({this, onEvents});
}

// ---- soldiers ----

void ActivityToyAdventure::SendGetAdventureHurtArmyPanelCmd(Callback<> callback) {
    const auto onWounded = [this, callback](const SFSObject& reply) {
        // The same reply holds the wounded and the army, and each is read by its own method before
        // the panel is told.
        SoliderDataProvider.SetWoundArmy(reply);
        SoliderDataProvider.SetArmy(reply);
        callback();
    };
    Request("adventure.hurt.army.panel.get").Loading().Send({this, onWounded});
}

void ActivityToyAdventure::SendAdventureHurtSpeedCmd(const SFSArray& items, Callback<> callback) {
    const auto onHealed = [this, callback](const SFSObject& reply) {
        SoliderDataProvider.SetWoundArmy(reply);
        // Speeding up the healing may leave the army out of the reply; the soldiers known so far
        // are then kept.
        if (reply.ContainsKey("army")) SoliderDataProvider.SetArmy(reply);
        callback();
    };
    Request("adventure.hurt.speed").PutSFSArray("item", items).Waiting().Send({this, onHealed});
}

void ActivityToyAdventure::SendAdventureAdjustSoldierCmd(const SFSArray& army) {
    const auto onAdjusted = [this](const SFSObject& reply) {
        ToastOf("toyadventure105");  // "Your army has been set up."
        SoliderDataProvider.SetArmy(reply);
    };
    Request("adventure.adjust.soldier").PutSFSArray("army", army).Waiting().Send({this, onAdjusted});
}

// ---- the stage ----

void ActivityToyAdventure::SendStageLevelUp(Callback<> callback) {
    const auto onRaised = [this, callback](const SFSObject& reply) {
        reply.Take("lv", DataProvider.Level).Take("e", DataProvider.CurEnergy);
        // The stage's dot is worked out after the level and the energy have been taken over, so
        // that it doesn't rest on the values from before the upgrade.
        DataProvider.RefreshStageRedPoint();
        callback();
    };
    Request("adventure.level.upgrade").Waiting().Send({this, onRaised});
}

void ActivityToyAdventure::GetTaskList() {
    const auto onTasks = [this](const SFSObject& reply) {
        TaskViewModel.ParseFrom(reply);
        // Quality is copied into DataProvider because the window of a cell compares it with the
        // cell's own before an attack. TasksChanged comes last, when the copy and the red dot are
        // both up to date.
        DataProvider.Quality = TaskViewModel.CurLv;
        RefreshTaskRedPoint();
        TasksChanged.OnNext();
    };
    Request("adventure.task.panel").Loading().Send({this, onTasks});
}

void ActivityToyAdventure::GetTaskRwd(const ToyAdventureTaskModel& task) {
    Request("adventure.task.rwd.get")
        .PutUtfString("id", task.TaskId)
        .Send(Rewarding("rwd", {this, &ActivityToyAdventure::GetTaskList}, EnumRewardAlertType::ShowRewardList));
}

void ActivityToyAdventure::GetTaskStageRwd() {
    Request("adventure.quality.rwd.get")
        .Waiting()
        .Send(Rewarding("rwd", {this, &ActivityToyAdventure::GetTaskList}, EnumRewardAlertType::ShowRewardList));
}

void ActivityToyAdventure::SendTerminate() {
    Request("adventure.terminate").Waiting().Send(SetStateOnReply(EnumToyAdventureState::None));
}

// With all tasks claimed, the stage's own reward can be. There is none after the last stage (CurLv below 0).
void ActivityToyAdventure::RefreshTaskRedPoint() {
    const auto& tasks = TaskViewModel.Tasks;
    // With all tasks received and CurLv 2 the dot is lit for the stage's reward. With CurLv -1
    // that half is false, and just a task that can be received lights it.
    DataProvider.TaskRedPoint.SetValue((TaskViewModel.IsAllReceived() && TaskViewModel.CurLv > 0) ||
                                       std::ranges::any_of(tasks, [](const auto& task) { return task->CanReceive(); }));
}

}  // namespace ToyAdventure
