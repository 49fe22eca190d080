// The national war. Round after round the player's kingdom fights another one, on a battlefield of their own: first
// both get ready, then the field is open to the end of the round. Whoever has a flag, an outpost or a crate there earns
// points for himself and for his kingdom. The neighbours of the other kingdom come when he does, and strike at his
// side's flags.

#include "devserver/features/activities/battles/NationalWarHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/text/Format.h"

namespace {
namespace NationalWar {

using DevCrossings::KingdomOf;

// Runs the war from its first round to the pay at its end. OnLogin clears the "war" data when the
// event has a new start, and sets timers for the end of each round and of the whole. CrossField
// brings a lord to the field and writes down the round and its sides; EarnPoints then books under
// that round, for the lord and for his kingdom. The page, the rankings and the pay read these
// points. What a side holds isn't booked: bonus and protection are counted from the field's forts
// whenever they are asked for.
constexpr int32_t warId = 57246, fieldId = 9008;
constexpr int32_t lostFlagsThatEndProtection = 2;  // flags of a side, taken by the enemy
// TellFort sends these numbers to the client, so they must stay as they are.
enum Status { Idle = 1, WarTime = 2, Occupied = 3 };

// Sides are 1 and 2. HoldingSide's 0 for nobody would come back as 1 here, so pass a real side
// only.
int32_t OtherSide(int32_t side) { return side == 1 ? 2 : 1; }

// "start" of the event, "points" of each lord, and in "rounds" what each kingdom has earned. Of the latest battle: its
// number ("round"), when it began ("battle"), and the kingdoms on both "sides".
DevValue& WarOf(DevServer& server) { return server.Kingdom(fieldId)["war"]; }
// std::as_const picks the reading access, as a look at the rules mustn't change the kingdom's
// data.
const DevValue& Rules(DevServer& server) { return std::as_const(server.Kingdom(fieldId))["nationalWar"]; }
std::string NameOf(DevServer& server, int32_t kingdom) { return DevKingdom::NameOf(server.Kingdom(kingdom)); }

// ---- its rounds ----

struct Round {
    int32_t Number = 0;  // from 1
    // In milliseconds. Both get ready from Begin to Battle, the field is open from Battle to End,
    // and End is also the Begin of the next round.
    int64_t Begin = 0, Battle = 0, End = 0;
    int32_t Opponent = 0;
};

// The time that remains after the last round shows the winner.
int32_t RoundsOf(DevPlayer& player) {
    const DevValue* element = FindActivity(player, warId);
    // RoundOf uses the activity without this check, so RoundsOf has to be called before it, as
    // PresentRound, TellRounds and OnLogin do.
    if (!element) throw DevError("blog_activity_not_open");
    const int64_t length = Rules(player.Server)["roundSeconds"].Long() * 1000;
    // One round's length is taken off for the time that shows the winner. An event of 10 days with
    // rounds of 2 days has 5 - 1 = 4 rounds; a remainder shorter than a round is cut off.
    return static_cast<int32_t>(((*element)["endTime"].Long() - (*element)["startTime"].Long()) / length) - 1;
}

// Works a round out from its number, the event's start and the rules. Nothing about it is stored,
// so a round that is over or still to come can be asked for just as well.
Round RoundOf(DevPlayer& player, int32_t number) {
    const DevValue& rules = Rules(player.Server);
    const int64_t length = rules["roundSeconds"].Long() * 1000;
    const DevValue& element = *FindActivity(player, warId);
    Round round{number, element["startTime"].Long() + (number - 1) * length};
    round.Battle = round.Begin + rules["readySeconds"].Long() * 1000;
    round.End = round.Begin + length;
    std::vector<int32_t> opponents = player.Server.KingdomIds();
    std::erase(opponents, KingdomOf(player));
    // The other kingdoms take turns: with 2, 3 and 5 as opponents, round 4 gives (4 - 1) % 3 = 0
    // and meets 2 again.
    round.Opponent = opponents.at((number - 1) % opponents.size());
    return round;
}

// The current or next round; none after the last one.
std::optional<Round> PresentRound(DevPlayer& player) {
    // Rounds follow each other without a gap, so the first one whose End lies ahead is the present
    // one. Its field may still be closed; callers compare with Battle themselves.
    const int32_t rounds = RoundsOf(player);
    for (int32_t number = 1; number <= rounds; ++number)
        if (const Round round = RoundOf(player, number); round.End > player.Now()) return round;
    return {};
}

// ---- points ----

int64_t PointsOf(DevPlayer& lord) { return std::as_const(WarOf(lord.Server))["points"][lord.GameUid].Long(); }
// Rounds and kingdoms are keys in text form, just as EarnPoints writes them.
int64_t PointsInRound(DevServer& server, int32_t number, int32_t kingdom) {
    return std::as_const(WarOf(server))["rounds"][std::to_string(number)][std::to_string(kingdom)].Long();
}

void EarnPoints(DevPlayer& lord, int32_t tileType) {
    const DevValue* rule = Rules(lord.Server)["points"].Find("type", tileType);
    DevValue& war = WarOf(lord.Server);
    // Tiles without a rule earn nothing, and neither does a lord who isn't on the battlefield.
    if (!rule || lord.KingdomId() != fieldId) return;
    const int64_t points = (*rule)["score"].Long();
    // KingdomId is the field's number at this point, so the kingdom he earns for comes from
    // KingdomOf. The round is the one that CrossField entered last.
    const std::string round = war["round"].Text(), kingdom = std::to_string(KingdomOf(lord));
    war["points"][lord.GameUid] = PointsOf(lord) + points;
    war["rounds"][round][kingdom] = war["rounds"][round][kingdom].Long() + points;
}

// ---- the battlefield ----

Status StatusOf(const DevWorld& world, const DevValue& fort) {
    // A holder alone doesn't make a fort Occupied: while it is fought for it is WarTime, and
    // FlagsOf and IsProtected don't count it.
    if (!fort.Has("holder")) return Idle;
    return DevForts::IsFoughtFor(world, fort) ? WarTime : Occupied;
}

// 0 equals neither side, so a comparison with != is true for a fort that nobody holds. That is why
// isLost asks for Occupied as well.
int32_t HoldingSide(const DevWorld& world, const DevValue& fort) {  // 0: nobody's
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    return holder ? DevCrossings::SideOf(*holder) : 0;
}

// Counts only the flags that this side has held to the end of the fight for them.
int32_t FlagsOf(const DevWorld& world, int32_t side) {
    // Whose flag it was at first doesn't matter: a captured one counts for the side that took it,
    // and a side's own flag without a holder counts for nobody. Outposts, NATIONAL_WAR_BUILD, are
    // left out.
    const auto isItsFlag = [&](const DevValue& fort) {
        return DevForts::TypeOf(fort) != EnumTileType::NATIONAL_WAR_BUILD && StatusOf(world, fort) == Occupied &&
               HoldingSide(world, fort) == side;
    };
    return static_cast<int32_t>(std::ranges::count_if(std::as_const(world.Kingdom())["forts"], isItsFlag));
}

// Tells whether a side's main flag is still closed to the enemy. With 1 of its other flags held by
// the enemy after the fight the protection stands, with 2 it ends. It is counted anew each time,
// so it comes back when a flag is retaken.
bool IsProtected(const DevWorld& world, int32_t side) {
    const auto isLost = [&](const DevValue& fort) {
        return DevForts::TypeOf(fort) == EnumTileType::NATIONAL_WAR_FLAG && fort["side"].Int() == side &&
               StatusOf(world, fort) == Occupied && HoldingSide(world, fort) != side;
    };
    return std::ranges::count_if(std::as_const(world.Kingdom())["forts"], isLost) < lostFlagsThatEndProtection;
}

// What each side holds, with his own side first.
DevValue Standing(DevPlayer& lord) {
    const DevWorld world(lord.Server, fieldId);
    const int32_t ownSide = DevCrossings::SideOf(lord), perFlag = Rules(lord.Server)["percentPerFlag"].Int();
    const DevValue& war = std::as_const(WarOf(lord.Server));
    DevValue servers = DevValue::List();
    for (int32_t side : {ownSide, OtherSide(ownSide)}) {
        // The bonus follows from the flags held right now: 3 flags at 5 percent go out as 15 in
        // "v". BonusOf multiplies the same two numbers, so change both together.
        const int32_t flags = FlagsOf(world, side);
        servers.Add({{"server", war["sides"][std::to_string(side)].Int()},
                     {"oc_b", flags},
                     {"v", static_cast<float>(flags * perFlag)}});
    }
    return {{"my_score", static_cast<int32_t>(PointsOf(lord))}, {"act_data", servers}};
}

void TellStanding(DevServer& server) {
    // Made for each lord separately, since "my_score" and the order of the sides differ.
    for (DevPlayer* lord : LordsOn(server, fieldId)) lord->Push("push.national.war.buff", Standing(*lord));
}

DevValue TellField(DevPlayer& lord) {
    const DevWorld world(lord);
    const DevValue &field = std::as_const(world.Kingdom()), &war = field["war"];
    return Standing(lord).With({{"start_time", war["battle"]},
                                {"ready_time", war["battle"]},  // they got ready at home
                                {"end_time", lord["user"]["cross_return_time"]},
                                {"m_s", world.LastTile()},
                                {"black_s", field["blackArea"]},
                                {"green_s", field["greenArea"]},
                                {"area", DevCrossings::SideOf(lord)}});
}

// The other kingdom's lords arrive with him.
void CallEnemies(DevPlayer& lord, const Round& round, int32_t ownSide) {
    constexpr size_t maxEnemies = 2;
    // Picked by the side to which a flag belongs, whoever holds it at the moment.
    std::vector<int64_t> flags;
    for (const DevValue& fort : std::as_const(lord.Server.Kingdom(fieldId))["forts"])
        if (DevForts::TypeOf(fort) == EnumTileType::NATIONAL_WAR_FLAG && fort["side"].Int() == ownSide)
            flags.push_back(DevForts::PointOf(fort));
    // std::min keeps resize from making the list longer: a single flag stays one, where a plain
    // resize to 2 would add a point 0.
    flags.resize(std::min(flags.size(), maxEnemies));
    // They take the side opposite to his, and their stay is set to the end of the round like his
    // own.
    DevCrossings::BringEnemies(lord.Server.Players(round.Opponent),
                               {.Kingdom = fieldId, .Until = round.End, .Side = OtherSide(ownSide)}, flags);
}

DevValue CrossField(DevPlayer& player, const SFSObject&) {
    // The same command leads both ways. Going home is asked first, so it works whatever the round
    // is doing.
    if (player.KingdomId() == fieldId) return DevCrossings::GoHome(player);
    const std::optional<Round> round = PresentRound(player);
    // Refused while both get ready, and after the last round.
    if (!round || player.Now() < round->Battle) throw DevError("blog_activity_not_open");
    // The lower kingdom number takes side 1, so both kingdoms come to fitting answers on their
    // own: of 3 and 7, kingdom 3 finds 3 < 7 and takes 1, and 7 takes 2.
    const int32_t kingdom = KingdomOf(player), side = kingdom < round->Opponent ? 1 : 2;
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = fieldId, .Until = round->End, .Side = side});
    // Replaces only what concerns the latest battle; "start", "points" and the sums in "rounds"
    // stay. EarnPoints and Standing rely on these entries.
    WarOf(player.Server)
        .Merge({{"round", round->Number},
                {"battle", round->Battle},
                {"sides", {{std::to_string(side), kingdom}, {std::to_string(OtherSide(side)), round->Opponent}}}});
    // Enemies come for the player alone; a neighbour who crosses calls nobody.
    if (!player.IsNeighbour()) CallEnemies(player, *round, side);
    return address;
}

