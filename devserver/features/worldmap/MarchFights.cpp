// What marches do at their targets. Monsters don't hit back, and lose a fifth of the attack that comes against them.

#include <cmath>
#include <set>

#include "airforce/core/AirforceTypes.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "city/troops/TroopClass.h"
#include "config/combat/MonsterTables.h"
#include "config/general/KingdomTables.h"
#include "config/types/BuildingType.h"
#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/activities/battles/NationalWarHandlers.h"
#include "devserver/features/activities/battles/SinglePVPHandlers.h"
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"
#include "devserver/features/activities/hunts/WorldBossHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "engine/text/Parse.h"
#include "worldmap/popups/MonsterTileView.h"

namespace {
namespace Fights {

using namespace DevMarches;
using Team = std::vector<DevValue*>;

constexpr const char *winPush = "push.world.march.win", *failPush = "push.world.march.fail";
constexpr int32_t healthOfARecruit = 20;
constexpr int32_t gatheredPerLevel = 20;  // in a second, by weight
struct Good {
    EnumWorldResourceType type;
    const char *key, *weightKey;     // in the lord's resources, and in "resources_weight"
    const char* warehousePara = "";  // how much of it the warehouse protects
    GameEffect speedOfGathering = GameEffect::None_Effect;
};
constexpr Good goods[] = {{EnumWorldResourceType::Wood, "wood", "k1", "para1", GameEffect::WOOD_COLLECT_SPEED},
                          {EnumWorldResourceType::Stone, "stone", "k2", "para2", GameEffect::STONE_COLLECT_SPEED},
                          {EnumWorldResourceType::Iron, "iron", "k3", "para3", GameEffect::IRON_COLLECT_SPEED},
                          {EnumWorldResourceType::Food, "food", "k4", "para4", GameEffect::FOOD_COLLECT_SPEED},
                          {EnumWorldResourceType::Silver, "", "k5"},
                          {EnumWorldResourceType::Gold, "", "k6"}};
constexpr int64_t plunderedGoods = 4;  // the first ones of them

const Good* GoodOf(EnumWorldResourceType type) {
    const auto good = std::ranges::find(goods, type, &Good::type);
    return good == std::end(goods) ? nullptr : good;
}

// ---- troops against troops ----

int64_t FreeBeds(DevPlayer& lord) {
    int64_t beds = 0, wounded = 0;
    for (const DevValue& building : lord["building"])
        if (building["itemId"] == EnumBuildingType::HOSPITAL && !IsStored(building)) beds += building["para1"].Long();
    for (const DevValue& kind : lord["hospital"]) wounded += kind["dead"].Long();  // as his page counts
    const double bonus = EffectOn(lord, GameEffect::TREAT_NUM_MAX_EFFECT) / 100;
    const auto totalBeds = static_cast<int64_t>(static_cast<double>(beds) * (1 + bonus) +
                                                EffectOn(lord, GameEffect::TREAT_NUM_MAX_EFFECT_ADD));
    return std::max<int64_t>(totalBeds - wounded, 0);
}

// Nobody dies or is captured in the war of the camps, nor on an event's battlefield, which has a "status".
bool IsInEarnest(DevPlayer& lord, DevPlayer& enemy) {
    return !DevFourKings::AreEnemies(lord, enemy) && !std::as_const(GroundOf(lord)).Has("status");
}

class Side {
public:
    Side(DevServer& server, const Team& marches) {
        for (DevValue* march : marches) AddMarch(LordOf(server, *march), *march);
    }
    void AddThoseAtHome(DevPlayer& lord) {
        Escort(lord, lord["airPlanes"].Find("s", EnumAirplaneState::enGuardBattleZone));
        mSupport = DevTerritory::EffectOfWeapons(lord, PointOfCity(lord), GameEffect::SUPER_WEAPON_ATK_BUFF);
        for (const DevValue& soldiers : lord["army"]) AddAtHome(lord, soldiers["id"].Int(), /*isTrap=*/false);
        for (const DevValue& traps : lord["fort"]) AddAtHome(lord, traps["id"].Int(), /*isTrap=*/true);
    }

    // A fortress has guards of its own, who fight for a lord, but aren't his.
    void AddGuards(DevPlayer& lord, DevValue& count) {
        constexpr int32_t tanks = 107000;
        if (!mPlanes.contains(&lord)) Escort(lord, nullptr);  // PercentOf expects an entry for each lord
        mUnits.push_back(
            {&lord, &TroopRecord(lord, tanks), &count, /*isOut=*/true, /*isTrap=*/false, /*isGuard=*/true});
    }

    int64_t Attack() const {
        int64_t sum = 0;
        for (const Unit& unit : mUnits)
            sum += unit.count->Long() * (*unit.kind)["attack"].Long() + BonusOf(unit, /*onlyAttack=*/true);
        return sum;
    }
    // What soldiers on a march can carry, by weight, with the effects that the client's march page counts.
    int64_t Load() const {
        double sum = 0;
        for (const Unit& unit : mUnits) {
            const ArmyType type{ArmsConfig::GetDataById((*unit.kind)["id"].Int())->Arm};
            const double percent = 100 + PercentOf(*unit.lord, TroopClass::Of(type)->Load);
            sum += unit.count->Double() * (*unit.kind)["load"].Double() * percent / 100;
        }
        return std::llround(sum);
    }

    // The army in the form for reports.
    DevReports::Army ToArmy(DevPlayer& leader) const {
        DevReports::Army army{&leader, {}, mHeroes, mPlanes};
        for (const Unit& unit : mUnits) {
            DevReports::Fighter troops = DevTeams::FighterOf(*unit.lord, (*unit.kind)["id"].Int(), unit.count->Long());
            troops.Strength += troops.Strength * DevNationalWar::BonusOf(*unit.lord) / 100;
            troops.Strength += BonusOf(unit);
            if (!unit.isOut) troops.Strength += troops.Strength * mSupport / 100;
            troops.IsTrap = unit.isTrap;
            troops.IsAtHome = !unit.isOut && !unit.isTrap;
            troops.IsInRally = unit.isInRally;
            army.Troops.push_back(troops);
        }
        return army;
    }

