// The hero vote. The kingdom's votes arrive during the voting; the winners are announced afterwards.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroDefines.h"

namespace {

constexpr int32_t heroVoteId = 57196, hiddenHero = HeroConst::UNKNOW_HERO_SPEC_ID, hiddenPlaces = 3;

bool IsVoting(DevPlayer& player, const DevValue& state) { return player.Now() <= state["v_e_t"].Long(); }

// "h_id", "s", "r" and "rwd" of each hero. The event's file must list all of quality A and S, as he may vote for any
// that he has: his page is refused if his choice is missing.
DevValue RankHeroes(DevPlayer& player, const DevValue& state) {
    const DevValue& rules = std::as_const(player.Kingdom())["heroVote"];
    const double begin = state["begin"].Double(), end = state["v_e_t"].Double(),
                 now = static_cast<double>(player.Now());
    const double part = std::clamp((now - begin) / std::max(end - begin, 1.0), 0.0, 1.0);
    DevValue ranking = rules["heroes"];
    for (DevValue& hero : ranking)
        hero["s"] = static_cast<int32_t>(hero["votes"].Double() * part) + (hero["h_id"] == state["h_id"] ? 1 : 0);
    ranking.Sort([](const DevValue& a, const DevValue& b) { return a["s"].Int() > b["s"].Int(); });
    int32_t place = 0;
    for (DevValue& hero : ranking) {
        DevValue rewards = rules["rewards"];
        const int32_t lastPlace = rewards.Size() - 1;
        hero = hero.Only({"h_id", "s"}).With({{"rwd", rewards.At(std::min(place, lastPlace))}, {"r", place + 1}});
        ++place;
    }
    return ranking;
}

DevValue TellVote(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, heroVoteId);
    DevValue ranking = RankHeroes(player, state), reply{{"v_e_t", state["v_e_t"]}};
    if (state.Has("h_id")) {
        const DevValue& ownHero = ranking.Get("h_id", state["h_id"]);
        reply.Merge({{"h_id", state["h_id"]}, {"s", ownHero["s"].Long()}});
    }
    if (IsVoting(player, state))
        for (int32_t place = 0; place < std::min(hiddenPlaces, ranking.Size()); ++place)
            ranking.At(place)["h_id"] = hiddenHero;
    reply["rank_list"] = ranking;
    return reply;
}

DevValue VoteForHero(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, heroVoteId);
    const int32_t kind = DevValue(body.GetUtfString("h_id")).Int();
    DevHeroes::Demand(!state.Has("h_id") && IsVoting(player, state) && player["herolist"].Find("specId", kind));
    state["h_id"] = kind;
    return {{"rwd", player.Give(FromRecords(std::as_const(player.Kingdom())["heroVote"]["thanks"]))}};
}

// Players who voted for a hero get the reward for the hero's place.
void PayVoters(DevPlayer& player, const DevValue& event) {
    if (event["id"].Int() != heroVoteId) return;
    const DevValue& state = ActivityRecord(player, heroVoteId);
    if (!state.Has("h_id")) return;
    const DevValue ranking = RankHeroes(player, state);
    if (const DevValue* place = ranking.Find("h_id", state["h_id"]))
        MailRewards(player, ActivityName(heroVoteId),  // "{0} is number {1} of the ranking of heroes."
                    Format("ranking05|{0}|{1}", state["h_id"].Text(), (*place)["r"].Text()), (*place)["rwd"]);
}

}  // namespace

void AddHeroVoteHandlers(DevServer& server) {
    server.Handle("hero.vote.panel", TellVote);
    server.Handle("hero.vote.select", VoteForHero);
    // The client tells that he has shared a hero. Nothing depends on it.
    server.Handle("hero.share.log", [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    server.On("activity.over", PayVoters);
}
