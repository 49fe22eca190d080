/*
 * Gathers the troops of several lords into one army, works out its strength for a battle and books
 * its losses afterwards. Marches come in through the constructor; those at home and guards must be
 * added before any strength is asked for, because bonus sums are kept from the first question on.
 * ToArmy makes one report entry for each unit, and Wound later finds the hurt in those entries by
 * index. A Side points into the records of marches and lords instead of copying counts, so it must
 * not outlive them.
 */
#include "devserver/features/worldmap/MarchParts.h"

#include <cmath>

#include "airforce/core/AirforceTypes.h"
#include "city/troops/TroopClass.h"
#include "config/combat/ArmsTables.h"
#include "config/types/BuildingType.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/activities/battles/NationalWarHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"

namespace Fights {

using namespace DevMarches;

namespace {

// Only the wounded in "hospital" take up beds, not those in "hospital_virtual". With 1000 beds, a
// bonus of 50 percent and 100 extra there are 1600; if 1550 are wounded, 50 are free. An overfull
// hospital gives 0, never a negative number.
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

}  // namespace

bool IsInEarnest(DevPlayer& lord, DevPlayer& enemy) {
    return !DevFourKings::AreEnemies(lord, enemy) && !std::as_const(GroundOf(lord)).Has("status");
}

Side::Side(DevServer& server, const Team& marches) {
    for (DevValue* march : marches) AddMarch(LordOf(server, *march), *march);
}

void Side::AddThoseAtHome(DevPlayer& lord) {
    Escort(lord, lord["airPlanes"].Find("s", EnumAirplaneState::enGuardBattleZone));
    mSupport = DevTerritory::EffectOfWeapons(lord, PointOfCity(lord), GameEffect::SUPER_WEAPON_ATK_BUFF);
    for (const DevValue& soldiers : lord["army"]) AddAtHome(lord, soldiers["id"].Int(), /*isTrap=*/false);
    for (const DevValue& traps : lord["fort"]) AddAtHome(lord, traps["id"].Int(), /*isTrap=*/true);
}

// Guards count as troops that are out, so they get neither the bonuses at home nor mSupport. Their
// count is only read: Wound adds the fallen to mFallenGuards and leaves the lord's records alone.
void Side::AddGuards(DevPlayer& lord, DevValue& count) {
    constexpr int32_t tanks = 107000;
    if (!mPlanes.contains(&lord)) Escort(lord, nullptr);  // PercentOf expects an entry for each lord
    mUnits.push_back({&lord, &TroopRecord(lord, tanks), &count, /*isOut=*/true, /*isTrap=*/false, /*isGuard=*/true});
}

// Leaves out the percentages that ToArmy puts on top. 30 soldiers with an attack of 50 give 1500;
// a bonus of 20 percent makes 50 * 20 = 1000 hundredths for each of them, thus 300 more.
int64_t Side::Attack() const {
    int64_t sum = 0;
    for (const Unit& unit : mUnits)
        sum += unit.count->Long() * (*unit.kind)["attack"].Long() + BonusOf(unit, /*onlyAttack=*/true);
    return sum;
}

// Each unit uses its own lord's percentage, even in a strong rally: 200 soldiers who carry 10
// each, with 25 percent more, carry 2500. The sum is rounded once, at the end.
int64_t Side::Load() const {
    double sum = 0;
    for (const Unit& unit : mUnits) {
        const ArmyType type{ArmsConfig::GetDataById((*unit.kind)["id"].Int())->Arm};
        const double percent = 100 + PercentOf(*unit.lord, TroopClass::Of(type)->Load);
        sum += unit.count->Double() * (*unit.kind)["load"].Double() * percent / 100;
    }
    return std::llround(sum);
}

DevReports::Army Side::ToArmy(DevPlayer& leader) const {
    DevReports::Army army{&leader, {}, mHeroes, mPlanes};
    for (const Unit& unit : mUnits) {
        DevReports::Fighter troops = DevTeams::FighterOf(*unit.lord, (*unit.kind)["id"].Int(), unit.count->Long());
        // The order matters, as each step builds on the last: 1000 with 10 percent from the war
        // becomes 1100, a bonus of 200 makes it 1300, and for those at home 5 percent of support
        // is taken of that whole sum, which gives 1365.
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

// Needs the army that ToArmy has made from this same Side, with Hurt filled in since, and no unit
// added in between. The returned sum counts all hurt soldiers, also those who die, but neither
// guards nor traps.
int64_t Side::Wound(DevReports::Army& army, DevPlayer& enemy) {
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
    // A lord gets one mail, however many units he had here, and none if nobody of his has died.
    for (const auto& [lord, losses] : lossesOfLords)
        if (losses.dead > 0)
            DevMails::Deliver(*lord, Mail::EnumMailType::MAIL_WOUNDED,
                              {{"contents", Format("{0},{1}", losses.dead, losses.inBeds)}});
    return totalWounded;
}

// A fort may hold several marches of one lord. Of their planes the last one counts.
void Side::AddMarch(DevPlayer& lord, DevValue& march) {
    DevValue& heroes = mHeroes.try_emplace(&lord, DevValue::List()).first->second;
    for (const DevValue& uuid : march["hero"]) heroes.Add(uuid);
    // A march without a plane doesn't wipe out the one that an earlier march of the same lord has
    // brought.
    if (march.Has("plane_id"))
        Escort(lord, PlaneOnMarch(lord, march["plane_id"]));
    else if (!mPlanes.contains(&lord))
        Escort(lord, nullptr);
    // Troops that already stay somewhere are in another state, so a former rally gets no rally
    // bonuses when it defends as a garrison.
    const bool isInRally = march.Has("team") && StateOf(march) == EnumMarchState::StateMarch;
    if (isInRally && march["kept"]["bonuses"].IsObject()) mStrongLeader = &lord;
    for (DevValue& kind : march["kept"]["soldiers"])
        mUnits.push_back({.lord = &lord,
                          .kind = &TroopRecord(lord, kind["armyId"].Int()),
                          .count = &kind["count"],
                          .isOut = true,
                          .isInRally = isInRally});
}

void Side::AddAtHome(DevPlayer& lord, int32_t armyId, bool isTrap) {
    DevValue& record = TroopRecord(lord, armyId);
    mUnits.push_back({&lord, &record, &record["free"], /*isOut=*/false, isTrap});
}

void Side::LoseTraps(const Unit& unit, int32_t lost) {
    *unit.count -= lost;
    AddTroopPower(*unit.lord, (*unit.kind)["id"].Int(), -lost);
    unit.lord->Push("army.info", {{"fort", DevValue::List({unit.kind->Only({"id", "free"})})}});
}

// Returns how many of the hurt soldiers find no bed, and die.
int32_t Side::LoseSoldiers(const Unit& unit, int32_t hurt, DevPlayer& enemy) {
    DevPlayer& lord = *unit.lord;
    DevValue& kind = *unit.kind;
    *unit.count -= hurt;
    // At home the count lowered above is already the lord's "free" number. Soldiers who are out
    // stand both in the march and in his record, and both have to fall.
    if (unit.isOut) kind["march"] -= hurt;
    AddTroopPower(lord, kind["id"].Int(), -hurt);
    // The beds are counted anew for each unit, so earlier units fill them first: with 100 free in
    // the ordinary hospital, 80 hurt leave 20, and of 50 in the next unit 30 find none.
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

// The sum is asked for once for each value of a class, not for each kind of soldiers: it has many sources.
double Side::PercentOf(DevPlayer& lord, AttributeType bonuses) const {
    // A plane that changes after the first call no longer has an effect, since the percentage is
    // kept as long as the Side lives. A lord without an entry in mPlanes makes at() throw, which
    // is why Escort is called even for those without a plane.
    const auto [cached, isNew] = mPercents.try_emplace({&lord, bonuses});
    if (isNew) cached->second = PercentOn(lord, bonuses, mPlanes.at(&lord));
    return cached->second;
}

int64_t Side::BonusOf(const Unit& unit, bool onlyAttack) const {
    if (unit.count->Long() == 0) return 0;
    double hundredths = OrdinaryBonus(unit, *unit.lord, onlyAttack);
    // In a strong rally all troops fight with their leader's bonuses, unless their own are better. They are counted
    // here: what his client has sent is only shown.
    if (unit.isInRally && mStrongLeader)
        hundredths = std::max(hundredths, OrdinaryBonus(unit, *mStrongLeader, onlyAttack));
    // These two come from the unit's own lord, even where the leader's bonuses have won above.
    if (!unit.isTrap) hundredths += Bonus(unit, *unit.lord, DevTeams::StrengthsInAlliance, onlyAttack);
    if (!unit.isOut && !unit.isTrap) hundredths += Bonus(unit, *unit.lord, DevTeams::StrengthsAtHome, onlyAttack);
    return static_cast<int64_t>(hundredths * unit.count->Double() / 100);
}

// What a lord's bonuses would add to one of these troops, in hundredths.
double Side::OrdinaryBonus(const Unit& unit, DevPlayer& lord, bool onlyAttack) const {
    const int32_t id = (*unit.kind)["id"].Int();
    const double bonus = Bonus(unit, lord, DevTeams::StrengthsOf(id), onlyAttack);
    return unit.isInRally ? bonus + Bonus(unit, lord, DevTeams::StrengthsInRally(id), onlyAttack) : bonus;
}

double Side::Bonus(const Unit& unit, DevPlayer& lord, std::span<const DevTeams::Strength> strengths,
                   bool onlyAttack) const {
    double sum = 0;
    for (const auto& [value, bonuses] : strengths) {
        sum += (*unit.kind)[value].Double() * PercentOf(lord, bonuses);
        if (onlyAttack) break;  // the attack comes first
    }
    return sum;
}

}  // namespace Fights
