// The world arena. His three teams meet those of the player whose score is nearest, a round for each.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "engine/text/Format.h"

namespace {
namespace WorldArenas {

// Keeps a player's arena state (teams, score, waiting time, reports, claimed stages) and answers
// the client's requests about it. SetTeams stores what Match later reads back. Match fights the
// rounds, builds its reply from the old score, and then has BookResult write the new score, the
// counters, the waiting time and the report. TellStages and CanClaim work out from the score which
// rewards are due, for the claims, the push after a match, the login marks and the mail alike. No
// result is booked for the rival.
constexpr int32_t worldArenaId = 57241, teamCount = 3;

DevValue& State(DevPlayer& player) { return ActivityState(player, worldArenaId); }
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["worldArena"]; }

// A neighbour has no booked score here: his is worked out from his rating on every call. Matches
// therefore change the score of the player who fights, but not a neighbour's.
int64_t ScoreOf(DevPlayer& player) {
    if (!player.IsNeighbour()) return ActivityRecord(player, worldArenaId)["score"].Long();
    return 900 + NeighbourRating(player, 20'000);  // he begins with 1000 himself
}

// ---- teams ----

DevValue TellTeams(DevPlayer& player, const std::vector<DevValue>& teams, const DevPlayer& reader) {
    // The index is the number of records added before, so the teams count from 0 in the order
    // given.
    DevValue records = DevValue::List();
    for (const DevValue& team : teams)
        records.Add(DevTeams::AsClientReads({player, team}, reader)
                        .With({{"index", records.Size()}, {"win", team["win"].Bool()}}));
    return records;
}

// Match marks winners in the vector that this returns and doesn't write it back, so the marks of
// one match don't reach the saved teams.
std::vector<DevValue> TeamsOf(DevPlayer& player) {
    const DevValue& teams = State(player)["teams"];
    return {teams.begin(), teams.end()};
}

DevValue TellStanding(DevPlayer& player) {
    const DevValue &state = State(player), &rules = Rules(player);
    // A stage counts as soon as its score is met exactly. With 1000 points and stages at 900, 1000
    // and 1200, "r" becomes 2.
    const auto isReached = [&](const DevValue& stage) { return stage["n_p"].Long() <= state["score"].Long(); };
    return state
        .Only({"wt", "tt"})              // matches won, and fought
        .With(rules.Only({"wp", "lp"}))  // the points that a victory brings, and that a defeat costs
        .With({{"r", static_cast<int32_t>(std::ranges::count_if(rules["stages"], isReached))},  // stages reached
               {"p", state["score"].Long()},                                                    // points
               {"nat", static_cast<int32_t>(state["next"].Long() / 1000)},  // when he may fight again
               {"all_soldiers", TellTeams(player, TeamsOf(player), player)}});
}

// Both checks come before the state is touched, so a refused request leaves the earlier teams in
// place. The exact count matters later: FightRounds indexes the teams from 0 to teamCount - 1
// without looking at the size.
DevValue SetTeams(DevPlayer& player, const SFSObject& body) {
    DevValue teams = DevValue(body)["all_soldiers"];
    if (teams.Size() != teamCount) throw DevError("server_arena_teams");
    DevTeams::Check(player, {teams.begin(), teams.end()});
    State(player)["teams"] = teams;
    return TellStanding(player);
}

// ---- matches ----

DevPlayer& RivalOf(DevPlayer& player) {
    // The vector is a local list of pointers, so erasing him from it doesn't remove him from the
    // server.
    std::vector<DevPlayer*> others = player.Server.Players();
    std::erase(others, &player);
    // Without this, min_element would return the end of an empty range, which must not be
    // dereferenced.
    if (others.empty()) throw DevError("server_no_rival");
    // The smallest distance wins, whether above or below him: with 1000 points he meets 1050
    // rather than 940. At equal distance it is the one who comes first in the list. The first star
    // opens the iterator and the second the pointer, so the reference outlives the local vector.
    return **std::ranges::min_element(others, {},
                                      [&](DevPlayer* each) { return std::abs(ScoreOf(*each) - ScoreOf(player)); });
}

// Must run before BookResult, since "p_score" is read from the live score. The change is passed in
// because it isn't booked yet; for the rival it is 0.
DevValue TellSide(DevPlayer& player, const std::vector<DevValue>& teams, const DevPlayer& reader, bool hasWon,
                  int64_t change) {
    const DevValue info = PublicInfo(player);
    return DevTeams::CityOf(player, hasWon)
        .With(info.Only({"abbr", "picVer"}))
        .With({{"uid", player.GameUid},
               {"p_score", ScoreOf(player)},  // before the match
               {"c_score", static_cast<int32_t>(change)},
               {"all_soldiers", TellTeams(player, teams, reader)}});
}

// "n_p" is the score that a stage needs, and "r" says that he has claimed its reward.
DevValue TellStages(DevPlayer& player) {
    // The marks go into a local value, as the rules are shared by the kingdom and hold nothing
    // about a single player.
    DevValue stages = Rules(player)["stages"];
    for (DevValue& stage : stages) stage["r"] = State(player)["claimed"].Contains(stage["id"]);
    return stages;
}

// Expects a stage from TellStages: one taken straight from the rules lacks his own "r" mark.
bool CanClaim(const DevValue& stage, int64_t score) { return !stage["r"].Bool() && stage["n_p"].Long() <= score; }

// Call it after the new score is booked, with the score from before. Going from 980 to 1010
// announces a stage at 1000 but not one at 900, which he had reached already. After a defeat no
// stage can lie above the old score and within the new one, so nothing is sent. Several new stages
// still make one push.
void TellNewStages(DevPlayer& player, int64_t before) {
    const auto isNew = [before, score = ScoreOf(player)](const DevValue& stage) {
        return CanClaim(stage, score) && stage["n_p"].Long() > before;
    };
    if (std::ranges::any_of(TellStages(player), isNew))
        player.Push("push.world.tournament.stage.ra", DevValue::Object());
}

// Integer division makes 3 / 2 one, so two rounds are needed. With an odd number of teams there is
// no draw.
bool HasWonMatch(int32_t roundsWon) { return roundsWon > teamCount / 2; }

// A round for each team, which is marked as winner or loser. Returns the reports by their numbers.
DevValue FightRounds(DevPlayer& player, std::vector<DevValue>& ownTeams, DevPlayer& rival,
                     std::vector<DevValue>& rivalTeams) {
    // The keys "0", "1" and "2" are the ones that ReadReport picks out again.
    DevValue reports;
    for (int32_t round = 0; round < teamCount; ++round) {
        // Teams meet by position, his first against the rival's first, so both vectors need at
        // least teamCount entries.
        const DevReports::Battle fight = DevTeams::Fight({player, ownTeams[round]}, {rival, rivalTeams[round]});
        ownTeams[round]["win"] = fight.HasWon;
        rivalTeams[round]["win"] = !fight.HasWon;
        reports[std::to_string(round)] = DevReports::AsReport(fight).With({{"createTime", player.Now()}});
    }
    return reports;
}

// Together they have at most as many soldiers as his own.
std::vector<DevValue> TeamsAgainst(const std::vector<DevValue>& ownTeams, DevPlayer& rival) {
    // The division rounds down: 1000 soldiers give 333 for each team, 999 together, so the shares
    // can't add up to more than his own.
    int64_t soldiers = 0;
    for (const DevValue& team : ownTeams) soldiers += DevTeams::SizeOf(team);
    return DevTeams::TeamsOf(rival, teamCount, soldiers / teamCount);
}

void KeepReport(DevPlayer& player, const DevValue& match) {
    DevValue& reports = State(player)["reports"];
    // Numbers start at 1 and stay unique as long as reports are only added. Removing one would let
    // a later report take a number already in use, and ReadReport looks them up by it.
    reports.Add(match.With({{"id", reports.Size() + 1},
                            {"type", /*isAttacker=*/1},
                            {"t", static_cast<int32_t>(player.Now() / 1000)},  // time
                            {"cp", static_cast<int32_t>(ScoreOf(player))}}));  // after the match
}

// Takes the signed change for the score but reports its size: a defeat that costs 20 gives "win" 0
// and "ap" 20. The score has to be updated before KeepReport, which reads it as the score after
// the match.
void BookResult(DevPlayer& player, DevPlayer& rival, const DevValue& rounds, int32_t roundsWon, int64_t change) {
    DevValue& state = State(player);
    const bool hasWon = HasWonMatch(roundsWon);
    state["score"] += change;
    state["tt"] += 1;
    state["wt"] += hasWon;
    // The wait starts after a defeat as well as after a victory.
    state["next"] = player.NowForCountdown() + Rules(player)["waitMs"].Long();
    KeepReport(player, rounds.With({{"tn", rival["user"]["name"]},  // target's name
                                    {"win", int32_t{hasWon}},
                                    {"result", Format("{0}:{1}", roundsWon, teamCount - roundsWon)},
                                    {"ap", static_cast<int32_t>(std::abs(change))}}));  // points won or lost
}

DevValue Match(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player);
    // The refusals for waiting, missing teams and a missing rival come before the first round, so
    // they cost him neither points nor waiting time.
    if (player.Now() < State(player)["next"].Long()) throw DevError("server_arena_wait");
    std::vector<DevValue> ownTeams = TeamsOf(player);
    if (ownTeams.empty()) throw DevError("server_arena_teams");
    // SetTeams checked them when they were saved, which may be long ago, so they must pass again
    // before they fight.
    DevTeams::Check(player, ownTeams);

    DevPlayer& rival = RivalOf(player);
    std::vector<DevValue> rivalTeams = TeamsAgainst(ownTeams, rival);
    const DevValue rounds = FightRounds(player, ownTeams, rival, rivalTeams);
    // Relies on the marks that FightRounds has just set on his teams.
    const auto roundsWon =
        static_cast<int32_t>(std::ranges::count_if(ownTeams, [](const DevValue& team) { return team["win"].Bool(); }));
    const bool hasWon = HasWonMatch(roundsWon);
    // A defeat can't cost more than he has: with 15 points and a cost of 20 the change is -15,
    // which leaves 0.
    const int64_t before = ScoreOf(player),
                  change = hasWon ? rules["wp"].Long() : -std::min(rules["lp"].Long(), before);
    // Built before the result is booked, as both sides show the scores from before the match.
    const DevValue reply{{"win_n", roundsWon},
                         {"lose_n", teamCount - roundsWon},
                         {"attack", TellSide(player, ownTeams, player, hasWon, change)},
                         {"defend", TellSide(rival, rivalTeams, player, !hasWon, 0)},
                         {"un_read", true}};

    BookResult(player, rival, rounds, roundsWon, change);
    // A won match raises two deeds, one for fighting and one for winning.
    player.Raise("deed", {{"kind", "worldArena"}, {"count", 1}});
    if (hasWon) player.Raise("deed", {{"kind", "worldArenaWon"}, {"count", 1}});
    TellNewStages(player, before);
    return reply;
}

// The list doesn't mark single reports: who has opened it has seen them all.
DevValue ListReports(DevPlayer& player, const SFSObject&) {
    std::vector<DevValue> newestFirst;
    for (DevValue& report : State(player)["reports"]) {
        // Each report is put in front of the older ones. It is picked before the next line marks
        // it, so the reply still carries the "r" from before this opening.
        newestFirst.insert(newestFirst.begin(), report.Only({"id", "type", "win", "t", "result", "tn", "r"}));
        report["r"] = true;  // read
    }
    return {{"list", DevValue::List(newestFirst)}};
}

DevValue ReadReport(DevPlayer& player, const SFSObject& body) {
    return State(player)["reports"].Get("id", body.EnsureGetInt("id")).Only({"0", "1", "2", "ap", "cp"});
}

// ---- rewards ----

DevRewards UnclaimedRewards(DevPlayer& player) {
    // Marks nothing as claimed; it just works out what is due, so the login and the start of the
    // event can ask without using anything up.
    return RewardsOf(TellStages(player), "ra",
                     [score = ScoreOf(player)](const DevValue& stage) { return CanClaim(stage, score); });
}

DevValue ClaimStage(DevPlayer& player, const SFSObject& body) {
    const DevValue stage = TellStages(player).Get("id", body.EnsureGetInt("id"));
    // The "r" mark comes from the claimed list, so a second claim of the same stage fails here, as
    // does one whose score isn't reached.
    if (!CanClaim(stage, ScoreOf(player))) throw DevError("server_arena_box");
    State(player)["claimed"].Add(stage["id"]);
    return {{"ra", player.Give(FromRecords(stage["ra"]))}};
}

// Ranks everybody on the server; the player passed in just leads to the server and the rules.
DevValue RankPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player.Server.Players(), ScoreOf), Rules(player)["rankRewards"]);
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = RankPlayers(player);
    return DevRankings::PlaceIn(ranking, player.GameUid).With({{"p", ScoreOf(player)}, {"totalRankReward", ranking}});
}

