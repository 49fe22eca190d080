// The daily wheel: some draws a day, and for three stars the hero in its middle, with more.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t signInLotteryId = 58025, starsOfAPrize = 3;

DevValue& WheelRules(DevPlayer& player) { return player.Kingdom()["dailyWheel"]; }

// The wheel is kept beside the event: in older saved games its run may still end, and his stars outlast that.
DevValue& WheelOf(DevPlayer& player) {
    const DevValue& newWheel = ActivityState(player, signInLotteryId);  // refuses him after its end
    DevValue& wheel = player.Kept["dailyWheel"];
    if (wheel.IsNone()) wheel = newWheel;
    return wheel;
}

DevValue& DrawsToday(DevPlayer& player) { return DevTasks::Today(player, WheelOf(player))["drawn"]; }

int32_t DrawsLeft(DevPlayer& player) {
    return std::max(WheelRules(player)["draws"].Int() - DrawsToday(player).Int(), 0);
}

DevValue TellWheel(DevPlayer& player) {
    DevValue slots = DevValue::List();
    for (const DevValue& slot : WheelRules(player)["slots"]) slots.Add(slot.Only({"wheel_id", "type", "value"}));
    const DevValue& state = WheelOf(player);
    return {{"fg", state["round"].Text()}, {"po", slots},
            {"n", DrawsLeft(player)},      {"s", state["stars"]},
            {"m", state["prizes"]},        {"re", DevValue::List({WheelRules(player)["featured"]})}};
}

// Each draw stops five slots further than the last one: of twelve slots, all get their turn. The client
// returns the last "fg": a draw that arrives twice counts once.
DevValue DrawOnWheel(DevPlayer& player, const SFSObject& body) {
    DevValue& state = WheelOf(player);
    // "You have no draws left today. Come back tomorrow."
    if (DrawsLeft(player) == 0 || body.GetUtfString("fg") != state["round"].Text()) throw DevError("164771");
    DrawsToday(player) += 1;
    state["round"] += 1;
    const DevValue& slots = WheelRules(player)["slots"];
    constexpr int32_t stepsPerDraw = 5;
    const DevValue slot = slots.At(state["round"].Int() * stepsPerDraw % slots.Size());
    DevValue reply{{"i", slot["wheel_id"]}};
    if (slot.Has("type"))
        reply["rwd"] = player.Give({DevReward::Goods(slot["value"]["id"].Int(), slot["value"]["num"].Int())});
    else
        state["stars"] += 1;
    if (state["stars"].Int() == starsOfAPrize) {
        state["stars"] = 0;
        state["prizes"] += 1;
        DevValue prize = WheelRules(player)["prize"];
        prize.Add(WheelRules(player)["featured"]);
        reply["fin_rwd"] = player.Give(FromRecords(prize));
    }
    return TellWheel(player).With(reply);
}

}  // namespace

void AddSignInLotteryHandlers(DevServer& server) {
    server.Handle("daily.lucky.wheel.info.get", [](DevPlayer& player, const SFSObject&) { return TellWheel(player); });
    server.Handle("daily.lucky.wheel.reward.get", DrawOnWheel);
    OnActivityLogin(server, signInLotteryId, [](DevPlayer& player, DevValue& element, DevValue&) {
        player["daily_lucky"] = element.Only({"startTime", "endTime"}).With({{"n", DrawsLeft(player)}});
    });
}
