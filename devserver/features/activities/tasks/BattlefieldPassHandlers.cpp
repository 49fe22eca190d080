// The battlefield pass. The kingdom keeps what is the same for all: the rewards, and what a level needs and costs.
//
// A level takes "lv_s" score or "s_p" toy points, and "c_lv_r" lists the rewards of all levels. Tasks and their groups
// ("g_id") bring "s" score; "gn" items complete a task at once.

#include "devserver/features/activities/tasks/BattlefieldPassHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t passId = 57136;

const DevValue& PassRules(DevPlayer& player) { return player.Kingdom()["battlefieldPass"]; }
int32_t PassTop(DevPlayer& player) { return PassRules(player)["c_lv_r"].Size(); }

// "c_..." are everybody's levels, "h_..." those for buyers of the pass ("p_f").
DevValue PassState(DevPlayer& player) {
    return ActivityState(player, passId)
        .Only({"level", "score", "c_rwd_lv", "h_rwd_lv", "p_f"})
        .With(PassRules(player).Only({"lv_s"}));
}

void RaisePass(DevPlayer& player, int32_t levels) {
    DevValue& pass = ActivityState(player, passId);
    pass["level"] = std::min(pass["level"].Int() + levels, PassTop(player));
    if (pass["level"].Int() == PassTop(player)) pass["score"] = 0;
}

// ---- rewards ----

// The rewards on a track for the levels that he has reached since he claimed there: one entry for each level.
DevValue UnclaimedLevels(DevPlayer& player, const char* claimedKey, const char* track) {
    const DevValue &pass = ActivityRecord(player, passId), &rewards = PassRules(player)[track];
    DevValue unclaimed = DevValue::List();
    for (int32_t level = pass[claimedKey].Int(); level < std::min(pass["level"].Int(), rewards.Size()); ++level)
        unclaimed.Add(rewards.At(level));
    return unclaimed;
}

DevRewards CollectPassLevels(DevPlayer& player) {
    DevValue& pass = ActivityState(player, passId);
    DevRewards rewards;
    const auto claim = [&](const char* claimedKey, const char* track) {
        for (const DevValue& each : UnclaimedLevels(player, claimedKey, track)) Append(rewards, FromRecords(each));
        pass[claimedKey] = pass["level"];
    };
    claim("c_rwd_lv", "c_lv_r");
    if (pass["p_f"].Bool()) claim("h_rwd_lv", "h_lv_r");
    return rewards;
}

DevValue ClaimPassLevels(DevPlayer& player, const SFSObject&) {
    const DevRewards rewards = CollectPassLevels(player);
    if (rewards.empty()) throw DevError(claimedAlready);
    return PassState(player).With({{"rwd", player.Give(rewards)}});
}

// A level without a reward doesn't count: some bring nothing.
bool HasPassReward(DevPlayer& player) {
    const DevValue& pass = ActivityRecord(player, passId);
    const auto isLeft = [&](const char* claimedKey, const char* track) {
        return std::ranges::any_of(UnclaimedLevels(player, claimedKey, track),
                                   [](const DevValue& rewards) { return rewards.Size() > 0; });
    };
    return isLeft("c_rwd_lv", "c_lv_r") || (pass["p_f"].Bool() && isLeft("h_rwd_lv", "h_lv_r"));
}

DevValue BuyPassLevels(DevPlayer& player, const SFSObject& body) {
    const int32_t price = PassRules(player)["s_p"].Int(), paid = body.GetInt("p"), levels = paid / price;
    if (levels < 1 || paid % price != 0 || ActivityState(player, passId)["level"].Int() + levels > PassTop(player))
        throw DevError("server_no_such_thing");
    player.Take({{EnumRewardType::R_PrerechargePoints, paid}});
    RaisePass(player, levels);
    return PassState(player).With({{"points", player.Count(EnumRewardType::R_PrerechargePoints)}});
}

