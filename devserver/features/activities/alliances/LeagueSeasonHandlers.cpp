// The seasons of the battle league. First alliances sign up, then they are matched, then they fight: that is in
// BattleLeagueHandlers.cpp.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/alliances/LeagueSeasons.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/text/Format.h"

// Derives the league's stage from the event's start and the stage lengths in the rules, and
// answers the page's requests from that and from one stored kingdom record. A sign-up, by the
// leader's own request or by the delayed "battle.league.signed.up" event, writes the alliance's
// member list and schedules the two events of the battle. The views of battle, ranks and history
// then combine that list with the stored fights and the "past" ones in the rules. OnLogin has to
// note the season's "start" first, because the dates of past fights are counted back from it.
DevValue& DevBattleLeague::LeagueOf(DevServer& server) { return server.Kingdom(fieldId)["league"]; }
const DevValue& DevBattleLeague::Rules(DevServer& server) { return std::as_const(server.Kingdom(fieldId))["rules"]; }
// The list is keyed by the alliance's uid, not by the player's, so somebody who changes his
// alliance gets the list of the new one.
DevValue& DevBattleLeague::MembersOf(DevPlayer& player) {
    return LeagueOf(player.Server)["members"][DevAlliances::Own(player)["uid"].Text()];
}
// Membership is asked first, because MembersOf reads the uid of his own alliance. An empty list
// counts as not signed up, which is why SignUp refuses a request without members.
bool DevBattleLeague::IsSignedUp(DevPlayer& player) {
    return DevAlliances::Of(player) && std::as_const(MembersOf(player)).Size() > 0;
}

// Walks through the stages in the order of the rules, moving the start on by each length. With
// stages of 2 days and 1 day, two and a half days after the start gives the second one, from day 2
// to day 3. A stage's end belongs to the next stage. After the last one it is Idle until the event
// ends.
DevBattleLeague::StageTimes DevBattleLeague::StageOf(DevPlayer& player) {
    const DevValue& element = std::as_const(RunningActivity(player, leagueId));
    int64_t start = element["startTime"].Long();
    for (const DevValue& stage : Rules(player.Server)["stages"]) {
        const int64_t end = start + stage["seconds"].Long() * 1000;
        if (player.Now() < end) return {Stage{stage["i"].Int()}, start, end};
        start = end;
    }
    return {Stage::Idle, start, element["endTime"].Long()};
}

// Adds up the stages that come before the battle. It takes the start as an argument, so that
// HistoryOf can also ask about a season other than the running one. Without a battle stage in the
// rules, the result would be the end of all stages.
int64_t DevBattleLeague::BattleOf(DevServer& server, int64_t start) {
    for (const DevValue& stage : Rules(server)["stages"]) {
        if (Stage{stage["i"].Int()} == Stage::Battle) break;
        start += stage["seconds"].Long() * 1000;
    }
    return start;
}

// The rules name one opponent for the whole server, whichever alliance asks.
const DevValue* DevBattleLeague::OpponentOf(DevServer& server) {
    return DevAlliances::Find(server, Rules(server)["opponent"].Text());
}

// Only the uid of the given alliance is used. The rest comes from its public record, with two keys
// renamed to what the league's page reads.
DevValue DevBattleLeague::InfoOf(DevPlayer& player, const DevValue& alliance) {
    const DevValue record = DevAlliances::PublicRecordOf(player.Server, alliance["uid"].Text());
    return record.Only({"uid", "icon", "abbr", "sid"})
        .With({{"name", record["alliancename"]}, {"leader", record["learderName"]}});
}

