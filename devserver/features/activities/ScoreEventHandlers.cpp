// The scored events: the super lord, the hell rounds, the alliances' contest and the three around the throne. A
// player's actions earn points in each running event that has a rule for them. A round pays whoever has points in it;
// the alliances' contest pays all members for what their alliance has reached.

#include "activities/battles/throne/KingScoreModels.h"
#include "config/general/EventTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/text/Parse.h"

namespace {

struct ScoreEvent {
    const char* name;  // in the files, and in the throne's replies
    int32_t id;
    int64_t roundMs;
    const char* completePush;            // sent at a round's end; that of a throne event also has his alliance's result
    const char* throneSuffix = nullptr;  // of the throne's pushes; null for other events
};
constexpr ScoreEvent lordEvent{"lord", 57101, DayMs, "score.activity.complete"},
    hellEvent{"hell", 57016, HourMs, "hell.activity.complete"},
    allianceEvent{"alliance", 57014, DayMs, "score.al.activity.complete"};
constexpr const char* thronePush = "kingScore.activity.complete";
constexpr ScoreEvent throneEvents[] = {{"normal", 57015, DayMs, thronePush, ""},
                                       {"kill", 57040, DayMs, thronePush, ".one.kill"},
                                       {"crosskill", 57041, DayMs, thronePush, ".cross.kill"}};
constexpr ScoreEvent scoreEvents[] = {lordEvent,       hellEvent,       allianceEvent,
                                      throneEvents[0], throneEvents[1], throneEvents[2]};

struct ScoreRule {
    const char* deed;  // what other handlers raise
    int32_t id;        // of ScoreConfig
    const char* countKey = nullptr;
};
constexpr int32_t killRule = 47188;
constexpr ScoreRule scoreRules[] = {
    {"building.done", 47101}, {"research.done", 47102},           {"troops.trained", 47103, "num"},
    {"td.won", 47104},        {"troops.killed", killRule, "num"}, {"bastion.held", DevKingdom::HoldsBastion},
};

// ---- rounds ----

// Returns none if he hasn't been sent the event. Each hell round lasts one hour of the clock.
DevValue* ScoreElement(DevPlayer& player, const ScoreEvent& event) {
    DevValue* element = FindActivity(player, event.id);
    const int64_t hour = player.Now() / HourMs * HourMs;
    if (element && event.id == hellEvent.id)
        element->Merge({{"rt", hour}, {"startTime", hour}, {"endTime", hour + HourMs}});
    return element;
}

struct ScoreRound {
    int64_t first = 0, last = 0;  // the event's times
    int64_t begin = 0, end = 0;
    int32_t index = 0, lastIndex = 0;
};

ScoreRound RoundIn(const ActivityRun& run, const ScoreEvent& event, int64_t moment) {
    ScoreRound round{run.start, run.end};
    round.lastIndex = std::max<int64_t>(round.last - round.first - 1, 0) / event.roundMs;
    round.index = std::clamp<int64_t>((moment - round.first) / event.roundMs, 0, round.lastIndex);
    round.begin = round.first + round.index * event.roundMs;
    round.end = std::min(round.begin + event.roundMs, round.last);
    return round;
}

ScoreRound RoundOf(DevPlayer& player, const ScoreEvent& event) {
    const DevValue* element = ScoreElement(player, event);
    if (!element) return {};
    return RoundIn({(*element)["startTime"].Long(), (*element)["endTime"].Long()}, event, player.Now());
}

// The latest round that had begun at an earlier moment. The present one if there was none.
ScoreRound PastRound(DevPlayer& player, const ScoreEvent& event, int64_t moment) {
    const ScoreRound present = RoundOf(player, event);
    ActivityRun run{present.first, present.last};
    if (event.id == hellEvent.id)
        run = {moment / HourMs * HourMs, (moment / HourMs + 1) * HourMs};
    else if (moment < present.first)
        for (const ActivityRun& earlier : RotaOf(player, std::to_string(event.id)))
            if (earlier.start <= moment && earlier.end <= present.first) run = earlier;
    return RoundIn(run, event, moment);
}

DevValue& ScoreRules(DevPlayer& player, const ScoreEvent& event) { return player.Kingdom()["scoreEvents"][event.name]; }

// What he had earned before he came here, beside his "score" of this round, he has earned evenly in the earlier ones.
void SpreadOverRounds(DevValue& scores, const ScoreEvent& event, const ScoreRound& round) {
    const int64_t earlier = round.index > 0 ? scores["total"].Long() - scores["score"].Long() : 0;
    for (int64_t index = 0; index < round.index; ++index) {
        const int64_t before = earlier * index / round.index, after = earlier * (index + 1) / round.index;
        scores["past"][std::to_string(round.first + index * event.roundMs)] = {{"score", after - before},
                                                                               {"total", after}};
    }
    scores["total"] = earlier + scores["score"].Long();
}

// "score" of the round, "total" of all rounds, and "past": the same at the ends of earlier rounds, by their beginnings.
DevValue& OwnScores(DevPlayer& player, const ScoreEvent& event) {
    DevValue& scores = player.Kept["scores"][event.name];
    const ScoreRound round = RoundOf(player, event);
    if (!scores.Has("round")) SpreadOverRounds(scores, event, round);
    if (scores.Has("round") && scores["round"].Long() != round.begin) {
        scores["past"][scores["round"].Text()] = scores.Only({"score", "total"});
        if (scores["round"].Long() < round.first) scores["total"] = 0;
        scores["score"] = 0;
    }
    scores["round"] = round.begin;
    return scores;
}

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
    const std::vector<int32_t> rules = ParseNumbers(ScoreRules(player, event)["event"].Text());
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

// ---- rankings ----

// Neighbours don't play. Their invented scores grow with their strength and the time, and vary from round to round.
int64_t NeighbourScore(DevPlayer& neighbour, const ScoreEvent& event, int64_t begin) {
    constexpr int64_t step = 10;  // deeds bring multiples of it, but for an odd number of trained troops
    const int64_t usual = NeighbourRating(neighbour, /*strengthPerPoint=*/400) * event.roundMs / DayMs,
                  atEnd = usual * NeighbourForm(neighbour, begin / event.roundMs) / 100;
    return EarnedSoFar(neighbour, {begin, begin + event.roundMs}, atEnd) / step * step;
}

// His own at that round's end. If he wasn't there, the total is that of an earlier round.
int64_t OwnScore(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round, const std::string& sum) {
    const DevValue& scores = OwnScores(player, event);
    if (scores["round"].Long() == round.begin) return scores[sum].Long();
    for (int64_t begin = round.begin; begin >= (sum == "total" ? round.first : round.begin); begin -= event.roundMs)
        if (const DevValue& past = scores["past"][std::to_string(begin)]; !past.IsNone()) return past[sum].Long();
    return 0;
}

int64_t ScoreOf(DevPlayer& player, const ScoreEvent& event, const ScoreRound& round, const std::string& sum) {
    if (player.GameUid == DevServer::OwnUid) return OwnScore(player, event, round, sum);
    int64_t score = 0;
    for (int64_t begin = sum == "total" ? round.first : round.begin; begin <= round.begin; begin += event.roundMs)
        score += NeighbourScore(player, event, begin);
    return score;
}

struct ScoreRanking {
    DevValue holders;  // the best first
    int32_t ownRank;   // of the player or his alliance; 0: not ranked
    int64_t ownScore;