DevValue OfferPass(DevPlayer& player, const DevValue&) {
    if (ActivityState(player, passId)["p_f"].Bool()) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverPass(DevPlayer& player, const DevValue& pack) {
    ActivityState(player, passId)["p_f"] = 1;
    RaisePass(player, pack["levels"].Int());
    // Paid after the event's end.
    if (pack["late"].Bool()) MailWhatIsLeft(player, passId, CollectPassLevels(player));
    player.Push("battlefield.pass.task.bulb", DevValue::Object());
    return {};
}

// ---- tasks. A group opens on its day, and has a score of its own ----

bool IsLockedGroup(DevPlayer& player, const DevValue& group) { return DayOfRun(player, passId) < group["day"].Long(); }

DevValue PassTasks(DevPlayer& player) {
    DevValue reply = {{"item", PassRules(player)["item"]}, {"c_t", DevValue::List()}, {"w_t", DevValue::List()}};
    const DevValue tasks = DevTasks::Of(player, passId);
    for (const DevValue& group : ActivityState(player, passId)["groups"]) {
        DevValue& groupRecord = reply[group["list"].Text()].Add(group.Only({"g_id", "name", "s"}));
        groupRecord.Merge(
            {{"r", group["taken"].Int()}, {"lo", IsLockedGroup(player, group)}, {"ts", DevValue::List()}});
        for (const DevValue& task : tasks)
            if (task["group"] == group["g_id"])
                groupRecord["ts"].Add(task.Only({"id", "na", "type", "s", "gn"})
                                          .With({{"cur_n", task["num"]},
                                                 {"n", task["goal"]},
                                                 {"sa", int32_t{task["state"] == DevTasks::Taken}}}));
    }
    return reply;
}

bool IsPassFull(DevPlayer& player) { return ActivityState(player, passId)["level"].Int() >= PassTop(player); }

// True when all tasks of the group are collected, but its own score isn't.
bool IsPassGroupDone(const DevValue& group, const DevValue& tasks) {
    return !group["taken"].Bool() && std::ranges::all_of(tasks, [&](const DevValue& task) {
        return task["group"] != group["g_id"] || task["state"] == DevTasks::Taken;
    });
}

bool IsPassTaskOpen(DevPlayer& player, const DevValue& task) {
    return !IsLockedGroup(player, ActivityState(player, passId)["groups"].Get("g_id", task["group"]));
}

// At the highest level nobody needs to be told of it.
bool HasPassScore(DevPlayer& player) {
    if (IsPassFull(player)) return false;
    const DevValue tasks = DevTasks::Of(player, passId);
    const DevValue& groups = ActivityRecord(player, passId)["groups"];
    return std::ranges::any_of(groups, [&](const DevValue& group) { return IsPassGroupDone(group, tasks); }) ||
           std::ranges::any_of(tasks, [&](const DevValue& task) {
               return task["state"] == DevTasks::Complete && IsPassTaskOpen(player, task);
           });
}

int64_t CollectPassGroup(DevPlayer& player, const std::string& id) {
    DevValue& group = ActivityState(player, passId)["groups"].Get("g_id", id);
    if (!IsPassGroupDone(group, DevTasks::Of(player, passId))) throw DevError("quest_not_complete");
    group["taken"] = 1;
    return group["s"].Long();
}

int64_t CollectPassTask(DevPlayer& player, const std::string& id) {
    DevValue& pass = ActivityState(player, passId);
    const DevValue& task = pass["tasks"].Get("id", id);
    if (!IsPassTaskOpen(player, task)) throw DevError("quest_not_complete");
    DevTasks::Claim(player, passId, id);
    return task["s"].Long();
}

DevValue CollectPassScore(DevPlayer& player, const SFSObject& body) {
    const int64_t score = body.ContainsKey("id") ? CollectPassTask(player, body.GetUtfString("id"))
                                                 : CollectPassGroup(player, body.GetUtfString("g_id"));
    return AddPassScore(player, score).With(PassTasks(player));
}

// At the end scores that he hasn't collected still raise the pass.
DevRewards CollectUnclaimedPassLevels(DevPlayer& player) {
    for (const DevValue& task : DevTasks::Of(player, passId))
        if (task["state"] == DevTasks::Complete && IsPassTaskOpen(player, task))
            AddPassScore(player, CollectPassTask(player, task["id"].Text()));
    const DevValue groups = ActivityState(player, passId)["groups"], tasks = DevTasks::Of(player, passId);
    for (const DevValue& group : groups)
        if (IsPassGroupDone(group, tasks)) AddPassScore(player, CollectPassGroup(player, group["g_id"].Text()));
    return CollectPassLevels(player);
}

DevValue FinishPassTask(DevPlayer& player, const SFSObject& body) {
    CheckPassTakesScore(player);
    DevValue& task = ActivityState(player, passId)["tasks"].Get("id", body.GetUtfString("id"));
    const int32_t item = PassRules(player)["item"].Int();
    const DevValue tasks = DevTasks::Of(player, passId);
    if (!IsPassTaskOpen(player, task) || (*tasks.Find("id", task["id"]))["state"] != DevTasks::Running)
        throw DevError("quest_not_complete");  // it was reached while he looked at it
    player.Take({DevReward::Goods(item, task["gn"].Long())});
    task["from"] -= task["goal"].Long();  // as if he had done it all
    return {{"item_id", std::to_string(item)}, {"item_count", player.Item(item)["count"]}};
}

// His last action counts for these tasks. A task's completion is reported once.
void TellPassProgress(DevPlayer& player, const DevValue& deed) {
    if (!IsActivityRunning(player, passId)) return;
    DevValue progress = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, passId)) {
        const bool hasProgress = task["of"] == deed["kind"] && task["state"] != DevTasks::Taken;
        if (!hasProgress || !IsPassTaskOpen(player, task)) continue;
        DevValue& isTold = ActivityState(player, passId)["told"][task["id"].Text()];
        if (!isTold.Bool()) progress.Add({{"na", task["na"]}, {"cur_n", task["num"]}, {"n", task["goal"]}});
        isTold = task["state"] == DevTasks::Complete;
    }
    if (progress.Size() == 0) return;
    DevValue message{{"t_n", progress}};
    if (HasPassScore(player)) message["bulb"] = true;  // otherwise the dot stays as it is: a level's reward may wait
    player.Push("battlefield.pass.task.num", message);
}

}  // namespace

