// Packs of vouchers. A period's rewards are paid as soon as he has bought the required number within it.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t vouchersId = 57065;

// Fills in how much he has bought in each period, and how many of each product still bring more.
void CountPurchases(DevPlayer& player, DevValue& element) {
    const DevValue& state = ActivityState(player, vouchersId);
    for (DevValue& period : element["purchase_periods"]) period["np"] = state[period["st"].Text()].Int();
    for (DevValue& product : element["products"])
        if (product.Has("lt"))
            product["lt"] = std::max(0, product["lt"].Int() - state["bought"][product["exchange_id"].Text()].Int());
}

DevValue TellVouchers(DevPlayer& player, const SFSObject&) {
    DevValue reply = DevValue(RunningActivity(player, vouchersId));
    CountPurchases(player, reply);
    return reply.With({{"points", player.Count(EnumRewardType::R_PrerechargePoints)}});
}

DevValue DeliverVouchers(DevPlayer& player, const DevValue& pack) {
    const DevValue before = TellVouchers(player, {});
    const DevValue& product = *before["products"].Find("exchange_id", pack["id"]);
    const bool bringsMore = !product.Has("lt") || product["lt"].Int() > 0;  // only the first "lt" purchases do
    const int32_t points = product["points"].Int();
    int32_t brought = points + (bringsMore ? product["add_point"].Int() : 0);
    DevValue &state = ActivityState(player, vouchersId), bonus = DevValue::List();
    DevValue& bought = state["bought"][pack["id"].Text()];
    bought += 1;
    for (const DevValue& period : before["purchase_periods"]) {
        if (period["st"].Long() > player.Now() || period["et"].Long() <= player.Now()) continue;
        const int32_t had = period["np"].Int();  // only vouchers that he buys count, not those on top
        state[period["st"].Text()] = had + points;
        const std::string needs = period["mp"].Text(), brings = period["bp"].Text();
        const std::vector<std::string_view> marks = Split(needs, ';'), vouchers = Split(brings, ';');
        for (size_t i = 0; i < marks.size(); ++i) {
            const int64_t mark = DevValue(marks[i]).Long();
            if (mark <= had || mark > had + points) continue;
            brought += DevValue(vouchers.at(i)).Int();
            bonus.Add(player.Give(FromRecords(period["bi"].At(static_cast<int32_t>(i)))));
        }
    }
    player.Give({{EnumRewardType::R_PrerechargePoints, brought}});
    return TellVouchers(player, {}).With({{"bonus_item", bonus}});
}

}  // namespace

void AddPreRechargeHandlers(DevServer& server) {
    server.Handle("christmas.2018.prepaid.info", TellVouchers);
    server.OnPack(vouchersId, {.Deliver = DeliverVouchers});
}
