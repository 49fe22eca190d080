// The secret track, for everybody and for players who have come back. Five of its tasks are open, and each that he
// claims makes room for the next. All levels that he has reached are paid at once.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {
namespace Secrets {

constexpr int32_t openTasks = 5;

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

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["secretTrack"]; }

int32_t MaxLevel(DevPlayer& player) { return Rules(player)["levels"].Size(); }

int32_t LevelOf(DevPlayer& player, const DevValue& state) {
    return std::min(1 + state["points"].Int() / Rules(player)["points"].Int(), MaxLevel(player));
}

bool IsAtEnd(DevPlayer& player, const DevValue& state) { return LevelOf(player, state) == MaxLevel(player); }

// ---- tasks ----

// The tasks that he sees. The others are queued in "waiting".
DevValue& OpenTasks(DevPlayer& player, int32_t id) {
    DevValue& state = ActivityState(player, id);
    if (!state["isDealt"].Bool()) {
        state["isDealt"] = true;
        state["waiting"] = DevValue::List();
        state["open"] = DevValue::List();
        for (const DevValue& task : state["tasks"]) state["waiting"].Add(task["id"]);
    }
    while (state["open"].Size() < openTasks && state["waiting"].Size() > 0) {
        const DevValue first = state["waiting"].At(0);
        state["open"].Add(first);
        state["waiting"].RemoveIf([&](const DevValue& each) { return each == first; });
    }
    return state["open"];
}

