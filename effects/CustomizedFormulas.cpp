#include "effects/CustomizedFormulas.h"

#include <cmath>

#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/core/Log.h"
#include "engine/math/Round.h"

// The width and order of each step are binding: they decide the last digit. P(n) is a double, v a single; s() rounds to
// single, i() cuts to a whole number.
namespace {

using In = const FormulaInput&;
float s(double value) { return static_cast<float>(value); }
float i(double value) { return s(Truncate32(value)); }
bool IsPositive(float value) { return value > std::numeric_limits<float>::denorm_min(); }

template <class Param>
const Param* ParamOf(In in) {
    return dynamic_cast<const Param*>(in.system.BuffParamContext());
}

// ---- city ----

constexpr int32_t wood = 413000, stone = 412000, iron = 414000, food = 415000, sprayPaintCan = 440000, barrack = 410000;

int32_t ResourceBuilding(AttributeType attribute) {
    switch (attribute) {
        case AttributeType::WoodOutPut: return wood;
        case AttributeType::StoneOutPut: return stone;
        case AttributeType::IronOutPut: return iron;
        case AttributeType::FoodOutPut: return food;
        default: return sprayPaintCan;
    }
}

float GetResourceOutput(In in) {
    double a = in.attribute == AttributeType::SprayPaintOutPut
                   ? in.P(0) / 100 + in.P(1)
                   : in.P(4) + (in.P(3) + (in.P(1) + in.P(0) + in.P(2)) / 100);
    const auto* param = ParamOf<ResOutput_BuffParam>(in);
    BuildIncrease_BuffParam increase;
    increase.BuildingType = ResourceBuilding(in.attribute);
    increase.EffectAll = s(a / 100);
    increase.IsSingleBuild = true;
    increase.OriginalValue = in.v;
    increase.BuildingKey = param ? param->BuildingKey : 0;
    EffectValue extra;
    if (in.system.FunBuildProvider)
        extra = in.system.FunBuildProvider->GetEffectValue(FunBuildEffect::RES_OUTPUT_ADD_RATE_WITH_ITEM, &increase);
    float output = std::ceil(s((a + 1) * in.v));
    return param && param->ShouldContainDoubleOutputEffect ? output + i(s(extra.DoubleValue)) : output;
}

float GetCityDefenseFireSpeed(In in) {
    float a = s(in.P(0) / 100);
    return a > 0 ? i((a + 1) * in.v) : in.v;
}
float GetTechFreeTime(In in) { return i(in.P(0) * 60 + in.P(1)) + in.v; }
float GetCureSoldierTime(In in) { return s(DivideSafely<double>(in.v, in.P(1) + (in.P(0) / 100 + 1))); }

float GetHospitalCapacity(In in) {
    const auto* param = ParamOf<HospitalMaxCureCapacity_BuffParam>(in);
    if (!param) return in.v;
    bool all = !param->isSingleBuild;  // flat bonuses count once, for all hospitals together
    double b0 = all ? s(in.P(0)) : 0, b5 = all ? s(in.P(5)) : 0, b6 = all ? s(in.P(6)) : 0;
    double m = in.P(4) + (in.P(2) + (in.P(1) / 100 + 1));
    return i(s(m * in.v + (b6 + (b5 + (b0 + in.P(3))))));
}

// ---- alliance ----

float GetAllianceHelpTime(In in) { return i((i(in.P(1)) + in.v) * (s(in.P(0)) + 1) + s(in.P(2))); }
float GetAllianceTradeMax(In in) {
    float p0 = s(in.P(0));
    return IsPositive(p0) ? i(in.P(1) + (in.P(2) + 1) * p0) : 1000;
}
float GetAllianceTradeRate(In in) {
    float p0 = s(in.P(0));
    return IsPositive(p0) ? i(p0 - in.P(1)) : 22;
}
float GetAllianceTradeSpeed(In in) { return i((1 - in.P(0)) * in.v); }

// ---- heroes, stamina, science ----

float GetHeroRecruitGoldCost(In in) {
    float p0 = s(in.P(0));
    return i(IsPositive(p0) ? (p0 / 100) * in.v : in.v);
}
float GetHeroRankExpCardValue(In in) {
    float p0 = s(in.P(0));
    return IsPositive(p0) ? (p0 / 100 + 1) * in.v : in.v;
}
float GetHeroRankChipReduce(In in) { return i((in.P(0) / 100 + 1) * in.v); }
float GetStamina(In in) { return i(DivideSafely(i(in.v), s(in.P(0)) / 100 + 1)); }
float GetSciencePoints(In in) {
    return DivideSafely((1 - s(in.P(2))) * in.v, s(in.P(3) + (in.P(1) + (in.P(0) / 100 + 1))));
}
float GetSciencePointsBuilding(In in) { return s(Truncate32(std::ceil(GetSciencePoints(in)))); }
float GetSciencePointsFight(In in) { return i(GetSciencePoints(in)); }
float GetBattleFlagTime(In in) { return i(s(in.P(0)) + in.v); }
float GetSprayUse(In in) { return i(DivideSafely(1.0f, (s(in.P(0)) + 1) + s(in.P(1)) / 100) * in.v); }
float GetPercentMore(In in) { return s((in.P(0) / 100 + 1) * in.v); }

// ---- planes and the tower defence ----

float GetPlaneCooldown(In in) { return s(DivideSafely<double>(in.v, in.P(0) + 1)); }
float GetPlaneEffect(In in) { return s((in.P(0) + 1) * in.v); }
float GetPlaneEffect6(In in) { return s((in.P(2) + (in.P(1) + (in.P(0) + 1))) * in.v); }
float GetPlaneEffect8(In in) { return s(((in.P(0) + 1) + in.P(1) / 100) * in.v); }
float GetTowerAdd(In in) { return s(in.P(0) / 10000 + in.v); }
float GetTowerSubtract(In in) { return s(in.v - in.P(0) / 10000); }
float GetTowerMultiply(In in) { return s((in.P(0) / 10000 + 1) * in.v); }
float GetTowerReduce(In in) { return s((1 - in.P(0)) * in.v); }

// ---- shop ----

float GetBuyGoodsGoldCost(In in) {
    auto fromSlot = [&](SystemEffectType slot) {
        Ptr<ISystemEffectProviderInterface> provider = in.system.GetSystemEffectProvider(slot);
        return provider.WasSet() ? provider->GetEffectValue(GameEffect::EFFECT_SALE, in.system.BuffParamContext())
                                 : EffectValue();
    };
    EffectValue own = in.system.General().GetEffectValue(GameEffect::EFFECT_SALE);
    float m = own.IsZero() ? 1 : s(own.GetSumValue_Double());
    for (SystemEffectType slot : {SystemEffectType::VIPEffect, SystemEffectType::VipActivityEffect})
        if (EffectValue sale = fromSlot(slot); !sale.IsZero()) m = (s(sale.GetSumValue_Double()) / 100) * m;
    if (m == 0) return i(in.v);
    float price = std::ceil(m * in.v);
    static bool told = false;
    if ((m < 0.3f || m > 1) && !std::exchange(told, true))
        Log::Warning("a shop price of {0} became {1}: the discounts multiply to {2}", in.v, price, m);
    return price;
}

// ---- training ----

float GetTrainCost(In in) {
    if (IsPositive(s(in.P(0)))) return 0;
    float reduce = 0;
    const auto* param = ParamOf<ArmyTrainResReduce_BuffParam>(in);
    if (param && param->ResourceType >= 0 && param->ResourceType <= 3) {
        constexpr int32_t foodType = 3;
        if (IsPositive(s(in.P(6)))) return 0;
        if (param->ResourceType == foodType && IsPositive(s(in.P(9)))) return 0;
        reduce = (s(in.P(7)) + s(in.P(8))) / 100;
    }
    float f = s(in.P(1) + in.P(2) + in.P(3) + in.P(4)) / 100;
    float cost = DivideSafely(in.v, (f + 1) + reduce) * (1 - s(in.P(5)) / 100);
    return std::max(i(cost), 0.0f);
}

float GetTrainLimit(In in) {
    int32_t barracks = in.system.Neighbours.NumberOfBuildings(barrack);
    double inner =
        Truncate32((in.v + in.P(0)) * ((in.P(2) / 100 + 1) + in.P(3)) + in.P(1) * barracks + in.P(4) + in.P(5));
    return i((in.P(6) / 100 + 1) * inner);
}

float GetTrainTime(In in) {
    float a = s(in.P(0)) / 100 + 1;
    float d = ((s(in.P(2)) + 1) + s(in.P(3))) + s(in.P(4) + in.P(1) + in.P(5)) / 100;
    return i(DivideSafely(DivideSafely(in.v, a), d));
}

float GetTrapTrainTime(In in) {
    float a = s(in.P(0)) / 100 + 1;
    float d = (s(in.P(3)) / 100 + (s(in.P(2)) + 1)) + s(in.P(1));
    return i(DivideSafely(DivideSafely(in.v, a), d));
}

float GetTrapTrainCost(In in) {
    if (in.P(0) > std::numeric_limits<float>::denorm_min()) return 0;
    return std::max(i(DivideSafely(in.v, s(in.P(1) + in.P(2) + in.P(3)) / 100 + 1)), 0.0f);
}

// ---- marches ----

enum : int32_t {
    MethodDeal = 3,
    MethodRally = 4,
    MethodUnion = 5,
    MethodYuanSolider = 7,
    MethodWarehouse = 9,
    MethodWorldBoss = 14
};
enum : int32_t {
    City = 1,
    FieldMonster = 9,
    HeroComeMidBoss = 24,
    WorldBoss = 27,
    HeroComeNoArmyBoss = 29,
    LargeMonster = 35,
    NpcComing = 43,
    ChristmasBoss = 58,
    ElfGiftWorldType = 77,
    WEATHER_STONE = 94
};

// One stretch of the road.
float GetWorldMarchTime(In in) {
    const auto* param = ParamOf<WorldMarchTime_BuffParam>(in);
    if (!param) throw std::invalid_argument("a march time is asked without its march");
    int32_t method = static_cast<int32_t>(param->MarchMethod);
    double f = 1;
    if (!param->IsOriginal) {
        f = std::max(in.P(0) / 100 + 1, 0.0);
        switch (static_cast<int32_t>(param->TargetTileType)) {
            case City: f += in.P(10) / 100; break;
            case FieldMonster:
            case HeroComeMidBoss:
            case WorldBoss:
            case HeroComeNoArmyBoss: f += in.P(1) / 100; break;
            case LargeMonster: f += in.P(6) / 100; break;
        }
        f += param->EffectAdd;
        switch (method) {
            case MethodRally: f += in.P(2) / 100; break;
            case MethodUnion: f = f + in.P(3) / 100 + in.P(8) / 100; break;
            case MethodYuanSolider: f = f + in.P(4) / 100 + in.P(9); break;
            case MethodWorldBoss: f += in.P(5) / 100; break;
        }
    }
    f = method == MethodDeal || method == MethodWarehouse ? in.P(7) / 100 + 1 : f * param->Speed;
    return i(std::floor(DivideSafely<double>(in.v, f) * param->SlowDown));
}

float GetTileSpeed(In in, const WorldMarchViewTime_BuffParam& param) {
    switch (static_cast<int32_t>(param.TargetTileType)) {
        case FieldMonster: return s(in.P(4)) + s(in.P(11)) + s(in.P(12));
        case HeroComeMidBoss:
        case WorldBoss:
        case LargeMonster:
        case WEATHER_STONE: return s(in.P(4)) + s(in.P(12));
        case NpcComing: return s(in.P(4));
        case ChristmasBoss: return s(in.P(10)) + s(in.P(11));
        case ElfGiftWorldType: return s(in.P(11));
        default: return 0;
    }
}

// A planned march with its heroes, target and plane.
float GetHeroMarchViewTime(In in) {
    const auto* param = ParamOf<WorldMarchViewTime_BuffParam>(in);
    if (!param) throw std::invalid_argument("the time of a planned march is asked without the march");
    float c = param->IsCrossEnemy ? s(in.P(2)) : 0, k = param->IsPumpkin ? s(in.P(5)) : 0;
    float p = param->AirplaneChooseFeiKongTing && param->ArmyHasCavalryOrMounted ? s(in.P(9)) : 0;
    float t = GetTileSpeed(in, *param);
    double e = (in.P(0) + in.P(7)) + (in.P(3) + c + t + k + in.P(6) + param->SpaceFolding / 10000 + p) / 100;
    double base = in.system.Neighbours.MarchTime(*param, s(e));
    int32_t h = Truncate32((param->SlowDown * 0.01 + 1) * base);
    float cap = s(in.P(8));
    if (cap > 0 && s(h) > cap) h = Truncate32(cap);
    if (h < 11) return s(std::max(h, 1));
    int32_t l = Truncate32(in.P(1));
    if (l < 1) return s(h);
    if (s(h) > s(l)) return i(s(h) - s(l));
    return i(param->LightScience > 0 ? param->LightScience + 10 : 10);
}

float GetMarchSpeed(In in) {
    float v = in.system.Neighbours.CrossArenaMarchSpeed() * in.v + in.v;
    return i(v - v * s(in.P(0)));
}

float GetWorldMarchMaxSoldier(In in) {
    const auto* param = ParamOf<MarchSoldierCount_BuffParam>(in);
    if (!param) return in.v;
    double rally =
        static_cast<int32_t>(param->MarchType) == MethodRally ? in.P(7) + (in.P(6) + (in.P(4) / 100 + in.P(5))) : 0;
    double m = (in.P(0) / 100 + 1) + in.P(1) + in.P(2) + rally;
    double soldiers = (m * in.v + in.P(3) + in.P(9) + in.P(8)) + param->BuildingBaseK5;
    return i(DivideSafely<double>(soldiers, param->Factor) + param->HeroLeader);
}

using enum AttributeType;
constexpr CustomizedFormula formulas[] = {
    // clang-format off
    {WorldMarchMaxSoldier, GetWorldMarchMaxSoldier, "(v * (1 + P0 + P1 + P2 + rally) + P3 + P8 + P9 + base) / factor + leadership"},
    {FootArmyTrainTime, GetTrainTime, "v / (1 + P0) / (1 + P1 + P2 + P3 + P4 + P5)"},
    {RideArmyTrainTime, GetTrainTime, "v / (1 + P0) / (1 + P1 + P2 + P3 + P4 + P5)"},
    {BowArmyTrainTime, GetTrainTime, "v / (1 + P0) / (1 + P1 + P2 + P3 + P4 + P5)"},
    {CarArmyTrainTime, GetTrainTime, "v / (1 + P0) / (1 + P1 + P2 + P3 + P4 + P5)"},
    {TrapTrainTime, GetTrapTrainTime, "v / (1 + P0) / (1 + P1 + P2 + P3)"},
    {CityDefenseFireSpeed, GetCityDefenseFireSpeed, "v * (1 + P0)"},
    {TechFreeTime, GetTechFreeTime, "P0 * 60 + P1 + v"},
    {HospitalSoldierCapcity, GetHospitalCapacity, "P0 + P3 + P5 + P6 + v * (1 + P1 + P2 + P4)"},
    {CureSoldierTime, GetCureSoldierTime, "v / (1 + P0 + P1)"},
    {AllianceHelpTime, GetAllianceHelpTime, "(v + P1) * (1 + P0) + P2"},
    {AllianceTradeMax, GetAllianceTradeMax, "P0 * (1 + P2) + P1; 1000 without P0"},
    {AllianceTradeRate, GetAllianceTradeRate, "P0 - P1; 22 without P0"},
    {AllianceTradeSpeed, GetAllianceTradeSpeed, "v * (1 - P0)"},
    {HeroRecruitGoldCost, GetHeroRecruitGoldCost, "v * P0"},
    {BuyGoodsGoldCost, GetBuyGoodsGoldCost, "v times all discounts, rounded up"},
    {StaminaRecoverIntervalTime, GetStamina, "v / (1 + P0)"},
    {StaminaCostWorldBoss, GetStamina, "v / (1 + P0)"},
    {StaminaCostLargeMonster, GetStamina, "v / (1 + P0)"},
    {WorldMarchTime, GetWorldMarchTime, "v / (speed * (1 + effects)) * slow-down"},
    {HeroMarchViewTime, GetHeroMarchViewTime, "the road with all effects of heroes, target and plane"},
    {MarchSpeed, GetMarchSpeed, "v * (1 - P0)"},
    {HERO_RANK_CHIP_REDUCE, GetHeroRankChipReduce, "v * (1 + P0)"},
    {SCIENCE_NEED_POINT_BUILDING, GetSciencePointsBuilding, "v * (1 - P2) / (1 + P0 + P1 + P3), rounded up"},
    {SCIENCE_NEED_POINT_FIGHT, GetSciencePointsFight, "v * (1 - P2) / (1 + P0 + P1 + P3)"},
    {BATTLEFLAG_TIME_UP, GetBattleFlagTime, "v + P0"},
    {SPRAY_USE_REDUCE, GetSprayUse, "v / (1 + P0 + P1)"},
    {HeroRankExpCardValue, GetHeroRankExpCardValue, "v * (1 + P0)"},
    {STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT, GetPercentMore, "v * (1 + P0)"},
    {STRENGTHEN_GEEK_SKILL_EFFECT, GetPercentMore, "v * (1 + P0)"},
    {STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT, GetPercentMore, "v * (1 + P0)"},
    {STRENGTHEN_DEVELOPMENT_AIR_SCIENCE, GetPercentMore, "v * (1 + P0)"},
    {WoodOutPut, GetResourceOutput, "v * (1 + (P0 + P1 + P2) / 100 + P3 + P4), rounded up; with the building's own increase"},
    {StoneOutPut, GetResourceOutput, "v * (1 + (P0 + P1 + P2) / 100 + P3 + P4), rounded up; with the building's own increase"},
    {IronOutPut, GetResourceOutput, "v * (1 + (P0 + P1 + P2) / 100 + P3 + P4), rounded up; with the building's own increase"},
    {FoodOutPut, GetResourceOutput, "v * (1 + (P0 + P1 + P2) / 100 + P3 + P4), rounded up; with the building's own increase"},
    {SprayPaintOutPut, GetResourceOutput, "v * (1 + (P0 + P1 + P2) / 100 + P3 + P4), rounded up; with the building's own increase"},
    {FootArmyTrainCost, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {RideArmyTrainCost, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {BowArmyTrainCost, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {CarArmyTrainCost, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TrapTrainCost, GetTrapTrainCost, "v / (1 + P1 + P2 + P3); 0 when P0 is set"},
    {FootArmyTrainLimit, GetTrainLimit, "((v + P0) * (1 + P2 + P3) + barracks * P1 + P4 + P5) * (1 + P6)"},
    {RideArmyTrainLimit, GetTrainLimit, "((v + P0) * (1 + P2 + P3) + barracks * P1 + P4 + P5) * (1 + P6)"},
    {BowArmyTrainLimit, GetTrainLimit, "((v + P0) * (1 + P2 + P3) + barracks * P1 + P4 + P5) * (1 + P6)"},
    {CarArmyTrainLimit, GetTrainLimit, "((v + P0) * (1 + P2 + P3) + barracks * P1 + P4 + P5) * (1 + P6)"},
    {STRENGTHEN_MARCH_AIR_SCIENCE, GetPercentMore, "v * (1 + P0)"},
    {STRENGTHEN_WAR_AIR_SCIENCE, GetPercentMore, "v * (1 + P0)"},
    {HERO_PRISON_VALUE_EFFECT, GetPercentMore, "v * (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_2, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_4, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_7, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_ADD_EFFECT_PLANE_2, GetPlaneEffect, "v * (1 + P0)"},
    {OFFICE_ADD_EFFECT_PLANE_4, GetPlaneEffect, "v * (1 + P0)"},
    {OFFICE_ADD_EFFECT_PLANE_7, GetPlaneEffect, "v * (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_5, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_6, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_REDUCE_CD_PLANE_8, GetPlaneCooldown, "v / (1 + P0)"},
    {OFFICE_ADD_EFFECT_PLANE_5, GetPlaneEffect, "v * (1 + P0)"},
    {OFFICE_ADD_EFFECT_PLANE_6, GetPlaneEffect6, "v * (1 + P0 + P1 + P2)"},
    {OFFICE_ADD_EFFECT_PLANE_8, GetPlaneEffect8, "v * (1 + P0 + P1)"},
    {TRAINING_CAV_WOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAV_FOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAV_IRON_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAV_STONE_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAT_WOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAT_FOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAT_IRON_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_CAT_STONE_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_ARC_WOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_ARC_FOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_ARC_IRON_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_ARC_STONE_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_INF_WOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_INF_FOOD_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_INF_IRON_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TRAINING_INF_STONE_REDUCE, GetTrainCost, "v / (1 + P1 + P2 + P3 + P4 + the resource's P7 + P8) * (1 - P5); 0 when P0, P6 or, for food, P9 is set"},
    {TD_BUY_TURRET_GOLD, GetTowerReduce, "v * (1 - P0)"},
    {TD_BOSS_BLOOD_LOSS, GetTowerSubtract, "v - P0 / 10000"},
    {TD_MONSTER_BLOOD_LOSS, GetTowerSubtract, "v - P0 / 10000"},
    {TD_FLIGHT_UNIT_DAMAGE, GetTowerMultiply, "v * (1 + P0 / 10000)"},
    {TD_TECHNOLOGY_CRITICAL_HIT_DAMAGE, GetTowerAdd, "v + P0 / 10000"},
    {TD_ADD_CHIP_CRITICAL_HIT_DAMAGE, GetTowerAdd, "v + P0 / 10000"},
    {TD_ADD_ATK, GetTowerAdd, "v + P0 / 10000"},
    {TD_ADD_ATK_SPEED, GetTowerAdd, "v + P0 / 10000"},
    // clang-format on
};

}  // namespace

double FormulaInput::P(size_t index) const { return system.GetValueByIndex(attribute, index); }

std::span<const CustomizedFormula> CustomizedFormulas() { return formulas; }