    // Sends what the army has lost to the hospitals; returns how many these are. Those who find no bed are dead.
    int64_t Wound(DevReports::Army& army, DevPlayer& enemy) {
        struct Losses {
            int32_t dead = 0, inBeds = 0;
        };
        std::map<DevPlayer*, Losses> lossesOfLords;
        int64_t totalWounded = 0;
        for (size_t i = 0; i < mUnits.size(); ++i) {
            const Unit& unit = mUnits[i];
            DevReports::Fighter& troops = army.Troops[i];
            const auto hurt = static_cast<int32_t>(troops.Hurt);
            if (hurt == 0) continue;
            if (unit.isGuard || unit.isTrap) {
                troops.Dead = hurt;
                if (unit.isGuard)
                    mFallenGuards += hurt;
                else
                    LoseTraps(unit, hurt);
                continue;
            }
            const int32_t dead = LoseSoldiers(unit, hurt, enemy);
            troops.Dead = dead;
            totalWounded += hurt;
            lossesOfLords[unit.lord].dead += dead;
            lossesOfLords[unit.lord].inBeds += hurt - dead;
        }
        for (const auto& [lord, losses] : lossesOfLords)
            if (losses.dead > 0)
                DevMails::Deliver(*lord, Mail::EnumMailType::MAIL_WOUNDED,
                                  {{"contents", Format("{0},{1}", losses.dead, losses.inBeds)}});
        return totalWounded;
    }
    int64_t FallenGuards() const { return mFallenGuards; }  // whom no lord has lost

private:
    struct Unit {
        DevPlayer* lord;
        DevValue* kind;   // his record of these troops
        DevValue* count;  // how many are here; a defeat lowers it
        bool isOut, isTrap = false, isGuard = false, isInRally = false;
    };
    // A fort may hold several marches of one lord. Of their planes the last one counts.
    void AddMarch(DevPlayer& lord, DevValue& march) {
        DevValue& heroes = mHeroes.try_emplace(&lord, DevValue::List()).first->second;
        for (const DevValue& uuid : march["hero"]) heroes.Add(uuid);
        if (march.Has("plane_id"))
            Escort(lord, PlaneOnMarch(lord, march["plane_id"]));
        else if (!mPlanes.contains(&lord))
            Escort(lord, nullptr);
        const bool isInRally = march.Has("team") && StateOf(march) == EnumMarchState::StateMarch;
        if (isInRally && march["kept"]["bonuses"].IsObject()) mStrongLeader = &lord;
        for (DevValue& kind : march["kept"]["soldiers"])
            mUnits.push_back({.lord = &lord,
                              .kind = &TroopRecord(lord, kind["armyId"].Int()),
                              .count = &kind["count"],
                              .isOut = true,
                              .isInRally = isInRally});
    }
    void AddAtHome(DevPlayer& lord, int32_t armyId, bool isTrap) {
        DevValue& record = TroopRecord(lord, armyId);
        mUnits.push_back({&lord, &record, &record["free"], /*isOut=*/false, isTrap});
    }
    static void LoseTraps(const Unit& unit, int32_t lost) {
        *unit.count -= lost;
        AddTroopPower(*unit.lord, (*unit.kind)["id"].Int(), -lost);
        unit.lord->Push("army.info", {{"fort", DevValue::List({unit.kind->Only({"id", "free"})})}});
    }
    // Returns how many of the hurt soldiers find no bed, and die.
    static int32_t LoseSoldiers(const Unit& unit, int32_t hurt, DevPlayer& enemy) {
        DevPlayer& lord = *unit.lord;
        DevValue& kind = *unit.kind;
        *unit.count -= hurt;
        if (unit.isOut) kind["march"] -= hurt;
        AddTroopPower(lord, kind["id"].Int(), -hurt);
        const int64_t withoutBed = std::max<int64_t>(hurt - FreeBeds(lord), 0);
        const int32_t dead = IsInEarnest(lord, enemy) ? static_cast<int32_t>(withoutBed) : 0;
        if (dead > 0) AddToRecord(lord, {{"armyDead", dead}});
        const bool isVirtual =
            DevFourKings::AreEnemies(lord, enemy) || DevCrossings::HasFieldHospital(lord.Server, lord.KingdomId());
        DevValue& beds = lord[isVirtual ? "hospital_virtual" : "hospital"].Ensure("id", kind["id"]);
        beds["dead"] = beds["dead"].Int() + hurt - dead;  // that key holds the wounded
        lord.Push("army.info", {{"soldiers", DevValue::List({kind.Only({"id", "free", "march"})})}});
        lord.Push("hospital.receive", {{"hospital", DevValue::List({beds})}, {"virtual", isVirtual}});
        return dead;
    }
    void Escort(DevPlayer& lord, const DevValue* plane) { mPlanes[&lord] = plane ? *plane : DevValue(); }
    // The sum is asked for once for each value of a class, not for each kind of soldiers: it has many sources.
    double PercentOf(DevPlayer& lord, AttributeType bonuses) const {
        const auto [cached, isNew] = mPercents.try_emplace({&lord, bonuses});
        if (isNew) cached->second = PercentOn(lord, bonuses, mPlanes.at(&lord));
        return cached->second;
    }
    int64_t BonusOf(const Unit& unit, bool onlyAttack = false) const {
        if (unit.count->Long() == 0) return 0;
        double hundredths = OrdinaryBonus(unit, *unit.lord, onlyAttack);
        // In a strong rally all troops fight with their leader's bonuses, unless their own are better. They are counted
        // here: what his client has sent is only shown.
        if (unit.isInRally && mStrongLeader)
            hundredths = std::max(hundredths, OrdinaryBonus(unit, *mStrongLeader, onlyAttack));
        if (!unit.isTrap) hundredths += Bonus(unit, *unit.lord, DevTeams::StrengthsInAlliance, onlyAttack);
        if (!unit.isOut && !unit.isTrap) hundredths += Bonus(unit, *unit.lord, DevTeams::StrengthsAtHome, onlyAttack);
        return static_cast<int64_t>(hundredths * unit.count->Double() / 100);
    }
    // What a lord's bonuses would add to one of these troops, in hundredths.
    double OrdinaryBonus(const Unit& unit, DevPlayer& lord, bool onlyAttack) const {
        const int32_t id = (*unit.kind)["id"].Int();
        const double bonus = Bonus(unit, lord, DevTeams::StrengthsOf(id), onlyAttack);
        return unit.isInRally ? bonus + Bonus(unit, lord, DevTeams::StrengthsInRally(id), onlyAttack) : bonus;
    }
    double Bonus(const Unit& unit, DevPlayer& lord, std::span<const DevTeams::Strength> strengths,
                 bool onlyAttack) const {
        double sum = 0;
        for (const auto& [value, bonuses] : strengths) {
            sum += (*unit.kind)[value].Double() * PercentOf(lord, bonuses);
            if (onlyAttack) break;  // the attack comes first
        }
        return sum;
    }

