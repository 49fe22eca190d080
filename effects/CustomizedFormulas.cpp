/*
 * Calculates the attributes that have a formula of their own and holds the table that assigns
 * them. A formula gets the value before effects and reads its effects by index through P(n); the
 * circumstances come from the system's context, so it has to run while that calculation is in
 * progress. Without a parameter some formulas return the plain value, while the march times throw.
 * A planned march takes its road time from the march controller, handing its own effects over as
 * EffectAdd, and then works on the seconds that come back.
 */
#include "effects/CustomizedFormulas.h"

#include <cmath>
#include <optional>
#include <stdexcept>

#include "city/buildings/BuildingSystem.h"
#include "config/types/ResourceType.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

// The game server calculates the same values. So each step keeps its place and its width, double or single: otherwise
// the last digit might differ, and a result that is cut to a whole number might be one less. P(n) is a double; Single()
// rounds to single, and Whole() cuts the fraction.
//
// P(n) is entry n, from 0, of the attribute's row in AttributeEffectMapper.cpp. Effects of offices, guards and building
// levels (O, S, B) are fractions already. The others are mostly percentages, which are divided by 100 here. Some
// formulas divide a fraction, too, and some take the value of a G as a fraction: so does the server.
namespace {

using In = const FormulaInput&;
float Single(double value) { return static_cast<float>(value); }
// The argument stays double until it is cut, so it matters whether a caller wraps it in Single()
// first: 99.999999999 is cut to 99, but rounded to single it is already 100.
float WithoutFraction(double value) { return Single(Truncate32(value)); }
bool IsPositive(float value) { return value > 0; }

// Null means either that no parameter was given or that it is of another class. A derived class
// matches too: a WorldMarchViewTime_BuffParam is also found as a WorldMarchTime_BuffParam.
template <class Param>
const Param* ParamOf(In in) {
    return dynamic_cast<const Param*>(in.system.BuffParamContext());
}
// For formulas that have no sensible result without their parameter. A parameter of the wrong
// class throws just like a missing one. The reference points to the caller's object, so it must
// not be kept after the calculation.
template <class Param>
const Param& NeedParam(In in) {
    if (const auto* param = ParamOf<Param>(in)) return *param;
    throw std::invalid_argument(EnumText(in.attribute) + " is asked without its circumstances");
}

// ---- city ----

EnumBuildingType ResourceBuilding(AttributeType attribute) {
    switch (attribute) {
        case AttributeType::WoodOutPut: return EnumBuildingType::WOOD;
        case AttributeType::StoneOutPut: return EnumBuildingType::STONE;
        case AttributeType::IronOutPut: return EnumBuildingType::IRON;
        case AttributeType::FoodOutPut: return EnumBuildingType::FOOD;
        // Of the attributes whose rows use getResOutPutCustomize, only SprayPaintOutPut ends up
        // here. A further output attribute needs its own case, or it would get the boost of this
        // building.
        default: return EnumBuildingType::SPRAY_PAINT_CAN;
    }
}

// What an item's boost adds to the output of one building.
float BoostedOutput(In in, int32_t buildingKey, double effects) {
    // The provider is attached only while its system is loaded; until then the output simply has
    // no boost.
    if (!in.system.FunBuildProvider) return 0;
    BuildIncrease_BuffParam increase;
    increase.BuildingType = ResourceBuilding(in.attribute);
    increase.EffectAll = Single(effects / 100);  // as the server does, although it is a fraction already
    increase.IsSingleBuild = true;
    increase.OriginalValue = in.original;
    increase.BuildingKey = buildingKey;
    return WithoutFraction(
        in.system.FunBuildProvider->GetEffectValue(FunBuildEffect::RES_OUTPUT_ADD_RATE_WITH_ITEM, &increase)
            .FloatValue());
}

float getResOutPutCustomize(In in) {
    // Spray paint has a shorter row, with P0 a percentage and P1 a fraction. For the others P0 to
    // P2 are percentages and P3 and P4 fractions: 20, 10, 0, 0.05 and 0.1 make an increase of
    // 0.45, so 1000 becomes 1450.
    const double increase = in.attribute == AttributeType::SprayPaintOutPut
                                ? in.P(0) / 100 + in.P(1)
                                : in.P(4) + (in.P(3) + (in.P(1) + in.P(0) + in.P(2)) / 100);
    // Rounding to single must come before ceil. It drops the tiny excess that double arithmetic
    // can leave: 1450.0000001 becomes 1450, where ceil on the double would give 1451.
    const float output = Single(Truncate32(std::ceil(Single((increase + 1) * in.original))));
    // Without any parameter the caller gets the output without a boost. A parameter of another
    // class isn't ignored, though: NeedParam throws.
    if (!in.system.BuffParamContext()) return output;
    const auto& param = NeedParam<ResOutput_BuffParam>(in);
    return param.ShouldContainDoubleOutputEffect ? output + BoostedOutput(in, param.BuildingKey, increase) : output;
}

float CityDefenseFireSpeed_Formula(In in) {
    // Only a real increase cuts the result. With P0 = 25 an original of 10.5 becomes 13.125 and
    // then 13; with P0 = 0 it stays 10.5, fraction included.
    const float increase = Single(in.P(0) / 100);
    return increase > 0 ? WithoutFraction((increase + 1) * in.original) : in.original;
}
// The cut applies to the sum of the effects, not to the original, which keeps its fraction. P0 = 5
// and P1 = 30 add 330.
float TechFreeTime_Formula(In in) { return WithoutFraction(in.P(0) * 60 + in.P(1)) + in.original; }
// The effects raise the divisor, so they shorten the time less and less: P0 = 50 (percent) and P1
// = 0.5 (a fraction) together make 2, and 600 becomes 300.
float CureSoldierTime_Formula(In in) {
    return Single(DivideSafely<double>(in.original, in.P(1) + (in.P(0) / 100 + 1)));
}

float HospitalSoldierCapcity_Formula(In in) {
    const auto* param = ParamOf<HospitalMaxCureCapacity_BuffParam>(in);
    if (!param) return in.original;
    // These add beds, and count once for all hospitals together.
    const auto beds = [&](int32_t index) -> double { return param->isSingleBuild ? 0 : Single(in.P(index)); };
    // P1 is a percentage, P2 and P4 are fractions. P3 below bypasses beds(), so a single hospital
    // gets it as well. With 1000 beds, P1 = 20, P2 = 0.1, P3 = 50 and P0 = 200, all hospitals
    // together have 1550 and a single one 1350, if the other entries are 0.
    const double factor = in.P(4) + (in.P(2) + (in.P(1) / 100 + 1));
    return WithoutFraction(Single(factor * in.original + (beds(6) + (beds(5) + (beds(0) + in.P(3))))));
}

// ---- alliance ----

float AllianceHelpTime_Formula(In in) {
    // P1 is added before the factor and grows with it, P2 only afterwards. An original of 60 with
    // P1 = 30, P0 = 0.5 and P2 = 10 gives 90 * 1.5 + 10 = 145.
    return WithoutFraction((WithoutFraction(in.P(1)) + in.original) * (Single(in.P(0)) + 1) + Single(in.P(2)));
}
// The building for trade states the limit and the tax. These are the values without it.
constexpr float usualTradeMax = 1000, usualTradeTax = 22;
// The original value plays no part. P0 = 5000, P2 = 0.5 and P1 = 200 give 7700. Without the
// building's value P1 and P2 are ignored as well, and the constant is the whole result.
float AllianceTradeMax_Formula(In in) {
    const float ofBuilding = Single(in.P(0));
    return IsPositive(ofBuilding) ? WithoutFraction(in.P(1) + (in.P(2) + 1) * ofBuilding) : usualTradeMax;
}
// P1 lowers only the tax that the building states; the usual tax is returned unreduced.
float AllianceTradeRate_Formula(In in) {
    const float ofBuilding = Single(in.P(0));
    return IsPositive(ofBuilding) ? WithoutFraction(ofBuilding - in.P(1)) : usualTradeTax;
}
float AllianceTradeSpeed_Formula(In in) { return WithoutFraction((1 - in.P(0)) * in.original); }

// ---- heroes, stamina, science ----

float HeroRecruitGoldCost_Formula(In in) {
    // The percentage is what remains to be paid, not what is saved: 75 turns 400 into 300. Zero
    // therefore has to mean that there is no such effect, or recruiting would cost nothing.
    const float percent = Single(in.P(0));
    return WithoutFraction(IsPositive(percent) ? (percent / 100) * in.original : in.original);
}
float HeroRankExpCardValue_Formula(In in) {
    // Here the percentage comes on top, so 50 turns 100 into 150. The result isn't cut.
    const float percent = Single(in.P(0));
    return IsPositive(percent) ? (percent / 100 + 1) * in.original : in.original;
}
// How much a chip is worth. The more it is worth, the fewer are needed.
float HERO_RANK_CHIP_REDUCE_Formula(In in) { return WithoutFraction((in.P(0) / 100 + 1) * in.original); }
// The value is cut twice, before and after the division. P0 = 25 turns 300 into 240.
float Stamina_Formula(In in) {
    return WithoutFraction(DivideSafely(WithoutFraction(in.original), Single(in.P(0)) / 100 + 1));
}
// P2 is a fraction taken off the original; P0 (a percentage), P1 and P3 (fractions) raise the
// divisor. With 1000 points, P2 = 0.25, P0 = 25, P1 = 0.25 and P3 = 0 this is 750 / 1.5 = 500. The
// callers do the rounding.
float SciencePoints(In in) {
    return DivideSafely((1 - Single(in.P(2))) * in.original, Single(in.P(3) + (in.P(1) + (in.P(0) / 100 + 1))));
}
// Buildings round up and fights cut: 100.5 points become 101 here and 100 in the formula below.
float SCIENCE_NEED_POINT_BUILDING_Formula(In in) { return Single(Truncate32(std::ceil(SciencePoints(in)))); }
float SCIENCE_NEED_POINT_FIGHT_Formula(In in) { return WithoutFraction(SciencePoints(in)); }
float BATTLEFLAG_TIME_UP_Formula(In in) { return WithoutFraction(Single(in.P(0)) + in.original); }
// P0 is a fraction and P1 a percentage. The reciprocal is taken first and then multiplied, which
// can round differently from dividing the original directly. P0 = 0.75 and P1 = 25 halve the use.
float SPRAY_USE_REDUCE_Formula(In in) {
    return WithoutFraction(DivideSafely(1.0f, (Single(in.P(0)) + 1) + Single(in.P(1)) / 100) * in.original);
}
float Percent_Formula(In in) { return Single((in.P(0) / 100 + 1) * in.original); }

// ---- planes and the tower defence ----

float OFFICE_REDUCE_CD_PLANE_Formula(In in) { return Single(DivideSafely<double>(in.original, in.P(0) + 1)); }
float OFFICE_ADD_EFFECT_PLANE_Formula(In in) { return Single((in.P(0) + 1) * in.original); }
float OFFICE_ADD_EFFECT_PLANE_6_Formula(In in) { return Single((in.P(2) + (in.P(1) + (in.P(0) + 1))) * in.original); }
float OFFICE_ADD_EFFECT_PLANE_8_Formula(In in) { return Single(((in.P(0) + 1) + in.P(1) / 100) * in.original); }
// P0 counts ten-thousandths in this formula and the next two. 500 adds 0.05 to the value itself
// here, while the multiplying one turns 200 into 210. The last of the four takes P0 as a fraction
// instead.
float TD_Add_Percentage_Formula(In in) { return Single(in.P(0) / 10000 + in.original); }
float TD_Subtract_Percentage_Formula(In in) { return Single(in.original - in.P(0) / 10000); }
float TD_Multiply_Add_Percentage_Formula(In in) { return Single((in.P(0) / 10000 + 1) * in.original); }
float TD_Multiply_Subtract_Absolute_Formula(In in) { return Single((1 - in.P(0)) * in.original); }

// ---- shop ----

Slot<bool> isPriceReported;

// Once in a run of the program, tells the server of a price that is suspiciously low, or higher than the original.
void ReportPrice(In in, float price, const EffectValue (&sales)[3]) {
    // The flag is set before the network system is looked up, so a report that finds none is
    // dropped and not tried again.
    if (std::exchange(*isPriceReported, true)) return;
    std::string report = Format(" originalValue = {0}, value={1}, ", in.original, price);
    for (int32_t n = 0; n < 3; ++n)
        report += Format(" value{0}={1} {2}", n + 1, sales[n].LongValue, sales[n].DoubleValue) + (n < 2 ? "," : "");
    if (Ptr<NetSystem> net = in.system.Manager().Net(); net != nullptr)
        net->SendClientDebugCommand({{"BuyGoodsGoldCost_Formula", report}});
}

// The sales are fetched from their providers directly, not through P(n), because each source has
// its own unit and they multiply instead of adding up.
float BuyGoodsGoldCost_Formula(In in) {
    constexpr float lowestUsualFactor = 0.3f;
    auto saleOf = [&](SystemEffectType type) {
        Ptr<ISystemEffectProviderInterface> provider = in.system.GetSystemEffectProvider(type);
        return provider != nullptr ? provider->GetEffectValue(GameEffect::EFFECT_SALE, in.system.BuffParamContext())
                                   : EffectValue();
    };
    const EffectValue sales[] = {in.system.GetGameEffectGeneralProvider().GetEffectValue(GameEffect::EFFECT_SALE),
                                 saleOf(SystemEffectType::VIPEffect), saleOf(SystemEffectType::VipActivityEffect)};
    // The first one is a fraction, the others are percentages.
    float factor = sales[0].IsZero() ? 1 : Single(sales[0].GetSumValue_Double());
    // A sale of zero means that the source has none and must not wipe out the price. The rest
    // multiply: 0.5 from the first and 50 from the second make 0.25, so 200 becomes 50, and the
    // price is reported because 0.25 is under the usual lowest factor.
    for (int32_t n : {1, 2})
        if (!sales[n].IsZero()) factor = (Single(sales[n].GetSumValue_Double()) / 100) * factor;
    // A factor that comes out as exactly zero counts as no sale, and the original price stays.
    if (!IsPositive(std::abs(factor))) return WithoutFraction(in.original);
    const float price = std::ceil(factor * in.original);
    if (factor < lowestUsualFactor || factor > 1) ReportPrice(in, price, sales);
    return price;
}

// ---- training ----

// The rate by which the resource costs less for which the value is asked; none if it isn't asked for a single one.
std::optional<float> ResourceReduce(In in) {
    // Empty and zero differ for getArmyTrainCost: empty also switches off the checks of P6 and P9.
    // The test of the range relies on the order of EnumWorldResourceType, with the soldiers'
    // resources lying between Wood and Food. P7 = 10 and P8 = 15 give 0.25.
    const auto* param = ParamOf<ArmyTrainResReduce_BuffParam>(in);
    if (!param || param->ResourceType < EnumWorldResourceType::Wood ||
        param->ResourceType > EnumWorldResourceType::Food)
        return {};
    return (Single(in.P(7)) + Single(in.P(8))) / 100;
}

// Training can be free: altogether (P0), of the asked resource (P6), or of food (P9). These are switches, not
// percentages.
float getArmyTrainCost(In in) {
    if (IsPositive(Single(in.P(0)))) return 0;
    const std::optional<float> reduce = ResourceReduce(in);
    if (reduce) {
        if (IsPositive(Single(in.P(6)))) return 0;
        // The parameter can be read without a check, since ResourceReduce returns a rate only if
        // it is there.
        if (ParamOf<ArmyTrainResReduce_BuffParam>(in)->ResourceType == EnumWorldResourceType::Food &&
            IsPositive(Single(in.P(9))))
            return 0;
    }
    const float reduceAll = Single(in.P(1) + in.P(2) + in.P(3) + in.P(4)) / 100;
    // P1 to P4 and the resource's own rate share one divisor, while P5 is taken off the quotient.
    // With 300, P1 to P4 summing to 25, a rate of 0.25 and P5 = 25 this is 300 / 1.5 * 0.75 = 150.
    const float cost = DivideSafely(in.original, (reduceAll + 1) + reduce.value_or(0)) * (1 - Single(in.P(5)) / 100);
    // P5 above 100 would make the cost negative, so it ends at 0.
    return std::max(WithoutFraction(cost), 0.0f);
}

// Without the building system there are no barracks to count, and P1 of the training limit adds
// nothing.
int32_t BarracksCount(In in) {
    Ptr<BuildingSystem> buildings = in.system.Manager().Building();
    return buildings != nullptr ? buildings->DataProvider().NumberOfValidBuilding(EnumBuildingType::BARRACK) : 0;
}

float getArmyTrainMaxNumber(In in) {
    // P0 is raised by the factor; the barracks, P4 and P5 are not. The sum is cut before P6
    // applies, and the result again. With 100, P0 = 20, P2 = 25, P3 = 0.25, three barracks at P1 =
    // 10, P4 = 5 and P5 = 0 it is 180 + 30 + 5 = 215, and P6 = 10 makes 236 of it.
    const double soldiers = Truncate32((in.original + in.P(0)) * ((in.P(2) / 100 + 1) + in.P(3)) +
                                       in.P(1) * BarracksCount(in) + in.P(4) + in.P(5));
    return WithoutFraction((in.P(6) / 100 + 1) * soldiers);
}

float ArmyTrainTime_Formula(In in) {
    // P0 has a divisor of its own, so it multiplies with the other bonuses instead of joining
    // their sum. With 600, P0 = 25, P2 = 0.5 and P1 = 50 the time is 600 / 1.25 / 2 = 240; a
    // common divisor of 2.25 would give 266.
    const float buildings = Single(in.P(0)) / 100 + 1;
    const float others = ((Single(in.P(2)) + 1) + Single(in.P(3))) + Single(in.P(4) + in.P(1) + in.P(5)) / 100;
    return WithoutFraction(DivideSafely(DivideSafely(in.original, buildings), others));
}

float TrapTrainTime_Formula(In in) {
    const float buildings = Single(in.P(0)) / 100 + 1;
    // The units differ from those of the soldiers' formula: P1 is a fraction here and P3 a
    // percentage.
    const float others = (Single(in.P(3)) / 100 + (Single(in.P(2)) + 1)) + Single(in.P(1));
    return WithoutFraction(DivideSafely(DivideSafely(in.original, buildings), others));
}

float TrapTrainCost_Formula(In in) {
    // P0 is a switch, as for soldiers: a positive value makes traps free. P1 to P3 are percentages
    // in one divisor.
    if (IsPositive(Single(in.P(0)))) return 0;
    return std::max(WithoutFraction(DivideSafely(in.original, Single(in.P(1) + in.P(2) + in.P(3)) / 100 + 1)), 0.0f);
}

// ---- marches ----

using Tile = EnumTileType;
using Method = EnumMarchMethodType;

// At most one entry applies, chosen by the target. It is added to the speed factor, not
// multiplied, so 25 percent from P0 and 25 from P10 against a city make 1.5.
double FasterToTarget(In in, Tile target, double speed) {
    switch (target) {
        case Tile::City: return speed + in.P(10) / 100;
        case Tile::FieldMonster:
        case Tile::HeroComeMidBoss:
        case Tile::WorldBoss:
        case Tile::HeroComeNoArmyBoss: return speed + in.P(1) / 100;
        case Tile::LargeMonster: return speed + in.P(6) / 100;
        default: return speed;
    }
}

double FasterByMethod(In in, Method method, double speed) {
    switch (method) {
        case Method::MethodRally: return speed + in.P(2) / 100;
        case Method::MethodUnion: return speed + in.P(3) / 100 + in.P(8) / 100;
        // P9 is a fraction already, unlike the other entries of this function.
        case Method::MethodYuanSolider: return speed + in.P(4) / 100 + in.P(9);
        case Method::MethodWorldBoss: return speed + in.P(5) / 100;
        default: return speed;
    }
}

// One section of the route.
float WorldMarchTime_Formula(In in) {
    const auto& param = NeedParam<WorldMarchTime_BuffParam>(in);
    double speed = 1;
    if (!param.IsOriginal) {
        // P0 below -100 would turn the factor negative. It is held at 0 before the bonuses of
        // target and method are added, so these still count in full.
        speed = FasterToTarget(in, param.TargetTileType, std::max(in.P(0) / 100 + 1, 0.0));
        speed = FasterByMethod(in, param.MarchMethod, speed + param.EffectAdd);
    }
    const bool isTrade = param.MarchMethod == Method::MethodDeal || param.MarchMethod == Method::MethodWarehouse;
    // Trade marches replace everything calculated so far, including param.Speed, by P7 alone.
    speed = isTrade ? in.P(7) / 100 + 1 : speed * param.Speed;
    // SlowDown multiplies the time and is 0 by default, so whoever fills the parameter has to set
    // it, with 1 for no change. An original of 900 with a factor of 1.5 and Speed 2 gives 300.
    return WithoutFraction(std::floor(DivideSafely<double>(in.original, speed) * param.SlowDown));
}

// The sums remain percentages; HeroMarchViewTime_Formula divides them by 100 with its others. City
// and HeroComeNoArmyBoss get nothing here, although FasterToTarget knows them.
float TileSpeed(In in, EnumTileType target) {
    switch (target) {
        case Tile::FieldMonster: return Single(in.P(4)) + Single(in.P(11)) + Single(in.P(12));
        case Tile::HeroComeMidBoss:
        case Tile::WorldBoss:
        case Tile::LargeMonster:
        case Tile::WEATHER_STONE: return Single(in.P(4)) + Single(in.P(12));
        case Tile::NpcComing: return Single(in.P(4));
        case Tile::ChristmasBoss: return Single(in.P(10)) + Single(in.P(11));
        case Tile::ElfGiftWorldType: return Single(in.P(11));
        default: return 0;
    }
}

// Seconds for the whole route, each section with the added effect.
int32_t RoadTime(In in, const WorldMarchViewTime_BuffParam& param, float effectAdd) {
    Ptr<WorldMapSystem> map = in.system.Manager().WorldMap();
    // No time at all is known then; SaveTimeBySkills turns the 0 into one second.
    if (map == nullptr) return 0;
    // Only the part that a section needs is copied, and the caller's parameter stays untouched.
    // IsOriginal has to be cleared, because WorldMarchTime_Formula leaves out EffectAdd when it is
    // set.
    WorldMarchTime_BuffParam march = param;
    march.EffectAdd = effectAdd;
    march.IsOriginal = false;
    return map->MarchController().GetMarchTime(param.SrcTilePosition, param.DstTilePosition, march);
}

// What skills of heroes leave of the time. A march of up to ten seconds stays as it is, and one that they would end at
// once still takes as long.
float SaveTimeBySkills(In in, int32_t seconds, float lightScience) {
    constexpr int32_t shortest = 10;
    if (seconds <= shortest) return Single(std::max(seconds, 1));
    const int32_t saved = Truncate32(in.P(1));
    if (saved < 1) return Single(seconds);
    // The limit of ten seconds isn't a floor for this branch: 20 seconds less 15 leave 5. Only
    // when the skills save the whole time or more does the line below apply, so 20 less 20 gives
    // 10, or 15 with a lightScience of 5.
    if (Single(seconds) > Single(saved)) return WithoutFraction(Single(seconds) - Single(saved));
    return WithoutFraction(lightScience > 0 ? lightScience + shortest : shortest);
}

// A planned march with its heroes, target and plane.
float HeroMarchViewTime_Formula(In in) {
    const auto& param = NeedParam<WorldMarchViewTime_BuffParam>(in);
    const float enemyKingdom = param.IsCrossEnemy ? Single(in.P(2)) : 0,
                pumpkin = param.IsPumpkin ? Single(in.P(5)) : 0;
    const float airship = param.AirplaneChooseFeiKongTing && param.ArmyHasCavalryOrMounted ? Single(in.P(9)) : 0;
    const float target = TileSpeed(in, param.TargetTileType);
    // P0 and P7 are fractions, while the terms in the second bracket are divided by 100 together.
    // P0 = 0.1, P3 = 20 and an airship bonus of 10 make 0.4, which each section gets as EffectAdd.
    const double speedUp =
        (in.P(0) + in.P(7)) +
        (in.P(3) + enemyKingdom + target + pumpkin + in.P(6) + param.SpaceFolding / 10000 + airship) / 100;
    // SlowDown is a percentage here. The order counts: slow-down first, then the limit of P8, then
    // the skills. 100 seconds with SlowDown 50 become 150, P8 = 120 limits them to 120, and P1 =
    // 30 leaves 90.
    int32_t seconds = Truncate32((param.SlowDown * 0.01 + 1) * RoadTime(in, param, Single(speedUp)));
    const float longest = Single(in.P(8));  // a skill of the planes limits the time
    if (longest > 0 && Single(seconds) > longest) seconds = Truncate32(longest);
    return SaveTimeBySkills(in, seconds, param.LightScience);
}

float MarchSpeed_Formula(In in) {
    float speed = in.original;
    Ptr<SessionSystem> session = in.system.Manager().Session();
    Ptr<PlayerSystem> player = in.system.Manager().Player();
    // The arena's bonus is applied first, and P0, a fraction, is taken off the raised speed: 100
    // with a bonus of 0.5 is 150, and P0 = 0.25 leaves 112.5, cut to 112.
    if (session != nullptr && session->User().IsCrossingArena() && player != nullptr)
        speed = Single(player->DataConfig.CrossArena.MarchSpeedBuff) * speed + speed;
    return WithoutFraction(speed - speed * Single(in.P(0)));
}

float WorldMarchMaxSoldier_Formula(In in) {
    const auto* param = ParamOf<MarchSoldierCount_BuffParam>(in);
    if (!param) return in.original;
    // P4 to P7 count for rallies only; P4 is a percentage, the others are fractions.
    const double rally = param->MarchType == Method::MethodRally ? in.P(7) + (in.P(6) + (in.P(4) / 100 + in.P(5))) : 0;
    const double factor = (in.P(0) / 100 + 1) + in.P(1) + in.P(2) + rally;
    const double soldiers = (factor * in.original + in.P(3) + in.P(9) + in.P(8)) + param->BuildingBaseK5;
    // BuildingBaseK5 is divided by Factor with the soldiers, HeroLeader is not. With 1000, a
    // factor of 1.5, P3 = 100, BuildingBaseK5 = 50, Factor 1 and HeroLeader 200 the result is 1650
    // + 200 = 1850.
    return WithoutFraction(DivideSafely<double>(soldiers, param->Factor) + param->HeroLeader);
}

// ---- texts of formulas that depend on the parameter. They stay as they are, even where they differ from the formulas;
// so do those in the table below ----

std::string DescribeFireSpeed(In in) {
    return Single(in.P(0) / 100) > 0 ? "(originalValue * (1 + P0:{0}))" : "originalValue";
}

std::string DescribeTradeMax(In in) {
    return IsPositive(Single(in.P(0))) ? "(P0:{0} * (1f + P2:{2})) + P1:{1})" : "1000";
}

std::string DescribeTrainCost(In in) {
    if (IsPositive(Single(in.P(0))))
        return "result is 0 because ((float)P_X(computationSystem, attrType, 0) > epsilon) is true";
    // The resource's rate depends on the parameter and combines two entries, so it is written as a
    // number instead of a placeholder.
    return "(int)(originalValue / (1 + P1:{1} + P2:{2} + P3:{3} + P4:{4} + " +
           NumberText(ResourceReduce(in).value_or(0)) + ") * (1 - P5:{5}))";
}

std::string DescribeTrainMax(In in) {
    return "((originalValue + P0:{0}) * (1 + P2:{2} + P3:{3}) + (barracksCount:" + NumberText(BarracksCount(in)) +
           " * P1:{1}) + P4:{4} + P5:{5}) * (1 + P6:{6})";
}

std::string DescribeMarchTime(In in) {
    const auto& param = NeedParam<WorldMarchTime_BuffParam>(in);
    // The placeholder of the effect goes in as an argument, so that Format doesn't take its {5}
    // for one of its own. The text f is passed the same way at the end.
    if (param.MarchMethod == Method::MethodDeal || param.MarchMethod == Method::MethodWarehouse)
        return Format("1000 * param.SlowDown:{0} * originalValue * 1.0 / (1.0 + {1})", param.SlowDown, "P5:{5}");
    std::string f = "1";
    if (!param.IsOriginal) {
        const Tile tile = param.TargetTileType;
        const bool isMonster = tile == Tile::FieldMonster || tile == Tile::HeroComeMidBoss || tile == Tile::WorldBoss ||
                               tile == Tile::HeroComeNoArmyBoss;
        f = (isMonster ? "1.0 + P0:{0} + P1:{1}" : "1.0 + P0:{0}") + Format(" + param.EffectAdd:{0}", param.EffectAdd);
        switch (param.MarchMethod) {
            case Method::MethodRally: f += " + P2:{2}"; break;
            case Method::MethodUnion: f += " + P3:{3} + P2:{8}"; break;
            case Method::MethodYuanSolider: f += " + P4:{4} + P9:{9}"; break;
            case Method::MethodWorldBoss: f += " + P5:{5}"; break;
            default: break;
        }
        if (tile == Tile::LargeMonster) f += " + P6:{6}";
    }
    return Format("1000 * param.SlowDown:{0} * originalValue / (param.Speed:{1} * ({2}))", param.SlowDown, param.Speed,
                  f);
}

std::string DescribeMaxSoldier(In in) {
    const auto* param = ParamOf<MarchSoldierCount_BuffParam>(in);
    // A missing parameter gives a text here, whereas DescribeMarchTime throws.
    if (!param) return "buffParam == null";
    return "(originalValue * (1 + P0:{0} + P1:{1} + P2:{2} + p_mass_value:(" +
           std::string(param->MarchType == Method::MethodRally ? "P4:{4} + P5:{5} + P6:{6} + P7:{7}" : "") +
           ")) + P3:{3} + P9:{9} + P8:{8} + basek5:" + NumberText(param->BuildingBaseK5) +
           ") / factor:" + NumberText(param->Factor) + " + heroLeader:" + NumberText(param->HeroLeader);
}

}  // namespace

