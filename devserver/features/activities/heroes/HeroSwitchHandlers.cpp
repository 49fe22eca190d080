// The growth exchange: two heroes take over each other's level, stars and rank. PaySwitch is here, too.
#include "devserver/features/activities/heroes/SwitchPrices.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Parse.h"
#include "heroes/core/rules/HeroModeConfig.h"

namespace {

constexpr int32_t heroSwitchId = 57131;

int32_t RoundedUp(const DevValue& value, double rate) {
    return static_cast<int32_t>(std::ceil(value.Int() * rate / 100));
}

// Gives a hero a percentage of the other one's star, level and rank, as far as his own limits allow. What the other had
// gained towards the next level and rank comes only with all of it.
// Only the stars are rounded down, as his page has told him.
void TakeOver(DevValue& hero, const DevValue& from, double rate) {
    hero["star"] =
        std::clamp(static_cast<int32_t>(from["star"].Int() * rate / 100), 1, DevHeroes::MaxStarOf(hero["specId"]));
    hero["level"] = std::min(RoundedUp(from["level"], rate), DevHeroes::MaxLevelOf(hero["specId"]));
    hero["rank"] = RoundedUp(from["rank"], rate);
    for (const char* progress : {"rank_exp", "exp"}) hero[progress] = rate < 100 ? 0 : from[progress].Int();
}

// Gives back what went into his awakened skills.
DevValue ForgetAwakeSkills(DevPlayer& player, DevValue& hero) {
    const DevValue returned = DevHeroes::ReturnAwakeSkills(player, hero);
    hero.Remove("awake_skills_info");
    return returned;
}

// Heroes on a march can take part, unlike planes in the air transfer.
DevValue SwitchHeroes(DevPlayer& player, const SFSObject& body) {
    DevValue& terms = ActivityState(player, heroSwitchId);
    DevValue &first = DevHeroes::Hero(player, body.GetUtfString("h_id")),
             &second = DevHeroes::Hero(player, body.GetUtfString("m_id"));
    const HeroModeConfig firstConfig(first["specId"].Int()), secondConfig(second["specId"].Int());
    DevHeroes::Demand(&first != &second && firstConfig.Q() == secondConfig.Q() &&
                      DevHeroes::MaxStarOf(first["specId"]) == DevHeroes::MaxStarOf(second["specId"]));
    // Heroes in "heros" are excluded, while "equips" of the equipment exchange lists those that take part.
    DevHeroes::Demand(!terms["heros"].Contains(first["specId"]) && !terms["heros"].Contains(second["specId"]));

    const bool isPerfect = body.GetInt("type") == 1;
    const DevValue itemsLeft = PaySwitch(player, terms, isPerfect);
    const double rate = isPerfect ? 100 : terms["p"].Double();
    const DevValue before = first;
    TakeOver(first, second, rate);
    TakeOver(second, before, rate);
    DevValue returned;
    for (DevValue* hero : {&first, &second})
        for (const DevValue& record : ForgetAwakeSkills(player, *hero)) returned.Add(record);
    const DevValue reply{{"hs", DevValue::List({first, second})}, {"ra", itemsLeft}, {"t", terms["t"]}};
    return returned.Size() > 0 ? reply.With({{"a_s_f", returned}}) : reply;
}

}  // namespace

DevValue PaySwitch(DevPlayer& player, DevValue& terms, bool isPerfect) {
    // "You have used up all exchanges."
    if (terms["a"].Int() > 0 && terms["t"].Int() < 1) throw DevError("Growth_exchange_14");
    const int32_t itemId = NumberOrZero(terms[isPerfect ? "c_id" : "p_id"].Text());
    if (itemId > 0)
        player.Take({DevReward::Goods(itemId, terms[isPerfect ? "c_n" : "p_n"].Int())});
    else
        player.Take({{EnumRewardType::R_GOLD, terms[isPerfect ? "c_g_n" : "p_g_n"].Int()}});
    terms["t"] -= 1;  // with an "a" of 0 there is no limit, and nobody looks at it
    DevValue itemsLeft{{"item_count_l", player.Gold()}};
    if (itemId > 0)
        itemsLeft.Merge({{"item_id", std::to_string(itemId)},
                         {"item_count", static_cast<int32_t>(player.Count(EnumRewardType::R_GOODS, itemId))}});
    return itemsLeft;
}

void AddHeroSwitchHandlers(DevServer& server) {
    server.Handle("hero.exchange.panel.get",
                  [](DevPlayer& player, const SFSObject&) { return ActivityState(player, heroSwitchId); });
    server.Handle("hero.exchange.handle", SwitchHeroes);
}