    std::vector<Unit> mUnits;
    std::map<DevPlayer*, DevValue> mHeroes;
    std::map<DevPlayer*, DevValue> mPlanes;  // as in DevReports::Army
    int32_t mSupport = 0;                    // of his alliance's weapons for those at home, in percent
    DevPlayer* mStrongLeader = nullptr;      // of a strong rally
    int64_t mFallenGuards = 0;
    mutable std::map<std::pair<DevPlayer*, AttributeType>, double> mPercents;
};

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
    const int64_t before = lord.Count(EnumRewardType::R_SandCoin);
    lord.Raise("troops.killed", {{"num", killed}, {"enemy", enemy.GameUid}});
    RaiseFought(lord, march, hasWon, enemy.GameUid);
    battle.ArenaCoins[&lord] = lord.Count(EnumRewardType::R_SandCoin) - before;
}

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
    const DevValue fight{
        {"time", attacker.Now()},
        {"uuid", march["uuid"]},
        {"win", hasWon ? 0 : 1},  // 0: yes
        {"type", KindInBulletin(march)},
        {"att", {{"name", att["name"]}, {"asn", att["abbr"]}, {"aid", att["allianceId"]}}},
        {"def", {{"name", def["name"]}, {"asn", def["abbr"]}, {"defAID", def["allianceId"]}, {"kill", attackersLost}}}};
    for (DevValue* kingdom : std::set{&attacker.Kingdom(), &defender.Kingdom()}) {
        DevValue& bulletin = (*kingdom)["bulletin"];
        bulletin.Add(fight);
        if (bulletin.Size() > maxKept) bulletin.RemoveWhere("uuid", DevValue(bulletin.At(0)["uuid"]));
    }
}

// A city that is levels behind the attacker's is spared a part of its losses. The warriors' event tells him so
// beforehand. As there, of levels beyond 30 only the defender's count.
void SpareTheWeak(DevReports::Battle& battle, DevPlayer& attacker, DevPlayer& defender) {
    const int32_t ahead = WorldMapSpec::GetExpandBuildingLv(attacker.MainLevel()) - defender.MainLevel();
    for (const DevValue& range : std::as_const(attacker.Data)["pvp_protect_ratio"]) {
        if (ahead < range["min"].Int() || ahead > range["max"].Int()) continue;
        for (DevReports::Fighter& troops : battle.Defenders.Troops) troops.Hurt -= troops.Hurt * range["r"].Int() / 100;
        return;
    }
}

// The flag that a lord has raised weakens his enemies. One works in each fight, the others only when he attacks or only
// when he is attacked.
void WeakenByFlag(DevReports::Army& enemies, DevPlayer& lord, bool isAttacker) {
    enum Flag { ForAllFights, ForAttacks, ForDefence };
    const DevValue& raised = std::as_const(lord.Kept)["flag"];
    const DevValue* pole = lord["building"].Find("itemId", EnumBuildingType::BATTLE_FLAG);
    if (!pole || raised["et"].Long() <= lord.Now()) return;
    const auto flag = static_cast<size_t>(raised["cur_flag"].Int());
    if (flag == (isAttacker ? ForDefence : ForAttacks)) return;
    const std::vector<int32_t> percents = ParseNumbers((*pole)["para2"].Text(), ';');
    if (flag >= percents.size()) return;
    for (DevReports::Fighter& troops : enemies.Troops) troops.Strength -= troops.Strength * percents[flag] / 100;
}

// A lord's reformed barracks weaken his enemies. A reform lowers the attack, defence and health of one class alike.
void WeakenByReforms(DevReports::Army& enemies, DevPlayer& lord) {
    using enum GameEffect;
    constexpr GameEffect reforms[] = {ENEMY_FOOT_ATK_REDUCE, ENEMY_RIDE_ATK_REDUCE, ENEMY_BOW_ATK_REDUCE,
                                      ENEMY_CAR_ATK_REDUCE};  // by class
    double percents[std::size(reforms)];
    std::ranges::transform(reforms, percents, [&](GameEffect reform) { return EffectOn(lord, reform); });
    for (DevReports::Fighter& troops : enemies.Troops)
        if (const TroopClass* kind = TroopClass::Of(ArmyType{ArmsConfig::GetDataById(troops.ArmyId)->Arm}))
            troops.Strength -= std::llround(static_cast<double>(troops.Strength) * percents[kind->Index()] / 100);
}

// The caller sends the report, once the loot is known.
DevReports::Battle Fight(const Team& team, DevPlayer& defender, Side defenders) {
    DevServer& server = defender.Server;
    Side attackers(server, team);
    DevPlayer& leader = LordOf(server, *team[0]);
    DevReports::Battle battle{*team[0], attackers.ToArmy(leader), defenders.ToArmy(defender)};
    WeakenByFlag(battle.Defenders, leader, /*isAttacker=*/true);
    WeakenByFlag(battle.Attackers, defender, /*isAttacker=*/false);
    WeakenByReforms(battle.Defenders, leader);
    WeakenByReforms(battle.Attackers, defender);
    DevTeams::Decide(battle);
    if (EnumTileType{(*team[0])["tType"].Int()} == EnumTileType::City) SpareTheWeak(battle, leader, defender);
    const bool hasWon = battle.HasWon;
    const int64_t lostByDefender = defenders.Wound(battle.Defenders, leader),
                  killed = lostByDefender + defenders.FallenGuards(),
                  lost = attackers.Wound(battle.Attackers, defender);
    battle.Glory = static_cast<int32_t>(killed / 10);
    leader.Give({{EnumRewardType::R_Glory, battle.Glory}});
    leader.PushPurse();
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
    AddToRecord(defender, {{hasWon ? "battleLose" : "battleWin", 1}, {"armyKill", lost}});
    if (!hasWon) AddToRecord(defender, {{"defenseWin", 1}});
    RaiseAfterBattle(battle, defender, *team[0], !hasWon, lost, leader);
    NoteInBulletin(leader, *team[0], hasWon, defender, lost);
    return battle;
}

