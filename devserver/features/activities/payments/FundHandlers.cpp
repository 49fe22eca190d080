// The growth fund, which pays at levels of the Command Centre, and the gold investment, which pays day by day. Both
// wait for him however long he stays away; an investment that has paid all is on sale again.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {
namespace FundRules {

// Runs two purchases that pay out in rows. The growth fund ties its rows to the player's main
// level, the investment to the days since its purchase; in both a row is paid once and marked
// "taken". What is due is computed from the state when asked, and the panels, claims and bulbs
// share these checks. Buying the fund sets "bought" for good here, while the investment's "since"
// is cleared with the last claim, which puts it back on sale.
constexpr int32_t growthFundId = 57077, goldInvestmentId = 57085;

// ---- the growth fund ----

bool IsFundRowDue(DevPlayer& player, const DevValue& fund, const DevValue& row) {
    return fund["bought"].Bool() && !row["taken"].Bool() && player.MainLevel() >= row["lv"].Int();
}

// The client gets these as numbers from 0 to 3. The purchase is tested first, so without it every
// row is UnPay, whatever his level.
int32_t StateOfFundRow(DevPlayer& player, const DevValue& fund, const DevValue& row) {
    enum { CantReceive, CanReceive, Received, UnPay };
    if (!fund["bought"].Bool()) return UnPay;
    if (row["taken"].Bool()) return Received;
    return IsFundRowDue(player, fund, row) ? CanReceive : CantReceive;
}

DevValue TellFund(DevPlayer& player, const SFSObject&) {
    DevValue fund = ActivityState(player, growthFundId);
    for (DevValue& row : fund["info"]) row["st"] = StateOfFundRow(player, fund, row);
    return fund.Only({"exchange_id", "info"});
}

DevValue ClaimFund(DevPlayer& player, const SFSObject& body) {
    DevValue& fund = ActivityState(player, growthFundId);
    // Rows are found by their level, which therefore has to be unique within the fund.
    DevValue& row = fund["info"].Get("lv", body.GetInt("lv"));
    if (!IsFundRowDue(player, fund, row)) throw DevError(claimedAlready);
    row["taken"] = true;
    return {{"ra", player.Give(FromRecords(row["ra"]))}};
}

bool IsFundDue(DevPlayer& player, const DevValue& fund) {
    return std::ranges::any_of(fund["info"], [&](const DevValue& row) { return IsFundRowDue(player, fund, row); });
}

// The event's own data isn't used: his main level is compared with the rows again, whichever
// building was finished.
void TellFundIsDue(DevPlayer& player, const DevValue&) {
    if (IsActivityRunning(player, growthFundId) && IsFundDue(player, ActivityState(player, growthFundId)))
        player.Push("push.bulb", {{std::to_string(growthFundId), true}});
}

DevValue DeliverFund(DevPlayer& player, const DevValue&) {
    // Rows for levels that he has already reached are due from this moment.
    ActivityState(player, growthFundId)["bought"] = true;
    return {};
}

// ---- the gold investment ----

// The day of the purchase is the first; 0: it doesn't run.
int32_t DayOfInvestment(DevPlayer& player, const DevValue& investment) {
    // "since" holds the first midnight after the purchase, not the time of the purchase.
    const int64_t firstNight = investment["since"].Long();
    if (firstNight == 0) return 0;
    // Bought on Monday at 15:00, "since" is Tuesday at 0:00. The rest of Monday is day 1, Tuesday
    // at 10:00 gives 2 + 0 = 2, and Wednesday gives 2 + 1 = 3.
    return player.Now() < firstNight ? 1 : static_cast<int32_t>(2 + (player.Now() - firstNight) / DayMs);
}

bool IsDayDue(DevPlayer& player, const DevValue& investment, const DevValue& row) {
    // The day may be later than the row's, so unclaimed rows stay due and can be taken in any
    // order. Day 0 makes no row due whose "t" is 1 or more.
    return !row["taken"].Bool() && DayOfInvestment(player, investment) >= row["t"].Int();
}

bool IsInvestmentDue(DevPlayer& player) {
    const DevValue& investment = ActivityState(player, goldInvestmentId);
    return std::ranges::any_of(investment["ia"],
                               [&](const DevValue& row) { return IsDayDue(player, investment, row); });
}

DevValue TellInvestment(DevPlayer& player, const SFSObject&) {
    enum { OnSale, Bought, Active };
    DevValue investment = ActivityState(player, goldInvestmentId);
    // "ct" is the progress towards a row, capped at its goal: on day 4 the row of day 7 shows 4,
    // and that of day 2 shows 2.
    const int32_t day = DayOfInvestment(player, investment);
    for (DevValue& row : investment["ia"])
        row.Merge({{"ct", std::min(day, row["t"].Int())}, {"s", row["taken"].Bool() ? 1 : 0}});
    // "isBought" would say that it has paid out and isn't sold again.
    return investment.Only({"exchange_id", "ia"}).With({{"active", day > 0 ? Active : OnSale}, {"isBought", false}});
}

DevValue ClaimInvestment(DevPlayer& player, const SFSObject& body) {
    DevValue& investment = ActivityState(player, goldInvestmentId);
    DevValue& rows = investment["ia"];
    DevValue& row = rows.Get("t", body.GetInt("t"));
    if (!IsDayDue(player, investment, row)) throw DevError(claimedAlready);
    row["taken"] = true;
    const DevRewards rewards = FromRecords(row["ra"]);
    // The claim that takes the last open row ends the investment. Both resets are needed: "since"
    // lets the shop sell it again, and cleared rows let the next run pay.
    if (std::ranges::all_of(rows, [](const DevValue& each) { return each["taken"].Bool(); })) {
        investment["since"] = int64_t{0};
        for (DevValue& each : rows) each["taken"] = false;
    }
    return {{"ra", player.Give(rewards)}};
}

DevValue OfferInvestment(DevPlayer& player, const DevValue&) {
    // Having passed the last day isn't enough to buy again; all rows must have been claimed, or
    // the unclaimed ones would be lost to the new count of days.
    if (ActivityState(player, goldInvestmentId)["since"].Long() != 0) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverInvestment(DevPlayer& player, const DevValue& pack) {
    OfferInvestment(player, pack);  // refuses a second one, which would begin the days anew
    // Besides fixing the day count, a value other than 0 marks the investment as running.
    ActivityState(player, goldInvestmentId)["since"] = player.NextMidnight();
    return {};
}

}  // namespace FundRules
}  // namespace

void AddFundHandlers(DevServer& server) {
    using namespace FundRules;
    server.Handle("hq.upgrade.pay.info", TellFund);
    server.Handle("hq.upgrade.pay.reward", ClaimFund);
    // It needs no Offer: without "always" the shop sells a pack once.
    server.OnPack(growthFundId, {.Deliver = DeliverFund});
    // A level gained during play would otherwise light no bulb here before the next login.
    server.On("building.done", TellFundIsDue);
    OnActivityLogin(server, growthFundId, [](DevPlayer& player, DevValue& element, DevValue& fund) {
        element["bulb"] = IsFundDue(player, fund);
    });

    server.Handle("investment.info", TellInvestment);
    server.Handle("investment.reward", ClaimInvestment);
    server.OnPack(goldInvestmentId, {.Offer = OfferInvestment, .Deliver = DeliverInvestment});
    KeepBulb(server, goldInvestmentId, IsInvestmentDue);
}