// The rows are built at the first call and live until the program ends, so references to them stay
// valid. A row names its attributes, then the formula, a fixed text and a function that writes the
// text; the text is null where the function is used. An attribute added to a row must have its
// effects in the order in which the formula reads P(n).
const std::vector<CustomizedFormulaRow>& CustomizedFormulas() {
    using enum AttributeType;
    constexpr const char* percentMore = "originalValue * (1 + P0:{0})";
    static const std::vector<CustomizedFormulaRow> rows = {
        // clang-format off
        {{WorldMarchMaxSoldier}, {WorldMarchMaxSoldier_Formula, nullptr, DescribeMaxSoldier}},
        {{FootArmyTrainTime, RideArmyTrainTime, BowArmyTrainTime, CarArmyTrainTime}, {ArmyTrainTime_Formula, "(originalValue / (1 + P0:{0} / (1 + P1:{1} + P2:{2} + P3:{3} + P4:{4} + P5:{5}))"}},
        {{TrapTrainTime}, {TrapTrainTime_Formula, "(originalValue / (1 + P0:{0} / (1 + P1:{1} + P2:{2} + P3:{3}))"}},
        {{CityDefenseFireSpeed}, {CityDefenseFireSpeed_Formula, nullptr, DescribeFireSpeed}},
        {{TechFreeTime}, {TechFreeTime_Formula, "(P0:{0}) * 60 + P1:{1}"}},
        {{HospitalSoldierCapcity}, {HospitalSoldierCapcity_Formula, "((P0:0 + P3:3 + P5:5 + P6:6 + (originalValue * (1 + P1:{1} + P2:{2} + P4:{4}))))"}},
        {{CureSoldierTime}, {CureSoldierTime_Formula, "originalValue / (1.0f + P0:{0} + P1:{1})"}},
        {{AllianceHelpTime}, {AllianceHelpTime_Formula, "(originalValue * (1 + (P0:{0} + P1:{1} + P2:{2})) + P3:{3}))"}},
        {{AllianceTradeMax}, {AllianceTradeMax_Formula, nullptr, DescribeTradeMax}},
        {{AllianceTradeRate}, {AllianceTradeRate_Formula, "float value = P0:{0};\nint num = 22;\nif (value > epsilon)\n\t\tnum = (int)(value - P1:{1});\nelse return num;"}},
        {{AllianceTradeSpeed}, {AllianceTradeSpeed_Formula, "originalValue * (1f - P0:{0})"}},
        {{HeroRecruitGoldCost}, {HeroRecruitGoldCost_Formula, "P0不为零时：originalValue * (P0:{0})"}},
        {{BuyGoodsGoldCost}, {BuyGoodsGoldCost_Formula, "太复杂，请查看代码"}},  // "too complex, see the code"
        {{StaminaRecoverIntervalTime}, {Stamina_Formula, "(originalValue / (1 + P0:{0})"}},
        {{StaminaCostWorldBoss, StaminaCostLargeMonster}, {Stamina_Formula, "(originalValue / (1 + P0:{0}))"}},
        {{WorldMarchTime}, {WorldMarchTime_Formula, nullptr, DescribeMarchTime}},
        {{HeroMarchViewTime}, {HeroMarchViewTime_Formula, "P0={0}, P1={1}, P2={2}, P3={3}, P4={4}, P5={5}, P6={6}, P7={7}, P8={8}, P9={9}, P10={10}"}},
        {{MarchSpeed}, {MarchSpeed_Formula, "originalValue * (1 - P0:{0})"}},
        {{HERO_RANK_CHIP_REDUCE}, {HERO_RANK_CHIP_REDUCE_Formula, percentMore}},
        {{SCIENCE_NEED_POINT_BUILDING}, {SCIENCE_NEED_POINT_BUILDING_Formula, "ceil(originalValue * (1 - P2:{2}) / (1 + P0:{0} + P1:{1} + P1:{3}))"}},
        {{SCIENCE_NEED_POINT_FIGHT}, {SCIENCE_NEED_POINT_FIGHT_Formula, "(originalValue * (1 - P2:{2}) / (1 + P0:{0} + P1:{1} + P1:{3}))"}},
        {{BATTLEFLAG_TIME_UP}, {BATTLEFLAG_TIME_UP_Formula, "originalValue + P0:{0}"}},
        {{SPRAY_USE_REDUCE}, {SPRAY_USE_REDUCE_Formula, "originalValue * (1.0f / (1.0f + P0:{0}))"}},
        {{HeroRankExpCardValue}, {HeroRankExpCardValue_Formula, "if P0:{0} > 0 return (originalValue * (1 + P0:{0}))"}},
        {{STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT}, {Percent_Formula, "(originalValue * (1 + P0:{0}))"}},
        {{STRENGTHEN_GEEK_SKILL_EFFECT, STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT, STRENGTHEN_DEVELOPMENT_AIR_SCIENCE, STRENGTHEN_MARCH_AIR_SCIENCE, STRENGTHEN_WAR_AIR_SCIENCE, HERO_PRISON_VALUE_EFFECT}, {Percent_Formula, percentMore}},
        {{WoodOutPut, StoneOutPut, IronOutPut, FoodOutPut}, {getResOutPutCustomize, "(P0:{0} + P1:{1} + P1:{2} + P1:{3} + P1:{4})\n建筑双倍增益buff请查看代码实现"}},
        {{SprayPaintOutPut}, {getResOutPutCustomize, "(P0:{0} + P1:{1})\n建筑双倍增益buff请查看代码实现"}},
        {{FootArmyTrainCost, RideArmyTrainCost, BowArmyTrainCost, CarArmyTrainCost,
          TRAINING_CAV_WOOD_REDUCE, TRAINING_CAV_FOOD_REDUCE, TRAINING_CAV_IRON_REDUCE, TRAINING_CAV_STONE_REDUCE,
          TRAINING_CAT_WOOD_REDUCE, TRAINING_CAT_FOOD_REDUCE, TRAINING_CAT_IRON_REDUCE, TRAINING_CAT_STONE_REDUCE,
          TRAINING_ARC_WOOD_REDUCE, TRAINING_ARC_FOOD_REDUCE, TRAINING_ARC_IRON_REDUCE, TRAINING_ARC_STONE_REDUCE,
          TRAINING_INF_WOOD_REDUCE, TRAINING_INF_FOOD_REDUCE, TRAINING_INF_IRON_REDUCE, TRAINING_INF_STONE_REDUCE}, {getArmyTrainCost, nullptr, DescribeTrainCost}},
        {{TrapTrainCost}, {TrapTrainCost_Formula, nullptr}},
        {{FootArmyTrainLimit, RideArmyTrainLimit, BowArmyTrainLimit, CarArmyTrainLimit}, {getArmyTrainMaxNumber, nullptr, DescribeTrainMax}},
        {{OFFICE_REDUCE_CD_PLANE_2, OFFICE_REDUCE_CD_PLANE_4, OFFICE_REDUCE_CD_PLANE_5, OFFICE_REDUCE_CD_PLANE_6, OFFICE_REDUCE_CD_PLANE_7, OFFICE_REDUCE_CD_PLANE_8}, {OFFICE_REDUCE_CD_PLANE_Formula, percentMore}},
        {{OFFICE_ADD_EFFECT_PLANE_2, OFFICE_ADD_EFFECT_PLANE_4, OFFICE_ADD_EFFECT_PLANE_5, OFFICE_ADD_EFFECT_PLANE_7}, {OFFICE_ADD_EFFECT_PLANE_Formula, percentMore}},
        {{OFFICE_ADD_EFFECT_PLANE_6}, {OFFICE_ADD_EFFECT_PLANE_6_Formula, "originalValue * (1 + P0:{0} + P1:{1} + P2:{2})"}},
        {{OFFICE_ADD_EFFECT_PLANE_8}, {OFFICE_ADD_EFFECT_PLANE_8_Formula, percentMore}},
        {{TD_BUY_TURRET_GOLD}, {TD_Multiply_Subtract_Absolute_Formula, "originalValue * (1 - P_0)"}},
        {{TD_BOSS_BLOOD_LOSS, TD_MONSTER_BLOOD_LOSS}, {TD_Subtract_Percentage_Formula, "originalValue - P_0/10000"}},
        {{TD_FLIGHT_UNIT_DAMAGE}, {TD_Multiply_Add_Percentage_Formula, "originalValue * (1 + P_0 / 10000)"}},
        {{TD_TECHNOLOGY_CRITICAL_HIT_DAMAGE, TD_ADD_CHIP_CRITICAL_HIT_DAMAGE, TD_ADD_ATK, TD_ADD_ATK_SPEED}, {TD_Add_Percentage_Formula, "originalValue + P_0/10000"}},
        // clang-format on
    };
    return rows;
}
