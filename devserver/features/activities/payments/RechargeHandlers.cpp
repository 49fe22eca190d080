// Events that count the days on which he recharges. Any pack is a recharge; daily counts are reset at midnight.
#include "activities/framework/ActivityTypes.h"
#include "config/combat/HeroTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IapTypes.h"

namespace {
namespace Recharges {

// Follows a delivered pack through the recharge events and puts the sale's packs and badges in
// place. The Count functions hear the pack and update the state of their event, the Tell functions
// answer the client from that state, and the Claim functions test it again before they pay.
// Rewards nobody fetched are gathered for the mail: the Left functions merely list them, while the
// Collect functions also mark them as claimed, so their result has to be given to the player. Most
// records of a day come from Today, but the event with the "fold" needs ConstantToday, which
// settles missed days before it starts a new record.
constexpr int32_t saleId = 57142, firstId = 57078, christmasFirstId = 57102, pointsId = 57146;
constexpr int32_t continueId = 59175, dailyId = 57161, constantId = 59168;

// The order matters as well as the numbers: FirstTierBefore compares with <, so a tier has to go
// up from Waiting through Complete to Claimed.
enum RewardState { Waiting = 0, Complete = 1, Claimed = 2 };

// Gives the price behind a product id, the least a pack must cost to count. The tiers of first
// recharges don't need it, as they hold their price in "d".
double DollarsOf(const DevValue& product) {
    return DevValue(ConfigIAPList::GetDollarByProductId(product.Text())).Double();
}

// His record of this day, which is kept until midnight.
DevValue& Today(DevPlayer& player, int32_t event) { return DevTasks::Today(player, ActivityState(player, event)); }

// ---- on several days, for each price ----

RewardState StateOfDays(const DevValue& task, int32_t days) {
    if (task["claimed"].Bool()) return Claimed;
    // With a total of 4, the tasks for days 1 and 3 are Complete and one for day 5 is Waiting. A
    // task stays Complete however many days follow, until it is claimed.
    return days >= task["day"].Int() ? Complete : Waiting;
}

DevValue TellDays(DevPlayer& player, const SFSObject&) {
    DevValue tiers = ActivityState(player, continueId)["tiers"];
    const DevValue& today = Today(player, continueId);
    for (DevValue& tier : tiers) {
        // Comes from the record of the day, so it falls back to 0 at midnight while "total_day"
        // stays.
        tier["is_pay"] = today[tier["execution"].Text()].Int();
        const int32_t days = tier["total_day"].Int();
        // "is_doing" is cleared on all tasks first, so that at most one per tier carries it after
        // the search below.
        for (DevValue& task : tier["task_info"]) task.Merge({{"status", StateOfDays(task, days)}, {"is_doing", 0}});
        const auto next =
            std::ranges::find_if(tier["task_info"], [days](const DevValue& task) { return task["day"].Int() > days; });
        if (next != tier["task_info"].end()) (*next)["is_doing"] = 1;
    }
    return {{"failed_info", tiers}};
}

DevRewards LeftDays(DevPlayer& player) {
    DevRewards unclaimed;
    // The empty request is enough, as TellDays reads nothing from it.
    const DevValue days = TellDays(player, {});
    for (const DevValue& tier : days["failed_info"])
        Append(unclaimed, RewardsOf(tier["task_info"], "reward",
                                    [](const DevValue& task) { return task["status"].Int() == Complete; }));
    return unclaimed;
}

DevValue ClaimDays(DevPlayer& player, const SFSObject& body) {
    // The request calls it "field_id", the tiers "failed_id". Both lookups bind references,
    // because the claim is written into the kept state.
    DevValue& tier = ActivityState(player, continueId)["tiers"].Get("failed_id", body.EnsureGetInt("field_id"));
    DevValue& task = tier["task_info"].Get("day", body.EnsureGetInt("day"));
    // Tested on the stored days and not on a status from the client. A claim that comes too early
    // gets the same error as a repeated one.
    if (task["claimed"].Bool() || tier["total_day"].Int() < task["day"].Int()) throw DevError(claimedAlready);
    task["claimed"] = true;
    return {{"reward", player.Give(FromRecords(task["reward"]))}};
}

DevValue CountDays(DevPlayer& player, const DevValue& pack) {
    DevValue& today = Today(player, continueId);
    for (DevValue& tier : ActivityState(player, continueId)["tiers"]) {
        const std::string product = tier["execution"].Text();
        // Each tier decides for itself: after a pack of 4.99 dollars, one of 19.99 on the same day
        // is skipped by the tier at 4.99 but still counts for the tier at 19.99.
        if (today[product].Int() != 0 || pack["dollar"].Double() < DollarsOf(product)) continue;
        today[product] = 1;
        tier["total_day"] += 1;
        // Compares for equality, not >=, so a total that lies between two goals sends no message.
        if (std::ranges::any_of(tier["task_info"],
                                [&](const DevValue& task) { return task["day"] == tier["total_day"]; }))
            player.Push("push.can", DevValue::Object());
    }
    return {};
}

// ---- the reward of a day, and the one for a number of days ----

DevValue TellDaily(DevPlayer& player, const SFSObject&) {
    // "t_receive" is kept with the event, but "d_receive" has to come from the record of the day.
    // "et" is the midnight at which that record ends.
    return ActivityState(player, dailyId)
        .Only({"hero_icon", "product_id", "a_num", "r_num", "t_receive", "d_rwd", "t_rwd"})
        .With({{"d_receive", Today(player, dailyId)["state"].Int()}, {"et", player.NextMidnight()}});
}

// `state` is a reference to the entry that holds the claim, in the record of the day or in the
// event's state, and `rewards` is the key of the matching reward. Both claims thus share one check
// and one answer.
DevValue ClaimRecharge(DevPlayer& player, DevValue& state, const char* rewards) {
    if (state.Int() != Complete) throw DevError(claimedAlready);
    state = Claimed;
    const DevValue rewardRecords = player.Give(FromRecords(ActivityState(player, dailyId)[rewards]));
    return TellDaily(player, {}).With({{"rwd", rewardRecords}});
}

DevValue ClaimDaily(DevPlayer& player, const SFSObject&) {
    // The entry disappears with the day's record, so this reward can't be claimed after midnight.
    return ClaimRecharge(player, Today(player, dailyId)["state"], "d_rwd");
}

DevValue ClaimTotal(DevPlayer& player, const SFSObject&) {
    // This entry lies in the event's state and outlasts the day.
    return ClaimRecharge(player, ActivityState(player, dailyId)["t_receive"], "t_rwd");
}

DevValue CountDaily(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, dailyId);
    DevValue& today = Today(player, dailyId)["state"];
    // Once the day is Complete or Claimed, further packs change nothing. A pack that is too cheap
    // leaves the day open for a later one.
    if (today.Int() != Waiting || pack["dollar"].Double() < DollarsOf(state["product_id"])) return {};
    today = Complete;
    // The guard also protects a claimed total: with "a_num" 3, the third day sets "t_receive"
    // once, and a fourth can't set it back to Complete. The reward of that fourth day is still
    // earned, as `today` was set before.
    if (state["r_num"].Int() < state["a_num"].Int()) {  // further days would be shown as 4 of 3
        state["r_num"] += 1;
        if (state["r_num"] == state["a_num"]) state["t_receive"] = Complete;
    }
    player.Push("christmas.daily.charge.bulb.push", {{"bulb", true}});
    return {};
}

// ---- day after day: the final reward is multiplied by "fold" ----

bool IsFinalPhase(DevPlayer& player) { return RunningActivity(player, constantId)["finalFrom"].Long() <= player.Now(); }

// Each day without a recharge has taken one from the fold, until the final phase. Not DevTasks::Today: any deed begins
// that anew, and the day before would be forgotten uncounted.
DevValue& ConstantToday(DevPlayer& player) {
    // Both are references into the kept state, so callers can write "recharge" and "chest"
    // straight into the record they get.
    DevValue& state = ActivityState(player, constantId);
    DevValue& today = state["rechargeDay"];
    const int64_t until = today["until"].Long(), now = player.Now();
    // Within the recorded day nothing is settled, so repeated calls can't lower the fold twice.
    if (until > now) return today;
    const int64_t finalFrom = RunningActivity(player, constantId)["finalFrom"].Long();
    // Without an earlier record there is nothing to settle. A day that began in the final phase
    // costs nothing either.
    if (until > 0 && until - DayMs < finalFrom) {
        const int64_t counted = std::min(now, finalFrom);
        // Whole days since the recorded one ended had no call at all, so they are empty; the
        // current day is not over and is left out by the division. If the record ended 2.5 days
        // ago, that makes 2, plus 1 if the recorded day had no recharge: a fold of 5 falls to 2,
        // or to 3 with a recharge. Days after `finalFrom` are cut off by `counted`.
        const int64_t empty = std::max<int64_t>(0, (counted - until) / DayMs) + (today["recharge"].Bool() ? 0 : 1);
        state["fold"] = std::max<int64_t>(0, state["fold"].Long() - empty);
    }
    // Replaces the whole record, which also clears "recharge" and "chest". An unclaimed chest is
    // lost here.
    today = {{"until", player.NextMidnight()}};
    return today;
}

DevValue TellConstant(DevPlayer& player, const SFSObject&) {
    // Must come before the fold is read, as it may lower it.
    const DevValue today = ConstantToday(player);
    const DevValue& state = ActivityState(player, constantId);
    const int32_t fold = state["fold"].Int();
    const int64_t finalFrom = RunningActivity(player, constantId)["finalFrom"].Long(), midnight = player.NextMidnight();
    // "after_reduce" and "after_increase" are previews: a fold of 0 gives 0 and 1. "r_time" is the
    // next change he waits for, which is midnight, or the start of the final phase if that comes
    // sooner.
    return {{"cur_times", fold},
            {"after_reduce", std::max(0, fold - 1)},
            {"after_increase", fold + 1},
            {"chest_reward", state["chest_reward"]},
            {"final_reward", state["final_reward"]},
            {"award_chest", today["chest"].Bool()},
            {"award_final", state["final"].Bool()},
            {"recharge", today["recharge"].Bool()},
            {"f_r_a", IsFinalPhase(player)},
            {"rewardStartTime", finalFrom},
            {"r_time", IsFinalPhase(player) ? midnight : std::min(midnight, finalFrom)}};
}

DevValue ClaimChest(DevPlayer& player, const SFSObject&) {
    DevValue& today = ConstantToday(player);
    // The chest needs a recharge on the same day, can be had once a day, and is closed in the
    // final phase.
    if (IsFinalPhase(player) || !today["recharge"].Bool() || today["chest"].Bool()) throw DevError(claimedAlready);
    today["chest"] = true;
    const DevValue rewards = player.Give(FromRecords(ActivityState(player, constantId)["chest_reward"]));
    return TellConstant(player, {}).With({{"ra", rewards}});
}

// Empty unless it waits for him.
DevRewards CollectFinalReward(DevPlayer& player) {
    // Called just to settle missed days. Without it, a player who stayed away would get his reward
    // multiplied by a fold that is too high.
    ConstantToday(player);
    DevValue& state = ActivityState(player, constantId);
    if (!IsFinalPhase(player) || state["final"].Bool() || state["fold"].Int() < 1) return {};
    // Marked here and not by the callers, so the claim and the mail can't both pay. Whoever calls
    // this has to hand over the result.
    state["final"] = true;
    // With a fold of 3 he gets three times the reward.
    return Multiplied(FromRecords(state["final_reward"]), state["fold"].Long());
}

DevValue ClaimFinal(DevPlayer& player, const SFSObject&) {
    const DevRewards rewards = CollectFinalReward(player);
    // Nothing has been marked when the fold is 0 or the final phase has not begun, so a refused
    // claim changes no reward.
    if (rewards.empty()) throw DevError(claimedAlready);
    const DevValue rewardRecords = player.Give(rewards);
    return TellConstant(player, {}).With({{"ra", rewardRecords}});
}

DevValue CountConstant(DevPlayer& player, const DevValue&) {
    // Missed days have to be taken off before today's is added, because the fold stops at 0: from
    // 1, two empty days and a recharge give 0 and then 1, while the other order would give 2 and
    // then 0.
    DevValue& today = ConstantToday(player);
    // The first pack of a day raises the fold, whatever it costs; later ones do nothing. In the
    // final phase the fold is fixed.
    if (IsFinalPhase(player) || today["recharge"].Bool()) return {};
    today["recharge"] = true;
    ActivityState(player, constantId)["fold"] += 1;
    player.Push("push.continuous.recharge.activate", DevValue::Object());
    return {};
}

// ---- first recharges: a pack completes the first open tier, if it costs enough ----

DevValue* FirstTierBefore(DevPlayer& player, int32_t event, RewardState state) {
    // The order of the list decides. With Complete this finds the first tier that still waits for
    // a pack, with Claimed the first whose reward he has not taken; null means there is none.
    for (DevValue& tier : ActivityState(player, event)["tiers"])
        if (tier["rs"].Int() < state) return &tier;
    return nullptr;
}

DevValue TellTiers(DevPlayer& player, int32_t event) { return {{"ia", ActivityState(player, event)["tiers"]}}; }

// The best of his heroes of this kind who can have one more.
DevValue* HeroForStar(DevPlayer& player, int32_t kind) {
    DevValue* best = nullptr;
    for (DevValue& hero : player["herolist"]) {
        const int32_t star = hero["star"].Int();
        // The kind is compared first, so the table is asked only about a hero he has. One with all
        // his stars is passed over, even if he is the best.
        if (hero["specId"] != kind || star >= HeroConfig::GetDataById(kind)->Max_Star) continue;
        // Of heroes with equal stars the first in the list is kept. The pointer leads into his own
        // list, so the caller raises the hero himself.
        if (!best || star > (*best)["star"].Int()) best = &hero;
    }
    return best;
}

// What a collected tier brings: the rewards are still to be given by the caller, but the star has
// already been added.
struct TierGift {
    DevRewards Rewards;
    DevValue RaisedHero;  // none: no hero got a star
};

// If he no longer has the first tier's hero, he gets him again, with that star.
TierGift CollectTier(DevPlayer& player, DevValue& tier) {
    constexpr int32_t heroWithStars = 207805001;  // kind 2078 with 5 stars, at level 1; the first tier's has 4
    tier["rs"] = Claimed;
    TierGift gift{FromRecords(tier["ra"]), {}};
    if (!tier["bringsStar"].Bool()) return gift;
    if (DevValue* hero = HeroForStar(player, tier["sid"].Int())) {
        (*hero)["star"] += 1;
        // Taken after the star was added, so the client gets the new number.
        gift.RaisedHero = *hero;
    } else {
        gift.Rewards.emplace_back(EnumRewardType::R_HEROBOX, 1, heroWithStars);
    }
    return gift;
}

// Changes tiers and possibly a hero, so it must not be used just to see whether something waits.
DevRewards CollectUnclaimedTiers(DevPlayer& player, int32_t event) {
    DevRewards unclaimed;
    for (DevValue& tier : ActivityState(player, event)["tiers"])
        if (tier["rs"].Int() == Complete)  // he sees the star after his next login
            Append(unclaimed, CollectTier(player, tier).Rewards);
    return unclaimed;
}

DevValue ClaimTier(DevPlayer& player, int32_t event, int32_t id) {
    DevValue& tier = ActivityState(player, event)["tiers"].Get("id", id);
    // CollectTier doesn't look at the state itself, so this test is what stops a second claim.
    if (tier["rs"].Int() != Complete) throw DevError(claimedAlready);
    const TierGift gift = CollectTier(player, tier);
    const DevValue rewards = player.Give(gift.Rewards);
    // Told after the claim, so the tiers already show it. "hi" is empty if no hero was raised.
    return TellTiers(player, event).With({{"ra", rewards}, {"hi", gift.RaisedHero}});
}

// `waits` is the key that says in the delivery's message that a reward waits.
DevValue CountFirst(DevPlayer& player, int32_t event, const DevValue& pack, const std::string& waits) {
    DevValue* tier = FirstTierBefore(player, event, Complete);
    // Only the first waiting tier is looked at, so a pack completes one tier at most. With tiers
    // at 0.99 and 4.99 dollars, a pack of 9.99 completes the first; the second needs another pack.
    if (!tier || pack["dollar"].Double() < (*tier)["d"].Double()) return {};
    (*tier)["rs"] = Complete;
    // With a month card "rs" says whether that is still cheaper; the client asks for the rest.
    if (EnumIapType{pack["type"].Int()} == EnumIapType::MonthCard && waits == "rs") return {};
    return {{waits, true}};
}

void AddFirstRecharge(DevServer& server, int32_t event, const std::string& command, const std::string& waits) {
    server.Handle(command + ".info", [event](DevPlayer& player, const SFSObject&) { return TellTiers(player, event); });
    server.Handle(command + ".reward", [event](DevPlayer& player, const SFSObject& body) {
        return ClaimTier(player, event, body.EnsureGetInt("id"));
    });
    // `waits` is captured by value, as the handler outlives this call and the string that was
    // passed to it.
    server.OnPack(event, {.Hear = [event, waits](DevPlayer& player, const DevValue& pack) {
                      return CountFirst(player, event, pack, waits);
                  }});
    MailWhatIsLeft(server, event, [event](DevPlayer& player) { return CollectUnclaimedTiers(player, event); });
    // For players who have claimed all, the event has ended. The run's own end is kept, as the next login would begin
    // an ended event anew.
    OnActivityLogin(server, event, [event](DevPlayer& player, DevValue& element, DevValue&) {
        DevValue& doneUntil = player.Kept["rechargedUntil"][std::to_string(event)];
        const DevValue* tier = FirstTierBefore(player, event, Claimed);
        // Has to read the end before the next line overwrites it, or the kept time would already
        // be past and the event would come back.
        if (!tier) doneUntil = element["endTime"];
        if (doneUntil.Long() > player.Now()) element["endTime"] = player.Now() - 1000;
        // Packs complete the tiers in order, so if any reward waits, the first unclaimed tier has
        // one.
        element["bulb"] = tier && (*tier)["rs"].Int() == Complete;
    });
}

// ---- points, and a ranking by them ----

// Neighbours get no event data, so their points record the run in which they were earned.
DevValue RunOfPoints(DevServer& server) {
    // Asks for the server's own player, since his event data tell which run is on. Its start time
    // serves as the mark of the run.
    const DevValue* element = FindActivity(server.Player(), pointsId);
    return element ? (*element)["startTime"] : DevValue();
}

int64_t RechargePoints(DevPlayer& player) {
    if (player.GameUid == DevServer::OwnUid) return ActivityRecord(player, pointsId)["cp"].Long();
    const DevValue& earned = std::as_const(player.Kept)["recharged"];
    // Points from another run count as 0, so a neighbour's old record needs no clearing when the
    // event returns.
    return earned["run"] == RunOfPoints(player.Server) ? earned["points"].Long() : 0;
}

DevValue RankPoints(DevPlayer& player) {
    // The same ranking is shown by TellPoints and used by PayRanks.
    return DevRankings::WithRewards(RankingOf(player, RechargePoints), ActivityRecord(player, pointsId)["rankRewards"]);
}

DevValue TellPoints(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, pointsId);
    // "cp" is for the tiers, "p" for his row in the ranking: here they are the same.
    return {{"cp", state["cp"]},
            {"p", RechargePoints(player)},
            {"ta", state["ta"]},
            {"rank", {{"totalRankReward", RankPoints(player)}}}};
}

