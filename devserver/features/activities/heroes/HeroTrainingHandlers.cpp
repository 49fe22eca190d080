// Events in which heroes are raised or exchanged for items, a limited number of times. The special training has up to
// three tabs: a tab is open if the event's data has its terms, and the separate event of that kind doesn't run then.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t specialTrainId = 57130, evolveId = 57103, rebirthId = 59101, directReplaceId = 57132,
                  skillTrainingId = 57144;

DevValue& TermsOf(DevPlayer& player, const char* training, int32_t ownEvent) {
    const bool isTab = IsActivityRunning(player, specialTrainId) && ActivityState(player, specialTrainId).Has(training);
    return ActivityState(player, isTab ? specialTrainId : ownEvent)[training];
}

int32_t Held(DevPlayer& player, const DevValue& itemId) {
    return static_cast<int32_t>(player.Count(EnumRewardType::R_GOODS, itemId.Int()));
}

// ---- level and star: "id" and "n" are the price, "c" of "a" trainings are left, "al" is the experience ----

bool CanTrain(DevPlayer& player, const DevValue& terms) {
    return terms["c"].Int() > 0 && Held(player, terms["id"]) >= terms["n"].Int();
}

void PayTraining(DevPlayer& player, DevValue& terms) {
    if (terms["c"].Int() < 1) throw DevError("hero_special_training_11");  // "You have used up all trainings."
    player.Take({DevReward::Goods(terms["id"].Int(), terms["n"].Int())});
    terms["c"] -= 1;
}

DevValue TellTerms(DevPlayer& player, const DevValue& terms) {
    return terms.With({{"item", {{"item_id", terms["id"].Text()}, {"item_count", Held(player, terms["id"])}}}});
}

DevValue TrainLevel(DevPlayer& player, const SFSObject& body) {
    DevValue& terms = TermsOf(player, "level", specialTrainId);
    DevValue& hero = DevHeroes::Hero(player, body.GetUtfString("uuid"));
    const int32_t cap = DevHeroes::MaxLevelOf(hero["specId"]);
    DevHeroes::Demand(hero["level"].Int() < cap);
    PayTraining(player, terms);
    DevHeroes::AddExperience(hero, terms["al"].Long(), cap);
    return TellTerms(player, terms).With({{"hero", hero}});
}

DevValue RaiseStarByEvent(DevPlayer& player, const SFSObject& body) {
    DevValue& terms = TermsOf(player, "star", evolveId);
    DevValue& hero = DevHeroes::Hero(player, body.GetUtfString("hid"));
    // Training leads up to the fifth star, and is only for heroes who can reach it.
    DevHeroes::Demand(DevHeroes::MaxStarOf(hero["specId"]) > 4 && hero["star"].Int() <= 4);
    PayTraining(player, terms);
    hero["star"] += 1;
    return TellTerms(player, terms).With({{"hero", hero}});
}

// ---- the rebirth: "ccn" of "cn" are used, and "ugn" of the item "gid" is the price ----

bool CanBeReborn(DevPlayer& player, const DevValue& terms) {
    return terms["ccn"].Int() < terms["cn"].Int() && Held(player, terms["gid"]) >= terms["ugn"].Int();
}

DevValue TellRebirth(DevPlayer& player, const SFSObject&) {
    const DevValue& terms = TermsOf(player, "rebirth", rebirthId);
    return terms.With({{"hgn", Held(player, terms["gid"])}});
}

DevValue GiveRebirth(DevPlayer& player, const SFSObject& body) {
    DevValue& terms = TermsOf(player, "rebirth", rebirthId);
    const DevValue& kind = terms["da"].Get("id", body.GetUtfString("id"));
    DevValue& hero = DevHeroes::Hero(player, body.GetUtfString("uuid"));
    DevHeroes::Demand(hero["specId"].Int() == kind["bid"].Int() && !hero["status"].Bool());
    if (terms["ccn"].Int() >= terms["cn"].Int()) throw DevError("hero_rebirth_tip3");  // "You have used up all..."
    player.Take({DevReward::Goods(terms["gid"].Int(), terms["ugn"].Int())});
    terms["ccn"] += 1;
    hero["specId"] = kind["aid"];
    const DevValue returned = DevHeroes::ReturnAwakeSkills(player, hero);
    hero.Remove("awake_skills_info");
    const DevValue reply = TellRebirth(player, body);
    return returned.Size() > 0 ? reply.With({{"a_s_f", returned}}) : reply;
}

// ---- the direct replacement: "r_num" of "a_num" are left of a row; an "a_num" of 0 is no limit ----