// ---- its page ----

int64_t PointsOfKingdom(DevPlayer& player, int32_t kingdom) {
    // Goes through all rounds of the war; those still to come simply have nothing to add.
    int64_t points = 0;
    for (int32_t number = 1; number <= RoundsOf(player); ++number)
        points += PointsInRound(player.Server, number, kingdom);
    return points;
}

DevValue RankKingdoms(DevPlayer& player) {
    // Shaped like a ranking of lords, with the kingdom's number as "uid", so that the same ranking
    // functions can sort it and add the rewards.
    DevValue kingdoms = DevValue::List();
    for (int32_t id : player.Server.KingdomIds())
        kingdoms.Add({{"user_info",
                       {{"uid", std::to_string(id)},
                        {"name", NameOf(player.Server, id)},
                        {"totem_icon", Format("totem_king_{0}", player.Server.Kingdom(id)["totem"].Text())},
                        {"score", PointsOfKingdom(player, id)}}}});
    DevValue rows = DevRankings::WithRewards(BestFirst(kingdoms, "user_info"), Rules(player.Server)["ranks"]);
    rows.RemoveIf([](const DevValue& row) { return !row.Has("user_info"); });  // there are no more kingdoms
    return rows;
}

// The key of the reply tells where the war stands: "strong_info" after the last round, "ready"
// before the battle, "battle_info" while it runs and he is elsewhere, "b_m" once he is on the
// field. The order of the tests matters, as each one relies on those before it: the round is used
// only after it is known to exist.
DevValue TellWar(DevPlayer& player, const SFSObject&) {
    const std::optional<Round> round = PresentRound(player);
    if (!round) {
        DevValue ranking = RankKingdoms(player);
        const DevValue best = ranking.At(0)["user_info"];
        // The best come first, so the top two scores are enough to find a draw: 40, 40, 25 is one,
        // 40, 25, 25 is not.
        const bool isDraw = best["score"] == ranking.At(1)["user_info"]["score"];
        return {{"strong_info", {{"s_id", best["uid"].Int()}, {"b_i", isDraw ? DevValue("") : best["name"]}}}};
    }
    const DevValue opponent{{"s_id", round->Opponent}, {"b_i", NameOf(player.Server, round->Opponent)}};
    if (player.Now() < round->Battle) return {{"ready", opponent.With({{"t", round->Battle}})}};
    if (player.KingdomId() != fieldId)
        return {{"battle_info", opponent.With({{"cur", static_cast<int32_t>(LordsOn(player.Server, fieldId).size())},
                                               {"total", Rules(player.Server)["most"]}})}};
    // The page takes its figures from Standing, so it shows the same as "push.national.war.buff".
    const DevValue standing = Standing(player);
    DevValue bonuses = DevValue::List();
    for (const DevValue& server : standing["act_data"])
        bonuses.Add({{"s_id", server["server"]},
                     {"b_i", NameOf(player.Server, server["server"].Int())},
                     {"num", server["oc_b"]},
                     {"value", server["v"]}});
    return {{"b_m", bonuses}};
}

