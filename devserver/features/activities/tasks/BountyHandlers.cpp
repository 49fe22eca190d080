// The bounties. One that he claims makes room for the next; "al" claims fill the box, and he opens it "mn" times.
#include "config/general/PresentationTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/city/StatusHandlers.h"

namespace {

constexpr int32_t bountyId = 57116, firstBountyBuff = 502819, bountyBuffs = 7;

DevValue& Bounties(DevPlayer& player) { return ActivityState(player, bountyId); }

DevValue BountyBox(const DevValue& bounties) { return bounties.Only({"co", "al", "tc", "mn", "con_rwd"}); }

DevValue BountyPanel(DevPlayer& player) {
    DevValue tasks = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, bountyId))
        tasks.Add(task.Only({"id", "type", "point"})
                      .With({{"cn", task["num"]}, {"tn", task["goal"]}, {"rwd", task["reward"]}}));
    const DevValue& bounties = Bounties(player);
    return BountyBox(bounties).With({{"gn", bounties["gn"]}, {"task", tasks}});
}

// The next of the pool, which is of another kind than those that he has or trades. The pool has twice as many as he
// sees.
DevValue DrawBounty(DevPlayer& player, const DevValue& former) {
    const DevValue& pool = player.Kingdom()["bounty"]["pool"];
    DevValue& drawn = Bounties(player)["drawn"];
    DevValue task;
    for (int32_t tried = 0; tried < pool.Size(); ++tried) {
        task = pool.At(drawn.Int() % pool.Size());
        drawn += 1;
        if (!former.Find("type", task["type"])) break;
    }
    return DevTasks::FromNow(player, bountyId, task.With({{"id", drawn.Text()}}));
}

DevValue ClaimBounty(DevPlayer& player, const SFSObject& body) {
    DevValue& bounties = Bounties(player);
    const DevValue task = bounties["tasks"].Get("id", body.GetUtfString("id"));
    DevValue reply = {{"rwd", DevTasks::Claim(player, bountyId, task["id"])}};
    const DevValue newTask = DrawBounty(player, bounties["tasks"]);
    bounties["tasks"].RemoveWhere("id", task["id"]);
    bounties["tasks"].Add(newTask);
    bounties["points"] += task["point"].Long();
    if (bounties["co"].Int() < bounties["al"].Int()) bounties["co"] += 1;

    reply["task"] = BountyPanel(player)["task"].Get("id", newTask["id"]);
    // Every other time a bonus comes with it.
    if (const int32_t drawn = bounties["drawn"].Int(); drawn % 2 == 1)
        reply["status"] =
            DevValue::List({BeginStatus(player, *StatusConfig::GetDataById(firstBountyBuff + drawn % bountyBuffs))});
    return reply;
}

DevValue RefreshBounties(DevPlayer& player, const SFSObject& body) {
    DevValue& bounties = Bounties(player);
    if (body.GetInt("ug") != bounties["gn"].Int()) throw DevError("bounty_price_changed");
    player.Take({{EnumRewardType::R_GOLD, bounties["gn"].Long()}});
    bounties["gn"] = player.Kingdom()["bounty"]["refreshGold"];
    const DevValue former = bounties["tasks"];
    for (DevValue& task : bounties["tasks"]) task = DrawBounty(player, former);
    return BountyPanel(player).With({{"gold", player.Gold()}});
}

bool IsBountyBoxFull(const DevValue& bounties) {
    return bounties["co"].Int() >= bounties["al"].Int() && bounties["tc"].Int() < bounties["mn"].Int();
}

DevValue OpenBountyBox(DevPlayer& player, const SFSObject&) {
    DevValue& bounties = Bounties(player);
    if (!IsBountyBoxFull(bounties)) throw DevError("bounty_box_not_ready");
    bounties["co"] = 0;
    bounties["tc"] += 1;
    return BountyBox(bounties).With({{"rwd", player.Give(FromRecords(bounties["con_rwd"]))}});
}

// At the end complete bounties are paid by mail, so they count as claimed, for the ranking, too.
DevRewards LeftBountyBox(DevPlayer& player) {
    DevValue& bounties = Bounties(player);
    for (const DevValue& task : DevTasks::Of(player, bountyId)) {
        if (task["state"] != DevTasks::Complete) continue;
        bounties["points"] += task["point"].Long();
        bounties["co"] += 1;
    }
    return IsBountyBoxFull(bounties) ? FromRecords(bounties["con_rwd"]) : DevRewards();
}

// Neighbours don't play: their scores are invented from their strength.
int64_t BountyPoints(DevPlayer& player) { return ScoreIn(player, bountyId, "points", 3000, /*step=*/100); }

}  // namespace

void AddBountyHandlers(DevServer& server) {
    server.Handle("consume.act.info.get", [](DevPlayer& player, const SFSObject&) { return BountyPanel(player); });
    server.Handle("consume.act.task.reward.get", ClaimBounty);
    server.Handle("consume.act.task.refresh", RefreshBounties);
    server.Handle("consume.act.collect.reward.get", OpenBountyBox);
    MailWhatIsLeft(server, bountyId, LeftBountyBox);  // before the ranks are paid
    server.Handle("consume.act.self.rank", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"p", BountyPoints(player)},
                {"member", RankingOf(player, BountyPoints)},
                {"rankReward", player.Kingdom()["bounty"]["rankReward"]}};
    });
    DevRankings::PayRanks(server, bountyId, [](DevPlayer& player) {
        return DevRankings::WithRangeRewards(RankingOf(player, BountyPoints), player.Kingdom()["bounty"]["rankReward"]);
    });

    OnActivityLogin(
        server, bountyId,
        [](DevPlayer&, DevValue& element, DevValue& bounties) {
            element["refresh_bulb"] = bounties["gn"].Int() < 1;
            // It may be lit already, for a task.
            if (element["refresh_bulb"].Bool() || IsBountyBoxFull(bounties)) element["bulb"] = true;
        },
        /*alsoBefore=*/true);
    DevTasks::PushWhenDone(server, bountyId, "push.consume.task.complete");
}
