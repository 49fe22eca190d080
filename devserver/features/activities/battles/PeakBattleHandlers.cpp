// The peak battle. He fights the neighbour who is ranked next above him, and both use a team that stays at home.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace {
namespace PeakBattles {

// The state, record, past runs, rank prizes and login mark below are all looked up by this id, so
// they belong to the same event.
constexpr int32_t peakBattleId = 57140;
constexpr const char* teamCommand = "new.ladder.set.troops";  // his team is kept under its name

DevValue& State(DevPlayer& player) { return ActivityState(player, peakBattleId); }
// Also works before the event starts, as its page opens then, too.
DevValue& Today(DevPlayer& player) { return DevTasks::Today(player, KeptOfActivity(player, peakBattleId)); }
// The const view picks the read-only lookup, so reading a rule can't change the kingdom's
// settings.
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["peakBattle"]; }

// A real player's score is what Challenge has added up. A neighbour's is worked out anew at each
// call and is stored nowhere: with a rating of 300 and 10 points held against the player, it is 50
// + 300 + 10 = 360.
int64_t Score(DevPlayer& player) {
    if (!player.IsNeighbour()) return ActivityRecord(player, peakBattleId)["score"].Long();
    // The points a neighbour won by holding out are kept in the player's own record, under the
    // neighbour's uid, where Challenge adds them.
    const DevValue& pointsForDefence = ActivityRecord(player.Server.Player(), peakBattleId)["held"];  // against him
    return 50 + NeighbourRating(player, 20'000) + pointsForDefence[player.GameUid].Long();
}

DevValue Ranking(DevPlayer& player) {
    DevValue ranking = DevRankings::WithRewards(RankingOf(player, Score), Rules(player)["rankRewards"]);
    // The power is filled in after the ranking is built, looked up for each row by its uid.
    for (DevValue& row : ranking)
        row["user_info"]["power"] = PublicInfo(player.Server.Player(row["user_info"]["uid"].Text()))["power"].Long();
    return ranking;
}

// How often he can still end the wait for the next fight without paying today.
int32_t FreeEnds(DevPlayer& player) { return Rules(player)["freeEnds"].Int() - Today(player)["freeEnds"].Int(); }

// Works on a copy of the rules' boxes, so the "get" marks stay out of the rules. A box is known
// only by its position, which OpenBox and TakeLeftBoxes use too: reordering the rules during a day
// would move the claims to other boxes.
DevValue Boxes(DevPlayer& player) {
    DevValue boxes = Rules(player)["boxes"];
    int32_t index = 0;
    for (DevValue& box : boxes) {
        box["get"] = Today(player)["boxes"].Contains(index);
        ++index;
    }
    return boxes;
}

DevValue Panel(DevPlayer& player, const SFSObject&) {
    const DevValue &rules = Rules(player), &state = ActivityRecord(player, peakBattleId);
    const DevValue ranking = Ranking(player);
    DevValue ownPlace;
    // Stays empty if the ranking has no row for him.
    for (const DevValue& row : ranking)
        if (row["user_info"]["uid"] == player.GameUid) ownPlace = row;
    DevValue panel = rules.Only({"s_1", "s_2", "s_3", "cost_gold", "cost_point", "history_user_info"})
                         .With({{"att_time", state["next"].Long()},
                                {"att", Today(player)["att"].Int()},
                                {"reward_config", Boxes(player)},
                                {"vip_refresh_surplus", FreeEnds(player)},
                                {"bulbReport", state["unread"].Bool()},
                                {"totalRankReward", ranking},
                                {"user_info", ownPlace}});
    for (const DevValue& run : PastRuns(player, peakBattleId, "user_info", {}))  // the latest comes last, and stays
        panel["history_user_info"] = run["best"].With({{"serverId", run["best"]["sid"]}});
    if (player.Kept["teams"].Has(teamCommand)) panel["troops"] = EventTeam(player, teamCommand);
    return panel;
}

// ---- challenges ----

// Whoever leads the ranking fights any neighbour.
DevPlayer& Rival(DevPlayer& player) {
    // "above" holds only strictly higher scores, so a neighbour with an equal score isn't above
    // him. With 120 points against 100, 150 and 180, he meets the one with 150.
    std::vector<DevPlayer*> others = player.Server.Players(DevCrossings::KingdomOf(player)), above;
    // Without this, the leader could be matched with himself, since he gets the first of the list.
    std::erase(others, &player);
    if (others.empty()) throw DevError("server_no_rival");
    std::ranges::copy_if(others, std::back_inserter(above),
                         [own = Score(player)](DevPlayer* each) { return Score(*each) > own; });
    if (above.empty()) return *others.front();
    return **std::ranges::min_element(above, {}, [](DevPlayer* each) { return Score(*each); });
}

// The rank is the one at the moment of the call. Challenge builds both cities before it adds
// points, so its reply shows the ranks from before the fight.
DevValue City(DevPlayer& lord, bool hasWon) {
    return DevTeams::CityOf(lord, hasWon)
        .With(DevRankings::PlaceIn(RankingOf(lord, Score), lord.GameUid).Only({"rank"}));
}

// Whatever can refuse the fight, be it the wait, the check of his team or the lack of a rival,
// comes before the first change to his state, so a refused challenge costs him no points and
// starts no wait.
DevValue Challenge(DevPlayer& player, const SFSObject&) {
    DevValue& state = State(player);
    const DevValue& rules = Rules(player);
    if (player.Now() < state["next"].Long()) throw DevError("server_arena_wait");
    const DevValue ownTeam = player.Kept["teams"][teamCommand];
    DevTeams::Check(player, {ownTeam});

    DevPlayer& rival = Rival(player);
    // The rival's team is a little smaller, so that a good choice of soldiers wins.
    const DevValue rivalTeam = DevTeams::TeamsOf(rival, 1, DevTeams::SizeOf(ownTeam) * 9 / 10).front();
    const DevReports::Battle fight = DevTeams::Fight({player, ownTeam}, {rival, rivalTeam});
    const DevValue reply = {{"attack", City(player, fight.HasWon)}, {"defend", City(rival, !fight.HasWon)}};
    // "s_1" for a victory, "s_2" for a defeat, "s_3" for a rival who holds out.
    const int32_t gain = rules[fight.HasWon ? "s_1" : "s_2"].Int(), rivalGain = fight.HasWon ? 0 : rules["s_3"].Int();
    state["score"] += gain;
    // Adds 0 after a victory. After a defeat it raises the rival's Score, and so may change who is
    // next above him.
    state["held"][rival.GameUid] += rivalGain;
    state["next"] = player.NowForCountdown() + rules["waitMs"].Long();
    // Shown on the panel as "bulbReport" until he opens the list of reports.
    state["unread"] = true;
    // Defeats count as well: the boxes ask for fights, not victories.
    Today(player)["att"] += 1;
    state["reports"].Add(DevReports::AsReport(fight).With({{"uid", player.NewUuid()},
                                                           {"createTime", player.Now()},
                                                           {"status", 0},
                                                           {"atkUser", {{"add_s", gain}}},
                                                           {"defUser", {{"add_s", rivalGain}}}}));
    player.Raise("deed", {{"kind", "peakBattle"}, {"count", 1}});
    return reply;
}

DevValue EndWait(DevPlayer& player, const SFSObject& body) {
    enum { ByGold, ByPoints, ForFree };
    const DevValue& rules = Rules(player);
    // Nothing is charged here. The "s" of false tells that there was no wait left to end.
    if (player.Now() >= State(player)["next"].Long())  // it has ended while he was asked
        return {{"s", false}, {"vip_refresh_surplus", FreeEnds(player)}};
    // Any value other than 2 takes the gold branch, ByPoints included.
    if (body.EnsureGetInt("t") == ForFree) {
        if (FreeEnds(player) < 1) throw DevError("peakbattle_no_free_end");
        Today(player)["freeEnds"] += 1;
    } else {  // our rules ask for gold, never for points
        player.Take({{EnumRewardType::R_GOLD, rules["cost_gold"].Long()}});
    }
    // Zero lies before any present time, so the check in Challenge passes at once. It comes after
    // the payment, so a payment that throws leaves the wait as it was.
    State(player)["next"] = int64_t{0};
    // FreeEnds is read again here, so it already counts the one just used: with 3 a day and 1 used
    // before, the reply says 1.
    return {{"s", true}, {"vip_refresh_surplus", FreeEnds(player)}};
}

DevValue OpenBox(DevPlayer& player, const SFSObject& body) {
    const int32_t index = body.EnsureGetInt("i");
    DevValue boxes = Boxes(player);
    DevValue& today = Today(player);
    const DevValue& box = boxes.At(index);
    // "get" was set from today's claims when Boxes made its copy, so a second request for the same
    // box fails here.
    if (today["att"].Int() < box["count"].Int() || box["get"].Bool()) throw DevError("server_arena_box");
    today["boxes"].Add(index);
    return {{"reward", player.Give(FromRecords(box["ra"]))}};
}

// Each day has its own boxes. These are the last day's: if he didn't fight on it, what is kept is from an earlier one.
DevRewards TakeLeftBoxes(DevPlayer& player) {
    // Reads the kept day as it stands, not through Today, because it needs the day that was last
    // played.
    const DevValue& day = ActivityRecord(player, peakBattleId)["today"];
    // With an end at 1000, a day kept until 900 is an earlier one and yields nothing, while one
    // kept until 1000 or later is the last.
    if (day["until"].Long() < RunningActivity(player, peakBattleId)["endTime"].Long()) return {};
    DevRewards unclaimed;
    int32_t index = 0;
    for (const DevValue& box : Rules(player)["boxes"]) {
        // The same two conditions as in OpenBox: enough fights, and not yet taken.
        if (!day["boxes"].Contains(index) && day["att"].Int() >= box["count"].Int())
            Append(unclaimed, FromRecords(box["ra"]));
        ++index;
    }
    return unclaimed;
}

}  // namespace PeakBattles
}  // namespace