DevValue TellPoints(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    return {{"score", static_cast<int32_t>(PointsOf(player))}, {"ra", rules["stages"]}, {"t_i", rules["points"]}};
}

DevValue TellPlayers(DevPlayer& player, const SFSObject&) {
    return {{"totalRankReward",
             DevRankings::WithRewards(RankingOf(player.Server.Players(), PointsOf), Rules(player.Server)["ranks"])}};
}

DevValue TellKingdoms(DevPlayer& player, const SFSObject&) {
    const DevValue rows = RankKingdoms(player);
    DevValue reply{{"totalRankReward", rows}};
    // "uid" is a kingdom's number in these rows, not a lord's. PlaceOfKingdom needs the row that
    // is put in "mine" here.
    for (const DevValue& row : rows)
        if (row["user_info"]["uid"].Int() == KingdomOf(player)) reply["mine"] = row;
    return reply;
}

// The kingdom's place, which counts as his own if he has fought for it.
DevValue PlaceOfKingdom(DevPlayer& player) {
    DevValue place = TellKingdoms(player, {})["mine"];
    // From here on the row names the lord instead of his kingdom, while place and rewards stay the
    // kingdom's.
    place["user_info"]["uid"] = player.GameUid;
    return PointsOf(player) > 0 ? DevValue::List({place}) : DevValue::List();
}

