// The bounties. Nothing here watches what a task asks for: the oldest open one is finished a while after each claim or
// refresh.

#include "config/general/PresentationTables.h"
#include "devserver/features/progression/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

// The buffs have consecutive ids, 502819 to 502825.
constexpr int32_t bountyId = 57116, firstBountyBuff = 502819, bountyBuffs = 7;
constexpr double secondsOfABounty = 120;

// Commands reach the bounties through here, so they are refused while the event doesn't run. The
// login and timer handlers read "bounty" directly, because they must not throw for that.
DevValue& Bounties(DevPlayer& player) {
    RunningActivity(player, bountyId);
    return player.Kept["bounty"];
}

bool IsBountyFinished(const DevValue& task) { return task["cn"].Long() >= task["tn"].Long(); }
DevValue BountyBox(const DevValue& bounties) { return bounties.Only({"co", "al", "tc", "mn", "con_rwd"}); }
DevValue BountyPanel(const DevValue& bounties) { return BountyBox(bounties).With(bounties.Only({"gn", "task"})); }

// Goes through the kingdom's pool in order and begins again at its end: with a pool of 10 and 23
// drawn, it gives the task at index 3 with the id "24". The count isn't reset here, so a task
// drawn twice gets a new id each time. The pool must not be empty.
DevValue DrawBounty(DevPlayer& player) {
    DevValue &pool = player.Kingdom()["bounty"]["pool"], &drawn = player.Kept["bounty"]["drawn"];
    const DevValue task = pool.At(drawn.Int() % pool.Size());
    drawn += 1;
    return task.With({{"id", drawn.Text()}, {"cn", 0}});
}

// The table's effect is a pair such as "12;5", key and value. A part that isn't a number becomes
// 0, but a missing one throws.
DevValue GrantBountyBuff(DevPlayer& player, int32_t status) {
    const auto row = StatusConfig::GetDataById(status);
    const std::vector<std::string_view> effect = Split(row->Effect, ';');
    const DevValue state = {{"stateId", status},
                            {"effNum", ParseNumber<int32_t>(effect.at(0)).value_or(0)},
                            {"effVal", ParseNumber<int32_t>(effect.at(1)).value_or(0)}};
    const std::string key = std::to_string(status);
    // The table has seconds, the clock milliseconds. A buff granted again runs its full time from
    // now; what was left isn't added.
    player["effectState"][key] = player.Now() + row->Time * 1000;
    // Replaces the entry of the same buff, so that it isn't listed twice.
    player["status"].Ensure("stateId", status) = state;
    return {{"effectState", player["effectState"].Only({key})}, {"status", DevValue::List({state})}};
}

DevValue ClaimBounty(DevPlayer& player, const SFSObject& body) {
    DevValue& bounties = Bounties(player);
    // A copy, because the element is removed below while its points and rewards are still needed.
    const DevValue task = bounties["task"].Get("id", body.GetUtfString("id"));
    if (!IsBountyFinished(task)) throw DevError("bounty_not_finished");
    bounties["task"].Remove("id", task["id"]);
    bounties["points"] += task["point"].Long();
    // Stops at "al", so claims beyond a full box don't count towards the next one.
    if (bounties["co"].Int() < bounties["al"].Int()) bounties["co"] += 1;
    player.Later(secondsOfABounty, "bounty.finished");

    // The new task goes to the end of the list. This keeps the oldest first, which
    // "bounty.finished" relies on.
    DevValue reply = {{"rwd", player.Give(FromRecords(task["rwd"]))},
                      {"task", bounties["task"].Add(DrawBounty(player))}};
    // Read after DrawBounty has raised it. Every second draw brings a buff: at 9 drawn, 9 % 7 = 2
    // gives 502821, and at 10 there is none.
    if (const int32_t drawn = bounties["drawn"].Int(); drawn % 2 == 1)
        reply["status"] = DevValue::List({GrantBountyBuff(player, firstBountyBuff + drawn % bountyBuffs)});
    return reply;
}

DevValue RefreshBounties(DevPlayer& player, const SFSObject& body) {
    DevValue& bounties = Bounties(player);
    // The client sends the price that it showed, and he is never charged another one.
    if (body.GetInt("ug") != bounties["gn"].Int()) throw DevError("bounty_price_changed");
    player.Take({{EnumRewardType::R_GOLD, bounties["gn"].Long()}});
    bounties["gn"] = player.Kingdom()["bounty"]["refreshGold"];
    // Replaces every task, also those finished but not claimed.
    for (DevValue& task : bounties["task"]) task = DrawBounty(player);
    player.Later(secondsOfABounty, "bounty.finished");
    return BountyPanel(bounties).With({{"gold", player.Gold()}});
}

// Needs a full count in "co" and fewer than "mn" boxes opened. Opening one empties the count,
// while "tc" goes on growing.
DevValue OpenBountyBox(DevPlayer& player, const SFSObject&) {
    DevValue& bounties = Bounties(player);
    if (bounties["co"].Int() < bounties["al"].Int() || bounties["tc"].Int() >= bounties["mn"].Int())
        throw DevError("bounty_box_not_ready");
    bounties["co"] = 0;
    bounties["tc"] += 1;
    return BountyBox(bounties).With({{"rwd", player.Give(FromRecords(bounties["con_rwd"]))}});
}

// The neighbours don't play: the stronger one is, the more he has hunted.
int64_t BountyPoints(DevPlayer& player) {
    // His own points come from his claims. A neighbour's follow from power: 1,000,000 gives 200 +
    // 300 = 500, so even a weak one has a place in the ranking.
    if (player.GameUid == DevServer::OwnUid) return player.Kept["bounty"]["points"].Long();
    return static_cast<int64_t>(player["user"]["power"].Double()) / 5000 + 300;
}

}  // namespace

void AddBountyHandlers(DevServer& server) {
    server.Handle("consume.act.info.get",
                  [](DevPlayer& player, const SFSObject&) { return BountyPanel(Bounties(player)); });
    server.Handle("consume.act.task.reward.get", ClaimBounty);
    server.Handle("consume.act.task.refresh", RefreshBounties);
    server.Handle("consume.act.collect.reward.get", OpenBountyBox);
    server.Handle("consume.act.self.rank", [](DevPlayer& player, const SFSObject&) -> DevValue {
        // Told apart from the list, because RankingOf leaves him out while he has no points.
        return {{"p", BountyPoints(player)},
                {"member", RankingOf(player, BountyPoints)},
                {"rankReward", player.Kingdom()["bounty"]["rankReward"]}};
    });

    // Sets both marks on the event's element: one for a finished task that waits to be claimed,
    // one for a refresh that costs nothing.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        DevValue* activity = player["activity"].Find("id", bountyId);
        if (!activity) return;
        const DevValue& bounties = player.Kept["bounty"];
        (*activity)["bulb"] = std::ranges::any_of(bounties["task"], IsBountyFinished);
        (*activity)["refresh_bulb"] = bounties["gn"].Int() < 1;
    });
    server.On("bounty.finished", [](DevPlayer& player, const DevValue&) {
        DevValue& tasks = player.Kept["bounty"]["task"];
        // The first open one is the oldest, as new tasks are added at the end. If all are
        // finished, the timer passes without a push.
        const auto open = std::ranges::find_if_not(tasks, IsBountyFinished);
        if (open == tasks.end()) return;
        (*open)["cn"] = (*open)["tn"];
        player.Push("push.consume.task.complete", DevValue::Object());
    });
}
