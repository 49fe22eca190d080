/*
 * Keeps the alliance's tasks and the bar of their stages as the server reports them, and claims
 * their rewards. A requested reply rebuilds the lists with new models, while a push changes one
 * task in place; both end in NotifyChange(), as a claim does. Since a reply replaces the models,
 * an open page may hold an old one, so a claim looks up the present one by its ID. Without an
 * alliance everything is cleared.
 */
#include "alliance/cooperation/tasks/AllianceTaskController.h"

#include "alliance/core/AllianceCommon.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "config/general/AllianceTables.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

void AllianceTaskController::OnLoaded() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("user.task.complete.cmd.new", {this, &AllianceTaskController::OnTaskProgress})
        .AddTo(Disposables());
    Alliances::WhenWithoutAlliance({this, &AllianceTaskController::Clear}).AddTo(Disposables());
}

void AllianceTaskController::Clear() {
    AllTasks.Clear();
    AllTasksForAll.clear();
    StageModels.clear();
    AllianceTaskRefreshTime = AlliancePointTotal = AllianceLv = 0;
    AlliancePointCurrent.SetValue(0);
    HasData = false;
}

// ---- what there is ----

void AllianceTaskController::SendGetAllianceTaskDataCommand() {
    Command("get.al.task.info.new").Send({this, &AllianceTaskController::OnGetAllianceTaskData});
}

void AllianceTaskController::OnGetAllianceTaskData(const SFSObject& reply) {
    HasData = true;
    // From milliseconds to seconds before the cast: 1,700,000,000,000 wouldn't fit into 32 bits,
    // but 1,700,000,000 does.
    AllianceTaskRefreshTime = static_cast<int32_t>(reply.EnsureGetLong("fresh_time") / 1000);
    // Before the tasks, because their locks are compared with the level that is read here. A reply
    // without the bar leaves the earlier level in force.
    if (const SFSObject bar = reply.GetSFSObject("ar")) ReadStages(bar);

    AllTasks.Clear();
    for (const SFSObject& data : reply.GetData("r").Elements().Objects()) {
        const auto row = Alliance_TaskConfig::GetDataById(data.EnsureGetInt("tid"));
        // A task that the client's table doesn't know is left out, as it would have no name or
        // target to show.
        if (!row) continue;
        const auto task = Make<AllianceTaskModel>();
        task->ParseFromClient(*row);
        task->ParseFrom(data);
        task->UnlockFlag = AllianceLv >= task->UnlockLv;
        AllTasks[task->ID] = task;
    }
    AllTasksForAll.clear();
    // Both parts are needed: the groups say which tasks there are, the other how far they have
    // come. If one is missing, the list stays empty.
    if (reply.ContainsKey("task4ainfo"))
        if (const SFSObject groups = reply.GetSFSObject("task4acfg"))
            ReadTasksForAll(groups, reply.GetData("task4ainfo").Elements().Objects());
    NotifyChange();
}

void AllianceTaskController::ReadStages(const SFSObject& bar) {
    bar.Read("ar", StageModels).Read("tn", AlliancePointTotal).Read("cn", AlliancePointCurrent).Read("l", AllianceLv);
    // Stages are numbered from 1, in the order of the reply.
    for (size_t i = 0; i < StageModels.size(); ++i) StageModels[i]->Index = static_cast<int32_t>(i) + 1;
}

void AllianceTaskController::ReadTasksForAll(const SFSObject& groups, const std::vector<SFSObject>& progress) {
    for (const SFSValue& group : groups) {
        RefList<AllianceTaskModel> tasks;
        for (const SFSObject& data : group.Elements().Objects())
            if (const auto task = ReadTaskForAll(data, progress)) tasks.push_back(task);
        AllTasksForAll.emplace_back(group.Key(), std::move(tasks));
    }
}

// None if the task isn't known, or is that of the small throne and doesn't run.
Ref<AllianceTaskModel> AllianceTaskController::ReadTaskForAll(const SFSObject& data,
                                                              const std::vector<SFSObject>& progress) const {
    const int32_t id = data.EnsureGetInt("id");
    // Progress comes in a list of its own and is matched by id. A task without an entry there is
    // still shown, as not yet begun, apart from the small throne's.
    const auto state = std::ranges::find(progress, id, [](const SFSObject& each) { return each.EnsureGetInt("tid"); });
    const bool hasState = state != progress.end();
    const auto row = Alliance_Task_ForallConfig::GetDataById(id);
    if (!row || (!hasState && id == AllianceTaskModel::AllianceTaskID_SMALLTHRONE)) return nullptr;
    const auto task = Make<AllianceTaskModel>();
    task->ParseFromClient(*row);
    if (hasState) task->ParseFrom(*state);  // first, as it replaces the rewards
    task->ParseFromServerForAll(data);
    task->UnlockFlag = AllianceLv >= task->UnlockLv;
    return task;
}

