// The Christmas store. Its pass has effects, opens a second shelf, and lets him buy a gift, once. The free "welfare"
// and the limits of a day begin anew at midnight.
#include "devserver/features/activities/stores/ChristmasStoreHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Sells goods for a coin item from two shelves, the second of which needs the pass. The shelves,
// the purchases and the flags "pass", "gift" and "welfare" share one activity state, which the
// store's commands and packs reach through StoreToday so that a new day is applied first.
// Delivering a pack sets "pass" or "gift", and these flags then govern the second shelf, further
// offers and the effects that EffectOfChristmasPass reports.
constexpr int32_t storeId = 57159, passShelf = 1;

const DevValue& RulesOfStore(DevPlayer& player) { return std::as_const(player.Kingdom())["christmasStore"]; }

// "b_c" of "l_c" goods are bought, for "n_c" coins each. With a "d_c" the limit is for a day.
DevValue& StoreToday(DevPlayer& player) {
    DevValue& state = ActivityState(player, storeId);
    // "day" holds the midnight at which the record expires. The reset happens on the first access
    // after it, so several days away cause just one.
    if (state["day"].Long() > player.Now()) return state;
    state.Merge({{"day", player.NextMidnight()}, {"welfare", true}});
    for (const char* shelf : {"0", "1"})
        for (DevValue& goods : state[shelf])
            if (goods["d_c"].Int() == 1) goods["b_c"] = 0;
    return state;
}

// Each offer comes with the heroes that unlock it, as he has them now.
DevValue ShelfOf(DevPlayer& player, int32_t type) {
    DevValue shelf = StoreToday(player)[std::to_string(type)];
    for (DevValue& goods : shelf) {
        // Every lock must be met: one that wants 2 heroes when he has 1 gets "u_n" 1 and closes
        // the goods. The loop goes on after an unmet lock, since the client is told "u_n" for
        // each. Goods without locks are open.
        bool isMet = true;
        for (DevValue& lock : goods["c_u"]) {
            const auto isWanted = [&](const DevValue& hero) { return hero["specId"].Text() == lock["i"].Text(); };
            lock["u_n"] = static_cast<int32_t>(std::ranges::count_if(player["herolist"], isWanted));
            isMet &= lock["u_n"].Int() >= lock["n"].Int();
        }
        goods["is_lock"] = isMet ? 0 : 1;
    }
    return shelf;
}

DevValue TellStore(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = RulesOfStore(player), &state = StoreToday(player);
    const bool hasPass = state["pass"].Bool();
    return {{"vip_f", hasPass ? 1 : 0},
            {"d_f", state["welfare"].Bool() ? 1 : 0},
            {"vip_d", hasPass && !state["gift"].Bool() ? 1 : 0},
            {"v_e", rules["pass"]},
            {"v_d_e", rules["gift"]},
            {"item_id", rules["coin"].Text()},
            {"e", rules["effects"]},
            {"c_s", ShelfOf(player, 0)},
            {"v_s", ShelfOf(player, passShelf)}};
}

DevValue ClaimWelfare(DevPlayer& player, const SFSObject&) {
    // A reference into the state, so that clearing it below lasts until StoreToday sets it again
    // for a new day.
    DevValue& waits = StoreToday(player)["welfare"];
    if (!waits.Bool()) throw DevError(claimedAlready);
    waits = false;
    return {{"r", player.Give(FromRecords(RulesOfStore(player)["welfare"]))}};
}

DevValue BuyGoods(DevPlayer& player, const SFSObject& body) {
    const int32_t type = body.EnsureGetInt("t"), count = body.EnsureGetInt("c");
    const std::string id = body.EnsureGetUtfString("id");
    DevValue& state = StoreToday(player);
    DevValue& goods = state[std::to_string(type)].Get("id", id);
    const int32_t limit = goods["l_c"].Int();
    // A limit of 0 means none. With a limit of 5 and 3 bought, 2 more pass and 3 are refused.
    // Counts below 1 are turned away because they would lower both the price and "b_c".
    // Subtracting from the limit, rather than adding to the count, keeps a huge count from
    // overflowing.
    if (count < 1 || (limit > 0 && count > limit - goods["b_c"].Int())) throw DevError(soldOutForNow);
    // The lock is worked out anew from his present heroes, not taken from what the client was last
    // shown.
    if ((type == passShelf && !state["pass"].Bool()) || ShelfOf(player, type).Get("id", id)["is_lock"].Int() != 0)
        throw DevError("blog_activity_not_open");
    const int32_t coin = RulesOfStore(player)["coin"].Int();
    // Widened before multiplying: 50,000 coins for each of 50,000 goods make 2.5 billion, too much
    // for 32 bits.
    player.Take({DevReward::Goods(coin, int64_t{goods["n_c"].Int()} * count)});
    // Counted after the payment, so a Take that throws uses up none of the limit, and before
    // ShelfOf builds the answer.
    goods["b_c"] += count;
    const DevRewards bought = Multiplied(FromRecords(DevValue::List({goods["r"]})), count);
    return {{"t", type}, {"item", player.ItemLeft(coin)}, {"rwd", player.Give(bought)}, {"s", ShelfOf(player, type)}};
}

// ---- packs ----

DevValue OfferStorePack(DevPlayer& player, const DevValue& pack) {
    const DevValue &state = StoreToday(player), &rules = RulesOfStore(player);
    // Any pack of this store other than the pass is treated as the gift.
    const bool isPass = pack["id"] == rules["pass"];
    // Each of the two is offered until it is delivered, and the gift only to an owner of the pass.
    if (state[isPass ? "pass" : "gift"].Bool() || (!isPass && !state["pass"].Bool())) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverStorePack(DevPlayer& player, const DevValue& pack) {
    DevValue& state = StoreToday(player);
    const DevValue& rules = RulesOfStore(player);
    const bool isPass = pack["id"] == rules["pass"];
    // This is the flag that OfferStorePack tests, so delivery closes the offer.
    state[isPass ? "pass" : "gift"] = true;
    if (isPass)
        player.Push("push.christmas.2019.store.effect", {{"e", rules["effects"]}});
    else
        player.Push("push.christmas.2019.vip.exchange", DevValue::Object());
    return {};
}

}  // namespace

double EffectOfChristmasPass(DevPlayer& player, GameEffect effect) {
    // The flag alone isn't enough: the effects stop with the event, even if the state still says
    // that he has the pass.
    if (!IsActivityRunning(player, storeId) || !ActivityState(player, storeId)["pass"].Bool()) return 0;
    // Rows are keyed by the effect's number as text, and an effect without a row adds 0.
    const DevValue* row = RulesOfStore(player)["effects"].Find("i", std::to_string(static_cast<int32_t>(effect)));
    return row ? (*row)["v"].Double() : 0;
}

void AddChristmasStoreHandlers(DevServer& server) {
    server.Handle("christmas.2018.store.panel.get", TellStore);
    server.Handle("christmas.2019.free.daily.rwd.get", ClaimWelfare);
    server.Handle("christmas.2019.store.buy", BuyGoods);
    server.OnPack(storeId, {.Offer = OfferStorePack, .Deliver = DeliverStorePack});
    OnActivityLogin(server, storeId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // StoreToday runs first, so a login on a new day already counts the renewed welfare.
        element["bulb"] = StoreToday(player)["welfare"].Bool();
        if (state["pass"].Bool()) element["e"] = RulesOfStore(player)["effects"];
    });
}
