// What a player has of heroes, cards, pieces and materials: most of DevHeroes.h.
#include "devserver/DevHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace DevHeroes {

DevValue& AnyHero(DevPlayer& player, const std::string& uuid) { return player["herolist"].Get("uuid", uuid); }

DevValue& Hero(DevPlayer& player, const std::string& uuid) {
    DevValue& hero = AnyHero(player, uuid);
    // Compares by the order of the enum: each status after Expeditions is refused, so the place of
    // a new status there decides whether such a hero can be used.
    Demand(EnumHeroStatus{hero["status"].Int()} <= EnumHeroStatus::Expeditions);
    return hero;
}

DevValue* Fighter(DevPlayer& player, const DevValue& uuid) {
    if (DevValue* own = player["herolist"].Find("uuid", uuid)) return own;
    // The hero on trial is kept outside "herolist", so the functions that search only that list
    // don't find him. Asked with Has first, as most lookups by key assume that the entry is there.
    if (!player.Data.Has("experience_hero")) return nullptr;
    DevValue& lent = player["experience_hero"];
    return lent["uuid"] == uuid ? &lent : nullptr;
}

DevValue& IdleHero(DevPlayer& player, const std::string& uuid) {
    DevValue& hero = Hero(player, uuid);
    // He must have status 0, hold no office and not be locked by the player. Hero alone would
    // still let through one who is on an expedition.
    Demand(!hero["status"].Bool() && !hero["officer"].Bool() && !hero["lock_by_user"].Bool());
    return hero;
}

DevValue& AddHero(DevPlayer& player, int32_t specId, int32_t star, int32_t level) {
    // The kind is stored as text, the other values as numbers. The result refers to the record in
    // the list, so callers can go on filling it, as ExchangeHero does with the rank.
    return player["herolist"].Add({{"uuid", player.NewUuid()},
                                   {"specId", std::to_string(specId)},
                                   {"star", star},
                                   {"level", level},
                                   {"rank", 1}});
}

ExchangedHero ExchangeHero(DevPlayer& player, const std::string& uuid, int32_t specId) {
    const DevValue oldHero = IdleHero(player, uuid);
    // Progress is cut to what the new kind allows: 5 stars become 4 if its highest is 4, and the
    // level is held to the cap of that highest star.
    const int32_t star = std::min(oldHero["star"].Int(), MaxStarOf(specId)),
                  level = std::min(oldHero["level"].Int(), MaxLevelOf(specId));
    // Reckoned while the old hero is still in the list; the new one starts without awake skills
    // and gets a uuid of his own.
    const DevValue returned = ReturnAwakeSkills(player, oldHero);
    player["herolist"].RemoveWhere("uuid", oldHero["uuid"]);
    DevValue& hero = AddHero(player, specId, star, level);
    hero["rank"] = oldHero["rank"];
    hero["rank_exp"] = oldHero["rank_exp"].Int();
    return {hero, returned};
}

DevValue& Cards(DevPlayer& player, int32_t cardId) {
    DevValue& cards = player[HeroRankCardInfo::IsRankCard(cardId) ? "h_rank_l" : "h_exp_l"].Ensure("i", cardId);
    // Writes the count back as a number, so that a newly created entry has a "c" as well.
    cards["c"] = cards["c"].Int();
    return cards;
}

DevValue& Pieces(DevPlayer& player, int32_t specId) {
    const std::string partId = std::to_string(HeroSpec::GetHeroPieceIdBySpecId(specId));
    // Stacks are found by "partId", which is text, so the number is converted first. A new stack
    // gets a uuid made from the kind, such as "pieces-7" for kind 7, and ComposeHeroes finds it by
    // that.
    if (DevValue* stack = player["heroPartList"].Find("partId", partId)) return *stack;
    return player["heroPartList"].Add({{"uuid", Format("pieces-{0}", specId)}, {"partId", partId}, {"count", 0}});
}

DevValue& Material(DevPlayer& player, const std::string& key) {
    // Keys may come straight from the client; without this test an unknown one would reach
    // "resource".
    if (HeroMaterialConfig::Find(key).Key.empty()) throw DevError("server_lacks_items");
    return player["resource"][key];
}

int32_t ComposeRate(DevPlayer& player, const std::string& key) {
    const HeroMaterialConfig::Material& lower = HeroMaterialConfig::Find(key);
    const bool isStone = lower.Type == HeroMaterialConfig::EnumMaterialType::Type_TongYong;
    // Stones have one rate for all levels. In the other series the name joins the two levels: from
    // 2 to 3 it is "rate23".
    return player["hero_evolve_resource_rate"]
                 [isStone ? "rateStone" : Format("rate{0}{1}", lower.Level, lower.Level + 1)]
                     .Int();
}

