// The secret track, for everybody and for players who have come back. Five of its tasks are open, and each that he
// claims makes room for the next. All levels that he has reached are paid at once.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {
namespace Secrets {

// Runs both tracks with the same functions, each with its state under its own activity id. Task
// ids move from "waiting" to "open" and leave when they are claimed. Claimed tasks and gold bring
// points, points give the level, and CollectLevels pays for levels up to that one. Two counters,
// "first" and "second", remember how far each row of rewards is paid, the second only for owners
// of the pack. OpenTasks has to run before the two lists are read, since it deals the tasks and
// fills free places.
constexpr int32_t openTasks = 5;

// Info, Reward, Score and Refresh are commands from the client, Push is sent to it. The pointers
// lead to literals, so the copies that handlers keep stay valid.
struct Track {
    int32_t Id;
    const char *Info, *Reward, *Score, *Refresh, *Push;
};
constexpr Track tracks[] = {
    {57122, "gentle.secret.panel.info.get", "get.rwd.gentle.secret", "pay.point.gentle.secret",
     "refresh.task.gentle.secret", "push.gentle.secret.task.reward"},
    {57208, "back.flow.gentle.secret.panel", "back.flow.get.rwd.gentle.secret", "back.flow.pay.point.gentle.secret",
     "back.flow.refresh.task.gentle.secret", "push.back.flow.gentle.secret.task.reward"},
};

// The constant view picks reading access, so a look at the rules can't change the kingdom's data.
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["secretTrack"]; }

int32_t MaxLevel(DevPlayer& player) { return Rules(player)["levels"].Size(); }

int32_t LevelOf(DevPlayer& player, const DevValue& state) {
    // Level 1 needs no points. If a level takes 100, then 250 points give 1 + 2 = 3, and more
    // points than the last level needs don't lead past it.
    return std::min(1 + state["points"].Int() / Rules(player)["points"].Int(), MaxLevel(player));
}

bool IsAtEnd(DevPlayer& player, const DevValue& state) { return LevelOf(player, state) == MaxLevel(player); }

// ---- tasks ----

// The tasks that he sees. The others are queued in "waiting".
DevValue& OpenTasks(DevPlayer& player, int32_t id) {
    DevValue& state = ActivityState(player, id);
    // A flag is needed because both lists are empty again once all tasks are claimed. Without it
    // they would be dealt a second time.
    if (!state["isDealt"].Bool()) {
        state["isDealt"] = true;
        state["waiting"] = DevValue::List();
        state["open"] = DevValue::List();
        for (const DevValue& task : state["tasks"]) state["waiting"].Add(task["id"]);
    }
    // Fills up to five places in the order of the queue. With fewer tasks left, fewer are open.
    while (state["open"].Size() < openTasks && state["waiting"].Size() > 0)
        state["open"].Add(state["waiting"].TakeFirst());
    return state["open"];
}

DevValue TellTask(DevPlayer& player, int32_t id, const DevValue& taskId) {
    const DevValue tasks = DevTasks::Of(player, id);
    // The id has to be one of this track's tasks, as the result of Find is used unchecked. Ids
    // from a client are first compared with the open ones, in ClaimTask.
    const DevValue task = *tasks.Find("id", taskId);
    return {{"id", task["id"].Text()}, {"type", task["type"]}, {"na", task["desc"]},        {"para2", ""},
            {"cur_n", task["num"]},    {"n", task["goal"]},    {"sa", task["state"].Int()}, {"p", task["points"]},
            {"rwd", task["reward"]}};
}

DevValue TellTasks(DevPlayer& player, int32_t id) {
    DevValue tasks = DevValue::List();
    for (const DevValue& taskId : OpenTasks(player, id)) tasks.Add(TellTask(player, id, taskId));
    return tasks;
}

// ---- changes of tasks: he swaps those that aren't done for others that wait ----

int32_t MostChanges(DevPlayer& player, const DevValue& state) {
    // Both limits are for all changes so far, so the pack adds only the difference: after 2 of 3
    // changes, a limit of 5 leaves 3.
    return Rules(player)[state["unlocked"].Bool() ? "refreshesOfThePack" : "refreshes"].Int();
}

