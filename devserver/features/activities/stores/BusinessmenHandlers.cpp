// The travelling merchant. Each day of his event is a visit: he sells for some hours, and comes back with other goods.
// Players know him as the "Trader", the client as Businessmen, and the commands as "carriage".
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

constexpr int32_t merchantId = 58023;

const DevValue& MerchantRules(DevPlayer& player) { return std::as_const(player.Kingdom())["merchant"]; }

int64_t VisitStart(DevPlayer& player) {
    const int64_t start = RunningActivity(player, merchantId)["startTime"].Long();
    return start + (player.Now() - start) / DayMs * DayMs;
}

// He sells until the event's end when he won't come back.
int64_t VisitEnd(DevPlayer& player) {
    const int64_t start = VisitStart(player), end = RunningActivity(player, merchantId)["endTime"].Long();
    return start + DayMs >= end ? end : start + MerchantRules(player)["hours"].Long() * HourMs;
}

// The player's purchases and changes, which count for this visit.
DevValue& StateOfVisit(DevPlayer& player) {
    DevValue& state = ActivityState(player, merchantId);
    if (state["visit"].Long() != VisitStart(player))
        state.Merge({{"visit", VisitStart(player)},
                     {"refreshes", 0},
                     {"offer", state["offer"].Int() + 1},
                     {"bought", DevValue::List()}});
    return state;
}

int32_t RefreshPrice(DevPlayer& player) {
    const DevValue& rules = MerchantRules(player);
    return StateOfVisit(player)["refreshes"].Int() < rules["free"].Int() ? 0 : rules["gold"].Int();
}

// Some goods of each kind; the next offer has the next ones.
DevValue TellGoods(DevPlayer& player) {
    const DevValue &state = StateOfVisit(player), &rules = MerchantRules(player);
    DevValue groups = DevValue::List();
    for (const DevValue& group : rules["groups"]) {
        DevValue goods = DevValue::List();
        const int32_t count = group["goods"].Size(), shown = rules["shown"].Int();
        for (int32_t i = 0; i < shown; ++i) {
            const DevValue good = group["goods"].At((state["offer"].Int() * shown + i) % count);
            goods.Add(good.With({{"t_id", good["t_id"].Text()}, {"bought", state["bought"].Contains(good["id"])}}));
        }
        groups.Add({{"type", group["type"]}, {"goods", goods}});
    }
    return groups;
}

DevValue TellMerchant(DevPlayer& player) {
    const DevValue& rules = MerchantRules(player);
    const int32_t changes = rules["refreshes"].Int();
    return {{"open_lv", rules["level"]},
            {"et", VisitEnd(player)},
            {"endTime", RunningActivity(player, merchantId)["endTime"]},
            {"rg", RefreshPrice(player)},
            {"rlt", changes - StateOfVisit(player)["refreshes"].Int()},
            {"rmt", changes},
            {"list", TellGoods(player)}};
}

void RequireMerchant(DevPlayer& player) {
    if (player.Now() >= VisitEnd(player))
        throw DevError("163643");  // "The trader is on his way. He brings other goods..."
}

DevValue RefreshGoods(DevPlayer& player, const SFSObject&) {
    RequireMerchant(player);
    DevValue& state = StateOfVisit(player);
    if (state["refreshes"].Int() >= MerchantRules(player)["refreshes"].Int()) throw DevError("merchant_no_refresh");
    if (const int32_t gold = RefreshPrice(player)) player.Take({{EnumRewardType::R_GOLD, gold}});
    state["refreshes"] += 1;
    state["offer"] += 1;
    state["bought"] = DevValue::List();
    return {{"gold", player.Gold()}, {"refresh", TellMerchant(player)}};
}

DevValue GoodOnSale(DevPlayer& player, int32_t id) {
    for (const DevValue& group : TellGoods(player))
        if (const DevValue* good = group["goods"].Find("id", id)) return *good;
    throw DevError("merchant_good_gone");
}

DevValue Trade(DevPlayer& player, const SFSObject& body) {
    RequireMerchant(player);
    const DevValue good = GoodOnSale(player, body.GetInt("id"));
    if (good["bought"].Bool()) throw DevError("161001");  // "Sold out"
    const EnumRewardType coin{good["s_type"].Int()}, type{good["t_type"].Int()};
    player.Take({{coin, good["s_num"].Long()}});
    StateOfVisit(player)["bought"].Add(good["id"]);
    return {{"source", player.StockLeft(coin)},
            {"reward", player.Give({{type, good["t_num"].Long(), good["t_id"].Int()}})}};
}

// The merchant is announced when the next visit begins.
void AwaitNextVisit(DevPlayer& player) {
    DevValue& state = ActivityState(player, merchantId);
    player.CancelLater(state["next"].Text());
    state["next"] = player.LaterAt(VisitStart(player) + DayMs, "merchant.comes");
}

}  // namespace

void AddBusinessmenHandlers(DevServer& server) {
    server.Handle("carriage.open", [](DevPlayer& player, const SFSObject&) { return TellMerchant(player); });
    server.Handle("carriage.refresh", RefreshGoods);
    server.Handle("carriage.trade", Trade);
    server.On("merchant.comes", [](DevPlayer& player, const DevValue&) {
        if (!IsActivityRunning(player, merchantId)) return;
        player.Push("push.carriage", TellMerchant(player));
        AwaitNextVisit(player);
    });
    // The client only heeds his pushes if the login's data have mentioned him, so they do before his first visit, too.
    const auto onLogin = [](DevPlayer& player, DevValue&, DevValue&) {
        const bool hasBegun = IsActivityRunning(player, merchantId);
        player["carriage"] = hasBegun ? TellMerchant(player) : DevValue{{"open_lv", MerchantRules(player)["level"]}};
        if (hasBegun) AwaitNextVisit(player);
    };
    OnActivityLogin(server, merchantId, onLogin, /*alsoBefore=*/true);
    server.On("activity.begins", [](DevPlayer& player, const DevValue& event) {
        if (event["id"] == merchantId && IsActivityRunning(player, merchantId))
            player.Push("push.carriage", TellMerchant(player));
    });
}
