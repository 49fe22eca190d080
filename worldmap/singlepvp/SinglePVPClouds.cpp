#include "worldmap/singlepvp/SinglePVPClouds.h"

#include <cmath>

#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/marches/MarchQueueEntry.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tiles/WorldMapTileController.h"

namespace {

constexpr int32_t March_Scout_Range = 3;

// The part of a position that stays clouded, at this distance from his explorer: at the edge of its sight, the outer
// half.
int32_t CalculateCloudStatus(RapidVector2Int offset) {
    using namespace SinglePVPCloudEnum;
    int32_t clouded = 0;
    if (std::abs(offset.x) == March_Scout_Range) clouded |= offset.x < 0 ? L_U | L_D : R_U | R_D;
    if (std::abs(offset.y) == March_Scout_Range) clouded |= offset.y < 0 ? L_U | R_U : L_D | R_D;
    return clouded;
}

bool IsExplorer(const MarchQueueEntry& march) {
    return march.IsMine() && march.MarchMethod == EnumMarchMethodType::MethodSinglePVP;
}

}  // namespace

int32_t WorldMapSinglePVPCloudController::CloudsAt(RapidVector2Int logic) const {
    const auto stored = mSeen.find(logic);
    return stored == mSeen.end() ? SinglePVPCloudEnum::Normal : stored->second;
}

// ---- where his explorer has been ----

void WorldMapSinglePVPCloudController::ParsePushInit(const SFSObject& data) {
    for (const SFSValue& point : data.GetSFSObject("b_r_e"))
        if (const auto time = ParseNumber<int64_t>(point.Key())) mScoutedPoints[*time] = point.ToLong();
}

void WorldMapSinglePVPCloudController::InitVisualField() {
    constexpr int64_t beforeAllMarches = 0;
    mScoutedPoints[beforeAllMarches] = mParentSystem.DataRef().SelfLocationId();
    RapidVector2Int lastPlace = mParentSystem.GetHomePosition();
    for (const auto& [time, locationId] : mScoutedPoints) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
        OpenPath(lastPlace, place);
        lastPlace = place;
    }
}

void WorldMapSinglePVPCloudController::AddScoutPointsByMarchEntry(const MarchQueueEntry& march) {
    if (!IsExplorer(march)) return;
    const bool hasArrived = march.MarchState == EnumMarchState::StateExplore;
    if (hasArrived || march.MarchState == EnumMarchState::StateMarch)
        mScoutedPoints[march.StartTime] = march.SrcLocationId;
    if (!hasArrived) return;
    ScoutAt(march, march.DstLocation());
    // If it was sped up on its way, the time when it should have arrived has a point, too.
    mScoutedPoints.erase(mScoutedPoints.upper_bound(march.EndTime.Value()), mScoutedPoints.end());
}

// The point stored for its arrival time moves along with it. In one frame it may move by more than a tile.
void WorldMapSinglePVPCloudController::ScoutAt(const MarchQueueEntry& march, RapidVector2Int logic) {
    if (!IsExplorer(march)) return;
    int64_t& lastPoint = mScoutedPoints.try_emplace(march.EndTime.Value(), march.SrcLocationId).first->second;
    const int64_t locationId = WorldMapSpec::LogicPositionToLocationId(logic);
    if (lastPoint == locationId) return;
    const RapidVector2Int lastPlace = WorldMapSpec::LocationIdToLogicPosition(lastPoint);
    lastPoint = locationId;
    OpenPath(lastPlace, logic);
}

void WorldMapSinglePVPCloudController::Clear() {
    mScoutedPoints.clear();
    mSeen.clear();
}

// ---- what it sees from there ----

void WorldMapSinglePVPCloudController::OpenPath(RapidVector2Int from, RapidVector2Int to) {
    OpenAround(from);
    const auto steps = Truncate32(std::ceil(std::sqrt((to - from).sqrMagnitude())));
    // As no position is negative, this rounds down in every direction.
    for (int32_t step = 1; step <= steps; ++step) OpenAround((from * (steps - step) + to * step) / steps);
}

void WorldMapSinglePVPCloudController::OpenAround(RapidVector2Int center) {
    for (int32_t x = -March_Scout_Range; x <= March_Scout_Range; ++x)
        for (int32_t y = -March_Scout_Range; y <= March_Scout_Range; ++y)
            Open(center + RapidVector2Int{x, y}, CalculateCloudStatus({x, y}));
}

// Once a quarter of a tile is clear, it stays so.
void WorldMapSinglePVPCloudController::Open(RapidVector2Int place, int32_t stillClouded) {
    if (!WorldMapSpec::IsTileInMap(place)) return;
    int32_t& clouds = mSeen.try_emplace(place, SinglePVPCloudEnum::Normal).first->second;
    const int32_t remaining = clouds & stillClouded;
    if (remaining == clouds) return;
    clouds = remaining;
    if (!mParentSystem.TargetLayer) return;
    mParentSystem.TargetLayer->OnCloudsChanged(place);
    if (remaining == 0) mParentSystem.TileController().AddOrUpdateTileRenderByLogicPosition(place);
}