int32_t ResultOf(DevPlayer& player, const Round& round) {
    // These numbers go to the client in "r", so they must stay as they are.
    enum { NotYet = -1, Lost = 0, Won = 1, Draw = 2 };
    // The points can still change until End, so there is no result before. This also catches the
    // rounds that haven't begun.
    if (round.End > player.Now()) return NotYet;
    const int64_t ownPoints = PointsInRound(player.Server, round.Number, KingdomOf(player)),
                  otherPoints = PointsInRound(player.Server, round.Number, round.Opponent);
    // Two kingdoms without any points draw as well.
    if (ownPoints == otherPoints) return Draw;
    return ownPoints > otherPoints ? Won : Lost;
}

DevValue TellRounds(DevPlayer& player, const SFSObject&) {
    DevValue rounds = DevValue::List();
    for (int32_t number = 1; number <= RoundsOf(player); ++number) {
        const Round round = RoundOf(player, number);
        rounds.Add({{"round", number},
                    {"s_id", round.Opponent},
                    {"b_i", NameOf(player.Server, round.Opponent)},
                    {"p_r", round.Battle},
                    {"r", ResultOf(player, round)}});
    }
    return {{"f_i", rounds}};
}

// ---- its end ----

void PayStages(DevPlayer& player, const DevValue&) {
    const int64_t points = PointsOf(player);
    DevValue reached = DevValue::List();
    DevRewards rewards;
    for (const DevValue& stage : Rules(player.Server)["stages"]) {
        // The stages have to stand in rising order of "score", since the first one out of reach
        // ends the loop.
        if (points < stage["score"].Long()) break;
        // Stages are numbered from 1 for the client; the list's size before adding gives 0 for the
        // first.
        reached.Add(reached.Size() + 1);
        // All reached stages are joined in one mail: 250 points with stages at 100, 200 and 300
        // bring the first two rewards, and "phase" is 1 and 2.
        Append(rewards, FromRecords(stage["reward"]));
    }
    if (rewards.empty()) return;                 // nor is a summary shown to those who took no part
    MailRewards(player, "strongest_country_52",  // "National War"
                "strongest_country_67",          // "The National War is over"
                AsRecords(rewards));
    player.Push("kingScore.activity.complete.national.war", {{"user_score", points}, {"phase", reached}});
}

