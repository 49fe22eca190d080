/*
 * Reads the event's data and answers the questions of page and bulb about it. The board arrives as
 * two lists with the same order of days: one holds the tasks with their progress, the other the
 * tabs with titles and task ids. TasksOf joins them by day and then by task id. A task's Status
 * decides its place in the list and its button.
 */
#include "activities/tasks/sevendaytrain/SevenDayTrainModels.h"

#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestSubjects.h"

namespace SevenDayTrain {

using Goto = ActivitySevendayTrainGotoType;

// ---- the event ----

void ActivitySevenDayTrainDataCom::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    data.Take("bulb", HaveReward).TakeSeconds("reward_last_mill", RewardGetLimitTime);
    // The new keys count if both are sent.
    for (const char* key : {"sra1", "new_sra1"}) data.Take(key, BoxId);
    for (const char* key : {"sra2", "new_sra2"}) data.Take(key, ExchangeId);
    mRewards.Receive(data.GetSFSArray("sra"));
}

// ---- a task ----

void TaskRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("s", Status).Take("tn", TotalNum).Take("cn", CurNum);
    if (data.ContainsKey("id")) TaskId = TypeExtension::ToInt(data.EnsureGetUtfString("id"));
    data.Take("type", JumpType).Take("n", N).Take("para2", SubjectId);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void TaskRewardInfo::Go() const { GoToTaskOfType(Goto{JumpType}, {SubjectId}); }

// Leaves {0} in the text for the goal.
std::string TaskRewardInfo::AdapterTips() const {
    const auto row = Sevenday_Train_TaskConfig::GetDataById(TaskId);
    if (!row) return "";
    // The first argument puts the mark {0} back in place of itself, and the subject fills {1}. A
    // name like "Upgrade {1} to {0}" with the subject "Farm" becomes "Upgrade Farm to {0}", and
    // the goal can be put in later.
    const auto about = [&](const std::string& subject) { return Lang::GetString(row->Name, "{0}", subject); };
    switch (Goto(JumpType)) {
        case Goto::ATK_FILED_MONSTER:
        case Goto::HAVE_STAR_HEROES:
        case Goto::HAVE_LEVEL_HERO: return about(SubjectId);
        case Goto::ACTIVITY_SCORE:
        case Goto::ACTIVITY_REWARD: return about(QuestSubjects::Event(SubjectId));
        // Here and for the two event types the id has to be turned into a name first; the types
        // further up put it in as it is.
        case Goto::UPGRADE_SPECIAL_BUILDING: return about(QuestSubjects::Building(SubjectId));
        default: return Lang::GetString(row->Name);
    }
}

std::string TaskRewardInfo::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }

std::string TaskRewardInfo::AdapterProgressValue() const {
    return ResourcePresentSpec::GetFormattedResourceString(CurNum) + "/" +
           ResourcePresentSpec::GetFormattedResourceString(TotalNum);
}

std::string TaskRewardInfo::AdapterButtonName() const {
    // Only a task that expired unclaimed gets this text. One that was claimed in time,
    // ClaimedAndOver, keeps the common one.
    return Status == Expired ? Lang::GetString(2000299) : ActivityTask::AdapterButtonName();  // "This has expired."
}

EnumActivityRewardItemStatusType TaskRewardInfo::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    const Goto type{JumpType};
    // These types have no place to send him to, so while such a task is running its button is
    // disabled instead of leading somewhere.
    const bool hasNoWay = type == Goto::LOGIN_TIMES || type == Goto::HAVE_STAR_HEROES || type == Goto::HAVE_LEVEL_HERO;
    switch (Status) {
        case Claimable: return GetType;
        case Running: return hasNoWay ? DisableType : EnableType;
        case Claimed:
        case ClaimedAndOver: return HasGetType;
        // Expired ends here, and so does a state that the enum does not know.
        default: return DisableType;
    }
}

// ---- the board ----

void TaskDisplayInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", Id);
    for (size_t tab = 0; tab < Tabs; ++tab) {
        // The keys count from 1 and the arrays from 0: tab 0 reads "taskn1" and "task1". A text of
        // "101|102" gives the ids 101 and 102.
        data.Take(Format("taskn{0}", tab + 1), Titles[tab]);
        Tasks[tab] = ParseNumbers(data.EnsureGetUtfString(Format("task{0}", tab + 1)), '|');
    }
}

void ActivitySevenDayTrainModel::ParseFrom(const SFSObject& data) {
    // The value is divided down from thousandths, whatever its key says: 5999 becomes 5. If it is
    // not sent, the field keeps its value.
    if (const SFSValue left = data.GetData("last_sec")) CountTime = left.ToInt() / 1000;
    data.Take("max_day", MaxDay).Take("mn", MaxBoxNum).Take("n", CurBoxNum).Take("can_reward", CanReward);
    data.Take("day_arr", TaskDayRewardInfoList).Take("group", TaskDisplayeInfoList);
}

// The box counts as well as the tasks, so this can be true when no day has anything to claim.
bool ActivitySevenDayTrainModel::HasReward() const {
    for (size_t day = 0; day < TaskDayRewardInfoList.size(); ++day)
        if (HasReward(day)) return true;
    return CanReward == BoxClaimable;
}

// Claimable tasks expire too, which takes them out of the red points. The box's state is not
// touched.
void ActivitySevenDayTrainModel::OnTasksOverdue() {
    for (const Ref<TaskDayRewardInfo>& day : TaskDayRewardInfoList)
        for (const Ref<TaskRewardInfo>& task : day->TaskInfos) task->OnTaskOverdue();
}

RefList<TaskRewardInfo> ActivitySevenDayTrainModel::TasksOf(size_t day, size_t tab) const {
    // A day needs an entry in both lists. With three days begun and five groups sent, day 3 gives
    // an empty list.
    if (day >= std::min(TaskDayRewardInfoList.size(), TaskDisplayeInfoList.size())) return {};
    RefList<TaskRewardInfo> tasks = TaskDayRewardInfoList[day]->TaskInfos;
    const std::vector<int32_t>& ids = TaskDisplayeInfoList[day]->Tasks.at(tab);
    // Keeps the order of the day's tasks, not that of the tab's ids. An id without a task is
    // passed over.
    std::erase_if(tasks, [&](const Ref<TaskRewardInfo>& task) { return std::ranges::count(ids, task->TaskId) == 0; });
    return tasks;
}

// Looks at the day's tasks without the groups, so a task that no tab lists still marks its day,
// though none of the tabs.
bool ActivitySevenDayTrainModel::HasReward(size_t day) const {
    return day < TaskDayRewardInfoList.size() &&
           std::ranges::any_of(TaskDayRewardInfoList[day]->TaskInfos, &TaskRewardInfo::CanReceive);
}

bool ActivitySevenDayTrainModel::HasReward(size_t day, size_t tab) const {
    return std::ranges::any_of(TasksOf(day, tab), &TaskRewardInfo::CanReceive);
}

}  // namespace SevenDayTrain