bool FightAndTell(const Team& team, DevPlayer& defender, const Side& defenders) {
    const DevReports::Battle battle = Fight(team, defender, defenders);
    DevReports::Tell(battle);
    return battle.HasWon;
}

void AllTurnBack(DevServer& server, const Team& team, const char* push, const DevValue& details = {}) {
    for (DevValue* march : team) TurnBack(LordOf(server, *march), *march, push, details);
}

// A rally's leader takes the others with him.
void RecallGarrison(DevServer& server, const Team& garrison) {
    for (DevValue* march : garrison)
        if (StateOf(*march) == EnumMarchState::StateOccupy) Recall(LordOf(server, *march), *march);
}

// Who defends a place with these troops. Null: nobody is there.
DevPlayer* LeaderOf(DevServer& server, const Team& garrison) {
    return garrison.empty() ? nullptr : &LordOf(server, *garrison[0]);
}

// The target has disappeared while the marches were on their way.
void FindNothing(DevServer& server, const Team& team) {
    const DevValue target = (*team[0])["kept"]["target"],
                   tile = DevWorld(LordOf(server, *team[0])).TileAt((*team[0])["dp"].Long());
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

// Each march takes as much as it can carry.
std::map<DevPlayer*, DevRewards> Plunder(const Team& team, DevPlayer& defender) {
    std::map<DevPlayer*, DevRewards> lootOfLords;
    for (DevValue* march : team) {
        const int64_t room = Side(defender.Server, {march}).Load() / plunderedGoods;  // for each of them
        DevRewards loot;
        for (const auto& good : std::span(goods, plunderedGoods))
            loot.emplace_back(good.type, std::min(LootIn(defender, good.type), room / WeightOf(defender, good.type)));
        defender.Take(loot);
        (*march)["kept"]["load"] = AsRecords(loot);
        lootOfLords[&LordOf(defender.Server, *march)] = loot;
    }
    defender.PushPurse();
    return lootOfLords;
}

// Notes in the log of the loser's alliance what he has lost, and to whom.
void LogLoss(DevPlayer& loser, const DevValue& march, DevPlayer& winner, EnumAllianceEvent event,
             const std::vector<DevValue>& lossParams = {}) {
    const RapidVector2Int place = DevWorld::PlaceOf(march["dp"].Long());
    std::vector<DevValue> params{loser.GameUid, loser["user"]["name"]};
    params.insert(params.end(), lossParams.begin(), lossParams.end());
    params.insert(params.end(), {place.x, place.y, winner["user"]["abbr"], winner["user"]["name"]});
    DevAlliances::Log(loser, event, params);
}

// The winner may take one of the loser's heroes, whom the reports name: of an attacker one who has marched.
void TellAndCapture(DevReports::Battle& battle, DevPlayer& attacker, DevPlayer& defender, DevValue& marching) {
    DevPlayer &winner = battle.HasWon ? attacker : defender, &loser = battle.HasWon ? defender : attacker;
    if (IsInEarnest(attacker, defender))
        battle.Captive = DevHeroes::ChooseCaptive(winner, loser, battle.HasWon ? nullptr : &marching);
    const auto mails = DevReports::Tell(battle);
    if (battle.Captive.IsNone()) return;
    DevHeroes::Capture(winner, loser, battle.Captive, mails.at(&loser));
    if (!battle.HasWon) marching.RemoveItem(battle.Captive);
}

void AttackCity(DevPlayer& lord, const Team& team, DevPlayer& defender) {
    if (HasShield(defender) || AreAllies(lord, defender)) return AllTurnBack(lord.Server, team, failPush);
    Side defenders(lord.Server, HelpersIn(lord, (*team[0])["dp"].Long()));
    defenders.AddThoseAtHome(defender);
    DevReports::Battle battle = Fight(team, defender, defenders);
    if (battle.HasWon) {
        battle.Loot = Plunder(team, defender);
        LogLoss(defender, *team[0], lord, EnumAllianceEvent::Plunder);
        for (const DevValue* march : team) DevHeroes::FreePrisoners(defender, &LordOf(lord.Server, *march));
    }
    TellAndCapture(battle, lord, defender, (*team[0])["hero"]);
    AllTurnBack(lord.Server, team, battle.HasWon ? winPush : failPush, {{"fight", 1}});
    // An attacked neighbour strikes back.
    if (lord.GameUid == DevServer::OwnUid) defender.Later(20, "march.attack", {{"point", lord["world"]["point"]}});
}

// ---- monsters ----

// Each level takes a third more experience than the one before.
void GainExperience(DevPlayer& lord, int64_t experience) {
    constexpr int32_t highestLevel = 60;
    lord.Give({{EnumRewardType::R_EXP, experience}});
    DevValue& user = lord["user"];
    while (user["level"].Int() < highestLevel && user["exp"].Long() >= user["maxExp"].Long()) {
        user["exp"] -= user["maxExp"].Int();
        user["maxExp"] += user["maxExp"].Int() / 3;
        user["level"] += 1;
    }
    // With an empty "level_item" the client takes what the level brings from its table, but only if there is a "power".
    lord.Push("push.user.update", user.Only({"level", "exp", "maxExp"})
                                      .With(lord["lord"].Only({"talent_res"}))
                                      .With({{"level_item", ""}, {"power", "0"}}));
}

// The report credits the goods.
DevValue GiveDrops(DevPlayer& lord, const DevValue& monster, DevRewards goods) {
    const DevValue& detail = monster["detail"];  // the Christmas boss's drops are in "csw"
    int64_t experience = 0;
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
    const EnumTileType type{monster["t"].Int()};
    return result["mchp"].Long() == 0 || (type != EnumTileType::FieldMonster && type != EnumTileType::LargeMonster);
}

// `hit` is what the whole team has done, `share` his part of it.
DevValue RewardHunter(DevPlayer& lord, const DevValue& monster, int64_t hit, int64_t share) {
    const bool isDefeated = hit >= monster["mchp"].Long();
    if (isDefeated) lord.Raise("deed", {{"kind", "monster"}, {"count", 1}});
    if (const int32_t level = DevMarches::GiantLevelOf(monster); level > lord["lord"]["pveLargeLevel"].Int())
        lord["lord"]["pveLargeLevel"] = level;
    DevRewards ofEvents = DevWorldBoss::DebrisOf(lord, monster, share);
    if (isDefeated) Append(ofEvents, DevMonsterHunt::DropsOf(lord, 1));
    return GiveDrops(lord, monster, ofEvents);
}

void EndHunt(DevPlayer& hunter, const DevValue& march, const DevValue& monster, int64_t hit, int64_t share,
             bool isBeaten) {
    const DevValue drops = isBeaten ? RewardHunter(hunter, monster, hit, share) : DevValue();
    if (isBeaten) hunter.Raise("troops.killed", {{"num", share / healthOfARecruit}});
    DevReports::TellHunt(hunter, march, monster, hit, drops);
}

// Returns "mchp" and "pointInfo".
DevValue Hurt(DevPlayer& lord, DevValue monster, int64_t hit) {
    DevWorld world(lord);
    const int64_t point = monster["i"].Long();
    monster["mchp"] -= std::min(hit, monster["mchp"].Long());
    DevValue result = monster.Only({"mchp"});
    if (result["mchp"].Long() > 0) {
        world.Put(monster, false);
    } else {
        world.Remove(point, /*push=*/false);
        result["pointInfo"] = DevWorld::AsSent(world.TileAt(point)).ToJson();
    }
    return result;
}

void Hunt(DevPlayer& lord, const Team& team, const DevValue& monster) {
    const int64_t hit = std::min(DevTeams::DamageFrom(Side(lord.Server, team).Attack()), monster["mchp"].Long());
    const DevValue result = Hurt(lord, monster, hit).With({{"fight", 1}});
    const bool isBeaten = IsBeaten(monster, result);
    for (DevValue* march : team) {
        DevPlayer& hunter = LordOf(lord.Server, *march);
        EndHunt(hunter, *march, monster, hit, hit / std::ssize(team), isBeaten);
        hunter.Raise("monster.hit", {{"t", monster["t"]}, {"damage", hit / std::ssize(team)}});
        RaiseFought(hunter, *march, isBeaten);
        TurnBack(hunter, *march, isBeaten ? winPush : failPush,
                 result.With(hunter["lord"].Only({"pveLargeLevel"}))
                     .With({{"curMonTimes", hunter["monster_box_info"]["curt"]}}));
    }
}

// ---- fields and camps ----

bool IsGround(EnumTileType type) { return type == EnumTileType::Empty || type == EnumTileType::Camp; }
// "Also found here", as the pop-ups of some fields say.
DevRewards HiddenIn(const DevValue& field) {
    const auto row = New_ResourceConfig::GetConfigLineFast(field["l"].Int(), field["t1"].Int());
    return row && row->Reward != 0 ? DevRewards{DevReward::Goods(row->Reward, 1)} : DevRewards();
}

void Occupy(DevPlayer& lord, DevValue& march, DevValue tile) {
    DevWorld world(lord);
    const int64_t now = lord.Now();
    march.Merge({{"sType", EnumMarchState::StateOccupy}, {"st", now}, {"et", now}});
    DevValue detail = DevWorld::LordDetail(lord);
    if (EnumTileType{tile["t"].Int()} == EnumTileType::Resource) {
        const int64_t weight = WeightOf(lord, YieldOf(tile));
        const int64_t room = std::min(Side(lord.Server, {&march}).Load() / weight, tile["detail"]["tq"].Long());
        const double basic = tile["l"].Double() * gatheredPerLevel / static_cast<double>(weight),
                     speed = GatheringSpeed(lord, march, YieldOf(tile), basic);
        const DevValue work{{"sdt", now}, {"q", static_cast<int32_t>(room)}, {"spd", speed}, {"spdBasic", basic}};
        detail.Merge(work);
        march.Merge(work)["et"] = now + static_cast<int64_t>(static_cast<double>(room) / speed * 1000);
        DueAt(lord, march, march["et"].Long());
    } else {
        tile = {{"t", EnumTileType::Camp}, {"i", tile["i"]}, {"l", 1}};
        march["tType"] = EnumTileType::Camp;
    }
    world.Put(tile.Merge(DevWorld::OwnerKeys(lord)).Merge({{"detail", detail}}));
    world.PushMarch(winPush, march);
    TellOfWar(lord, march);
}

// The holder may have become an ally meanwhile. False: he keeps the place, and the team turns back.
bool DriveOut(DevPlayer& lord, const Team& team, DevValue& holder) {
    const DevWorld world(lord);
    const int64_t point = holder["dp"].Long();
    DevPlayer& enemy = LordOf(lord.Server, holder);
    if (AreOnOneSide(lord, enemy) || DevTerritory::IsUnderTreaty(enemy, world.TileAt(point))) {
        AllTurnBack(lord.Server, team, failPush);
        return false;
    }
    if (!FightAndTell(team, enemy, {lord.Server, {&holder}})) {
        AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
        return false;
    }
    Recall(enemy, holder);
    if (const DevValue tile = world.TileAt(point); EnumTileType{tile["t"].Int()} == EnumTileType::Resource)
        LogLoss(enemy, *team[0], lord, EnumAllianceEvent::Occupy, {YieldOf(tile)});
    return true;
}

void TakeTile(DevPlayer& lord, const Team& team) {
    DevWorld world(lord);
    const int64_t point = (*team[0])["dp"].Long();
    DevValue* holder = Holder(world, point);
    DevPlayer* former = holder ? &LordOf(lord.Server, *holder) : nullptr;
    if (holder && !DriveOut(lord, team, *holder)) return;
    const DevValue tile = world.TileAt(point);
    const bool wasField = EnumTileType{(*team[0])["tType"].Int()} == EnumTileType::Resource;
    if (MethodOf(*team[0]) != EnumMarchMethodType::MethodBattle || (wasField && tile["t"] != (*team[0])["tType"]))
        return AllTurnBack(lord.Server, team, failPush);
    if (former) DevReports::TellOccupation(lord, *team[0], former);
    Occupy(lord, *team[0], tile);
}

// A gatherer may find more there, beside what he gathers.
void GiveFinds(DevPlayer& lord, const DevValue& march, const DevValue& field, const DevReward& yield) {
    DevRewards finds = DevMonsterHunt::FindsIn(lord, field["i"].Long());
    Append(finds, HiddenIn(field));
    lord.Give(finds);
    for (const DevReward& each : finds) lord.PushItem(each.Id, /*flash=*/true);
    DevReports::TellGathering(lord, march, field, {yield}, finds);
}

// The march takes along what it has gathered, and leaves the rest to others.
void StopGathering(DevPlayer& lord, DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    DevValue field = world.TileAt(point);
    const bool isDone = lord.Now() >= march["et"].Long();
    const DevReward yield(YieldOf(field), isDone ? march["q"].Long() : Gathered(march, lord.Now()));
    const auto remaining = static_cast<int32_t>(field["detail"]["tq"].Long() - yield.Count);
    march["kept"]["load"] = AsRecords({yield});
    if (yield.Count > 0) {
        GiveFinds(lord, march, field, yield);
        field["t1"] = std::to_string(static_cast<int32_t>(YieldOf(field)));  // nothing is hidden there any more
    }
    lord.Raise("deed", {{"kind", "gathered"}, {"count", yield.Count}});
    lord.Raise("field.gathered", {{"point", point}, {"type", YieldOf(field)}, {"count", yield.Count}});
    if (isDone) DevTerritory::CountGathering(lord, point);
    for (const char* key : {"sdt", "q", "spd", "spdBasic"}) march.Remove(key);
    if (remaining > 0)
        world.Put(field.Only({"t", "i", "t1", "l", "v"}).With({{"detail", {{"tq", remaining}}}}));
    else
        world.Remove(point);
}

// ---- at an ally's ----

void KeepThere(DevPlayer& lord, DevValue& march, const DevValue& times) {
    march.Merge(times)["sType"] = EnumMarchState::StateOccupy;
    DevWorld(lord).PushMarch(winPush, march);
    TellOfWar(lord, march);
}

// In percent, by the level of his Embassy (the STABLE) and what lowers it. His page shows the same.
int64_t TradeTax(DevPlayer& lord) {
    constexpr int64_t withoutOne = 22;
    const DevValue* post = StandingBuilding(lord, EnumBuildingType::STABLE);
    const int64_t tax = post ? (*post)["para6"].Long() : 0;
    const auto lowered = static_cast<int64_t>(EffectOn(lord, GameEffect::ALLIANCE_TRADE_RATE_EFFECT));
    return tax > 0 ? std::max<int64_t>(tax - lowered, 0) : withoutOne;
}

void Deliver(DevPlayer& lord, DevValue& march, DevPlayer& ally) {
    DevRewards load = FromRecords(std::exchange(march["kept"]["load"], DevValue::List()));
    for (DevReward& part : load) part.Count = part.Count * (100 - TradeTax(lord)) / 100;
    ally.Give(load);
    ally.PushPurse();
    DevReports::TellHelp(lord, ally, load);
    TurnBack(lord, march, winPush);
}

// ---- alliances' buildings: members guard, build or gather; others tear them down once the guards are beaten ----

void WorkThere(DevPlayer& lord, DevValue& march, const DevValue& building) {
    const int64_t now = lord.Now();
    march.Merge({{"st", now}, {"et", now}});
    if (EnumTileType{building["type"].Int()} != EnumTileType::SuperMine || !building["built"].Bool()) return;
    const int64_t weight = WeightOf(lord, static_cast<EnumWorldResourceType>(building["resType"].Int()));
    march.Merge(DevTerritory::Gather(lord, march, Side(lord.Server, {&march}).Load() / weight));
    DueAt(lord, march, march["et"].Long());
}

bool BeatGuards(DevPlayer& lord, const Team& team, const Team& garrison, DevPlayer& enemy, DevValue& building) {
    Side defenders(lord.Server, garrison);
    DevValue guards = DevTerritory::Guards;
    // A fortress has guards of its own, who fight for nobody but those who have built it.
    const bool areGuarded =
        DevTerritory::LordOfGuards(lord.Server, building) && DevTerritory::IsHolder(enemy, building);
    if (areGuarded) defenders.AddGuards(enemy, guards);
    if (!FightAndTell(team, enemy, defenders)) return false;
    if (areGuarded) building["guardsBack"] = lord.Now() + DevTerritory::GuardsRestMs;
    RecallGarrison(lord.Server, garrison);
    return true;
}

void EnterBuilding(DevPlayer& lord, const Team& team, DevValue& building) {
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, building["point"].Long());
    DevPlayer* leader = LeaderOf(lord.Server, garrison);
    DevPlayer* holder = leader ? leader : DevTerritory::LordOfGuards(lord.Server, building);
    const bool isEnemys = holder && !AreOnOneSide(lord, *holder);
    if (isEnemys && !BeatGuards(lord, team, garrison, *holder, building))
        return AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
    for (DevValue* march : team) {
        DevPlayer& member = LordOf(lord.Server, *march);
        WorkThere(member, *march, building);
        KeepThere(member, *march, {});
    }
    DevTerritory::Refresh(lord, building);
}

