/*
 * Keeps the event's state between server and page. Each reply to the info request builds a new
 * Model, and TellChanged then applies the claim period, sets the bulb and tells the page. Claims
 * and the event's push do not edit Model themselves; they lead to a new info request or refresh.
 */
#include "activities/tasks/sevendaytrain/SevenDayTrainActivity.h"

#include "activities/tasks/sevendaytrain/ActivitySevenDayTrainView.h"
#include "app/KelSystemManager.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"

namespace SevenDayTrain {

ACTIVITY_MAKER(SevenDayTrainActivity, ActivitySevenDayTrainView)

bool SevenDayTrainActivity::IsClaimPeriod() const {
    // A limit of 0 means that there is no claim period. Otherwise it includes its first second:
    // with an end at 100000 and a limit of 7200 it is true from 92800 on.
    return Info.RewardGetLimitTime > 0 && TimeHelper::GetWorldTimestampInSec() >= ClaimPeriodStart();
}

void SevenDayTrainActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    AddSecondTickJob({this, [this] { ShowBulb(); }});  // the last hours begin without a message
}

void SevenDayTrainActivity::OnAddPushCommandHandler() {
    const auto onTrigger = [this](const SFSObject& push) {
        push.TakeFlag("s", Info.HaveReward);
        RefreshSoon();
    };
    AddPushHandler("seven.camp.trigger", {this, onTrigger});
}

// ---- requests ----

void SevenDayTrainActivity::SendActivitySevendayTrainInfoCommand() {
    Request("seven.camp.info").Loading().Send({this, &SevenDayTrainActivity::OnData});
}

// No waiting screen is needed: the list sends one claim after the other.
void SevenDayTrainActivity::SendActivitySevendayTrainRwdCommand(const TaskRewardInfo& task) {
    Request("seven.camp.reward")
        .PutUtfString("id", std::to_string(task.TaskId))  // a text in both directions
        .Send(Rewarding("ra", {this, &SevenDayTrainActivity::SendActivitySevendayTrainInfoCommand}));
}

void SevenDayTrainActivity::SendActivitySevendayTrainFinalRwdCommand() {
    Request("seven.camp.final.reward").Waiting().Send({this, &SevenDayTrainActivity::OnFinalReward});
}

// ---- replies ----

void SevenDayTrainActivity::OnData(const SFSObject& reply) {
    Model = Make<ActivitySevenDayTrainModel>();
    Model->ParseFrom(reply);
    // Must come before TellChanged, which sets the bulb from this flag.
    Info.HaveReward = Model->HasReward();
    TellChanged();
}

void SevenDayTrainActivity::TellChanged() {
    // The page's countdown calls this as well, possibly before the first reply.
    if (!Model) return;
    // Tasks expire before the page is told, so that it draws them as expired. Repeating this is
    // harmless, as an expired state stays what it is.
    if (IsClaimPeriod()) Model->OnTasksOverdue();
    ShowBulb();
    ModelChanged.OnNext();
}

void SevenDayTrainActivity::OnFinalReward(const SFSObject& reply) {
    SendActivitySevendayTrainInfoCommand();
    // A reply without an item shows no flying reward; the data is asked for either way.
    const SFSObject record = reply.GetSFSObject("item");
    if (const Ref<ItemInfo> item =
            record ? RewardItemFactory::CreateItemInfoByItemSFSObj(record, /*isMyGotReward=*/true) : nullptr)
        Systems().Item()->GetRewardController().FlyRewardAry({item});
}

}  // namespace SevenDayTrain
