// The battlefield of the battle league: a map of bunkers, of which each side begins at its own edge, and goes on from
// those that it holds.

#include "devserver/features/activities/alliances/BattleLeagueHandlers.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/alliances/LeagueSeasons.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Parse.h"

namespace {
namespace League {

using namespace DevBattleLeague;

// A battle starts when a player crosses to the field, or through MeetTheOthers if he stays at
// home. Both ways lead to BeginBattle, which resets the bunkers, brings the opponents and plans
// the end. EndBattle then counts the bunkers of each side, and Conclude records the result, raises
// the deeds and mails the rewards of tasks. All players share the field's bunkers and the league's
// record, where the start of the stage identifies the battle, so that it is prepared only once.
constexpr int32_t ownSide = 1, otherSide = 2;

// A bunker that is being fought for belongs to neither side: it doesn't count at the end, nor does
// it open the way to its neighbours.
bool IsHeldBy(const DevWorld& world, const DevValue& fort, int32_t side) {
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    return holder && DevCrossings::SideOf(*holder) == side && !DevForts::IsFoughtFor(world, fort);
}

DevValue StartsOf(DevServer& server, int32_t side) {
    DevValue starts = DevValue::List({}, SFSType::IntArray);
    for (const DevValue& fort : std::as_const(server.Kingdom(fieldId))["forts"])
        if (fort["startOf"].Int() == side) starts.Add(fort["index"]);
    return starts;
}

DevValue TellField(DevPlayer& lord) {
    const DevWorld world(lord);
    // The bases are keyed by the side's number as text, "1" or "2".
    const DevValue &field = std::as_const(world.Kingdom()),
                   &base = field["bases"][std::to_string(DevCrossings::SideOf(lord))];
    return base.With({{"ready_time", field["league"]["ready"]},
                      {"end_time", lord["user"]["cross_return_time"]},
                      {"march_limit", field["rules"]["marches"]},
                      {"m_s", world.LastTile()},
                      {"first_att_b", StartsOf(lord.Server, DevCrossings::SideOf(lord))}});
}

void BeginBattle(DevPlayer& player, const StageTimes& stage) {
    constexpr int64_t msBefore = 5000;  // while all are still on the battlefield
    // The rule is in seconds, the times are in milliseconds: with 300 seconds, the bunkers open
    // 300,000 after the start. Until then MayEnterFort refuses everybody.
    const int64_t ready = stage.Start + Rules(player.Server)["readySeconds"].Long() * 1000;
    DevValue& league = LeagueOf(player.Server);
    // Each member who crosses gets here. Without this check, the second one would reset the
    // bunkers in the middle of the battle, bring the enemies again and plan a second end.
    if (league["battle"].Long() == stage.Start) return;
    league.Merge({{"battle", stage.Start}, {"ready", ready}});
    std::vector<int64_t> targets;
    for (DevValue& fort : player.Server.Kingdom(fieldId)["forts"]) {
        DevForts::Reset(fort);
        // The enemies get the bunkers at their own edge as targets, and the time from which they
        // may be entered.
        if (fort["startOf"].Int() == otherSide) targets.push_back(DevForts::PointOf(fort));
    }
    // Without an opponent the field is still prepared, but nobody comes, and Conclude will record
    // nothing.
    if (const DevValue* other = OpponentOf(player.Server))
        DevCrossings::BringEnemies(DevAlliances::Players(player.Server, *other),
                                   {.Kingdom = fieldId, .Until = stage.End, .Side = otherSide}, targets, ready);
    // Visits last until the stage ends, and IsHeldBy needs the side of each holder, so the bunkers
    // are counted five seconds earlier.
    player.LaterAt(stage.End - msBefore, "battle.league.over");
}

DevValue CrossField(DevPlayer& player, const SFSObject&) {
    // The same request leads both ways: whoever is on the battlefield goes home, whatever the
    // stage.
    if (player.KingdomId() == fieldId) return DevCrossings::GoHome(player);
    const StageTimes stage = StageOf(player);
    if (stage.Now != Stage::Battle) throw DevError("guildbattle_14");  // "Your battle has not begun yet."
    if (!std::as_const(MembersOf(player)).Contains(player.GameUid))
        throw DevError("guildbattle_13");  // "You weren't chosen for this battle."
    // If crossing fails with an error, this request hasn't prepared a battle.
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = fieldId, .Until = stage.End, .Side = ownSide});
    BeginBattle(player, stage);
    return address;
}

void PayTasksOfBattle(DevPlayer& player) {
    if (!IsActivityRunning(player, leagueId)) return;  // it ended while nobody played
    DevRewards rewards;
    // Only tasks that are marked for mail and complete are taken here; the others are left as they
    // are.
    for (const DevValue& task : DevTasks::Of(player, leagueId))
        if (task["byMail"].Bool() && task["state"].Int() == DevTasks::Complete)
            Append(rewards, FromRecords(DevTasks::Take(player, leagueId, task["id"])));
    if (!rewards.empty())
        MailRewards(player, "season_pvp_0",  // "Battle League"
                    "battle_league_tasks_mail", AsRecords(rewards));
}