// ---- forts ----

// Without a garrison there is no fight, and the team has won.
bool BeatGarrison(DevPlayer& lord, const Team& team, const Team& garrison, DevValue& fort) {
    DevPlayer* defender = LeaderOf(lord.Server, garrison);
    const bool hasWon = !defender || FightAndTell(team, *defender, {lord.Server, garrison});
    DevForts::TellOfFight(lord, defender, fort, hasWon, /*isRally=*/team.size() > 1);
    if (hasWon) RecallGarrison(lord.Server, garrison);
    return hasWon;
}

void EnterFort(DevPlayer& lord, const Team& team, DevValue& fort) {
    if (!DevForts::MayEnter(lord, fort)) return AllTurnBack(lord.Server, team, failPush);
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, DevForts::PointOf(fort));
    DevPlayer* leader = LeaderOf(lord.Server, garrison);
    DevPlayer* keeper = leader ? leader : DevForts::HolderOf(world, fort);  // thrones are kept without guards, too
    const bool isOwnSide = keeper && AreOnOneSide(lord, *keeper);
    if (!isOwnSide && !BeatGarrison(lord, team, garrison, fort))
        return AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
    const int64_t now = lord.Now();
    for (DevValue* march : team) KeepThere(LordOf(lord.Server, *march), *march, {{"st", now}, {"et", now}});
    if (isOwnSide) return;
    const EnumTileType type = DevForts::TypeOf(fort);
    if (type == EnumTileType::Throne || type == EnumTileType::Trebuchet)
        DevReports::TellOccupation(lord, *team[0], keeper);
    DevForts::SetHolder(lord, fort, /*isTaken=*/true);
}

