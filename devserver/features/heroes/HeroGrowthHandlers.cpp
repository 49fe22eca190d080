// Heroes rise in level, star and rank, are made of pieces, recycled and rated; the player's power follows them.

#include "config/combat/HeroSkillTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/core/Random.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace DevHeroes::Growth {
namespace {

template <class Table>
const auto& RowOf(int32_t id) {
    // An id without a row refuses the command, so callers can use the row without a check of their
    // own, also for ids that the client has sent.
    const auto row = Table::GetDataById(id);
    Demand(bool(row));
    return *row;
}

const HeroConfigLine& KindOf(const DevValue& hero) { return RowOf<HeroConfig>(hero["specId"].Int()); }
int32_t LevelCap(int32_t star) { return RowOf<Hero_StarConfig>(star).New_Max_Lv; }

// Turns experience into levels by a table, up to a cap.
template <class Table>
void Climb(DevValue& level, DevValue& exp, int64_t gain, int32_t cap) {
    // The price of a level stands in the row of the level to be reached, and what is left carries
    // over. With 30 stored, a gain of 200 and prices of 100 and 120: 230 - 100 = 130, 130 - 120 =
    // 10, so two levels up and 10 kept.
    int64_t experience = exp.Long() + gain;
    while (level.Int() < cap && experience >= RowOf<Table>(level.Int() + 1).Exp) {
        experience -= RowOf<Table>(level.Int() + 1).Exp;
        level += 1;
    }
    // At the cap the rest is dropped, not saved for a later and higher cap.
    exp = level.Int() < cap ? static_cast<int32_t>(experience) : 0;
}

void NeedCards(DevPlayer& player, const DevValue& cards, bool (*isOfKind)(int32_t)) {
    // Checks the whole list and spends nothing. A second entry of the same id is refused because
    // each is held against the full stock: two entries of 3 would both pass with only 4 in stock.
    for (const DevValue& card : cards) {
        Demand(isOfKind(card["i"].Int()) && cards.Find("i", card["i"]) == &card);  // listed once
        Need(Cards(player, card["i"].Int())["c"], card["c"].Long());
    }
}

// The heroes of this list who may be consumed, each once.
std::vector<DevValue> SpareHeroes(DevPlayer& player, const std::vector<std::string>& uuids) {
    std::vector<DevValue> heroes;
    for (const std::string& uuid : uuids) {
        heroes.push_back(IdleHero(player, uuid));
        // A hero named twice would count twice in what the callers reckon, though he can be
        // removed only once.
        Demand(std::ranges::count(uuids, uuid) == 1);
    }
    return heroes;
}

// Returns "heroids" and "a_s_f".
DevValue Consume(DevPlayer& player, const std::vector<DevValue>& heroes) {
    // The heroes leave "herolist" here, so callers finish their checks on them first. "a_s_f"
    // comes into the reply only when one of them gives something back.
    DevValue reply{{"heroids", DevValue::List()}};
    for (const DevValue& hero : heroes) {
        for (const DevValue& record : ReturnAwakeSkills(player, hero)) reply["a_s_f"].Add(record);
        reply["heroids"].Add(hero["uuid"]);
        player["herolist"].RemoveWhere("uuid", hero["uuid"]);
    }
    return reply;
}

// Some cards only work for heroes below a level of their own, or of one star.
bool CanUse(const HeroExpCardInfo& card, const DevValue& hero) {
    const int32_t star = hero["star"].Int();
    // The limit of a super card is the level that it leads to; that of any other card is the cap
    // of the hero's present star.
    const int32_t maxLevel =
        card.IsSuperCard() ? HeroExpCardInfo::GetUpgrade2LvBySuperExpCard(card.Id) : LevelCap(star);
    // A hero who has reached the limit is refused, as the card could bring him nothing. An
    // exclusive card needs exactly its own star, not at least that star.
    return hero["level"].Int() < maxLevel && (!card.IsExclusiveCard() || card.Exclusive_Hero_star == star);
}

// A super card brings the hero to its own level, the other ones bring a level each.
int32_t LevelAfter(const HeroExpCardInfo& card, int32_t count, const DevValue& hero) {
    // Level 38 with 5 cards under a cap of 40 comes to 40, not 43.
    if (!card.IsSuperCard()) return std::min(hero["level"].Int() + count, LevelCap(hero["star"].Int()));
    // A super card isn't held to the cap of the present star, only to the highest level that the
    // hero's kind can ever reach.
    return std::min(HeroExpCardInfo::GetUpgrade2LvBySuperExpCard(card.Id), MaxLevelOf(hero["specId"]));
}

DevValue RaiseLevel(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    const DevValue cards = body.GetSFSArray("h_exp_l");
    NeedCards(player, cards, HeroExpCardInfo::IsExpCard);
    // Every card is tested against the hero before the first is used, so a refusal here has cost
    // no card. Afterwards they work in the order sent, each on the level that the one before has
    // left.
    for (const DevValue& used : cards) Demand(CanUse(*Make<HeroExpCardInfo>(used["i"].Int()), hero));
    for (const DevValue& used : cards) {
        const auto card = Make<HeroExpCardInfo>(used["i"].Int());
        Cards(player, card->Id)["c"] -= used["c"].Long();
        // Normal cards go through the experience table and may leave a remainder; the others set
        // the level directly.
        if (card->IsNormal()) {
            AddExperience(hero, card->ToExp * used["c"].Long(), LevelCap(hero["star"].Int()));
            continue;
        }
        hero["level"] = LevelAfter(*card, used["c"].Int(), hero);
        // The experience was gathered towards a level that has now been passed, so it starts again
        // from 0.
        hero["exp"] = 0;
    }
    return {{"hero", hero}, {"h_exp_l", player["h_exp_l"]}};
}

// Materials can pay for others of their series, by the amount that they would make. `entry` is "key:count".
void AddWorth(DevPlayer& player, std::map<HeroMaterialConfig::EnumMaterialType, int64_t>& worth, std::string_view entry,
              int sign) {
    const std::vector<std::string_view> parts = Split(entry, ':');
    Demand(parts.size() == 2);
    const HeroMaterialConfig::Material& material = HeroMaterialConfig::Find(parts[0]);
    int64_t lowest = NumberOrZero(parts[1]);
    // Walks down to the lowest material of the series, which is the common unit. If 3 of the
    // middle one make one of the top and 4 of the lowest make one of the middle, then 2 of the top
    // are worth 2 * 3 * 4 = 24. The walk ends where Find gives an entry without a key.
    for (auto* lower = &HeroMaterialConfig::Find(material.Lower); !lower->Key.empty();
         lower = &HeroMaterialConfig::Find(lower->Lower))
        lowest *= ComposeRate(player, lower->Key);
    worth[material.Type] += sign * lowest;
}

DevValue RaiseStar(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    const int32_t star = hero["star"].Int();
    Demand(star < MaxStarOf(hero["specId"]) &&
           hero["level"].Int() >= RowOf<Hero_StarConfig>(star).Unlock_Next_Star_Level);
    // The row's id joins type and star: type 2 at star 3 reads row 203.
    const Hero_TypeConfigLine& costs = RowOf<Hero_TypeConfig>(static_cast<int32_t>(KindOf(hero).Type) * 100 + star);

    // Two accounts are kept: `balance` by series, in worth of the lowest material, tells whether
    // the offer covers the costs; `paid` by key, in the counts sent, tells whether he has what he
    // offers.
    std::map<HeroMaterialConfig::EnumMaterialType, int64_t> balance;
    std::map<std::string, int64_t> paid;
    for (std::string_view cost : costs.Evolve_Material) AddWorth(player, balance, cost, -1);
    for (const std::string& entry : body.EnsureGetUtfStringArray("mats")) {
        AddWorth(player, balance, entry, 1);
        paid[entry.substr(0, entry.find(':'))] += NumberOrZero(entry.substr(entry.find(':') + 1));
    }
    // Costs went in as negative and payments as positive, so a series below 0 is not covered. A
    // surplus passes, and is spent with the rest.
    for (const auto& [series, left] : balance) Need(left, 0);
    // The counts of a key have been summed, so a material split over several entries is held
    // against the stock as one amount.
    for (const auto& [key, count] : paid) Need(Material(player, key), count);
    DevRewards items;
    // "Item" holds pairs of id and count. Written as i + 1 < size, the test also holds for an
    // empty list, where size - 1 would wrap round.
    for (size_t i = 0; i + 1 < costs.Item.size(); i += 2)
        items.push_back(DevReward::Goods(costs.Item[i], costs.Item[i + 1]));
    // Comes before the materials and the star are changed, so that neither has moved if the items
    // can't be taken.
    player.Take(items);
    for (const auto& [key, count] : paid) Material(player, key) -= count;
    hero["star"] += 1;
    return {{"hero", hero}};
}

DevValue RaiseRank(DevPlayer& player, const SFSObject& body) {
    DevValue& hero = Hero(player, body.GetUtfString("uuid"));
    const DevValue cards = body.GetSFSArray("h_rank_l"), pieces = body.GetSFSArray("pieces");
    const std::vector<DevValue> others = SpareHeroes(player, body.EnsureGetUtfStringArray("uuids"));
    const std::set<int32_t> kin = HeroDynamicConfig::GetRelativeHeroSet(hero["specId"].Int());
    const auto kindOf = [](const DevValue& stack) { return HeroSpec::GetHeroSpecIdByPieceId(stack["i"].Int()); };
    // Rank cards work only for kinds that allow them; heroes and pieces of his kin do not depend
    // on that flag.
    Demand(hero["rank"].Int() < HeroConst::MaxRankLevel && (cards.Size() == 0 || KindOf(hero).Use_Rank_Card));
    NeedCards(player, cards, HeroRankCardInfo::IsRankCard);

    int64_t gain = 0;
    for (const DevValue& other : others) {
        // The hero himself must not be in the list, since Consume would remove the very one who is
        // to be raised.
        Demand(kin.contains(other["specId"].Int()) && other["uuid"] != hero["uuid"]);
        // A consumed hero brings what his rank is worth and the points he had beyond it: with
        // To_Exp 300 and rank_exp 40, that is 340.
        gain += RowOf<Hero_Rank_LevelConfig>(other["rank"].Int()).To_Exp + other["rank_exp"].Int();
    }
    for (const DevValue& stack : pieces) {
        Demand(kin.contains(kindOf(stack)) && pieces.Find("i", stack["i"]) == &stack);  // listed once
        Need(Pieces(player, kindOf(stack))["count"], stack["c"].Long());
    }
    // Spending begins here; the stocks of pieces and cards and the heroes to be consumed have been
    // checked above.
    DevValue reply = Consume(player, others);
    for (const DevValue& stack : pieces) {
        gain += RowOf<HeroConfig>(kindOf(stack)).Pieces_Exp * stack["c"].Long();
        DevValue& left = Pieces(player, kindOf(stack))["count"];
        left -= stack["c"].Long();
        reply["pieces"].Add({{"i", stack["i"]}, {"c", left}});
    }
    for (const DevValue& card : cards) {
        // A rank card has a row of its own in HeroConfig, under the card's id; its "Exp" is what
        // one card adds.
        gain += RowOf<HeroConfig>(card["i"].Int()).Exp * card["c"].Long();
        Cards(player, card["i"].Int())["c"] -= card["c"].Long();
    }
    // One climb with the whole sum, so several ranks can be gained at once. At the highest rank
    // the rest is dropped.
    Climb<Hero_Rank_LevelConfig>(hero["rank"], hero["rank_exp"], gain, HeroConst::MaxRankLevel);
    return reply.Merge({{"hero", hero}, {"h_rank_l", player["h_rank_l"]}});
}

DevValue ComposeHeroes(DevPlayer& player, const SFSObject& body) {
    // The uuid names a stack of pieces here, not a hero.
    DevValue& stack = player["heroPartList"].Get("uuid", body.GetUtfString("uuid"));
    const HeroConfigLine& kind = RowOf<HeroConfig>(HeroSpec::GetHeroSpecIdByPieceId(stack["partId"].Int()));
    const int64_t count = body.GetInt("num");
    // A kind without a piece count can't be composed: at a price of 0 its heroes would cost
    // nothing.
    Demand(count > 0 && kind.Piece_Count > 0);
    Need(stack["count"], count * kind.Piece_Count);
    stack["count"] -= count * kind.Piece_Count;
    DevValue reply;
    for (int64_t i = 0; i < count; ++i) reply["heroList"].Add(AddHero(player, kind.Id));
    return reply;
}

// Each gives a card of experience; those who can have four stars give rank points, too.
DevValue Recycle(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t expCard = 900101001, pointCard = 800101001;
    const std::vector<DevValue> heroes = SpareHeroes(player, body.EnsureGetUtfStringArray("heroes"));
    const DevValue range = player.Stored("hero.donation.view");
    Demand(!heroes.empty());
    int32_t points = 0, maxPoints = 0;
    for (const DevValue& hero : heroes) {
        // Kinds of up to three stars bring no points, but they still count for the cards of
        // experience below.
        if (MaxStarOf(hero["specId"]) <= 3) continue;
        points += Random::Range(range["min"].Int(), range["max"].Int() + 1);
        maxPoints += range["max"].Int();
    }
    DevRewards rewards{DevReward::ById(expCard, std::ssize(heroes))};
    // At least 1, because it divides below. If a card is worth 10, then 12 points of at most 25
    // come to min(2, 2) = 2 cards, but 12 points of at most 15 to min(2, 1) = 1.
    const int32_t aCard = std::max(1, RowOf<HeroConfig>(HeroSpec::GetHeroSpecIdByLotteryId(pointCard)).Exp);
    // Points come in whole cards, but never more than the most that he was promised.
    if (points > 0)
        rewards.push_back(DevReward::ById(pointCard, std::min((points + aCard - 1) / aCard, maxPoints / aCard)));
    // Consume runs before Give, so the heroes have left the list when the reward arrives.
    return Consume(player, heroes).Merge({{"reward", player.Give(rewards)}});
}

// ---- ratings ----

// 2 when four of five like the hero, 1 when half of them do.
int32_t VerdictOf(int32_t likes, int32_t votes) {
    // Multiplied out, so that no division rounds. 4 likes of 5 give 40 >= 40 and so 2; 3 of 5 give
    // 30 < 40 but 6 >= 5, and so 1.
    if (likes * 10 >= votes * 8) return 2;
    return likes * 2 >= votes ? 1 : 0;
}

DevValue TellRating(DevPlayer& player, const SFSObject& body) {
    // The votes belong to the kingdom, not to the player, and are kept apart for each "spec_id".
    const DevValue votes = player.Kingdom()["heroVotes"][body.GetUtfString("spec_id")];
    // "w_m": the most characters of a comment; "s": 0 while he may still vote, unless he asks to see ("show") the
    // result.
    DevValue reply{{"w_m", 140}, {"s", int32_t(body.ContainsKey("show") || votes.Find("uid", player.GameUid))}};
    reply["ms"] = DevValue::List();
    int32_t likes = 0;
    for (const DevValue& vote : votes) {
        likes += vote["d"].Bool();
        if (!vote["m"].Text().empty()) reply["ms"].Add(vote["m"]);
    }
    // Without votes "e_i" is left out, which also avoids a division by 0. "p" counts in
    // ten-thousandths, rounded down: 2 likes of 3 give 6666.
    if (const int32_t count = votes.Size())
        reply["e_i"] = {{"p", likes * 10000 / count}, {"a", count}, {"d", VerdictOf(likes, count)}};
    return reply;
}

DevValue Rate(DevPlayer& player, const SFSObject& body) {
    // One record per player and hero: a second rating changes his first one instead of adding
    // another.
    DevValue& vote = player.Kingdom()["heroVotes"][body.GetUtfString("spec_id")].Ensure("uid", player.GameUid);
    vote.Merge(DevValue(body).Only({"d", "m"}));
    // His vote is stored by now, so the reply has "s" as 1 and already counts him.
    return TellRating(player, body);
}

// ---- power ----

float PowerOfSpecialisation(const DevValue& hero) {
    const auto quality = Specialized_Skills_QualityConfig::GetDataById(HeroModeConfig(hero["specId"].Int()).Q());
    float power = 0;
    // Levels count from 1 and Power_Rate from 0, so level 3 reads entry 2. A skill without a row,
    // or with a level beyond the table, adds nothing.
    for (const DevValue& skill : hero["skill_info"])
        if (const auto row = Specialized_SkillsConfig::GetDataById(skill["s"].Int()))
            if (const int32_t level = skill["l"].Int(); level >= 1 && level <= std::ssize(row->Power_Rate))
                power += static_cast<float>(row->Power) * static_cast<float>(row->Power_Rate[level - 1]);
    return quality ? power * quality->Quality_Ratio : 0;
}

// The client's own formula (HeroPowerSpec.cpp), step by step: both must come to the same number.
int64_t PowerOf(const DevValue& hero, const DevValue& k) {
    const int32_t star = hero["star"].Int(),
                  stage = HeroRankSpec::RankLevel2RankStage(hero["rank"].Int(), hero["rank_exp"].Int());
    const auto skills = Hero_SkillConfig::GetDataById(HeroSkillSpec::GetHeroSkillConfigId(hero["specId"].Int(), star));
    // Narrowed to float before any arithmetic: in double the sums could round differently from the
    // client's.
    const auto k2 = static_cast<float>(k["k2"].Double()), k5 = static_cast<float>(k["k5"].Double());
    // Both constants are divisors below. Without them, or without a row of skills for this star,
    // the hero counts as 0.
    if (!skills || k2 == 0 || k5 == 0) return 0;
    int32_t base = KindOf(hero).Power, awake = 0;
    float rankEffects = 0, armband = 1;
    for (int32_t id : skills->Skill_Id) {
        base += RowOf<Skill_BaseConfig>(id).Power;
        rankEffects += HeroSkillSpec::GetSkillRankEffect(id, stage);
    }
    // "a_s_l" holds skill and level in one number, which the two helpers take apart; 0 means an
    // empty slot.
    for (const DevValue& slot : hero["awake_skills_info"])
        if (const int32_t learnt = slot["a_s_l"].Int())
            awake += HeroAwakeSkillDataProvider::GetAwakeSkillPowerBySkillId(HeroSkillSpec::GetAwakeSkillId(learnt),
                                                                             HeroSkillSpec::GetAwakeSkillLv(learnt));
    // The rate is a percentage on top of 1: 15 makes 1.15. Without a matching row the factor stays
    // 1.
    for (const ArmbandConfigLine& row : ArmbandConfig::DataList())
        if (hero["armband"]["a_c"] == row.Stage && hero["armband"]["a_lv"] == row.Level)
            armband += static_cast<float>(row.Power_Rate) / 100;
    // With k2 = 100, k1 = 1, level 50 and star 3, this is 150 * 4 / 100 = 6.
    const float growth = (k2 + static_cast<float>(hero["level"].Int())) * static_cast<float>(star + k["k1"].Int()) / k2;
    // The result of float sums depends on their grouping, so the brackets must stay as they are.
    // The fraction is cut here and again after the armband: 999.9 with a factor of 1.5 gives 999 *
    // 1.5 = 1498, where a single cut would give 1499.
    const int32_t power = Truncate32((growth * (static_cast<float>(base) * (rankEffects / k5 + 1)) + 0.05f) +
                                     (PowerOfSpecialisation(hero) + static_cast<float>(stage * k["k6"].Int())) +
                                     static_cast<float>(awake));
    return Truncate32(armband * static_cast<float>(power));
}

int64_t PowerOfHeroes(DevPlayer& player) {
    // Read through a const reference, so that adding up can't change the player's data.
    const DevValue& data = player.Data;
    int64_t power = 0;
    for (const DevValue& hero : data["herolist"]) power += PowerOf(hero, data["hero_power_constant"]);
    return power;
}

}  // namespace
}  // namespace DevHeroes::Growth