int32_t ChangesLeft(DevPlayer& player, int32_t id) {
    OpenTasks(player, id);  // first opens those that wait, if there is room
    const DevValue& state = ActivityState(player, id);
    if (state["waiting"].Size() == 0) return 0;  // he would pay for the same tasks
    return std::max(MostChanges(player, state) - state["refreshes"].Int(), 0);
}

// The first change is free, the later ones have a fixed price. It depends on the changes counted
// so far, so ask before counting the new one.
int32_t GoldForAChange(DevPlayer& player, const DevValue& state) {
    return state["refreshes"].Int() == 0 ? 0 : Rules(player)["refreshGold"].Int();
}

// ---- the whole track ----

DevValue TellProgress(DevPlayer& player, int32_t id) {
    const DevValue &state = ActivityState(player, id), &rules = Rules(player);
    const int32_t points = rules["points"].Int(), tasks = state["tasks"].Size();
    return {{"is_unlock", state["unlocked"].Int()},
            {"mlv", MaxLevel(player)},
            {"lv", LevelOf(player, state)},
            {"p", IsAtEnd(player, state) ? points : state["points"].Int() % points},
            {"lv_p", points},
            {"re_a", MostChanges(player, state)},
            {"re_n", ChangesLeft(player, id)},
            {"re_h", rules["refreshesOfThePack"]},
            {"re_g", GoldForAChange(player, state)},
            {"po_go", rules["pointGold"]},
            {"p_t", 0},  // points cost gold, not vouchers
            {"h_c", state["done"].Int()},
            {"m_n", tasks},
            {"is_m", state["done"].Int() >= tasks},
            {"e_id", state["pack"]},
            {"point", player.Count(EnumRewardType::R_PrerechargePoints)},
            {"gold", player.Gold()}};
}

// "g" has the rewards for everybody, "h" the second ones for buyers of the pack.
DevValue TellLevels(DevPlayer& player, int32_t id) {
    const DevValue& state = ActivityState(player, id);
    const int32_t reached = LevelOf(player, state);
    enum LevelState : int32_t { Ahead, Claimable, Claimed };
    const auto stateOf = [&](int32_t level, const char* claimed) {
        // The counters hold the last level paid, which is enough because levels are paid in order.
        // With 2 paid and 4 reached, levels 1 and 2 are claimed, 3 and 4 claimable, and 5 is
        // ahead.
        if (level <= state[claimed].Int()) return Claimed;
        return level <= reached ? Claimable : Ahead;
    };
    DevValue levels = DevValue::List();
    for (const DevValue& rule : Rules(player)["levels"]) {
        const int32_t level = levels.Size() + 1;
        // Without the pack the second rewards stay ahead, also for levels that he has reached.
        // With it they become claimable at once.
        const LevelState second = state["unlocked"].Bool() ? stateOf(level, "second") : Ahead;
        levels.Add({{"g", {{"sta", stateOf(level, "first")}, {"r", rule["g"]}}},
                    {"h", {{"lv", level}, {"sta", second}, {"r", rule["h"]}}}});
    }
    return levels;
}

DevValue TellTrack(DevPlayer& player, int32_t id) {
    // Only the last levels' rewards are shown, as examples for all.
    constexpr int32_t examples = 5;
    const DevValue& levels = Rules(player)["levels"];
    DevValue offer = DevValue::List();
    // Of 30 levels these are 26 to 30, at positions 25 to 29. The lower bound is for tracks with
    // fewer than five.
    for (int32_t level = std::max(levels.Size() - examples, 0); level < levels.Size(); ++level)
        offer.Add(levels.At(level)["h"]);
    return TellProgress(player, id)
        .With({{"rwd", TellLevels(player, id)}, {"t", TellTasks(player, id)}, {"e_rwd", offer}});
}

// ---- actions ----

// Marks the rewards of all levels that he has reached as claimed, and returns them.
DevRewards CollectLevels(DevPlayer& player, int32_t id) {
    DevValue& state = ActivityState(player, id);
    DevValue levels = Rules(player)["levels"], won = DevValue::List();
    const int32_t reached = LevelOf(player, state);
    const auto collect = [&](const char* claimed, const char* track) {
        // The counter is the last level paid and also the position of the next one, as positions
        // start at 0. From 2 with level 4 reached, it pays positions 2 and 3 and stops at 4, so a
        // second call finds nothing.
        for (; state[claimed].Int() < reached; state[claimed] += 1) won.Add(levels.At(state[claimed].Int())[track]);
    };
    collect("first", "g");
    // While there is no pack this counter stands still, so a later purchase still brings the
    // second rewards from level 1 on.
    if (state["unlocked"].Bool()) collect("second", "h");
    return FromRecords(won);
}