void OnLogin(DevPlayer& player, DevValue& element, DevValue& state) {
    // A report counts as unread until ListReports has marked it.
    element["un_read"] = std::ranges::any_of(std::as_const(state)["reports"],
                                             [](const DevValue& report) { return !report["r"].Bool(); });
    element["task_ra"] = DevTasks::HasReward(player, worldArenaId);
    element["stage_ra"] = !UnclaimedRewards(player).empty();
    // Has to come last, since it is put together from the three marks above.
    element["bulb"] = element["un_read"].Bool() || element["task_ra"].Bool() || element["stage_ra"].Bool();
}

}  // namespace WorldArenas
}  // namespace

void AddWorldArenaHandlers(DevServer& server) {
    using namespace WorldArenas;
    server.Handle("get.world.tournament.info",
                  [](DevPlayer& player, const SFSObject&) { return TellStanding(player); });
    server.Handle("set.world.tournament.troops", SetTeams);
    server.Handle("remove.world.tournament.troops", [](DevPlayer& player, const SFSObject&) {
        // An empty list makes Match refuse him until he sets teams again.
        State(player)["teams"] = DevValue::List();
        return DevValue::Object();
    });
    server.Handle("battle.world.tournament.result", Match);
    server.Handle("world.tournament.mail.list", ListReports);
    server.Handle("world.tournament.mail.read", ReadReport);
    server.Handle("world.tournament.rank", TellRanks);
    DevRankings::PayRanks(server, worldArenaId, RankPlayers);
    server.Handle("world.tournament.task.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"task", DevTasks::Goals(player, worldArenaId)}};
    });
    DevTasks::HandleClaims(server, worldArenaId, "world.tournament.task.ra", "ra");
    server.Handle("world.tournament.stage.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"point", ScoreOf(player)}, {"task", TellStages(player)}};
    });
    server.Handle("world.tournament.stage.ra", ClaimStage);
    MailWhatIsLeft(server, worldArenaId, UnclaimedRewards);
    DevTasks::PushWhenDone(server, worldArenaId, "push.world.tournament.task.ra");
    server.On("activity.begins", [](DevPlayer& player, const DevValue& event) {  // the first rank's reward
        // The id is tested first, so the beginning of another activity ends here without looking
        // up stages.
        if (event["id"].Int() == worldArenaId && IsActivityRunning(player, worldArenaId) &&
            !UnclaimedRewards(player).empty())
            player.Push("push.world.tournament.stage.ra", DevValue::Object());
    });
    OnActivityLogin(server, worldArenaId, OnLogin);
}
