// Heroes are drawn and exchanged; the lotteries of robots and planes give what their pools list.

#include "city/items/ItemSpec.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/rules/HeroModeConfig.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "heroes/recruit/RecruitController.h"

namespace DevRecruit {
namespace {

using DevHeroes::Demand;

// Each entry is equally likely, and an empty list is refused. The result refers into the list, so
// the list must outlive its use and stay unchanged meanwhile.
const DevValue& AnyOf(const DevValue& list) {
    Demand(list.Size() > 0);
    return *std::next(list.begin(), Random::Range(0, list.Size()));
}

// Counts draws, and returns whether they have reached the guaranteed number.
bool CountDraws(DevValue& times, const DevValue& target, int32_t draws) {
    // What goes beyond the target is kept for the next round: with a target of 10 and 8 draws
    // counted, ten more make 18, the answer is true and 8 remain. The target is subtracted once
    // per call, so a call brings at most one guaranteed prize.
    times += draws;
    // Without a positive target nothing is guaranteed, but the draws are still counted.
    if (target.Int() <= 0 || times.Int() < target.Int()) return false;
    times -= target.Int();
    return true;
}

// ---- heroes ----

const HeroPoolKind& KindOf(const SFSObject& body) {
    // The mere presence of a kind's flag chooses it, whatever its value. The first kind is left
    // out here because it is the answer when no flag is found.
    for (const HeroPoolKind& kind : HeroPoolKind::All().subspan(1))
        if (body.ContainsKey(kind.RequestFlag)) return kind;
    return HeroPoolKind::All().front();
}

// An entry is "id|rate": "1234|50" is drawn as 1234 with weight 50. Both lists grow together, so
// the index drawn from the rates also finds the id.
int32_t DrawByRate(const DevValue& pool) {
    std::vector<int32_t> ids;
    std::vector<int64_t> rates;
    for (const DevValue& entry : pool["pool_rate"]) {
        const std::string text = entry.Text();
        ids.push_back(TypeExtension::ToInt(text.substr(0, text.find('|'))));
        rates.push_back(TypeExtension::ToInt(text.substr(text.find('|') + 1)));
    }
    const int32_t drawn = Random::Weighted(rates);
    // A negative index means that nothing could be drawn, and must not reach the list.
    Demand(drawn >= 0);
    return ids[drawn];
}

// These three return the reply's data about the payment.
DevValue PayWithTickets(DevPlayer& player, const HeroPoolKind& kind, const DevValue& pool, const SFSObject& body) {
    const bool isTen = body.GetInt("times") == 10;
    // The request names a stack by its uuid, but the checks and the payment go by the item's id.
    const int32_t id = player.ItemByUuid(body.GetUtfString("itemUuid"))["itemId"].Int();
    const bool takesTen = body.GetBool("lowItem");  // ten tickets for one hero each, in place of one for ten
    // An event has one kind of ticket, named by its pool, so ten draws must cost ten of them and a
    // single draw one. Elsewhere ten draws cost either one ticket for ten or, with "lowItem", ten
    // tickets for one.
    if (kind.IsOfEvent())
        Demand(id == pool["item"]["item_id"].Int() && isTen == takesTen);
    else if (isTen)
        Demand(id == kind.Ten.ItemId || (takesTen && id == kind.One.ItemId));
    else
        Demand(id == kind.One.ItemId);
    player.Take({DevReward::Goods(id, takesTen ? 10 : 1)});
    return {{"goods", player.Item(id)}};
}

DevValue UseFreeDraw(DevPlayer& player, bool isTen) {
    DevValue& account = player["hero_lottery"];
    // Single and tenfold draws wait separately. The last free draw is stored in milliseconds and
    // the interval in seconds, so the comparison is made in seconds: last drawn at second 1000
    // with an interval of 300, the next is allowed from second 1299, given the leeway.
    DevValue& lastFree = account[isTen ? "free_ten" : "free_one"];
    // His clock may be a second ahead.
    Demand(lastFree.Long() / 1000 + account[isTen ? "ten_interval" : "one_interval"].Long() <= player.Now() / 1000 + 1);
    lastFree = player.Now();
    return account.Only({"free_one", "free_ten"});
}

// A ticket's uuid decides first, then the gold, and a request with neither asks for a free draw.
// Only the everyday pool can be drawn from without tickets.
DevValue PayForHeroes(DevPlayer& player, const HeroPoolKind& kind, const DevValue& pool, const SFSObject& body) {
    if (!body.GetUtfString("itemUuid").empty()) return PayWithTickets(player, kind, pool, body);
    Demand(kind.Pays == HeroPoolKind::Payment::Everyday);
    const bool isTen = body.GetInt("times") == 10;
    const int32_t gold = body.GetInt("useGold");
    if (gold == 0) return UseFreeDraw(player, isTen);
    // The client must name the price that the server has, so a player is not charged a price other
    // than the one he sent.
    Demand(gold == player["hero_lottery_config"][isTen ? "g10" : "g"].Int());
    player.Take({{EnumRewardType::R_GOLD, gold}});
    return {};
}

bool CountHeroDraws(DevPlayer& player, const HeroPoolKind& kind, DevValue& pool, int32_t draws) {
    DevValue &account = player["hero_lottery"], &secret = player["confidential_lottery"];
    // These two count requests, not heroes: a tenfold draw adds 1 to "d_ten_times". The counters
    // below grow by the number of draws.
    account[draws == 10 ? "d_ten_times" : "d_single_times"] += 1;
    // Each kind has its own counter and target. For events both lie in the pool's "item", so each
    // event pool counts for itself. A kind that is neither listed here nor of an event has no
    // guaranteed prize.
    switch (kind.Type) {
        case EnumHeroRecruitType::Common:
            return CountDraws(account["normal_lottery_times"], account["normal_target_times"], draws);
        case EnumHeroRecruitType::Honor:
            return CountDraws(account["herou_star_lottery_times"], account["herou_star_target_times"], draws);
        case EnumHeroRecruitType::Confidential:
            return CountDraws(secret["confidential_lottery_times"], secret["confidential_target_times"], draws);
        default: return kind.IsOfEvent() && CountDraws(pool["item"]["r_num"], pool["item"]["a_num"], draws);
    }
}

// Gives him a drawn hero or piece, and adds it to the reply.
void GivePrize(DevPlayer& player, int32_t id, DevValue& reply) {
    // A prize is either a whole hero, whose kind, stars and level are all worked out from the id,
    // or some pieces of one.
    if (!ItemSpec::IsLotteyHeroPiece(id)) {
        reply["hero"].Add(DevHeroes::AddHero(player, HeroSpec::GetHeroSpecIdByLotteryId(id),
                                             HeroSpec::GetHeroStarByLongId(id), HeroSpec::GetHeroLevelByLongId(id)));
        return;
    }
    // The id without its last two digits names the piece: 1234505 stands for 5 pieces of 12345.
    DevValue& stack = DevHeroes::Pieces(player, HeroSpec::GetHeroSpecIdByPieceId(id / 100));
    stack["count"] += id % 100;  // its last two digits are how many
    // The reply gets the stack with its new total, not the number just drawn.
    reply["part"].Add(stack);
}

// The request is checked and paid for before a prize is drawn or a counter moves, so a refused
// payment gives nothing. Prizes are chosen as ids first, because two of them may still be replaced
// before they are given.
DevValue DrawHeroes(DevPlayer& player, const SFSObject& body) {
    const HeroPoolKind& kind = KindOf(body);
    const bool isCommon = kind.Type == EnumHeroRecruitType::Common;
    // The everyday pool is the lottery account itself and has no end. The others are found by
    // activity id among their kind's pages and close at "et".
    DevValue& pool = isCommon ? player["hero_lottery"] : player[kind.PagesKey].Get("aid", body.GetUtfString("actId"));
    const int32_t draws = body.GetInt("times");
    Demand((draws == 1 || draws == 10) && (isCommon || player.Now() < pool["et"].Long()));
    DevValue reply = PayForHeroes(player, kind, pool, body);

    std::vector<int32_t> prizes;
    // The draws are independent, so one prize can come more than once.
    for (int32_t i = 0; i < draws; ++i) prizes.push_back(DrawByRate(pool));
    DevValue& kept = player.Kept["recruit"];
    // A guaranteed prize takes the place of the last one, so the number of prizes stays the same.
    // The tutorial's hero then takes the first place and is cleared, so he comes once. In a single
    // draw both places are the same, and the tutorial's hero wins.
    if (CountHeroDraws(player, kind, pool, draws))
        prizes.back() = AnyOf(isCommon ? kept["guaranteed"] : pool["hl"]).Int();
    // The tutorial waits for this hero.
    if (const int32_t first = std::exchange(kept["first"], 0).Int()) prizes.front() = first;

    // The list is there even if only pieces were drawn; "part" appears with the first piece.
    reply["hero"] = DevValue::List();
    for (const int32_t id : prizes) GivePrize(player, id, reply);
    player.Raise("deed", {{"kind", "recruit"}, {"count", draws}});
    return reply;
}

// Times that nobody has changed begin anew each day, so the pools of some weeks end by the calendar.
void BeginRounds(DevPlayer& player) {
    constexpr int64_t roundMs = 30 * DateTime::Day;
    // Rounds are counted in blocks of 30 days from the start of the clock. On day 100, 100 / 30 is
    // 3, so the round ends on day 120 and began on day 90.
    const int64_t end = (player.Now() / roundMs + 1) * roundMs;
    for (const char* pools : {"star_hero", "confidential_hero"}) {
        if (!player.Data.Has(pools)) continue;
        for (DevValue& pool : player[pools]) pool.Merge({{"st", end - roundMs}, {"et", end}});
    }
}

DevValue TellPools(DevPlayer& player, const SFSObject&) {
    DevValue reply = player.Data.Only({"hero_lottery", "hero_lottery_config", "confidential_lottery"});
    for (const HeroPoolKind& kind : HeroPoolKind::All().subspan(1)) reply[kind.PagesKey] = player[kind.PagesKey];
    return reply;
}

// ---- the exchange ----

DevValue TellExchange(DevPlayer& player, const SFSObject&) {
    const DevValue& exchange = player.Kept["recruit"]["exchange"];
    // How many of the needed item he has is added to the reply only and is not stored with the
    // exchange.
    return exchange.With({{"r_num", player.Count(EnumRewardType::R_GOODS, exchange["item_id"].Int())}});
}

DevValue ProposeAnother(DevPlayer& player, const SFSObject& body) {
    DevValue& exchange = player.Kept["recruit"]["exchange"];
    // A copy, so that the removals below do not shorten the stored list of heroes.
    DevValue otherHeroes = exchange["heroes"];
    otherHeroes.RemoveIf(
        [&](const DevValue& kind) { return kind == exchange["t_hero"] || kind.Text() == body.GetUtfString("sid"); });
    // Chosen before the payment: if no other hero is left, AnyOf refuses and no item is taken.
    const DevValue& proposal = AnyOf(otherHeroes);
    player.Take({DevReward::Goods(exchange["item_id"].Int(), exchange["count"].Int())});
    exchange["t_hero"] = proposal;
    return TellExchange(player, body);
}

DevValue Exchange(DevPlayer& player, const SFSObject& body) {
    DevValue& exchange = player.Kept["recruit"]["exchange"];
    const std::string uuid = body.GetUtfString("uuid");
    // An exchange needs a proposal made by ProposeAnother. The limit of stars is checked here and
    // not in DevHeroes::ExchangeHero, which also takes heroes with more.
    Demand(exchange.Has("t_hero") && DevHeroes::Hero(player, uuid)["star"].Int() < 5);
    const auto [hero, returned] = DevHeroes::ExchangeHero(player, uuid, exchange["t_hero"].Int());
    // The proposal is used up, so the next exchange needs a new one. It must stay until
    // ExchangeHero has read it.
    exchange.Remove("t_hero");
    return returned.Size() > 0 ? hero.With({{"a_s_f", returned}}) : hero;
}

// ---- robots and planes ----

DevValue& ItemPools(DevPlayer& player, const SFSObject& body) {
    // Any type other than Robot leads to the planes' pools.
    return player.Kept["recruit"][EnumRecruitType{body.GetInt("type")} == EnumRecruitType::Robot ? "robot" : "plane"];
}

DevValue TellItemLotteries(DevPlayer& player, const SFSObject&) {
    DevValue lotteries = player["item_lottery"];
    for (const char* type : {"robot", "plane"})
        lotteries[type]["bulb"] = std::ranges::any_of(player.Kept["recruit"][type], [&](const DevValue& pool) {
            // A pool without a time has no free draw. Without the first check, its 0 would look
            // like a time long past and light the bulb.
            return pool["o_f_time"].Bool() && pool["o_f_time"].Long() <= player.Now();
        });
    return lotteries;
}

void PayForItems(DevPlayer& player, DevValue& pool, EnumRecruitPayType pays, bool isTen) {
    if (pays == EnumRecruitPayType::Item) {
        // Ten draws cost ten times the items: 20 if one costs 2. For gold, ten draws have a price
        // of their own.
        player.Take({DevReward::Goods(pool["i_id"].Int(), pool["i_num"].Int() * (isTen ? 10 : 1))});
    } else if (pays == EnumRecruitPayType::Gold) {
        // A pool without this price is not sold for gold, neither singly nor by ten.
        Demand(pool.Has("o_c_g"));
        player.Take({{EnumRewardType::R_GOLD, pool[isTen ? "t_c_g" : "o_c_g"].Long()}});
    } else {
        // Any other way of paying counts as a free draw, so it must pass the check of the time.
        // Single and tenfold draws have separate times.
        DevValue& freeTime = pool[isTen ? "t_f_time" : "o_f_time"];
        Demand(freeTime.Bool() && freeTime.Long() <= player.Now() + 1000);
        // The next wait starts now, not when the draw became free, so unused free draws do not
        // pile up. The wait is stored in seconds.
        freeTime = player.Now() + pool[isTen ? "t_time" : "o_time"].Long() * 1000;
    }
}

DevValue DrawItems(DevPlayer& player, const SFSObject& body) {
    DevValue& pool = ItemPools(player, body).Get("s_id", body.GetUtfString("s_id"));
    const bool isTen = body.GetBool("is_ten");
    const int32_t draws = isTen ? 10 : 1;
    // The level is checked before the payment, and the payment is made before anything is drawn.
    Demand(player.MainLevel() >= pool["unlock_lv"].Int());
    PayForItems(player, pool, EnumRecruitPayType{body.GetInt("p")}, isTen);

    DevValue drawn;
    for (int32_t i = 0; i < draws; ++i) drawn.Add(AnyOf(pool["pool_array"]));
    // Must come before the reply copies "a_count", which would otherwise show the number from
    // before these draws.
    const bool hasExtra = CountDraws(pool["a_count"], pool["aim_count"], draws);
    DevValue reply = pool.Only({"o_f_time", "t_f_time", "a_count"});
    // Gold and items are read after the payment, so these are the new totals.
    reply.Merge({{"c", pool["type"]}, {"u_g", player.Gold()}, {"i_info", player.ItemLeft(pool["i_id"].Int())}});
    reply["rwd"] = player.Give(FromRecords(drawn));
    // Here the guaranteed prize comes on top of the drawn ones and in a field of its own, while
    // for heroes it replaces one of them.
    if (hasExtra) reply["a_rwd"] = player.Give(FromRecords(DevValue::List({AnyOf(pool["show_array"])})));
    return reply;
}

void BeginRecruitingDay(DevPlayer& player) {
    // The draws of the day. No page shows them.
    player["hero_lottery"].Merge({{"d_single_times", 0}, {"d_ten_times", 0}});
    BeginRounds(player);
    player.Push("push.hero.lottery.update", DevValue::Object());
}

}  // namespace
}  // namespace DevRecruit