// Runs at the event's end: open tasks that are done still bring their points, and so perhaps a level.
DevRewards CollectUnclaimed(DevPlayer& player, int32_t id) {
    DevRewards unclaimed;
    const DevValue openTasks = OpenTasks(player, id);
    for (const DevValue& taskId : openTasks) {
        const DevValue task = TellTask(player, id, taskId);
        if (task["sa"].Int() != DevTasks::Complete) continue;
        // Unlike ClaimTask, this neither counts the task in "done" nor opens another in its place.
        ActivityState(player, id)["points"] += task["p"].Int();
        Append(unclaimed, FromRecords(DevTasks::Take(player, id, taskId)));
    }
    // Has to come after the loop, because it takes the level from the points added there.
    Append(unclaimed, CollectLevels(player, id));
    return unclaimed;
}

DevValue ClaimLevels(DevPlayer& player, int32_t id) {
    const DevRewards rewards = CollectLevels(player, id);
    if (rewards.empty()) throw DevError(claimedAlready);
    // Given before TellProgress runs, so that the gold in the reply includes what he has just won.
    const DevValue rewardRecords = player.Give(rewards);
    return TellProgress(player, id).With({{"rwd", rewardRecords}});
}

DevValue ClaimTask(DevPlayer& player, int32_t id, const DevValue& taskId) {
    DevValue& openIds = OpenTasks(player, id);
    if (!openIds.Contains(taskId)) throw DevError(claimedAlready);
    const int32_t points = TellTask(player, id, taskId)["p"].Int();
    // Comes before the changes below: if the claim is refused with an error, he gets no points and
    // the task stays open.
    const DevValue rewards = DevTasks::Claim(player, id, taskId);
    DevValue& state = ActivityState(player, id);
    state["points"] += points;
    state["done"] += 1;
    // Frees one place, which TellTasks fills from the queue through OpenTasks.
    openIds.RemoveItem(taskId);
    const bool hasNext = state["waiting"].Size() > 0;  // before TellTasks opens it
    const DevValue openTasks = TellTasks(player, id);
    DevValue reply = TellProgress(player, id).With({{"rwd", rewards}});
    // New tasks are added at the end, and only one place was free, so the last one is the new one.
    if (hasNext) reply["ta"] = openTasks.At(openTasks.Size() - 1);  // takes the place of the claimed one
    return reply;
}

DevValue BuyPoints(DevPlayer& player, int32_t id, int32_t gold) {
    const int32_t price = Rules(player)["pointGold"].Int();
    DevValue& state = ActivityState(player, id);
    // "You have reached the limit."
    if (gold < price || gold % price != 0 || IsAtEnd(player, state)) throw DevError("164831");
    // The last level begins after the points of all levels before it. With 30 levels of 100 points
    // that is 2900, so 2750 points leave 150 to buy. At 10 gold a point, an offer of 2000 gold
    // buys 150 and costs 1500.
    const int32_t toTheEnd = Rules(player)["points"].Int() * (MaxLevel(player) - 1) - state["points"].Int();
    const int32_t bought = std::min(gold / price, toTheEnd);  // more would be paid for nothing
    player.Take({{EnumRewardType::R_GOLD, bought * price}});
    // Bought points only raise the level. Its rewards wait until he claims them.
    state["points"] += bought;
    return TellProgress(player, id);
}

// The tasks that aren't done go to the end of the queue.
DevValue ChangeTasks(DevPlayer& player, int32_t id) {
    DevValue& state = ActivityState(player, id);
    // This also fills free places, so the tasks sorted below are the ones he would see.
    if (ChangesLeft(player, id) == 0) throw DevError("server_no_task_changes");
    if (const int32_t gold = GoldForAChange(player, state)) player.Take({{EnumRewardType::R_GOLD, gold}});
    DevValue kept = DevValue::List(), sentBack = DevValue::List();
    for (const DevValue& taskId : OpenTasks(player, id)) {
        const bool isDone = TellTask(player, id, taskId)["sa"].Int() != DevTasks::Running;
        // Finished tasks stay open, so a change doesn't take away a reward that he can claim.
        DevValue& group = isDone ? kept : sentBack;
        group.Add(taskId);
    }
    state["refreshes"] += 1;
    // The stored list is replaced only now, as the loop above runs over it.
    state["open"] = kept;
    // They queue behind those that wait, so other tasks come first. If 3 go back and only 1 waits,
    // that one is opened and 2 of the 3 return at once.
    for (const DevValue& taskId : sentBack) state["waiting"].Add(taskId);
    return TellProgress(player, id).With({{"t", TellTasks(player, id)}});
}