namespace {
namespace LeagueSeason {

using namespace DevBattleLeague;

// ---- the stage ----

bool IsLeader(DevPlayer& player) { return DevAlliances::Membership(player)["rank"].Int() == AllianceLeaderRank; }

// If he doesn't lead his alliance, its leader signs it up a minute after he has come to the page.
DevValue TellStage(DevPlayer& player, const SFSObject&) {
    const StageTimes stage = StageOf(player);
    const DevValue& rules = Rules(player.Server);
    // Each visit to the page within that minute schedules the event again. HisLeaderSignsUp
    // ignores the later ones, because the alliance is signed up by then.
    if (stage.Now == Stage::SignIn && DevAlliances::Of(player) && !IsSignedUp(player) && !IsLeader(player))
        player.Later(SecondsToOfficer, "battle.league.signed.up");
    // "p1" is cut to whole hours: a battle of 5400 seconds would be told as "1". The stage that is
    // found is used without a check, so the rules must contain a battle stage.
    return {{"i", stage.Now},
            {"end_time", stage.End},
            {"l_m_c", rules["least"]},
            {"max_c", rules["most"]},
            {"l_p", rules["power"].Long()},
            // Texts, as the page writes them into its rules.
            {"p1", std::to_string((*rules["stages"].Find("i", Stage::Battle))["seconds"].Int() / 3600)},  // hours
            {"p2", rules["marches"].Text()},
            {"p3", rules["rounds"].Text()},
            {"j_l_c", rules["ranked"].Text()}};
}

// ---- signing up ----

// Players who have signed up are notified shortly before the battle, which begins with or without them.
void AwaitBattle(DevPlayer& player) {
    constexpr int64_t msBefore = 310'000;  // it says "5 minutes" when it arrives
    const int64_t start = BattleOf(player.Server, std::as_const(RunningActivity(player, leagueId))["startTime"].Long());
    // The start is sent in seconds, as milliseconds wouldn't fit into 32 bits. The handler of
    // "battle.league.soon" multiplies it by 1000 again, and stays silent if the battle has begun
    // by then.
    player.LaterAt(start - msBefore, "battle.league.soon", {{"t", static_cast<int32_t>(start / 1000)}});
    player.LaterAt(start, "battle.league.begins");
}

// All checks come before the first write, so a refused request leaves the member list as it was
// and schedules nothing.
DevValue SignUp(DevPlayer& player, const SFSObject& body) {
    const DevValue &rules = Rules(player.Server), &alliance = std::as_const(DevAlliances::Own(player));
    const DevValue uids = body.GetData("u_s");
    if (StageOf(player).Now != Stage::SignIn) throw DevError("season_pvp_47");  // "The sign-up is over."
    if (!IsLeader(player)) throw DevError("season_pvp_2");  // "Only the leader of your alliance can sign up."
    // "least" is compared with the size of the alliance, not with the number of the chosen. If it
    // is 10, an alliance of 12 may sign up with a single fighter.
    if (alliance["members"].Size() < rules["least"].Int() || uids.Size() == 0)
        throw DevError("season_pvp_5");  // "Choose who fights for your alliance."
    // An alliance that is signed up gets the same error as one that sends too many, so its leader
    // can't replace the list later in the season.
    if (IsSignedUp(player) || uids.Size() > rules["most"].Int())
        throw DevError("season_pvp_50");  // "No more members can take part."
    // One uid that isn't in the alliance refuses the whole list.
    for (const DevValue& uid : uids)
        if (!alliance["members"].Find("uid", uid)) throw DevError("alliance_error_player");
    MembersOf(player) = DevValue::List({uids.begin(), uids.end()});
    AwaitBattle(player);
    return DevValue::Object();
}

// Checks everything again, as a minute has passed since TellStage scheduled it: the event or the
// sign-up may be over, he may have left, or the alliance may be signed up. It returns silently,
// because no request waits for an answer. The list then holds this player alone.
void HisLeaderSignsUp(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, leagueId) || StageOf(player).Now != Stage::SignIn) return;
    if (!DevAlliances::Of(player) || IsSignedUp(player)) return;
    MembersOf(player) = DevValue::List({player.GameUid});
    AwaitBattle(player);
}

DevValue TellMembers(DevPlayer& player, const SFSObject&) {
    DevValue members = DevValue::List();
    for (const DevValue& uid : std::as_const(MembersOf(player))) members.Add({{"uid", uid}});
    return {{"s_u", members}};
}

int64_t PowerOf(DevPlayer& player, const DevValue& alliance) {
    return DevAlliances::PublicRecordOf(player.Server, alliance["uid"].Text())["fightpower"].Long();
}

// The others have signed up before him.
std::vector<std::string> SignedUp(DevPlayer& player) {
    // His own alliance is added last and only if it has signed up. The order means nothing here:
    // TellSignUps sorts by power, and TellBattle only needs the number.
    std::vector<std::string> uids;
    for (const DevValue& uid : Rules(player.Server)["others"]) uids.push_back(uid.Text());
    if (IsSignedUp(player)) uids.push_back(DevAlliances::Own(player)["uid"].Text());
    return uids;
}

