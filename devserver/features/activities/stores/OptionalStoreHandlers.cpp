// Packs of his own choice: his selection is kept until he pays, and the pack then contains exactly that.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Format.h"

namespace {

constexpr int32_t optionalStoreId = 57035;

const DevValue& PoolOfChoice(DevPlayer& player) { return std::as_const(player.Kingdom())["optionalStore"]["items"]; }

DevValue TellChoice(DevPlayer& player, const SFSObject&) {
    DevValue packs = ActivityState(player, optionalStoreId)["packs"];
    for (DevValue& pack : packs) pack["items"] = PoolOfChoice(player);
    return {{"info", packs}, {"act_id", std::to_string(optionalStoreId)}};
}

DevValue PickItems(DevPlayer& player, const SFSObject& body) {
    DevValue& pack = ActivityState(player, optionalStoreId)["packs"].Get("id", body.EnsureGetInt("id"));
    const DevValue picks = DevValue(body)["items"];
    DevValue picked = DevValue::List();
    std::string contents;
    int64_t gold = 0;
    for (const DevValue& id : picks) {
        const DevValue* item = PoolOfChoice(player).Find("id", id);
        if (!item || picked.Contains(id)) throw DevError("server_no_such_thing");
        picked.Add(id);
        gold += (*item)["num"].Long() * (*item)["unit_gold"].Long();
        contents += Format("{0}{1};{2}", contents.empty() ? "" : "|", (*item)["item_id"].Text(), (*item)["num"].Int());
    }
    if (contents.empty() || gold > pack["gold_limit"].Long()) throw DevError("out_litmit");
    pack["picked"] = contents;
    return DevValue::Object();
}

// ---- packs ----

DevValue& ChosenPack(DevPlayer& player, const DevValue& pack) {
    return ActivityState(player, optionalStoreId)["packs"].Get("exchange_id", pack["id"]);
}

DevValue OfferChosenPack(DevPlayer& player, const DevValue& pack) {
    const DevValue& chosen = ChosenPack(player, pack);
    if (!chosen.Has("picked")) throw DevError("item_none");
    return {{"item", chosen["picked"]}};
}

DevValue DeliverChosenPack(DevPlayer& player, const DevValue& pack) {
    DevValue& chosen = ChosenPack(player, pack);
    if (chosen["picked"] == pack["item"]) chosen.Remove("picked");  // else he has begun to choose anew
    return {};
}

}  // namespace

void AddOptionalStoreHandlers(DevServer& server) {
    server.Handle("thanks.gift.open.panel", TellChoice);
    server.Handle("thanks.gift.send.pick", PickItems);
    server.OnPack(optionalStoreId, {.Offer = OfferChosenPack, .Deliver = DeliverChosenPack});
}
