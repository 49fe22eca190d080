// Events that count the days on which he recharges: any pack that costs enough counts once a day.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {
namespace RechargeDays {

// Turns a delivered pack into progress for two events. CountDays and CountDaily hear the pack,
// mark the record of the day so that nothing counts twice, and advance a counter in the event's
// lasting state. The Tell functions build the client's answer from both, and the Claim functions
// check the stored progress again before they pay. The record of the day starts anew at midnight
// while the counters go on, so the days need not follow one another.
constexpr int32_t continueId = 59175, dailyId = 57161;

// CountDaily compares the state of a new day with Waiting before anything has been written there,
// so Waiting has to stay 0.
enum RewardState { Waiting, Complete, Claimed };

double DollarsOf(const DevValue& product) {
    return DevValue(ConfigIAPList::GetDollarByProductId(product.Text())).Double();
}

// His record of this day, which is kept until midnight.
DevValue& Today(DevPlayer& player, int32_t event) { return DevTasks::Today(player, ActivityState(player, event)); }

// ---- on several days, for each price: that of the pack in a tier's "execution" ----

RewardState StateOfDays(const DevValue& task, int32_t days) {
    // A claimed task still has enough days, so this must be asked first. Otherwise it would be
    // Complete again, and LeftDays would list it a second time.
    if (task["claimed"].Bool()) return Claimed;
    return days >= task["day"].Int() ? Complete : Waiting;
}

DevValue TellDays(DevPlayer& player, const SFSObject&) {
    DevValue tiers = ActivityState(player, continueId)["tiers"];
    const DevValue& today = Today(player, continueId);
    for (DevValue& tier : tiers) {
        tier["is_pay"] = today[tier["execution"].Text()].Int();
        const int32_t days = tier["total_day"].Int();
        for (DevValue& task : tier["task_info"]) task.Merge({{"status", StateOfDays(task, days)}, {"is_doing", 0}});
        // This is the nearest goal only if the tasks are in ascending order of "day". With tasks
        // for days 1, 3 and 7 and a total of 3 it is the one for day 7; with a total of 7 there is
        // none, and all keep 0.
        const auto next =
            std::ranges::find_if(tier["task_info"], [days](const DevValue& task) { return task["day"].Int() > days; });
        if (next != tier["task_info"].end()) (*next)["is_doing"] = 1;
    }
    return {{"failed_info", tiers}};
}

// Goes by the statuses from TellDays, so that what is left agrees with what the client is shown.
// It marks nothing as claimed, which lets the login use it for the badge too.
DevRewards LeftDays(DevPlayer& player) {
    DevRewards unclaimed;
    const DevValue days = TellDays(player, {});
    for (const DevValue& tier : days["failed_info"])
        Append(unclaimed, RewardsOf(tier["task_info"], "reward",
                                    [](const DevValue& task) { return task["status"].Int() == Complete; }));
    return unclaimed;
}

DevValue ClaimDays(DevPlayer& player, const SFSObject& body) {
    DevValue& tier = ActivityState(player, continueId)["tiers"].Get("failed_id", body.EnsureGetInt("field_id"));
    DevValue& task = tier["task_info"].Get("day", body.EnsureGetInt("day"));
    if (task["claimed"].Bool() || tier["total_day"].Int() < task["day"].Int()) throw DevError(claimedAlready);
    task["claimed"] = true;
    return {{"reward", player.Give(FromRecords(task["reward"]))}};
}

DevValue CountDays(DevPlayer& player, const DevValue& pack) {
    DevValue& today = Today(player, continueId);
    for (DevValue& tier : ActivityState(player, continueId)["tiers"]) {
        const std::string product = tier["execution"].Text();
        // One pack can count for several tiers: at 9.99 dollars it counts for those at 4.99 and
        // 9.99, but not for one at 19.99. The mark is kept by product, so two tiers with the same
        // "execution" would share it and just the first would count.
        if (today[product].Int() != 0 || pack["dollar"].Double() < DollarsOf(product)) continue;
        today[product] = 1;
        tier["total_day"] += 1;
        // The client is told only when the new total opens a reward: with tasks for days 1 and 3,
        // the second day is silent.
        if (std::ranges::any_of(tier["task_info"],
                                [&](const DevValue& task) { return task["day"] == tier["total_day"]; }))
            player.Push("push.can", DevValue::Object());
    }
    return {};
}

// ---- the reward of a day, and the one for a number of days ----

// "r_num" of the "a_num" days have had a recharge. "d_..." is about the reward of a day, "t_..." about that of all.
DevValue TellDaily(DevPlayer& player, const SFSObject&) {
    return ActivityState(player, dailyId)
        .Only({"hero_icon", "product_id", "a_num", "r_num", "t_receive", "d_rwd", "t_rwd"})
        .With({{"d_receive", Today(player, dailyId)["state"].Int()}, {"et", player.NextMidnight()}});
}

DevValue ClaimRecharge(DevPlayer& player, DevValue& state, const char* rewards) {
    if (state.Int() != Complete) throw DevError(claimedAlready);
    // Set before TellDaily is called below, so that its answer already shows the reward as
    // claimed.
    state = Claimed;
    const DevValue rewardRecords = player.Give(FromRecords(ActivityState(player, dailyId)[rewards]));
    return TellDaily(player, {}).With({{"rwd", rewardRecords}});
}

DevValue ClaimDaily(DevPlayer& player, const SFSObject&) {
    return ClaimRecharge(player, Today(player, dailyId)["state"], "d_rwd");
}

DevValue ClaimTotal(DevPlayer& player, const SFSObject&) {
    return ClaimRecharge(player, ActivityState(player, dailyId)["t_receive"], "t_rwd");
}

DevValue CountDaily(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, dailyId);
    DevValue& today = Today(player, dailyId)["state"];
    // Claimed has to stop here as well as Complete, or a pack bought after the claim would open
    // the day's reward again.
    if (today.Int() != Waiting || pack["dollar"].Double() < DollarsOf(state["product_id"])) return {};
    today = Complete;
    if (state["r_num"].Int() < state["a_num"].Int()) {  // further days would be shown as 4 of 3
        state["r_num"] += 1;
        if (state["r_num"] == state["a_num"]) state["t_receive"] = Complete;
    }
    player.Push("christmas.daily.charge.bulb.push", {{"bulb", true}});
    return {};
}

}  // namespace RechargeDays
}  // namespace

void AddRechargeDayHandlers(DevServer& server) {
    using namespace RechargeDays;
    server.Handle("total.pay.info", TellDays);
    server.Handle("total.pay.draw.reward", ClaimDays);
    MailWhatIsLeft(server, continueId, LeftDays);
    server.OnPack(continueId, {.Hear = CountDays});
    OnActivityLogin(server, continueId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = !LeftDays(player).empty();
    });

    server.Handle("christmas.daily.charge.info", TellDaily);
    server.Handle("christmas.daily.charge.receive", ClaimDaily);
    server.Handle("christmas.total.charge.receive", ClaimTotal);
    server.OnPack(dailyId, {.Hear = CountDaily});
    OnActivityLogin(server, dailyId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["bulb"] = Today(player, dailyId)["state"].Int() == Complete || state["t_receive"].Int() == Complete;
    });
    PushAtMidnight(server, dailyId, "christmas.daily.charge.bulb.push", [](DevPlayer& player) -> DevValue {
        return {{"bulb", ActivityState(player, dailyId)["t_receive"].Int() == Complete}};  // a day's reward is gone
    });
}
