// The ladder. He challenges the five neighbours with the nearest scores; a rival's team is a little smaller than his.

#include "config/types/ItemIds.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevTeams.h"

namespace {
namespace Ladders {

constexpr int32_t ladderId = 57051, rivalCount = 5, goldOfADraw = 20;
// The key under which his team for the ladder is kept among his other teams.
constexpr const char* team = "ladder.allocate.army";
// The client sends these numbers as "buy_refresh" and "buy_life", so their order has to stay.
enum Pay { Nothing, ByGold, ByItem };
// Sent to the client as the "status" of a grade, so the numbers have to stay.
enum GradeState { NoReward, Claimable, Claimed };

// "nt": when others take his rivals' places; "life": his fights; "picks": boxes that he may open.
DevValue& State(DevPlayer& player) { return ActivityState(player, ladderId); }
// Also works before the season: the page announces it then, and leads to the grades and the lucky draw.
DevValue& Record(DevPlayer& player) { return KeptOfActivity(player, ladderId); }
const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["ladder"]; }
DevValue& LivesBoughtToday(DevPlayer& player) { return DevTasks::Today(player, State(player))["bought"]; }

int64_t ScoreOf(DevPlayer& player) {
    // State() would refuse him here: ranks are paid when the event is over.
    if (!player.IsNeighbour()) return ActivityRecord(player, ladderId)["score"].Long();
    // A neighbour's score comes from his rating alone and doesn't change with the fights here.
    return 100 + NeighbourRating(player, 20'000);
}

// "price" names an entry in the rules, not an amount. Payment by item is one piece each time. The
// range is checked because "pay" can come straight from the client; Nothing passes without a
// charge.
void Charge(DevPlayer& player, int32_t pay, int32_t item, const char* price) {
    if (pay < Nothing || pay > ByItem) throw DevError("server_no_such_thing");
    if (pay == ByGold) player.Take({{EnumRewardType::R_GOLD, Rules(player)[price].Long()}});
    if (pay == ByItem) player.Take({DevReward::Goods(item, 1)});
}

// ---- grades ----

DevValue GradeOf(DevPlayer& player) {
    DevValue reached;
    // The grades have to be listed by rising "min", since the last one that fits is taken. With
    // minimums of 0, 100 and 300, a score of 250 ends at the second.
    for (const DevValue& grade : Rules(player)["grades"])
        if (grade["min"].Long() <= ScoreOf(player)) reached = grade;
    return reached;
}

// He is ranked among the players of his kingdom who have reached the same grade.
DevValue RankingOfGrade(DevPlayer& player) {
    // Players in other grades are given 0 instead of their score.
    const int32_t grade = GradeOf(player)["id"].Int();
    return RankingOf(player,
                     [grade](DevPlayer& each) { return GradeOf(each)["id"].Int() == grade ? ScoreOf(each) : 0; });
}

DevValue TellRanking(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = RankingOfGrade(player);
    DevValue rows = DevValue::List();
    for (const DevValue& row : ranking) rows.Add(row["user_info"]);
    return {{"serverRanking", rows}, {"selfRanking", DevRankings::PlaceIn(ranking, player.GameUid)["rank"]}};
}

// His goal is the score at which the next grade begins; the last one has a "max" of -1.
DevValue Standing(DevPlayer& player) {
    const DevValue grade = GradeOf(player);
    const int64_t maxScore = grade["max"].Long();
    // "max" still belongs to the grade, so the next one begins a point later: 299 gives a goal of
    // 300. The -1 of the last grade is passed on unchanged.
    return {{"cur_s", ScoreOf(player)}, {"max_s", maxScore < 0 ? maxScore : maxScore + 1}, {"grade", grade["id"]}};
}

DevValue TellSeason(DevPlayer& player, const SFSObject&) {
    DevValue scores = DevValue::List();
    for (const DevValue& grade : Rules(player)["grades"]) scores.Add(grade.Only({"id", "min", "max"}));
    return Standing(player).With({{"has_troop", player.Kept["teams"].Has(team)}, {"grade_score", scores}});
}

// The page, the claim, the mail for what is left and the mark at login all take the status from
// here, so they agree on what can be claimed.
DevValue TellGrades(DevPlayer& player) {
    DevValue grades = DevValue::List();
    for (const DevValue& grade : Rules(player)["grades"]) {
        const bool isReached = grade["min"].Long() <= ScoreOf(player),
                   isClaimed = Record(player)["claimed"].Contains(grade["id"]);
        // A grade that he has reached but that has no reward isn't claimable. Having claimed it
        // goes before both.
        const GradeState state = isReached && grade.Has("reward") ? Claimable : NoReward;
        grades.Add({{"grade", grade["id"]},
                    {"status", isClaimed ? Claimed : state},
                    {"reward", grade["reward"]},
                    {"rank", Rules(player)["ranks"]}});
    }
    return grades;
}

DevValue ClaimGrade(DevPlayer& player, const SFSObject& body) {
    const DevValue grade = TellGrades(player).Get("grade", body.EnsureGetInt("grade"));
    // A second claim finds the status Claimed and ends here, as does one for a grade that he
    // hasn't reached.
    if (grade["status"].Int() != Claimable) throw DevError("server_arena_box");
    // Marked before the reward is given; from then on TellGrades reports the grade as claimed.
    State(player)["claimed"].Add(grade["grade"]);
    return {{"reward", player.Give(FromRecords(grade["reward"]))}};
}

// ---- rivals ----

void DrawRivals(DevPlayer& player) {
    DevValue& state = State(player);
    DevValue rivals = DevValue::List();
    std::vector<DevPlayer*> others = player.Server.Players();
    std::erase(others, &player);
    // The neighbours come in order of the distance between their score and his, whether above or
    // below.
    std::ranges::sort(others, {}, [&](DevPlayer* each) { return std::abs(ScoreOf(*each) - ScoreOf(player)); });
    // Each draw begins one rival further down the list.
    const int32_t first = state["draws"].Int(), count = static_cast<int32_t>(others.size());
    // With fewer than five others each appears once, and with none the loop doesn't run, so the
    // remainder is never taken by 0. With 12 others and 11 draws behind him, the places are 11, 0,
    // 1, 2 and 3.
    for (int32_t i = 0; i < std::min(rivalCount, count); ++i)
        rivals.Add({{"uid", others[(first + i) % count]->GameUid}, {"kill", 0}});
    state["draws"] += 1;
    // The new list starts with no "kill", so a rival whom he has beaten before can be fought again
    // if he is drawn.
    state["rivals"] = rivals;
    state["nt"] = player.Now() + Rules(player)["renewMs"].Long();
}

DevValue TellRivals(DevPlayer& player) {
    const DevValue &state = State(player), &rules = Rules(player);
    DevValue rivals = DevValue::List();
    // The state keeps only the uid and "kill" of a rival. Name, score and level are read afresh,
    // so they are current each time.
    for (const DevValue& each : state["rivals"]) {
        DevPlayer& rival = player.Server.Player(each["uid"].Text());
        const DevValue info = PublicInfo(rival);
        rivals.Add(each.With(info.Only({"name", "abbr", "pic"}))
                       .With({{"server", DevCrossings::KingdomOf(rival)},
                              {"score", ScoreOf(rival)},
                              {"pic_ver", info["picVer"]},
                              {"lv", rival.MainLevel()}}));
    }
    return Standing(player)
        .With(rules.Only({"life_gold", "refresh_gold", "pick_gold", "life_buy_limit"}))
        .With({{"rivals", rivals},
               {"nt", state["nt"].Long()},
               {"self_rank", DevRankings::PlaceIn(RankingOfGrade(player), player.GameUid)["rank"]},
               {"life", state["life"].Int()},
               {"life_buy_today", LivesBoughtToday(player).Int()},
               {"pick_times", state["picks"].Int()},
               {"remain_gold", player.Gold()}});
}

DevValue VisitRivals(DevPlayer& player, const SFSObject& body) {
    DevValue& state = State(player);
    const int32_t forRefresh = body.EnsureGetInt("buy_refresh"), forLife = body.EnsureGetInt("buy_life");
    // Checked before anything is charged, so that he doesn't pay for a life that he can't have.
    if (forLife != Nothing && LivesBoughtToday(player).Int() >= Rules(player)["life_buy_limit"].Int())
        throw DevError("ladder_buy_life_limit");
    Charge(player, forRefresh, ItemIds::Spyglass, "refresh_gold");
    Charge(player, forLife, ItemIds::Challenge, "life_gold");
    if (forLife != Nothing) {
        state["life"] += 1;
        LivesBoughtToday(player) += 1;
    }
    // On his first visit "nt" is still 0, which is in the past, so he gets rivals without paying.
    // A paid refresh doesn't wait for the time, and the draw sets it anew.
    if (forRefresh != Nothing || state["nt"].Long() <= player.Now()) DrawRivals(player);
    return TellRivals(player);
}

DevValue RunningBuffs(DevPlayer& player) {
    // A copy of the rules, cut down to what is running. A buff that he has never bought has an end
    // of 0 and drops out as well.
    DevValue buffs = Rules(player)["buffs"];
    buffs.RemoveIf(
        [&](const DevValue& buff) { return State(player)["buffs"][buff["id"].Text()].Long() <= player.Now(); });
    return buffs;
}

void Strengthen(std::vector<DevReports::Fighter>& troops, const DevValue& buffs) {
    // The percentages are added up before they are applied: 10 and 15 turn a strength of 1000 into
    // 1250, not 1265. Fractions are cut off.
    int64_t percent = 0;
    for (const DevValue& buff : buffs) percent += buff["enum"].Long();
    for (DevReports::Fighter& each : troops) each.Strength += each.Strength * percent / 100;
}

// The buffs are stored with the report, so it shows those of the fight even after they have run
// out. The message to the client carries only the status, id and time.
void KeepReport(DevPlayer& player, const DevReports::Battle& fight, const DevValue& buffs) {
    const DevValue report = DevReports::AsReport(fight).With(
        {{"uid", player.NewUuid()}, {"createTime", player.Now()}, {"status", 0}, {"incentive", buffs}});
    State(player)["reports"].Add(report);
    player.Push("push.ladder.report",
                {{"fightContents", report.Only({"status"})}, {"uid", report["uid"]}, {"createTime", player.Now()}});
}

DevValue Fight(DevPlayer& player, const SFSObject& body) {
    // Both are references into his state, so setting "kill" below marks the rival in the kept
    // list.
    DevValue &state = State(player), &target = state["rivals"].Get("uid", body.EnsureGetUtfString("uid"));
    const DevValue ownTeam = player.Kept["teams"][team];
    // All refusals come before the first change, so a fight that doesn't take place costs no life.
    if (state["life"].Int() < 1) throw DevError("ladder_no_life");
    if (target["kill"].Int() == 1) throw DevError("ladder_destroyed");
    DevTeams::Check(player, {ownTeam});

    DevPlayer& rival = player.Server.Player(target["uid"].Text());
    // Multiplied before it is divided, as 9 / 10 alone would be 0. A team of 1000 meets 900, one
    // of 15 meets 13.
    const DevValue rivalTeam = DevTeams::TeamsOf(rival, 1, DevTeams::SizeOf(ownTeam) * 9 / 10).front();
    DevReports::Battle fight = DevTeams::Fight({player, ownTeam}, {rival, rivalTeam});
    const DevValue buffs = RunningBuffs(player);
    // Has to come before Decide, so that the strengthened troops are the ones it judges. HasWon is
    // read only after that.
    Strengthen(fight.Attackers.Troops, buffs);
    DevTeams::Decide(fight);

    // A fight costs a life whether he wins or loses. The score changes by "won" or "lost" from the
    // rules.
    state["life"] -= 1;
    state["score"] += Rules(player)[fight.HasWon ? "won" : "lost"].Long();
    if (fight.HasWon) {
        target["kill"] = 1;
        state["picks"] += 1;   // boxes that he left closed are kept for him
        // Set to 1 rather than added: a paid box that he didn't take isn't saved up, unlike the
        // free ones.
        state["mayPick"] = 1;  // one more box, for an item or gold
    }
    KeepReport(player, fight, buffs);
    player.Raise("deed", {{"kind", "ladder"}, {"count", 1}});
    return TellRivals(player).With({{"win", fight.HasWon}});
}

DevRewards OpenNextBox(DevPlayer& player) {
    DevValue& opened = State(player)["opened"];
    DevValue boxes = Rules(player)["boxes"];
    // Raised before it is used, so the first box is the one at index 1. With 9 boxes, the ninth
    // takes 9 % 9 = 0, and then they repeat. Free, paid and mailed boxes share this count.
    opened += 1;
    return FromRecords(DevValue::List({boxes.At(opened.Int() % boxes.Size())}));
}

// One box is free after a victory, and one more can be paid for.
DevValue PickBox(DevPlayer& player, const SFSObject& body) {
    DevValue& state = State(player);
    const bool byItem = body.EnsureGetBool("item"), byGold = body.EnsureGetBool("gold");
    // Paid and free boxes have separate counts, and paying doesn't use up a free one. If the
    // client sets both flags, the item is taken.
    DevValue& picksLeft = state[byItem || byGold ? "mayPick" : "picks"];
    if (picksLeft.Int() < 1) throw DevError("ladder_nine_reward_error");
    // Comes before the count is lowered, so a payment that is refused leaves him the box.
    if (byItem || byGold) Charge(player, byItem ? ByItem : ByGold, ItemIds::BoxKey, "pick_gold");
    picksLeft -= 1;
    const DevValue reward = player.Give(OpenNextBox(player));
    return {{"reward", reward}, {"remain_gold", player.Gold()}};
}

// The boxes of his grades, and those after victories that were free.
DevRewards TakeLeftBoxes(DevPlayer& player) {
    DevRewards unclaimed = RewardsOf(TellGrades(player), "reward",
                                     [](const DevValue& grade) { return grade["status"].Int() == Claimable; });
    // Only the free ones in "picks" are opened for him; "mayPick" is left out, because those would
    // have to be paid for.
    for (int32_t box = State(player)["picks"].Int(); box > 0; --box) Append(unclaimed, OpenNextBox(player));
    return unclaimed;
}

// ---- buffs, and the lucky draw ----

void ActivateBuff(DevPlayer& player, const std::string& id) {
    DevValue buffs = Rules(player)["buffs"];
    const DevValue& buff = buffs.Get("id", id);
    player.Take({{EnumRewardType::R_GOLD, buff["gold"].Long()}});
    // Only the end is kept. Buying again while it runs starts the time anew instead of adding to
    // it: 2 hours bought at 10:00 and again at 11:00 end at 13:00.
    State(player)["buffs"][id] = player.Now() + buff["during"].Long() * HourMs;
}

DevValue TellBuffs(DevPlayer& player, const SFSObject& body) {
    DevValue& state = State(player);
    // An empty "active" means that he only looks at the list.
    if (const std::string id = body.EnsureGetUtfString("active"); !id.empty()) ActivateBuff(player, id);
    DevValue buffs = Rules(player)["buffs"];
    for (DevValue& buff : buffs) {
        const int64_t end = state["buffs"][buff["id"].Text()].Long();
        // The start is worked out back from the end and the duration. Buffs that have run out are
        // sent without either time.
        if (end > player.Now()) buff.Merge({{"end", end}, {"start", end - buff["during"].Long() * HourMs}});
    }
    return {{"incentive", buffs}, {"remain_gold", player.Gold()}, {"life", state["life"].Int()}};
}

// What the others have drawn from the pool so far.
DevValue OtherWinners(DevPlayer& player) {
    const DevValue& season = player["activity"].Get("id", ladderId);
    DevValue winners = Rules(player)["winners"];
    // Rounded down to whole draws of 20, so 50 becomes 40. Whoever has less than one draw gets 0
    // and is removed below.
    for (DevValue& winner : winners)
        winner["g"] = EarnedSoFar(player, {season["startTime"].Long(), season["endTime"].Long()}, winner["g"].Long()) /
                      goldOfADraw * goldOfADraw;
    winners.RemoveIf([](const DevValue& winner) { return winner["g"].Long() == 0; });
    return winners;
}

int64_t GoldInPool(DevPlayer& player) {
    // A pool of 1000, of which he has won 60 and two others 40 and 100, still holds 800.
    int64_t gold = Rules(player)["pool"].Long() - Record(player)["won"].Long();
    for (const DevValue& winner : OtherWinners(player)) gold -= winner["g"].Long();
    return gold;
}

DevValue TellPool(DevPlayer& player) {
    DevValue winners = OtherWinners(player);
    // He is listed only after he has won something, and is added before the sort so that he gets
    // his proper place.
    if (const int64_t won = Record(player)["won"].Long(); won > 0)
        winners.Add({{"r", DevCrossings::KingdomOf(player)},
                     {"as", player["user"]["abbr"].Text()},
                     {"n", player["user"]["name"]},
                     {"g", won}});
    winners.Sort([](const DevValue& one, const DevValue& other) { return one["g"].Long() > other["g"].Long(); });
    return {{"bonus", GoldInPool(player)}, {"ranks", winners}, {"remain_gold", player.Gold()}};
}

DevValue LuckyDraw(DevPlayer& player, const SFSObject& body) {
    if (!body.EnsureGetBool("lottery")) return TellPool(player);  // he only looks
    DevValue& state = State(player);
    DevValue prizes = Rules(player)["prizes"];
    const int64_t goldInPool = GoldInPool(player);
    // Checked before the ticket is taken, so an empty pool doesn't cost him one.
    if (goldInPool < 1) throw DevError(soldOutForNow);
    player.Take({DevReward::Goods(ItemIds::LuckyTicket, 1)});
    // The prizes come in the order of the rules, by how many draws he has made. The last one is
    // cut to what is left: a prize of 50 with 20 in the pool pays 20.
    const int64_t gold = std::min(prizes.At(state["drawn"].Int() % prizes.Size()).Long(), goldInPool);
    state["drawn"] += 1;
    // GoldInPool and TellPool read this back through Record(), so the reply already shows the
    // smaller pool and his new total.
    state["won"] += gold;
    player.Give({{EnumRewardType::R_GOLD, gold}});
    return TellPool(player).With({{"lucky", gold}});
}

}  // namespace Ladders
}  // namespace

