// Both sign-ins. The month's board lasts until the month ends, whatever the event's own times are.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/time/DateTime.h"

namespace {

// Keeps two sign-ins that share no state: the month's board in Kept["signIn"], and the paid one in
// its activity's state. Both go by the number of rewards taken, not by the date, so a missed day
// delays a reward instead of skipping it. Each claim moves "next" to midnight, which blocks
// another until then. The month's handlers fetch their record through SignedDays, which starts a
// new one when the month has changed. The paid days stay closed until OpenDeluxeSignIn hears of a
// purchase.
constexpr int32_t monthSignInId = 1003, deluxeSignInId = 57062;

// When this month ends, or one of the next, in milliseconds.
int64_t MonthsEnd(DevPlayer& player, int monthsLater = 0) {
    const DateTime now{player.Now()};
    const int monthsOfTheYear = now.GetMonth() + monthsLater;  // that are over then: perhaps more than 12
    // The end is the first of the following month. In May 5 % 12 + 1 gives June; in December 12 /
    // 12 adds a year and 12 % 12 + 1 gives January. One month later than November is 12 as well,
    // so it ends at the same January.
    return DateTime::Of(now.GetYear() + monthsOfTheYear / 12, monthsOfTheYear % 12 + 1, 1).ms;
}

int32_t DaysOfThisMonth(DevPlayer& player) {
    const DateTime now{player.Now()};
    // From the first of April to the first of May are 30 whole days.
    return static_cast<int32_t>((MonthsEnd(player) - DateTime::Of(now.GetYear(), now.GetMonth(), 1).ms) /
                                DateTime::Day);
}

bool IsBoxWaiting(const DevValue& record, const DevValue& box) {
    // A box's "day" is a number of sign-ins: the box of day 5 waits from the fifth sign-in on,
    // whatever the date, until its day is listed in "boxes".
    return box["day"].Int() <= record["days"].Int() && !record["boxes"].Contains(box["day"]);
}

// Boxes of the last month that he hasn't opened come by mail.
DevValue& SignedDays(DevPlayer& player) {
    DevValue& record = player.Kept["signIn"];
    // The end is the same at each moment of a month, so it serves as the month's mark: another
    // value means that the record belongs to an earlier one.
    if (record["until"].Long() == MonthsEnd(player)) return record;
    const DevValue lastMonth = std::exchange(
        record, {{"until", MonthsEnd(player)}, {"days", 0}, {"next", int64_t{0}}, {"boxes", DevValue::List()}});
    // The filter has to look at lastMonth: the record has been replaced by then, and its zero days
    // would let no box through.
    MailWhatIsLeft(player, monthSignInId,
                   RewardsOf(player.Kingdom()["signIn"]["boxes"], "reward",
                             [&](const DevValue& box) { return IsBoxWaiting(lastMonth, box); }));
    return record;
}

DevValue SignInBoard(DevPlayer& player, const SFSObject&) {
    if (!IsActivityRunning(player, monthSignInId)) return DevValue::Object();  // the client asks at each login
    const DevValue &rules = player.Kingdom()["signIn"], &record = SignedDays(player);
    DevValue week = rules["week"], days = DevValue::List(), boxes = DevValue::List();
    for (int32_t day = 1; day <= DaysOfThisMonth(player); ++day) {
        // The week repeats through the month: if it has seven rewards, day 8 has index 7 % 7 = 0
        // and brings the first again.
        const DevValue reward = week.At((day - 1) % week.Size());
        days.Add({{"day", day}, {"reward", AsShortRecords(FromRecords(DevValue::List({reward})))}});
    }
    for (const DevValue& box : rules["boxes"])
        boxes.Add({{"Day", box["day"]}, {"ra", AsShortRecords(FromRecords(box["reward"]))}});
    return {{"doubleTimes", 0},
            {"isValid", int32_t{record["next"].Long() > player.Now()}},  // 0 while he can sign in
            {"isVipValid", 0},
            {"loginReward", days},
            {"extra_reward_info", boxes},
            {"extra_reward_log", record["boxes"]},
            {"currentDay", record["days"]}};
}

DevValue SignIn(DevPlayer& player, const SFSObject&) {
    RunningActivity(player, monthSignInId);
    DevValue& record = SignedDays(player);
    DevValue& week = player.Kingdom()["signIn"]["week"];
    if (record["next"].Long() > player.Now()) throw DevError("quest_not_complete");
    // The count of days before this sign-in is the index of its reward, as day - 1 is on the
    // board. It has to be read before it is raised, or the first sign-in would bring the second
    // reward.
    const DevValue reward = week.At(record["days"].Int() % week.Size());
    record["days"] += 1;
    record["next"] = player.NextMidnight();
    return {{"reward", player.Give(FromRecords(DevValue::List({reward})))}, {"day", record["days"]}};
}

DevValue OpenSignInBox(DevPlayer& player, const SFSObject& body) {
    DevValue& record = SignedDays(player);
    const DevValue day = body.GetInt("day");
    const DevValue& box = player.Kingdom()["signIn"]["boxes"].Get("day", day);
    // One test refuses both a box that needs more sign-ins and one that is already opened.
    if (!IsBoxWaiting(record, box)) throw DevError("quest_not_complete");
    record["boxes"].Add(day);
    return {{"ra", player.Give(FromRecords(box["reward"]))}, {"extra_reward_log", record["boxes"]}};
}

// ---- the paid one: any purchase opens it, then each day has its reward ----

int32_t StatusOfDeluxeDay(DevPlayer& player, int32_t index) {
    enum { Claimable = 1, Claimed = 2, ToBeBought = 3, Tomorrow = 4, Locked = 0 };
    const DevValue& state = ActivityState(player, deluxeSignInId);
    const int32_t claimed = state["claimed"].Int();
    if (index < claimed) return Claimed;
    // Before the purchase the first unclaimed day asks for it, and those behind it are locked.
    if (!state["bought"].Bool()) return index == claimed ? ToBeBought : Locked;
    const int32_t tomorrows = state["next"].Long() > player.Now() ? claimed : claimed + 1;
    if (index < tomorrows) return Claimable;
    // On the event's last day nothing is promised for tomorrow, as it would be over by then.
    const bool goesOn = RunningActivity(player, deluxeSignInId)["endTime"].Long() > player.NextMidnight();
    return index == tomorrows && goesOn ? Tomorrow : Locked;
}

DevValue DeluxeBoard(DevPlayer& player) {
    const DevValue& state = ActivityState(player, deluxeSignInId);
    DevValue board = DevValue::List();
    for (const DevValue& day : state["days"]) {
        // The size before the Add is the index of this day, from 0, while the client's ids start
        // at 1.
        const int32_t index = board.Size();
        board.Add({{"id", index + 1},  // the client only reads "rid"
                   {"rid", std::to_string(index + 1)},
                   {"status", StatusOfDeluxeDay(player, index)},
                   {"rewards", AsShortRecords(FromRecords(day["reward"]))}});
    }
    return {{"sign_in_board", board}, {"pt", player.NextMidnight()}, {"product_id", state["product"]}};
}

bool HasDeluxeReward(DevPlayer& player) {
    const DevValue& state = ActivityState(player, deluxeSignInId);
    // Comparing with the number of days also keeps the index within the list when ClaimDeluxeDay
    // reads the reward.
    return state["bought"].Bool() && state["claimed"].Int() < state["days"].Size() &&
           state["next"].Long() <= player.Now();
}

DevValue ClaimDeluxeDay(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, deluxeSignInId);
    // Days are claimed strictly in order: with two claimed, only id 3 is accepted.
    if (!HasDeluxeReward(player) || body.GetInt("id") != state["claimed"].Int() + 1)
        throw DevError("quest_not_complete");
    // The reward is read before "claimed" is raised, since that count is its index.
    const DevValue rewards = player.Give(FromRecords(state["days"].At(state["claimed"].Int())["reward"]));
    state["claimed"] += 1;
    state["next"] = player.NextMidnight();
    player.Push("push.pay.sign.in", {{"bulb", false}});
    // The board is built last, so that it already shows this day as claimed.
    return {{"rewards", rewards}, {"refresh", DeluxeBoard(player)}};
}

