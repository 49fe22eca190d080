// The server merge. He earns points for one of three directions, with one task after the other. From the last stage on,
// the kingdom has what the winning direction "brings", until the next merge. Players whose kingdom is closed are told
// so at their login, and move.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/worldmap/DevCrossings.h"

namespace {
namespace Merges {

constexpr int32_t mergeId = 57243;

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["mergeEvent"]; }

void DrawTask(DevPlayer& player) {
    DevValue& state = ActivityState(player, mergeId);
    const DevValue& pool = Rules(player)["pool"];
    const DevValue& task = pool.At(state["drawn"].Int() % pool.Size());
    state["drawn"] += 1;
    state["tasks"] = DevValue::List();
    state["tasks"].Add(DevTasks::FromNow(player, mergeId, task.With({{"id", state["drawn"].Int()}})));
}

// The start and the end of each stage; one follows the other.
DevValue TimesOfStages(const DevValue& rules, int64_t start) {
    DevValue times = DevValue::List();
    for (const DevValue& hours : rules["hours"]) {
        const int64_t end = start + hours.Long() * HourMs;
        times.Add(DevValue::List({start, end}, SFSType::LongArray));
        start = end;
    }
    return times;
}

ActivityRun StageOf(DevPlayer& player, int32_t stage) {
    DevValue times = TimesOfStages(Rules(player), RunningActivity(player, mergeId)["startTime"].Long()).At(stage);
    return {times.At(0).Long(), times.At(1).Long()};
}

// The first stage, in which directions are chosen and earn points.
ActivityRun ChoiceOf(DevPlayer& player) { return StageOf(player, 0); }

bool IsDecided(DevPlayer& player) { return ChoiceOf(player).end <= player.Now(); }

void RequireChoice(DevPlayer& player) {
    if (IsDecided(player)) throw DevError("blog_activity_not_open");
}

// The points of each direction, his own among them.
DevValue Totals(DevPlayer& player) {
    constexpr int64_t step = 50;
    const DevValue& state = ActivityState(player, mergeId);
    DevValue totals = Rules(player)["others"];
    for (DevValue& total : totals) total = EarnedSoFar(player, ChoiceOf(player), total.Long()) / step * step;
    if (const int32_t direction = state["direction"].Int()) totals.At(direction - 1) += state["score"].Long();
    return totals;
}

// The index of the direction that has won.
int32_t WinnerOf(const DevValue& totals) {
    const auto best = std::max_element(totals.begin(), totals.end(),
                                       [](const DevValue& a, const DevValue& b) { return a.Long() < b.Long(); });
    return static_cast<int32_t>(std::distance(totals.begin(), best));
}

void MergeWhenDue(DevPlayer& player) {
    if (StageOf(player, Rules(player)["hours"].Size() - 1).start > player.Now()) return;
    const DevValue bonus = Rules(player)["brings"].At(WinnerOf(Totals(player)));
    DevValue& merged = DevCrossings::HomeWorld(player).Kingdom()["merged"];
    if (std::exchange(merged, bonus) != bonus) player.Raise("kingdom.merged");
}

DevValue TellPanel(DevPlayer& player) {
    DevValue& state = ActivityState(player, mergeId);
    if (!state.Has("tasks")) DrawTask(player);
    const DevValue& rules = Rules(player);
    const DevValue totals = Totals(player);
    const DevValue& drawn = *state["tasks"].begin();
    return {
        {"self_score", state["score"].Long()},
        {"self_direction", state["direction"].Int() > 0 ? state["direction"].Int() : -1},
        {"final_direction", WinnerOf(totals) + 1},
        {"total_score", totals},
        {"r_n_g", rules["exchangeGold"].Int()},
        {"rule", rules["rule"]},
        {"server", rules["server"]},
        {"time", TimesOfStages(rules, RunningActivity(player, mergeId)["startTime"].Long())},
        // Once all is decided it counts as claimed, so that it lights no red dot. A finished one is paid by mail.
        {"task", DevTasks::Goals(player, mergeId).At(0).With({{"score", drawn["score"]}, {"r", IsDecided(player)}})}};
}

DevValue Choose(DevPlayer& player, const SFSObject& body) {
    RequireChoice(player);
    DevValue& storedDirection = ActivityState(player, mergeId)["direction"];
    const int32_t direction = body.GetInt("id");
    if (storedDirection.Int() > 0 || direction < 1 || direction > Rules(player)["others"].Size())
        throw DevError("merge_event_chosen");
    storedDirection = direction;
    return TellPanel(player);
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    RequireChoice(player);
    DevValue& state = ActivityState(player, mergeId);
    const int64_t score = state["tasks"].Get("id", body.GetInt("id"))["score"].Long();
    const DevValue rewards = DevTasks::Claim(player, mergeId, body.GetInt("id"));
    state["score"] += score;
    DrawTask(player);
    return TellPanel(player).With({{"ra", rewards}});
}

DevValue ExchangeTask(DevPlayer& player, const SFSObject& body) {
    RequireChoice(player);
    ActivityState(player, mergeId)["tasks"].Get("id", body.GetInt("id"));  // refused if it isn't his present task
    player.Take({{EnumRewardType::R_GOLD, Rules(player)["exchangeGold"].Long()}});
    DrawTask(player);
    return TellPanel(player).With({{"gold", player.Gold()}});
}

DevValue Leave(DevPlayer& player, const SFSObject&) {
    DevValue& event = RunningActivity(player, mergeId);
    if (!event["leave"].Bool()) throw DevError("blog_activity_not_open");
    const DevValue address = DevCrossings::Resettle(player, event["to_id"].Int());
    event["leave"] = false;
    return address;
}

}  // namespace Merges
}  // namespace

void AddMergeEventHandlers(DevServer& server) {
    using namespace Merges;
    server.Handle("merge.event.panel", [](DevPlayer& player, const SFSObject&) { return TellPanel(player); });
    server.Handle("merge.event.direction.select", Choose);
    server.Handle("merge.event.task.ra", ClaimTask);
    server.Handle("merge.event.task.refresh", ExchangeTask);
    server.Handle("merge.event.access", Leave);
    OnActivityLogin(server, mergeId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["rewardTime"] = ChoiceOf(player).end;  // after which nothing counts for his task
        if (IsDecided(player)) element["bulb"] = false;
        MergeWhenDue(player);
    });
    server.On("activity.over",
              [](DevPlayer& player, const DevValue& event) {  // nobody may have played in the last stage
                  if (event["id"] == mergeId) AsIfRunning(player, mergeId, [&] { MergeWhenDue(player); });
              });
    // Each stage ends at a midnight, and with the choice the time to claim a finished task.
    PushAtMidnight(server, mergeId, "push.bulb", [](DevPlayer& player) -> DevValue {
        MergeWhenDue(player);
        return IsDecided(player) ? DevValue{{std::to_string(mergeId), false}} : DevValue();
    });
}