// If an ally's troops stay, he holds the fort from then on. Nothing changes if the march is still on its way there.
void LeaveFort(DevPlayer& lord, const DevValue& march, DevValue& fort) {
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, DevForts::PointOf(fort));
    if (fort["holder"].Text() != lord.GameUid || std::ranges::count(garrison, &march) == 0) return;
    const Team leaving = march["team"] == march["uuid"] ? TeamOf(world, march) : Team();
    for (const DevValue* other : garrison) {
        if (other == &march || std::ranges::count(leaving, other)) continue;
        fort["holder"] = (*other)["ouid"];
        LordOf(lord.Server, *other).Raise("fort.inherited", {{"point", DevForts::PointOf(fort)}});
        return world.PushTile(DevForts::PointOf(fort));
    }
    DevForts::SetHolder(lord, fort, /*isTaken=*/false);
}

void HuntAllianceBoss(DevPlayer& lord, const Team& team, const DevValue& part) {
    if (part["mchp"].Long() < 1) return FindNothing(lord.Server, team);  // another march was faster
    const int64_t hit = DevTeams::DamageFrom(Side(lord.Server, team).Attack());
    const DevValue result = DevTerritory::StrikeBoss(lord, part, hit).With({{"fight", 1}});
    const int64_t healthLost = part["mchp"].Long() - result["chp"].Long();  // some lose only one for each blow
    const DevRewards rewards = DevTerritory::RewardsOfABlow(part["t1"].Int());
    for (const DevValue* march : team) {
        DevPlayer& member = LordOf(lord.Server, *march);
        DevReports::TellHunt(member, *march, part, healthLost, {{"goods", member.Give(rewards)}, {"exp", 0}});
    }
    lord.Raise("deed", {{"kind", "allianceBoss"}, {"count", 1}});
    AllTurnBack(lord.Server, team, winPush, result);
}

}  // namespace Fights
}  // namespace

