// The lucky hammers. "luck" is how many strikes in a hundred win what he has aimed at, and a tenth of that wins
// the big reward. At first he aims at the best prize: whoever strikes without choosing doesn't want the cheapest one.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"

namespace {

// Lets the player pay with hammers to strike at a prize of his choice, and counts a score that
// brings stage rewards and a place in the ranking. TellHammers numbers the prizes, and
// StrikeWithHammer gets such a number back, takes the cost, rolls, and gives the prize together
// with the stages just reached. Aim, score and the count of stages taken are kept in the state of
// the activity.
constexpr int32_t luckyBeatenId = 57215;

const DevValue& RulesOfHammers(DevPlayer& player) { return std::as_const(player.Kingdom())["luckyBeaten"]; }

DevValue TellHammers(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = RulesOfHammers(player);
    DevValue pool = rules["pool"];
    int32_t prizeId = 0;
    for (DevValue& prize : pool) {
        // The number is the place in the pool, counted from 1, and is saved as "aim". Reordering
        // the pool during a run would make a saved aim point to another prize.
        ++prizeId;
        prize["t_id"] = prizeId;
    }
    return {{"hammer", rules["hammers"]}, {"ra", pool}, {"last_select", ActivityState(player, luckyBeatenId)["aim"]}};
}

// "stages" is both how many he has taken and the index of the next. The loop stops at the first
// one out of reach, so their "num" must ascend. With 50, 100 and 200, one taken and a score of
// 210, he gets the second and third at once, and "stages" ends at 3.
DevRewards TakeNewStages(DevPlayer& player) {
    DevValue& state = ActivityState(player, luckyBeatenId);
    DevValue stages = RulesOfHammers(player)["stages"];
    DevRewards rewards;
    while (state["stages"].Int() < stages.Size()) {
        const DevValue& next = stages.At(state["stages"].Int());
        if (state["score"].Int() < next["num"].Int()) break;
        Append(rewards, FromRecords(next["reward"]));
        state["stages"] += 1;
    }
    return rewards;
}

DevValue StrikeWithHammer(DevPlayer& player, const SFSObject& body) {
    DevValue rules = RulesOfHammers(player);
    DevValue& state = ActivityState(player, luckyBeatenId);
    const DevValue& hammer = rules["hammers"].Get("id", body.EnsureGetUtfString("id"));
    const int32_t aim = body.GetInt("t_id"), luck = hammer["luck"].Int();
    DevValue prize = rules["pool"].At(aim - 1);
    const auto cost = ParsePairs(hammer["cost"].Text()).at(0);
    player.Take({DevReward::Goods(cost.first, cost.second)});
    // The two rolls are independent. With a luck of 30, 0 to 29 of 1000 wins the big reward, which
    // replaces the prize whatever the second roll says.
    const bool isBig = Random::Range(0, 1000) < luck;
    // A miss draws from the whole pool, the aimed prize included, so he may still get it.
    if (Random::Range(0, 100) >= luck) prize = OneOf(rules["pool"]);
    DevRewards rewards = FromRecords(isBig ? rules["big"] : DevValue::List({prize}));
    // The new score must be stored before TakeNewStages, which reads it from the state; otherwise
    // a stage would come one strike late.
    state.Merge({{"aim", aim}, {"score", state["score"].Int() + hammer["score"].Int()}});
    Append(rewards, TakeNewStages(player));
    return {{"item_info", player.Item(cost.first).Only({"itemId", "count"})},
            {"last_select", aim},
            {"score", hammer["score"]},
            {"big", isBig ? 1 : 0},
            {"ra", player.Give(rewards)}};
}

// His page checks it like this: he needs more hammers than a strike takes, not just as many.
bool HasHammers(DevPlayer& player) {
    return std::ranges::any_of(RulesOfHammers(player)["hammers"], [&](const DevValue& hammer) {
        // Like StrikeWithHammer, this looks at the first pair of the cost alone.
        const auto cost = ParsePairs(hammer["cost"].Text()).at(0);
        return player.Count(EnumRewardType::R_GOODS, cost.first) > cost.second;
    });
}

int64_t HammerScore(DevPlayer& player) { return ScoreIn(player, luckyBeatenId, "score", 5000, /*step=*/10); }

}  // namespace

void AddLuckyBeatenHandlers(DevServer& server) {
    server.Handle("thumping.panel", TellHammers);
    server.Handle("thumping.select", StrikeWithHammer);
    server.Handle("thumping.score.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"score", ActivityState(player, luckyBeatenId)["score"]},
                {"score_info", RulesOfHammers(player)["stages"]}};
    });
    OnActivityLogin(server, luckyBeatenId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element["bulb"] = HasHammers(player); });
    DevRankings::RankPlayers(server, luckyBeatenId, "thumping.rank", [](DevPlayer& player) {
        return DevRankings::WithRewards(RankingOf(player, HammerScore), RulesOfHammers(player)["rankRewards"]);
    });
}