void CheckPassTakesScore(DevPlayer& player) {
    if (IsPassFull(player)) throw DevError("item_use_error");
}

DevValue AddPassScore(DevPlayer& player, int64_t score) {
    DevValue& pass = ActivityState(player, passId);
    const int64_t needed = PassRules(player)["lv_s"].Long(), sum = pass["score"].Long() + score;
    pass["score"] = sum % needed;
    RaisePass(player, static_cast<int32_t>(sum / needed));
    return PassState(player);
}

void AddBattlefieldPassHandlers(DevServer& server) {
    server.Handle("battlefield.pass.panel.info.get",
                  [](DevPlayer& player, const SFSObject&) { return PassRules(player).With(PassState(player)); });
    server.Handle("battlefield.pass.level.rwd.get", ClaimPassLevels);
    MailWhatIsLeft(server, passId, CollectUnclaimedPassLevels);
    server.Handle("battlefield.pass.buy.level", BuyPassLevels);
    server.Handle("battlefield.pass.task.info.get",
                  [](DevPlayer& player, const SFSObject&) { return PassTasks(player); });
    server.Handle("battlefield.pass.task.score.get", CollectPassScore);
    server.Handle("battlefield.pass.task.complete.immediately", FinishPassTask);
    server.OnPack(passId, {.Offer = OfferPass, .Deliver = DeliverPass});
    server.On("counted", TellPassProgress);
    server.On("task.complete", [](DevPlayer& player, const DevValue& task) {
        if (task["activity"] == passId && !IsPassFull(player) &&
            IsPassTaskOpen(player, ActivityState(player, passId)["tasks"].Get("id", task["id"])))
            player.Push("battlefield.pass.task.bulb", DevValue::Object());
    });
    // Tasks of a group that opens today may be complete already.
    PushAtMidnight(server, passId, "battlefield.pass.task.bulb",
                   [](DevPlayer& player) { return HasPassScore(player) ? DevValue::Object() : DevValue(); });
    OnActivityLogin(
        server, passId,
        [](DevPlayer& player, DevValue& element, DevValue&) {
            element["bulb"] = HasPassReward(player);  // the first level has one from the beginning
            element["task_bulb"] = IsActivityRunning(player, passId) && HasPassScore(player);
        },
        /*alsoBefore=*/true);
}
