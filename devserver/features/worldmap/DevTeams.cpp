/*
 * Checks and composes teams of soldiers and heroes, and works out how a fight between two of them
 * ends. Fight turns both teams into armies, and Decide weighs each army against the other, then
 * writes the winner and the wounded into the same Battle. Neither asks whether a lord really has
 * these troops, so teams chosen by a player must pass Check first. The remaining functions shape
 * teams, cities and stored reports into what the client reads, or tell which attributes strengthen
 * a kind of troops.
 */
#include "devserver/features/worldmap/DevTeams.h"

#include <cmath>
#include <set>

#include "airforce/core/planes/OfferedPlanes.h"
#include "city/troops/TroopClass.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/ArmsViewTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Parse.h"

namespace {
namespace Teams {

using namespace DevReports;
using DevTeams::Team;

constexpr int32_t maxHeroes = 4;

// The heroes go along in the army, but Decide reads only its troops, so they don't change the
// outcome. Kinds are the keys of "soldiers" and therefore text, which DevValue turns into numbers.
Army ArmyOf(const Team& team) {
    Army army{&team.Lord, {}, {{&team.Lord, team.Troops["heroes"]}}};
    const DevValue& soldiers = team.Troops["soldiers"];
    for (const std::string& id : soldiers.Keys())
        army.Troops.push_back(DevTeams::FighterOf(team.Lord, DevValue(id).Int(), soldiers[id].Long()));
    return army;
}

// How hard one kind of troops hits another: ArmsConfig's Damage.
int32_t PercentAgainst(int32_t armyId, int32_t enemyId) {
    const auto row = ArmsConfig::GetDataById(armyId), enemy = ArmsConfig::GetDataById(enemyId);
    if (!row || !enemy) return 100;
    const auto nameOf = [](int32_t restraint) {  // a class has two ids, but one name
        const auto found = Armyrestraint::GetLineData(restraint);
        return found ? found->Category : std::string_view();
    };
    // Entries are divided by bars, each a class and a percentage. With "1;120|2;80", an enemy
    // whose class is named like 1 is hit with 120 percent, one named like 2 with 80, and any other
    // with 100. Entries that aren't two numbers are passed over.
    for (std::string_view entry : Split(row->Damage, '|'))
        if (const std::vector<int32_t> numbers = ParseNumbers(entry, ';');
            numbers.size() == 2 && nameOf(numbers[0]) == nameOf(enemy->Arm))
            return numbers[1];
    return 100;
}

// Each kind hits all enemies, each as much as they contribute to their side.
double StrengthAgainst(const Army& army, const Army& enemies) {
    // An average, weighted by the enemies' strength. An army of strength 1,000 meets enemies of
    // 300, which it hits with 120 percent, and of 100, which it hits with 80: (300 * 1,200 + 100 *
    // 800) / 400 = 1,100.
    double sum = 0, whole = 0;
    for (const Fighter& enemy : enemies.Troops) {
        if (enemy.Strength <= 0) continue;
        const auto weight = static_cast<double>(enemy.Strength);
        whole += weight;
        for (const Fighter& each : army.Troops)
            if (each.Strength > 0)
                sum += weight * static_cast<double>(each.Strength) * PercentAgainst(each.ArmyId, enemy.ArmyId) / 100;
    }
    // Without enemies of any strength there is nothing to weigh by, and the division would be by
    // zero. The army then counts with its plain sum, so it still wins against an empty side.
    if (whole > 0) return sum / whole;
    for (const Fighter& each : army.Troops) sum += static_cast<double>(each.Strength);
    return sum;
}

void Hurt(Army& army, double share) {
    // Counted from all who were sent and rounded down: of 99 soldiers with a share of 0.2, 19 are
    // hurt. An earlier value is replaced, not added to.
    for (Fighter& each : army.Troops) each.Hurt = static_cast<int32_t>(static_cast<double>(each.Sent) * share);
}

void Demand(bool isSo) {
    if (!isSo) throw DevError("server_march_troops");
}

// Also a lent one: teams name both by their kinds.
bool HasPlane(DevPlayer& lord, int32_t kind) {
    return PlaneOnMarch(lord, kind) || PlaneOnMarch(lord, kind + AfLimitTimeExperienceCtrl::ExperienceAirplaneFlag);
}

// Leaves as many of each kind at home as it takes.
void LimitSize(DevValue& team, int64_t maxSize) {
    // Taken once before the loop, which changes the counts. Every kind shrinks by the same ratio
    // and is rounded down, so the team never exceeds the limit: 300 and 100 with a limit of 100
    // become 75 and 25, while three kinds of 10 with a limit of 10 become 3 each.
    const int64_t size = DevTeams::SizeOf(team);
    if (size <= maxSize) return;
    for (const std::string& id : team["soldiers"].Keys()) {
        DevValue& soldiers = team["soldiers"][id];
        soldiers = static_cast<int32_t>(soldiers.Long() * maxSize / size);
    }
}

std::vector<DevValue> StrongestHeroes(DevPlayer& lord) {
    DevValue heroes = lord["herolist"];
    // Stars come first and the level only decides between equals: 5 stars at level 1 rank above 4
    // stars at level 60.
    const auto rank = [](const DevValue& hero) { return std::pair(hero["star"].Int(), hero["level"].Int()); };
    heroes.Sort([&](const DevValue& one, const DevValue& other) { return rank(one) > rank(other); });
    return {heroes.begin(), heroes.end()};
}

}  // namespace Teams
}  // namespace