DevValue TellSignUps(DevPlayer& player, const SFSObject& body) {
    DevValue rows = DevValue::List();
    // Page 0 carries all rows, so any higher page is answered with an empty list.
    if (body.EnsureGetInt("page") > 0) return {{"allianceRankReward", rows}};
    for (const std::string& uid : SignedUp(player))
        if (const DevValue* alliance = DevAlliances::Find(player.Server, uid))
            rows.Add({{"ainfo", InfoOf(player, *alliance).With({{"score", PowerOf(player, *alliance)}})}});
    rows = BestFirst(rows, "ainfo");
    // Ranks are told from 1: the row whose "i" is 0 gets rank 1.
    for (DevValue& row : rows) row["rank"] = row["i"].Int() + 1;
    return {{"allianceRankReward", rows}};
}

// ---- its battles ----

// The latest first, at most as many as a season has rounds. Before he came here, there was one every four weeks.
DevValue HistoryOf(DevPlayer& player) {
    constexpr int64_t fourWeeksMs = 28 * DayMs;
    const std::string alliance = DevAlliances::Own(player)["uid"].Text();
    DevValue history = std::as_const(LeagueOf(player.Server))["history"][alliance];
    if (history.IsNone()) history = DevValue::List();
    const DevValue& league = std::as_const(LeagueOf(player.Server));
    // Past fights are counted back from the first season he has seen, so they keep their dates
    // when a new season moves "start". If that season's battle was on day 100, they fell on days
    // 72, 44 and so on.
    int64_t battle = BattleOf(player.Server, league[league.Has("first") ? "first" : "start"].Long());
    for (const DevValue& fight : Rules(player.Server)["past"]) {
        battle -= fourWeeksMs;
        history.Add(fight.With({{"time", battle}}));
    }
    // The past fights were appended behind the stored ones, so the list has to be sorted before it
    // is cut. With 4 rounds and 6 fights, the two oldest drop out.
    history.Sort([](const DevValue& a, const DevValue& b) { return a["time"].Long() > b["time"].Long(); });
    history.Truncate(Rules(player.Server)["rounds"].Int());
    return history;
}

// HistoryOf has cut the list to the season's rounds, so the wins can't exceed that number.
int32_t WinsOf(const DevValue& history) {
    return static_cast<int32_t>(
        std::ranges::count_if(history, [](const DevValue& fight) { return fight["is_w"].Bool(); }));
}

// The others are listed by their wins.
int32_t WinsOfOther(DevServer& server, const DevValue& uid) {
    // The first of the others has "bestWins", and each one after it has one less: with 4, the
    // third has 2. The list may hold at most "bestWins" + 1 alliances, or the count falls below
    // zero. An alliance that isn't listed has 0.
    int32_t wins = Rules(server)["bestWins"].Int();
    for (const DevValue& other : Rules(server)["others"]) {
        if (other == uid) return wins;
        --wins;
    }
    return 0;
}

// There are three kinds of answers: just "is_s" without a sign-up, the result once the stages are
// over, and otherwise the pairing with both sides.
DevValue TellBattle(DevPlayer& player, const SFSObject&) {
    enum Half { Winners = 1, Losers };  // of the tree
    if (!IsSignedUp(player)) return {{"is_s", false}};
    const DevValue& ownAlliance = DevAlliances::Own(player);
    // From here on "is_s" tells whether he himself is on the list, not whether his alliance is.
    const bool isFighter = std::as_const(MembersOf(player)).Contains(player.GameUid);
    const auto alliancesLeft = static_cast<int32_t>(SignedUp(player).size());
    if (StageOf(player).Now == Stage::Idle) {  // its battle is over
        // The history is sorted with the latest fight first, so entry 0 decides his half of the
        // tree.
        const bool isWon = HistoryOf(player).At(0)["is_w"].Bool();
        return {{"is_s", isFighter}, {"b_t", isWon ? Winners : Losers}, {"l_u", alliancesLeft}};
    }
    const auto side = [&](const DevValue& alliance, int32_t wins) {
        return DevValue{{"ainfo", InfoOf(player, alliance)}, {"c", wins}, {"p", PowerOf(player, alliance)}};
    };
    // Without an opponent the pairing has one side only.
    DevValue pairing = DevValue::List({side(ownAlliance, WinsOf(HistoryOf(player)))});
    if (const DevValue* opponent = OpponentOf(player.Server))
        pairing.Add(side(*opponent, WinsOfOther(player.Server, (*opponent)["uid"])));
    // With 7 alliances signed up, "f" is "1;2;4;7".
    return {{"is_s", isFighter},
            {"b_t", Winners},
            {"l_u", alliancesLeft},
            {"f", Format("1;2;4;{0}", alliancesLeft)},  // its rounds, by how many are left
            {"d", pairing}};
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    const DevValue history = HistoryOf(player);
    const int32_t wins = WinsOf(history);
    DevValue rows = DevValue::List();
    const auto add = [&](const DevValue& alliance, int32_t battlesWon, int32_t battlesFought) {
        rows.Add({{"ainfo", InfoOf(player, alliance).With({{"score", battlesWon}})},
                  {"c", battlesWon},
                  {"a", battlesFought}});
    };
    // The others count as having fought in all rounds.
    for (const DevValue& uid : rules["others"])
        if (const DevValue* alliance = DevAlliances::Find(player.Server, uid.Text()))
            add(*alliance, WinsOfOther(player.Server, uid), rules["rounds"].Int());
    // His alliance gets a row only after "ranked" battles. "m_c" and "m_a" tell him his numbers
    // even without one.
    if (history.Size() >= rules["ranked"].Int()) add(DevAlliances::Own(player), wins, history.Size());
    return {{"a_rank", DevRankings::WithRewards(BestFirst(rows, "ainfo"), rules["ranks"])},
            {"m_c", wins},
            {"m_a", history.Size()}};
}