void AddPeakBattleHandlers(DevServer& server) {
    using namespace PeakBattles;
    server.Handle("new.ladder.open.panel", Panel);
    server.Handle("new.ladder.fight", Challenge);
    server.Handle("new.ladder.clear.att.cd", EndWait);
    server.Handle("new.ladder.att.reward", OpenBox);
    server.Handle("new.ladder.report.list", [](DevPlayer& player, const SFSObject&) {
        State(player)["unread"] = false;
        return DevTeams::ListReports(State(player)["reports"]);
    });
    server.Handle("new.ladder.report.read", [](DevPlayer& player, const SFSObject& body) {
        return DevTeams::ReadReports(State(player)["reports"], body.EnsureGetUtfString("uuid"));
    });
    server.Handle("new.ladder.history", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", PastRuns(player, peakBattleId, "user_info", Rules(player)["list"])}};
    });
    // The prizes and the kept runs use the same Ranking as the panel, so a change to it reaches
    // all three.
    DevRankings::PayRanks(server, peakBattleId, Ranking);
    KeepRuns(server, peakBattleId, Ranking);
    MailWhatIsLeft(server, peakBattleId, TakeLeftBoxes);
    OnActivityLogin(server, peakBattleId, [](DevPlayer& player, DevValue& element, DevValue&) {
        const DevValue boxes = Boxes(player);
        // The mark is on when OpenBox would accept at least one box now.
        element["bulb"] = std::ranges::any_of(boxes, [done = Today(player)["att"].Int()](const DevValue& box) {
            return done >= box["count"].Int() && !box["get"].Bool();
        });
    });
}
