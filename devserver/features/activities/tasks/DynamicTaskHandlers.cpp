// One task at a time: each has a day, and is paid by mail. They repeat as long as the event runs.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t dynamicTaskId = 57042;
constexpr int64_t dynamicPhaseMs = DayMs;

// A task for the headquarters asks for its next level. At the highest one it is left out.
void SetDynamicTask(DevPlayer& player, DevValue& state, int32_t index, int64_t since) {
    DevValue& rules = player.Kingdom()["dynamicTasks"];
    const DevValue& rule = rules.At(index % rules.Size());
    const bool isLevel = rule["of"] == "level";
    if (isLevel && player["building"].Get("itemId", rule["building"])["max_lv"].Int() <= player.MainLevel())
        return SetDynamicTask(player, state, index + 1, since);
    const DevValue task = isLevel ? rule.With({{"goal", player.MainLevel() + 1}, {"level", player.MainLevel()}})
                                  : DevTasks::FromNow(player, dynamicTaskId, rule);
    state["tasks"] = DevValue::List({task.With({{"id", index + 1}})});
    state["index"] = index;
    state["since"] = since;
    // The next one counts from then on, also if he doesn't look.
    if (const int64_t end = since + dynamicPhaseMs; end > player.Now()) player.LaterAt(end, "dynamic.phase");
}

// The current task. Those whose day has passed are replaced first.
DevValue& DynamicState(DevPlayer& player) {
    DevValue& state = ActivityState(player, dynamicTaskId);
    if (state["tasks"].Size() == 0)
        SetDynamicTask(player, state, 0, RunningActivity(player, dynamicTaskId)["startTime"].Long());
    while (state["since"].Long() + dynamicPhaseMs <= player.Now())
        SetDynamicTask(player, state, state["index"].Int() + 1, state["since"].Long() + dynamicPhaseMs);
    return state;
}

// Quick completion in the first phase triples or doubles the reward.
int32_t DynamicFactor(DevPlayer& player, const DevValue& state) {
    const int64_t elapsed = player.Now() - state["since"].Long();
    if (state["index"].Int() != 0 || elapsed > dynamicPhaseMs / 2) return 1;
    return elapsed <= dynamicPhaseMs / 10 ? 3 : 2;
}

// The client asks at each login, whether or not the event runs.
DevValue TellDynamicTask(DevPlayer& player, const SFSObject&) {
    constexpr int32_t lastPhase = 3;
    if (!IsActivityRunning(player, dynamicTaskId)) return DevValue::Object();
    const DevValue state = DynamicState(player);
    const DevValue task = DevTasks::Of(player, dynamicTaskId).At(0);
    const int64_t end = RunningActivity(player, dynamicTaskId)["endTime"].Long();
    return {{"task_id", task["row"].Text()},
            {"mn", task["goal"]},
            {"n", task.Has("level") ? task["level"] : task["num"]},
            {"phase", std::min(state["index"].Int(), lastPhase)},
            {"st", state["since"]},
            {"et", std::min(state["since"].Long() + dynamicPhaseMs, end)},  // the last task has less than a day
            {"aet", end},
            {"fdt", 1},  // nothing more for those who are the first
            {"ra", task["reward"]}};
}

void PayDynamicTask(DevPlayer& player) {
    DevValue& state = ActivityState(player, dynamicTaskId);
    const DevRewards rewards = Multiplied(FromRecords(state["tasks"].At(0)["reward"]), DynamicFactor(player, state));
    MailRewards(player, ActivityName(dynamicTaskId), "dynamic_task_mail", AsRecords(rewards));
    SetDynamicTask(player, state, state["index"].Int() + 1, player.Now());
    player.Push("push.dynamic.task.complete", {{"ra", AsRecords(rewards)}});
}

}  // namespace

void AddDynamicTaskHandlers(DevServer& server) {
    server.Handle("get.dynamic.task.info", TellDynamicTask);
    server.On("task.complete", [](DevPlayer& player, const DevValue& done) {
        if (done["activity"] == dynamicTaskId) PayDynamicTask(player);
    });
    OnActivityLogin(server, dynamicTaskId, [](DevPlayer& player, DevValue&, DevValue&) { DynamicState(player); });
    server.On("dynamic.phase", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, dynamicTaskId)) DynamicState(player);
    });
}
