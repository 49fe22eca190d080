#include "towerdefence/system/TDCommandController.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceSystem.h"
#include "engine/reactive/MessageBroker.h"
#include "net/Command.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/core/Events.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "ui/core/UIManager.h"

void TDCommandController::Counts::Add(const Counts& other, int32_t sign) {
    for (auto count : {&Counts::spent, &Counts::recycled, &Counts::kills, &Counts::merges})
        this->*count += sign * other.*count;
}

void TDCommandController::SendStartTdBattleCommand(Callback<> callBack) {
    const auto onReply = [this, callBack](const SFSObject& reply) {
        SaveData& save = ParentSystem.BattleDataManager->GetBattleDataFromKel();
        Forget(std::exchange(unanswered, {}));
        // Food begins anew with the server's stock; kills and merges are still to be sent. Saves that are underway
        // subtract their own counts when they are answered.
        save.ConsumeCopperCount = underway.spent;
        save.RecycleCopperCount = underway.recycled;
        ParentSystem.BattleDataManager->ParseDataFromServer(reply);
        ParentSystem.TdHangUpDataProvider->ParseHangUpInfo(reply);
        callBack();
    };
    isEntering = true;
    Command("td.enter").Waiting().Finally({this, [this] { isEntering = false; }}).Send({this, onReply});
}

void TDCommandController::SyncBattleDataToServerCommand() {
    const auto accepted = [this](const SFSObject& reply) {
        Ptr<ResourceSystem> resources = Systems().Resource();
        if (!resources || !reply.ContainsKey("resource")) return;
        resources->Model.SyncResourceFromSfsObject(reply.GetSFSObject("resource"));
        // After an elite stage he plays on: his food counts from this stock, less what he has spent meanwhile.
        ParentSystem.TdHangUpDataProvider->ParseHangUpInfo(reply);
        ParentSystem.TdHangUpDataProvider->SyncResources(EnumWorldResourceType::Food);
    };
    SendSave(Command("td.save").Waiting(), accepted, nullptr);
}

void TDCommandController::SendTdBattleSettlementCommand(bool isWin, Callback<SFSObject> action, Callback<> refused) {
    // Blocks only the battle: he can go on using an open page.
    if (!UIManager::Instance().IsShowingPopupView()) UIManager::ShowWaitInterface(/*duration=*/5);
    const auto accepted = [this, action](const SFSObject& reply) {
        using enum EnumWorldResourceType;
        TDHangUpDataProvider& idle = *ParentSystem.TdHangUpDataProvider;
        idle.ParseHangUpInfo(reply);
        MessageBroker::Publish(TD::GetHangUpResources_Message());
        action(reply);
        // Last, as the gains that fly are the difference to what the player has seen until now.
        for (EnumWorldResourceType type : {Wood, Stone, Iron, Food}) idle.SyncResources(type);
    };
    SendSave(Command("td.through").PutBool("win", isWin), accepted, refused);
}

void TDCommandController::SendSave(Command& command, Callback<SFSObject> accepted, Callback<> refused) {
    SaveData& save = ParentSystem.BattleDataManager->GetBattleDataFromKel();
    Save_QuestData quests = save.QuestData;
    Counts sent{save.ConsumeCopperCount, save.RecycleCopperCount, quests.m_KillMonsterNum, quests.m_ComposeTowerNum};
    sent.Add(underway, -1);
    underway.Add(sent, 1);
    quests.m_KillMonsterNum = sent.kills;
    quests.m_ComposeTowerNum = sent.merges;

    command.PutInt("l", save.m_BattleData.m_Stage);
    command.PutInt("c_d", sent.spent);
    command.PutInt("g_d", sent.recycled);
    command.Put("turrets", save.m_CardData.GetTowerSceneSfsArray());
    command.Put("world_skills", save.m_BattleData.GetWorldSkillsSfsArray());
    command.Put("battle_skills", save.m_BattleData.GetBattleSkillsSfsArray());
    command.Put("e_s", quests.GetSfsArray());

    command.OnError({this, [this, sent, refused](const std::string& code) {
                         underway.Add(sent, -1);
                         SFSCommand::HanlePopDuplicateMsg(code);
                         refused();
                     }});
    command.OnTimeout({this, [this, sent, refused](float) {
                           unanswered.Add(sent, 1);
                           refused();
                       }});
    command.Send({this, [this, &save, sent, accepted](const SFSObject& reply) {
                      Forget(sent);
                      Forget(std::exchange(unanswered, {}));
                      save.QuestData.UseBattleSkillNumDict.Clear();
                      accepted(reply);
                  }});
}

void TDCommandController::Forget(const Counts& counts) {
    SaveData& save = ParentSystem.BattleDataManager->GetBattleDataFromKel();
    underway.Add(counts, -1);
    save.ConsumeCopperCount -= counts.spent;
    save.RecycleCopperCount -= counts.recycled;
    save.QuestData.m_KillMonsterNum -= counts.kills;
    save.QuestData.m_ComposeTowerNum -= counts.merges;
}
