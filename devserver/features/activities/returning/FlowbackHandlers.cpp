// The tasks of a player who has come back.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

// Shows the tasks that DevTasks keeps for this activity and pays for those that are done.
// TellFlowbackTasks only renames their fields for the client, and both commands answer with its
// list, so progress has no second copy here.
constexpr int32_t flowbackId = 57185;

DevValue TellFlowbackTasks(DevPlayer& player) {
    DevValue tasks = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, flowbackId))
        tasks.Add({{"id", task["id"].Text()},
                   {"type", task["type"]},
                   {"ct", task["tab"]},
                   {"na", task["desc"]},
                   {"para2", task["about"].Text()},
                   {"cur_n", task["num"]},
                   {"n", task["goal"]},
                   {"sa", task["state"].Int()},
                   {"rwd", task["reward"]}});
    return {{"t", tasks}};
}

}  // namespace

void AddFlowbackHandlers(DevServer& server) {
    server.Handle("veteran.come.back.panel.get",
                  [](DevPlayer& player, const SFSObject&) { return TellFlowbackTasks(player); });
    server.Handle("veteran.come.back.task.get", [](DevPlayer& player, const SFSObject& body) {
        // The claim comes before the list is built, so the answer shows the task's state after it,
        // together with the rewards just given.
        const DevValue rewards = DevTasks::Claim(player, flowbackId, body.GetUtfString("t_id"));
        return TellFlowbackTasks(player).With({{"rwd", rewards}});
    });
    DevTasks::PushWhenDone(server, flowbackId, "push.veteran.come.back.bulb");
}
