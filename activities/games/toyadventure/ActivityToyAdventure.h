#pragma once
// "Toy Adventure": three allies climb a tower of cells. Each cell's monster is fought with toy soldiers; cells bring
// energy, which raises the stage's level, and the stage's tasks bring rewards.

#include "activities/framework/GameActivity.h"
#include "activities/games/toyadventure/ToyAdventureProviders.h"

namespace ToyAdventure {

class ActivityToyAdventure : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    static constexpr size_t MaxPlayerPerTeam = 3;

    ToyAdventureDataProvider DataProvider;
    ToyAdventureMonsterDataProvider MonsterDataProvider;
    ToyAdventureSoliderDataProvider SoliderDataProvider;
    ReactiveProperty<EnumToyAdventureState> TeamState;  // also notifies when the team has changed
    const Ref<ToyAdventureTeam> Team = Make<ToyAdventureTeam>();
    bool IsSettingOut = false;  // "Start" was pressed, and no map has come since
    ToyAdventureTaskViewModel TaskViewModel;
    Subject<> TasksChanged;

    // ---- the team ----
    bool HasTeam() const { return TeamState.Value() != EnumToyAdventureState::None; }
    void GetTeamInfo(Callback<> callback);
    void GetTeamList(Callback<RefList<ToyAdventureTeam>> callback);  // those of his alliance
    void CreateTeam();
    void DismissTeam();
    void JoinTeam(const std::string& teamUid, bool isFromChat = false);
    void KickOut(const std::string& uid);
    void QuitTeam();
    void InviteMember();  // in his alliance's chat; he has to wait a little between two invitations

    // ---- the map. When the leader of a full team first asks for it, the adventure begins ----
    void SendGetAdventureMapDataCmd();
    void SendAdventureScoutCmd(int32_t cell);
    void SendAdventureFightCmd(int32_t cell, const SFSArray& army);
    void SendAdventureAbandonCmd(int32_t cell);               // gives up a cell that he holds
    void SendAdventureMailListCmd(Callback<> callback);       // reports of his fights
    void SendAdventureBuffDetailGetCmd(Callback<> callback);  // random events

    // ---- soldiers ----
    void SendGetAdventureHurtArmyPanelCmd(Callback<> callback);                  // the wounded
    void SendAdventureHurtSpeedCmd(const SFSArray& items, Callback<> callback);  // they heal faster
    void SendAdventureAdjustSoldierCmd(const SFSArray& army);                    // chooses the army anew

    // ---- the stage ----
    void SendStageLevelUp(Callback<> callback);          // energy raises the stage's level
    void GetTaskList();                                  // requests TaskViewModel
    void GetTaskRwd(const ToyAdventureTaskModel& task);  // claims it
    void GetTaskStageRwd();                              // the next stage begins
    void SendTerminate();                                // ends the adventure after its last stage

    std::string GetTipStr() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { OnParseActivityInfoData(element); }
    void OnAddPushCommandHandler() override;

private:
    void SetTeamState(EnumToyAdventureState state) { TeamState.SetValueAndForceNotify(state); }
    void TellMembers() { SetTeamState(TeamState.Value()); }  // the members have changed, his own state hasn't
    Callback<SFSObject> SetStateOnReply(EnumToyAdventureState state);
    void ParseAll(const SFSObject& reply);
    void OnRandomEvent(const SFSObject& push);
    void OnAdventureOver(const SFSObject& push);
    void RefreshTaskRedPoint();

    int64_t mLastInvitationTime = 0;  // world seconds
};

}  // namespace ToyAdventure
