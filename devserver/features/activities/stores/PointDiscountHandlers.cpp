// The point discount season: any purchase earns points, and a pack of the shop is sold as the product of the step that
// he has paid for.
#include "devserver/features/activities/stores/PointDiscountHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"
#include "progression/purchases/IapTypes.h"

namespace {

constexpr int32_t pointDiscountId = 57230;

const DevValue& RulesOfSeason(DevPlayer& player) { return std::as_const(player.Kingdom())["pointDiscount"]; }

DevValue TellSeason(DevPlayer& player) {
    const DevValue& state = ActivityRecord(player, pointDiscountId);
    DevValue reduced = DevValue::List();
    for (const std::string& pack : state["reduced"].Keys())
        reduced.Add({{"e_id", pack}, {"p_id", state["reduced"][pack]}});
    return {{"p", state["points"]}, {"d_a", reduced}};
}

struct Step {  // the product that a pack is sold as for these points
    std::string Product;
    int32_t Points;
};

// The first one for a pack that is sold as itself; none after the last.
std::optional<Step> StepAfter(const DevValue& row, const std::string& product) {
    const std::string list = row["ps"].Text();
    const std::vector<std::string_view> products = Split(list, ',');
    const std::vector<int32_t> points = ParseNumbers(row["ss"].Text(), ',');
    const auto present = std::ranges::find(products, product);
    const size_t next = present == products.end() ? 0 : present - products.begin() + 1;
    if (next >= products.size()) return std::nullopt;
    return Step{std::string(products[next]), points.at(next)};
}

DevValue ReducePack(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("e_id");
    DevValue& state = ActivityState(player, pointDiscountId);
    const DevValue pack = player["exchange"].Get("id", id);
    const bool isTrigger = EnumIapType{pack["type"].Int()} == EnumIapType::Trigger;  // others show no steps
    const DevValue* row = isTrigger ? RulesOfSeason(player)["steps"].Find("o_p_id", pack["product_id"]) : nullptr;
    if (!row) throw DevError("server_no_such_thing");
    const std::optional<Step> step = StepAfter(*row, ProductInSeason(player, pack));
    // "n_p" is the price that he has seen: he pays no other.
    if (!step || step->Points != body.EnsureGetInt("n_p")) throw DevError(soldOutForNow);
    if (state["points"].Int() < step->Points) throw DevError("161117");  // "Your score isn't enough for that."
    state["points"] -= step->Points;
    state["reduced"][id] = step->Product;
    return TellSeason(player);
}

DevValue EarnSeasonPoints(DevPlayer& player, const DevValue& pack) {
    DevValue& points = ActivityState(player, pointDiscountId)["points"];
    points += RulesOfSeason(player)["points"][pack["product_id"].Text()].Int();
    player.Push("exchange.discount.add.point", {{"p", points}});
    return {};
}

}  // namespace

std::string ProductInSeason(DevPlayer& player, const DevValue& pack) {
    const std::string fullPriceProduct = pack["product_id"].Text();
    if (!IsActivityRunning(player, pointDiscountId)) return fullPriceProduct;
    const DevValue& reduced = std::as_const(ActivityState(player, pointDiscountId))["reduced"][pack["id"].Text()];
    return reduced.IsNone() ? fullPriceProduct : reduced.Text();
}

void AddPointDiscountHandlers(DevServer& server) {
    server.Handle("exchange.discount", ReducePack);
    server.OnPack(pointDiscountId, {.Hear = EarnSeasonPoints});
    OnActivityLogin(
        server, pointDiscountId,
        [](DevPlayer& player, DevValue& element, DevValue&) {
            const DevValue& rules = RulesOfSeason(player);
            DevValue points = DevValue::List();
            for (const std::string& product : rules["points"].Keys())
                points.Add({{"p_id", product}, {"a_p", rules["points"][product]}});
            element.Merge(TellSeason(player)).Merge({{"p_a", points}, {"c_a", rules["steps"]}});
        },
        /*alsoBefore=*/true);
}
