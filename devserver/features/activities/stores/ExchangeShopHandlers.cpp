// The exchange shop. A refresh shows the next rows of the list's pool.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {
namespace ExchangeShops {

// Keeps two lists, "1" and "2", each a pool of rows of which a window is on show. The handlers
// reach a list through ListOf, which first credits the free refreshes that have come back.
// RefreshList moves the window on for a free refresh or a price, and both exchange handlers accept
// only rows that RowsOf shows now. CheckRow holds the limits, and ExchangeRow charges and counts,
// but leaves it to its caller to give the rewards.
constexpr int32_t shopId = 57060;

// Free refreshes come back one after the other. When all are there, the time of the last one stays: it lights
// the red dot.
DevValue& ListOf(DevPlayer& player, const DevValue& type) {
    DevValue& state = ActivityState(player, shopId);
    DevValue& list = state["lists"].Get("t", type);
    const int64_t refillMs = state["hours"].Long() * HourMs;
    // On first use a list gets one free refresh, and the clock starts for the next.
    if (!list.Has("free")) list.Merge({{"free", 1}, {"freeAt", player.Now() + refillMs}});
    const int32_t maxFree = state["fmax"].Int();
    while (list["free"].Int() < maxFree && list["freeAt"].Long() <= player.Now()) {
        list["free"] += 1;
        // Adding to the old time, not to now, loses no waiting time. With "fmax" 3, one free
        // refresh and 8 hours each, a visit 17 hours after the start credits two: the first moves
        // the time from hour 8 to 16, the second leaves it there.
        if (list["free"].Int() < maxFree) list["freeAt"] += refillMs;
    }
    return list;
}

// How many he has had of the day's "rcbm" exchanges, and of "rmax" refreshes for "rp" vouchers or "rg" gold.
DevValue& TodayOf(DevPlayer& player, DevValue& list) { return DevTasks::Today(player, list); }

// The rows that the page shows now, in its order.
std::vector<DevValue*> RowsOf(DevPlayer& player, DevValue& list) {
    std::vector<DevValue*> rows;
    // A pool smaller than the page is shown once through, so no row appears twice. The window
    // wraps: with 10 rows in the pool, 4 on the page and "from" at 8, it shows rows 8, 9, 0 and 1.
    // The pointers lead into the stored pool, so counts written through them are kept.
    const int32_t count = std::min(ActivityState(player, shopId)["rows"].Int(), list["pool"].Size());
    for (int32_t i = 0; i < count; ++i)
        rows.push_back(&list["pool"].At((list["from"].Int() + i) % list["pool"].Size()));
    return rows;
}

DevValue TellShop(DevPlayer& player, const SFSObject&) {
    DevValue reply{{"fmax", ActivityState(player, shopId)["fmax"]}};
    for (const char* type : {"1", "2"}) {
        // Both lists share one reply, told apart by the type at the end of the key, such as "com1"
        // and "com2".
        const auto key = [type](const std::string& name) { return name + type; };
        DevValue& list = ListOf(player, type);
        DevValue rows = DevValue::List();
        const DevValue& today = TodayOf(player, list);
        for (const DevValue* row : RowsOf(player, list)) rows.Add(row->With({{"num", (*row)["num"].Int()}}));
        reply[key("com")] = rows;
        reply[key("ft")] = list["free"];
        reply[key("rt")] = list["freeAt"];
        reply[key("rc")] = today["paid"].Int();
        for (const char* same : {"rmax", "rg", "rp", "rcbm"}) reply[key(same)] = list[same];
        reply[key("rcbc")] = today["exchanged"].Int();
    }
    return reply;
}

// Vouchers go before gold: with "rp" 2 and "rg" 50 a refresh costs 2 vouchers, and gold is asked
// only when "rp" isn't positive.
DevReward PriceOfRefresh(const DevValue& list) {
    if (list["rp"].Int() > 0) return {EnumRewardType::R_PrerechargePoints, list["rp"].Long()};
    return {EnumRewardType::R_GOLD, list["rg"].Long()};
}

DevValue RefreshList(DevPlayer& player, const SFSObject& body) {
    DevValue &list = ListOf(player, body.GetInt("t")), &today = TodayOf(player, list);
    if (list["free"].Int() > 0) {
        // While the list is full its time stays in the past. Without a new start here, ListOf
        // would give the spent refresh back at the next call.
        if (list["free"] == ActivityState(player, shopId)["fmax"])
            list["freeAt"] = player.Now() + ActivityState(player, shopId)["hours"].Long() * HourMs;
        list["free"] -= 1;
    } else {
        if (today["paid"].Int() >= list["rmax"].Int()) throw DevError(soldOutForNow);
        player.Take({PriceOfRefresh(list)});
        today["paid"] += 1;
    }
    // Moves on by the page's size and wraps: from 8, with 4 rows shown of 10, the next page begins
    // at 2.
    list["from"] = (list["from"].Int() + ActivityState(player, shopId)["rows"].Int()) % list["pool"].Size();
    // The row limits begin again for the whole pool, also for rows that weren't on show. The day's
    // count of exchanges goes on.
    for (DevValue& row : list["pool"]) row.Remove("num");
    return {{"gold", player.Gold()}, {"point", player.Count(EnumRewardType::R_PrerechargePoints)}};
}

DevReward RewardOf(const DevValue& record, int64_t times) {
    return {EnumRewardType{record["type"].Int()}, record["item_count"].Long() * times, record["item_id"].Int()};
}

DevRewards CostsOf(const DevValue& row, int64_t times) {
    DevRewards costs;
    for (const char* key : {"sources1", "sources2"})
        if (row.Has(key)) costs.push_back(RewardOf(row[key], times));
    return costs;
}

DevValue TellLeft(DevPlayer& player, const DevReward& cost) { return player.StockLeft(cost.Type, cost.Id); }

// A row without a positive "total_num" has no limit of its own, but the day's "rcbm" still holds.
// With a "total_num" of 5 and 3 made, 2 more pass and 3 don't. The sums are made in 64 bits, so a
// huge count can't wrap around.
void CheckRow(DevPlayer& player, DevValue& list, const DevValue& row, int64_t times) {
    if (times < 1) throw DevError("server_no_such_thing");
    if (row["total_num"].Int() > 0 && row["num"].Int() + times > row["total_num"].Int()) throw DevError(soldOutForNow);
    if (TodayOf(player, list)["exchanged"].Int() + times > list["rcbm"].Int()) throw DevError("exchange_max_tips");
}

// The check stands before the payment, and the row's count and the day's count go up together,
// since CheckRow reads both the next time.
DevRewards ExchangeRow(DevPlayer& player, DevValue& list, DevValue& row, int64_t times) {
    CheckRow(player, list, row, times);
    player.Take(CostsOf(row, times));
    row["num"] += times;
    TodayOf(player, list)["exchanged"] += times;
    return {RewardOf(row["sources3"], times)};
}

DevValue ExchangeOne(DevPlayer& player, const SFSObject& body) {
    DevValue& list = ListOf(player, body.GetInt("t"));
    for (DevValue* row : RowsOf(player, list)) {
        // Only rows on show are searched, so one that a refresh has moved away is refused.
        if ((*row)["cid"] != DevValue(body.GetInt("cid"))) continue;
        const DevValue rewards = player.Give(ExchangeRow(player, list, *row, body.GetInt("n")));
        DevValue reply{{"rewards", rewards}};
        for (const char* key : {"sources1", "sources2"})
            if (row->Has(key)) reply[key] = TellLeft(player, RewardOf((*row)[key], 1));
        return reply;
    }
    throw DevError("server_no_such_thing");
}

// Makes several exchanges at once; none of them when he can't pay for all.
DevValue ExchangeAll(DevPlayer& player, const SFSObject& body) {
    struct Part {
        DevValue *list, *row;
        int64_t times;
    };
    std::vector<Part> parts;
    DevRewards costs, rewards;
    int64_t count = 0;  // all are rows of one list
    for (const SFSObject& each : body.GetSFSArray("data").Objects()) {
        DevValue& list = ListOf(player, each.GetInt("t"));
        const std::vector<DevValue*> rows = RowsOf(player, list);
        const int32_t place = each.GetInt("cids");  // unlike "cid", which is the row's id
        if (place < 0 || place >= std::ssize(rows)) throw DevError("server_no_such_thing");
        count += each.GetInt("n");
        CheckRow(player, list, *rows[place], each.GetInt("n"));
        // CheckRow sees only what is already stored, so the parts must be added up here. With
        // "rcbm" 10 and 8 made, two parts of 2 each pass alone, but together they make 12.
        if (TodayOf(player, list)["exchanged"].Int() + count > list["rcbm"].Int()) throw DevError("exchange_all_tips");
        parts.push_back({&list, rows[place], each.GetInt("n")});
        Append(costs, CostsOf(*rows[place], each.GetInt("n")));
    }
    // All costs are checked together before the first part is charged, since parts may draw on the
    // same item.
    if (!player.Has(costs)) throw DevError("server_lacks_items");
    for (const Part& part : parts) Append(rewards, ExchangeRow(player, *part.list, *part.row, part.times));
    const DevValue rewardRecords = player.Give(rewards);
    DevValue itemsLeft = DevValue::List();
    for (const DevReward& cost : costs) itemsLeft.Add(TellLeft(player, cost));
    return {{"rewards", rewardRecords}, {"sources", itemsLeft}};
}

}  // namespace ExchangeShops
}  // namespace

void AddExchangeShopHandlers(DevServer& server) {
    server.Handle("act.change.buy.info", ExchangeShops::TellShop);
    server.Handle("act.change.buy.refresh", ExchangeShops::RefreshList);
    server.Handle("act.change.buy.compose", ExchangeShops::ExchangeOne);
    server.Handle("act.change.buy.all.compose", ExchangeShops::ExchangeAll);
}
