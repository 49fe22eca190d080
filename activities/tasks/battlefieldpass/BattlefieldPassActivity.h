#pragma once
// "Battlefield Pass": tasks and vouchers raise its level. Each level has a reward for everybody, and one for players
// who have bought the pass.

#include "activities/framework/GameActivity.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassModels.h"

namespace BattlefieldPass {

class BattlefieldPassActivityCom : public SkinActivityInfoV2 {
public:
    bool RewardRedPoint = false, TaskRedPoint = false;  // from the login's data
    void ParseFrom(const SFSObject& data) override;
};

class BattlefieldPassActivity : public GameActivity<BattlefieldPassActivityCom> {
public:
    using GameActivity::GameActivity;

    Ref<BattlefieldPass::BattlefieldPassInfoModel> BattlefieldPassInfoModel;  // null until the first reply
    BattlefieldPassTaskProvider Tasks;
    Subject<> BattlefieldPassLevelUpdateObserver;   // after each change of the pass or its tasks
    Subject<TaskProgress> BattlefieldPassTaskData;  // a task has come further: for the bubble

    // ---- the pass ----
    // With a callback, a waiting screen is shown until the reply.
    void SendBattlefieldPassPanelInfoGetCommand(Callback<> onDone = nullptr);
    void SendBattlefieldPassLevelRwdGetCommand();  // claims the rewards of all levels that he has reached
    void SendBattlefieldPassBuyLevelCommand(int32_t levels);
    // Books the new score and shows the bar moving up from `before`, unless the pass is full now.
    void OnScoreGained(const PassProgress& before, const SFSObject& reply);
    // Until he has the pass, each push for tasks may be the one that follows his purchase.
    void SetFlagBuyingPass() { mIsBuyingPass = true; }

    // ---- tasks ----
    void SendBattlefieldPassTaskInfoGetCommand();
    // Collects the score of a task, or that of a whole group.
    void SendBattlefieldPassTaskScoreGetCommand(const BattlefieldPassTaskDetailModel& task);
    void SendBattlefieldPassTaskScoreGetCommand(const BattlefieldPassTaskModel& group);
    void SendBattlefieldPassFinishTaskByItemCommand(const std::string& taskId);

    // ---- the bubble on the main screen: he may hide it for the rest of the day ----
    bool CanShowBubble() const;
    void SetCanShowBubble(bool canShow);

    void OnCreate() override;
    void OnActivitySystemInitEnd() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    void RefreshPage() override { SendBattlefieldPassTaskInfoGetCommand(); }

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void OnTaskBulb(const SFSObject& push);
    void OnTaskNum(const SFSObject& push);
    void OnTasks(const SFSObject& reply);
    void OnPass(const SFSObject& reply);
    void ReadPass(const SFSObject& data);
    void SwitchRedDot();
    void TellChanged();

    bool mIsBuyingPass = false;
    std::string mBubbleHiddenOn;  // a day, or empty
};

}  // namespace BattlefieldPass
