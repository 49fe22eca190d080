/*
 * Counts what a player does and turns it into the progress of his quests and of the tasks in
 * running activities. Events reach CountDeed, which adds to the kept sums of deeds and then lets
 * TellCompleteTasks announce what has become complete. Progress and state aren't stored: they are
 * worked out on request from those sums or the player's present state, the task's "from" and
 * "goal", and the marks "taken" and "told". Take marks a task as claimed, and PayLeftTasks mails
 * complete tasks that are unclaimed when their activity ends.
 */
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/ResearchHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

// Events that features raise for other reasons, and how much each counts.
struct CountedEvent {
    // countKey names the field of the event's data that holds the amount; without one, the event
    // counts as 1.
    const char *event, *kind, *countKey = nullptr;
};
constexpr CountedEvent countedEvents[] = {
    {"research.done", "research"},    {"building.done", "built"},     {"troops.trained", "train", "num"},
    {"troops.killed", "kill", "num"}, {"troops.lost", "lost", "num"}, {"td.won", "defend"},
    {"rts.won", "campaign"},          {"bought", "pay", "purchases"},
};

// "from" is what had been reached when the task was set, so only later progress counts: with a
// "from" of 12 and a measure of 15, the count is 3. It is subtracted from levels and power just as
// from deeds.
int64_t CountOf(DevPlayer& player, DevValue& record, const DevValue& task) {
    const DevValue& deeds = task["daily"].Bool() ? DevTasks::Today(player, record)["deeds"] : record["deeds"];
    return DevTasks::Measure(player, task, deeds) - task["from"].Long();
}

// The mark that a task's "taken" or "told" gets: for a daily task the end of that day, so that it opens again.
DevValue MarkOf(DevPlayer& player, const DevValue& task) {
    return task["daily"].Bool() ? player.NextMidnight() : int64_t{1};
}

DevTasks::State TaskStateOf(DevPlayer& player, DevValue& record, const DevValue& task) {
    // The mark's value matters, not its presence: a daily task taken yesterday holds a midnight
    // that differs from today's, so it is open again. "paidOnce" goes by id and lies outside the
    // task, so it still holds after SetNext has replaced the list.
    if (task["taken"] == MarkOf(player, task) || std::as_const(record)["paidOnce"].Contains(task["id"]))
        return DevTasks::Taken;
    return CountOf(player, record, task) >= task["goal"].Long() ? DevTasks::Complete : DevTasks::Running;
}

// Must follow the check of the state, since from here on TaskStateOf reports this id as Taken,
// even for a new task that has the same id.
void NoteIfOnce(DevValue& record, const DevValue& task) {
    if (task["once"].Bool()) record["paidOnce"].Add(task["id"]);
}

// Tasks with "byMail" light no dot, as their reward comes with PayLeftTasks at the end of the
// activity.
bool HasClaimable(DevPlayer& player, DevValue& record) {
    return std::ranges::any_of(record["tasks"], [&](const DevValue& task) {
        return !task["byMail"].Bool() && TaskStateOf(player, record, task) == DevTasks::Complete;
    });
}

bool IsToBeTold(DevPlayer& player, DevValue& record, const DevValue& task) {
    return !task["byMail"].Bool() && task["told"] != MarkOf(player, task) &&
           TaskStateOf(player, record, task) == DevTasks::Complete;
}

// Reports each complete task once. Listeners may set other tasks meanwhile.
void TellCompleteTasks(DevPlayer& player) {
    // Collected first and raised after the loops: a listener that calls SetNext replaces the very
    // list that the inner loop walks through.
    DevValue complete = DevValue::List();
    for (const auto& [id, record] : player.Kept["activities"].Members()) {
        if (!record->Has("tasks") || !IsActivityRunning(player, DevValue(id).Int())) continue;
        for (DevValue& task : (*record)["tasks"]) {
            if (!IsToBeTold(player, *record, task)) continue;
            // Set before the event is raised. If a listener causes another deed to be counted,
            // this function runs again within itself and must not report the same task twice.
            task["told"] = MarkOf(player, task);
            complete.Add({{"activity", id}, {"id", task["id"]}});
        }
    }
    for (const DevValue& task : complete) {
        // With "ownPush" the general push is left out, but the event still goes out, so that a
        // listener such as PushWhenDone can send another one.
        if (!KeptOfActivity(player, task["activity"].Int())["ownPush"].Bool())
            player.Push("push.bulb", {{task["activity"].Text(), true}});
        player.Raise("task.complete", task);
    }
}

// Some events end with a phase in which he can only claim.
bool CountsDeeds(DevPlayer& player, int32_t activityId) {
    if (!IsActivityRunning(player, activityId)) return false;
    const DevValue& activity = RunningActivity(player, activityId);
    // From "rewardTime" on, the activity still runs and tasks can be claimed, but new deeds no
    // longer add to its sums.
    return !activity.Has("rewardTime") || player.Now() < activity["rewardTime"].Long();
}

