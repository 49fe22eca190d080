/*
 * Keeps the returned player's tasks and sends the two requests about them. The replies to the
 * panel request and to a claim both run through OnData, which reads the fields, sorts the tasks,
 * sets the red dot from them and raises TasksChanged last, so that a subscriber sees the finished
 * state.
 */
#include "activities/returning/flowback/ActivityFlowback.h"

#include "activities/returning/flowback/ActivityFlowbackView.h"

namespace Flowback {

ACTIVITY_MAKER(ActivityFlowback, ActivityFlowbackView)

void ActivityFlowbackTaskModel::ParseFrom(const SFSObject& data) {
    ActivityGentleSecretRwdModel::ParseFrom(data);
    data.Read("ct", TaskType);
}

void ActivityFlowback::OnAddPushCommandHandler() { AddNewsHandler("push.veteran.come.back.bulb"); }

void ActivityFlowback::OnData(const SFSObject& reply) {
    reply.TakeFlag("e_s", IsBind).Take("code", ShareCode).Take("t", Tasks);
    if (const SFSObject caller = reply.GetSFSObject("user_info")) UserInfo.ParseFrom(caller);
    // Pairs compare by status first and by number within one status, so (0, 9) stands before (1,
    // 2).
    SortByKey(Tasks, [](const auto& task) { return std::pair(task->AdapterStatusType(), task->Number()); });
    BoolNotify().SetValue(std::ranges::any_of(Tasks, &ActivityFlowbackTaskModel::CanReceive));
    TasksChanged.OnNext();
}

RefList<ActivityFlowbackTaskModel> ActivityFlowback::TasksOf(int32_t tab) const {
    // Filters a copy, so Tasks keeps the other tabs' tasks, and the sorted order carries over.
    RefList<ActivityFlowbackTaskModel> tasks = Tasks;
    std::erase_if(tasks, [tab](const auto& task) { return task->TaskType != tab; });
    return tasks;
}

void ActivityFlowback::CmdGetPanel() {
    Request("veteran.come.back.panel.get").Loading().Send({this, &ActivityFlowback::OnData});
}

void ActivityFlowback::CmdGerReward(const ActivityFlowbackTaskModel& task) {
    Request("veteran.come.back.task.get")
        .PutUtfString("t_id", task.Id)
        .Waiting()
        .Send(Rewarding("rwd", {this, &ActivityFlowback::OnData}, EnumRewardAlertType::ShowRewardList));
}

}  // namespace Flowback