DevValue TellReplacements(DevPlayer& player, const SFSObject&) {
    return ActivityState(player, directReplaceId).Only({"heros"});
}

DevValue ReplaceDirectly(DevPlayer& player, const SFSObject& body) {
    DevValue& row = ActivityState(player, directReplaceId)["heros"].Get("id", body.GetInt("id"));
    const std::string uuid = body.GetUtfString("uuid");
    DevHeroes::Demand(DevHeroes::IdleHero(player, uuid)["specId"].Int() == row["old_hero"].Int());
    const bool isLimited = row["a_num"].Int() > 0;
    if (isLimited && row["r_num"].Int() < 1) throw DevError("Hero_exchange_10");  // "This hero can't be replaced..."
    DevRewards price;
    for (const DevValue& item : row["items"])
        price.push_back(DevReward::Goods(item["item_id"].Int(), item["count"].Int()));
    player.Take(price);
    if (isLimited) row["r_num"] -= 1;

    const auto [hero, returned] = DevHeroes::ExchangeHero(player, uuid, row["new_hero"].Int());
    DevValue left = DevValue::List();
    for (const DevValue& item : row["items"])
        left.Add({{"id", item["item_id"]}, {"count", Held(player, item["item_id"])}});
    // The client expects the whole panel as "heros", in which the list has that name, too.
    const DevValue reply{{"heros", TellReplacements(player, body)}, {"items", left}, {"hero", hero}};
    return returned.Size() > 0 ? reply.With({{"a_s_f", returned}}) : reply;
}

// ---- the rank of skills: it may fail, and then a hero of the kind's "piece_id" comes ----

DevValue TrainSkills(DevPlayer& player, const SFSObject& body) {
    DevValue& panel = ActivityState(player, skillTrainingId);
    const std::string uuid = body.GetUtfString("uuid");
    const DevValue trained = DevHeroes::Hero(player, uuid);
    const DevValue kind = panel["hero"].Get("spec_id", trained["specId"]);
    const DevValue& row = panel["rank"].Get("level", trained["rank"].Int() + 1);
    if (panel["max_times"].Int() != -1 && panel["times"].Int() >= panel["max_times"].Int())
        throw DevError("jinengtexun_13");  // "You have used up all drills."
    player.Take({DevReward::Goods(panel["consume_item"].Int(), row["count"].Int())});
    panel["times"] += 1;
    const bool isWon = Random::Range(0, 100) < row["prob"].Int();
    DevValue reply{{"win", isWon},
                   {"times", panel["times"]},
                   {"item", {{"itemId", panel["consume_item"]}, {"count", Held(player, panel["consume_item"])}}}};
    if (isWon) {
        DevHeroes::Hero(player, uuid)["rank"] += 1;  // what he had gained towards it counts for the next one
    } else {
        reply["piece"] = DevHeroes::AddHero(player, kind["piece_id"].Int());
    }
    reply["hero"] = DevHeroes::Hero(player, uuid);
    return reply;
}

}  // namespace

void AddHeroTrainingHandlers(DevServer& server) {
    server.Handle("get.hero.special.train.level.info", [](DevPlayer& player, const SFSObject&) {
        return TellTerms(player, TermsOf(player, "level", specialTrainId));
    });
    server.Handle("hero.special.train.level.up", TrainLevel);
    server.Handle("hero_upgrade_info", [](DevPlayer& player, const SFSObject&) {
        return TellTerms(player, TermsOf(player, "star", evolveId));
    });
    server.Handle("up_hero_star", RaiseStarByEvent);
    server.Handle("get.officers.rebirth.info", TellRebirth);
    server.Handle("execute.officers.rebirth", GiveRebirth);
    server.Handle("get.hero.directed.replace", TellReplacements);
    server.Handle("hero.directed.replace", ReplaceDirectly);
    server.Handle("hero.special.rank.train.open",
                  [](DevPlayer& player, const SFSObject&) { return ActivityState(player, skillTrainingId); });
    server.Handle("hero.special.rank.train.up", TrainSkills);
    for (const int32_t event : {specialTrainId, evolveId, rebirthId})
        OnActivityLogin(
            server, event,
            [](DevPlayer& player, DevValue& element, DevValue& state) {
                element["bulb"] = CanTrain(player, state["level"]) || CanBeReborn(player, state["rebirth"]);
                if (const DevValue& star = state["star"]; star.Has("id"))
                    element.Merge({{"itemid", star["id"]}, {"costnum", star["n"]}, {"evolveCurNum", star["c"]}});
            },
            /*alsoBefore=*/true);  // the client works out the red dot for stars by itself
}