DevValue ClaimPoints(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, pointsId);
    // "tp" is both the points a tier needs and the key by which the client names it.
    DevValue& tier = state["ta"].Get("tp", body.EnsureGetInt("tp"));
    if (tier["rewarded"].Bool() || state["cp"].Int() < tier["tp"].Int()) throw DevError(claimedAlready);
    tier["rewarded"] = true;
    return {{"ra", player.Give(FromRecords(tier["ra"]))}, {"ta", state["ta"]}};
}

DevRewards LeftPoints(DevPlayer& player) {
    const DevValue& state = ActivityState(player, pointsId);
    // The exact opposite of the refusal in ClaimPoints, so a tier listed here can also be claimed.
    return RewardsOf(state["ta"], "ra", [&](const DevValue& tier) {
        return !tier["rewarded"].Bool() && tier["tp"].Int() <= state["cp"].Int();
    });
}

void EarnPoints(DevPlayer& player, double dollars) {
    constexpr double pointsOfADollar = 100;
    // Rounded, as a product such as 19.99 * 100 can lie just below 1999, and cutting it off would
    // lose a point.
    const int64_t points = std::lround(dollars * pointsOfADollar);
    if (player.GameUid == DevServer::OwnUid)
        ActivityState(player, pointsId)["cp"] += points;
    else
        player.Kept["recharged"] = {{"run", RunOfPoints(player.Server)}, {"points", RechargePoints(player) + points}};
}

