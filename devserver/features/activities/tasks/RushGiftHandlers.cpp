// The rush gift: each day opens its tasks, in three tabs. They bring points, and points bring more and more of one
// item.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/text/Format.h"

namespace {

// Opens the tasks day by day, lays them out by day and tab, and pays for tasks and milestones.
// Days are opened at login, at midnight and before the page is told, all through OpenRushGiftDays,
// which does nothing if they are open already. Points aren't stored but counted from the taken
// tasks, so a claimed task raises them at once. The milestones in "all_up" compare themselves with
// that sum.
constexpr int32_t rushGiftId = 57214, rushGiftTabs = 3;

// Of the event's "days", those in "later" are still closed.
void OpenRushGiftDays(DevPlayer& player) {
    const int64_t today = DayOfRun(player, rushGiftId);
    const DevValue& state = ActivityState(player, rushGiftId);
    // The difference is the number of open days. With 7 days of which 5 are "later", 2 are open,
    // so on day 4 SetNext is called. It may take several calls if he stayed away, and a false from
    // SetNext ends the loop.
    while (state["days"].Int() - state["later"].Size() < today &&
           DevTasks::SetNext(player, rushGiftId, /*keepsOthers=*/true))
        continue;
}

int32_t RushGiftScore(DevPlayer& player) {
    int32_t score = 0;
    for (const DevValue& task : DevTasks::Of(player, rushGiftId))
        if (task["state"] == DevTasks::Taken) score += task["score"].Int();
    return score;
}

// Each tab is there even without tasks, so that TellRushGift can reach it by its number.
DevValue EmptyRushGiftTabs() {
    DevValue tabs = DevValue::List();
    for (int32_t tab = 1; tab <= rushGiftTabs; ++tab)
        tabs.Add({{"id", tab}, {"des", Format("rush_gift_tab{0}", tab)}, {"task", DevValue::List()}});
    return tabs;
}

DevValue TellRushGift(DevPlayer& player, const SFSObject&) {
    OpenRushGiftDays(player);
    const DevValue& state = ActivityState(player, rushGiftId);
    DevValue days = DevValue::List();
    const DevValue tasks = DevTasks::Goals(player, rushGiftId);
    for (const DevValue& task : tasks) {
        // Day, tab and score are read from the state's own entry for the task. The loop below adds
        // the days up to it, so that the index exists: a task of day 3, tab 2 goes to index 2 of
        // the days and index 1 of the tabs.
        const DevValue& rule = *state["tasks"].Find("id", task["id"]);
        while (days.Size() < rule["day"].Int()) days.Add({{"id", days.Size() + 1}, {"tabs", EmptyRushGiftTabs()}});
        days.At(rule["day"].Int() - 1)["tabs"].At(rule["tab"].Int() - 1)["task"].Add(
            task.With({{"score", rule["score"]}}));
    }
    return {{"t_s", RushGiftScore(player)},
            {"ra", DevValue::List({state["gift"]})},
            {"a_d", days},
            {"all_up", state["all_up"]}};
}

DevValue ClaimRushGiftTask(DevPlayer& player, const SFSObject& body) {
    DevTasks::Claim(player, rushGiftId, body.GetInt("task_id"));
    return TellRushGift(player, body);
}

DevValue ClaimRushGift(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, rushGiftId);
    DevValue& milestone = state["all_up"].Get("id", body.GetInt("id"));
    // Reaching a milestone spends no points: with 30 points, those that need 10 and 30 can both be
    // claimed, each once.
    if (milestone["r"].Bool() || RushGiftScore(player) < milestone["n_s"].Int()) throw DevError("quest_not_complete");
    milestone["r"] = true;
    const DevRewards gift = FromRecords(DevValue::List({state["gift"]}));
    return {{"ra", player.Give(Multiplied(gift, milestone["num"].Int()))}};
}

}  // namespace

void AddRushGiftHandlers(DevServer& server) {
    server.Handle("rush.gift.panel", TellRushGift);
    server.Handle("rush.gift.task.reward", ClaimRushGiftTask);
    server.Handle("rush.gift.allup.reward", ClaimRushGift);
    OnActivityLogin(server, rushGiftId, [](DevPlayer& player, DevValue&, DevValue&) { OpenRushGiftDays(player); });
    // What he does counts from then on, even if he opens the page later.
    AtEachMidnight(server, "rushGift", [](DevPlayer& player) {
        if (IsActivityRunning(player, rushGiftId)) OpenRushGiftDays(player);
    });
    DevTasks::PushWhenDone(server, rushGiftId, "push.rush.gift.reward");
}