// For the rewards, battles count: who has won none has a place, too.
DevValue RankByBattles(DevPlayer& player) {
    // Reuses the ranking of the page and replaces just the score by the number of battles fought.
    // The places stay in the order of wins.
    DevValue ranked = DevAlliances::Of(player) ? TellRanks(player, {})["a_rank"] : DevValue::List();
    for (DevValue& place : ranked)
        if (place.Has("ainfo")) place["ainfo"]["score"] = place["a"];
    return ranked;
}

// ---- tasks ----

// Tasks of one battle are paid by mail after it. The others count for the whole event, and he claims them.
DevValue TellTasks(DevPlayer& player, const SFSObject& body) {
    DevValue tasks = DevValue::List();
    // "t" = 1 asks for the tasks that are paid by mail, any other number for those he claims. "s"
    // is true once the reward is taken, not when the goal is reached.
    for (const DevValue& task : DevTasks::Of(player, leagueId))
        if (task["byMail"].Bool() == (body.EnsureGetInt("t") == 1))
            tasks.Add({{"id", task["id"]},
                       {"n", task["text"]},
                       {"p", task["num"].Long()},
                       {"t", task["goal"].Long()},
                       {"s", task["state"].Int() == DevTasks::Taken},
                       {"rwd", task["reward"]}});
    return {{"l", tasks}};
}

// A new season keeps the battles of earlier ones.
void OnLogin(DevPlayer& player, DevValue& element, DevValue&) {
    const int64_t start = std::as_const(element)["startTime"].Long();
    // Kept in its own variable, because the next assignment replaces the whole record that it is
    // read from.
    const DevValue before = LeagueOf(player.Server);
    if (before["start"].Long() == start) return;
    // Everything but the history is dropped, including "members", so alliances have to sign up
    // again.
    LeagueOf(player.Server) = DevValue{{"start", start}}.With(before.Only({"history"}));
    // "first" is set once and then carried along. Seasons starting at 1000 and 5000 leave "start"
    // at 5000 and "first" at 1000.
    LeagueOf(player.Server)["first"] = before.Has("first") ? before["first"] : DevValue(start);
}

}  // namespace LeagueSeason
}  // namespace

void AddLeagueSeasonHandlers(DevServer& server) {
    using namespace LeagueSeason;
    server.Handle("battle.league.stage.info.get", TellStage);
    server.Handle("battle.league.sign.up", SignUp);
    server.Handle("battle.league.sign.up.user.get", TellMembers);
    server.Handle("battle.league.sign.up.rank", TellSignUps);
    server.Handle("battle.league.fight.detail", TellBattle);
    server.Handle("battle.league.league.rank", TellRanks);
    server.Handle("battle.league.history.battle",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"h", HistoryOf(player)}}; });
    server.Handle("battle.league.task.info.get", TellTasks);
    DevTasks::HandleClaims(server, leagueId, "battle.league.task.rwd.get", "rwd");
    OnActivityLogin(server, leagueId, OnLogin, /*alsoBefore=*/true);
    // If the event is delivered after the battle's start, the alert is left out.
    server.On("battle.league.soon", [](DevPlayer& player, const DevValue& battle) {
        if (player.Now() < battle["t"].Long() * 1000) player.Push("battle.league.start.fight.alert", battle);
    });
    server.On("battle.league.signed.up", HisLeaderSignsUp);
    DevRankings::PayRanks(server, leagueId, RankByBattles);
}
