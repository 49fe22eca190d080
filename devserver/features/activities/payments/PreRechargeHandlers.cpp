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

// Which of a period's marks this purchase reaches, from 0. Only vouchers that he buys count, not those on top.
std::vector<int32_t> MarksReached(const DevValue& period, int32_t points) {
    const int32_t before = period["np"].Int();
    const std::vector<int32_t> marks = ParseNumbers(period["mp"].Text(), ';');
    std::vector<int32_t> reached;
    for (int32_t index = 0; index < std::ssize(marks); ++index)
        if (marks[index] > before && marks[index] <= before + points) reached.push_back(index);
    return reached;
}

DevValue DeliverVouchers(DevPlayer& player, const DevValue& pack) {
    const DevValue before = TellVouchers(player, {});
    const DevValue& product = *before["products"].Find("exchange_id", pack["id"]);
    const bool bringsMore = !product.Has("lt") || product["lt"].Int() > 0;  // only the first "lt" purchases do
    const int32_t points = product["points"].Int();
    int32_t brought = points + (bringsMore ? product["add_point"].Int() : 0);
    DevValue& state = ActivityState(player, vouchersId);
    DevValue bonus = DevValue::List();
    DevValue& bought = state["bought"][pack["id"].Text()];
    bought += 1;
    for (const DevValue& period : before["purchase_periods"]) {
        if (period["st"].Long() > player.Now() || period["et"].Long() <= player.Now()) continue;
        state[period["st"].Text()] = period["np"].Int() + points;
        const std::vector<int32_t> vouchers = ParseNumbers(period["bp"].Text(), ';');
        for (const int32_t mark : MarksReached(period, points)) {
            brought += vouchers.at(mark);
            bonus.Add(player.Give(FromRecords(period["bi"].At(mark))));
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
