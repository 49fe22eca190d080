// Battles for cities and places, and hunts. Monsters don't hit back, and lose a fifth of the attack that comes against
// them.

#include <cmath>
#include <set>

#include "city/troops/TroopClass.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/MonsterTables.h"
#include "config/types/BuildingType.h"
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"
#include "devserver/features/activities/hunts/WorldBossHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/MarchParts.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/popups/MonsterTileView.h"

namespace Fights {

using namespace DevMarches;

// ---- troops against troops ----

namespace {

// "attacked" is worked out from the march's owner: the lord whose march it is gets true, the lord
// whose place was attacked gets false. Hunts leave out the enemy, so that "enemy" is then an empty
// value.
void RaiseFought(DevPlayer& lord, const DevValue& march, bool hasWon, const DevValue& enemyUid = {}) {
    lord.Raise("march.fought", {{"point", march["dp"]},
                                {"tType", march["tType"]},
                                {"won", hasWon},
                                {"attacked", march["ouid"].Text() == lord.GameUid},
                                {"enemy", enemyUid}});
}

// While the arena has its season, listeners give coins for a victory. An attacker's report lists them.
void RaiseAfterBattle(DevReports::Battle& battle, DevPlayer& lord, const DevValue& march, bool hasWon, int64_t killed,
                      DevPlayer& enemy) {
    // Read before both events: the coins of this fight are the difference between this balance and
    // the one after them. With 120 before and 150 after, the report lists 30.
    const int64_t before = lord.Count(EnumRewardType::R_SandCoin);
    lord.Raise("troops.killed", {{"num", killed}, {"enemy", enemy.GameUid}});
    RaiseFought(lord, march, hasWon, enemy.GameUid);
    battle.ArenaCoins[&lord] = lord.Count(EnumRewardType::R_SandCoin) - before;
}

// The kind of target is asked first, so a rally against a field is listed as a fight for a field
// and not as a rally.
int32_t KindInBulletin(const DevValue& march) {
    constexpr int32_t single = 0, rally = 1, forAField = 4;
    if (EnumTileType{march["tType"].Int()} == EnumTileType::Resource) return forAField;
    return march.Has("team") ? rally : single;
}

// Alliances read the bulletin of their own kingdom: so the fight is listed in the attacker's and in the defender's.
void NoteInBulletin(DevPlayer& attacker, const DevValue& march, bool hasWon, DevPlayer& defender,
                    int64_t attackersLost) {
    constexpr int32_t maxKept = 100;
    const DevValue &att = attacker["user"], &def = defender["user"];
    // Built once, so that both bulletins hold the same entry under the same uuid. "kill" stands
    // with the defender and is therefore what the attackers have lost.
    const DevValue fight{
        {"time", attacker.Now()},
        {"uuid", march["uuid"]},
        {"win", hasWon ? 0 : 1},  // 0: yes
        {"type", KindInBulletin(march)},
        {"att", {{"name", att["name"]}, {"asn", att["abbr"]}, {"aid", att["allianceId"]}}},
        {"def", {{"name", def["name"]}, {"asn", def["abbr"]}, {"defAID", def["allianceId"]}, {"kill", attackersLost}}}};
    // The set holds addresses, so two lords of the same kingdom give one element and the fight
    // isn't listed there twice.
    for (DevValue* kingdom : std::set{&attacker.Kingdom(), &defender.Kingdom()}) {
        DevValue& bulletin = (*kingdom)["bulletin"];
        bulletin.Add(fight);
        // The uuid is copied into a value of its own, so that the search doesn't compare with a
        // part of the entry that is being removed. This runs after each addition, which keeps the
        // list at 100.
        if (bulletin.Size() > maxKept) bulletin.RemoveWhere("uuid", DevValue(bulletin.At(0)["uuid"]));
    }
}

// A city that is levels behind the attacker's is spared a part of its losses. The warriors' event tells him so
// beforehand. As there, of levels beyond 30 only the defender's count.
void SpareTheWeak(DevReports::Battle& battle, DevPlayer& attacker, DevPlayer& defender) {
    // Negative if the defender has the higher level; then a range applies only if its "min" is
    // below zero too.
    const int32_t ahead = WorldMapSpec::GetExpandBuildingLv(attacker.MainLevel()) - defender.MainLevel();
    // Both ends of a range belong to it, and the first that fits is the one used. If none fits,
    // the losses stay as they were decided.
    for (const DevValue& range : std::as_const(attacker.Data)["pvp_protect_ratio"]) {
        if (ahead < range["min"].Int() || ahead > range["max"].Int()) continue;
        // With "r" at 30, 250 hurt become 250 - 75 = 175. Only the losses change, not who has won.
        for (DevReports::Fighter& troops : battle.Defenders.Troops) troops.Hurt -= troops.Hurt * range["r"].Int() / 100;
        return;
    }
}

// The flag that a lord has raised weakens his enemies. One works in each fight, the others only when he attacks or only
// when he is attacked.
void WeakenByFlag(DevReports::Army& enemies, DevPlayer& lord, bool isAttacker) {
    // The order is part of the data: "cur_flag" is compared with these values and is also the
    // position of the flag's percentage in "para2".
    enum Flag { ForAllFights, ForAttacks, ForDefence };
    const DevValue& raised = std::as_const(lord.Kept)["flag"];
    const DevValue* pole = lord["building"].Find("itemId", EnumBuildingType::BATTLE_FLAG);
    // Without the building, or once the time is up, a flag does nothing. A flag that ends at this
    // very moment has ended.
    if (!pole || raised["et"].Long() <= lord.Now()) return;
    const auto flag = static_cast<size_t>(raised["cur_flag"].Int());
    // An attacker's flag for defence and a defender's flag for attacks are passed over here; the
    // flag for all fights passes in both roles.
    if (flag == (isAttacker ? ForDefence : ForAttacks)) return;
    const std::vector<int32_t> percents = ParseNumbers((*pole)["para2"].Text(), ';');
    // This also catches a negative "cur_flag", which the cast to an unsigned type has turned into
    // a huge number.
    if (flag >= percents.size()) return;
    // With "5;10;10" and flag 1, a strength of 1000 falls to 900.
    for (DevReports::Fighter& troops : enemies.Troops) troops.Strength -= troops.Strength * percents[flag] / 100;
}

// A lord's reformed barracks weaken his enemies. A reform lowers the attack, defence and health of one class alike.
void WeakenByReforms(DevReports::Army& enemies, DevPlayer& lord) {
    using enum GameEffect;
    // TroopClass::Index() picks from this list, so the entries must keep the order of the classes.
    constexpr GameEffect reforms[] = {ENEMY_FOOT_ATK_REDUCE, ENEMY_RIDE_ATK_REDUCE, ENEMY_BOW_ATK_REDUCE,
                                      ENEMY_CAR_ATK_REDUCE};  // by class
    // The lord's effects are looked up once for each class here, and not again for each kind of
    // troops below.
    double percents[std::size(reforms)];
    std::ranges::transform(reforms, percents, [&](GameEffect reform) { return EffectOn(lord, reform); });
    // Troops whose arm belongs to no class keep their strength. The others lose the percentage of
    // their own class, rounded to the nearest whole number.
    for (DevReports::Fighter& troops : enemies.Troops)
        if (const TroopClass* kind = TroopClass::Of(ArmyType{ArmsConfig::GetDataById(troops.ArmyId)->Arm}))
            troops.Strength -= std::llround(static_cast<double>(troops.Strength) * percents[kind->Index()] / 100);
}

// The caller sends the report, once the loot is known.
DevReports::Battle Fight(const Team& team, DevPlayer& defender, Side defenders) {
    DevServer& server = defender.Server;
    // The whole team fights as one side, but the leader, whose march is team[0], stands for it:
    // his flag, reforms and level count, and not those of the other members. The team must not be
    // empty.
    Side attackers(server, team);
    DevPlayer& leader = LordOf(server, *team[0]);
    DevReports::Battle battle{*team[0], attackers.ToArmy(leader), defenders.ToArmy(defender)};
    // All weakening has to be done before Decide, which works with the strengths as they are by
    // then. Flags and reforms follow one another: 1000 less 10 percent is 900, and less another 5
    // percent is 855.
    WeakenByFlag(battle.Defenders, leader, /*isAttacker=*/true);
    WeakenByFlag(battle.Attackers, defender, /*isAttacker=*/false);
    WeakenByReforms(battle.Defenders, leader);
    WeakenByReforms(battle.Attackers, defender);
    DevTeams::Decide(battle);
    // Between Decide and Wound: the losses must be known before they can be lowered, and must be
    // lowered before they are taken from the troops. Fights for fields and camps know no such
    // mercy.
    if (EnumTileType{(*team[0])["tType"].Int()} == EnumTileType::City) SpareTheWeak(battle, leader, defender);
    const bool hasWon = battle.HasWon;
    // The order of these three matters, as the fallen guards are asked for after the defenders
    // have been wounded. Guards count as killed for the attackers, but not among the troops that
    // the defender is told he lost.
    const int64_t lostByDefender = defenders.Wound(battle.Defenders, leader),
                  killed = lostByDefender + defenders.FallenGuards(),
                  lost = attackers.Wound(battle.Attackers, defender);
    // One for every ten killed, rounded down: 1,234 give 123. The leader gets all of it, the other
    // members none.
    battle.Glory = static_cast<int32_t>(killed / 10);
    leader.Give({{EnumRewardType::R_Glory, battle.Glory}});
    leader.PushPurse();
    // Equal shares, whatever each has sent, and rounded down: of 1,000 killed by three marches
    // each gets 333, and one is counted for nobody.
    const int64_t killedByEach = killed / std::ssize(team), lostByEach = lost / std::ssize(team);
    for (DevValue* march : team) {
        DevPlayer& attacker = LordOf(server, *march);
        attacker.Raise("troops.lost", {{"num", lostByEach}});
        AddToRecord(attacker, {{hasWon ? "battleWin" : "battleLose", 1},
                               {hasWon ? "attackWin" : "attackLose", 1},
                               {"armyKill", killedByEach}});
        RaiseAfterBattle(battle, attacker, *march, hasWon, killedByEach, defender);
    }
    defender.Raise("troops.lost", {{"num", lostByDefender}});
    // The defender's record takes all that the attackers lost, undivided, even if helpers fought
    // beside him.
    AddToRecord(defender, {{hasWon ? "battleLose" : "battleWin", 1}, {"armyKill", lost}});
    if (!hasWon) AddToRecord(defender, {{"defenseWin", 1}});
    // Seen from the other side: victory is turned round, the attackers' losses are his kills, and
    // the leader is named as the enemy.
    RaiseAfterBattle(battle, defender, *team[0], !hasWon, lost, leader);
    NoteInBulletin(leader, *team[0], hasWon, defender, lost);
    return battle;
}

}  // namespace

// For fights without loot or captives, where the report can go out at once. AttackCity calls Fight
// itself, since it has to add both before telling.
bool FightAndTell(const Team& team, DevPlayer& defender, const Side& defenders) {
    const DevReports::Battle battle = Fight(team, defender, defenders);
    DevReports::Tell(battle);
    return battle.HasWon;
}

// A team can hold marches of several lords, so the lord is looked up anew for each march.
void AllTurnBack(DevServer& server, const Team& team, const char* push, const DevValue& details) {
    for (DevValue* march : team) TurnBack(LordOf(server, *march), *march, push, details);
}

void FindNothing(DevServer& server, const Team& team) {
    // "target" is what the leader's march remembers of its goal, "tile" what is there now. Both
    // are copies.
    const DevValue target = (*team[0])["kept"]["target"],
                   tile = DevWorld(LordOf(server, *team[0])).TileAt((*team[0])["dp"].Long());
    // Gone means that another kind of tile is there, or one whose health is used up. A tile
    // without "mchp" is judged by its kind alone. If it isn't gone, the lords still get their
    // stamina back, but no report of a lost target.
    const bool isGone = tile["t"] != target["t"] || (tile.Has("mchp") && tile["mchp"].Long() < 1);
    for (DevValue* march : team) {
        DevPlayer& lord = LordOf(server, *march);
        if (isGone) DevReports::TellLostTarget(lord, *march, target);
        GiveBackStamina(lord, *march);
        lord.Push("push.space.fight.fail", {{"point_id", (*march)["dp"]}});
    }
    AllTurnBack(server, team, failPush);
}

// ---- cities ----

void LogLoss(DevPlayer& loser, const DevValue& march, DevPlayer& winner, EnumAllianceEvent event,
             const std::vector<DevValue>& lossParams) {
    // The parameters are told apart by their position: the loser's id and name, then what the
    // caller adds, then x, y, and the winner's alliance and name. With one added parameter, x
    // stands at index 3.
    const RapidVector2Int place = DevWorld::PlaceOf(march["dp"].Long());
    std::vector<DevValue> params{loser.GameUid, loser["user"]["name"]};
    params.insert(params.end(), lossParams.begin(), lossParams.end());
    params.insert(params.end(), {place.x, place.y, winner["user"]["abbr"], winner["user"]["name"]});
    DevAlliances::Log(loser, event, params);
}

namespace {

// The winner may take one of the loser's heroes, whom the reports name: of an attacker one who has marched.
void TellAndCapture(DevReports::Battle& battle, DevPlayer& attacker, DevPlayer& defender, DevValue& marching) {
    DevPlayer &winner = battle.HasWon ? attacker : defender, &loser = battle.HasWon ? defender : attacker;
    // A captive is chosen before the reports go out, because they name him. Null means that the
    // attacker won, so that the choice isn't bound to heroes on a march.
    if (IsInEarnest(attacker, defender))
        battle.Captive = DevHeroes::ChooseCaptive(winner, loser, battle.HasWon ? nullptr : &marching);
    const auto mails = DevReports::Tell(battle);
    if (battle.Captive.IsNone()) return;
    // Only possible after Tell, since Capture needs the mail that the loser has got.
    DevHeroes::Capture(winner, loser, battle.Captive, mails.at(&loser));
    // A captured attacker is taken off the march's own list, so that he doesn't come home with it.
    if (!battle.HasWon) marching.RemoveItem(battle.Captive);
}

}  // namespace

void AttackCity(DevPlayer& lord, const Team& team, DevPlayer& defender) {
    // Asked on arrival, as a shield or an alliance may have come about while the team was on its
    // way. It then turns back without a fight.
    if (HasShield(defender) || AreAllies(lord, defender)) return AllTurnBack(lord.Server, team, failPush);
    Side defenders(lord.Server, HelpersIn(lord, (*team[0])["dp"].Long()));
    defenders.AddThoseAtHome(defender);
    DevReports::Battle battle = Fight(team, defender, defenders);
    if (battle.HasWon) {
        battle.Loot = Plunder(team, defender);
        LogLoss(defender, *team[0], lord, EnumAllianceEvent::Plunder);
        // Every lord who has a march in the winning team is passed to the defender's prison, not
        // only the leader.
        for (const DevValue* march : team) DevHeroes::FreePrisoners(defender, &LordOf(lord.Server, *march));
    }
    // Only the leader's list of heroes is handed over, so the other members risk none. This has to
    // come before the team turns back, while the list can still lose a captive.
    TellAndCapture(battle, lord, defender, (*team[0])["hero"]);
    AllTurnBack(lord.Server, team, battle.HasWon ? winPush : failPush, {{"fight", 1}});
    // An attacked neighbour strikes back.
    if (!lord.IsNeighbour() && defender.IsNeighbour())
        defender.Later(20, "march.attack", {{"point", lord["world"]["point"]}});
}

// ---- monsters ----

namespace {

// Each level takes a third more experience than the one before.
void GainExperience(DevPlayer& lord, int64_t experience) {
    constexpr int32_t highestLevel = 60;
    lord.Give({{EnumRewardType::R_EXP, experience}});
    DevValue& user = lord["user"];
    // One gain can bring several levels. With 250 experience and 90 needed, 160 remain and 120 are
    // needed; then 40 remain and 160 are needed. At the highest level the experience just goes on
    // adding up.
    while (user["level"].Int() < highestLevel && user["exp"].Long() >= user["maxExp"].Long()) {
        // The old requirement is taken off before the next line raises it.
        user["exp"] -= user["maxExp"].Int();
        user["maxExp"] += user["maxExp"].Int() / 3;
        user["level"] += 1;
    }
    // Without "level_item" the client takes what the level brings from its table.
    lord.Push("push.user.update", user.Only({"level", "exp", "maxExp"}).With(lord["lord"].Only({"talent_res"})));
}

// The report credits the goods.
DevValue GiveDrops(DevPlayer& lord, const DevValue& monster, DevRewards goods) {
    const DevValue& detail = monster["detail"];  // the Christmas boss's drops are in "csw"
    int64_t experience = 0;
    // `goods` comes in with what events give, and the monster's own drops join it. Experience is
    // listed among the drops like an item, but is added up apart, since it goes through
    // GainExperience.
    for (const MonsterDrop& drop : MonsterDrop::Parse(detail[detail.Has("csw") ? "csw" : "rewardInfo"].Text())) {
        if (drop.ItemId == MonsterDrop::Experience)
            experience += drop.Count;
        else
            goods.push_back(DevReward::Goods(drop.ItemId, drop.Count));
    }
    if (experience > 0) GainExperience(lord, experience);
    return {{"goods", lord.Give(goods)}, {"exp", static_cast<int32_t>(experience)}};
}

// Bosses are too much for anybody: each blow against one counts as a win.
bool IsBeaten(const DevValue& monster, const DevValue& result) {
    // `result` holds the health after the blow, `monster` says what kind it was.
    const EnumTileType type{monster["t"].Int()};
    return result["mchp"].Long() == 0 || (type != EnumTileType::FieldMonster && type != EnumTileType::LargeMonster);
}

// `hit` is what the whole team has done, `share` his part of it.
DevValue RewardHunter(DevPlayer& lord, const DevValue& monster, int64_t hit, int64_t share) {
    // `monster` is still as it was before the blow, so the hit is compared with the health it had
    // then.
    const bool isDefeated = hit >= monster["mchp"].Long();
    if (isDefeated) lord.Raise("deed", {{"kind", "monster"}, {"count", 1}});
    // The record only rises. It also sets what he may attack next: March refuses giants more than
    // one level above it.
    if (const int32_t level = DevMarches::GiantLevelOf(monster); level > lord["lord"]["pveLargeLevel"].Int())
        lord["lord"]["pveLargeLevel"] = level;
    // Debris goes by his own share of the damage, and is given for a boss that still stands. The
    // drops of the hunting event need a real defeat.
    DevRewards ofEvents = DevWorldBoss::DebrisOf(lord, monster, share);
    if (isDefeated) Append(ofEvents, DevMonsterHunt::DropsOf(lord, 1));
    return GiveDrops(lord, monster, ofEvents);
}

// If the monster isn't beaten, the report goes out with empty drops and no killed troops are
// counted. Otherwise damage is turned into kills: a share of 10,000 counts as 500.
void EndHunt(DevPlayer& hunter, const DevValue& march, const DevValue& monster, int64_t hit, int64_t share,
             bool isBeaten) {
    constexpr int32_t healthOfARecruit = 20;
    const DevValue drops = isBeaten ? RewardHunter(hunter, monster, hit, share) : DevValue();
    if (isBeaten) hunter.Raise("troops.killed", {{"num", share / healthOfARecruit}});
    DevReports::TellHunt(hunter, march, monster, hit, drops);
}

// Returns "mchp" and "pointInfo".
DevValue LowerHealth(DevPlayer& lord, DevValue monster, int64_t hit) {
    // `monster` is a copy, so the caller keeps the health from before the blow, which RewardHunter
    // needs.
    DevWorld world(lord);
    const int64_t point = monster["i"].Long();
    // Never below zero: a hit of 500 on a health of 300 takes 300.
    monster["mchp"] -= std::min(hit, monster["mchp"].Long());
    DevValue result = monster.Only({"mchp"});
    if (result["mchp"].Long() > 0) {
        world.Put(monster, false);
    } else {
        // Removed first, so that "pointInfo" shows what is at the point afterwards.
        world.Remove(point, /*push=*/false);
        result["pointInfo"] = DevWorld::AsSent(world.TileAt(point)).ToJson();
    }
    return result;
}

}  // namespace

void Hunt(DevPlayer& lord, const Team& team, const DevValue& monster) {
    // Capped at the health that is left, so that reports and shares don't count more damage than
    // was done.
    const int64_t hit = std::min(DevTeams::DamageFrom(Side(lord.Server, team).Attack()), monster["mchp"].Long());
    const DevValue result = LowerHealth(lord, monster, hit).With({{"fight", 1}});
    const bool isBeaten = IsBeaten(monster, result);
    for (DevValue* march : team) {
        DevPlayer& hunter = LordOf(lord.Server, *march);
        EndHunt(hunter, *march, monster, hit, hit / std::ssize(team), isBeaten);
        hunter.Raise("monster.hit", {{"t", monster["t"]}, {"damage", hit / std::ssize(team)}});
        RaiseFought(hunter, *march, isBeaten);
        // Must come after EndHunt, which may raise "pveLargeLevel": the client is sent the value
        // from after the hunt.
        TurnBack(hunter, *march, isBeaten ? winPush : failPush,
                 result.With(hunter["lord"].Only({"pveLargeLevel"}))
                     .With({{"curMonTimes", hunter["monster_box_info"]["curt"]}}));
    }
}

void HuntAllianceBoss(DevPlayer& lord, const Team& team, const DevValue& part) {
    if (part["mchp"].Long() < 1) return FindNothing(lord.Server, team);  // another march was faster
    const int64_t hit = DevTeams::DamageFrom(Side(lord.Server, team).Attack());
    const DevValue result = DevTerritory::StrikeBoss(lord, part, hit).With({{"fight", 1}});
    // The report shows this and not the hit: if the health goes from 50 to 49, it says 1, however
    // strong the team was.
    const int64_t healthLost = part["mchp"].Long() - result["chp"].Long();  // some lose only one for each blow
    // Depends on the boss alone, so each member gets the same, whatever his troops did.
    const DevRewards rewards = DevTerritory::RewardsOfABlow(part["t1"].Int());
    for (const DevValue* march : team) {
        DevPlayer& member = LordOf(lord.Server, *march);
        DevReports::TellHunt(member, *march, part, healthLost, {{"goods", member.Give(rewards)}, {"exp", 0}});
    }
    // Raised once for a blow, and for this lord alone, not for each member.
    lord.Raise("deed", {{"kind", "allianceBoss"}, {"count", 1}});
    AllTurnBack(lord.Server, team, winPush, result);
}

}  // namespace Fights

// Takes a percentage of the troops that were sent, without a battle: 5 percent of 1,000 are 50.
// There is no enemy, so the lord himself stands where Fight names the opponent.
void DevMarches::Wound(DevPlayer& lord, DevValue& march, int32_t percent) {
    Fights::Side side(lord.Server, {&march});
    DevReports::Army army = side.ToArmy(lord);
    for (DevReports::Fighter& troops : army.Troops) troops.Hurt = troops.Sent * percent / 100;
    side.Wound(army, lord);
}

// Zero for everything that isn't a giant, and for the goblin, so that neither March's limit nor a
// hunter's record is touched by them.
int32_t DevMarches::GiantLevelOf(const DevValue& tile) {
    const auto row = Largemoster_MapmailConfig::GetDataById(tile["t1"].Int());
    return row && row->Monster != "christmas_goblin" ? row->Level : 0;
}

// A blow without a march, hence the empty one. The lord has no team to share with, so the whole
// hit is also his share.
DevValue DevMarches::Strike(DevPlayer& lord, const DevValue& monster, int64_t hit) {
    const DevValue result = Fights::LowerHealth(lord, monster, hit);
    Fights::EndHunt(lord, {}, monster, hit, hit, Fights::IsBeaten(monster, result));
    return result;
}
