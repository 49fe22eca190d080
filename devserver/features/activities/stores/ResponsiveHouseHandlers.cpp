// The responsive house: a few of its packs are shown, for gold or vouchers. A coupon makes one cheaper until
// it is bought.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/core/Random.h"

namespace {

// Serves the shop page, its coupons, purchases, redraws and tasks from one activity record per
// player. "packs" holds all packs with their stock and current price, while "shown" holds only the
// ids on the page, so a change to a pack appears the next time the page is told. Each handler
// checks stock first, then takes the payment, and changes the record after that. Buying and
// redrawing answer with the whole page again.
constexpr int32_t responsiveHouseId = 57204, houseCoupon = 211840;

// A pack costs "p_c", or "f_i_c" once he has paid "i_c" coupons; "l_t" are left.
DevReward PriceOfHousePack(const DevValue& pack) {
    const bool isForGold = pack["i"].Int() == 0;
    return {isForGold ? EnumRewardType::R_GOLD : EnumRewardType::R_PrerechargePoints, pack["p_c"].Long()};
}

// This reads the stock at the moment of the call, so it belongs after Take, and after Give where a
// reward may be of the same kind as the price.
DevValue TellPaid(DevPlayer& player, const DevReward& price) { return player.StockLeft(price.Type, price.Id); }

DevValue TellHousePacks(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, responsiveHouseId);
    DevValue packs = DevValue::List();
    // Only ids are kept in "shown", so stock and price come fresh from "packs", in the order of
    // the page.
    for (const DevValue& id : state["shown"]) packs.Add(state["packs"].Get("p_id", id));
    return {{"item_id", std::to_string(houseCoupon)},
            {"item_p", packs},
            {"r", {{"c", state["price"].Int()}, {"l_t", state["redraws"].Int()}}}};
}

DevValue DiscountHousePack(DevPlayer& player, const SFSObject& body) {
    DevValue& pack = ActivityState(player, responsiveHouseId)["packs"].Get("p_id", body.GetUtfString("p_id"));
    // A discounted pack has "i_c" at 0, so this also refuses a second coupon round before the pack
    // is bought.
    if (pack["i_c"].Int() < 1 || pack["l_t"].Int() < 1) throw DevError(soldOutForNow);
    const DevReward price = DevReward::Goods(houseCoupon, pack["i_c"].Int());
    player.Take({price});
    // The old price and coupon count are put aside for BuyHousePack to restore. With p_c 1000, i_c
    // 5 and f_i_c 600, the pack now has full 1000, coupons 5, p_c 600 and i_c 0.
    pack.Merge({{"full", pack["p_c"]}, {"coupons", pack["i_c"]}, {"p_c", pack["f_i_c"]}, {"i_c", 0}});
    return pack.With({{"p_info", TellPaid(player, price)}});
}

DevValue BuyHousePack(DevPlayer& player, const SFSObject& body) {
    DevValue& pack = ActivityState(player, responsiveHouseId)["packs"].Get("p_id", body.GetUtfString("p_id"));
    if (pack["l_t"].Int() < 1) throw DevError(soldOutForNow);
    // The price must be read before the full one is put back below, or the discount would be lost.
    const DevReward price = PriceOfHousePack(pack);
    player.Take({price});
    pack["l_t"] -= 1;
    // An "i_c" of 0 marks the discounted state. The discount holds for one purchase: in the
    // example above p_c returns to 1000 and i_c to 5, so the next one needs coupons again.
    if (pack["i_c"].Int() == 0) pack.Merge({{"p_c", pack["full"]}, {"i_c", pack["coupons"]}});
    const DevValue rewards = player.Give(FromRecords(pack["rwd"]));
    return TellHousePacks(player, body).With({{"p_rwd", rewards}, {"p_info", TellPaid(player, price)}});
}

// The first time is free, and each later one costs more.
DevValue RedrawHouse(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t step = 50;
    DevValue& state = ActivityState(player, responsiveHouseId);
    if (state["redraws"].Int() < 1) throw DevError(soldOutForNow);
    std::vector<DevValue> others, soldOut;
    for (const DevValue& pack : state["packs"]) {
        // What is on the page now can't be drawn again, so a redraw brings other packs.
        if (state["shown"].Contains(pack["p_id"])) continue;
        std::vector<DevValue>& group = pack["l_t"].Int() > 0 ? others : soldOut;
        group.push_back(pack["p_id"]);
    }
    // Sold out packs alone are not worth a redraw, so it is refused before anything is paid.
    if (others.empty()) throw DevError(soldOutForNow);
    const DevReward price{EnumRewardType::R_GOLD, state["price"].Long()};
    player.Take({price});
    // Only packs in stock are shuffled, and the sold out ones go behind them, so the cut below
    // drops those first. With 3 places, 2 in stock and 2 sold out, both in stock stay and one sold
    // out pack follows.
    Random::Shuffle(others);
    others.insert(others.end(), soldOut.begin(), soldOut.end());  // only to fill the page
    // The page keeps its size; the minimum prevents empty ids when fewer packs are left than
    // places.
    others.resize(std::min<size_t>(others.size(), state["shown"].Size()));
    state["shown"] = DevValue::List(others);
    state["redraws"] -= 1;
    state["price"] += step;
    return TellHousePacks(player, body).With({{"p_info", TellPaid(player, price)}});
}

// ---- tasks ----

DevValue HouseTask(const DevValue& task) {
    return {{"id", task["id"].Text()}, {"type", task["type"]},    {"c_n", task["num"]},
            {"m_n", task["goal"]},     {"t_rwd", task["reward"]}, {"is_r", task["state"] == DevTasks::Taken}};
}

DevValue TellHouseTasks(DevPlayer& player, const SFSObject&) {
    DevValue tasks = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, responsiveHouseId)) tasks.Add(HouseTask(task));
    return {{"t", tasks}};
}

DevValue ClaimHouseTask(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("t_id");
    const DevValue rewards = DevTasks::Claim(player, responsiveHouseId, id);
    // The task is read again after the claim so that "is_r" tells its new state, and "t_rwd"
    // becomes what he was really given.
    return HouseTask(DevTasks::Of(player, responsiveHouseId).Get("id", id)).With({{"t_rwd", rewards}});
}

}  // namespace

void AddResponsiveHouseHandlers(DevServer& server) {
    server.Handle("requirent.house.panel.get", TellHousePacks);
    server.Handle("requirent.house.discount.handle", DiscountHousePack);
    server.Handle("requirent.house.rwd.get", BuyHousePack);
    server.Handle("requirent.house.refresh.handle", RedrawHouse);
    server.Handle("requirent.house.task.panel.get", TellHouseTasks);
    server.Handle("requirent.house.task.rwd.get", ClaimHouseTask);
    DevTasks::PushWhenDone(server, responsiveHouseId, "push.responsive.house.point");
    OnActivityLogin(server, responsiveHouseId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        state["deeds"]["login"] += 1;  // not once a day: the task asks for a single login
        element["bulb"] = DevTasks::HasReward(player, responsiveHouseId);
    });
}
