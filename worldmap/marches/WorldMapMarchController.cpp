/*
 * Computes how long a march takes. The road is cut into stretches where it meets the relic, each
 * stretch gets a base time from its length and the configured rates, effects then change that
 * time, and the results are added up. Tile updates are handed on to the tile model manager.
 */
#include "worldmap/marches/WorldMapMarchController.h"

#include <cmath>

#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "scene/properties/values/DataReaderProperty.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/TileType.h"
#include "worldmap/core/TileModelManager.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/TileMath.h"

namespace {

// The side of the square that a march's target takes up.
int32_t TargetSize(EnumTileType type) {
    switch (type) {
        case EnumTileType::City:
        case EnumTileType::Trebuchet:
        case EnumTileType::WareHouse: return 2;
        case EnumTileType::Throne: return 3;
        default: return 1;
    }
}

}  // namespace

void WorldMapMarchController::ProcessTileUpdate(const SFSObject& tile) {
    // The manager reads through a reader, so the object is wrapped in one that lives until the
    // call ends.
    ParentSystem.Tiles().ParsePointRefresh(*Make<SFSDataReaderProperty>(tile), false);
}

int32_t WorldMapMarchController::GetMarchTime(RapidVector2Int source, RapidVector2Int target,
                                              WorldMarchTime_BuffParam march) const {
    Ptr<PlayerSystem> player = ParentSystem.Manager().Player();
    const float slowInRelic = player.WasSet() ? static_cast<float>(player->DataConfig.WorldMarchtime.K5) : 0;
    // Source and target are this method's own copies, so the caller's positions stay as they were.
    WorldMapSpec::CalcClosestMarchPosition(source, target, WorldMapSpec::MAIN_CITY_TILE_SIZE,
                                           TargetSize(march.TargetTileType));
    const TileMath::Road road = TileMath::CalcSegmentsWithRelic(source, target);
    int64_t sum = 0;
    // Starts at the second point, so a road of fewer than two points takes 0.
    for (size_t i = 1; i < road.count; ++i) {
        const RapidVector2Int a = road.points[i - 1], b = road.points[i], middle = (a + b) / 2;
        // The middle decides for the whole stretch, because its ends may lie on the relic's
        // border. This replaces any SlowDown that the caller has set.
        march.SlowDown = WorldMapSpec::IsTileInRelic(middle) ? slowInRelic : 1;
        sum += GetMarchTimeByDistance(std::sqrt(static_cast<float>((b - a).sqrMagnitude())), march);
    }
    return TruncateTo<int32_t>(static_cast<double>(sum));
}

int32_t WorldMapMarchController::GetMarchTimeByDistance(double distance, const WorldMarchTime_BuffParam& march) const {
    Ptr<PlayerSystem> player = ParentSystem.Manager().Player();
    if (!player.WasSet()) return 0;
    const auto& rates = player->DataConfig.WorldMarchtime;
    const bool isTrade = march.MarchMethod == EnumMarchMethodType::MethodWarehouse ||
                         march.MarchMethod == EnumMarchMethodType::MethodDeal;
    // The distance is raised to a power, so stretches don't add up like one road: with rate 10 and
    // power 2, two stretches of 5 give 250 each, but one of 10 gives 1000.
    const int32_t base = Truncate32((isTrade ? rates.K4 : rates.K2) * std::pow(distance, rates.K1));
    return ParentSystem.Manager().BuffComputation()->GetAttributeValue(AttributeType::WorldMarchTime, base, &march);
}
