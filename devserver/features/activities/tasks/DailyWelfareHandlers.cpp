// The everyday tasks: events with a list each, requested by type. The one for lost battles has a ranking, and the one
// for returning players has its own commands.

#include "activities/framework/ActivityTypes.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

// Serves several activities with the same code: the type in a request leads to an activity id, and
// WelfareTasks describes the tasks of that activity. The activity for returning players uses the
// same description under its own id. Finished tasks go the other way, from the activity id back to
// the type, to tell the client which list has news. Lost fights are passed on as deeds.
constexpr int32_t firstPanelId = 57000;
constexpr int32_t battleLoseId = 57181, backFlowId = 57207;

// Guards both directions: it refuses requests for other types, and it filters the finished tasks
// of other activities out of the push.
bool IsWelfare(int32_t type) {
    using enum EnumActivityEventType;
    constexpr EnumActivityEventType types[] = {kEventTypeEveryDayWelfare_1, kEventTypeEveryDayWelfare_2,
                                               kEventTypeEveryDayWelfare_3, kEventTypeEveryDayWelfare_4,
                                               kEventTypeEveryDayWelfare_5, kEventTypeBattleLose};
    return std::ranges::count(types, EnumActivityEventType{type}) > 0;
}

int32_t PanelOfWelfare(const SFSObject& body) {
    const int32_t type = body.GetInt("type");
    if (!IsWelfare(type)) throw DevError("blog_activity_not_open");
    // The sum ties type and activity together, and the "task.complete" handler undoes it. Type 12
    // would give 57012.
    return firstPanelId + type;
}

// As the client counts them: 1 can be claimed, 2 is under way, 3 was claimed.
int32_t WelfareState(const DevValue& task) {
    constexpr int32_t byState[] = {2, 1, 3};
    // The position is the stored state: 0 gives 2, 1 gives 1 and 2 gives 3. The table has to
    // follow the order of the states in DevTasks.
    return byState[task["state"].Int()];
}

DevValue WelfareTasks(DevPlayer& player, int32_t activityId) {
    DevValue list = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, activityId))
        list.Add(task.Only({"id", "mid"})
                     .With({{"p1", task["goal"]},  // for its text
                            {"tp", task["goal"]},
                            {"np", task["num"]},
                            {"r", task["state"] == DevTasks::Taken},
                            {"state", WelfareState(task)},
                            {"ra", task["reward"]}}));
    return {{"ns", static_cast<int32_t>(DayOfRun(player, activityId))},
            {"ms", ActivityState(player, activityId)["stages"]},
            {"list", list}};
}

// Invented for neighbours: the stronger one is, the more he has lost.
int64_t LostTroops(DevPlayer& player) {
    if (player.IsNeighbour()) return NeighbourScore(player, battleLoseId, 4'000);
    return ActivityRecord(player, battleLoseId)["deeds"]["lost"].Long();
}

}  // namespace

void AddDailyWelfareHandlers(DevServer& server) {
    server.Handle("daily.welfare.info",
                  [](DevPlayer& player, const SFSObject& body) { return WelfareTasks(player, PanelOfWelfare(body)); });
    server.Handle("daily.welfare.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"reward", DevTasks::Claim(player, PanelOfWelfare(body), body.GetInt("id"))}};
    });
    // LostTroops gives the score of players and neighbours alike, so both stand in one list.
    DevRankings::RankPlayers(server, battleLoseId, "battle.loss.rank.list", [](DevPlayer& player) {
        return DevRankings::WithRewards(RankingOf(player, LostTroops), player.Kingdom()["battleLose"]["rankRewards"]);
    });
    server.Handle("back.daily.welfare.panel",
                  [](DevPlayer& player, const SFSObject&) { return WelfareTasks(player, backFlowId); });
    DevTasks::HandleClaims(server, backFlowId, "back.daily.welfare.reward", "reward");
    server.On("task.complete", [](DevPlayer& player, const DevValue& done) {
        // May give a number that is no welfare type, as the event comes for other activities too.
        // IsWelfare then stops the push.
        const int32_t activityId = done["activity"].Int(), type = activityId - firstPanelId;
        if (IsWelfare(type)) player.Push("push.daily.welfare.bulb", {{"type", type}});
        if (activityId == backFlowId) player.Push("push.back.daily.welfare.have.reward", {});
    });
    server.On("march.fought", [](DevPlayer& player, const DevValue& fight) {
        // A lost fight counts only if there was an enemy. It is raised as one deed of the kind
        // "defeat", whatever the losses were.
        if (!fight["won"].Bool() && !fight["enemy"].IsNone()) player.Raise("deed", {{"kind", "defeat"}, {"count", 1}});
    });
}
