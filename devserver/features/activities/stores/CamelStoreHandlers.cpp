// The camel store. His order is kept until he pays, even if the caravan has left: the pack then contains exactly that,
// and is delivered once.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t camelStoreId = 57135;
constexpr int64_t msOfACaravan = 8 * HourMs;

const DevValue& RulesOfCamels(DevPlayer& player) { return std::as_const(player.Kingdom())["camelStore"]; }

void DrawCaravan(DevPlayer& player, DevValue& state) {
    const DevValue& rules = RulesOfCamels(player);
    std::vector<DevValue> pool(rules["pool"].begin(), rules["pool"].end());
    Random::Shuffle(pool);
    // What the last caravan had comes again only if there are too few others.
    const DevValue former = state["items"];
    std::ranges::partition(pool, [&](const DevValue& good) { return !former.Find("item_id", good["item_id"]); });
    pool.resize(std::min<size_t>(pool.size(), rules["shown"].Int()));
    state["items"] = DevValue::List();
    // The id isn't its place: he may still be asked whether to buy what the last caravan had there.
    for (const DevValue& good : pool) state["items"].Add(good.With({{"id", good["item_id"]}}));
}

DevValue& CamelState(DevPlayer& player) {
    DevValue& state = ActivityState(player, camelStoreId);
    if (state["refresh"].Long() > player.Now()) return state;
    state.Merge({{"refresh", player.Now() + msOfACaravan}, {"free", RulesOfCamels(player)["freeRefreshes"]}});
    DrawCaravan(player, state);
    player.Later(msOfACaravan / 1000, "caravan.leaves");
    return state;
}

DevValue TellCaravan(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfCamels(player), &state = CamelState(player);
    return {{"r_time", state["refresh"]}, {"r_num", state["free"]},      {"a_num", rules["freeRefreshes"]},
            {"count", rules["price"]},    {"exchanges", rules["tiers"]}, {"items", state["items"]}};
}

DevValue RefreshCaravan(DevPlayer& player, const SFSObject& body) {
    DevValue& state = CamelState(player);
    if (state["free"].Int() > 0)
        state["free"] -= 1;
    else
        player.Take({{EnumRewardType::R_GOLD, RulesOfCamels(player)["price"].Int()}});
    DrawCaravan(player, state);
    return TellCaravan(player, body).With({{"gold", player.Gold()}});
}

DevValue OrderGoods(DevPlayer& player, const SFSObject& body) {
    DevValue& state = CamelState(player);
    DevValue ordered = DevValue::List();
    for (const std::string& id : body.EnsureGetUtfStringArray("items")) {
        if (ordered.Find("id", id)) throw DevError("server_no_such_thing");
        ordered.Add(state["items"].Get("id", id));
    }
    if (!RulesOfCamels(player)["tiers"].Find("count", ordered.Size())) throw DevError("server_no_such_thing");
    state["ordered"] = ordered;
    return DevValue::Object();
}

// ---- packs ----

std::string ContentsOfOrder(const DevValue& ordered) {
    DevRewards items;
    for (const DevValue& good : ordered) items.push_back(DevReward::Goods(good["item_id"].Int(), good["count"].Int()));
    return AsContents(items);
}

DevValue OfferCamelPack(DevPlayer& player, const DevValue& pack) {
    const DevValue& ordered = ActivityState(player, camelStoreId)["ordered"];
    const DevValue* tier = RulesOfCamels(player)["tiers"].Find("e_id", pack["id"]);
    if (!tier || (*tier)["count"].Int() != ordered.Size()) throw DevError("server_no_such_thing");
    return {{"item", ContentsOfOrder(ordered)}};
}

DevValue DeliverCamelPack(DevPlayer& player, const DevValue& pack) {
    if (!pack.Has("item")) throw DevError("server_no_such_thing");  // he has got what he ordered, and paid again
    DevValue& ordered = ActivityState(player, camelStoreId)["ordered"];
    if (pack["item"] == DevValue(ContentsOfOrder(ordered))) ordered = DevValue::List();  // else he has begun another
    return {};
}

}  // namespace

void AddCamelStoreHandlers(DevServer& server) {
    server.Handle("link.recharge.panel", TellCaravan);
    server.Handle("link.recharge.refer", RefreshCaravan);
    server.Handle("link.recharge.buy", OrderGoods);
    server.OnPack(camelStoreId, {.Offer = OfferCamelPack, .Deliver = DeliverCamelPack});
    server.On("caravan.leaves", [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, camelStoreId))  // the next one brings a free refresh
            player.Push("push.bulb", {{std::to_string(camelStoreId), CamelState(player)["free"].Int() > 0}});
    });
    OnActivityLogin(server, camelStoreId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = CamelState(player)["free"].Int() > 0;
    });
}
