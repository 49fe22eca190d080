/*
 * Holds the state of the event and talks to the server about it. Panel and task replies both go
 * through OnData, which parses the model, sets the red dot and then tells the page through
 * ModelChanged. Claiming a milestone takes another way: its row is marked here, without new panel
 * data. Tasks are nested as day, tab and task, and the question whether one can be claimed is
 * passed down through these levels.
 */
#include "activities/tasks/rushgift/RushGiftActivity.h"

#include "activities/tasks/rushgift/RushGiftView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"

namespace RushGift {

ACTIVITY_MAKER(RushGiftActivity, RushGiftView)

// ---- models ----

void RushGiftDataCom::ParseFrom(const SFSObject& data) {
    ActivitySevenDayTrainDataCom::ParseFrom(data);
    data.TakeSeconds("rewardTime", RewardTime);
}

// The server sends a task's reward as a bare score. It becomes one coin item of that amount, so
// that task rows can show it like other rewards; without a score the list is empty.
ItemPresenterInfoList RushGiftTaskModel::RewardsIn(const SFSObject& data) const {
    if (!data.ContainsKey("score")) return {};
    return {RewardItemFactory::CreateRewardItem(EnumRewardType::R_RushGiftCoin, data.EnsureGetInt("score"), "")};
}

void RushGiftTaskGroup::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("des", Des).Take("task", TaskInfoList);
}
bool RushGiftTaskGroup::HasCompleteTask() const {
    return std::ranges::any_of(TaskInfoList, &RushGiftTaskModel::CanReceive);
}

void RushGiftDayGroup::ParseFrom(const SFSObject& data) { data.Take("id", Id).Take("tabs", TaskGruop); }
bool RushGiftDayGroup::HasCompleteTask() const {
    return std::ranges::any_of(TaskGruop, &RushGiftTaskGroup::HasCompleteTask);
}

void RushGiftRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("num", Num).Take("n_s", NeedScore).Take("r", GetReward);
}

void RushGiftModel::ParseFrom(const SFSObject& data) {
    // The later key wins if a reply has both.
    data.Take("t_s", TotalScore).Take("score", TotalScore);  // live servers may send either
    const ItemPresenterInfoList items = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
    if (!items.empty()) RewardItem = items[0];
    data.Take("a_d", TaskGroupList).Take("all_up", RewardInfoList);
    // The page cuts this list into groups of four and FirstUnclaimed takes the first match, so
    // both rely on this order.
    SortByKey(RewardInfoList, [](const auto& reward) { return reward->Id; });
}

// Adds up the amounts, not the rows: claimed rows of 1 and 2 items beside an unclaimed one of 3
// give 3.
int32_t RushGiftModel::GetCurRewardCount() const {
    int32_t count = 0;
    for (const Ref<RushGiftRewardModel>& reward : RewardInfoList)
        if (reward->GetReward) count += reward->Num;
    return count;
}

// An index into the sorted list, not an id. An empty list gives 0 too, so callers must check the
// size before they use it.
size_t RushGiftModel::FirstUnclaimed() const {
    const auto found = std::ranges::find(RewardInfoList, false, &RushGiftRewardModel::GetReward);
    return found == RewardInfoList.end() ? 0 : found - RewardInfoList.begin();
}

// Only finished tasks switch the red dot on, not items that he could claim for points.
bool RushGiftModel::ShowBulb() const { return std::ranges::any_of(TaskGroupList, &RushGiftDayGroup::HasCompleteTask); }

// Days that aren't open have no entry in the list, so asking for one is normal and gives null.
Ptr<RushGiftTaskGroup> RushGiftModel::GetTaskGroup(size_t day, size_t tab) const {
    if (day >= TaskGroupList.size() || tab >= TaskGroupList[day]->TaskGruop.size()) return nullptr;
    return TaskGroupList[day]->TaskGruop[tab];
}

// ---- the event ----

std::string RushGiftActivity::GetTipStr() { return Lang::GetString(165834); }  // "Each day opens three lists of..."

void RushGiftActivity::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    // With 3600 seconds left for tasks, the countdown shows those 3600. From 0 on, `seconds` keeps
    // the value it came with and only the text changes.
    const int64_t untilReward = Info.RewardTime - TimeHelper::GetWorldTimestampInSec();
    format = Lang::GetString(untilReward > 0 ? 163647 : 163648);  // "Tasks end in {0}", "Claim within {0}"
    if (untilReward > 0) seconds = untilReward;
}

void RushGiftActivity::OnAddPushCommandHandler() { AddNewsHandler("push.rush.gift.reward"); }

void RushGiftActivity::SendRushGiftPanelCmd() {
    Request("rush.gift.panel").Loading().Send({this, &RushGiftActivity::OnData});
}

void RushGiftActivity::SendRushGiftTaskRewardCmd(size_t day, size_t tab, const RushGiftTaskModel& task) {
    // Copies the rewards now: the reply comes later, and parsing it may replace the task that
    // `task` refers to.
    const auto onClaimed = [this, rewards = task.RewardInfoList](const SFSObject& reply) {
        OnData(reply);  // has his new points: tasks bring nothing else
        Systems().Item()->GetRewardController().HandleMyRewardAlert(rewards, EnumRewardAlertType::FlyAnimation);
    };
    Request("rush.gift.task.reward")
        .PutInt("d_id", static_cast<int32_t>(day) + 1)
        .PutInt("tab_id", static_cast<int32_t>(tab) + 1)
        .PutInt("task_id", task.Id)
        .Waiting()
        .Send({this, onClaimed});
}

void RushGiftActivity::SendRushGiftAllupRewardCmd(int32_t id) {
    // Marks the row by its id, since the list may have been parsed anew in the meantime. The red
    // dot needs no update, as it depends on tasks alone.
    const auto onClaimed = [this, id] {
        for (const Ref<RushGiftRewardModel>& reward : Model.RewardInfoList)
            if (reward->Id == id) reward->GetReward = true;
        ModelChanged.OnNext();
    };
    Request("rush.gift.allup.reward").PutInt("id", id).Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

void RushGiftActivity::OnData(const SFSObject& reply) {
    Model.ParseFrom(reply);
    // Set before the page is told, so that whoever hears ModelChanged finds model and dot in
    // agreement.
    BoolNotify().SetValue(Model.ShowBulb());
    ModelChanged.OnNext();
}

}  // namespace RushGift