EnumWorldResourceType DevMarches::YieldOf(const DevValue& field) {
    constexpr int32_t somethingHidden = 100;  // is added to "t1" where he finds more
    return static_cast<EnumWorldResourceType>(field["t1"].Int() % somethingHidden);
}

std::vector<DevValue*> DevMarches::HelpersIn(DevPlayer& lordOfKingdom, int64_t point) {
    std::vector<DevValue*> helpers;
    for (DevValue& march : GroundOf(lordOfKingdom)["marches"])
        if (march["dp"].Long() == point && MethodOf(march) == EnumMarchMethodType::MethodYuanSolider &&
            StateOf(march) == EnumMarchState::StateOccupy)
            helpers.push_back(&march);
    return helpers;
}

std::vector<DevValue*> DevMarches::GarrisonOf(DevWorld& world, int64_t point) {
    std::vector<DevValue*> garrison;
    for (DevValue& march : world.Marches())
        if (march["dp"].Long() == point && StateOf(march) == EnumMarchState::StateOccupy &&
            march["st"].Long() <= world.Server().Now())
            garrison.push_back(&march);
    return garrison;
}

void DevMarches::SendGuestsHome(DevPlayer& host) {
    DevWorld world(host);
    for (DevValue* guest : GarrisonOf(world, PointOfCity(host))) Recall(LordOf(host.Server, *guest), *guest);
}

void DevMarches::Wound(DevPlayer& lord, DevValue& march, int32_t percent) {
    Fights::Side side(lord.Server, {&march});
    DevReports::Army army = side.ToArmy(lord);
    for (DevReports::Fighter& troops : army.Troops) troops.Hurt = troops.Sent * percent / 100;
    side.Wound(army, lord);
}

int64_t DevMarches::WeightOf(DevPlayer& lord, EnumWorldResourceType type) {
    const Fights::Good* good = Fights::GoodOf(type);
    return good ? std::max<int64_t>(lord["dataConfig"]["resources_weight"][good->weightKey].Long(), 1) : 1;
}

int64_t DevMarches::LootIn(DevPlayer& lord, EnumWorldResourceType type) {
    const Fights::Good* good = Fights::GoodOf(type);
    const DevValue* warehouse = lord["building"].Find("itemId", EnumBuildingType::CELLAR);
    const double protectedAmount = warehouse ? (*warehouse)[good->warehousePara].Double() *
                                                   (1 + EffectOn(lord, GameEffect::RESOURCE_PROTECT) / 100)
                                             : 0;
    return std::max<int64_t>(lord.Resources()[good->key].Long() - static_cast<int64_t>(protectedAmount), 0) / 10;
}

double DevMarches::GatheringSpeed(DevPlayer& lord, const DevValue& march, EnumWorldResourceType type, double basic) {
    if (type == EnumWorldResourceType::Gold) return basic;  // "Gold can't be gathered faster"
    double faster = EffectOn(lord, GameEffect::COLLECT_SPEED);
    if (const DevValue* plane = PlaneWith(lord, march))
        faster += EffectOnItsTroops(lord, *plane, GameEffect::COLLECT_SPEED);
    const Fights::Good* good = Fights::GoodOf(type);
    if (good && good->speedOfGathering != GameEffect::None_Effect) faster += EffectOn(lord, good->speedOfGathering);
    return basic * (1 + faster / 100);
}

int32_t DevMarches::GiantLevelOf(const DevValue& tile) {
    const auto row = Largemoster_MapmailConfig::GetDataById(tile["t1"].Int());
    return row && row->Monster != "christmas_goblin" ? row->Level : 0;
}

int64_t DevMarches::SoldiersOf(const DevValue& march) {
    int64_t count = 0;
    for (const DevValue& kind : march["kept"]["soldiers"]) count += kind["count"].Long();
    return count;
}

DevValue* DevMarches::Holder(DevWorld& world, int64_t point) {
    for (DevValue& march : world.Marches())
        if (march["dp"].Long() == point && StateOf(march) == EnumMarchState::StateOccupy &&
            MethodOf(march) == EnumMarchMethodType::MethodBattle)
            return &march;
    return nullptr;
}

DevPlayer* DevMarches::Defender(DevPlayer& lordOfKingdom, int64_t point) {
    const DevWorld world(lordOfKingdom);
    if (DevPlayer* lord = world.LordAt(point)) return lord;
    if (const DevValue* fort = DevForts::At(world, point)) return DevForts::HolderOf(world, *fort);
    const DevValue tile = world.TileAt(point);
    return tile["detail"].Has("uid") ? lordOfKingdom.Server.FindPlayer(tile["detail"]["uid"].Text()) : nullptr;
}

