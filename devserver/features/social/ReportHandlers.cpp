/*
 * Turns a finished battle into the report its participants read, and delivers it to them as mail.
 * Tell builds one shared report with AsReport, where AddSide writes the attackers and then the
 * defenders into it, and DeliverReport adds what differs for each reader: outcome, loot and coins.
 * TellVisitor does the same for a fight against a non-player, whose half it writes by hand. Two
 * handlers use these reports: at login, listed earlier battles are fought and their mails dated
 * back, and a bulletin request searches the kept mails for a battle by the uuid of its march.
 */
#include "devserver/features/social/ReportHandlers.h"

#include <set>

#include "config/combat/ArmsTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/WeaponHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/social/ReportParts.h"
#include "devserver/features/worldmap/DevTeams.h"
#include "effects/EffectValue.h"

namespace DevReports {

using Mail::EnumMailBattleType;
using Mail::EnumMailType;

namespace {

// ---- what a lord, or his whole side, has done ----

// An army with what its report needs to know of the battle.
struct Side {
    // A reference, not a copy: the army has to outlive the Side.
    const Army& Own;
    int64_t EnemiesHurt;
    bool IsOfArena = false;  // there the wounded recover as soon as it is over, and no bonus counts
};

// Traps are left out, so a side's kills are counted in soldiers only. Hurt includes the dead,
// which is why other sums here subtract Dead from it.
int64_t HurtOf(const Army& army) {
    int64_t hurt = 0;
    for (const Fighter& each : army.Troops)
        if (!each.IsTrap) hurt += each.Hurt;
    return hurt;
}

// Divides the enemy's wounded among the kinds of troops, by their strength. The sum stays exact.
std::vector<int64_t> KillsOf(const Side& side) {
    // Each kind gets the difference of two rounded running totals, so what one kind loses in
    // rounding goes to a later one. With 10 enemies hurt and three kinds of strength 1, the totals
    // are 3, 6 and 10, which gives 3, 3 and 4.
    int64_t strength = 0, before = 0;
    for (const Fighter& each : side.Own.Troops) strength += each.Strength;
    // Avoids a division by zero when no troop has any strength; every kind then gets 0 kills.
    strength = std::max<int64_t>(strength, 1);
    // Has one entry for each of Troops, traps included and in the same order: callers pair the two
    // by index.
    std::vector<int64_t> kills;
    for (const Fighter& each : side.Own.Troops) {
        const int64_t until = before + each.Strength;
        kills.push_back(side.EnemiesHurt * until / strength - side.EnemiesHurt * before / strength);
        before = until;
    }
    return kills;
}

// What one lord or a whole side brought and lost: a row for each of its troops, their sums, and
// the power that went with the wounded.
struct Share {
    DevValue Armies = DevValue::List(), Total;
    int64_t PowerLost = 0;
};

// Without a lord it is that of the whole side.
Share ShareOf(const Side& side, const DevPlayer* lord) {
    Share share;
    int64_t sent = 0, hurt = 0, killed = 0, dead = 0;
    double power = 0;
    const std::vector<int64_t> kills = KillsOf(side);
    for (size_t i = 0; i < kills.size(); ++i) {
        const Fighter& each = side.Own.Troops[i];
        // Kills were divided over the whole army before this filter, so a lord's share doesn't
        // depend on whom the report is being written for.
        if (each.Sent == 0 || (lord && each.Lord != lord)) continue;
        // Stands before the check for traps on purpose: ruined traps cost power too, though they
        // are no soldiers. An id without a row in the table adds nothing.
        if (const auto row = ArmsConfig::GetDataById(each.ArmyId)) power += row->Power * static_cast<double>(each.Hurt);
        if (each.IsTrap) continue;
        // The report shows wounded and dead apart, while Hurt holds both: with Hurt 30 and Dead 10
        // the row says hurt 20, dead 10.
        share.Armies.Add({{"armId", std::to_string(each.ArmyId)},
                          {"num", AsInt32(each.Sent)},
                          {"hurt", AsInt32(each.Hurt - each.Dead)},
                          {"kill", AsInt32(kills[i])},
                          {"dead", AsInt32(each.Dead)}});
        sent += each.Sent;
        dead += each.Dead;
        hurt += each.Hurt;
        killed += kills[i];
    }
    // Here "num" means those left unhurt, unlike in the rows above, where it is the number sent.
    // For 100 sent, 30 hurt and 10 of these dead: total 100, num 70, dead 10, hurt 20.
    share.Total = {{"total", AsInt32(sent)}, {"troop_num", AsInt32(sent)}, {"num", AsInt32(sent - hurt)},
                   {"dead", AsInt32(dead)},  {"kill", AsInt32(killed)},    {"hurt", AsInt32(hurt - dead)}};
    // In the arena it stays 0, since the wounded recover.
    if (!side.IsOfArena) share.PowerLost = static_cast<int64_t>(power);
    return share;
}

// The counterpart of ShareOf for the traps it skips. Both take their kills from the same division,
// so soldiers and traps together account for the enemies hurt.
DevValue LostTraps(const Side& side) {
    DevValue traps = DevValue::List();
    const std::vector<int64_t> kills = KillsOf(side);
    for (size_t i = 0; i < kills.size(); ++i)
        if (const Fighter& each = side.Own.Troops[i]; each.IsTrap && each.Sent > 0)
            traps.Add({{"armId", std::to_string(each.ArmyId)},
                       {"num", AsInt32(each.Sent)},
                       {"kill", AsInt32(kills[i])},
                       {"dead", AsInt32(each.Dead)}});
    return traps;
}

// ---- what has strengthened his soldiers ----

std::set<AttributeType> KindsOfBonuses(const Army& army, const DevPlayer& lord) {
    // A set, because several troops often share a kind of bonus and each kind should be looked up
    // once.
    std::set<AttributeType> kinds;
    const auto add = [&kinds](std::span<const DevTeams::Strength> strengths) {
        for (const DevTeams::Strength& each : strengths) kinds.insert(each.Bonuses);
    };
    for (const Fighter& each : army.Troops) {
        // Only troops he sent himself count: an ally's soldiers in the same army bring him no
        // kinds of bonuses.
        if (each.Lord != &lord || each.Sent == 0) continue;
        add(DevTeams::StrengthsOf(each.ArmyId));
        if (!each.IsTrap) add(DevTeams::StrengthsInAlliance);
        if (each.IsAtHome) add(DevTeams::StrengthsAtHome);
        if (each.IsInRally) add(DevTeams::StrengthsInRally(each.ArmyId));
    }
    return kinds;
}

// In percent.
std::map<GameEffect, double> BonusesThatCounted(const Army& army, DevPlayer& lord, const DevValue& plane) {
    // merge keeps the entry that is already there, so an effect that belongs to several kinds is
    // counted once and not added up.
    std::map<GameEffect, double> counted;
    for (const AttributeType kind : KindsOfBonuses(army, lord)) counted.merge(BonusesOn(lord, kind, plane));
    counted.erase(GameEffect::None_Effect);
    return counted;
}

// Adds up what the lord's own data lists for this effect, given as its number in text, from both
// research sources. Other sources are passed over and end up elsewhere in AddBonuses.
double PercentByResearch(const DevPlayer& lord, const std::string& effect) {
    double sum = 0;
    for (const DevValue& sources : lord.Data["e_a"])
        for (const DevValue& source : sources[effect])
            if (source["ca"] == GESourceType::SCIENCE || source["ca"] == GESourceType::SCIENCE_ROOT)
                sum += source["v"].Double();
    return sum;
}

// A report lists each bonus under its sources: his plane, research, weapons, and all others.
void AddBonuses(const Army& army, DevPlayer& lord, const DevValue& plane, DevValue& user) {
    using enum Mail::EnumMailEffectType;
    for (const auto& [effect, percent] : BonusesThatCounted(army, lord, plane)) {
        const std::string id = std::to_string(static_cast<int32_t>(effect));
        const auto add = [&](Mail::EnumMailEffectType source, double part) {
            // Builds two levels: the key of the source, then the effect's number, so one effect
            // can appear under several sources.
            user[Mail::MailTypeDefines::MailEffect2Key(source)][id] = part;
        };
        // Three parts are worked out separately and the rest is what they leave of the whole: of
        // 30 percent with 12 researched, 5 of weapons and 8 of the plane, 5 remain for others. A
        // new source needs its own subtraction here, or it is shown among the others.
        const double researched = PercentByResearch(lord, id), ofWeapons = EffectOfWeapons(lord, effect),
                     ofPlane = EffectOnItsTroops(lord, plane, effect),
                     others = percent - researched - ofWeapons - ofPlane;
        if (ofPlane > 0) add(AIRFORCE, ofPlane);
        if (researched > 0) add(SCIENCE, researched);
        if (ofWeapons > 0) add(TROOP_DESIGN, ofWeapons);
        if (others > 0.01) add(OTHER, others);  // not a remainder of rounding
    }
}

// ---- the two sides ----

std::vector<DevPlayer*> LordsOf(const Army& army) {
    // The leader comes first and is listed even if none of the troops are his. The others follow
    // in the order of their troops, each once.
    std::vector<DevPlayer*> lords{army.Leader};
    for (const Fighter& each : army.Troops)
        if (std::ranges::count(lords, each.Lord) == 0) lords.push_back(each.Lord);
    return lords;
}

// One participant's entry in the report's "detail", with his own losses, heroes and bonuses.
DevValue UserRecord(const Side& side, DevPlayer& lord, const Share& share, const DevValue& heroes) {
    DevValue user = PersonRecord(lord).With({{"power", PublicInfo(lord)["power"].Long()},
                                             {"llp", share.PowerLost},
                                             {"army", share.Total},
                                             {"hero", heroes}});
    // An arena fight ends here: neither bonuses nor a plane are shown for it.
    if (side.IsOfArena) return user;
    const auto found = side.Own.Planes.find(&lord);
    // Without a plane this is an empty value, which is also passed on to the bonuses; only the
    // plane's own entries are then left out.
    const DevValue plane = found == side.Own.Planes.end() ? DevValue() : found->second;
    AddBonuses(side.Own, lord, plane, user);
    if (!plane.IsNone()) user.Merge({{"p_d", PlaneInReport(lord, plane)}, {"equip", EquipmentOf(lord, plane)}});
    return user;
}

// Under which keys a report has a side.
struct SideKeys {
    // Tells the sides apart within "detail", where both use the same inner keys.
    int32_t number;
    const char *user, *armies, *helpers, *total, *heroes, *captives, *powerLost;
};
// The keys are spelled out for both sides because they don't follow one pattern: the captives'
// keys differ even in the case of a letter, so neither can be made from the other by changing a
// prefix.
constexpr SideKeys attackerKeys{
    1, "atkUser", "atkReport", "atkHelpReport", "atkArmyTotal", "r_attherolist", "r_attackPrisonerHeroList", "lapl"};
constexpr SideKeys defenderKeys{
    2, "defUser", "defReport", "defHelpReport", "defArmyTotal", "r_defherolist", "r_defencePrisonerHerolist", "ldpl"};

// Writes a side in two forms: at the top of the report with the leader's armies and heroes apart
// from his helpers', and in "detail" with all lords as equal users. A change to what is shown may
// concern both.
void AddSide(DevValue& report, const SideKeys& keys, const Side& side) {
    DevPlayer& leader = *side.Own.Leader;
    DevValue users = DevValue::List(), helpers = DevValue::List();
    for (DevPlayer* lord : LordsOf(side.Own)) {
        // A lord who sent no heroes has no entry here and gets an empty list.
        const auto uuids = side.Own.Heroes.find(lord);
        const DevValue heroes = uuids == side.Own.Heroes.end() ? DevValue::List() : HeroRecords(*lord, uuids->second);
        const Share share = ShareOf(side, lord);
        users.Add(UserRecord(side, *lord, share, heroes));
        if (lord == &leader)
            report.Merge({{keys.armies, share.Armies}, {keys.heroes, heroes}});
        else
            helpers.Add({{"uid", lord->GameUid},
                         {"name", (*lord)["user"]["name"]},
                         {"r_heroes", heroes},
                         {"armyInfo", share.Armies}});
    }
    // Counted anew without a lord rather than summed from the shares, so the lost power is cut to
    // a whole number only once.
    const Share whole = ShareOf(side, nullptr);
    report.Merge({{keys.user, PersonRecord(leader)},
                  {keys.total, whole.Total},
                  {keys.powerLost, whole.PowerLost},
                  {keys.helpers, helpers}});
    report["detail"].Add(
        {{"side", keys.number}, {"alliance", {{"allianceName", leader["user"]["abbr"]}}}, {"users", users}});
}

// ---- the report ----

EnumMailBattleType BattleTypeOf(const DevValue& march) {
    // An arena battle, which has no march, ends up here as well.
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

// "fight" holds the march's uuid, by which ReportOfFight later finds the report again.
DevValue BeginReport(const DevValue& march, EnumMailBattleType type, const std::string& winner, int32_t glory) {
    return {{"fight", march["uuid"]}, {"warPoint", march["dp"].Text()},
            {"battleType", type},     {"winner", winner},
            {"glory", glory},         {"defGen", 1}};  // without it, a beaten attacker reads that nobody came back
}

}  // namespace

DevValue AsReport(const Battle& battle) {
    const Army &winners = battle.HasWon ? battle.Attackers : battle.Defenders,
               &losers = battle.HasWon ? battle.Defenders : battle.Attackers;
    // The lack of a march is the only sign of an arena battle, so any other battle needs its March
    // set before it is reported.
    const bool isOfArena = battle.March.IsNone();
    // Crosswise: the wounded of one side are the kills of the other.
    const Side attackers{battle.Attackers, HurtOf(battle.Defenders), isOfArena},
        defenders{battle.Defenders, HurtOf(battle.Attackers), isOfArena};
    DevValue report = BeginReport(battle.March, BattleTypeOf(battle.March), winners.Leader->GameUid, battle.Glory);
    AddSide(report, attackerKeys, attackers);
    AddSide(report, defenderKeys, defenders);
    report["defFortLost"] = LostTraps(defenders);
    // The captive is a hero of the losing leader, so he is listed under the losers' key: the
    // defenders' if the attackers have won, else the attackers'.
    if (!battle.Captive.IsNone())
        report[(battle.HasWon ? defenderKeys : attackerKeys).captives] =
            HeroRecords(*losers.Leader, DevValue::List({battle.Captive}));
    return report;
}

// ---- its mails ----

namespace {

// Battles for the forts of the National War have a mailbox of their own.
EnumMailType MailTypeOfBattle(const DevValue& march) {
    switch (EnumTileType{march["tType"].Int()}) {
        case EnumTileType::NATIONAL_WAR_FLAG:
        case EnumTileType::NATIONAL_WAR_MAIN_FLAG:
        case EnumTileType::NATIONAL_WAR_BUILD: return EnumMailType::MAIL_NATION_WAR;
        default: return EnumMailType::MAIL_BATTLE_REPORT;
    }
}

// The loot of one attacker, or the defender's losses.
DevValue LootOf(const Battle& battle, DevPlayer* lord) {
    // An attacker finds his own loot here, and this comes first because the losses below are for
    // the defending leader alone. Helpers of the defender and attackers without loot get an empty
    // list.
    if (const auto own = battle.Loot.find(lord); own != battle.Loot.end()) return AmountRecords(own->second);
    if (lord != battle.Defenders.Leader) return DevValue::List();
    // Adds up by type what all attackers took, then reports it as negative: if one took 300 of a
    // type and another 200, the defender reads -500.
    std::map<EnumRewardType, int64_t> sum;
    for (const auto& [attacker, loot] : battle.Loot)
        for (const DevReward& each : loot) sum[each.Type] += each.Count;
    DevRewards all;
    for (const auto& [type, count] : sum) all.emplace_back(type, count);
    return AmountRecords(all, /*sign=*/-1);
}

// Returns the mail's uid.
DevValue DeliverReport(const Battle& battle, DevPlayer& lord, bool isAttacker, const DevValue& report) {
    const DevValue& march = battle.March;
    DevPlayer &leader = *battle.Attackers.Leader, &defender = *battle.Defenders.Leader;
    // The place is taken from the attacking leader for every reader, while "win" depends on the
    // reader's side: after a failed attack an attacker gets 1 and a defender 0.
    const DevValue brief = PlaceOf(leader, march)
                               .With({{"contents",
                                       {{"atkName", leader["user"]["name"]},
                                        {"defName", defender["user"]["name"]},
                                        // In all reports 0 for the winner.
                                        {"win", isAttacker == battle.HasWon ? 0 : 1}}}});
    // Only an attacker's coins are told: the client would show a defender's as plundered from him.
    const auto coins = isAttacker ? battle.ArenaCoins.find(&lord) : battle.ArenaCoins.end();
    // Works on a copy, so one reader's loot and coins don't get into the next one's report.
    const DevValue full = report.With({{"pointType", march["tType"]},
                                       {"reward", LootOf(battle, &lord)},
                                       {"sand_coin", coins == battle.ArenaCoins.end() ? 0 : AsInt32(coins->second)}});
    return DevMails::Deliver(lord, MailTypeOfBattle(march), brief, full)["uid"];
}

}  // namespace

// The report is built once for all. The returned uids let a caller find each lord's new mail
// again, as FightEarlierBattles does to change its date.
std::map<DevPlayer*, DevValue> Tell(const Battle& battle) {
    const DevValue report = AsReport(battle);
    std::map<DevPlayer*, DevValue> mails;
    for (DevPlayer* lord : LordsOf(battle.Attackers))
        mails[lord] = DeliverReport(battle, *lord, /*isAttacker=*/true, report);
    for (DevPlayer* lord : LordsOf(battle.Defenders))
        mails[lord] = DeliverReport(battle, *lord, /*isAttacker=*/false, report);
    return mails;
}

// ---- a fight against a visitor ----

void TellVisitor(DevPlayer& attacker, const VisitorFight& fight) {
    constexpr const char* raider = "107100";
    const DevValue& march = fight.March;
    const std::string visitor = fight.Visitor["t1"].Text();
    // AddSide needs an Army, so one is put together from the march: the attacker alone, with his
    // heroes, his plane if he sent one, and the troops added below.
    Army army{&attacker, {}, {{&attacker, march["hero"]}}, {}};
    if (const DevValue* plane = PlaneWith(attacker, march)) army.Planes[&attacker] = *plane;
    // With 300 and 100 soldiers of two kinds and 8 raiders fallen, KillsOf gives them 6 and 2.
    for (const DevValue& kind : march["kept"]["soldiers"])
        army.Troops.push_back({.Lord = &attacker,
                               .ArmyId = kind["armyId"].Int(),
                               .Sent = kind["count"].Long(),
                               .Strength = kind["count"].Long()});  // all are strong alike: kills go by numbers
    // All of the visitor's soldiers go into a single row under one id, as the fight only knows
    // their number and how many fell.
    const DevValue soldiersThere{
        {"armId", raider}, {"num", AsInt32(fight.SoldiersThere)}, {"dead", AsInt32(fight.Fallen)}};
    DevValue goods = DevValue::List();
    for (const DevReward& each : fight.Rewards)
        goods.Add({{"t", each.Type}, {"id", std::to_string(each.Id)}, {"v", AsInt32(each.Count)}});
    DevValue report = BeginReport(march, EnumMailBattleType::NPC_COMING, fight.HasWon ? attacker.GameUid : visitor,
                                  /*glory=*/0);
    // Fills the defender's keys by hand, since AddSide would need a player as leader. With 500
    // soldiers there and 120 fallen, "num" is 380.
    report.Merge({{"pointType", march["tType"]},
                  {"reward", goods},
                  {"defUser", {{"uid", visitor}, {"pointId", march["dp"].Int()}}},
                  {"defReport", DevValue::List({soldiersThere})},
                  {"defArmyTotal",
                   {{"total", AsInt32(fight.SoldiersThere)},
                    {"troop_num", AsInt32(fight.SoldiersThere)},
                    {"num", AsInt32(fight.SoldiersThere - fight.Fallen)},
                    {"dead", AsInt32(fight.Fallen)}}}});
    // The fallen raiders stand in for the enemy's wounded. IsOfArena keeps its default, so bonuses
    // and plane are listed.
    AddSide(report, attackerKeys, {army, fight.Fallen});
    // Names the visitor by "npcId" where a battle between lords has "defName"; "win" is again 0
    // for a victory.
    const DevValue brief =
        PlaceOf(attacker, march)
            .With({{"contents",
                    {{"atkName", attacker["user"]["name"]}, {"npcId", visitor}, {"win", fight.HasWon ? 0 : 1}}}});
    DevMails::Deliver(attacker, EnumMailType::MAIL_BATTLE_REPORT, brief, report);
}

// ---- lists that aren't mails ----

void AddNewest(DevValue& records, const DevValue& record) {
    // The new record goes first and the earlier ones keep their order, so with 40 already there
    // the last one drops out.
    constexpr int32_t maxRecords = 40;
    DevValue kept = DevValue::List({record});
    for (const DevValue& earlier : std::as_const(records))
        if (kept.Size() < maxRecords) kept.Add(earlier);
    records = kept;
}

// ---- earlier fights ----

namespace {

// Fights the earlier battles that the data files list, with what both have today.
void FightEarlierBattles(DevPlayer& lord, const DevValue&) {
    constexpr int64_t maxInAMarch = 5000;
    // Takes the list out as it reads it: this runs at every login, and the battles must not be
    // fought again.
    const DevValue fights = std::exchange(lord.Kept["fights"], {});
    for (const DevValue& fight : fights) {
        DevPlayer& other = lord.Server.Player(fight["with"].Text());
        const bool hasAttacked = fight["attacks"].Bool();
        // The list is told from this lord's view, so "attacks" decides which of the two takes
        // which part.
        DevPlayer &attacker = hasAttacked ? lord : other, &defender = hasAttacked ? other : lord;
        Battle battle = DevTeams::Fight({attacker, DevTeams::TeamsOf(attacker, 1, maxInAMarch).front()},
                                        {defender, DevTeams::TeamsOf(defender).front()});
        // Has to be set before Tell: it gives the report its place, its type and the uuid it is
        // found by, and without a march it would pass for an arena fight.
        battle.March = {{"uuid", lord.NewUuid()}, {"dp", defender["world"]["point"]}, {"tType", EnumTileType::City}};
        // Loot is given only for a won attack; LootOf then shows the same amounts to the defender
        // as losses.
        if (battle.HasWon) battle.Loot[&attacker] = FromRecords(fight["loot"]);
        // Both lords' mails were delivered just now, so they are looked up by uid and given the
        // time from the list.
        for (const auto& [reader, uid] : Tell(battle))
            reader->Kept["mails"]
                .Get("uid", uid)
                .Merge({{"createTime", fight["at"]}, {"status", 1}});  // he has read it
    }
}

// An alliance's bulletin names a battle by the uuid of its march. Whoever got a report on it, that one is shown.
DevValue ReportOfFight(DevPlayer& reader, const SFSObject& body) {
    const std::string fight = body.EnsureGetUtfString("uuid");
    // Goes through the mails of all players and stops at the first match, so the reader may see
    // another's copy, with that lord's reward. An empty uuid matches nothing, which keeps reports
    // without one from being picked.
    for (DevPlayer* lord : reader.Server.Players())
        for (const DevValue& mail : lord->Kept["mails"])
            if (!fight.empty() && mail["full"]["fight"].Text() == fight)
                return mail["full"].With(mail.Only({"createTime", "serverId"}));
    throw DevError("115282");  // "This report no longer exists."
}

}  // namespace
}  // namespace DevReports

// The first is run when a player logs in; the second answers a request, and what it returns is the
// reply.
void AddReportHandlers(DevServer& server) {
    server.On("login", DevReports::FightEarlierBattles);
    server.Handle("al.fight.bulletin.detail", DevReports::ReportOfFight);
}
