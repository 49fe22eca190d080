// The blueprint workshop: "kept"."workshop" has his materials ("m") and cooldown ("n_t"), and the recipes. Its coins
// ("ex_p") are the points that the exchange store takes.

#include "devserver/DevHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace {
namespace Workshop {

// Both are in milliseconds. A draw is accepted up to a second before the cooldown ends, in case
// the client's clock runs ahead.
constexpr int64_t drawCooldown = 4 * DateTime::Hour, clocksDiffer = 1000;

DevValue& WorkshopOf(DevPlayer& player) { return player.Kept["workshop"]; }
DevValue WithPoints(DevPlayer& player, const DevValue& reply) {
    return reply.With({{"ex_p", player.Count(EnumRewardType::R_ExchangeStorePoint)}});
}
DevValue CountOf(const DevValue& material) { return {{"i", material["i"].Int()}, {"c", material["c"].Int()}}; }

// He gets one piece of the material that he names, plus the points that it is worth. The cooldown
// is shared by all materials, and it is checked before anything changes.
DevValue Draw(DevPlayer& player, const SFSObject& body) {
    DevValue& material = WorkshopOf(player)["m"].Get("i", body.GetUtfString("id"));
    if (WorkshopOf(player)["n_t"].Long() > player.Now() + clocksDiffer) throw DevError("server_workshop_cooldown");
    material["c"] += 1;
    const DevValue drawn = CountOf(material);
    player.Give({{EnumRewardType::R_ExchangeStorePoint, material["ex_p_c"].Long()}});
    WorkshopOf(player)["n_t"] = player.Now() + drawCooldown;
    // The points are read after Give, so the reply has the new total.
    return WithPoints(player, {{"n_t", WorkshopOf(player)["n_t"]}, {"m", drawn}});
}

DevValue TellRecipes(DevPlayer& player, const SFSObject& body) {
    // A copy, so that filtering by "t" leaves his own recipes whole.
    DevValue recipes = WorkshopOf(player)["recipes"];
    recipes.RemoveIf([&](const DevValue& recipe) { return recipe["t"].Int() != body.GetInt("t"); });
    return {{"d_array", recipes}};
}

// Draws by the weights that the page shows as chances.
int32_t DrawnFrom(const DevValue& chances) {
    // Each chance is a pair of item and weight. With weights of 70 and 30, the first is drawn in
    // 70 of 100 cases on average. The place in this list must stay that of the chance.
    std::vector<int64_t> weights;
    for (const DevValue& chance : chances) weights.push_back(ParsePairs(chance.Text()).at(0).second);
    return ParsePairs(chances.At(Random::Weighted(weights)).Text()).at(0).first;
}

DevValue Craft(DevPlayer& player, const SFSObject& body) {
    DevValue& recipe = WorkshopOf(player)["recipes"].Get("d_id", body.GetUtfString("d_id"));
    // The materials are counted down in a copy. If the second one is lacking, the refusal leaves
    // the first untouched.
    DevValue materials = WorkshopOf(player)["m"], counts = DevValue::List();
    for (const DevValue& need : recipe["pulp_a"])
        for (auto [id, count] : ParsePairs(need.Text())) {
            DevValue& material = materials.Get("i", id);
            material["c"] -= count;
            if (material["c"].Int() < 0) throw DevError("paper_made_12");  // "You don't have enough..."
            counts.Add(CountOf(material));
        }
    // Only now, with all needs met, does the copy replace his store.
    WorkshopOf(player)["m"] = materials;
    return {{"p_i_a", counts}, {"rwd", player.Give({DevReward::Goods(DrawnFrom(recipe["w_a"]), 1)})}};
}

}  // namespace Workshop
}  // namespace

void AddWorkshopHandlers(DevServer& server) {
    // Opens the page with the materials; the cooldown comes with the next request.
    server.Handle("drawing.mix.data.prepare", [](DevPlayer& player, const SFSObject&) {
        return Workshop::WithPoints(player, Workshop::WorkshopOf(player).Only({"m", "d_box"}));
    });
    server.Handle("drawing.mix.pulp.panel", [](DevPlayer& player, const SFSObject&) {
        return Workshop::WithPoints(player, Workshop::WorkshopOf(player).Only({"n_t"}));
    });
    server.Handle("drawing.mix.get.pulp", Workshop::Draw);
    server.Handle("drawing.mix.panel.get", Workshop::TellRecipes);
    server.Handle("drawing.mix.troop.design.item", Workshop::Craft);
}
