// The lucky cat. It gives back between "rmin" and "rmax" times what it took, and seldom much.
// Each of "tt" times takes "fg" gold; a month card adds "bt" times. "lt" of them are used.
// The page promises up to "mg", which must be "rmax" times "fg".
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/payments/CardHandlers.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t luckyCatId = 57084;

const DevValue& RulesOfCat(DevPlayer& player) { return std::as_const(player.Kingdom())["luckyCat"]; }

DevValue TellCat(DevPlayer& player, const SFSObject&) {
    return RulesOfCat(player).With({{"lt", ActivityState(player, luckyCatId)["fed"].Int()}});
}

DevValue FeedCat(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = RulesOfCat(player);
    DevValue& state = ActivityState(player, luckyCatId);
    if (state["fed"].Int() >= rules["tt"].Int() + (DevCards::HasMonthCard(player) ? rules["bt"].Int() : 0))
        throw DevError("163896");  // "Come back next time"
    const int32_t price = rules["fg"].Int();
    player.Take({{EnumRewardType::R_GOLD, price}});
    const double luck = std::pow(Random::Range(0.0f, 1.0f), 4);
    const int32_t gold =
        static_cast<int32_t>(std::lround(price * std::lerp(rules["rmin"].Double(), rules["rmax"].Double(), luck)));
    player.Give({{EnumRewardType::R_GOLD, gold}});
    state["fed"] += 1;
    return {{"refresh", TellCat(player, body)}, {"gold", player.Gold()}, {"ag", gold}};
}

}  // namespace

void AddLuckyCatHandlers(DevServer& server) {
    server.Handle("plutus.cat.info", TellCat);
    server.Handle("plutus.cat.feed", FeedCat);
    OnActivityLogin(server, luckyCatId,
                    [](DevPlayer&, DevValue& element, DevValue& state) { element["bulb"] = state["fed"].Int() == 0; });
}
