// Packs of his own choice: his selection is kept until he pays, and the pack then contains exactly that.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// PickItems checks a selection and keeps it under the pack's "exchange_id"; OfferChosenPack puts
// it into the pack when he buys, and DeliverChosenPack forgets it once delivered. Packs and items
// come from the kingdom's rules.
constexpr int32_t optionalStoreId = 57035;

const DevValue& Store(DevPlayer& player) { return std::as_const(player.Kingdom())["optionalStore"]; }

// The shop sells them between the events, too.
void RefuseWithoutEvent(DevPlayer& player, const SFSObject& body) {
    // The result isn't used: the call is there only to refuse when no event runs, and is left out
    // for the shop.
    if (!body.EnsureGetBool("is_iap")) RunningActivity(player, optionalStoreId);
}

DevValue TellChoice(DevPlayer& player, const SFSObject& body) {
    RefuseWithoutEvent(player, body);
    DevValue packs = Store(player)["packs"];
    for (DevValue& pack : packs) pack["items"] = Store(player)["items"];
    return {{"info", packs}, {"act_id", std::to_string(optionalStoreId)}};
}

DevValue PickItems(DevPlayer& player, const SFSObject& body) {
    RefuseWithoutEvent(player, body);
    const DevValue* pack = Store(player)["packs"].Find("id", body.EnsureGetInt("id"));
    if (!pack) throw DevError("server_no_such_thing");
    const DevValue picks = DevValue(body)["items"];
    DevValue picked = DevValue::List();
    DevRewards contents;
    int64_t gold = 0;
    for (const DevValue& id : picks) {
        const DevValue* item = Store(player)["items"].Find("id", id);
        // An id may come only once, so he can't multiply an item by repeating it.
        if (!item || picked.Contains(id)) throw DevError("server_no_such_thing");
        picked.Add(id);
        gold += (*item)["num"].Long() * (*item)["unit_gold"].Long();
        contents.push_back(DevReward::Goods((*item)["item_id"].Int(), (*item)["num"].Int()));
    }
    // The limit itself is allowed: 10 items at 30 gold and 5 at 40 make 500, which fits a
    // "gold_limit" of 500. An empty selection is refused.
    if (contents.empty() || gold > (*pack)["gold_limit"].Long()) throw DevError("out_litmit");
    // Written only after all checks, so a refused selection leaves the earlier one in place; an
    // accepted one replaces it.
    player.Kept["optionalPicks"][(*pack)["exchange_id"].Text()] = AsContents(contents);
    return DevValue::Object();
}

// ---- packs ----

DevValue OfferChosenPack(DevPlayer& player, const DevValue& pack) {
    const DevValue& picks = player.Kept["optionalPicks"];
    if (!picks.Has(pack["id"].Text())) throw DevError("item_none");
    return {{"item", picks[pack["id"].Text()]}};
}

DevValue DeliverChosenPack(DevPlayer& player, const DevValue& pack) {
    DevValue& picks = player.Kept["optionalPicks"];
    if (picks[pack["id"].Text()] == pack["item"]) picks.Remove(pack["id"].Text());  // else he has begun to choose anew
    return {};
}

}  // namespace

void AddOptionalStoreHandlers(DevServer& server) {
    server.Handle("thanks.gift.open.panel", TellChoice);
    server.Handle("thanks.gift.send.pick", PickItems);
    server.OnPack(optionalStoreId, {.Offer = OfferChosenPack, .Deliver = DeliverChosenPack});
}
