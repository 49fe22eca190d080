// The toy printer: tasks bring score beside their rewards, and a full score brings a last reward.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

// Runs the printer's page, its task claims, its one last reward and the mail at the end. The rules
// ("full", "reward") come from the kingdom's record, while "score", "final" and the tasks are in
// the player's activity state. Claiming a task adds its score to the state, and ClaimPrint pays
// once that score reaches "full". HasPrint decides this for the claim, the bulb and the mail
// alike, so the three can't disagree.
constexpr int32_t printerId = 57245;

const DevValue& RulesOfPrinter(DevPlayer& player) { return std::as_const(player.Kingdom())["printer"]; }

DevValue TellPrinter(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfPrinter(player), &state = ActivityState(player, printerId);
    DevValue tasks = DevValue::List();
    // "con" is sent though it is empty: without it the client leaves the goal out of the task's text.
    for (const DevValue& task : DevTasks::Of(player, printerId))
        tasks.Add(task.Only({"id", "type", "des", "score"})
                      .With({{"f_c", task["num"]},
                             {"g_c", task["goal"]},
                             {"con", DevValue::List()},
                             {"dr", task["daily"].Bool()},
                             {"r", task["state"] == DevTasks::Taken},
                             {"ra", task["reward"]}}));
    return {{"task", tasks},
            {"fr", state["final"]},
            {"fra", rules["reward"]},
            {"ftp", rules["full"]},
            {"cp", state["score"]}};
}

DevValue ClaimPrinterTask(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("id");
    const DevValue rewards = DevTasks::Claim(player, printerId, id);
    DevValue& state = ActivityState(player, printerId);
    // The score is added after Claim has returned, so a claim that throws leaves it as it was.
    state["score"] += state["tasks"].Get("id", id)["score"].Int();
    return {{"ra", rewards}};
}

// A score equal to "full" is enough, and "final" rules out a second reward however high the score
// climbs.
bool HasPrint(DevPlayer& player, const DevValue& state) {
    return !state["final"].Bool() && state["score"].Int() >= RulesOfPrinter(player)["full"].Int();
}

DevValue ClaimPrint(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, printerId);
    if (!HasPrint(player, state)) throw DevError(claimedAlready);
    state["final"] = true;
    return {{"ra", player.Give(FromRecords(RulesOfPrinter(player)["reward"]))}};
}

// At the end complete tasks are paid by mail, so their score counts, too.
DevRewards LeftPrint(DevPlayer& player) {
    DevValue state = ActivityState(player, printerId);
    // Taken tasks are left out because ClaimPrinterTask has already counted them. With "full" at
    // 100, a score of 90 and one complete task worth 10, the last reward is due.
    for (const DevValue& task : DevTasks::Of(player, printerId))
        if (task["state"] == DevTasks::Complete) state["score"] += task["score"].Int();
    return HasPrint(player, state) ? FromRecords(RulesOfPrinter(player)["reward"]) : DevRewards();
}

}  // namespace

void AddKelPrinterHandlers(DevServer& server) {
    server.Handle("get.toy.printer.info", TellPrinter);
    server.Handle("toy.printer.reward", ClaimPrinterTask);
    server.Handle("toy.printer.final.reward", ClaimPrint);
    MailWhatIsLeft(server, printerId, LeftPrint);
    KeepBulb(server, printerId, [](DevPlayer& player) {
        return HasPrint(player, ActivityState(player, printerId)) || DevTasks::HasReward(player, printerId);
    });
    DevTasks::PushWhenDone(server, printerId, "push.toy.printer.reward");
}