void AddLadderHandlers(DevServer& server) {
    using namespace Ladders;
    server.Handle("ladder.ready.open", TellSeason);
    server.Handle("ladder.rank", TellRanking);
    server.Handle("ladder.attack.open", VisitRivals);
    server.Handle("ladder.fight", Fight);
    server.Handle("ladder.pick.box.reward", PickBox);
    server.Handle("ladder.check.grade.reward",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"grades", TellGrades(player)}}; });
    server.Handle("ladder.get.grade.reward", ClaimGrade);
    server.Handle("ladder.check.incentive", TellBuffs);
    server.Handle("ladder.check.bonus.pool", LuckyDraw);
    server.Handle("ladder.check.report.list",
                  [](DevPlayer& player, const SFSObject&) { return DevTeams::ListReports(State(player)["reports"]); });
    server.Handle("ladder.read.report", [](DevPlayer& player, const SFSObject& body) {
        return DevTeams::ReadReports(State(player)["reports"], body.EnsureGetUtfString("uid"));
    });
    DevRankings::PayRanks(server, ladderId, [](DevPlayer& player) {
        DevValue ranges = Rules(player)["ranks"];
        // The rules keep the rewards of a range under "ra", but here they are handed on as
        // "reward". The change is made in a copy, so the rules stay as they are.
        for (DevValue& range : ranges) range["reward"] = range["ra"];
        return DevRankings::WithRangeRewards(RankingOfGrade(player), ranges);
    });
    MailWhatIsLeft(server, ladderId, TakeLeftBoxes);
    OnActivityLogin(server, ladderId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["ladder_challenge"] = state["life"].Int();
        // True as soon as one grade can be claimed, so the client can know of it at login without
        // asking for the list.
        element["reward"] = TellGrades(player).Find("status", Claimable) != nullptr;
    });
}
