#include "towerdefence/system/TDCommandController.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceSystem.h"
#include "engine/reactive/MessageBroker.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/core/Events.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "ui/core/UIManager.h"

namespace {
constexpr int32_t moreSendings = 2;  // of what he has won, as the line may have been down for a moment
}

struct SaveCommand : SFSCommand {
    explicit SaveCommand(const std::string& name) : SFSCommand(name) {}
    void OnConstructBody(SFSObject& body) override {
        for (const SFSValue& each : Keys) body.PutData(each.Key(), each);
    }
    // With the same number and content, so that the server books it once and repeats its answer.
    Ref<SaveCommand> Again() const {
        const auto again = Make<SaveCommand>(CommandName);
        again->Keys = Keys;
        if (!CommandID.empty() && !Keys.ContainsKey("_sib")) again->Keys.PutInt("_sib", CommandSeed);
        again->SendingsLeft = SendingsLeft - 1;
        return again;
    }

    SFSObject Keys;
    int32_t SendingsLeft = 0;  // if no reply comes
};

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

void TDCommandController::SyncBattleDataToServerCommand(bool hasAward) {
    const auto accepted = [this](const SFSObject& reply) {
        Ptr<ResourceSystem> resources = Systems().Resource();
        if (!resources || !reply.ContainsKey("resource")) return;
        resources->Model.SyncResourceFromSfsObject(reply.GetSFSObject("resource"));
        // After an elite stage he plays on: his food counts from this stock, less what he has spent meanwhile.
        ParentSystem.TdHangUpDataProvider->ParseHangUpInfo(reply);
        ParentSystem.TdHangUpDataProvider->HangUpInfoModel->Rewards.clear();  // they are shown already
        ParentSystem.TdHangUpDataProvider->SyncResources(EnumWorldResourceType::Food);
    };
    const auto save = Make<SaveCommand>("td.save");
    save->ShowWaitingInterface = true;
    if (hasAward) save->SendingsLeft = moreSendings;
    SendSave(save, accepted, nullptr);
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
    const auto result = Make<SaveCommand>("td.through");
    result->Keys.PutBool("win", isWin);
    if (isWin) result->SendingsLeft = moreSendings;
    SendSave(result, accepted, refused);
}

void TDCommandController::SendSave(Ref<SaveCommand> command, Callback<SFSObject> accepted, Callback<> refused) {
    SaveData& save = ParentSystem.BattleDataManager->GetBattleDataFromKel();
    Save_QuestData quests = save.QuestData;
    Counts sent{save.ConsumeCopperCount, save.RecycleCopperCount, quests.m_KillMonsterNum, quests.m_ComposeTowerNum};
    sent.Add(underway, -1);
    underway.Add(sent, 1);
    quests.m_KillMonsterNum = sent.kills;
    quests.m_ComposeTowerNum = sent.merges;

    SFSObject& keys = command->Keys;
    keys.PutInt("l", save.m_BattleData.m_Stage);
    keys.PutInt("c_d", sent.spent);
    keys.PutInt("g_d", sent.recycled);
    keys.Put("turrets", save.m_CardData.GetTowerSceneSfsArray());
    keys.Put("world_skills", save.m_BattleData.GetWorldSkillsSfsArray());
    keys.Put("battle_skills", save.m_BattleData.GetBattleSkillsSfsArray());
    keys.Put("e_s", quests.GetSfsArray());
    TrySave(command, sent, accepted, refused);
}

void TDCommandController::TrySave(Ref<SaveCommand> command, const Counts& sent, Callback<SFSObject> accepted,
                                  Callback<> refused) {
    command->OnErrorResponse = {this, [this, sent, refused](const std::string& code) {
                                    underway.Add(sent, -1);
                                    SFSCommand::HanlePopDuplicateMsg(code);
                                    refused();
                                }};
    const bool isRepeated = command->Keys.ContainsKey("_sib");
    command->OnTimeout = {this, [=, this, lost = command.Raw()](float) {
                              const bool isUnsent = lost->CommandID.empty();  // the line was down
                              const bool canLeaveNow = isUnsent && Systems().Net()->SFS().IsConnected();
                              if (lost->SendingsLeft > 0 || canLeaveNow)
                                  return TrySave(lost->Again(), sent, accepted, refused);
                              isUnsent && !isRepeated ? underway.Add(sent, -1) : unanswered.Add(sent, 1);
                              refused();
                          }};
    command->Send({this, [=, this](const SFSObject& reply) {
                       Forget(sent);
                       Forget(std::exchange(unanswered, {}));
                       ParentSystem.BattleDataManager->GetBattleDataFromKel().QuestData.UseBattleSkillNumDict.Clear();
                       accepted(reply);
                       // The stock of that answer, and the towers that it took, may be those of the first sending.
                       if (isRepeated) SyncBattleDataToServerCommand();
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
