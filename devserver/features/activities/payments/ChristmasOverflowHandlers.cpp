// The Christmas overflow: after recharging a certain sum he can take packs of a given price for free. Each day with a
// large enough recharge counts towards the boxes.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/progression/ShopHandlers.h"

namespace {
namespace Overflow {

constexpr int32_t overflowId = 57232;

// He has recharged "ct" dollars, and at least "dcg" on "cd" days. A price in "ta" needs "tc" dollars, and "lt" packs of
// it are left; a box in "aa" needs "t" days.

DevValue& DollarsToday(DevPlayer& player, DevValue& state) { return DevTasks::Today(player, state)["dollars"]; }

bool IsExchangeable(const DevValue& state, const DevValue& entry) {
    return state["ct"].Int() >= entry["tc"].Int() && entry["lt"].Int() > 0;
}

DevValue Products(const DevValue& state) {
    std::vector<DevValue> products;
    for (const DevValue& entry : state["ta"])
        if (IsExchangeable(state, entry)) products.push_back(entry["p_id"]);
    return DevValue::List(products, SFSType::UtfStringArray);
}

bool CanOpen(const DevValue& state, const DevValue& box) {
    return !box["r"].Bool() && state["cd"].Int() >= box["t"].Int();
}

bool HasBox(const DevValue& state) {
    return std::ranges::any_of(state["aa"], [&](const DevValue& box) { return CanOpen(state, box); });
}

DevRewards LeftBoxes(DevPlayer& player) {
    const DevValue& state = ActivityState(player, overflowId);
    return RewardsOf(state["aa"], "ra", [&](const DevValue& box) { return CanOpen(state, box); });
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, overflowId);
    return state.Only({"is_g", "cd", "ct", "dcg", "ta", "aa"}).With({{"ctt", DollarsToday(player, state).Int()}});
}

DevValue ClaimFreePack(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, overflowId);
    const std::string id = body.GetUtfString("e_id");
    const std::string product = player["exchange"].Get("id", id)["product_id"].Text();
    const auto entry = std::ranges::find_if(
        state["ta"], [&](const DevValue& each) { return each["p_id"] == product && IsExchangeable(state, each); });
    if (entry == state["ta"].end()) throw DevError(claimedAlready);
    const DevValue contents = GivePack(player, id);  // if it is refused, it costs him nothing
    (*entry)["lt"] -= 1;
    return contents.With({{"ce", Products(state)}});
}

DevValue OpenBox(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, overflowId);
    DevValue& box = state["aa"].Get("id", body.GetUtfString("id"));
    if (!CanOpen(state, box)) throw DevError(claimedAlready);
    box["r"] = true;
    const DevValue rewards = player.Give(FromRecords(box["ra"]));
    return {{"ra", rewards}, {"aa", state["aa"]}};
}

DevValue CountRecharge(DevPlayer& player, const DevValue& pack) {
    DevValue& state = ActivityState(player, overflowId);
    DevValue& today = DollarsToday(player, state);
    // Rounded to whole dollars, as the page shows them: 4.99 counts as 5.
    const int32_t dollars = static_cast<int32_t>(std::lround(pack["dollar"].Double())), needed = state["dcg"].Int();
    if (dollars < 1) return {};
    if (today.Int() < needed && today.Int() + dollars >= needed) state["cd"] += 1;
    today += dollars;
    state["ct"] += dollars;
    player.Push("push.christmas.exchange", {{"ce", Products(state)}, {"bulb", HasBox(state)}});
    return {};
}

}  // namespace Overflow
}  // namespace

void AddChristmasOverflowHandlers(DevServer& server) {
    using namespace Overflow;
    server.Handle("get.christmas.recharge.info", TellPanel);
    server.Handle("pay.christmas.recharge", ClaimFreePack);
    server.Handle("get.christmas.recharge.reward", OpenBox);
    MailWhatIsLeft(server, overflowId, LeftBoxes);
    server.OnPack(overflowId, {.Hear = CountRecharge});
    // Its only stage ends with the event ("r_et"). Packs that he hasn't taken by then are lost, and the page says so.
    OnActivityLogin(
        server, overflowId,
        [](DevPlayer&, DevValue& element, DevValue& state) {
            element.Merge({{"ce", Products(state)}, {"bulb", HasBox(state)}, {"r_et", element["endTime"]}});
        },
        /*alsoBefore=*/true);
}
