// Rewards for the amount that he recharges in a day, counted by the gold in the packs. The daily exchange
// also rewards a number of days with a large enough amount.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {
namespace DailyExchanges {

// Two events run on the same code and differ in their id, command and bulb. Each pack heard goes
// through CountRecharge, which adds its gold to today's record and, once that is enough, a day to
// the lasting state. Tell works out from both which rewards can be claimed, and the claim, the
// bulb and the mail all rely on its rows instead of judging for themselves.
constexpr int32_t dailyExchangeId = 57091, dailyRechargeId = 57094;

enum State { NotEnough, CanRecieve, HasRecieve };

DevValue Tell(DevPlayer& player, int32_t event) {
    DevValue& state = ActivityState(player, event);
    const DevValue& today = std::as_const(DevTasks::Today(player, state));
    // Serves both lists: "da" measures today's gold against "acc", "ca" the counted days against
    // "t". For a goal of 500, 300 gives NotEnough and 500 CanRecieve; a claimed row becomes
    // HasRecieve whatever was reached.
    const auto tell = [](DevValue rows, const char* goal, const DevValue& reached, const DevValue& claimed) {
        for (DevValue& row : rows) {
            row["c"] = reached.Long();
            row["s"] = reached.Long() >= row[goal].Long() ? CanRecieve : NotEnough;
            if (claimed[row["id"].Text()].Bool()) row["s"] = HasRecieve;
        }
        return rows;
    };
    DevValue totals = tell(state["ca"], "t", state["days"], state["claimed"]);
    // This "acc" is the gold that makes a day count, unlike the one in a "da" row, which is that
    // row's own goal.
    for (DevValue& total : totals) total["acc"] = state["acc"];
    // "ic": the amounts are money, not gold.
    return {{"ic", false}, {"da", tell(state["da"], "acc", today["gold"], today["claimed"])}, {"ca", totals}};
}

bool HasReward(DevPlayer& player, int32_t event) {
    const DevValue panel = Tell(player, event);
    return panel["da"].Find("s", CanRecieve) || panel["ca"].Find("s", CanRecieve);
}

DevValue Claim(DevPlayer& player, int32_t event, const std::string& id) {
    DevValue panel = Tell(player, event);
    DevValue& state = ActivityState(player, event);
    // The daily rows are searched first, so an id found there is never taken for a total.
    const bool isDaily = panel["da"].Find("id", id);
    const DevValue& row = panel[isDaily ? "da" : "ca"].Get("id", id);
    if (row["s"].Int() != CanRecieve) throw DevError("quest_not_complete");
    // The claim must be noted where Tell looks for it: for a daily row in today's record, for a
    // total in the state that outlasts the day.
    DevValue& record = isDaily ? DevTasks::Today(player, state) : state;
    record["claimed"][id] = true;
    return {{"ra", player.Give(FromRecords(row["ra"]))}};
}

void CountRecharge(DevPlayer& player, int32_t event, int64_t gold) {
    DevValue& state = ActivityState(player, event);
    DevValue& today = DevTasks::Today(player, state);
    // A day counts only when the gold crosses the line. With "acc" at 500, packs of 300 and 200
    // add one day at the second, and another 100 adds none.
    const bool wasEnough = today["gold"].Long() >= state["acc"].Long();
    today["gold"] += gold;
    if (!wasEnough && today["gold"].Long() >= state["acc"].Long()) state["days"] += 1;
}

void Add(DevServer& server, int32_t event, const std::string& command, const std::string& bulb) {
    server.Handle(command + ".info", [event](DevPlayer& player, const SFSObject&) { return Tell(player, event); });
    server.Handle(command + ".reward", [event](DevPlayer& player, const SFSObject& body) {
        return Claim(player, event, body.GetUtfString("id"));
    });
    const auto count = [event, bulb](DevPlayer& player, const DevValue& pack) -> DevValue {
        // Counted before HasReward is asked, so the pack that completes a row lights the bulb
        // itself.
        CountRecharge(player, event, pack["gold_doller"].Long());
        if (HasReward(player, event)) player.Push(bulb, DevValue::Object());
        return {};
    };
    server.OnPack(event, {.Hear = count});
    MailWhatIsLeft(server, event, [event](DevPlayer& player) {  // those of a day lapse at its end
        return RewardsOf(Tell(player, event)["ca"], "ra",
                         [](const DevValue& total) { return total["s"].Int() == CanRecieve; });
    });
    KeepBulb(server, event, [event](DevPlayer& player) { return HasReward(player, event); });
}

}  // namespace DailyExchanges
}  // namespace

void AddDailyExchangeHandlers(DevServer& server) {
    DailyExchanges::Add(server, DailyExchanges::dailyExchangeId, "get.daily.exchange", "push.daily.exchange.bulb");
    DailyExchanges::Add(server, DailyExchanges::dailyRechargeId, "get.daily.recharge", "push.daily.recharge.bulb");
}