// The city of its best player stands on the battlefield of the next war.
void ShowWinner(DevServer& server) {
    DevWorld world(server, fieldId);
    const DevValue ranking = RankingOf(server.Players(), PointsOf);
    const DevValue* statue = std::as_const(world.Kingdom())["landmarks"].Find("t", EnumTileType::NATIONAL_WAR_WINNER);
    // The landmark gives the tile its type and place. Without one, or with nobody in the ranking,
    // the field stays as it is.
    if (ranking.Size() == 0 || !statue) return;
    DevPlayer& best = server.Player((*ranking.begin())["user_info"]["uid"].Text());
    // Type and point are the landmark's; owner, level and details are the best lord's, with his
    // home kingdom in "cksid".
    world.Put(DevWorld::OwnerKeys(best).With({{"t", (*statue)["t"]},
                                              {"i", DevWorld::PointOf({(*statue)["x"].Int(), (*statue)["y"].Int()})},
                                              {"uid", best.GameUid},
                                              {"l", best.MainLevel()},
                                              {"cross", 1},
                                              {"cksid", KingdomOf(best)},
                                              {"detail", DevWorld::LordDetail(best)}}));
}

// A round is over: the next one gets ready, or the war has its winner.
void TellRoundOver(DevPlayer& player, const DevValue&) {
    // The timer was set at the war's first login, so the event may no longer run when it fires,
    // and TellWar needs it. At End, PresentRound already passes over the finished round, so the
    // push tells of what comes next.
    if (IsActivityRunning(player, warId)) player.Push("push.battle.over.national.war", TellWar(player, {}));
}

// A new war begins without points. Each war pays once.
void OnLogin(DevPlayer& player, DevValue& element, DevValue&) {
    DevValue& war = WarOf(player.Server);
    const int64_t start = std::as_const(element)["startTime"].Long();
    // The stored start shows that this war is known. Later logins end here; otherwise each would
    // wipe the points and set the timers again.
    if (war["start"].Long() == start) return;
    // Replaces the whole value, so points, rounds and sides of the last war go together.
    war = DevValue{{"start", start}};
    player.LaterAt(element["endTime"].Long(), "national.war.over");
    // Rounds that are already over get no timer: if the first login falls into round 3, the news
    // begins with the end of round 3.
    for (int32_t number = 1; number <= RoundsOf(player); ++number)
        if (const int64_t end = RoundOf(player, number).End; end > player.Now())
            player.LaterAt(end, "national.war.round.over");
}

}  // namespace NationalWar
}  // namespace

// "area" is the side to which the fort belongs on the map, "sid" the home kingdom of the lord who
// holds it now, so after a capture the two point to different sides. The number in "status" is a
// Status.
DevValue DevNationalWar::TellFort(const DevWorld& world, const DevValue& fort) {
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    return {{"n_w_b",
             {{"area", fort["side"].Int()},
              {"end_time", fort["fightEnd"].Long()},
              {"sid", holder ? std::to_string(DevCrossings::HomeOf(*holder)) : ""},
              {"icon", ""},  // the usual flag
              {"status", NationalWar::StatusOf(world, fort)}}}};
}

DevValue DevNationalWar::TellBox(DevPlayer&, const DevValue& box) { return {{"n_y_w", box["detail"]}}; }

