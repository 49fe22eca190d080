// What the scored events bring. A player's actions earn points in each running event that has a rule for them. A round
// pays whoever has points in it; the alliances' contest pays all members for what their alliance has reached.

#include "config/general/EventTables.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoreRounds.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/text/Parse.h"

namespace {
namespace ScoredEvents {

using namespace DevScores;

constexpr ScoreEvent scoreEvents[] = {lordEvent,       hellEvent,       allianceEvent,
                                      throneEvents[0], throneEvents[1], throneEvents[2]};

struct ScoredDeed {
    const char* event;  // that other handlers raise
    int32_t rule;       // a row of ScoreConfig
    const char* countKey = nullptr;
};
constexpr int32_t killRule = 47188;
constexpr ScoredDeed scoredDeeds[] = {
    {"building.done", 47101}, {"research.done", 47102},           {"troops.trained", 47103, "num"},
    {"td.won", 47104},        {"troops.killed", killRule, "num"}, {"bastion.held", DevKingdom::HoldsBastion},
};

// ---- taking part ----

void AwaitEnd(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round) {
    DevValue& joined = OwnScores(player, event)["joinedUntil"];
    if (joined.Long() >= round.end) return;
    joined = round.end;
    player.LaterAt(std::max(round.end, player.Now()), "score.round.ended", {{"id", event.id}, {"end", round.end}});
}

void JoinRound(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    if (round.end > player.Now()) AwaitEnd(player, event, round);
}

// The alliances' contest pays all members, and the pages of the throne's events hear of each new phase.
bool ConcernsAll(const ScoreEvent& event) { return event.id == allianceEvent.id || event.throneSuffix; }

// He joins with the points that he has earned before he came to this kingdom, too.
void JoinRounds(DevPlayer& player) {
    for (const ScoreEvent& event : scoreEvents)
        if (IsActivityRunning(player, event.id) && (ConcernsAll(event) || OwnScores(player, event)["score"].Long() > 0))
            JoinRound(player, event);
}

bool CountsIn(DevPlayer& player, const ScoreEvent& event, int32_t rule, DevPlayer* enemy) {
    const std::vector<int32_t> rules = ParseNumbers(RulesOf(player, event)["event"].Text());
    if (std::ranges::count(rules, rule) == 0) return false;
    // The kill event counts fights with lords of his own kingdom, the raid those with others. Monsters count in
    // neither.
    const bool isRaid = event.id == throneEvents[2].id;
    if (rule != killRule || (!isRaid && event.id != throneEvents[1].id)) return true;
    return enemy && (DevCrossings::KingdomOf(*enemy) != DevCrossings::KingdomOf(player)) == isRaid;
}

// The league counts them, too.
void EarnPoints(DevPlayer& player, int32_t rule, int64_t count, DevPlayer* enemy) {
    player.Raise("score.earned", {{"rule", rule}, {"points", ScoreConfig::GetDataById(rule)->Points * count}});
    for (const ScoreEvent& event : scoreEvents) {
        const ScoreRound round = RoundOf(player, event);
        const bool isRunning = player.Now() >= round.first && player.Now() < round.last;
        if (!isRunning || !CountsIn(player, event, rule, enemy)) continue;
        for (const char* sum : {"score", "total"})
            OwnScores(player, event)[sum] += ScoreConfig::GetDataById(rule)->Points * count;
        JoinRound(player, event);
    }
}

// ---- the end of a round ----

struct Announcement {
    std::string Push;
    const char* ScoreKey;  // in its data
};

void PayStages(DevPlayer& player, const ScoreEvent& event, const char* stages, int64_t score,
               const Announcement& announcement) {
    const DevValue reached = PayLadder(player, event.id, RulesOf(player, event)[stages], score);
    // Rounds without a stage would be announced to everybody who plays, for the hell each hour.
    if (reached.Size() > 0) player.Push(announcement.Push, {{announcement.ScoreKey, score}, {"phase", reached}});
}

void PayThroneRound(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round) {
    const int64_t ownScore = PlayersByScore(player, event, "score", round).ownScore,
                  ofAlliance = AlliancesByScore(player, event, "score", round).ownScore;
    const std::string push = std::string(event.completePush) + event.throneSuffix;
    if (ownScore > 0) {
        PayStages(player, event, "reward", ownScore, {push, "user_king_score"});
        if (DevAlliances::Of(player))
            PayStages(player, event, "alReward", ofAlliance, {"al." + push, "alliance_king_score"});
    }
    if (IsActivityRunning(player, event.id))
        player.Push(std::string("push.king.score.update") + event.throneSuffix, ThroneSchedule(player, event));
}

void PayScoreRound(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round) {
    const bool isOfAlliance = event.id == allianceEvent.id;
    const ScoreRanking ranking =
        isOfAlliance ? AlliancesByScore(player, event, "score", round) : PlayersByScore(player, event, "score", round);
    if (ranking.ownScore == 0) return;  // he has no alliance, or it has no points
    PayStages(player, event, "reward", ranking.ownScore,
              {event.completePush, isOfAlliance ? "alliance_score" : "user_score"});
    DevRankings::PayPlace(player, event.id, ranking.WithRewards(player), "event_round_mail");
}

void EndRound(DevPlayer& player, const DevValue& data) {
    const ScoreEvent& event = *std::ranges::find(scoreEvents, data["id"].Int(), &ScoreEvent::id);
    const int64_t end = data["end"].Long();
    if (ConcernsAll(event)) AwaitEnd(player, event, PastRound(player, event, end));  // he may have been away
    const ScoreRound round = PastRound(player, event, end - 1);
    if (event.throneSuffix)
        PayThroneRound(player, event, round);
    else
        PayScoreRound(player, event, round);
}

// ---- the super lord, the alliances and the hell ----

DevValue PointsOf(DevPlayer& player, const ScoreEvent& event) {
    return RulesOf(player, event)
        .With({{"score", OwnScores(player, event)["score"].Long()},
               {"rank", PlayersByScore(player, event, "score").ownRank}});
}

DevValue LordPoints(DevPlayer& player, const SFSObject&) {
    const ScoreRanking week = PlayersByScore(player, lordEvent, "total"),
                       alliances = AlliancesByScore(player, lordEvent, "total");
    return PointsOf(player, lordEvent)
        .With({{"total_score", week.ownScore},
               {"totalRank", week.ownRank},
               {"ap", alliances.ownScore},
               {"ar", alliances.ownRank}});
}

DevValue LordPhase(DevPlayer& player, const SFSObject&) {
    const DevValue rankings = {
        {"rankReward", PlayersByScore(player, lordEvent, "score").WithRewards(player)},
        {"totalRankReward", PlayersByScore(player, lordEvent, "total").WithRewards(player)},
        {"allianceRankReward", AlliancesByScore(player, lordEvent, "total").WithRewards(player)}};
    // Who holds these ranks comes with "al.score.info".
    const DevValue ofAlliances = {{"totalRankReward", player.Kingdom()["scoreEvents"]["ranks"]}};
    return {{"scoreAct", PhaseOf(player, lordEvent).With(rankings)},
            {"alScoreAct", PhaseOf(player, allianceEvent).With(ofAlliances)}};
}

DevValue AlliancePoints(DevPlayer& player, const SFSObject&) {
    DevAlliances::Own(player);
    RunningActivity(player, allianceEvent.id);
    const DevValue points = PointsOf(player, allianceEvent);
    const ScoreRanking alliances = AlliancesByScore(player, allianceEvent, "score");
    return points.With({{"user_score", points["score"]},
                        {"score", alliances.ownScore},
                        {"allianceRank", alliances.ownRank},
                        {"allianceRewardRank", alliances.holders}});
}

DevValue HellPhase(DevPlayer& player) {
    return PhaseOf(player, hellEvent)
        .With({{"rankReward", PlayersByScore(player, hellEvent, "score").WithRewards(player)}});
}

DevValue HellRound(DevPlayer& player, const SFSObject&) {
    const DevValue* element = ScoreElement(player, hellEvent);
    if (!element) throw DevError("blog_activity_not_open");
    // As "ra", its rewards become those of the event: "reward" has the stages.
    const DevValue lastStage = *std::prev(RulesOf(player, hellEvent)["reward"].end());
    return {{"hellScoreAct",
             element->With(HellPhase(player)).With(PointsOf(player, hellEvent)).With({{"ra", lastStage["reward"]}})}};
}

}  // namespace ScoredEvents
}  // namespace

