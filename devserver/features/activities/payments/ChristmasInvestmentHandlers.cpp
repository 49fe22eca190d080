// The Christmas investment: a reward for each day of the event. Missed days can be claimed for vouchers.
// What he hasn't claimed at its end lapses, as its texts say.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace InvestedDays {

// Sells a calendar of daily rewards and lets its owner collect them. Delivery sets
// "have_privilege" in the activity's state, and both ways of claiming check it first. A day in
// "goods" stores just whether it was taken; its status is worked out anew from the day of the run
// whenever it is needed. ClaimToday takes the current day for free, MakeUp takes missed days for
// points, and both answer with the renewed panel. The bulb follows the same status, so it agrees
// with what can be claimed.
constexpr int32_t investmentId = 57163;

enum DayOfInvestmentIs { Collected = 1, Today = 2, Missed = 3, Later = 4 };

// "taken" is tested before the date, so a collected day never turns into a missed one. On day 3 an
// untaken day 2 is Missed, day 3 is Today and day 5 is Later.
int32_t StatusOf(DevPlayer& player, const DevValue& day) {
    if (day["taken"].Bool()) return Collected;
    const int64_t today = DayOfRun(player, investmentId), number = day["id"].Int();
    if (number == today) return Today;
    return number < today ? Missed : Later;
}

DevValue TellDays(DevPlayer& player) {
    const DevValue& state = ActivityState(player, investmentId);
    DevValue days = state["goods"];
    for (DevValue& day : days) day["reward_status"] = StatusOf(player, day);
    // "r_time" below is the start plus one day's length for each day of the run: on day 3 it lies
    // three times DayMs after the start.
    const int64_t start = RunningActivity(player, investmentId)["startTime"].Long();
    return state.Only({"e_id", "have_privilege", "per_prepaid"})
        .With({{"goods", days}, {"r_time", start + DayOfRun(player, investmentId) * DayMs}});
}

bool HasDayToClaim(DevPlayer& player) {
    const DevValue& state = ActivityState(player, investmentId);
    return state["have_privilege"].Bool() && std::ranges::any_of(state["goods"], [&](const DevValue& day) {
               const int32_t status = StatusOf(player, day);
               return status == Today || status == Missed;
           });
}

void RequirePrivilege(DevPlayer& player) {
    if (!ActivityState(player, investmentId)["have_privilege"].Bool()) throw DevError(claimedAlready);
}

DevValue ClaimToday(DevPlayer& player, const SFSObject& body) {
    RequirePrivilege(player);
    DevValue& day = ActivityState(player, investmentId)["goods"].Get("id", body.GetUtfString("id"));
    // Missed days are refused here too, as they cost points and have to go through MakeUp.
    if (StatusOf(player, day) != Today) throw DevError(claimedAlready);
    day["taken"] = true;
    const DevValue rewards = player.Give(FromRecords(day["reward"]));
    return TellDays(player).With({{"ra", rewards}});
}

DevValue MakeUp(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t oneDay = 1;
    RequirePrivilege(player);
    DevValue& state = ActivityState(player, investmentId);
    const bool isOneDay = body.GetInt("type") == oneDay;
    // The days are gathered before anything is changed, because the price depends on their number.
    // The pointers lead into the state's own list, so that list must not grow or shrink until they
    // have been used.
    std::vector<DevValue*> missed;
    DevRewards rewards;
    for (DevValue& day : state["goods"]) {
        // A type other than 1 means all missed days, and the id is then ignored.
        const bool isMeant = !isOneDay || day["id"].Text() == body.GetUtfString("id");
        if (!isMeant || StatusOf(player, day) != Missed) continue;
        missed.push_back(&day);
        Append(rewards, FromRecords(day["reward"]));
    }
    if (missed.empty()) throw DevError(claimedAlready);
    // With a "per_prepaid" of 20 and three missed days he pays 60. The days are marked after this
    // line, so an error thrown here leaves them unclaimed.
    player.Take({{EnumRewardType::R_PrerechargePoints, state["per_prepaid"].Long() * std::ssize(missed)}});
    for (DevValue* day : missed) (*day)["taken"] = true;
    const DevValue rewardRecords = player.Give(rewards);
    return TellDays(player).With(
        {{"ra", rewardRecords}, {"points", player.Count(EnumRewardType::R_PrerechargePoints)}});
}

DevValue OfferCalendar(DevPlayer& player, const DevValue&) {
    if (ActivityState(player, investmentId)["have_privilege"].Bool()) throw DevError(soldOutForNow);
    return {};
}

// Paid after the event's end, it brings what he could have claimed on the last day.
DevValue DeliverCalendar(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, investmentId);
    state["have_privilege"] = true;
    const DevValue& days = state["goods"];
    // The last row stands for the last day, so the rows have to stay in the order of their days.
    if (pack["late"].Bool()) MailWhatIsLeft(player, investmentId, FromRecords(days.At(days.Size() - 1)["reward"]));
    return {};
}

}  // namespace InvestedDays
}  // namespace

void AddChristmasInvestmentHandlers(DevServer& server) {
    using namespace InvestedDays;
    server.Handle("christmas.2019.investment.panel",
                  [](DevPlayer& player, const SFSObject&) { return TellDays(player); });
    server.Handle("christmas.2019.investment.reward", ClaimToday);
    server.Handle("christmas.2019.investment.mend", MakeUp);
    server.OnPack(investmentId, {.Offer = OfferCalendar, .Deliver = DeliverCalendar});
    KeepBulb(server, investmentId, HasDayToClaim);
}