DevValue CountPoints(DevPlayer& player, const DevValue& pack) {
    EarnPoints(player, pack["dollar"].Double());
    // The neighbours' deeds come back through the "recharge.points" handler in AddPoints, where
    // each earns 499 points.
    DevNeighbours::Act(player, pointsId, "recharge.points", {.count = 4});
    if (!LeftPoints(player).empty()) player.Push("push.bulb", {{std::to_string(pointsId), true}});
    return {};
}

void AddDays(DevServer& server) {
    server.Handle("total.pay.info", TellDays);
    server.Handle("total.pay.draw.reward", ClaimDays);
    MailWhatIsLeft(server, continueId, LeftDays);
    server.OnPack(continueId, {.Hear = CountDays});
    OnActivityLogin(server, continueId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = !LeftDays(player).empty();
    });
}

void AddDaily(DevServer& server) {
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

void AddConstant(DevServer& server) {
    server.Handle("continuous.recharge.panel", TellConstant);
    server.Handle("continuous.recharge.getchest", ClaimChest);
    server.Handle("continuous.recharge.getfinal", ClaimFinal);
    MailWhatIsLeft(server, constantId, CollectFinalReward);
    server.OnPack(constantId, {.Hear = CountConstant});
    OnActivityLogin(server, constantId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // Settles missed days before the fold is read for the badge.
        const DevValue& today = ConstantToday(player);
        element["bulb"] = IsFinalPhase(player) ? state["fold"].Int() > 0 && !state["final"].Bool()
                                               : today["recharge"].Bool() && !today["chest"].Bool();
    });
    PushAtMidnight(server, constantId, "push.continuous.recharge.activate",  // the final phase may begin
                   [](DevPlayer&) { return DevValue::Object(); });
}