DevValue OpenDeluxeSignIn(DevPlayer& player, const DevValue&) {
    DevValue& state = ActivityState(player, deluxeSignInId);
    // Later purchases find it open already and push nothing.
    if (!state["bought"].Bool()) {
        state["bought"] = true;
        player.Push("push.pay.sign.in", {{"bulb", true}});
    }
    return DevValue::Object();
}

}  // namespace

void AddMonthCheckInHandlers(DevServer& server) {
    server.Handle("signIn.info", SignInBoard);
    server.Handle("signIn.reward", SignIn);
    server.Handle("sign.in.montly.extra.reward", OpenSignInBox);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player["user"]["month_time"] = MonthsEnd(player);
        // Called with 1, this is the end of the month after the current one.
        player["user"]["next_month_time"] = MonthsEnd(player, 1);
    });

    server.Handle("pay.sign.in.info", [](DevPlayer& player, const SFSObject&) { return DeluxeBoard(player); });
    server.Handle("pay.sign.in.reward", ClaimDeluxeDay);
    server.OnPack(deluxeSignInId, {.Hear = OpenDeluxeSignIn});
    PushAtMidnight(server, deluxeSignInId, "push.pay.sign.in", [](DevPlayer& player) -> DevValue {
        return HasDeluxeReward(player) ? DevValue{{"bulb", true}} : DevValue();
    });
    OnActivityLogin(server, deluxeSignInId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasDeluxeReward(player); });
}
