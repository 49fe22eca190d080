// Tasks of an alliance: each member has his own progress, except in those for all; the points go to the alliance.
//
// Of a task, "cn" of "tn" are done, and "rs" is 1 once its reward is claimed.

#include "config/general/AllianceTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"

namespace DevAlliances {

using enum EnumRewardType;

namespace {

DevValue& TasksOf(DevPlayer& player) {
    DevValue& tasks = player.Kept["allianceTasks"];
    if (tasks["until"].Long() <= player.Now()) tasks = DevValue{{"until", player.NextMidnight()}};
    return tasks;
}

// What all members have done today: the points' "count", and the progress of each task for all.
DevValue& TodayOf(DevPlayer& player) {
    DevValue& today = Own(player)["taskPoints"];
    if (today["until"].Long() <= player.Now()) today = DevValue{{"until", player.NextMidnight()}, {"count", 0}};
    return today;
}

DevValue ProgressForAll(DevPlayer& player, const DevValue& rule) {
    const std::string id = rule["id"].Text();
    const int32_t done = TodayOf(player)[id].Int(), target = rule["target"].Int();
    DevValue progress{{"tid", id},
                      {"cn", std::min(done, target)},
                      {"rs", TasksOf(player)[id]["rs"].Int()},
                      {"ts", done >= target ? 1 : 0}};
    if (done >= target) progress["tuuid"] = id;  // of the reward; the boss's page counts a task with it as done
    return progress;
}

int32_t LevelOfAlliance(DevPlayer& player) { return std::max(Own(player)["present_level"].Int(), 1); }

// His alliance's level is too low for it. What he does meanwhile counts once it opens.
bool IsLocked(DevPlayer& player, const DevValue& rule) {
    const auto row = Alliance_TaskConfig::GetDataById(rule["id"].Int());
    return row && LevelOfAlliance(player) < row->Unlock_Lv;
}

DevValue ProgressOf(DevPlayer& player, const DevValue& rule) {
    const DevValue& progress = TasksOf(player)[rule["id"].Text()];
    DevValue rewards = AsRecords({{R_HONOR, rule["honor"].Int()}});
    return {{"tid", rule["id"].Text()},
            {"tn", rule["target"]},
            {"cn", IsLocked(player, rule) ? 0 : std::min(progress["cn"].Int(), rule["target"].Int())},
            {"rs", progress["rs"].Int()},
            {"ra", rewards}};
}

DevValue ListTasks(DevPlayer& player, const SFSObject&) {
    DevValue boxes = Rules(player, "taskBoxes");
    if (!Of(player)) return {{"r", DevValue::List()}};
    DevValue tasks = DevValue::List(), groups = DevValue::Object(), progress = DevValue::List();
    for (const DevValue& rule : Rules(player, "tasks")) tasks.Add(ProgressOf(player, rule));
    for (const DevValue& rule : Rules(player, "tasksForAll")) {
        const DevValue record = rule.Only({"id", "target", "unlock_lv", "point", "supplies", "science_parts"});
        // Each is a group of its own. The boss's page looks for its task in group "0".
        groups[std::to_string(groups.Keys().size())] =
            DevValue::List({record.With({{"reward", AsRecords({{R_HONOR, rule["honor"].Int()}})}})});
        progress.Add(ProgressForAll(player, rule));
    }
    return {{"fresh_time", TasksOf(player)["until"]},
            {"ar",
             {{"tn", boxes.At(boxes.Size() - 1)["tn"]},
              {"cn", TodayOf(player)["count"]},
              {"l", LevelOfAlliance(player)},
              {"ar", boxes}}},
            {"r", tasks},
            {"task4acfg", groups},
            {"task4ainfo", progress}};
}

// What he did today before he joined counts for his own tasks, too.
void CountForTasks(DevPlayer& player, const std::string& deed, int32_t count) {
    for (const DevValue& rule : Rules(player, "tasks")) {
        DevValue& done = TasksOf(player)[rule["id"].Text()]["cn"];
        if (!rule["deeds"].Contains(deed) || done.Int() >= rule["target"].Int()) continue;
        done += count;
        if (!Of(player) || IsLocked(player, rule)) continue;
        constexpr double aMoment = 0.05;  // his command's own answer comes first
        player.Server.After(aMoment, [&player, progress = ProgressOf(player, rule)] {
            player.Push("user.task.complete.cmd.new", progress);
        });
    }
    if (!Of(player)) return;
    for (const DevValue& rule : Rules(player, "tasksForAll"))
        if (rule["deeds"].Contains(deed)) TodayOf(player)[rule["id"].Text()] += count;
}

void AddPoints(DevPlayer& player, int32_t points) {
    DevValue& sum = TodayOf(player)["count"];
    const int32_t before = sum.Int();
    sum += points;
    for (const DevValue& box : Rules(player, "taskBoxes")) {
        if (box["tn"].Int() <= before || box["tn"].Int() > sum.Int()) continue;
        player.Give({{R_AllianceSuppily, box["su"].Int()}, {R_AllianceScienceParts, box["sp"].Int()}});
    }
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("task_id");
    DevValue ownTasks = Rules(player, "tasks"), tasksForAll = Rules(player, "tasksForAll");
    DevValue* shared = tasksForAll.Find("id", id);
    DevValue rule = shared ? *shared : ownTasks.Get("id", id);
    if (const auto row = Alliance_TaskConfig::GetDataById(rule["id"].Int()))
        rule.Merge({{"point", row->Point}, {"supplies", row->Supplies}, {"science_parts", row->Science_Parts}});
    DevValue& progress = TasksOf(player)[id];
    const DevValue& done = Of(player) && shared ? TodayOf(player)[id] : progress["cn"];
    if (!Of(player) || done.Int() < rule["target"].Int() || progress["rs"].Bool() || IsLocked(player, rule))
        throw DevError("alliance_error_requirements");
    progress["rs"] = 1;
    AddPoints(player, rule["point"].Int());
    const DevValue rewards = player.Give({{R_AllianceSuppily, rule["supplies"].Int()},
                                          {R_AllianceScienceParts, rule["science_parts"].Int()},
                                          {R_HONOR, rule["honor"].Int()}});
    PushUpdate(player.Server, Own(player));
    return {{"ra", rewards}};
}

}  // namespace

}  // namespace DevAlliances

void AddAllianceTaskHandlers(DevServer& server) {
    using namespace DevAlliances;
    server.Handle("get.al.task.info.new", ListTasks);
    server.Handle("get.al.user.task.reward.new", ClaimTask);
    server.On("done",
              [](DevPlayer& player, const DevValue& done) { CountForTasks(player, done["command"].Text(), 1); });
    server.On("deed", [](DevPlayer& player, const DevValue& deed) {
        CountForTasks(player, deed["kind"].Text(), deed["count"].Int());
    });
}
