// Six events with tasks in one area each, requested by type. Where tasks come in stages, he gets the next stage once he
// has claimed all tasks.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/text/Format.h"

namespace {

// Both commands turn the requested type into an activity id and refuse types outside the six,
// while DevTasks keeps the tasks themselves. The same table of areas serves the other way round
// when a task is completed: it picks the name of the push to send.
constexpr int32_t firstPullPayType = 219, panelOfType0 = 57000;
constexpr const char* pullPayAreas[] = {"force", "vip", "gem", "profession", "command", "skillbook"};

const char* PullPayAreaOf(int32_t activityId) {
    // Type 219 is activity 57219 and gives index 0, "force"; 57224 gives 5, "skillbook". The order
    // of the areas therefore matters.
    const int32_t index = activityId - panelOfType0 - firstPullPayType;
    return index >= 0 && index < std::ssize(pullPayAreas) ? pullPayAreas[index] : nullptr;
}

int32_t PanelOfPullPay(const SFSObject& body) {
    const int32_t activityId = panelOfType0 + body.GetInt("type");
    if (!PullPayAreaOf(activityId)) throw DevError("blog_activity_not_open");
    return activityId;
}

DevValue TellPullPay(DevPlayer& player, const SFSObject& body) {
    const int32_t activityId = PanelOfPullPay(body);
    const DevValue& state = ActivityState(player, activityId);
    // "later" holds the stages still to come: with 3 stages and 2 of them in "later", he is at
    // stage 1.
    return {{"ns", state["stages"].Int() - state["later"].Size()},
            {"ms", state["stages"].Int()},
            {"task", DevTasks::Goals(player, activityId)}};
}

DevValue ClaimPullPay(DevPlayer& player, const SFSObject& body) {
    const int32_t activityId = PanelOfPullPay(body);
    const DevValue rewards = DevTasks::Claim(player, activityId, body.GetInt("id"));
    // The check follows the claim, so that the task just claimed counts as taken too.
    if (std::ranges::all_of(DevTasks::Of(player, activityId),
                            [](const DevValue& task) { return task["state"] == DevTasks::Taken; }))
        DevTasks::SetNext(player, activityId, /*keepsOthers=*/false);
    return {{"ra", rewards}};
}

}  // namespace

void AddPullPayHandlers(DevServer& server) {
    server.Handle("pull.pay.panel", TellPullPay);
    server.Handle("pull.pay.task.reward", ClaimPullPay);
    server.On("task.complete", [](DevPlayer& player, const DevValue& done) {
        // Tasks of other activities are reported here as well; they have no area and are passed
        // over.
        if (const char* area = PullPayAreaOf(done["activity"].Int()))
            player.Push(Format("push.pull.pay.{0}.reward", area), {});
    });
}
