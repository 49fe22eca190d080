/*
 * Serves the mission panel of one event and the claims of its rewards. The panel's list and the
 * claims go through DevTasks with the same activity id, so both work on the same tasks. A hook at
 * the player's login counts the login as a deed, once a day, and tells the client whether he is
 * here for the first time.
 */
#include "devserver/features/progression/ActivityHandlers.h"
#include "devserver/features/progression/DevTasks.h"

namespace {

constexpr int32_t churnPushId = 57201;

DevValue ChurnMissions(DevPlayer& player, const SFSObject&) {
    constexpr int32_t rewardStatus[] = {1, 0, 2};  // by state: under way, can be claimed, claimed
    DevValue missions = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, churnPushId))
        missions.Add({{"id", task["id"].Text()},
                      {"type", task["type"]},
                      {"desc", task["desc"]},
                      {"progress", task["num"]},
                      {"accomplish", task["goal"]},
                      {"reward_status", rewardStatus[task["state"].Int()]},
                      {"reward", task["reward"]}});
    return {{"mission_infos", missions}};
}

}  // namespace

void AddChurnPushHandlers(DevServer& server) {
    server.Handle("back.flow.panel", ChurnMissions);
    server.Handle("back.flow.mission.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"ra", DevTasks::Claim(player, churnPushId, body.GetUtfString("id"))}};
    });
    OnActivityLogin(server, churnPushId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // Compared before Today is asked for the day's record: a second login before the same
        // midnight finds the times equal and adds nothing.
        if (state["today"]["until"].Long() != player.NextMidnight()) state["deeds"]["login"] += 1;
        DevTasks::Today(player, state);
        // Read before the next line sets it, so it is true at the first login only.
        element["is_first"] = !state["welcomed"].Bool();
        state["welcomed"] = true;
    });
}