// The content goes out by mail and the points are booked by the crate's type before its tile is
// removed. The team turns home last, when nothing is left to fetch.
void DevNationalWar::OpenBox(DevPlayer& lord, const DevHunt::Team& team, const DevValue& box) {
    DevMails::Deliver(lord, Mail::EnumMailType::MAIL_NATION_WAR_BOX,
                      {{"title", "strongest_country_53"},  // "National War Chests"
                       {"ra", box["detail"]["rwd"]}});
    NationalWar::EarnPoints(lord, box["t"].Int());
    DevWorld(lord).Remove(box["i"].Long());
    DevHunt::GoHome(lord, team);
}

// Off the battlefield there is no bonus. On it, 4 flags at 5 percent give 20 to every lord of the
// side, whoever took them; flags still fought for don't count.
int32_t DevNationalWar::BonusOf(DevPlayer& lord) {
    if (lord.KingdomId() != NationalWar::fieldId) return 0;
    return NationalWar::FlagsOf(DevWorld(lord), DevCrossings::SideOf(lord)) *
           NationalWar::Rules(lord.Server)["percentPerFlag"].Int();
}

// He can only guard what his own side holds, together with his allies. Its free flags need no guard. Countrymen fight
// each other for outposts.
bool DevNationalWar::MayEnterFort(DevPlayer& lord, const DevValue& fort) {
    using namespace NationalWar;
    const DevWorld world(lord);
    const int32_t ownSide = DevCrossings::SideOf(lord);
    // Asked first, because the test of the holder below would keep him out of a countryman's
    // outpost.
    if (DevForts::TypeOf(fort) == EnumTileType::NATIONAL_WAR_BUILD) return true;
    // A fort with a holder is decided here: the enemy's may be struck at, his own side's entered
    // only if it is his or an ally's.
    if (DevPlayer* holder = DevForts::HolderOf(world, fort))
        return DevCrossings::SideOf(*holder) != ownSide || holder == &lord || DevMarches::AreAllies(lord, *holder);
    // Only forts without a holder come this far. The other side's are open to him, except its main
    // flag, which waits until IsProtected finds enough of that side's flags lost.
    const bool isMainFlag = DevForts::TypeOf(fort) == EnumTileType::NATIONAL_WAR_MAIN_FLAG;
    return fort["side"].Int() != ownSide && !(isMainFlag && IsProtected(world, fort["side"].Int()));
}

void AddNationalWarHandlers(DevServer& server) {
    using namespace NationalWar;
    server.Handle("national.war.access", CrossField);
    server.Handle("national.war.battle.panel", TellWar);
    server.Handle("national.war.score.info", TellPoints);
    server.Handle("national.war.round.rank", TellPlayers);
    server.Handle("national.war.server.rank", TellKingdoms);
    server.Handle("national.war.fixture.list", TellRounds);

    OnActivityLogin(server, warId, OnLogin, /*alsoBefore=*/true);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // Written at every login, so away from the field an empty value takes the place of an old
        // description.
        player["national_war"] = player.KingdomId() == fieldId ? TellField(player) : DevValue();
    });
    // PayStages, ShowWinner and the rankings all read "points", which stay after the end until
    // OnLogin meets a new start.
    server.On("national.war.over", PayStages);
    server.On("national.war.over", [](DevPlayer& player, const DevValue&) { ShowWinner(player.Server); });
    server.On("national.war.round.over", TellRoundOver);
    DevRankings::PayRanks(server, warId, [](DevPlayer& player) { return TellPlayers(player, {})["totalRankReward"]; });
    // Ranks are paid twice: above for the lord's own place, here for his kingdom's, which
    // PlaceOfKingdom gives only to those with points.
    DevRankings::PayRanks(server, warId, PlaceOfKingdom, "event_rank_mail_kingdom");
    // Wraps a listener so that it acts for lords on the battlefield alone. The action is captured
    // by value, because the wrapper is still called after AddNationalWarHandlers has returned.
    const auto onField = [](const std::function<void(DevPlayer&, const DevValue&)>& act) {
        return [act](DevPlayer& lord, const DevValue& data) {
            if (lord.KingdomId() == fieldId) act(lord, data);
        };
    };
    server.On("fort.changed", onField([](DevPlayer& lord, const DevValue&) { TellStanding(lord.Server); }));
    server.On("fort.held", onField([](DevPlayer& lord, const DevValue& data) {
                  // Points come before the news: TellStanding sends "my_score", which would
                  // otherwise lack what he has just earned.
                  EarnPoints(lord, (*DevForts::At(DevWorld(lord), data["point"].Long()))["t"].Int());
                  TellStanding(lord.Server);
              }));
}
