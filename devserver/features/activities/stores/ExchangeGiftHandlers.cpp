// The top-up gifts: until the reward time, purchases bring points by their products; points open boxes
// until the event's end.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Purchases heard by EarnGiftPoints raise "score", OpenBox spends it on a box's reward, and
// TellBoxes reports both. CanOpenBox is the one test behind opening, the push and the login's red
// dot, so these three agree.
constexpr int32_t exchangeGiftId = 57160;

// A negative "limit_times" means no limit, while 0 keeps the box shut. With a limit of 3, an "a_t"
// of 2 still opens and 3 doesn't; a score equal to "need_point" is enough.
bool CanOpenBox(const DevValue& state, const DevValue& box) {
    const int32_t limit = box["limit_times"].Int();
    return (limit < 0 || box["a_t"].Int() < limit) && state["score"].Long() >= box["need_point"].Long();
}

bool HasBoxToOpen(DevPlayer& player) {
    const DevValue& state = ActivityState(player, exchangeGiftId);
    return std::ranges::any_of(state["goods"], [&](const DevValue& box) { return CanOpenBox(state, box); });
}

DevValue TellBoxes(DevPlayer& player, const SFSObject&) {
    return ActivityState(player, exchangeGiftId).Only({"score", "goods", "p_s"});
}

DevValue OpenBox(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, exchangeGiftId);
    DevValue& box = state["goods"].Get("id", body.EnsureGetInt("id"));
    if (!CanOpenBox(state, box)) throw DevError("161117");  // "Your score isn't enough for that."
    state["score"] -= box["need_point"].Long();
    box["a_t"] += 1;
    const DevValue rewards = player.Give(FromRecords(box["reward"]));
    return TellBoxes(player, body).With({{"ra", rewards}});
}

DevValue EarnGiftPoints(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, exchangeGiftId);
    const DevValue* grade = state["p_s"].Find("product_id", pack["product_id"]);
    // A product without a row in "p_s" earns nothing, nor does a purchase at or after the reward
    // time.
    if (!grade || RunningActivity(player, exchangeGiftId)["rewardStartTime"].Long() <= player.Now()) return {};
    state["score"] += (*grade)["points"].Long();
    // This must follow the addition, as the new points may be what makes a box affordable.
    if (HasBoxToOpen(player)) player.Push("push.top.up.gift.reward.notice", DevValue::Object());
    return {};
}

}  // namespace

void AddExchangeGiftHandlers(DevServer& server) {
    server.Handle("top.up.gift.panel.get", TellBoxes);
    server.Handle("top.up.gift.reward", OpenBox);
    server.OnPack(exchangeGiftId, {.Hear = EarnGiftPoints});
    OnActivityLogin(server, exchangeGiftId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasBoxToOpen(player); });
}