void DevTeams::Check(DevPlayer& lord, const std::vector<DevValue>& teams) {
    using Teams::Demand;
    // Gathered across all teams, because the same soldiers, hero or plane can't serve in two of
    // them.
    std::map<std::string, int64_t> soldiers;
    std::set<std::string> heroes, planes;
    for (const DevValue& team : teams) {
        Demand(SizeOf(team) > 0);
        for (const std::string& id : team["soldiers"].Keys()) {
            // The size alone doesn't show this: 10 of one kind and -5 of another add up to 5. A
            // negative count could also offset too many soldiers of that kind in another team.
            Demand(team["soldiers"][id].Long() >= 0);
            soldiers[id] += team["soldiers"][id].Long();
        }
        // insert tells by `second` whether the uuid is new, so a hero named twice is refused,
        // within a team or across teams.
        for (const DevValue& uuid : team["heroes"])
            Demand(DevHeroes::Fighter(lord, uuid) && heroes.insert(uuid.Text()).second);
        // A missing key and this value both mean that the team flies without a plane, which
        // several teams may do.
        constexpr int32_t noPlane = -1;
        if (team.Has("plane_id") && team["plane_id"] != noPlane)
            Demand(Teams::HasPlane(lord, team["plane_id"].Int()) && planes.insert(team["plane_id"].Text()).second);
    }
    for (const auto& [id, count] : soldiers) {
        const DevValue& kind = TroopRecord(lord, DevValue(id).Int());
        // Soldiers on a march count as his, too: with 100 free and 50 marching, the teams may have
        // 150 of that kind together.
        Demand(count <= kind["free"].Long() + kind["march"].Long());
    }
}

int64_t DevTeams::SizeOf(const DevValue& team) {
    int64_t size = 0;
    for (const std::string& id : team["soldiers"].Keys()) size += team["soldiers"][id].Long();
    return size;
}

std::vector<DevValue> DevTeams::TeamsOf(DevPlayer& lord, int32_t count, int64_t maxSize) {
    const std::vector<DevValue> heroes = Teams::StrongestHeroes(lord);
    std::vector<DevValue> teams(count);
    for (size_t i = 0; i < teams.size(); ++i) {
        DevValue teamHeroes = DevValue::List();
        // Deals the heroes out in turn, so that each team gets some of the best. With 3 teams and
        // 10 heroes, the first gets those at 0, 3, 6 and 9, and the second those at 1, 4 and 7.
        for (size_t hero = i; hero < heroes.size() && teamHeroes.Size() < Teams::maxHeroes; hero += teams.size())
            teamHeroes.Add(heroes[hero]["uuid"]);
        teams[i] = {{"heroes", teamHeroes}, {"soldiers", DevValue::Object()}};
        // Of 10 free soldiers, 3 teams get 3 each and one stays at home. Kinds with fewer soldiers
        // than there are teams are left out, so a team may end up empty, which Check would refuse.
        for (const DevValue& kind : lord["army"])
            if (const int32_t each = kind["free"].Int() / count; each > 0)
                teams[i]["soldiers"][kind["id"].Text()] = each;
        Teams::LimitSize(teams[i], maxSize);
    }
    return teams;
}

DevValue DevTeams::AsClientReads(const Team& team, const DevPlayer& reader) {
    DevValue record = team.Troops.Only({"soldiers", "plane_id"}).With({{"heroes", DevValue::List()}});
    // Two lords' heroes may have the same uuid, and the client would show the reader's own.
    for (const DevValue& uuid : team.Troops["heroes"])
        if (const DevValue* hero = DevHeroes::Fighter(team.Lord, uuid))
            record["heroes"].Add(
                {{"uuid", &team.Lord == &reader ? uuid : DevValue(team.Lord.GameUid + "-" + uuid.Text())},
                 {"s", (*hero)["specId"]},
                 {"l", (*hero)["level"]},
                 {"t", (*hero)["star"]},
                 {"r", (*hero)["rank"]}});
    // Only soldiers count, and kinds without a row add nothing. The sum is cut to a whole number
    // at the end, not for each kind.
    double power = 0;
    for (const std::string& id : team.Troops["soldiers"].Keys())
        if (const auto row = ArmsConfig::GetDataById(DevValue(id).Int()))
            power += row->Power * team.Troops["soldiers"][id].Double();
    record["power"] = static_cast<int64_t>(power);
    return record;
}

// The Battle points to both lords and mustn't outlive them.
DevReports::Battle DevTeams::Fight(const Team& attackers, const Team& defenders) {
    DevReports::Battle battle{{}, Teams::ArmyOf(attackers), Teams::ArmyOf(defenders)};
    Decide(battle);
    return battle;
}