DevValue DevMarches::Strike(DevPlayer& lord, const DevValue& monster, int64_t hit) {
    const DevValue result = Fights::Hurt(lord, monster, hit);
    Fights::EndHunt(lord, {}, monster, hit, hit, Fights::IsBeaten(monster, result));
    return result;
}

int64_t DevMarches::Gathered(const DevValue& work, int64_t now) {
    return static_cast<int64_t>(static_cast<double>(now - work["sdt"].Long()) / 1000 * work["spd"].Double());
}

void DevMarches::LeaveTile(DevPlayer& lord, DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    if (DevValue* building = DevTerritory::At(lord, point); building && StateOf(march) == EnumMarchState::StateOccupy)
        return DevTerritory::Leave(lord, march, *building);
    if (DevValue* fort = DevForts::At(world, point)) return Fights::LeaveFort(lord, march, *fort);
    if (Holder(world, point) != &march) return;
    if (march.Has("sdt")) return Fights::StopGathering(lord, march);
    world.Remove(point);
}

namespace {
namespace Fights {

// The effect of an item that promises: "Nobody can scout your city for 12 hours."
bool IsHiddenFromScouts(DevPlayer& lord) {
    constexpr const char* antiScout = "500102";
    return std::as_const(lord.Data)["effectState"][antiScout].Long() > lord.Now();
}

// How many soldiers of each kind these marches have.
DevValue SoldiersByKind(const Team& marches) {
    DevValue soldiers = DevValue::List();
    for (const DevValue* march : marches)
        for (const DevValue& kind : (*march)["kept"]["soldiers"]) {
            if (DevValue* counted = soldiers.Find("armyId", kind["armyId"]))
                (*counted)["count"] += kind["count"].Long();
            else
                soldiers.Add(kind);
        }
    return soldiers;
}

// There is no report about a place that has disappeared meanwhile.
void Scout(DevPlayer& lord, const DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    const bool isCity = world.LordAt(point);
    const Team guards = isCity ? Team() : GarrisonOf(world, point);
    DevPlayer* leader = LeaderOf(lord.Server, guards);
    DevPlayer* target = leader ? leader : Defender(lord, point);
    if (isCity && (HasShield(*target) || IsHiddenFromScouts(*target))) return DevReports::TellShielded(lord, march);
    if (target && target != &lord) DevReports::TellScouting(lord, *target, march, SoldiersByKind(guards));
    if (!target && world.TileAt(point)["t"] == march["tType"]) DevReports::TellEmptyPlace(lord, march);
}

// What it does depends on what is there now: the target may have disappeared on the way.
void AttackOrOccupy(DevPlayer& lord, const DevValue& march, const DevValue& tile, DevPlayer* resident) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    const Team team = TeamOf(world, march);
    for (DevValue* member : team) (*member)["et"] = lord.Now();
    const EnumTileType type{tile["t"].Int()}, targetType{march["tType"].Int()};
    const bool isForCamp = IsGround(type) && IsGround(targetType);  // another camp may have come or gone
    if (type != targetType && !isForCamp) return FindNothing(lord.Server, team);
    if (resident) return AttackCity(lord, team, *resident);
    if (type == EnumTileType::AllianceBigBoss) return HuntAllianceBoss(lord, team, tile);
    if (const DevHunt* hunt = DevHunt::Of(tile); hunt && hunt->Arrive) return hunt->Arrive(lord, team, tile);
    if (tile.Has("mchp")) return Hunt(lord, team, tile);
    if (DevValue* building = DevTerritory::At(lord, point)) return EnterBuilding(lord, team, *building);
    if (DevValue* fort = DevForts::At(world, point)) return EnterFort(lord, team, *fort);
    if (type == EnumTileType::Resource || isForCamp) return TakeTile(lord, team);
    FindNothing(lord.Server, team);
}

void ActOnArrival(DevPlayer& lord, DevValue& march) {
    const DevWorld world(lord);
    const DevValue tile = world.TileAt(march["dp"].Long());
    DevPlayer* resident = world.LordAt(march["dp"].Long());
    const bool isAtAlly = resident && AreAllies(lord, *resident);
    march["et"] = lord.Now();

    switch (MethodOf(march)) {
        case EnumMarchMethodType::MethodScout:
            lord.Raise("march.scouted", {{"point", march["dp"]}});
            AddToRecord(lord, {{"detectNum", 1}});
            Scout(lord, march);
            return TurnBack(lord, march, failPush);  // a win would tell the client that it holds a field
        case EnumMarchMethodType::MethodDeal:
            if (!isAtAlly) return TurnBack(lord, march, failPush);
            return Deliver(lord, march, *resident);
        case EnumMarchMethodType::MethodYuanSolider:
            if (!isAtAlly) return TurnBack(lord, march, failPush);
            return KeepThere(lord, march, {});
        case EnumMarchMethodType::MethodUnion:
            return KeepThere(lord, march, MarchById(lord, march["team"].Text()).Only({"st", "et"}));
        case EnumMarchMethodType::MethodSinglePVP: return DevSinglePVP::Explore(lord, march);
        case EnumMarchMethodType::MethodLightDarkTouchFieldMonster:
            lord.Raise("march.touched", {{"point", march["dp"]}});
            return TurnBack(lord, march, failPush);
        default: return AttackOrOccupy(lord, march, tile, resident);
    }
}

}  // namespace Fights
}  // namespace

void DevMarches::Arrive(DevPlayer& lord, DevValue& march) {
    const DevValue uuid = march["uuid"];
    try {
        Fights::ActOnArrival(lord, march);
    } catch (const DevError&) {
        DevWorld world(lord);
        DevValue* sentInVain = world.Marches().Find("uuid", uuid);
        if (sentInVain && StateOf(*sentInVain) == EnumMarchState::StateMarch)
            Fights::FindNothing(lord.Server, TeamOf(world, *sentInVain));
    }
    // Now it is spent. Who waits for his rally has his attack still before him.
    if (DevValue* arrived = DevWorld(lord).Marches().Find("uuid", uuid);
        arrived && MethodOf(*arrived) != EnumMarchMethodType::MethodUnion)
        (*arrived)["kept"].Remove("stamina");
}
