/*
 * Keeps the current task of an event that gives one task at a time. Its data are asked for at
 * login, on unlocking, when the page opens and after a task is completed; each reply is parsed
 * into the activity's info and DataChanged redraws the page. Completion comes as a push, which
 * opens a window with the rewards and then fetches the next task.
 */
#include "activities/tasks/dynamictask/DynamicTaskActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/ActivityFinishView.h"
#include "activities/tasks/dynamictask/DynamicTaskView.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "ui/ViewParts.h"

namespace DynamicTask {

ACTIVITY_MAKER(DynamicTaskActivity, DynamicTaskView)

void DynamicTaskActDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (const SFSValue task = data.GetData("task_id")) DTId = TypeExtension::ToInt(task.ToUtfString());
    // The server has two names for each number.
    data.Take("tn", DTTargetNum).Take("mn", DTTargetNum).Take("cn", DTCurNum).Take("n", DTCurNum);
    data.Take("phase", DTTimePhase).Take("fdt", Fdt);
    data.TakeSeconds("st", DTStartTime).TakeSeconds("et", DTEndTime).TakeSeconds("aet", Aet);
    data.TakeSeconds("reward_last_mill", DTRwdTime);
}

EnumActivityState DynamicTaskActivity::GetCustomizedState() {
    const int64_t now = mCurrentTimeSecondsOnTick;
    // Before the start the countdown gets the seconds that are left, such as 60 for a start one
    // minute away.
    if (now < Info.StartTime) {
        LeftSecondsTillNextState.SetValue(Info.StartTime - now);
        return EnumActivityState::PendingStart;
    }
    const int64_t end = std::max(Info.EndTime, Info.ClosingTime());  // the page counts to the latter
    // An end of 0 means that no time is known, and the event then doesn't count as over.
    const bool isOver = end > 0 && end <= now;
    return isOver ? EnumActivityState::End : GameActivity::GetCustomizedState();
}

void DynamicTaskActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.dynamic.task.complete", {this, &DynamicTaskActivity::OnTaskComplete});
}

void DynamicTaskActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    SendGetData();  // the reply may switch the red dot on
}

void DynamicTaskActivity::SendGetData() {
    Request("get.dynamic.task.info").Loading().Send({this, &DynamicTaskActivity::OnData});
}

void DynamicTaskActivity::OnData(const SFSObject& reply) {
    // A reply without a task leaves the info as it was, but the page is still told.
    if (reply.ContainsKey("task_id")) {
        SFSObject data = reply;
        // The event's own id is put back before parsing, so that the info keeps pointing to this
        // event.
        data.PutInt("id", Info.ActivityId);  // the reply's "id" may be that of the task's round
        Info.ParseFrom(data);
    }
    DataChanged.OnNext();
}

// Only shows the rewards: they come by mail.
void DynamicTaskActivity::OnTaskComplete(const SFSObject& push) {
    const auto stage = Make<RewardModel>();
    stage->Rewards = RewardItemFactory::Parse2RewardList(push.GetSFSArray("ra"));
    ActivityFinishView::OpenWithoutBar(
        {.Title = Lang::GetString("dynamic_task_complete"), .Rewards = {stage}, .JumpCallback = [] {
             Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeDynamicTask);
         }});
    // The push is read for its rewards alone, so the task that follows has to be requested.
    SendGetData();
}

}  // namespace DynamicTask
