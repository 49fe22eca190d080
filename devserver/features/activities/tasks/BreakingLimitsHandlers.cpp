// The goals that break limits.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/city/ResearchHandlers.h"

namespace {

// Answers the panel with the stored tabs, each filled with its tasks, while claims and the push at
// completion are left to DevTasks. The task lists are emptied and built anew at each request, so
// progress is read from DevTasks alone.
constexpr int32_t breakingLimitsId = 57227;

DevValue LimitTabs(DevPlayer& player, const SFSObject&) {
    DevValue tabs = ActivityState(player, breakingLimitsId)["tabs"];
    for (DevValue& tab : tabs) tab["task"] = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, breakingLimitsId)) {
        DevValue record = task.Only({"id", "type", "des", "icon", "con", "jump_para"})
                              .With({{"g_c", task["goal"]},
                                     {"f_c", task["num"]},
                                     {"r", task["state"] == DevTasks::Taken},
                                     {"ra", AsShortRecords(FromRecords(task["reward"]))}});
        // Replaces the fixed jump target from the task with the research of this class that is
        // next for him now, as text.
        if (task.Has("class")) record["jump_para"] = std::to_string(NextResearch(player, task["class"].Int()));
        // "tab" is a position counted from 0, not an id, so the order of the stored tabs matters.
        tabs.At(task["tab"].Int())["task"].Add(record);
    }
    return {{"tab", tabs}};
}

}  // namespace

void AddBreakingLimitsHandlers(DevServer& server) {
    server.Handle("break.limits.panel", LimitTabs);
    DevTasks::HandleClaims(server, breakingLimitsId, "break.limits.reward", "ra");
    DevTasks::PushWhenDone(server, breakingLimitsId, "push.break.limits.reward");
}