void AllianceTaskController::OnTaskProgress(const SFSObject& push) {
    const auto task = GetAllianceTaskModelById(push.EnsureGetInt("tid"));
    if (!task) return;
    // A finished task takes no further progress, so its toast doesn't come again.
    if (task->IsComplete()) {
        // It is a task for all, but a live server may list it here, too, and then all tasks are asked for again.
        if (task->ID == AllianceTaskModel::AllianceTaskID_SMALLTHRONE) SendGetAllianceTaskDataCommand();
        return;
    }
    task->ParseFrom(push);
    UIManager::CreateToast(Format("{0} ({1}/{2})", task->GetName(), task->CurrentNum, task->TargetNum),
                           "alliance_task_icon");
    NotifyChange();
}

// ---- rewards ----

void AllianceTaskController::SendAllianceTaskGetItemRewardCommand(const Ref<AllianceTaskModel>& task,
                                                                  Callback<> onRewarded, Callback<> onFailed) {
    Command command("get.al.user.task.reward.new");
    command.PutUtfString("task_id", std::to_string(task->ID));
    // For other tasks the server wants the id alone, even if they have a Uuid.
    if ((task->isAllianceBOSSTask() || task->isAllianceForAllTask()) && !task->Uuid.empty())
        command.PutUtfString("tuuid", task->Uuid);
    // Holds copies of the task and the callback, so both last until the reply, even if the alert
    // that sent the command is closed by then.
    auto onReply = [this, task, onRewarded](const SFSObject& reply) {
        onRewarded();  // first, while the page still shows the rewards that fly from there
        // The list may have been renewed while the command was under way. Marking the old model
        // would leave the task claimable in the new list.
        Newest(task)->RewardState = 1;
        // Added here so that the bar moves at once; the next full reply sets the server's own
        // total over it.
        AlliancePointCurrent.SetValue(AlliancePointCurrent.Value() + task->Point);
        if (const SFSValue rewards = reply.GetData("ra"))
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards.Elements(), EnumRewardAlertType::None);
        NotifyChange();
    };
    // No waiting screen: the alert of the task shows that it is busy, and disables its button.
    command.TimeoutIn(60).OnError(&ToastError).OnRefused(onFailed).OnNoReply(onFailed).Send({this, onReply});
}

int32_t AllianceTaskController::GetCanGetRewardTimes() const {
    return static_cast<int32_t>(std::ranges::count_if(GetAllianceTaskTableData(), &AllianceTaskModel::CanGetReward));
}

// Tasks for all come first, in the server's order of groups, then the player's own by ID, so the
// rows keep their places when the list is renewed.
RefList<AllianceTaskModel> AllianceTaskController::GetAllianceTaskTableData() const {
    RefList<AllianceTaskModel> all;
    for (const auto& [key, tasks] : AllTasksForAll) all.insert(all.end(), tasks.begin(), tasks.end());
    RefList<AllianceTaskModel> ownTasks = AllTasks.Values();
    std::ranges::sort(ownTasks, {}, [](const auto& task) { return task->ID; });
    all.insert(all.end(), ownTasks.begin(), ownTasks.end());
    return all;
}

// Falls back to the given task if its ID is no longer listed, for instance after leaving the
// alliance, so the caller needs no check for null.
Ref<AllianceTaskModel> AllianceTaskController::Newest(const Ref<AllianceTaskModel>& task) const {
    const RefList<AllianceTaskModel> all = GetAllianceTaskTableData();
    const auto found = std::ranges::find(all, task->ID, [](const auto& each) { return each->ID; });
    return found == all.end() ? task : *found;
}

// The boss's task is the first one of group "0". Null without that group or if it is empty, so
// callers have to check.
Ref<AllianceTaskModel> AllianceTaskController::TryGetAllianceBossTask() const {
    const auto group = std::ranges::find_if(AllTasksForAll, [](const auto& entry) { return entry.first == "0"; });
    return group == AllTasksForAll.end() || group->second.empty() ? nullptr : group->second.front();
}
