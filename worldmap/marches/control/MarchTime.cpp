// The client's estimate of a march's time, in seconds; the server decides the real one. It takes two attributes, whose
// formulas are in effects/CustomizedFormulas.cpp:
//
//   GetMarchTime(source, tile, ...)        asks for HeroMarchViewTime, whose formula adds up the bonuses and calls
//   GetMarchTime(source, position, march)  which cuts the road where the ground changes, and for each stretch calls
//   GetMarchTimeByDistance                 which asks for WorldMarchTime: the distance by speed and bonuses.
//
// GetMatchTimeOriginal begins at the second step, without bonuses.

#include <cmath>

#include "airforce/core/AirplaneInfo.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "worldmap/marches/TileMath.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

// All three parameters are copies: the positions are moved and SlowDown is rewritten for each
// stretch without touching the caller's values.
int32_t WorldMapMarchController::GetMarchTime(RapidVector2Int source, RapidVector2Int target,
                                              WorldMarchTime_BuffParam march) const {
    // K5 is the factor for stretches inside the relic; the others get 1.
    const auto slowDownInRelic = static_cast<float>(mParentSystem.Manager().Player()->DataConfig.WorldMarchtime.K5);
    WorldMapSpec::CalcClosestMarchPosition(source, target, WorldMapSpec::MAIN_CITY_TILE_SIZE,
                                           TileMath::TargetSize(march.TargetTileType));
    // Cut only after the two ends were adjusted, since the stretches must begin and end where the
    // march does.
    const TileMath::Road road = TileMath::CalcSegmentsWithRelic(source, target);
    int64_t sum = 0;
    // A road of n points has n - 1 stretches, so three points give two. With fewer than two points
    // the time is 0.
    for (size_t i = 1; i < road.count; ++i) {
        // The middle decides for the whole stretch. From (10, 10) to (20, 30) it is (15, 20), and
        // the length is the root of 100 + 400, about 22.4.
        const RapidVector2Int from = road.points[i - 1], to = road.points[i], middle = (from + to) / 2;
        march.SlowDown = WorldMapSpec::IsTileInRelic(middle) ? slowDownInRelic : 1;
        // Each stretch is raised to the power K1 and cut to whole seconds by itself, so the sum
        // can differ from the time of one undivided road. It is kept in 64 bits so that adding
        // can't overflow.
        sum += GetMarchTimeByDistance(std::sqrt(static_cast<float>((to - from).sqrMagnitude())), march);
    }
    return Truncate32(static_cast<double>(sum));  // at most what fits
}

// Takes a bare distance and doesn't look at the ground: SlowDown must already be set in the
// parameter.
int32_t WorldMapMarchController::GetMarchTimeByDistance(double distance, const WorldMarchTime_BuffParam& march) const {
    const auto& rates = mParentSystem.Manager().Player()->DataConfig.WorldMarchtime;
    // Marches to the warehouse and for deals are reckoned with K4 in place of K2.
    const bool isTrade = march.MarchMethod == EnumMarchMethodType::MethodWarehouse ||
                         march.MarchMethod == EnumMarchMethodType::MethodDeal;
    // With a factor of 2, K1 = 1.5 and a distance of 100, the base is 2 * 1000 = 2000.
    const int32_t base = Truncate32((isTrade ? rates.K4 : rates.K2) * std::pow(distance, rates.K1));
    return mParentSystem.Manager().BuffComputation()->GetAttributeValue(AttributeType::WorldMarchTime, base, &march);
}

// The slowest kind sets the pace. A speed of 1.25 is passed on as 1,250,000; if the bonuses make
// that 1,375,000, the result is 1.375. Without this scaling the fraction would be lost.
float WorldMapMarchController::GetMarchSpeed(const OrderedMap<std::string, int32_t>& troops) const {
    constexpr float precision = 1'000'000;  // the attribute is a whole number
    const float slowest = OwnTroops().GetMinMarchSpeed(troops);
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::MarchSpeed, slowest * precision) / precision;
}

// Collects what the view time formula needs to know. The target is read at once and must not be
// null.
WorldMarchViewTime_BuffParam WorldMapMarchController::GetMarchTimeParam(RapidVector2Int source,
                                                                        Ptr<BaseTileModel> target,
                                                                        EnumMarchMethodType method,
                                                                        const MarchTimeFunctionParam& param) const {
    WorldMarchViewTime_BuffParam march;
    march.HeroList = param.HeroList;
    march.SrcTilePosition = source;
    march.DstTilePosition = target->Location();
    march.TargetTileType = target->TileType;
    march.MarchMethod = method;
    march.Speed = GetMarchSpeed(param.TroopsList);
    march.IsOriginal = param.IsOriginal;
    march.Plane = param.Plane;
    // Asked of cities only; for other tiles the field keeps its default.
    if (const auto city = Cast<CityTileModel>(target)) march.IsCrossEnemy = city->IsCrossEnemy();
    march.IsInMyArea = mParentSystem.AllianceAreaInfluence().IsInPlayerSelfAllianceTerritory(target->LocationId);
    // Stored as a hundred times the effect: 0.25 becomes 25.
    march.SpaceFolding = 100 * mParentSystem.AllianceWeaponInfluence().GetTileEffectValueToPlayerSelf(
                                   GameEffect::ADD_MARCH_SPEED, target->LocationId);
    march.LightScience = static_cast<float>(param.LightScience);
    // One cavalry kind is enough, whatever its number. Ids without a model are skipped.
    for (const auto& [id, count] : param.TroopsList)
        if (const auto kind = OwnTroops().GetArmyModelById(id))
            march.ArmyHasCavalryOrMounted |= kind->ArmyType == ArmyType::ARM_CAVALRY;
    // Without a plane this is false, and Config isn't touched.
    march.AirplaneChooseFeiKongTing = param.Plane && param.Plane->Config.PlaneType == EnumPlaneType::ShadowAirShip;
    return march;
}

// Starts from 0 because no distance is known yet; the whole time comes from the formula and this
// parameter.
int32_t WorldMapMarchController::GetMarchTime(RapidVector2Int source, Ptr<BaseTileModel> target,
                                              EnumMarchMethodType method, const MarchTimeFunctionParam& param) const {
    const WorldMarchViewTime_BuffParam march = GetMarchTimeParam(source, target, method, param);
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::HeroMarchViewTime, 0, &march);
}

// Fills in only these fields and leaves the others at their defaults. The speed still passes
// through the MarchSpeed attribute in GetMarchSpeed.
int32_t WorldMapMarchController::GetMatchTimeOriginal(RapidVector2Int source, Ptr<BaseTileModel> target,
                                                      EnumMarchMethodType method,
                                                      const OrderedMap<std::string, int32_t>& troops) const {
    WorldMarchTime_BuffParam march;
    march.TargetTileType = target->TileType;
    march.MarchMethod = method;
    march.Speed = GetMarchSpeed(troops);
    march.IsOriginal = true;
    return GetMarchTime(source, target->Location(), march);
}
