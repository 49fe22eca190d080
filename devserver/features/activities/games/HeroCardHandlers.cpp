// The hero cards. A game deals pairs, and another table when one is empty; free games begin anew at midnight.
//
// "r_l" lists sets of cards that he can exchange: each takes the cards in "c_l", and is used "b_c" of "l_c" times. With
// "h" he wants a red dot once he has them all.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevMarkets.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"

namespace {

// Runs a memory game against the clock whose pairs become cards that the player keeps, exchanges
// in sets or trades. StartHeroCards uses up a free or paid game, sets its end and deals a table;
// ClaimPairOfHeroCards clears two places at a time and deals the next table until the rules'
// number is reached. ChangeHeroCard is the common way to alter the stock, for the game, the sets
// and the market alike. Code that needs today's games must go through HeroCardsToday, which renews
// them when the day has changed.
constexpr int32_t heroCardsId = 57240, lastCard = 52;  // the client's MaxCardId

const DevValue& RulesOfHeroCards(DevPlayer& player) { return std::as_const(player.Kingdom())["heroCards"]; }

DevValue& HeroCardsToday(DevPlayer& player) {
    DevValue& state = ActivityState(player, heroCardsId);
    const DevValue& rules = RulesOfHeroCards(player);
    // "day" holds the midnight at which the numbers expire, not the day's beginning. Once it has
    // passed, both are set anew, so unused games don't add up. A running game and the cards are
    // left alone.
    if (state["day"].Long() <= player.Now())
        state.Merge({{"day", player.NextMidnight()}, {"free", rules["free"]}, {"paid", rules["paid"]}});
    return state;
}

void DealHeroCards(DevPlayer& player, DevValue& state) {
    std::vector<DevValue> cards;
    for (int32_t id = 1; id <= lastCard; ++id) cards.push_back(id);
    Random::Shuffle(cards);
    // The cards were shuffled first, so cutting the list keeps a random choice of different ones.
    // With 16 places, 8 cards remain. The rules must not give more than 104 places, as there are
    // 52 different cards.
    cards.resize(RulesOfHeroCards(player)["places"].Int() / 2);
    cards.insert(cards.end(), cards.begin(), cards.end());
    Random::Shuffle(cards);
    state["board"] = DevValue::List(cards, SFSType::IntArray);
    // Counts the tables of the current game, the first one included; StartHeroCards sets it to 0
    // beforehand.
    state["dealt"] += 1;
}

int32_t ChangeHeroCard(DevPlayer& player, int32_t card, int32_t change) {
    DevValue& count = ActivityState(player, heroCardsId)["cards"].Ensure("id", card)["c"];
    // Checked before the count is changed, so a refused change leaves the stock as it was. A
    // change that brings it to exactly 0 is allowed.
    if (count.Int() + change < 0) throw DevError("102198");  // "You don't have enough of this item."
    count += change;
    return count.Int();
}

DevValue TellHeroCards(DevPlayer& player, const SFSObject&) {
    const DevValue &state = HeroCardsToday(player), &rules = RulesOfHeroCards(player);
    DevValue reply = {{"f_r", state["free"]}, {"f_m", rules["free"]},   {"g_r", state["paid"]},
                      {"g_m", rules["paid"]}, {"p_n", rules["boards"]}, {"g_c", rules["gold"]},
                      {"e_t", state["end"]},  {"p_i", state["cards"]}};
    // The table is sent just while a game runs, so a client that opens the panel again can go on
    // playing.
    if (state["end"].Long() > player.Now()) reply["g_c_i"] = state["board"];
    return reply;
}

DevValue StartHeroCards(DevPlayer& player, const SFSObject&) {
    DevValue& state = HeroCardsToday(player);
    const DevValue& rules = RulesOfHeroCards(player);
    // Free games are used up first; gold is asked for when none is left.
    const char* kind = state["free"].Int() > 0 ? "free" : "paid";
    // A running game has to reach its end before the next one starts, even if all its tables are
    // empty.
    if (state["end"].Long() > player.Now() || state[kind].Int() <= 0) throw DevError("rts_personal_boss_nocount");
    // This must come before the count is lowered: after the last free game it would be 0, and that
    // game would cost gold.
    if (state["free"].Int() <= 0) player.Take({{EnumRewardType::R_GOLD, rules["gold"].Int()}});
    state[kind] -= 1;
    // Rounded down to whole seconds. At 1000900 ms with 60 seconds, the end is (1000 + 60) * 1000
    // = 1060000, so the game is 900 ms shorter.
    const int64_t endSecond = player.Now() / 1000 + rules["seconds"].Long();  // the client counts no parts of them
    state.Merge({{"end", endSecond * 1000}, {"dealt", 0}});
    DealHeroCards(player, state);
    return {{"e_t", state["end"]}, {"g_c_i", state["board"]}, {"r_g", player.Gold()}};
}

DevValue ClaimPairOfHeroCards(DevPlayer& player, const SFSObject& body) {
    DevValue& state = HeroCardsToday(player);
    const std::string text = body.EnsureGetUtfString("c_i");
    // Two places of the table, counted from its beginning, as in "3;7".
    const std::vector<std::string_view> places = Split(text, ';');
    if (places.size() != 2 || state["end"].Long() <= player.Now()) throw DevError("hero_card_over");
    DevValue& first = state["board"].At(ParseNumber<int32_t>(places[0]).value_or(-1));
    DevValue& second = state["board"].At(ParseNumber<int32_t>(places[1]).value_or(-1));
    const int32_t card = first.Int();
    // Comparing the addresses refuses the same place named twice, which would otherwise match
    // itself. Cleared places hold -1 and fail the test for card < 1.
    if (&first == &second || card < 1 || card != second.Int()) throw DevError("hero_card_over");
    constexpr int32_t emptyPlace = -1;
    first = emptyPlace;
    second = emptyPlace;
    ChangeHeroCard(player, card, 1);
    const auto isCard = [](const DevValue& each) { return each.Int() > 0; };
    // Another table is dealt when this one is empty and the limit isn't reached. With "boards" at
    // 3, clearing the third table brings no new one, and the game then simply waits for its end.
    if (std::ranges::any_of(state["board"], isCard) || state["dealt"].Int() >= RulesOfHeroCards(player)["boards"].Int())
        return {{"is_r", true}};
    DealHeroCards(player, state);
    return {{"is_r", true}, {"g_c_i", state["board"]}};
}

// ---- sets ----

DevValue TellHeroCardSets(DevPlayer& player, const SFSObject& = {}) {
    const DevValue& state = ActivityState(player, heroCardsId);
    DevValue sets = RulesOfHeroCards(player)["rules"];
    // Adds his own numbers to the common rules: how often he used a set, and whether he wants the
    // hint. The checks below rely on both.
    for (DevValue& set : sets)
        set.Merge({{"b_c", TimesUsed(state["used"], set["id"])}, {"h", state["hints"].Contains(set["id"])}});
    return {{"r_l", sets}};
}

// Expects a set from TellHeroCardSets, which fills in "b_c". A limit of 0 or less means no limit.
bool IsUsedUp(const DevValue& set) { return set["l_c"].Int() > 0 && set["b_c"].Int() >= set["l_c"].Int(); }

bool HasCardsFor(DevPlayer& player, const DevValue& set) {
    const DevValue& cards = ActivityState(player, heroCardsId)["cards"];
    return std::ranges::all_of(set["c_l"], [&](const DevValue& cost) {
        // A card that he has never had may have no entry, which counts as too few.
        const DevValue* card = cards.Find("id", cost["id"]);
        return card && (*card)["c"].Int() >= cost["num"].Int();
    });
}

bool RemindsOfHeroCards(DevPlayer& player) {
    const DevValue sets = TellHeroCardSets(player)["r_l"];
    return std::ranges::any_of(
        sets, [&](const DevValue& set) { return set["h"].Bool() && !IsUsedUp(set) && HasCardsFor(player, set); });
}

DevValue ExchangeHeroCards(DevPlayer& player, const SFSObject& body) {
    DevValue sets = TellHeroCardSets(player)["r_l"];
    const DevValue& set = sets.Get("id", body.EnsureGetInt("id"));
    if (IsUsedUp(set)) throw DevError(soldOutForNow);
    if (!HasCardsFor(player, set)) throw DevError("102198");  // "You don't have enough of this item."
    DevValue& state = ActivityState(player, heroCardsId);
    // HasCardsFor has looked at every cost by now, so the exchange is refused before the first
    // card goes and not halfway through.
    for (const DevValue& cost : set["c_l"]) ChangeHeroCard(player, cost["id"].Int(), -cost["num"].Int());
    state["used"].Ensure("id", set["id"])["count"] = set["b_c"].Int() + 1;
    return {{"ra", player.Give(FromRecords(set["ra"]))}};
}

DevValue RemindOfHeroCards(DevPlayer& player, const SFSObject& body) {
    DevValue& hints = ActivityState(player, heroCardsId)["hints"];
    const DevValue id = body.EnsureGetInt("id");
    // The request carries no wanted state, so each one turns the hint over, unlike in the garden's
    // shop, where the client says on or off.
    const bool wasOn = hints.Contains(id);
    hints.RemoveItem(id);
    if (!wasOn) hints.Add(id);
    return DevValue::Object();
}

// ---- the trade ----

std::vector<int32_t> AllHeroCards(DevPlayer&) {
    std::vector<int32_t> cards;
    for (int32_t id = 1; id <= lastCard; ++id) cards.push_back(id);
    return cards;
}

DevMarket::Query HeroCardQuery(const SFSObject& body) {
    enum Type { ByPrice = 0, OneCard = 1, Alliance = 2 };  // any other: all, in the order in which they came
    const int32_t type = body.EnsureGetInt("type");
    return {.Page = body.EnsureGetInt("page"),
            .Thing = type == OneCard ? body.EnsureGetUtfStringAsInt("extra", 0) : 0,
            .ByPrice = type == ByPrice,
            .OfAllies = type == Alliance};
}

}  // namespace

