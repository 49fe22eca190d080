// The recharge day after day. Each day with one brings a chest, and adds one to the "fold" by which the final reward is
// multiplied; each day without takes one from it.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace ConstantRecharge {

// Keeps a multiplier, the fold, that grows with days of recharge and shrinks with days without,
// then pays the final reward that many times. No timer does the shrinking: ConstantToday settles
// the days gone by when something next asks for the current day. Whatever reads or changes the
// fold must therefore call it first. Once the final phase begins, chests and recharges no longer
// count, and the final reward can be claimed once or is collected for the mail.
constexpr int32_t constantId = 59168;

bool IsFinalPhase(DevPlayer& player) { return RunningActivity(player, constantId)["finalFrom"].Long() <= player.Now(); }

// Each day without a recharge has taken one from the fold, until the final phase. Not DevTasks::Today: any deed begins
// that anew, and the day before would be forgotten uncounted.
DevValue& ConstantToday(DevPlayer& player) {
    // "until" is the midnight that ends the recorded day. While it lies ahead, the day is returned
    // as it is, so repeated calls don't count a day twice.
    DevValue& state = ActivityState(player, constantId);
    DevValue& today = state["rechargeDay"];
    const int64_t until = today["until"].Long(), now = player.Now();
    if (until > now) return today;
    const int64_t finalFrom = RunningActivity(player, constantId)["finalFrom"].Long();
    // An "until" of zero means that no day has been recorded yet, so nothing is owed. A day that
    // began in the final phase costs nothing either.
    if (until > 0 && until - DayMs < finalFrom) {
        const int64_t counted = std::min(now, finalFrom);
        // Whole days since the recorded one, plus that day itself if it had no recharge. If Monday
        // was recorded without one and he returns on Thursday at noon, that is 2 + 1 = 3, and a
        // fold of 5 drops to 2. Thursday isn't over, so it doesn't count.
        const int64_t empty = std::max<int64_t>(0, (counted - until) / DayMs) + (today["recharge"].Bool() ? 0 : 1);
        state["fold"] = std::max<int64_t>(0, state["fold"].Long() - empty);
    }
    // Replacing the whole record also clears "recharge" and "chest" for the new day.
    today = {{"until", player.NextMidnight()}};
    return today;
}

DevValue TellConstant(DevPlayer& player, const SFSObject&) {
    // This comes before the fold is read, as it may lower it.
    const DevValue today = ConstantToday(player);
    const DevValue& state = ActivityState(player, constantId);
    const int32_t fold = state["fold"].Int();
    const int64_t finalFrom = RunningActivity(player, constantId)["finalFrom"].Long(), midnight = player.NextMidnight();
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
    // A chest that he left unclaimed can't be taken once the final phase has begun.
    if (IsFinalPhase(player) || !today["recharge"].Bool() || today["chest"].Bool()) throw DevError(claimedAlready);
    today["chest"] = true;
    const DevValue rewards = player.Give(FromRecords(ActivityState(player, constantId)["chest_reward"]));
    return TellConstant(player, {}).With({{"ra", rewards}});
}

// Empty unless it waits for him.
DevRewards CollectFinalReward(DevPlayer& player) {
    // Called for its effect on the fold, which is the factor below.
    ConstantToday(player);
    DevValue& state = ActivityState(player, constantId);
    if (!IsFinalPhase(player) || state["final"].Bool() || state["fold"].Int() < 1) return {};
    // Marked before the rewards are handed out, so that the claim and the mail, which both come
    // through here, can't pay twice. A fold of 3 gives three times the final reward.
    state["final"] = true;
    return Multiplied(FromRecords(state["final_reward"]), state["fold"].Long());
}

DevValue ClaimFinal(DevPlayer& player, const SFSObject&) {
    const DevRewards rewards = CollectFinalReward(player);
    if (rewards.empty()) throw DevError(claimedAlready);
    const DevValue rewardRecords = player.Give(rewards);
    return TellConstant(player, {}).With({{"ra", rewardRecords}});
}

DevValue CountConstant(DevPlayer& player, const DevValue&) {
    // Settling comes before the increase: with a fold of 1 and two empty days it falls to 0 and
    // then rises to 1. The other way round he would end with 0.
    DevValue& today = ConstantToday(player);
    // Further recharges on the same day add nothing.
    if (IsFinalPhase(player) || today["recharge"].Bool()) return {};
    today["recharge"] = true;
    ActivityState(player, constantId)["fold"] += 1;
    player.Push("push.continuous.recharge.activate", DevValue::Object());
    return {};
}

}  // namespace ConstantRecharge
}  // namespace

void AddConstantRechargeHandlers(DevServer& server) {
    using namespace ConstantRecharge;
    server.Handle("continuous.recharge.panel", TellConstant);
    server.Handle("continuous.recharge.getchest", ClaimChest);
    server.Handle("continuous.recharge.getfinal", ClaimFinal);
    MailWhatIsLeft(server, constantId, CollectFinalReward);
    server.OnPack(constantId, {.Hear = CountConstant});
    OnActivityLogin(server, constantId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const DevValue& today = ConstantToday(player);
        element["bulb"] = IsFinalPhase(player) ? state["fold"].Int() > 0 && !state["final"].Bool()
                                               : today["recharge"].Bool() && !today["chest"].Bool();
    });
    PushAtMidnight(server, constantId, "push.continuous.recharge.activate",  // the final phase may begin
                   [](DevPlayer&) { return DevValue::Object(); });
}