DevValue DevHeroes::DrawFreeHero(DevPlayer& player) {
    // Without a flag KindOf takes the everyday pool, and without ticket or gold PayForHeroes goes
    // to the free draw. So this is refused while the wait for it lasts.
    return DevRecruit::DrawHeroes(player, DevValue{{"times", 1}}.ToObject());
}

void AddHeroRecruitHandlers(DevServer& server) {
    // Times that nobody has changed begin anew each day (DevMemory.h). The wait for his first free draw must not.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // Kept so that the change below is made once for each player and not at each login.
        DevValue& isWaiting = player.Kept["recruit"]["waits"];
        if (isWaiting.Bool()) return;
        isWaiting = true;
        // One millisecond is enough to make a change and shortens the wait by no more than a
        // second.
        DevValue& began = player["hero_lottery"]["free_ten"];
        began = began.Long() - 1;  // now it is changed, and so stored
    });
    // The round is worked out from the clock alone, so doing this again within a round sets the
    // same times.
    server.On("login", [](DevPlayer& player, const DevValue&) { DevRecruit::BeginRounds(player); });
    AtEachMidnight(server, "recruit", DevRecruit::BeginRecruitingDay);
    server.Handle("hero.lottery", DevRecruit::DrawHeroes);
    server.Handle("hero.lottery.info", DevRecruit::TellPools);
    server.Handle("hero.replace.info", DevRecruit::TellExchange);
    server.Handle("hero.replace.refresh", DevRecruit::ProposeAnother);
    server.Handle("hero.replace.commit", DevRecruit::Exchange);
    server.Handle("lottery.item.panel.try.get", DevRecruit::TellItemLotteries);
    server.Handle("lottery.item.panel.get", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        return {{"lo", DevRecruit::ItemPools(player, body)}};
    });
    server.Handle("lottery.item.handle", DevRecruit::DrawItems);
}