void Need(const DevValue& count, int64_t amount) {
    // Negative amounts are refused, too, because subtracting one would add to the stock. Callers
    // that take amounts from the client rely on this.
    if (amount < 0 || count.Long() < amount) throw DevError("server_lacks_items");
}

namespace {

// A record can hold only one hero: the others of the same gift are pushed.
DevValue GiveHeroBox(DevPlayer& player, const DevReward& reward) {
    const int32_t specId = HeroSpec::GetSafeHeroSpecId(reward.Id);
    if (!HeroCardInfo::IsHero(specId)) {
        // An id that isn't a hero's is a card's; Cards chooses the list by its kind.
        Cards(player, specId)["c"] += reward.Count;
        return {{"value", {{"i", specId}, {"c", static_cast<int32_t>(reward.Count)}}}};
    }
    const int32_t longId = specId == reward.Id ? 1001 : reward.Id;  // star 1 and level 1, or those in a long id
    const auto addNext = [&] {
        return AddHero(player, specId, HeroSpec::GetHeroStarByLongId(longId), HeroSpec::GetHeroLevelByLongId(longId));
    };
    // Starts from 1 because the last hero goes into the record itself: of 3 heroes, two are pushed
    // and one is returned.
    for (int64_t i = 1; i < reward.Count; ++i) player.Push("push.hero.info", addNext());
    return {{"value", addNext()}};
}

DevValue GivePieces(DevPlayer& player, const DevReward& reward) {
    DevValue& stack = Pieces(player, HeroSpec::GetHeroSpecIdByPieceId(reward.Id));
    stack["count"] += reward.Count;
    // "count" is the new total of the stack, and "rewardAdd" what this gift has added.
    return {{"value", stack.With({{"rewardAdd", static_cast<int32_t>(reward.Count)}})}};
}

DevValue GiveMaterial(DevPlayer& player, const DevReward& reward) {
    const std::string& key = HeroMaterialConfig::FindByItemId(reward.Id).Key;
    Material(player, key) += reward.Count;
    player.PushPurse();
    return {{"value", {{"itemId", key}, {"rewardAdd", static_cast<int32_t>(reward.Count)}}}};
}

DevValue BuySpace(DevPlayer& player, const SFSObject&) {
    // Places are sold in fixed lots. A lot that would go beyond the maximum is refused as a whole,
    // before any gold is taken.
    const int32_t places = player["heroSpaceBuyNumber"].Int();
    // "There is no more room for heroes."
    if (player["heroSpace"].Int() + places > player["heroSpaceBuyMax"].Int()) throw DevError("137567");
    player.Take({{EnumRewardType::R_GOLD, player["heroSpaceBuyCostGold"].Long()}});
    player["heroSpace"] += places;
    return {};
}

DevValue TurnLock(DevPlayer& player, const SFSObject& body) {
    // Uses AnyHero, so the lock of a captured hero can be turned as well.
    DevValue& lock = AnyHero(player, body.GetUtfString("uid"))["lock_by_user"];
    lock = lock.Bool() ? 0 : 1;
    return {{"lock", lock.Bool()}};
}

DevValue ComposeMaterial(DevPlayer& player, const SFSObject& body) {
    const HeroMaterialConfig::Material& lower = HeroMaterialConfig::Find(body.GetUtfString("need_resource"));
    const int64_t composed = body.GetInt("compose_num"), spent = body.GetInt("need_num");
    const int32_t rate = ComposeRate(player, lower.Key);
    // The client sends both amounts, and they must agree with the rate: at 4 for one, 3 composed
    // need exactly 12 spent. The target must be the very next material of the series.
    if (lower.Upper.empty() || lower.Upper != body.GetUtfString("compose_resource") || spent != composed * rate)
        throw DevError("server_lacks_items");
    // Also stops negative numbers, which can agree with the rate: -1 composed and -4 spent at a
    // rate of 4.
    Need(Material(player, lower.Key), spent);
    Material(player, lower.Key) -= spent;
    Material(player, lower.Upper) += composed;
    return {};
}

}  // namespace
}  // namespace DevHeroes

void AddHeroHandlers(DevServer& server) {
    server.OnGive(EnumRewardType::R_HEROBOX, DevHeroes::GiveHeroBox);
    server.OnGive(EnumRewardType::R_HEROPIECE, DevHeroes::GivePieces);
    server.OnGive(EnumRewardType::R_HERO_MATERIAL, DevHeroes::GiveMaterial);
    server.Handle("hero.buyspace", DevHeroes::BuySpace);
    server.Handle("user.hero.consume.lock", DevHeroes::TurnLock);
    server.Handle("compose.hero.evolve", DevHeroes::ComposeMaterial);
}