    ScoreRanking(const DevValue& ranking, const std::string& ownUid) : holders(ranking) {
        const DevValue place = DevRankings::PlaceIn(ranking, ownUid);
        ownRank = place["rank"].Int();
        ownScore = place["score"].Long();
    }
    // Each rank's rewards with its holder. Unlike in DevRankings, lower ranks get nothing.
    DevValue WithRewards(DevPlayer& player) const {
        DevValue rows = player.Kingdom()["scoreEvents"]["ranks"];
        auto holder = holders.begin();
        for (DevValue& row : rows) {
            if (holder == holders.end()) break;
            row.Merge(*holder);
            ++holder;
        }
        return rows;
    }
};

ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round) {
    const auto scoreOf = [&](DevPlayer& each) { return ScoreOf(each, event, round, sum); };
    return {RankingOf(player, scoreOf), player.GameUid};
}

ScoreRanking PlayersByScore(DevPlayer& player, const ScoreEvent& event, const char* sum) {
    return PlayersByScore(player, event, sum, RoundOf(player, event));
}

ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum, const ScoreRound& round) {
    const auto scoreOf = [&](DevPlayer& each) { return ScoreOf(each, event, round, sum); };
    return {AllianceRankingOf(player, scoreOf), player["user"]["allianceId"].Text()};
}