void AddPoints(DevServer& server) {
    server.Handle("get.christmas.accumulate.recharge", TellPoints);
    server.Handle("get.christmas.accumulate.recharge.reward", ClaimPoints);
    MailWhatIsLeft(server, pointsId, LeftPoints);
    OnActivityLogin(server, pointsId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = !LeftPoints(player).empty();
    });
    server.OnPack(pointsId, {.Hear = CountPoints});
    server.On("recharge.points", [](DevPlayer& player, const DevValue& data) {
        // The points go to the player named in "by", not to the one the handler is called for.
        EarnPoints(player.Server.Player(data["by"].Text()), /*dollars=*/4.99);
    });
    DevRankings::PayRanks(server, pointsId, RankPoints);
}

// The sale's badges are on events of these types, on packs and on gold.
void ShowSaleBadges(DevPlayer& player, const DevValue&) {
    using enum EnumActivityEventType;
    const std::vector<DevValue> types{kEventTypeDailyGift, kEventTypeDailySpecial, kEventTypeMysteryStore};
    // The badges are removed only if this sale set them, so those of another event stay.
    if (IsActivityRunning(player, saleId))
        player.ExtData["black_friday"] = {
            {"act", DevValue::List(types, SFSType::IntArray)}, {"gift", 1}, {"gold", 1}, {"event", saleId}};
    else if (player.ExtData["black_friday"]["event"].Int() == saleId)
        player.ExtData.Remove("black_friday");
}

void AddSale(DevServer& server) {
    OnActivityLogin(server, saleId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { ShowPacksInShop(player, saleId, element); });
    // Listens to the general login, because the badges also have to go when the sale is not
    // running.
    server.On("login", ShowSaleBadges);
}

}  // namespace Recharges
}  // namespace

void AddRechargeHandlers(DevServer& server) {
    using namespace Recharges;
    AddDays(server);
    AddDaily(server);
    AddConstant(server);
    AddFirstRecharge(server, firstId, "first.charge", "rs");
    AddFirstRecharge(server, christmasFirstId, "christmas.first.charge", "bulb");
    AddPoints(server);
    AddSale(server);
}