void AddHeroCardHandlers(DevServer& server) {
    server.Handle("hero.card.exchange.panel", TellHeroCards);
    server.Handle("hero.card.exchange.start", StartHeroCards);
    server.Handle("hero.card.exchange.submit", ClaimPairOfHeroCards);
    server.Handle("hero.card.exchange.reward.panel", TellHeroCardSets);
    server.Handle("hero.card.exchange.reward.get", ExchangeHeroCards);
    server.Handle("hero.card.exchange.reward.hint", RemindOfHeroCards);
    // The market changes the stock through ChangeHeroCard, so a trade meets the same check against
    // a negative count as the game and the sets do.
    DevMarket::Add(server, {.ActivityId = heroCardsId,
                            .Key = "heroCardMarket",
                            .Info = "hero.card.exchange.exchange.info",
                            .Buy = "hero.card.exchange.house.buy",
                            .ShelvesOn = "hero.card.exchange.shelves.on",
                            .ShelvesOff = "hero.card.exchange.shelves.off",
                            .Unlock = "hero.card.exchange.shelves.unlock",
                            .SoldMail = "166298",  // "{0} has bought your card for {1} x {2}."
                            .ReadQuery = HeroCardQuery,
                            .Things = AllHeroCards,
                            .Change = ChangeHeroCard});
    OnActivityLogin(server, heroCardsId, [](DevPlayer& player, DevValue& element, DevValue&) {
        // Going through HeroCardsToday renews the free games at login, so the dot is right even if
        // he was away at midnight.
        element["bulb"] = HeroCardsToday(player)["free"].Int() > 0 || RemindsOfHeroCards(player);
    });
    PushAtMidnight(server, heroCardsId, "push.bulb",  // the free games of the new day
                   [](DevPlayer&) -> DevValue { return {{std::to_string(heroCardsId), true}}; });
}
