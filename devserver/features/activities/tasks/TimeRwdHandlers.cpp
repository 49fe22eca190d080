// The reward for being online: milestones of a day, or one cargo after the other if the switch "online2_reward" is off.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/EventRewards.h"

namespace {

constexpr int32_t timeRwdId = 58020;

DevValue& OnlineRules(DevPlayer& player) { return player.Kingdom()["onlineTime"]; }

// Milestones that he had reached that day but not claimed.
DevRewards LeftMilestones(DevPlayer& player, const DevValue& day) {
    const int64_t online = day["before"].Long() + day["last"].Long() - day["since"].Long();
    return RewardsOf(OnlineRules(player)["milestones"], "reward", [&](const DevValue& milestone) {
        return online >= milestone["target"].Long() * MinuteMs && !day["claimed"].Has(milestone["id"].Text());
    });
}

// His time online is counted from his login to his last request, and begins anew at midnight. What he has left until
// then comes by mail.
DevValue& OnlineToday(DevPlayer& player) {
    DevValue& state = ActivityState(player, timeRwdId);
    const DevValue lastDay = state["today"];
    DevValue& today = DevTasks::Today(player, state);
    if (today.Has("since")) return today;
    today.Merge({{"since", player.Now()}, {"last", player.Now()}, {"before", int64_t{0}}});
    if (const DevRewards left = LeftMilestones(player, lastDay); !left.empty())
        MailRewards(player, ActivityName(timeRwdId), "online_left_mail", AsRecords(left));
    return today;
}

int64_t OnlineMs(DevPlayer& player) {
    const DevValue& today = OnlineToday(player);
    return today["before"].Long() + player.Now() - today["since"].Long();
}

// When the first milestone is reached that he hasn't claimed. After the last one it is the first of tomorrow.
int64_t NextMilestone(DevPlayer& player) {
    const DevValue& claimed = OnlineToday(player)["claimed"];
    DevValue& milestones = OnlineRules(player)["milestones"];
    for (const DevValue& milestone : milestones)
        if (!claimed.Has(milestone["id"].Text()))
            return player.Now() + milestone["target"].Long() * MinuteMs - OnlineMs(player);
    return player.NextMidnight() + milestones.At(0)["target"].Long() * MinuteMs;
}

int32_t StateOfMilestone(DevPlayer& player, const DevValue& milestone) {
    enum { Claimable = 0, Running = 1, Claimed = 3 };
    if (OnlineToday(player)["claimed"].Has(milestone["id"].Text())) return Claimed;
    return OnlineMs(player) >= milestone["target"].Long() * MinuteMs ? Claimable : Running;
}

DevValue OnlinePanel(DevPlayer& player) {
    DevValue details = DevValue::List();
    for (const DevValue& milestone : OnlineRules(player)["milestones"])
        details.Add(milestone.With({{"reward_status", StateOfMilestone(player, milestone)}}));
    return {{"rewardTime", NextMilestone(player)},
            {"progress", static_cast<int32_t>(OnlineMs(player) / 1000)},
            {"details", details}};
}

DevValue ClaimMilestone(DevPlayer& player, const SFSObject& body) {
    const DevValue& milestone = OnlineRules(player)["milestones"].Get("id", body.GetUtfString("id"));
    DevValue& claimed = OnlineToday(player)["claimed"];
    if (claimed.Has(milestone["id"].Text()) || OnlineMs(player) < milestone["target"].Long() * MinuteMs)
        throw DevError("quest_not_complete");
    claimed[milestone["id"].Text()] = true;
    const DevValue rewards = player.Give(FromRecords(milestone["reward"]));
    return OnlinePanel(player).With({{"ra", rewards}});
}

int64_t NextCargo(DevPlayer& player) {
    return player.NowForCountdown() + OnlineRules(player)["cargo"]["minutes"].Long() * MinuteMs;
}

DevValue TellCargo(DevPlayer& player) {
    const DevValue& rule = OnlineRules(player)["cargo"];
    return {{"rewardInfo", "goods," + rule["item"].Text() + "," + rule["count"].Text()},
            {"rewardTime", ActivityState(player, timeRwdId)["cargoTime"]}};
}

DevValue ClaimCargo(DevPlayer& player, const SFSObject&) {
    const DevValue& rule = OnlineRules(player)["cargo"];
    DevValue& state = ActivityState(player, timeRwdId);
    if (state["cargoTime"].Long() > player.Now()) throw DevError("111094");  // "The next cargo has not arrived yet."
    state["cargoTime"] = NextCargo(player);
    player.Give({DevReward::Goods(rule["item"].Int(), rule["count"].Int())});
    return {{"cargo", TellCargo(player)}, {"reward", {{"goods", DevValue::List({player.Item(rule["item"].Int())})}}}};
}

void CountOnFromLogin(DevPlayer& player, DevValue&, DevValue& state) {
    DevValue& today = OnlineToday(player);
    today["before"] += today["last"].Long() - today["since"].Long();
    today.Merge({{"since", player.Now()}, {"last", player.Now()}});
    if (!state.Has("cargoTime")) state["cargoTime"] = NextCargo(player);
    player["cargo"] = TellCargo(player);
    if (player["item_switch"]["online2_reward"].Bool()) player["cargo"]["rewardTime"] = NextMilestone(player);
}

}  // namespace

void AddTimeRwdHandlers(DevServer& server) {
    server.Handle("online.panel", [](DevPlayer& player, const SFSObject&) { return OnlinePanel(player); });
    server.Handle("online.take.reward", ClaimMilestone);
    server.Handle("cargo.reward", ClaimCargo);
    server.On("all.done", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, timeRwdId)) OnlineToday(player)["last"] = player.Now();
    });
    // Whoever is online then has been told that the new day's time counts from midnight, not from his next request.
    AtEachMidnight(server, std::to_string(timeRwdId), [](DevPlayer& player) {
        if (IsActivityRunning(player, timeRwdId)) OnlineToday(player);
    });
    OnActivityLogin(server, timeRwdId, CountOnFromLogin);
}