void AddScoreEventHandlers(DevServer& server) {
    using namespace ScoredEvents;
    auto history = [](const ScoreEvent& event, bool withAlliances) {
        return [=](DevPlayer& player, const SFSObject&) { return PastRounds(player, event, withAlliances); };
    };
    server.Handle("score.info", LordPoints);
    server.Handle("score.login", LordPhase);
    server.Handle("score.top.history", history(lordEvent, /*withAlliances=*/true));
    server.Handle("al.score.info", AsIfRunning(allianceEvent.id, AlliancePoints));  // its last summary asks, too
    server.Handle("al.score.history", [](DevPlayer& player, const SFSObject&) {
        return DevValue{{"list", PastRounds(player, allianceEvent, /*withAlliances=*/true)["alList"]}};
    });
    server.Handle("hell.score.info", [](DevPlayer& player, const SFSObject&) { return PointsOf(player, hellEvent); });
    server.Handle("hell.score.login",
                  [](DevPlayer& player, const SFSObject&) { return DevValue{{"hellScoreAct", HellPhase(player)}}; });
    server.Handle("hell.info.update", HellRound);
    server.Handle("hell.score.round.history", history(hellEvent, /*withAlliances=*/false));

    server.On("login", [](DevPlayer& player, const DevValue&) {
        ScoreElement(player, hellEvent);
        JoinRounds(player);
    });
    server.On("activity.begins", [](DevPlayer& player, const DevValue&) { JoinRounds(player); });
    server.On("score.round.ended", EndRound);
    // These events also rank the sums of all rounds.
    for (const ScoreEvent& event : {lordEvent, throneEvents[0], throneEvents[1], throneEvents[2]}) {
        DevRankings::PayRanks(server, event.id, [event](DevPlayer& player) {
            return PlayersByScore(player, event, "total").WithRewards(player);
        });
        DevRankings::PayRanks(server, event.id, [event](DevPlayer& player) {
            return AlliancesByScore(player, event, "total").WithRewards(player);
        });
    }
    for (const ScoredDeed& deed : scoredDeeds)
        server.On(deed.event, [&deed](DevPlayer& player, const DevValue& data) {
            EarnPoints(player, deed.rule, deed.countKey ? data[deed.countKey].Long() : 1,
                       player.Server.FindPlayer(data["enemy"].Text()));
        });
}
