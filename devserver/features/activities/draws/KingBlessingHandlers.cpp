// The king's blessing. The first draw for each activation is free, and each further one costs more.
#include "devserver/features/activities/draws/KingBlessingHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"

namespace {

constexpr int32_t kingBlessingId = 57105;

const DevValue& RulesOfBlessing(DevPlayer& player) { return std::as_const(player.Kingdom())["kingBlessing"]; }

// "co" is the blessing that he has drawn, with an end ("et") once it is active. An expired one is replaced by the next,
// whose first draw is free; after the last one nothing is, as that would light the red dot.
DevValue& StateOfBlessing(DevPlayer& player) {
    DevValue& state = ActivityState(player, kingBlessingId);
    const int64_t end = state["co"]["et"].Long();
    if (end == 0 || end > player.Now()) return state;
    state.Remove("co");
    if (state["made"].Int() < RulesOfBlessing(player)["total"].Int()) state["draws"] = 0;
    return state;
}

int32_t PriceOfBlessing(DevPlayer& player) {
    DevValue prices = RulesOfBlessing(player)["prices"];
    return prices.At(std::min(StateOfBlessing(player)["draws"].Int(), prices.Size() - 1)).Int();
}

int32_t PhaseOfBlessing(const DevValue& state) {
    enum { NothingDrawn, Drawn, Active };
    if (!state.Has("co")) return NothingDrawn;
    return state["co"].Has("et") ? Active : Drawn;
}

DevValue TellBlessing(DevPlayer& player, const SFSObject& = {}) {
    const DevValue &rules = RulesOfBlessing(player), &state = StateOfBlessing(player);
    return {{"an", rules["total"]},          {"cn", state["made"].Int()},     {"s", PhaseOfBlessing(state)},
            {"st", rules["minutes"].Long()}, {"eg", PriceOfBlessing(player)}, {"co", state["co"]},
            {"cfga", rules["pool"]}};
}

DevValue DrawBlessing(DevPlayer& player, const SFSObject&) {
    DevValue& state = StateOfBlessing(player);
    if (state["co"].Has("et") || state["made"].Int() >= RulesOfBlessing(player)["total"].Int())
        throw DevError("164413");  // "The blessing begins at once. Activate it?"
    player.Take({{EnumRewardType::R_GOLD, PriceOfBlessing(player)}});
    state["co"] = OneByWeight(RulesOfBlessing(player)["pool"]).Only({"id", "eid", "ev", "lv"});
    state["draws"] += 1;
    return TellBlessing(player);
}

// It ends with the event at the latest, as the client no longer counts it then.
DevValue ActivateBlessing(DevPlayer& player, const SFSObject& body) {
    DevValue& state = StateOfBlessing(player);
    DevValue& drawn = state["co"];
    // "Ask the king for his blessing."
    if (drawn["id"].Text() != body.EnsureGetUtfString("id") || drawn.Has("et")) throw DevError("164412");
    drawn["et"] = std::min(player.Now() + RulesOfBlessing(player)["minutes"].Long() * MinuteMs,
                           RunningActivity(player, kingBlessingId)["endTime"].Long());
    player.LaterAt(drawn["et"].Long() + 1, "king.blessing.over");
    state["made"] += 1;
    return TellBlessing(player);
}

}  // namespace

double EffectOfKingBlessing(DevPlayer& player, GameEffect effect) {
    if (!IsActivityRunning(player, kingBlessingId)) return 0;
    const DevValue& blessing = std::as_const(StateOfBlessing(player))["co"];
    return blessing.Has("et") && blessing["eid"] == DevValue(effect) ? blessing["ev"].Double() : 0;
}

void AddKingBlessingHandlers(DevServer& server) {
    server.Handle("get.king.blessing.info", TellBlessing);
    server.Handle("king.blessing.lottery", DrawBlessing);
    server.Handle("king.blessing.activate", ActivateBlessing);
    OnActivityLogin(server, kingBlessingId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element.Merge(TellBlessing(player));
        element["bulb"] = PriceOfBlessing(player) == 0;
    });
    server.On("king.blessing.over", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, kingBlessingId) && PriceOfBlessing(player) == 0)
            player.Push("push.bulb", {{std::to_string(kingBlessingId), true}});
    });
}
