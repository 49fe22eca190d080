#include "towerdefence/system/TDCommandController.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceSystem.h"
#include "engine/reactive/MessageBroker.h"
#include "net/Command.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/Events.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "ui/core/UIManager.h"
#include "ui/loading/WaitingInterface.h"

// "td.save", or "td.through" with a result. It takes the counts as its body is made: one that never leaves the client
// takes none.
struct SaveCommand : SFSCommand {
    SaveCommand(const char* name, TDCommandController& owner, int32_t stage)
        : SFSCommand(name), owner(owner), stage(stage) {}
    void OnConstructBody(SFSObject& body) override;

    TDCommandController& owner;
    const int32_t stage;
    bool isAccepted = false;
    std::optional<bool> win;
    TDUnbookedCounts::Counts sent;  // none any more once they are lost
};

TDCommandController::TDCommandController(TDSystem& system)
    : KelSystemController(system), mCounts(system.BattleDataManager->GetBattleDataFromKel()) {}

void TDCommandController::SendStartTdBattleCommand(Callback<> onDone) {
    const auto onReply = [this, onDone](const SFSObject& reply) {
        mCounts.BeginFoodAnew();
        mParentSystem.BattleDataManager->ParseDataFromServer(reply);
        mParentSystem.TdHangUpDataProvider->ParseHangUpInfo(reply);
        onDone();
    };
    mIsEntering = true;
    Command("td.enter").LeadsOn().Finally({this, [this] { mIsEntering = false; }}).Send({this, onReply});
}

void TDCommandController::SyncBattleDataToServerCommand() {
    const auto accepted = [this](const SFSObject& reply) {
        Ptr<ResourceSystem> resources = Systems().Resource();
        if (!resources || !reply.ContainsKey("resource")) return;
        resources->Model.SyncResourceFromSfsObject(reply.GetSFSObject("resource"));
        // After a pause he plays on: his food counts from this stock, less what he has spent meanwhile.
        mParentSystem.TdHangUpDataProvider->ParseHangUpInfo(reply);
        mParentSystem.TdHangUpDataProvider->HangUpInfoModel->Rewards.clear();  // they are shown already
        mParentSystem.TdHangUpDataProvider->SyncResources(EnumWorldResourceType::Food);
    };
    const auto save = Make<SaveCommand>("td.save", *this, mParentSystem.BattleDataManager->CurStage());
    save->ShowWaitingInterface = true;
    SendSave(save, accepted);
}

void TDCommandController::SendTdBattleSettlementCommand(bool isWin, Callback<SFSObject> action, Callback<> refused) {
    // Meanwhile he goes on buying and moving towers, or using an open page.
    if (!UIManager::IsShowingPopupView() && !UIManager::IsWaitingInterfaceVisible()) {
        UIManager::ShowWaitInterface(/*duration=*/5);
        WaitingInterface::LetTouchesThrough();
    }
    SendResult(isWin, mParentSystem.BattleDataManager->CurStage(), {action, refused});
}

void TDCommandController::SendResult(bool isWin, int32_t stage, const Answer& answer) {
    if (isWin) mUnansweredVictories.Set(stage, answer);
    const auto accepted = [=, this](const SFSObject& reply) {
        using enum EnumWorldResourceType;
        if (isWin) mUnansweredVictories.Remove(stage);
        TDHangUpDataProvider& idle = *mParentSystem.TdHangUpDataProvider;
        idle.ParseHangUpInfo(reply);
        MessageBroker::Publish(TD::GetHangUpResources_Message());
        answer.action(reply);
        // Last, as the gains that fly are the difference to what the player has seen until now.
        for (EnumWorldResourceType type : {Wood, Stone, Iron, Food}) idle.SyncResources(type);
    };
    const auto refused = [=, this] {
        if (isWin) mUnansweredVictories.Remove(stage);
        answer.refused();
    };
    const auto result = Make<SaveCommand>("td.through", *this, stage);
    result->win = isWin;
    SendSave(result, accepted, {this, refused});
}

// The line may have taken along a victory, or the answer to it.
void TDCommandController::SettleAgain(int32_t highestStage) {
    for (const auto& [stage, answer] : std::exchange(mUnansweredVictories, {}))
        if (stage > highestStage)
            SendResult(/*isWin=*/true, stage, answer);
        else
            answer.action({});
    // The stock that has just been told lacks what his battles have spent and earned.
    if (mUnansweredVictories.IsEmpty() && (TD::BattleManager::GetBattle() || mCounts.HasUnsent()))
        SyncBattleDataToServerCommand();
}

void TDCommandController::SendSave(const Ref<SaveCommand>& command, Callback<SFSObject> accepted, Callback<> refused) {
    // Hears of every end but a good reply: also of refusals that show no message, and of a line that is given up.
    const auto onState = [this, refused, save = command.Raw()](EnumCommandState state) {
        if (state < EnumCommandState::Response || save->isAccepted) return;
        if (state != EnumCommandState::Response) return mCounts.Lose(std::exchange(save->sent, {}));
        mCounts.Refuse(save->sent);
        refused();
    };
    const auto onReply = [this, accepted, save = command.Raw()](const SFSObject& reply) {
        save->isAccepted = true;
        mCounts.Book(save->sent);
        mParentSystem.BattleDataManager->GetBattleDataFromKel().QuestData.UseBattleSkillNumDict.Clear();
        accepted(reply);
    };
    command->CommandStateListener = {this, onState};
    command->Send({this, onReply});
}

void SaveCommand::OnConstructBody(SFSObject& body) {
    SaveData& save = owner.mParentSystem.BattleDataManager->GetBattleDataFromKel();
    sent = owner.mCounts.Send();
    Save_QuestData quests = save.QuestData;
    quests.m_KillMonsterNum = sent.kills;
    quests.m_ComposeTowerNum = sent.merges;

    if (win) body.PutBool("win", *win);
    body.PutInt("l", stage);
    body.PutInt("c_d", sent.spent);
    body.PutInt("g_d", sent.recycled);
    body.Put("turrets", save.m_CardData.GetTowerSceneSfsArray());
    body.Put("world_skills", save.m_BattleData.GetWorldSkillsSfsArray());
    body.Put("battle_skills", save.m_BattleData.GetBattleSkillsSfsArray());
    body.Put("e_s", quests.GetSfsArray());
}