// ---- the pack ----

DevValue OfferPack(DevPlayer& player, int32_t id) {
    // The pack is a single switch for this track, so a second purchase would bring nothing.
    if (ActivityState(player, id)["unlocked"].Bool()) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverPack(DevPlayer& player, int32_t id, const DevValue& pack) {
    // Set before CollectLevels, which otherwise would leave out the second rewards.
    ActivityState(player, id)["unlocked"] = 1;
    const bool isOver = pack["late"].Bool();  // he has paid after the event's end
    // He can't claim any more, so the levels are mailed at once. Levels paid at the end aren't
    // paid again, since their counter has moved on.
    if (isOver) MailWhatIsLeft(player, id, CollectLevels(player, id));
    return {};
}

// ---- commands and news ----

DevValue Claim(DevPlayer& player, int32_t id, const SFSObject& body) {
    constexpr int32_t ofATask = 2;
    // Any other value of "fg" claims the levels, all at once.
    if (body.GetInt("fg") == ofATask) return ClaimTask(player, id, body.GetUtfString("task_id"));
    return ClaimLevels(player, id);
}

bool HasReward(DevPlayer& player, int32_t id, const DevValue& state) {
    const int32_t level = LevelOf(player, state);
    // True from the start: without points he is at level 1, and nothing is paid yet.
    if (state["first"].Int() < level) return true;
    if (state["unlocked"].Bool() && state["second"].Int() < level) return true;
    const auto isComplete = [](const DevValue& task) { return task["sa"].Int() == DevTasks::Complete; };
    return std::ranges::any_of(TellTasks(player, id), isComplete);
}

// Tells him that there is something to claim.
void PushNews(DevServer& server, const Track& track) {
    server.On("task.complete", [track](DevPlayer& player, const DevValue& task) {
        // A task can be finished while it still waits. That isn't news yet, as ClaimTask takes
        // only open ones.
        if (task["activity"].Int() == track.Id && OpenTasks(player, track.Id).Contains(task["id"]))
            player.Push(track.Push, DevValue::Object());
    });
    server.On("activity.begins", [track](DevPlayer& player, const DevValue& event) {  // with the first level's reward
        if (event["id"].Int() == track.Id) player.Push(track.Push, DevValue::Object());
    });
    OnActivityLogin(server, track.Id, [id = track.Id](DevPlayer& player, DevValue& element, DevValue& state) {
        // Set either way, so it replaces an earlier value. A finished task that still waits
        // doesn't light it.
        element["bulb"] = HasReward(player, id, state);
    });
}

void Add(DevServer& server, const Track& track) {
    // The handlers run long after this call, so they keep the id by value.
    const int32_t id = track.Id;
    server.Handle(track.Info, [id](DevPlayer& player, const SFSObject&) { return TellTrack(player, id); });
    server.Handle(track.Reward, [id](DevPlayer& player, const SFSObject& body) { return Claim(player, id, body); });
    MailWhatIsLeft(server, id, [id](DevPlayer& player) { return CollectUnclaimed(player, id); });
    server.Handle(track.Score, [id](DevPlayer& player, const SFSObject& body) {
        return BuyPoints(player, id, body.GetInt("go_n"));
    });
    server.Handle(track.Refresh, [id](DevPlayer& player, const SFSObject&) { return ChangeTasks(player, id); });
    server.OnPack(id,
                  {.Offer = [id](DevPlayer& player, const DevValue&) { return OfferPack(player, id); },
                   .Deliver = [id](DevPlayer& player, const DevValue& pack) { return DeliverPack(player, id, pack); }});
    PushNews(server, track);
}

}  // namespace Secrets
}  // namespace

void AddGentleSecretHandlers(DevServer& server) {
    // Another track would need only its own entry in the table.
    for (const Secrets::Track& track : Secrets::tracks) Secrets::Add(server, track);
}