// Adds to two sums in every chosen record: the lasting one and today's, which daily tasks read.
// The quests count at all times, activities only while CountsDeeds allows it.
void CountDeed(DevPlayer& player, const std::string& kind, int64_t count) {
    std::vector<DevValue*> records = {&player.Kept["quests"]};
    for (const auto& [id, record] : player.Kept["activities"].Members())
        if (CountsDeeds(player, DevValue(id).Int())) records.push_back(record);
    for (DevValue* record : records) {
        (*record)["deeds"][kind] += count;
        DevTasks::Today(player, *record)["deeds"][kind] += count;
    }
    // Raised after all records are up to date, so that listeners see the new sums.
    player.Raise("counted", {{"kind", kind}, {"count", count}});
    TellCompleteTasks(player);
}

// 0 if he has no such building. Unlike FinishedBuildings, this doesn't leave out those for which
// IsSite holds.
int64_t HighestLevel(DevPlayer& player, const DevValue& buildingId) {
    int32_t highest = 0;
    for (const DevValue& building : player["building"])
        if (building["itemId"] == buildingId) highest = std::max(highest, building["level"].Int());
    return highest;
}

int64_t FinishedBuildings(DevPlayer& player, const DevValue& buildingId) {
    return std::ranges::count_if(player["building"], [&](const DevValue& building) {
        return building["itemId"] == buildingId && !IsSite(player, building);
    });
}

void PayLeftTasks(DevPlayer& player, const DevValue& event) {
    DevValue& record = KeptOfActivity(player, event["id"].Int());
    // With "lapse", rewards that he hasn't claimed are forfeited at the end.
    if (!record.Has("tasks") || record["lapse"].Bool()) return;
    DevRewards unclaimed;
    for (const DevValue& task : record["tasks"]) {
        // Leaves out what he has claimed already, so that nothing is paid twice. Tasks with
        // "byMail" do pass here, since this is where they are paid.
        if (TaskStateOf(player, record, task) != DevTasks::Complete) continue;
        NoteIfOnce(record, task);
        Append(unclaimed, FromRecords(task["reward"]));
    }
    MailWhatIsLeft(player, event["id"].Int(), unclaimed);
}

void CountCommand(DevPlayer& player, const DevValue& done) {
    const DevValue* deed = player.Kingdom()["deeds"].Find("command", done["command"]);
    // A deed with a "with" counts only if the command's body has the field of that name, so one
    // command can count or not depending on what was sent.
    if (deed && (!deed->Has("with") || done["body"].Has((*deed)["with"].Text())))
        CountDeed(player, (*deed)["kind"].Text(), 1);
}

void LightDots(DevPlayer& player, const DevValue&) {
    for (DevValue& element : player["activity"]) {
        DevValue& record = KeptOfActivity(player, element["id"].Int());
        // Activities without tasks keep the "bulb" that they have.
        if (record.Has("tasks")) element["bulb"] = HasClaimable(player, record);
    }
}

}  // namespace

// The names below are measured from the player's present state and ignore `deeds`, so "daily"
// doesn't change their measure. Whatever else "of" says is taken as a kind of deed.
int64_t DevTasks::Measure(DevPlayer& player, const DevValue& rule, const DevValue& deeds) {
    const std::string of = rule["of"].Text();
    if (of == "level") return HighestLevel(player, rule["building"]);
    if (of == "count") return FinishedBuildings(player, rule["building"]);
    if (of == "stage") return player["td_info"]["m_l"].Int();
    // Gives 1 or 0, so a goal of 1 means being in an alliance.
    if (of == "alliance") return !player["user"]["allianceId"].Text().empty();
    if (of == "researched") return ResearchedPercent(player, rule["class"].Int());
    if (of == "power") {
        TotalPower(player);  // updates the buildings' part
        return player["playerInfo"][rule["part"].Text()].Long();
    }
    return deeds[of].Long();
}

DevValue& DevTasks::Today(DevPlayer& player, DevValue& record) {
    DevValue& today = record["today"];
    // No timer clears the day's sums: the first access after midnight finds another "until" and
    // replaces the whole record. Today's deeds must therefore be reached through this method, or
    // yesterday's would still count.
    if (today["until"].Long() != player.NextMidnight()) today = {{"until", player.NextMidnight()}};
    return today;
}

DevValue DevTasks::Of(DevPlayer& player, int32_t activityId) {
    DevValue& record = ActivityState(player, activityId);
    DevValue tasks = record["tasks"];
    for (DevValue& task : tasks) {
        const State state = TaskStateOf(player, record, task);
        // A taken task shows its full goal even if the measure has fallen since. Otherwise the
        // count is kept within 0 and the goal: 14 of 10 shows as 10, and -2 as 0. The goal must
        // not be negative, as std::clamp needs ordered bounds.
        const int64_t goal = task["goal"].Long(), count = state == Taken ? goal : CountOf(player, record, task);
        task.Merge({{"num", static_cast<int32_t>(std::clamp<int64_t>(count, 0, goal))}, {"state", state}});
    }
    return tasks;
}