int32_t DevHeroes::MaxStarOf(const DevValue& specId) { return Growth::RowOf<HeroConfig>(specId.Int()).Max_Star; }
int32_t DevHeroes::MaxLevelOf(const DevValue& specId) { return Growth::LevelCap(MaxStarOf(specId)); }

void DevHeroes::AddExperience(DevValue& hero, int64_t gain, int32_t levelCap) {
    Growth::Climb<Hero_LevelConfig>(hero["level"], hero["exp"], gain, levelCap);
}

void AddHeroGrowthHandlers(DevServer& server) {
    namespace Growth = DevHeroes::Growth;
    server.Handle("hero.levelup", Growth::RaiseLevel);
    server.Handle("hero.evolve", Growth::RaiseStar);
    server.Handle("hero.rank.levelup", Growth::RaiseRank);
    server.Handle("hero.call.up", Growth::ComposeHeroes);
    server.Handle("hero.donation", Growth::Recycle);
    server.Handle("hero.evaluation.info.get", Growth::TellRating);
    server.Handle("hero.evaluation", Growth::Rate);
    for (const char* event : {"made", "login"})
        server.On(event, [](DevPlayer& player, const DevValue&) {
            // Stored before TotalPower is called, so that the total can't be made from an outdated
            // number.
            player["playerInfo"]["heroPower"] = Growth::PowerOfHeroes(player);
            player["playerInfo"]["power"] = TotalPower(player);
        });
    // Adds up anew and compares with the stored number, so the handlers above needn't report that
    // a hero has changed. SetPower is called only when the sum differs.
    server.On("all.done", [](DevPlayer& player, const DevValue&) {
        if (const int64_t power = Growth::PowerOfHeroes(player); power != player["playerInfo"]["heroPower"].Long())
            SetPower(player, "heroPower", power);
    });
}
