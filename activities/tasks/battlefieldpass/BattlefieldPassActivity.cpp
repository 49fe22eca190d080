#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"

#include "activities/tasks/battlefieldpass/ActivityBattlefieldPassView.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassAlerts.h"
#include "app/KelSystemManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

namespace BattlefieldPass {

namespace {

constexpr const char* BubbleKey = "BattlefieldPassTaskBubble";  // the day on which he has hidden the bubble
std::string Today() { return TimeHelper::GetGameDayTimeString(TimeHelper::GetNowTime(), "yyyy-MM-dd"); }

std::vector<TaskProgress> ProgressIn(const SFSObject& push) {
    std::vector<TaskProgress> tasks;
    for (const SFSObject& data : push.GetSFSArray("t_n").Objects()) {
        TaskProgress& task = tasks.emplace_back();
        data.Read("na", task.NameId).Read("cur_n", task.CurProgress).Read("n", task.TotalProgress);
    }
    return tasks;
}

// The bubble shows a finished task, or else the one with the lowest goal; one without a goal comes last.
int32_t PlaceForBubble(const TaskProgress& task) {
    if (task.CurProgress == task.TotalProgress) return -1;
    return task.TotalProgress > 0 ? task.TotalProgress : INT32_MAX;
}

}  // namespace

ACTIVITY_MAKER(BattlefieldPassActivity, ActivityBattlefieldPassView)

void BattlefieldPassActivityCom::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    if (Skin != HasSkin) Festival.clear();  // the pass itself then wears its plain look
    data.Take("bulb", RewardRedPoint).Take("task_bulb", TaskRedPoint);
    Bulb.SetValue(RewardRedPoint || TaskRedPoint);
}

void BattlefieldPassActivity::OnCreate() {
    GameActivity::OnCreate();
    mBubbleHiddenOn = UserDefaultSecured::GetStringForKeyWithUserId(BubbleKey);
}

// The red dot now shows the login's "bulb", which is on for levels only.
void BattlefieldPassActivity::OnActivitySystemInitEnd() {
    Tasks.mShowTaskRedPoint = Info.TaskRedPoint;
    Info.Bulb.SetValue(Info.RewardRedPoint || Info.TaskRedPoint);
}

// The red dot shows "bulb" again. At the highest level he has put out that of the tasks by opening the page.
void BattlefieldPassActivity::OnRenewInfoData(const SFSObject& element, const SFSObject&) {
    element.Take("task_bulb", Tasks.mShowTaskRedPoint);
    if (BattlefieldPassInfoModel && BattlefieldPassInfoModel->IsAtTop()) Tasks.mShowTaskRedPoint = false;
    if (Tasks.mShowTaskRedPoint) Info.Bulb.SetValue(true);
}

bool BattlefieldPassActivity::CanShowBubble() const { return mBubbleHiddenOn != Today(); }

void BattlefieldPassActivity::SetCanShowBubble(bool canShow) {
    mBubbleHiddenOn = canShow ? "" : Today();
    UserDefaultSecured::SetStringForKeyWithUserId(BubbleKey, mBubbleHiddenOn);
    UserDefaultSecured::Flush();
}

// ---- pushes: the general one for red dots does nothing here ----

void BattlefieldPassActivity::OnAddPushCommandHandler() {
    AddPushHandler("battlefield.pass.task.bulb", {this, &BattlefieldPassActivity::OnTaskBulb});
    AddPushHandler("battlefield.pass.task.num", {this, &BattlefieldPassActivity::OnTaskNum});
}

void BattlefieldPassActivity::OnTaskBulb(const SFSObject&) {
    Info.Bulb.SetValue(true);
    if (mIsBuyingPass) {  // he may have the pass now, or a task is complete: the replies say which
        SendBattlefieldPassTaskInfoGetCommand();
        return SendBattlefieldPassPanelInfoGetCommand();
    }
    Tasks.mShowTaskRedPoint = true;  // or else the dot would go out as soon as he opens the page
    RefreshSoon();
}

// Who has hidden the bubble wants no news of tasks that day, so the push doesn't switch the red dot, either.
void BattlefieldPassActivity::OnTaskNum(const SFSObject& push) {
    RefreshSoon();
    if (!CanShow() || !CanShowBubble()) return;
    if (const SFSValue bulb = push.GetData("bulb")) {
        if (bulb.ToBool()) Tasks.mShowTaskRedPoint = true;
        Info.Bulb.SetValue(bulb.ToBool());
    }
    const std::vector<TaskProgress> tasks = ProgressIn(push);
    if (!tasks.empty()) BattlefieldPassTaskData.OnNext(*std::ranges::min_element(tasks, {}, PlaceForBubble));
}

// ---- the pass ----