DevValue DevTasks::Goals(DevPlayer& player, int32_t activityId) {
    DevValue tasks = Of(player, activityId);
    for (DevValue& task : tasks)
        task = task.Only({"id", "type", "des"})
                   .With({{"g_c", task["goal"]},
                          {"f_c", task["num"]},
                          {"r", task["state"] == Taken},
                          {"dr", task["daily"].Bool()},
                          {"con", task.Has("con") ? task["con"] : DevValue::List()},
                          {"ra", task["reward"]}});
    return tasks;
}

// Take throws if the task isn't complete, so nothing is given in that case.
DevValue DevTasks::Claim(DevPlayer& player, int32_t activityId, const DevValue& taskId) {
    return player.Give(FromRecords(Take(player, activityId, taskId)));
}

void DevTasks::HandleClaims(DevServer& server, int32_t activityId, const std::string& command, const std::string& key) {
    // Captures copies, because the handler runs long after this call's arguments are gone.
    server.Handle(command, [=](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{key, Claim(player, activityId, body.GetData("id"))}};
    });
}

void DevTasks::PushWhenDone(DevServer& server, int32_t activityId, const std::string& push) {
    server.On("task.complete", [=](DevPlayer& player, const DevValue& task) {
        if (task["activity"] == activityId) player.Push(push, DevValue::Object());
    });
}

// Marks the task but hands out nothing: the caller must give the returned reward, as Claim does,
// for a second call throws.
DevValue DevTasks::Take(DevPlayer& player, int32_t activityId, const DevValue& taskId) {
    DevValue& record = ActivityState(player, activityId);
    DevValue& task = record["tasks"].Get("id", taskId);
    if (TaskStateOf(player, record, task) != Complete) throw DevError("quest_not_complete");
    task["taken"] = MarkOf(player, task);
    NoteIfOnce(record, task);
    return task["reward"];
}

DevValue DevTasks::Missions(DevPlayer& player, int32_t activityId) {
    // Indexed by State, so its order must follow that enum. The client's numbers differ: a
    // complete task is 0 and a running one 1.
    constexpr int32_t statusOf[] = {/*Running=*/1, /*Complete=*/0, /*Taken=*/2};
    DevValue missions = DevValue::List();
    for (const DevValue& task : Of(player, activityId))
        missions.Add({{"id", task["id"].Text()},
                      {"type", task["type"]},
                      {"desc", task["desc"]},
                      {"progress", task["num"]},
                      {"accomplish", task["goal"]},
                      {"reward_status", statusOf[task["state"].Int()]},
                      {"reward", task["reward"]}});
    return {{"mission_infos", missions}};
}

bool DevTasks::HasReward(DevPlayer& player, int32_t activityId) {
    return HasClaimable(player, ActivityState(player, activityId));
}

// Makes the task start at zero: if 40 troops are trained already, "from" becomes 40, and a goal of
// 10 is reached at 50. The task passed in should have no "from" yet, since CountOf would subtract
// it.
DevValue DevTasks::FromNow(DevPlayer& player, int32_t activityId, const DevValue& task) {
    return task.With({{"from", CountOf(player, ActivityState(player, activityId), task)}});
}

bool DevTasks::SetNext(DevPlayer& player, int32_t activityId, bool keepsOthers) {
    DevValue& record = ActivityState(player, activityId);
    // Each entry of "later" is a list of tasks that are set together. Once none is left, the
    // present tasks stay as they are.
    const DevValue next = record["later"].TakeFirst();
    if (next.IsNone()) return false;
    DevValue tasks = keepsOthers ? record["tasks"] : DevValue::List();
    // Measured now and not when the list was queued, so what he did in between doesn't count.
    for (const DevValue& task : next) tasks.Add(FromNow(player, activityId, task));
    record["tasks"] = tasks;
    return true;
}

void AddTaskHandlers(DevServer& server) {
    // The handlers may keep a reference to their row, since the table lasts as long as the
    // program.
    for (const CountedEvent& each : countedEvents)
        server.On(each.event, [&each](DevPlayer& player, const DevValue& data) {
            CountDeed(player, each.kind, each.countKey ? data[each.countKey].Long() : 1);
        });
    server.On("deed", [](DevPlayer& player, const DevValue& deed) {
        CountDeed(player, deed["kind"].Text(), deed["count"].Long());
    });
    server.On("done", CountCommand);
    // Levels, power or an alliance can complete a task without any deed being counted, so the
    // tasks are checked here too.
    server.On("all.done", [](DevPlayer& player, const DevValue&) { TellCompleteTasks(player); });
    server.On("activity.over", PayLeftTasks);
    server.On("login", LightDots);
}
