// "Training Camp". Each claimed task adds a box; on the last day he gets them all, and can claim no more tasks.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

// Shows the camp's tasks by day and tab, and turns the taken ones into boxes that are paid
// together. The number of boxes isn't stored: BoxesOfCamp counts the taken tasks each time. The
// state keeps just "opened" beside the tasks, which stops both a second claim and the mail at the
// end. IsLastDayOfCamp parts the two phases: before it tasks are claimed, from then on the boxes.
constexpr int32_t campId = 57081, campTabs = 3;

// The client counts the states as DevTasks does.
DevValue CampTask(const DevValue& task) {
    return task.Only({"id", "type", "para2"})
        .With({{"s", task["state"]}, {"cn", task["num"]}, {"tn", task["goal"]}, {"ra", task["reward"]}});
}

int32_t BoxesOfCamp(DevPlayer& player) {
    const DevValue tasks = DevTasks::Of(player, campId);
    return static_cast<int32_t>(
        std::ranges::count_if(tasks, [](const DevValue& task) { return task["state"] == DevTasks::Taken; }));
}

bool IsLastDayOfCamp(DevPlayer& player) {
    const DevValue& element = RunningActivity(player, campId);
    // "reward_last_mill" is a length in milliseconds, counted back from the end: 86'400'000 would
    // make the last 24 hours the last day.
    return player.Now() >= element["endTime"].Long() - element["reward_last_mill"].Long();
}

// Tasks of later days count from the beginning, too, but he can't see them yet.
bool HasCampReward(DevPlayer& player) {
    const DevValue tasks = DevTasks::Of(player, campId);
    return std::ranges::any_of(tasks, [today = DayOfRun(player, campId)](const DevValue& task) {
        return task["state"] == DevTasks::Complete && task["day"].Long() <= today;
    });
}

int32_t StateOfCampBox(DevPlayer& player) {
    enum { Closed, Claimable, Claimed };
    // This comes first, as the boxes would otherwise look claimable again after he has taken them.
    if (ActivityState(player, campId)["opened"].Bool()) return Claimed;
    return IsLastDayOfCamp(player) && BoxesOfCamp(player) > 0 ? Claimable : Closed;
}

DevValue CampBoard(DevPlayer& player, const SFSObject&) {
    const int64_t today = DayOfRun(player, campId);
    DevValue days = DevValue::List(), groups = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, campId)) {
        const int32_t day = task["day"].Int();
        // Later days stay off the board, though their tasks may already be complete.
        if (day > today) continue;
        if (day > days.Size()) {  // the tasks are listed by day, and each day has some
            days.Add({{"day", day}, {"task_info", DevValue::List()}});
            DevValue& group = groups.Add({{"id", std::to_string(day)}});
            for (int32_t tab = 1; tab <= campTabs; ++tab)
                group["taskn" + std::to_string(tab)] = "seven_camp_tab" + std::to_string(tab);
        }
        // Day 1 is at index 0. This and the group below rely on the block above having added the
        // day with its first task.
        days.At(day - 1)["task_info"].Add(CampTask(task));
        // The ids of a tab are joined in one text: tasks 11 and 12 of tab 2 give "11|12" under
        // "task2", beside the tab's name under "taskn2".
        DevValue& ids = groups.At(day - 1)["task" + task["tab"].Text()];
        ids = ids.IsNone() ? task["id"].Text() : ids.Text() + "|" + task["id"].Text();
    }
    // This is the number of all tasks, including those of days that are still hidden.
    return {{"mn", std::as_const(ActivityState(player, campId))["tasks"].Size()},
            {"n", BoxesOfCamp(player)},
            {"can_reward", StateOfCampBox(player)},
            {"day_arr", days},
            {"group", groups}};
}

DevValue ClaimCampBoxes(DevPlayer& player, const SFSObject&) {
    DevValue& camp = ActivityState(player, campId);
    const int32_t boxes = BoxesOfCamp(player), item = RunningActivity(player, campId)["sra1"].Int();
    // No box can be added after this point, because tasks are refused on the last day; so paying
    // once pays for all of them.
    if (!IsLastDayOfCamp(player) || camp["opened"].Bool() || boxes < 1) throw DevError("quest_not_complete");
    camp["opened"] = true;
    player.Give({DevReward::Goods(item, boxes)});
    return {{"item", player.Item(item).With({{"rewardAdd", boxes}})}};
}

// He receives them even if he doesn't come on the last day.
DevRewards CollectUnclaimedCampBoxes(DevPlayer& player) {
    const int32_t boxes = BoxesOfCamp(player);
    // Boxes that he opened himself aren't mailed again, and without a taken task there is nothing
    // to send.
    if (ActivityState(player, campId)["opened"].Bool() || boxes < 1) return {};
    return {DevReward::Goods(RunningActivity(player, campId)["sra1"].Int(), boxes)};
}

}  // namespace

void AddSevenDayTrainHandlers(DevServer& server) {
    server.Handle("seven.camp.info", CampBoard);
    server.Handle("seven.camp.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        if (IsLastDayOfCamp(player)) throw DevError("E40047");  // "This event has ended."
        return {{"ra", DevTasks::Claim(player, campId, body.GetUtfString("id"))}};
    });
    server.Handle("seven.camp.final.reward", ClaimCampBoxes);
    MailWhatIsLeft(server, campId, CollectUnclaimedCampBoxes);
    server.On("task.complete", [](DevPlayer& player, const DevValue& done) {
        // A completed task of a later day pushes nothing by itself; it needs a complete task of
        // today or before.
        if (done["activity"] == campId && HasCampReward(player)) player.Push("seven.camp.trigger", {{"s", 1}});
    });
    OnActivityLogin(server, campId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasCampReward(player); });
    // A new day can uncover tasks that were completed ahead of it, so the reward may appear
    // without any deed.
    PushAtMidnight(server, campId, "seven.camp.trigger",
                   [](DevPlayer& player) { return HasCampReward(player) ? DevValue{{"s", 1}} : DevValue(); });
}