void BattlefieldPassActivity::SendBattlefieldPassPanelInfoGetCommand(Callback<> onDone) {
    const auto onPanel = [this, onDone](const SFSObject& reply) {
        OnPass(reply);
        onDone();
    };
    Command request = Request("battlefield.pass.panel.info.get");
    if (onDone)
        request.LeadsOn();
    else
        request.Loading();
    request.Send({this, onPanel});
}

void BattlefieldPassActivity::SendBattlefieldPassLevelRwdGetCommand() {
    Request("battlefield.pass.level.rwd.get")
        .Waiting()
        .Send(Rewarding("rwd", {this, &BattlefieldPassActivity::OnPass}, EnumRewardAlertType::ShowRewardList));
}

void BattlefieldPassActivity::SendBattlefieldPassBuyLevelCommand(int32_t levels) {
    if (!BattlefieldPassInfoModel) return;
    const int64_t price = int64_t{levels} * BattlefieldPassInfoModel->LvUpNeedToyPoint;
    if (Me().ToyPoints.Value() < price) return ToastOf(Lang::TooFewVouchers);
    const auto onBought = [this](const SFSObject& reply) {
        reply.Take("points", Me().ToyPoints);
        OnPass(reply);
    };
    // The server takes the price, not the number of levels.
    Request("battlefield.pass.buy.level").PutInt("p", static_cast<int32_t>(price)).Waiting().Send({this, onBought});
}

void BattlefieldPassActivity::OnPass(const SFSObject& reply) {
    ReadPass(reply);
    TellChanged();
}

void BattlefieldPassActivity::OnScoreGained(const PassProgress& before, const SFSObject& reply) {
    OnPass(reply);
    if (!BattlefieldPassInfoModel->IsAtTop())
        BattlefieldPassLevelUpDialogView::Open(before, BattlefieldPassInfoModel->Progress);
}

// ---- tasks ----

void BattlefieldPassActivity::SendBattlefieldPassTaskInfoGetCommand() {
    Request("battlefield.pass.task.info.get").Loading().Send({this, &BattlefieldPassActivity::OnTasks});
}

void BattlefieldPassActivity::OnTasks(const SFSObject& reply) {
    Tasks.InitTaskDatas(reply);
    TellChanged();
}

void BattlefieldPassActivity::SendBattlefieldPassTaskScoreGetCommand(const BattlefieldPassTaskDetailModel& task) {
    if (!BattlefieldPassInfoModel) return;
    const auto onScore = [this, before = BattlefieldPassInfoModel->Progress](const SFSObject& reply) {
        Tasks.InitTaskDatas(reply);
        OnScoreGained(before, reply);
    };
    Request("battlefield.pass.task.score.get").PutUtfString("id", task.TaskId).Waiting().Send({this, onScore});
}

void BattlefieldPassActivity::SendBattlefieldPassTaskScoreGetCommand(const BattlefieldPassTaskModel& group) {
    const auto onScore = [this](const SFSObject& reply) {
        ReadPass(reply);
        Tasks.InitTaskDatas(reply);
        TellChanged();
    };
    Request("battlefield.pass.task.score.get").PutUtfString("g_id", group.G_id).Waiting().Send({this, onScore});
}

void BattlefieldPassActivity::SendBattlefieldPassFinishTaskByItemCommand(const std::string& taskId) {
    const auto onFinished = [this, taskId](const SFSObject& reply) {
        Tasks.ResetSomeTaskData(taskId);
        if (reply.ContainsKey("item_id") && reply.ContainsKey("item_count"))
            Bag().UpdateItemCount(reply.EnsureGetUtfStringAsInt("item_id", 0), reply.EnsureGetInt("item_count"));
        TellChanged();
    };
    Request("battlefield.pass.task.complete.immediately").PutUtfString("id", taskId).Waiting().Send({this, onFinished});
}

// ---- what has changed ----

void BattlefieldPassActivity::ReadPass(const SFSObject& data) {
    if (!BattlefieldPassInfoModel) BattlefieldPassInfoModel = Make<BattlefieldPass::BattlefieldPassInfoModel>();
    BattlefieldPassInfoModel->ParseFrom(data);
    if (BattlefieldPassInfoModel->AdcancedRewardEnable()) mIsBuyingPass = false;
}

// At the highest level, tasks no longer switch the red dot on.
void BattlefieldPassActivity::SwitchRedDot() {
    if (!BattlefieldPassInfoModel) return;
    if (BattlefieldPassInfoModel->IsAtTop()) Tasks.mShowTaskRedPoint = false;
    Info.Bulb.SetValue(BattlefieldPassInfoModel->CanGetReward() || Tasks.mShowTaskRedPoint);
}

void BattlefieldPassActivity::TellChanged() {
    SwitchRedDot();
    BattlefieldPassLevelUpdateObserver.OnNext();
}

}  // namespace BattlefieldPass