ScoreRanking AlliancesByScore(DevPlayer& player, const ScoreEvent& event, const char* sum) {
    return AlliancesByScore(player, event, sum, RoundOf(player, event));
}

DevValue PhaseOf(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    return {{"readyTime", round.begin},
            {"beginTime", round.begin},
            {"endTime", round.end},
            {"curPhase", round.index},
            {"maxPhase", round.lastIndex}};
}

// Throne events show all their rounds as one period.
DevValue ThroneSchedule(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    return ScoreRules(player, event)
        .With(PhaseOf(player, event))
        .With({{"id", event.id}, {"beginTime", round.first}, {"endTime", round.last}});
}

struct Announcement {
    std::string Push;
    const char* ScoreKey;  // in its data
};

void PayStages(DevPlayer& player, const ScoreEvent& event, const char* stages, int64_t score,
               const Announcement& announcement) {
    const DevValue reached = PayLadder(player, event.id, ScoreRules(player, event)[stages], score);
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

// The rankings at the end of each round. Players and alliances by the same sum: an alliance's is that of its members.
DevValue PastRounds(DevPlayer& player, const ScoreEvent& event, bool withAlliances) {
    constexpr int32_t maxRounds = 3;
    const char* sum = event.throneSuffix ? "total" : "score";
    DevValue players = DevValue::List(), alliances = DevValue::List();
    const ScoreRound presentRound = RoundOf(player, event);
    int64_t end = player.Now() < presentRound.last ? presentRound.begin : presentRound.end;
    while (players.Size() < maxRounds) {
        const ScoreRound round = PastRound(player, event, end - 1);
        if (round.begin >= end) break;  // it was the first one
        end = round.begin;
        players.Add(PastRun(end, PlayersByScore(player, event, sum, round).holders, "user_info"));
        if (withAlliances) alliances.Add(PastRun(end, AlliancesByScore(player, event, sum, round).holders, "ainfo"));
    }
    DevValue reply = {{"list", players}};
    if (withAlliances) reply["alList"] = alliances;
    return reply;
}

// ---- the super lord, the alliances and the hell ----

DevValue PointsOf(DevPlayer& player, const ScoreEvent& event) {
    return ScoreRules(player, event)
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
    // As "ra", its rewards become those of the event. Otherwise the client would take the stages in "reward" for them.
    const DevValue lastStage = *std::prev(ScoreRules(player, hellEvent)["reward"].end());
    return {{"hellScoreAct",
             element->With(HellPhase(player)).With(PointsOf(player, hellEvent)).With({{"ra", lastStage["reward"]}})}};
}

// ---- the throne ----

// The throne's pages don't say which event's ranking they ask for. By the rota, only one of the three runs at a time.
// Before that it is the next one: its page still shows what came at the login.
const ScoreEvent& RunningThrone(DevPlayer& player) {
    for (const auto isMeant : {IsActivityRunning, IsActivityAhead})
        for (const ScoreEvent& event : throneEvents)
            if (isMeant(player, event.id)) return event;
    return throneEvents[0];
}

// Two sides of kingdoms compete for the bonuses. The client learns from here who is on which.
int32_t SideOf(int32_t kingdom) { return kingdom % 2; }

DevValue ServerScores(DevPlayer& player, const ScoreEvent& event) {
    const ScoreRound round = RoundOf(player, event);
    DevValue servers = DevValue::List();
    for (int32_t id : player.Server.KingdomIds()) {
        int64_t score = 0;
        for (DevPlayer* each : player.Server.Players(id)) score += ScoreOf(*each, event, round, "total");
        servers.Add(
            {{"id", id}, {"name", DevKingdom::NameOf(player.Server.Kingdom(id))}, {"s", score}, {"team", SideOf(id)}});
    }
    return servers;
}

DevValue ThroneSchedules(DevPlayer& player, const SFSObject&) {
    DevValue reply = {{"servers", ServerScores(player, RunningThrone(player))},
                      {"group_type", Throne::EnumThroneGroupType::GroupingMode},
                      {"buffs", player.Kingdom()["scoreEvents"]["buffs"]}};
    for (const ScoreEvent& event : throneEvents) reply[event.name] = ThroneSchedule(player, event);
    return reply;
}

DevValue ThroneScores(DevPlayer& player, const SFSObject&) {
    DevValue reply;
    for (const ScoreEvent& event : throneEvents)
        reply[event.name] = {{"score", OwnScores(player, event)["score"].Long()},
                             {"totalScore", OwnScores(player, event)["total"].Long()},
                             {"alscore", AlliancesByScore(player, event, "score").ownScore},
                             {"alTotalScore", AlliancesByScore(player, event, "total").ownScore}};
    return reply;
}

DevValue ThroneRanks(DevPlayer& player, const SFSObject&) {
    const ScoreEvent& event = RunningThrone(player);
    const ScoreRanking players = PlayersByScore(player, event, "total"),
                       alliances = AlliancesByScore(player, event, "total");
    const DevValue& rewards = player.Kingdom()["scoreEvents"]["ranks"];
    return {{"rank", players.ownRank},     {"rankReward", players.holders},     {"finalRankReward", rewards},
            {"alRank", alliances.ownRank}, {"alRankReward", alliances.holders}, {"finalAlReward", rewards}};
}

// All kingdoms, of both sides, are one group. It has no rival, so there is no reward for groups.
DevValue ThroneGroups(DevPlayer& player, const SFSObject&) {
    DevValue servers = ServerScores(player, RunningThrone(player)), members = DevValue::List();
    servers.Sort([](const DevValue& a, const DevValue& b) { return a["s"].Long() > b["s"].Long(); });
    int64_t score = 0;
    for (const DevValue& server : servers) {
        members.Add({{"r", members.Size()}, {"s", server["s"]}, {"sid", server["id"]}});
        score += server["s"].Long();
    }
    const DevValue group = {{"r", 1}, {"s", score}, {"id", 0}, {"gr", members}};
    return {{"a", DevValue::List({group})}, {"mr", 1}, {"ms", score}, {"mg", 0}};
}

// The bonuses of the side with the most points.
void RewardKingdom(DevPlayer& player, const ScoreEvent& event) {
    int64_t lead = 0;
    for (const DevValue& server : ServerScores(player, event))
        lead += server["team"] == SideOf(DevCrossings::KingdomOf(player)) ? server["s"].Long() : -server["s"].Long();
    if (lead <= 0) return;
    for (const int32_t status : ParseNumbers(player.Kingdom()["scoreEvents"]["buffs"].Text(), ';'))
        player.Push("status.push", BeginStatus(player, *StatusConfig::GetDataById(status)));
}

DevValue DefendPoints(DevPlayer& player, const SFSObject&) {
    DevValue points = DevValue::List();
    for (int32_t id : player.Server.KingdomIds())
        if (const DevValue* bastion = player.Server.Kingdom(id)["forts"].Find("t", EnumTileType::CrossDefend))
            points.Add({{"id", id}, {"sid", id}, {"point", DevForts::PointOf(*bastion)}});
    return {{"a", points}};
}

}  // namespace

void AddScoreEventHandlers(DevServer& server) {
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
    server.Handle("king.score.login.new", ThroneSchedules);
    server.Handle("king.score.info.new", ThroneScores);
    server.Handle("king.score.rank.new", ThroneRanks);
    server.Handle("king.score.all.group", ThroneGroups);
    server.Handle("king.score.top.history", [](DevPlayer& player, const SFSObject&) {
        return PastRounds(player, RunningThrone(player), /*withAlliances=*/true);
    });
    server.Handle("cross.defend.server.point", DefendPoints);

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
    server.On("activity.over", [](DevPlayer& player, const DevValue& over) {
        for (const ScoreEvent& event : throneEvents)
            if (over["id"].Int() == event.id) RewardKingdom(player, event);
    });
    for (const ScoreRule& rule : scoreRules)
        server.On(rule.deed, [&rule](DevPlayer& player, const DevValue& data) {
            EarnPoints(player, rule.id, rule.countKey ? data[rule.countKey].Long() : 1,
                       player.Server.FindPlayer(data["enemy"].Text()));
        });
}