void Conclude(DevPlayer& player, bool isWon) {
    const DevValue* opponent = OpponentOf(player.Server);
    if (!DevAlliances::Of(player) || !opponent) return;
    DevValue& league = LeagueOf(player.Server);
    // The history gets the time of the battle, not the present one.
    const int64_t battle = BattleOf(player.Server, league["start"].Long());  // he may come back days later
    // Kept under the alliance's id, so the history belongs to the alliance and not to the player.
    league["history"][DevAlliances::Own(player)["uid"].Text()].Add(
        {{"e_a_info", InfoOf(player, *opponent)}, {"time", battle}, {"is_w", isWon}});
    // The deeds come before PayTasksOfBattle, so that tasks which this battle completes can still
    // be in its mail.
    player.Raise("deed", {{"kind", "league.battle"}, {"count", 1}});
    if (isWon) player.Raise("deed", {{"kind", "league.win"}, {"count", 1}});
    PayTasksOfBattle(player);
}

void EndBattle(DevPlayer& player, const DevValue&) {
    if (!IsSignedUp(player)) return;  // he has left the alliance that fought
    // Opened by the field's id and not through the player, who may be at home by now.
    const DevWorld world(player.Server, fieldId);
    int32_t ownForts = 0, otherForts = 0;
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"]) {
        ownForts += IsHeldBy(world, fort, ownSide);
        otherForts += IsHeldBy(world, fort, otherSide);
    }
    // A draw is no victory: with three bunkers each and two still fought for, it is 3 to 3 and he
    // has lost.
    Conclude(player, ownForts > otherForts);
}

// The other side doesn't wait for players who stay at home. If nobody played meanwhile, it has won.
void MeetTheOthers(DevPlayer& player, const DevValue&) {
    if (!IsSignedUp(player)) return;
    const StageTimes stage = IsActivityRunning(player, leagueId) ? StageOf(player) : StageTimes();
    // If he has crossed already, BeginBattle finds this battle prepared and does nothing.
    if (stage.Now == Stage::Battle)
        BeginBattle(player, stage);
    else
        Conclude(player, /*isWon=*/false);
}

EnumBattleLeagueStatus StatusOf(const DevWorld& world, const DevValue& bunker) {
    using enum EnumBattleLeagueStatus;
    // Checked first, so a bunker without a holder is idle whatever else is going on there.
    if (!bunker.Has("holder")) return IdleTime;
    return DevForts::IsFoughtFor(world, bunker) ? WarTime : PeaceTime;
}

}  // namespace League
}  // namespace

// "ad" passes on the same text of neighbours that MayEnterFort reads, so what is shown and what is
// allowed agree.
DevValue DevBattleLeague::TellFort(const DevWorld& world, const DevValue& fort) {
    const DevValue& league = std::as_const(world.Kingdom())["league"];
    return {{"b_l_b",
             {{"index", fort["index"]},
              {"range", 7},  // the side of its ground, in tiles
              {"status", League::StatusOf(world, fort)},
              {"ready_time", league["ready"].Long()},
              {"end_time", fort["fightEnd"].Long()},
              {"ad", fort["next"]}}}};
}

// He may enter from an edge, or from a neighbouring bunker that his side holds.
bool DevBattleLeague::MayEnterFort(DevPlayer& lord, const DevValue& fort) {
    const DevWorld world(lord);
    const DevValue& field = std::as_const(world.Kingdom());
    const int32_t side = DevCrossings::SideOf(lord);
    // This holds for the bunkers at the edges, too.
    if (field["league"]["ready"].Long() > lord.Now()) return false;
    // Whoever has left his alliance meanwhile is still on its side, but no ally.
    if (DevPlayer* holder = DevForts::HolderOf(world, fort); holder && DevCrossings::SideOf(*holder) == side)
        return holder == &lord || DevMarches::AreAllies(lord, *holder);
    // Only a bunker that is empty or held by the other side gets this far. A text such as "3;7"
    // names the neighbours 3 and 7.
    const std::vector<int32_t> neighbours = ParseNumbers(fort["next"].Text(), ';');
    // One neighbour is enough, but it must be held without a fight. An index without a bunker is
    // passed over.
    return fort["startOf"].Int() == side || std::ranges::any_of(neighbours, [&](int32_t index) {
               const DevValue* neighbour = field["forts"].Find("index", index);
               return neighbour && League::IsHeldBy(world, *neighbour, side);
           });
}

void AddBattleLeagueHandlers(DevServer& server) {
    using namespace League;
    server.Handle("battle.league.access", CrossField);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // Set at each login, so that at home nothing is left of an earlier visit.
        player["battle_league"] = player.KingdomId() == fieldId ? TellField(player) : DevValue();
    });
    server.On("battle.league.begins", MeetTheOthers);
    server.On("battle.league.over", EndBattle);
    server.On("fort.held", [](DevPlayer& lord, const DevValue&) {
        // Bunkers held in other kingdoms don't count for the league.
        if (lord.KingdomId() == fieldId) lord.Raise("deed", {{"kind", "league.bunker"}, {"count", 1}});
    });
    server.On("march.fought", [](DevPlayer& lord, const DevValue& fight) {
        // Only fights in which he attacked count, not those in which he defended.
        if (lord.KingdomId() == fieldId && fight["attacked"].Bool())
            lord.Raise("deed", {{"kind", "league.attack"}, {"count", 1}});
    });
}
