// The robot boss whom a kingdom fights: his life is the kingdom's, attacks and waits are each player's own.

#include "battle/flow/RTSCommandString.h"
#include "devserver/DevServer.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/hunts/SharedBosses.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"

namespace {

constexpr int32_t robotBossEvent = 58009;
constexpr SharedBoss sharedRobot{robotBossEvent, "robotBoss", /*StrengthPerPoint=*/40, /*LeastBlow=*/50'000};

// One record for the whole kingdom: health, level, absence and reports. What belongs to the player
// alone is in OwnFights.
DevValue& RobotBoss(DevPlayer& player) { return player.Kingdom()["robotBoss"]; }
DevValue& OwnFights(DevPlayer& player) { return player.Kept["robotBoss"]; }

// Rounds down to whole seconds, and a moment that has passed gives 0: 1,999 ms are told as 1.
int32_t SecondsUntil(DevPlayer& player, const DevValue& moment) {
    return static_cast<int32_t>(std::max<int64_t>(moment.Long() - player.Now(), 0) / 1000);
}

// Damage is kept in two places: the player's own is summed up by BookRobotDamage, a neighbour's by
// SharedBoss::LetOthersStrike. Rankings must ask here to get both.
int64_t RobotDamage(DevPlayer& player) {
    if (!player.IsNeighbour()) return OwnFights(player)["damage"].Long();
    return sharedRobot.DealtBy(player);
}

void ReportRobotFight(DevPlayer& player, int64_t time, const DevValue& report) {
    RobotBoss(player)["reports"].Add(report.With({{"name", player["user"]["name"]}, {"time", time}}));
}

// Gives a percentage as text: 50,000 of 400,000 is 12.5. A total of 0 counts as 1, so that nothing
// is divided by zero.
std::string ShareOf(int64_t total, int64_t part) {
    constexpr double percent = 100;
    return Format("{0:0.##}", percent * static_cast<double>(part) / static_cast<double>(std::max<int64_t>(total, 1)));
}

// A beaten robot comes back stronger. All who are online are told, whoever has beaten him.
void HurtRobot(DevPlayer& player, int64_t damage, int64_t time) {
    DevValue& boss = RobotBoss(player);
    // The old maximum is held here because "mhp" grows below, while the report and the growth are
    // both reckoned from the old one.
    const int64_t maxHealth = boss["mhp"].Long(), health = std::max<int64_t>(boss["hp"].Long() - damage, 0);
    boss["hp"] = static_cast<int32_t>(health);
    // Reported before the robot is renewed, so that the report speaks of the one who was hit. An
    // empty "boss_hp" marks his defeat.
    ReportRobotFight(player, time,
                     {{"type", /*attack=*/0},
                      {"hurt", ShareOf(maxHealth, damage)},
                      {"boss_hp", health > 0 ? ShareOf(maxHealth, health) : ""}});
    if (health > 0) return;
    boss["lv"] += 1;
    // A quarter more each time: after 400,000 the next robot has 500,000. His full health is
    // stored at once, though he is still away, so "back" must be asked before "hp" is taken as
    // that of a robot who can be fought.
    boss["mhp"] += maxHealth / 4;
    boss["hp"] = boss["mhp"];
    // Counted from the blow, not from now. A neighbour's blow may lie in the past, and then part
    // of the absence, or all of it, is already over.
    boss["back"] = time + boss["away"].Long() * 1000;
    player.Server.Push("push.rts.robot.boss.dead", DevValue::Object());
}

// Each run begins with a whole robot and without reports.
void LetOthersFightRobot(DevPlayer& player) {
    DevValue& boss = RobotBoss(player);
    if (!boss.Has("mhp") || !IsActivityRunning(player, robotBossEvent)) return;  // on a battlefield there is none
    // Must come before the neighbours strike, as it also empties their record and sets their clock
    // to the run's start. "lv" and "mhp" aren't reset, so the robot keeps the strength he has
    // gained.
    if (sharedRobot.BeginsAnew(player))
        boss.Merge({{"hp", boss["mhp"]}, {"back", int64_t{0}}, {"reports", DevValue::List()}});
    sharedRobot.LetOthersStrike(player, [&](DevPlayer& neighbour, int64_t damage, int64_t time) -> int64_t {
        // A blow that falls while he is away is lost: LetOthersStrike has already noted it as used
        // and doesn't try it again.
        if (boss["back"].Long() > time) return 0;
        // Capped at the health left, so that what the neighbour is credited with is what the robot
        // lost.
        const int64_t hit = std::min(damage, boss["hp"].Long());
        HurtRobot(neighbour, hit, time);
        return hit;
    });
}

// Pays by mail, as the boss's page says.
void PayRobotStage(DevPlayer& player, const DevValue& attacks) {
    // Looks for the stage with exactly this number of attacks. As the count rises by one at a
    // time, a stage is paid when it is reached and not again with later attacks.
    if (const DevValue* stage = RobotBoss(player)["stage"].Find("t", attacks))
        MailRewards(player, ActivityName(robotBossEvent), "robot_boss_stage_mail|" + attacks.Text(), (*stage)["ra"]);
}

// Used by both AttackRobot and SweepRobot. "fights" permits a single booking of damage, which
// BookRobotDamage uses up.
void CountRobotAttack(DevPlayer& player) {
    DevValue& fights = OwnFights(player);
    fights["attacks"] += 1;
    fights["fights"] = true;
    fights["wait"] = player.Now() + RobotBoss(player)["wait"].Long() * 1000;
    PayRobotStage(player, fights["attacks"]);
}

DevValue AttackRobot(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t scout = 1, notOpen = 2, busy = 4;
    RunningActivity(player, robotBossEvent);
    // Catches up on the neighbours' blows first, since they may have beaten the robot or changed
    // the health with which the fight begins.
    LetOthersFightRobot(player);
    DevValue& fights = OwnFights(player);
    if (RobotBoss(player)["back"].Long() > player.Now()) return {{"status", notOpen}};
    // Scouting neither waits nor counts as an attack, and it doesn't set "fights", so it gives no
    // right to book damage.
    if (body.GetInt("type") != scout) {
        if (fights["wait"].Long() > player.Now()) return {{"status", busy}};
        CountRobotAttack(player);
    }
    const DevValue& boss = RobotBoss(player);
    return DevBattles::Enter(player, "boss", {boss["lv"].Int(), boss["hp"].Int(), boss["mhp"].Int()})
        .With({{"at", fights["attacks"]}, {"ra", boss["luck"]}});
}

// No more than the boss had left. If the event ends during the fight, the next run begins at once, but without it.
void BookRobotDamage(DevPlayer& player, int64_t damage) {
    // Reading the mark also clears it, so a result sent twice for one attack hurts the robot once.
    if (!std::exchange(OwnFights(player)["fights"], false).Bool()) return;
    if (RobotBoss(player)["back"].Long() > player.Now()) return;  // the others have beaten him during this fight
    // With 30,000 health left, a blow of 80,000 counts as 30,000, both in the player's sum and in
    // the report.
    damage = std::min(damage, RobotBoss(player)["hp"].Long());
    OwnFights(player)["damage"] += damage;
    HurtRobot(player, damage, player.Now());
}

DevValue SettleRobotFight(DevPlayer& player, const SFSObject& body) {
    int64_t damage = 0;
    // Negative entries count as 0, so they can't lower the sum.
    for (const SFSObject& each : body.GetSFSArray("damaged").Objects()) damage += std::max(each.EnsureGetInt("d"), 0);
    // Kept as it was dealt, before the cap: SweepRobot books it again, against the health the
    // robot has then.
    OwnFights(player)["lastDamage"] = damage;  // read in AssistantHandlers.cpp
    BookRobotDamage(player, damage);
    return {{"reward_array", player.Give(FromRecords(RobotBoss(player)["luck"]))}};
}

// Shortens the wait by "ss" seconds, for "sng" gold or "sp" vouchers.
DevValue SpeedRobotUp(DevPlayer& player, const SFSObject& body) {
    RunningActivity(player, robotBossEvent);
    DevValue& boss = RobotBoss(player);
    // There is something to shorten only while the robot is away. This is the kingdom's wait for
    // him, not the player's own, which ClearRobotWait ends.
    if (boss["back"].Long() <= player.Now()) throw DevError("server_no_such_thing");
    const bool isGold = body.GetBool("isGold");
    const int64_t price = boss[isGold ? "sng" : "sp"].Long();
    if (price <= 0) throw DevError("server_no_such_thing");  // it isn't sold for this
    player.Take({{isGold ? EnumRewardType::R_GOLD : EnumRewardType::R_PrerechargePoints, price}});
    // "back" may end up in the past. That simply means that he is here, as it is only compared
    // with the present moment.
    boss["back"] -= boss["ss"].Long() * 1000;
    return {{"lg", player.Gold()},
            {"points", player.Count(EnumRewardType::R_PrerechargePoints)},
            {"rts_robot_boss", RobotBossOf(player)}};
}

// "ra" isn't given here: the client shows it as what an attack may bring.
DevValue ClearRobotWait(DevPlayer& player, const SFSObject&) {
    RunningActivity(player, robotBossEvent);
    // Gold is taken only while the wait still runs. If it ended in the meantime, the request
    // succeeds and costs nothing.
    if (OwnFights(player)["wait"].Long() > player.Now())
        player.Take({{EnumRewardType::R_GOLD, RobotBoss(player)["cg"].Long()}});
    OwnFights(player)["wait"] = int64_t{0};
    return {{"gold", player.Gold()}, {"rts_robot_boss", RobotBossOf(player)}, {"ra", RobotBoss(player)["luck"]}};
}

DevValue RankRobotFighters(DevPlayer& player) {
    // The neighbours strike before the ranking is made, otherwise it would show their damage as of
    // the last request.
    LetOthersFightRobot(player);
    return DevRankings::WithRewards(RankingOf(player, RobotDamage), RobotBoss(player)["ranks"]);
}

// Among those who have fought him.
DevValue LuckyOnes(DevPlayer& player, const SFSObject&) {
    constexpr int32_t luckyPlayers = 5;
    DevValue lucky = DevValue::List();
    for (DevPlayer* other : player.Server.Players(DevCrossings::KingdomOf(player))) {
        // Takes the first five in the server's order, without the player himself and those who
        // have dealt nothing. "index" counts from 1.
        if (other == &player || RobotDamage(*other) == 0 || lucky.Size() == luckyPlayers) continue;
        lucky.Add({{"uid", other->GameUid},
                   {"name", (*other)["user"]["name"]},
                   {"abbr", (*other)["user"]["abbr"].Text()},
                   {"picVer", (*other)["user"]["picVer"]},
                   {"index", lucky.Size() + 1},
                   {"ra", RobotBoss(player)["luck"]}});
    }
    return {{"list", lucky}};
}

}  // namespace

DevValue RobotBossOf(DevPlayer& player) {
    const DevValue* event = FindActivity(player, robotBossEvent);
    if (!event || (*event)["et"].Long() <= player.Now()) return {};
    // Has to run before the values below are read, because it may change health, level and "back".
    LetOthersFightRobot(player);
    const DevValue& boss = RobotBoss(player);
    const DevValue& fights = OwnFights(player);
    // While the robot is away "hp" is told as 0, although the next one's full health is already
    // stored. "rcd" is the kingdom's wait for him, "cd" the player's own wait between attacks.
    return boss.Only({"sp", "sng", "ss", "cg", "stage"})
        .With({{"st", (*event)["st"]},
               {"et", (*event)["et"]},
               {"at", fights["attacks"].Int()},
               {"rcd", SecondsUntil(player, boss["back"])},
               {"trcd", boss["away"]},
               {"boss",
                {{"lv", boss["lv"]},
                 {"mhp", boss["mhp"]},
                 {"hp", boss["back"].Long() > player.Now() ? 0 : boss["hp"].Int()},
                 {"cd", SecondsUntil(player, fights["wait"])},
                 {"tcd", boss["wait"]}}}});
}

// An attack without a battle: it repeats the damage of the last settled fight. The caller gets the
// rewards back as a value; they aren't given here.
DevRewards SweepRobot(DevPlayer& player) {
    LetOthersFightRobot(player);
    if (RobotBoss(player)["back"].Long() > player.Now()) throw DevError("RB00001");  // "The robot boss is being..."
    // Must precede the booking, which does nothing unless "fights" has been set.
    CountRobotAttack(player);
    BookRobotDamage(player, OwnFights(player)["lastDamage"].Long());
    return FromRecords(RobotBoss(player)["luck"]);
}

void AddRobotBossHandlers(DevServer& server) {
    server.Handle(RTSCommandString::RTS_BOSS_ATTACK, AttackRobot);
    server.Handle(RTSCommandString::RTS_BOSS_RESULT, SettleRobotFight);
    server.Handle("rts.robot.boss.speed", SpeedRobotUp);
    server.Handle("rts.robot.boss.clear.cd", ClearRobotWait);
    DevRankings::RankPlayers(server, robotBossEvent, "rts.robot.boss.rank.list", RankRobotFighters);
    server.On("activity.over", [](DevPlayer& player, const DevValue& event) {  // he has been paid for both
        // "lastDamage" stays, so a sweep in the next run can still use it.
        if (event["id"] == robotBossEvent)
            OwnFights(player).Merge({{"damage", int64_t{0}}, {"attacks", 0}, {"fights", false}});
    });
    server.Handle("rts.robot.boss.lucky.list", LuckyOnes);
    server.Handle(RTSCommandString::RTS_BOSS_REPORT_LIST,
                  [](DevPlayer& player, const SFSObject&) { return DevValue{{"list", RobotBoss(player)["reports"]}}; });
    server.Handle("rts.robot.boss.info", [](DevPlayer& player, const SFSObject&) {
        return DevValue{{"rts_robot_boss", RobotBossOf(player)}};
    });
}
