#include "devserver/features/social/ReportHandlers.h"

#include <set>

#include "config/combat/ArmsTables.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/alliance/WeaponHandlers.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "effects/EffectValue.h"
#include "foundation/utils/extensions/TypeExtension.h"

namespace {
namespace Reports {

using namespace DevReports;
using Mail::EnumMailBattleType;
using Mail::EnumMailType;

int32_t ToInt(int64_t number) { return static_cast<int32_t>(number); }

DevValue PersonRecord(DevPlayer& lord) {
    const DevValue info = PublicInfo(lord);
    return info.Only({"name", "pic", "picVer", "profession", "level"})
        .With({{"uid", lord.GameUid}, {"alliance", info["abbr"]}, {"pointId", info["pointId"].Int()}});
}

// With its kingdom, so that a tap on the place leads there from any other one.
DevValue PlaceOf(DevPlayer& lord, const DevValue& march) {
    return {{"pointId", march["dp"].Int()}, {"pointType", march["tType"]}, {"serverId", lord.KingdomId()}};
}

DevValue HeroRecords(DevPlayer& lord, const DevValue& uuids) {
    DevValue heroes = DevValue::List();
    for (const DevValue& uuid : uuids)
        if (const DevValue* hero = DevHeroes::Fighter(lord, uuid)) {
            const int32_t kind = TypeExtension::ToInt((*hero)["specId"].Text());
            heroes.Add(DevValue{
                {"sid", std::to_string(kind * 100'000 + (*hero)["star"].Int() * 1000 + (*hero)["level"].Int())}}
                           .With(hero->Only({"rank", "rank_exp", "sType"})));
        }
    return heroes;
}

DevValue EquipmentOf(DevPlayer& lord, const DevValue& plane) {
    DevValue pieces = DevValue::List();
    for (const DevValue* piece : PiecesOn(lord, plane)) pieces.Add(*piece);
    return pieces;
}

// The equipment of the plane that flies with a march.
DevValue PlaneEquipment(DevPlayer& lord, const DevValue& march) {
    const DevValue* plane = march.Has("plane_id") ? PlaneOnMarch(lord, march["plane_id"]) : nullptr;
    return plane ? EquipmentOf(lord, *plane) : DevValue();
}

// ---- battles ----

EnumMailBattleType KindOf(const DevValue& march) {
    if (!march.Has("tType")) return EnumMailBattleType::PVP;
    switch (EnumTileType{march["tType"].Int()}) {
        case EnumTileType::City: return EnumMailBattleType::CITY;
        case EnumTileType::Resource: return EnumMailBattleType::MINE;
        case EnumTileType::Empty:
        case EnumTileType::Camp: return EnumMailBattleType::CAMP;
        case EnumTileType::TOY_SOLDIER_HQ_TRANSFER:
        case EnumTileType::TOY_SOLDIER_HQ_DEF: return EnumMailBattleType::TOY_SOLDIER_HQ;
        case EnumTileType::AllianceArea:
        case EnumTileType::TimeSpaceDoor: return EnumMailBattleType::TERRITORY;
        case EnumTileType::AllianceWeapon: return EnumMailBattleType::SUPER_WEAPON;
        default: return EnumMailBattleType::PVP;
    }
}

// Battles for the forts of the National War have a mailbox of their own.
EnumMailType ReportOfBattle(const DevValue& march) {
    switch (EnumTileType{march["tType"].Int()}) {
        case EnumTileType::NATIONAL_WAR_FLAG:
        case EnumTileType::NATIONAL_WAR_MAIN_FLAG:
        case EnumTileType::NATIONAL_WAR_BUILD: return EnumMailType::MAIL_NATION_WAR;
        default: return EnumMailType::MAIL_BATTLE_REPORT;
    }
}

int64_t HurtOf(const Army& army) {
    int64_t hurt = 0;
    for (const Fighter& each : army.Troops)
        if (!each.IsTrap) hurt += each.Hurt;
    return hurt;
}

// Divides the enemy's wounded among the kinds of troops, by their strength. The sum stays exact.
std::vector<int64_t> KillsOf(const Army& army, int64_t enemiesHurt) {
    int64_t strength = 0, before = 0;
    for (const Fighter& each : army.Troops) strength += each.Strength;
    std::vector<int64_t> kills;
    for (const Fighter& each : army.Troops) {
        const int64_t total = std::max<int64_t>(strength, 1), until = before + each.Strength;
        kills.push_back(enemiesHurt * until / total - enemiesHurt * before / total);
        before = until;
    }
    return kills;
}

struct Share {
    DevValue Armies = DevValue::List(), Total;
    int64_t PowerLost = 0;
};

// What this lord has done in the battle; without a lord, what the whole side has done.
Share ShareOf(const Army& army, int64_t enemiesHurt, const DevPlayer* lord) {
    Share share;
    int64_t sent = 0, hurt = 0, killed = 0, dead = 0;
    double power = 0;
    const std::vector<int64_t> kills = KillsOf(army, enemiesHurt);
    for (size_t i = 0; i < army.Troops.size(); ++i) {
        const Fighter& each = army.Troops[i];
        if (each.Sent == 0 || (lord && each.Lord != lord)) continue;
        if (const auto row = ArmsConfig::GetDataById(each.ArmyId)) power += row->Power * static_cast<double>(each.Hurt);
        if (each.IsTrap) continue;
        share.Armies.Add({{"armId", std::to_string(each.ArmyId)},
                          {"num", ToInt(each.Sent)},
                          {"hurt", ToInt(each.Hurt - each.Dead)},
                          {"kill", ToInt(kills[i])},
                          {"dead", ToInt(each.Dead)}});
        sent += each.Sent;
        dead += each.Dead;
        hurt += each.Hurt;
        killed += kills[i];
    }
    share.Total = {{"total", ToInt(sent)}, {"troop_num", ToInt(sent)}, {"num", ToInt(sent - hurt)},
                   {"dead", ToInt(dead)},  {"kill", ToInt(killed)},    {"hurt", ToInt(hurt - dead)}};
    share.PowerLost = static_cast<int64_t>(power);
    return share;
}

DevValue LostTraps(const Army& army, int64_t enemiesHurt) {
    DevValue traps = DevValue::List();
    const std::vector<int64_t> kills = KillsOf(army, enemiesHurt);
    for (size_t i = 0; i < army.Troops.size(); ++i)
        if (const Fighter& each = army.Troops[i]; each.IsTrap && each.Sent > 0)
            traps.Add({{"armId", std::to_string(each.ArmyId)},
                       {"num", ToInt(each.Sent)},
                       {"kill", ToInt(kills[i])},
                       {"dead", ToInt(each.Dead)}});
    return traps;
}

std::set<AttributeType> KindsOfBonuses(const Army& army, const DevPlayer& lord) {
    std::set<AttributeType> kinds;
    const auto add = [&kinds](std::span<const DevTeams::Strength> strengths) {
        for (const DevTeams::Strength& each : strengths) kinds.insert(each.Bonuses);
    };
    for (const Fighter& each : army.Troops) {
        if (each.Lord != &lord || each.Sent == 0) continue;
        add(DevTeams::StrengthsOf(each.ArmyId));
        if (!each.IsTrap) add(DevTeams::StrengthsInAlliance);
        if (each.IsAtHome) add(DevTeams::StrengthsAtHome);
        if (each.IsInRally) add(DevTeams::StrengthsInRally(each.ArmyId));
    }
    return kinds;
}

// The effects that have strengthened this lord's soldiers, in percent.
std::map<GameEffect, double> BonusesThatCounted(const Army& army, DevPlayer& lord, const DevValue& plane) {
    std::map<GameEffect, double> counted;
    for (const AttributeType kind : KindsOfBonuses(army, lord)) counted.merge(BonusesOn(lord, kind, plane));
    counted.erase(GameEffect::None_Effect);
    return counted;
}

double PercentByResearch(const DevPlayer& lord, const std::string& effect) {
    double sum = 0;
    for (const DevValue& sources : lord.Data["e_a"])
        for (const DevValue& source : sources[effect])
            if (source["ca"] == GESourceType::SCIENCE || source["ca"] == GESourceType::SCIENCE_ROOT)
                sum += source["v"].Double();
    return sum;
}

// A report lists the bonuses that have counted for the player's soldiers: those of his plane, of research, of weapons,
// and all others.
void AddBonuses(const Army& army, DevPlayer& lord, const DevValue& plane, DevValue& user) {
    for (const auto& [effect, percent] : BonusesThatCounted(army, lord, plane)) {
        const std::string id = std::to_string(static_cast<int32_t>(effect));
        const double researched = PercentByResearch(lord, id), ofWeapons = EffectOfWeapons(lord, effect),
                     ofPlane = EffectOnItsTroops(lord, plane, effect),
                     others = percent - researched - ofWeapons - ofPlane;
        if (ofPlane > 0) user["c2"][id] = ofPlane;
        if (researched > 0) user["c3"][id] = researched;
        if (ofWeapons > 0) user["c10"][id] = ofWeapons;
        if (others > 0.01) user["co"][id] = others;
    }
}

// What strengthened his soldiers, and the plane that was with them.
void AddSupport(const Army& army, DevPlayer& lord, DevValue& user) {
    const auto found = army.Planes.find(&lord);
    const DevValue plane = found == army.Planes.end() ? DevValue() : found->second;
    AddBonuses(army, lord, plane, user);
    if (!plane.IsNone()) user.Merge({{"p_d", PlaneInReport(lord, plane)}, {"equip", EquipmentOf(lord, plane)}});
}

std::vector<DevPlayer*> LordsOf(const Army& army) {
    std::vector<DevPlayer*> lords{army.Leader};
    for (const Fighter& each : army.Troops)
        if (std::ranges::count(lords, each.Lord) == 0) lords.push_back(each.Lord);
    return lords;
}

// Under which keys a report has a side.
struct SideKeys {
    int32_t number;
    const char *user, *armies, *helpers, *total, *heroes, *powerLost;
};
constexpr SideKeys attackers{1, "atkUser", "atkReport", "atkHelpReport", "atkArmyTotal", "r_attherolist", "lapl"};
constexpr SideKeys defenders{2, "defUser", "defReport", "defHelpReport", "defArmyTotal", "r_defherolist", "ldpl"};

void AddSide(DevValue& report, const SideKeys& keys, const Army& army, int64_t enemiesHurt, bool isOfArena = false) {
    const auto shareOf = [&](const DevPlayer* lord) {
        Share share = ShareOf(army, enemiesHurt, lord);
        if (isOfArena) share.PowerLost = 0;  // the wounded recover as soon as it is over
        return share;
    };
    DevValue users = DevValue::List(), helpers = DevValue::List();
    for (DevPlayer* lord : LordsOf(army)) {
        const auto uuids = army.Heroes.find(lord);
        const DevValue heroes = uuids == army.Heroes.end() ? DevValue::List() : HeroRecords(*lord, uuids->second);
        const Share share = shareOf(lord);
        DevValue& user = users.Add(PersonRecord(*lord).With({{"power", PublicInfo(*lord)["power"].Long()},
                                                             {"llp", share.PowerLost},
                                                             {"army", share.Total},
                                                             {"hero", heroes}}));
        if (!isOfArena) AddSupport(army, *lord, user);  // in arenas no bonus counts
        if (lord == army.Leader)
            report.Merge({{keys.armies, share.Armies}, {keys.heroes, heroes}});
        else
            helpers.Add({{"uid", lord->GameUid},
                         {"name", (*lord)["user"]["name"]},
                         {"r_heroes", heroes},
                         {"armyInfo", share.Armies}});
    }
    const Share all = shareOf(nullptr);
    report.Merge({{keys.user, PersonRecord(*army.Leader)}, {keys.total, all.Total}, {keys.powerLost, all.PowerLost}});
    report[keys.helpers] = helpers;
    report["detail"].Add(
        {{"side", keys.number}, {"alliance", {{"allianceName", (*army.Leader)["user"]["abbr"]}}}, {"users", users}});
}

DevValue AmountRecords(const DevRewards& rewards, int32_t sign = 1) {
    DevValue amounts = DevValue::List();
    for (const DevReward& each : rewards)
        if (each.Count > 0) amounts.Add({{"t", each.Type}, {"v", ToInt(each.Count) * sign}});
    return amounts;
}

// The loot of one attacker, or the defender's losses.
DevValue LootOf(const Battle& battle, DevPlayer* lord) {
    if (const auto own = battle.Loot.find(lord); own != battle.Loot.end()) return AmountRecords(own->second);
    if (lord != battle.Defenders.Leader) return DevValue::List();
    std::map<EnumRewardType, int64_t> sum;
    for (const auto& [attacker, loot] : battle.Loot)
        for (const DevReward& each : loot) sum[each.Type] += each.Count;
    DevRewards all;
    for (const auto& [type, count] : sum) all.emplace_back(type, count);
    return AmountRecords(all, -1);
}

DevValue ReportOfFight(DevPlayer& reader, const SFSObject& body) {
    const std::string fight = body.EnsureGetUtfString("uuid");
    for (DevPlayer* lord : reader.Server.Players())
        for (const DevValue& mail : lord->Kept["mails"])
            if (!fight.empty() && mail["full"]["fight"].Text() == fight)
                return mail["full"].With(mail.Only({"createTime", "serverId"}));
    throw DevError("115282");  // "This report no longer exists."
}

// ---- scouts ----

// A scout who is less developed than his target sees only approximate numbers.
int32_t CountSeen(int64_t count, bool isRough) {
    constexpr int64_t step = 100;
    return ToInt(isRough ? std::max((count + step / 2) / step * step, step) : count);
}

DevValue TroopsSeen(const DevValue& troops, const char* id, const char* count, const char* as, bool isRough) {
    DevValue kinds = DevValue::List();
    int64_t total = 0;
    for (const DevValue& kind : troops) {
        if (kind[count].Long() <= 0) continue;
        const int32_t shownCount = CountSeen(kind[count].Long(), isRough);
        total += shownCount;
        kinds.Add({{"id", kind[id].Text()}, {"num", shownCount}, {"about", isRough}});
    }
    return {{"total", ToInt(total)}, {"about", isRough}, {as, kinds}};
}

DevValue CitySeen(DevPlayer& target, bool isRough) {
    const int32_t maxDefence = ToInt(WholeWall(target));
    const DevValue& defence = std::as_const(target.Data)["world"]["cityDefValue"];
    DevValue stocks{{"cityDefValue", defence.IsNone() ? maxDefence : defence.Int()}, {"cityDefMax", maxDefence}};
    // As much as an attack can take.
    for (const auto& [type, key] : {std::pair(EnumWorldResourceType::Wood, "wood"),
                                    {EnumWorldResourceType::Food, "food"},
                                    {EnumWorldResourceType::Iron, "iron"},
                                    {EnumWorldResourceType::Stone, "stone"}})
        stocks[key] = ToInt(DevMarches::LootIn(target, type));
    return {{"defence", TroopsSeen(target["army"], "id", "free", "arms", isRough)},
            {"fort", TroopsSeen(target["fort"], "id", "free", "forts", isRough)},
            {"resource", stocks},
            {"science", ResearchOf(target)}};
}

// An alliance's building has its alliance's name and a number, whoever guards it. None: another place.
DevValue BuildingAt(DevPlayer& scout, const DevValue& march) {
    const DevValue* building = DevTerritory::At(scout, march["dp"].Long());
    if (!building) return {};
    const DevValue record = DevTerritory::AsSent(scout.Server, *building);
    return record.Only({"count", "level"})
        .With({{"abbr", record["allianceAbbr"]}, {"defence_npc", record["alreadyNpcSoldier"]}});
}

void WarnOfScout(DevPlayer& target, DevPlayer& scout, const DevValue& march) {
    const DevValue spy = PersonRecord(scout);
    DevMails::Deliver(target, EnumMailType::MAIL_DETECTED,
                      spy.Only({"pic", "picVer"})
                          .With({{"title", std::to_string(march["tType"].Int())},
                                 {"fromUid", scout.GameUid},
                                 {"fromUser", spy["name"]},
                                 {"serverId", scout.KingdomId()},
                                 // The third part isn't read.
                                 {"contents", Format("{0}|{1}|0|{2}", spy["name"].Text(), march["tType"].Int(),
                                                     PointOfCity(scout))}}));
}

}  // namespace Reports
}  // namespace

DevValue DevReports::ResearchOf(DevPlayer& lord) {
    const DevValue& levels = std::as_const(lord.Kept)["science"];
    DevValue research = DevValue::List();
    for (const std::string& id : levels.Keys())
        if (const int32_t level = levels[id].Int(); level > 0) research.Add({{"id", id}, {"level", level}});
    return research;
}

DevValue DevReports::AsReport(const Battle& battle) {
    using namespace Reports;
    const DevValue& march = battle.March;
    DevValue report{{"fight", march["uuid"]},
                    {"warPoint", march["dp"].Text()},
                    {"battleType", KindOf(march)},
                    {"winner", (battle.HasWon ? battle.Attackers : battle.Defenders).Leader->GameUid},
                    {"glory", battle.Glory},
                    {"defGen", 1}};  // without it, a beaten attacker reads that nobody came back
    const bool isOfArena = march.IsNone();
    AddSide(report, attackers, battle.Attackers, HurtOf(battle.Defenders), isOfArena);
    AddSide(report, defenders, battle.Defenders, HurtOf(battle.Attackers), isOfArena);
    report["defFortLost"] = LostTraps(battle.Defenders, HurtOf(battle.Attackers));
    if (!battle.Captive.IsNone()) {
        DevPlayer& loser = *(battle.HasWon ? battle.Defenders : battle.Attackers).Leader;
        report[battle.HasWon ? "r_defencePrisonerHerolist" : "r_attackPrisonerHeroList"] =
            HeroRecords(loser, DevValue::List({battle.Captive}));
    }
    return report;
}

namespace {

// Returns the mail's uid.
DevValue DeliverReport(const DevReports::Battle& battle, DevPlayer& lord, bool isAttacker, const DevValue& report) {
    using namespace Reports;
    const DevValue& march = battle.March;
    DevPlayer &leader = *battle.Attackers.Leader, &defender = *battle.Defenders.Leader;
    const DevValue brief = PlaceOf(leader, march)
                               .With({{"contents",
                                       {{"atkName", leader["user"]["name"]},
                                        {"defName", defender["user"]["name"]},
                                        // In all reports 0 for the winner.
                                        {"win", isAttacker == battle.HasWon ? 0 : 1}}}});
    // Only an attacker's coins are told: the client would show a defender's as plundered from him.
    const auto coins = isAttacker ? battle.ArenaCoins.find(&lord) : battle.ArenaCoins.end();
    const DevValue full = report.With({{"pointType", march["tType"]},
                                       {"reward", LootOf(battle, &lord)},
                                       {"sand_coin", coins == battle.ArenaCoins.end() ? 0 : ToInt(coins->second)}});
    return DevMails::Deliver(lord, ReportOfBattle(march), brief, full)["uid"];
}

}  // namespace

std::map<DevPlayer*, DevValue> DevReports::Tell(const Battle& battle) {
    const DevValue report = AsReport(battle);
    std::map<DevPlayer*, DevValue> mails;
    for (DevPlayer* lord : Reports::LordsOf(battle.Attackers))
        mails[lord] = DeliverReport(battle, *lord, /*isAttacker=*/true, report);
    for (DevPlayer* lord : Reports::LordsOf(battle.Defenders))
        mails[lord] = DeliverReport(battle, *lord, /*isAttacker=*/false, report);
    return mails;
}

namespace {

Mail::EnumMailType ReportOfHunting(EnumTileType tile) {
    using enum Mail::EnumMailType;
    switch (tile) {
        case EnumTileType::LargeMonster: return MAIL_LARGE_MONSTER_ATTACK;
        case EnumTileType::WorldBoss: return MAIL_NEW_WORLD_BOSS;
        case EnumTileType::AllianceBigBoss: return MAIL_ALLIANCE_BOSS_ATTACK;
        case EnumTileType::NEWYEAR_WISH: return MAIL_NEW_YEAR_WISH_BOX;
        case EnumTileType::NEWYEAR_WISH_MONSTER: return MAIL_NEW_YEAR_WISH_MONSTER;
        case EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT: return MAIL_NEW_YEAR_ACTIVE;
        case EnumTileType::ChristmasBoss:
        case EnumTileType::AlienDefendWall:
        case EnumTileType::AlienDefendCenter:
        case EnumTileType::ElfGiftWorldType: return MAIL_THIEF;
        case EnumTileType::WEATHER_RAINDROP:
        case EnumTileType::WEATHER_STONE: return MAIL_WEATHER;
        default: return MAIL_ATTACK_MONSTER;
    }
}

}  // namespace

void DevReports::TellHunt(DevPlayer& hunter, const DevValue& march, const DevValue& monster, int64_t hit,
                          const DevValue& drops) {
    using namespace Reports;
    const EnumTileType tile{monster["t"].Int()};
    const int32_t health = monster["mchp"].Int(), lost = ToInt(std::min<int64_t>(hit, health));
    const int32_t troops = ToInt(DevMarches::SoldiersOf(march));
    DevValue entry{{"xy", monster["i"].Int()},
                   {"level", monster["l"]},
                   {"serverId", hunter.KingdomId()},
                   {"def",
                    {{"id", monster["t1"].Text()},
                     {"mdhp", lost},
                     {"dead", lost},
                     {"mchp", health - lost},
                     {"mmhp", std::max(monster["mmhp"].Int(), health)},
                     {"t", tile}}},
                   {"attAirforceEquipsAttach", PlaneEquipment(hunter, march)},
                   {"rateReward", drops["goods"]}};
    entry["att"] = {{"total", troops},
                    {"survived", troops},
                    {"exp", drops["exp"].Int()},
                    {"r_herolist", HeroRecords(hunter, march["hero"])}};
    DevMails::Deliver(hunter, ReportOfHunting(tile), {}, entry);
}

void DevReports::TellLostTarget(DevPlayer& hunter, const DevValue& march, const DevValue& monster) {
    const EnumTileType tile{monster["t"].Int()};
    const Mail::EnumMailType type = ReportOfHunting(tile);
    // Fields, visitors and others have no report of this kind.
    if (type == Mail::EnumMailType::MAIL_ATTACK_MONSTER && tile != EnumTileType::FieldMonster) return;
    DevMails::Deliver(hunter, type, {},
                      {{"xy", march["dp"].Int()},
                       {"level", monster["l"]},
                       {"serverId", hunter.KingdomId()},
                       {"stat", 1},  // any value says that the target was gone
                       {"def", {{"id", monster["t1"].Text()}, {"t", tile}}}});
}

// The visitor's city belongs to no player, so only the attacker gets a report.
void DevReports::TellVisitor(DevPlayer& attacker, const DevValue& march, const DevValue& visitor, bool isBeaten,
                             int64_t defenders, int64_t fallen, const DevRewards& rewards) {
    using namespace Reports;
    Army army{&attacker, {}, {{&attacker, march["hero"]}}};
    for (const DevValue& kind : march["kept"]["soldiers"])
        army.Troops.push_back({.Lord = &attacker,
                               .ArmyId = kind["armyId"].Int(),
                               .Sent = kind["count"].Long(),
                               .Strength = kind["count"].Long()});  // each has beaten as many
    DevValue goods = DevValue::List();
    for (const DevReward& each : rewards)
        goods.Add({{"t", each.Type}, {"id", std::to_string(each.Id)}, {"v", ToInt(each.Count)}});
    DevValue report{{"fight", march["uuid"]},
                    {"warPoint", march["dp"].Text()},
                    {"battleType", EnumMailBattleType::NPC_COMING},
                    {"winner", isBeaten ? attacker.GameUid : visitor["t1"].Text()},
                    {"glory", 0},
                    {"defGen", 1},
                    {"pointType", march["tType"]},
                    {"reward", goods},
                    {"defUser", {{"uid", visitor["t1"].Text()}, {"pointId", march["dp"].Int()}}},
                    {"defReport", DevValue::List()},
                    {"defArmyTotal",
                     {{"total", ToInt(defenders)},
                      {"troop_num", ToInt(defenders)},
                      {"num", ToInt(defenders - fallen)},
                      {"dead", ToInt(fallen)}}}};
    AddSide(report, attackers, army, fallen);
    DevMails::Deliver(attacker, EnumMailType::MAIL_BATTLE_REPORT,
                      PlaceOf(attacker, march)
                          .With({{"contents",
                                  {{"atkName", attacker["user"]["name"]},
                                   {"npcId", visitor["t1"].Text()},
                                   {"win", isBeaten ? 0 : 1}}}}),
                      report);
    attacker.Push("push.reward.item", {{"rateReward", attacker.Give(rewards)}});
}

void DevReports::TellGathering(DevPlayer& lord, const DevValue& march, const DevValue& field, const DevRewards& load,
                               const DevRewards& found) {
    using namespace Reports;
    DevMails::Deliver(lord, EnumMailType::MAIL_RESOURCE, {},
                      {{"level", field["l"].Int()},
                       {"pointId", field["i"].Int()},
                       {"serverId", lord.KingdomId()},
                       {"reward", AmountRecords(load)},
                       {"drop", AsRecords(found)},
                       {"r_herolist", HeroRecords(lord, march["hero"])},
                       {"attAirforceEquipsAttach", PlaneEquipment(lord, march)}});
}

void DevReports::TellScouting(DevPlayer& scout, DevPlayer& target, const DevValue& march, const DevValue& soldiers) {
    using namespace Reports;
    const EnumTileType place{march["tType"].Int()};
    const bool isCity = place == EnumTileType::City, isRough = target.MainLevel() > scout.MainLevel();
    const DevValue person = PersonRecord(target);
    const DevValue brief = PlaceOf(scout, march)
                               .With({{"name", person["name"]},
                                      {"fromUid", target.GameUid},
                                      {"abbr", person["alliance"]},
                                      {"user", person.With({{"abbr", person["alliance"]}})}})
                               .With(person.Only({"pic", "picVer"}))
                               .With(BuildingAt(scout, march));
    const DevValue full = isCity ? CitySeen(target, isRough)
                                 : DevValue{{"defence", TroopsSeen(soldiers, "armyId", "count", "arms", isRough)}};
    DevMails::Deliver(scout, EnumMailType::MAIL_DETECT_REPORT, brief, full);
    WarnOfScout(target, scout, march);
}

void DevReports::TellShielded(DevPlayer& scout, const DevValue& march) {
    // "This place is shielded: your scouts could see nothing."
    DevMails::Deliver(scout, Mail::EnumMailType::MAIL_DETECT_REPORT,
                      Reports::PlaceOf(scout, march).With({{"contents", "114005"}, {"itemIdFlag", 1}}));
}

void DevReports::TellEmptyPlace(DevPlayer& scout, const DevValue& march) {
    using namespace Reports;
    const EnumTileType place{march["tType"].Int()};
    const DevValue building = BuildingAt(scout, march);
    DevValue brief = PlaceOf(scout, march).With({{"noDef", 1}});
    if (building.IsNone())
        brief["title"] = place == EnumTileType::Throne ? "105708" : "105527";  // "The throne", "Scouted place"
    else
        brief.Merge(building)["user"] = building.Only({"abbr", "count"}).With({{"noDef", 1}});
    DevMails::Deliver(scout, Mail::EnumMailType::MAIL_DETECT_REPORT, brief,
                      {{"defence", TroopsSeen({}, "armyId", "count", "arms", /*isRough=*/false)}});
}

void DevReports::TellOccupation(DevPlayer& lord, const DevValue& march, DevPlayer* former) {
    using namespace Reports;
    DevValue arms = DevValue::List();
    for (const DevValue& kind : march["kept"]["soldiers"])
        arms.Add({{"armyId", kind["armyId"]}, {"num", kind["count"].Int()}});
    DevMails::Deliver(
        lord, EnumMailType::MAIL_OCCUPY_REPORT,
        PlaceOf(lord, march).With({{"user", former ? PersonRecord(*former) : DevValue()}, {"arms", arms}}));
}

void DevReports::Keep(DevValue& records, const DevValue& record) {
    constexpr int32_t maxRecords = 40;
    DevValue kept = DevValue::List({record});
    for (const DevValue& earlier : std::as_const(records))
        if (kept.Size() < maxRecords) kept.Add(earlier);
    records = kept;
}

void DevReports::TellHelp(DevPlayer& from, DevPlayer& to, const DevRewards& load) {
    using namespace Reports;
    const DevValue person = PersonRecord(from);
    DevMails::Deliver(to, EnumMailType::MAIL_RESOURCE_HELP,
                      person.Only({"pic", "picVer", "pointId"})
                          .With({{"fromName", person["name"]},
                                 {"fromUid", from.GameUid},
                                 {"serverId", from.KingdomId()},
                                 {"traderAlliance", person["alliance"]},
                                 {"reward", AmountRecords(load)}}));
}

namespace {

// The files name the last of a player's earlier fights. They were fought with what both have today.
void RememberFights(DevPlayer& lord, const DevValue&) {
    constexpr int64_t maxInAMarch = 5000;
    const DevValue fights = std::exchange(lord.Kept["fights"], {});
    for (const DevValue& fight : fights) {
        DevPlayer& other = lord.Server.Player(fight["with"].Text());
        const bool hasAttacked = fight["attacks"].Bool();
        DevPlayer &attacker = hasAttacked ? lord : other, &defender = hasAttacked ? other : lord;
        DevReports::Battle battle = DevTeams::Fight({attacker, DevTeams::TeamsOf(attacker, 1, maxInAMarch).front()},
                                                    {defender, DevTeams::TeamsOf(defender).front()});
        battle.March = {{"uuid", lord.NewUuid()}, {"dp", defender["world"]["point"]}, {"tType", EnumTileType::City}};
        if (battle.HasWon) battle.Loot[&attacker] = FromRecords(fight["loot"]);
        DevReports::Tell(battle);
        for (DevPlayer* each : {&lord, &other})
            std::prev(each->Kept["mails"].end())
                ->Merge({{"createTime", fight["at"]}, {"status", 1}});  // he has read it
    }
}

}  // namespace

void AddReportHandlers(DevServer& server) {
    server.On("login", RememberFights);
    server.Handle("al.fight.bulletin.detail", Reports::ReportOfFight);
}