DevValue TellTask(DevPlayer& player, int32_t id, const DevValue& taskId) {
    const DevValue tasks = DevTasks::Of(player, id);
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

// ---- the whole track ----

DevValue TellProgress(DevPlayer& player, int32_t id) {
    const DevValue &state = ActivityState(player, id), &rules = Rules(player);
    const int32_t points = rules["points"].Int(), unlocked = state["unlocked"].Int();
    const int32_t refreshes = rules[unlocked > 0 ? "refreshesOfThePack" : "refreshes"].Int();
    const int32_t tasks = state["tasks"].Size();
    OpenTasks(player, id);
    const bool hasOthers = state["waiting"].Size() > 0;  // or else he would pay for the same tasks
    return {{"is_unlock", unlocked},
            {"mlv", MaxLevel(player)},
            {"lv", LevelOf(player, state)},
            {"p", IsAtEnd(player, state) ? points : state["points"].Int() % points},
            {"lv_p", points},
            {"re_a", refreshes},
            {"re_n", hasOthers ? std::max(refreshes - state["refreshes"].Int(), 0) : 0},
            {"re_h", rules["refreshesOfThePack"]},
            {"re_g", state["refreshes"].Int() == 0 ? 0 : rules["refreshGold"].Int()},
            {"po_go", rules["pointGold"]},
            {"p_t", 0},  // points cost gold, not vouchers
            {"h_c", state["done"].Int()},
            {"m_n", tasks},
            {"is_m", state["done"].Int() >= tasks},
            {"e_id", state["pack"]},
            {"point", player.Count(EnumRewardType::R_PrerechargePoints)},
            {"gold", player.Gold()}};
}

DevValue TellLevels(DevPlayer& player, int32_t id) {
    const DevValue& state = ActivityState(player, id);
    const int32_t reached = LevelOf(player, state);
    const auto stateOf = [&](int32_t level, const char* claimed) {
        return level <= state[claimed].Int() ? 2 : level <= reached ? 1 : 0;
    };
    DevValue levels = DevValue::List();
    for (const DevValue& rule : Rules(player)["levels"]) {
        const int32_t level = levels.Size() + 1;
        const int32_t second = state["unlocked"].Bool() ? stateOf(level, "second") : 0;
        levels.Add({{"g", {{"sta", stateOf(level, "first")}, {"r", rule["g"]}}},
                    {"h", {{"lv", level}, {"sta", second}, {"r", rule["h"]}}}});
    }
    return levels;
}

DevValue TellTrack(DevPlayer& player, int32_t id) {
    // Only the last levels' rewards are shown, as examples for all.
    constexpr int32_t examples = 5;
    const int32_t firstShown = MaxLevel(player) - examples;
    DevValue offer = DevValue::List();
    for (int32_t level = 0; const DevValue& rule : Rules(player)["levels"])
        if (level++ >= firstShown) offer.Add(rule["h"]);
    return TellProgress(player, id)
        .With({{"rwd", TellLevels(player, id)}, {"t", TellTasks(player, id)}, {"e_rwd", offer}});
}

// ---- actions ----

DevRewards TakeLevels(DevPlayer& player, int32_t id) {
    DevValue &state = ActivityState(player, id), levels = Rules(player)["levels"], won = DevValue::List();
    const int32_t reached = LevelOf(player, state);
    const auto pay = [&](const char* claimed, const char* track) {
        for (; state[claimed].Int() < reached; state[claimed] += 1) won.Add(levels.At(state[claimed].Int())[track]);
    };
    pay("first", "g");
    if (state["unlocked"].Bool()) pay("second", "h");
    return FromRecords(won);
}

// For the event's end: open tasks that are done still bring their points, and so perhaps a level.
DevRewards TakeLeft(DevPlayer& player, int32_t id) {
    DevRewards left;
    const DevValue open = OpenTasks(player, id);
    for (const DevValue& taskId : open) {
        const DevValue task = TellTask(player, id, taskId);
        if (task["sa"].Int() != DevTasks::Complete) continue;
        ActivityState(player, id)["points"] += task["p"].Int();
        for (const DevReward& each : FromRecords(DevTasks::Take(player, id, taskId))) left.push_back(each);
    }
    for (const DevReward& each : TakeLevels(player, id)) left.push_back(each);
    return left;
}

DevValue ClaimLevels(DevPlayer& player, int32_t id) {
    const DevRewards won = TakeLevels(player, id);
    if (won.empty()) throw DevError("101278");  // "You have claimed this already. Come back..."
    const DevValue got = player.Give(won);
    return TellProgress(player, id).With({{"rwd", got}});
}

DevValue ClaimTask(DevPlayer& player, int32_t id, const DevValue& taskId) {
    DevValue& open = OpenTasks(player, id);
    if (!open.Contains(taskId)) throw DevError("101278");  // "You have claimed this already. Come back..."
    const int32_t points = TellTask(player, id, taskId)["p"].Int();
    const DevValue got = DevTasks::Claim(player, id, taskId);
    DevValue& state = ActivityState(player, id);
    state["points"] += points;
    state["done"] += 1;
    open.RemoveIf([&](const DevValue& each) { return each == taskId; });
    const bool hasNext = state["waiting"].Size() > 0;  // before TellTasks opens it
    const DevValue told = TellTasks(player, id);
    DevValue reply = TellProgress(player, id).With({{"rwd", got}});
    // "ta" takes the place of the claimed task. When no other is left, his page needs the whole list to remove it.
    if (hasNext)
        reply["ta"] = told.At(told.Size() - 1);
    else
        reply["t"] = told;
    return reply;
}

DevValue BuyPoints(DevPlayer& player, int32_t id, int32_t gold) {
    const int32_t price = Rules(player)["pointGold"].Int();
    DevValue& state = ActivityState(player, id);
    // "You have reached the end of the track."
    if (gold < price || gold % price != 0 || IsAtEnd(player, state)) throw DevError("164831");
    const int32_t toTheEnd = Rules(player)["points"].Int() * (MaxLevel(player) - 1) - state["points"].Int();
    const int32_t bought = std::min(gold / price, toTheEnd);  // more would be paid for nothing
    player.Take({{EnumRewardType::R_GOLD, bought * price}});
    state["points"] += bought;
    return TellProgress(player, id);
}

// The tasks that aren't done go to the end of the queue.
DevValue ChangeTasks(DevPlayer& player, int32_t id) {
    const DevValue progress = TellProgress(player, id);
    if (progress["re_n"].Int() < 1) throw DevError("164807");  // "You have done all tasks."
    if (const int32_t gold = progress["re_g"].Int()) player.Take({{EnumRewardType::R_GOLD, gold}});
    DevValue kept = DevValue::List(), sentBack = DevValue::List();
    for (const DevValue& taskId : OpenTasks(player, id))
        (TellTask(player, id, taskId)["sa"].Int() == DevTasks::Running ? sentBack : kept).Add(taskId);
    DevValue& state = ActivityState(player, id);
    state["refreshes"] += 1;
    state["open"] = kept;
    for (const DevValue& taskId : sentBack) state["waiting"].Add(taskId);
    return TellProgress(player, id).With({{"t", TellTasks(player, id)}});
}

void Add(DevServer& server, const Track& track) {
    const int32_t id = track.Id;
    server.Handle(track.Info, [id](DevPlayer& player, const SFSObject&) { return TellTrack(player, id); });
    server.Handle(track.Reward, [id](DevPlayer& player, const SFSObject& body) {
        constexpr int32_t ofATask = 2;
        return body.GetInt("fg") == ofATask ? ClaimTask(player, id, body.GetUtfString("task_id"))
                                            : ClaimLevels(player, id);
    });
    MailWhatIsLeft(server, id, [id](DevPlayer& player) { return TakeLeft(player, id); });
    server.Handle(track.Score, [id](DevPlayer& player, const SFSObject& body) {
        return BuyPoints(player, id, body.GetInt("go_n"));
    });
    server.Handle(track.Refresh, [id](DevPlayer& player, const SFSObject&) { return ChangeTasks(player, id); });
    server.OnPack(id, {.Offer = [id](DevPlayer& player, const DevValue&) -> DevValue {
                           // "This is sold out for now."
                           if (ActivityState(player, id)["unlocked"].Bool()) throw DevError("E100020");
                           return {};
                       },
                       .Deliver = [id](DevPlayer& player, const DevValue& pack) -> DevValue {
                           ActivityState(player, id)["unlocked"] = 1;
                           // Paid after the event's end.
                           if (pack["late"].Bool()) MailWhatIsLeft(player, id, TakeLevels(player, id));
                           return {};
                       }});
    server.On("task.complete", [track](DevPlayer& player, const DevValue& task) {
        if (task["activity"].Int() == track.Id && OpenTasks(player, track.Id).Contains(task["id"]))
            player.Push(track.Push, DevValue::Object());
    });
    server.On("activity.begins", [track](DevPlayer& player, const DevValue& event) {  // with the first level's reward
        if (event["id"].Int() == track.Id) player.Push(track.Push, DevValue::Object());
    });
    OnActivityLogin(server, id, [id](DevPlayer& player, DevValue& element, DevValue& state) {
        element["bulb"] =
            state["first"].Int() < LevelOf(player, state) ||
            (state["unlocked"].Bool() && state["second"].Int() < LevelOf(player, state)) ||
            std::ranges::any_of(
                TellTasks(player, id), [](const DevValue& task) { return task["sa"].Int() == DevTasks::Complete; });
    });
}

}  // namespace Secrets
}  // namespace

void AddGentleSecretHandlers(DevServer& server) {
    for (const Secrets::Track& track : Secrets::tracks) Secrets::Add(server, track);
}
