// The everyday tasks: five events with a list each, asked for by their types.

#include "devserver/features/progression/ActivityHandlers.h"
#include "devserver/features/progression/DevTasks.h"

namespace {

// A list's activity id is this number plus its type: type 87 belongs to 57087, type 180 to 57180.
constexpr int32_t firstPanelId = 57000;
constexpr int32_t welfareTypes[] = {87, 88, 89, 90, 180};

int32_t PanelOfWelfare(const SFSObject& body) {
    const int32_t type = body.GetInt("type");
    // The type comes from the client and picks the activity, so an unlisted one is refused before
    // an id is made of it.
    if (std::ranges::count(welfareTypes, type) == 0) throw DevError("blog_activity_not_open");
    return firstPanelId + type;
}

// As the client counts them: 1 can be claimed, 2 is under way, 3 was claimed.
int32_t WelfareState(const DevValue& task) {
    constexpr int32_t byState[] = {2, 1, 3};
    return byState[task["state"].Int()];
}

DevValue WelfareTasks(DevPlayer& player, const SFSObject& body) {
    constexpr int64_t day = 86'400'000;
    const int32_t activityId = PanelOfWelfare(body);
    DevValue list = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, activityId))
        list.Add(task.Only({"id", "mid"})
                     .With({{"p1", task["goal"]},
                            {"tp", task["goal"]},
                            {"np", task["num"]},
                            {"r", task["state"] == DevTasks::Taken},
                            {"state", WelfareState(task)},
                            {"ra", task["reward"]}}));
    // Days are counted as full 24 hours from the event's start, not by the calendar: 23 hours
    // after it 0 + 1 = 1 is sent, 25 hours after it 1 + 1 = 2.
    const int64_t since = player.Now() - RunningActivity(player, activityId)["startTime"].Long();
    return {{"ns", static_cast<int32_t>(since / day) + 1},
            {"ms", ActivityState(player, activityId)["stages"]},
            {"list", list}};
}

}  // namespace

void AddDailyWelfareHandlers(DevServer& server) {
    server.Handle("daily.welfare.info", WelfareTasks);
    server.Handle("daily.welfare.reward", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        // PanelOfWelfare throws for a wrong type before Claim is entered, so nothing is taken
        // then.
        return {{"reward", DevTasks::Claim(player, PanelOfWelfare(body), body.GetInt("id"))}};
    });
    server.On("task.complete", [](DevPlayer& player, const DevValue& done) {
        // Turns PanelOfWelfare around. A task of activity 57088 gives 88 and is pushed; one of
        // 57201 gives 201, which is no type of these lists, and is ignored.
        const int32_t type = done["activity"].Int() - firstPanelId;
        if (std::ranges::count(welfareTypes, type) > 0) player.Push("push.daily.welfare.bulb", {{"type", type}});
    });
}