DevValue DevTeams::CityOf(DevPlayer& lord, bool hasWon) {
    return {{"win", hasWon},
            {"sid", DevCrossings::KingdomOf(lord)},
            {"name", lord["user"]["name"]},
            {"level", lord.MainLevel()},
            {"skin", DevWorld::CityOf(lord)["b_skin"].Int()}};
}

DevValue DevTeams::ListReports(const DevValue& reports) {
    DevValue briefs = DevValue::List();
    for (const DevValue& report : reports) briefs.Add(report.Only({"uid", "createTime", "status"}));
    return {{"reports", briefs}};
}

DevValue DevTeams::ReadReports(DevValue& reports, const std::string& uids) {
    DevValue result = DevValue::List();
    // Bars on both sides keep uid 2 from being found within 12. Only the front one is added here,
    // so `uids` must have a bar after each uid, the last one included: "12|34|".
    const std::string listedUids = "|" + uids;
    for (DevValue& report : reports)
        if (listedUids.find("|" + report["uid"].Text() + "|") != listedUids.npos) {
            // Marks the stored report as read, before the copy for the answer is made, so that
            // both have the new status.
            report["status"] = 1;
            result.Add(report.With({{"u", report["uid"]}}));
        }
    return {{"result", result}};
}

// Only the attack counts for a blow, unlike in FighterOf, where defence and health add to the
// strength.
int64_t DevTeams::BlowOf(const Team& team) {
    int64_t attack = 0;
    const DevValue& soldiers = team.Troops["soldiers"];
    for (const std::string& id : soldiers.Keys())
        attack += soldiers[id].Long() * TroopRecord(team.Lord, DevValue(id).Int())["attack"].Long();
    return DamageFrom(attack);
}

std::span<const DevTeams::Strength> DevTeams::StrengthsOf(int32_t armyId) {
    using enum AttributeType;
    // The rows must stay in the order of TroopClass's Index. The arrays are static because the
    // returned spans only point to them.
    static constexpr Strength byClass[][3] = {
        {{"attack", FootArmyAtk}, {"defen", FootArmyDefense}, {"health", FootArmyHP}},
        {{"attack", RideArmyAtk}, {"defen", RideArmyDefense}, {"health", RideArmyHP}},
        {{"attack", BowArmyAtk}, {"defen", BowArmyDefense}, {"health", BowArmyHP}},
        {{"attack", CarArmyAtk}, {"defen", CarArmyDefense}, {"health", CarArmyHP}}};
    static constexpr Strength ofTraps[] = {{"attack", DefFacilityAttack}};
    const auto row = ArmsConfig::GetDataById(armyId);
    const TroopClass* kind = row ? TroopClass::Of(static_cast<ArmyType>(row->Arm)) : nullptr;
    // A kind without a row or class is treated as a trap. Its span has one entry instead of three,
    // so callers must go by the span's size.
    if (!kind) return ofTraps;
    return byClass[kind->Index()];
}

std::span<const DevTeams::Strength> DevTeams::StrengthsInRally(int32_t armyId) {
    using enum AttributeType;
    static constexpr Strength byClass[][3] = {
        {{"attack", MassInfantryAtk}, {"defen", MassInfantryDef}, {"health", MassInfantryHP}},
        {{"attack", MassCavaLryAtk}, {"defen", MassCavaLryDef}, {"health", MassCavaLryHP}},
        {{"attack", MassArcherAtk}, {"defen", MassArcherDef}, {"health", MassArcherHF}},
        {{"attack", MassChariotAtk}, {"defen", MassChariotDef}, {"health", MassChariotHF}}};
    // Needs a kind that has a row and a class: there are no values for traps here, as there are in
    // StrengthsOf.
    return byClass[TroopClass::Of(ArmyType{ArmsConfig::GetDataById(armyId)->Arm})->Index()];
}

DevReports::Fighter DevTeams::FighterOf(DevPlayer& lord, int32_t armyId, int64_t count) {
    const DevValue& kind = TroopRecord(lord, armyId);
    const int64_t strength = kind["attack"].Long() + kind["defen"].Long() + kind["health"].Long();
    // With attack 10, defence 8 and health 12, 100 soldiers have a strength of 3,000. Nobody is
    // hurt yet; Decide fills that in.
    return {&lord, armyId, count, 0, count * strength};
}

void DevTeams::Decide(DevReports::Battle& battle) {
    const double attack = Teams::StrengthAgainst(battle.Attackers, battle.Defenders),
                 defence = Teams::StrengthAgainst(battle.Defenders, battle.Attackers);
    // At least 1, so that two sides without strength don't lead to a division by zero.
    const double greater = std::max({attack, defence, 1.0});
    // At most a fifth is hurt, and the share falls with the square of the ratio. With attack 1,000
    // against defence 500, the defenders lose 20 percent and the attackers 0.5 * 0.5 / 5 = 5
    // percent.
    const auto shareHurtBy = [greater](double enemies) { return std::pow(enemies / greater, 2) / 5; };
    // A draw goes to the defenders, also when neither side has any strength.
    battle.HasWon = attack > defence;
    Teams::Hurt(battle.Attackers, shareHurtBy(defence));
    Teams::Hurt(battle.Defenders, shareHurtBy(attack));
}
