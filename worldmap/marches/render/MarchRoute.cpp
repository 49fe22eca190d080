#include "worldmap/marches/render/MarchRoute.h"

#include "engine/math/Round.h"
#include "scene/camera/CameraProbe.h"
#include "worldmap/marches/MarchQueueEntry.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

// The ends of a way, and between them where it crosses the edges of the relic's zone. That lies in the middle of the
// map, and so has the same edges in the world, although one axis is turned round. It reaches to the far edge of its
// last tile: hence the + 1.
std::vector<Vector3> CutAtRelicZone(const Vector3& from, const Vector3& to) {
    constexpr float low = WorldMapSpec::RELIC_TILE_LOGIC_START, high = WorldMapSpec::RELIC_TILE_LOGIC_END + 1;
    constexpr Vector2 corners[] = {{low, high}, {low, low}, {high, low}, {high, high}};
    std::vector<Vector3> points{from};
    for (size_t i = 0; i < std::size(corners); ++i)
        if (Vector2 crossing; CameraProbeProperty::LineSegementsIntersect(
                {from.x, from.z}, {to.x, to.z}, corners[i], corners[(i + 1) % std::size(corners)], crossing))
            points.push_back({crossing.x, from.y, crossing.y});
    std::ranges::sort(points, {}, [&](const Vector3& point) { return Distance(point, from); });
    points.push_back(to);
    return points;
}

}  // namespace

MarchRoute::MarchRoute(const Vector3& from, const Vector3& to, double relicSlowDown) : mKeys{{from, 0}} {
    float time = 0;
    for (const Vector3& point : CutAtRelicZone(from, to)) {
        const Vector3 lastPoint = mKeys.back().place, middle = (lastPoint + point) * 0.5f;
        const bool isSlow =
            relicSlowDown > 0 && WorldMapSpec::IsTileInRelic({Truncate32(middle.x), Truncate32(middle.z)});
        const float duration = Distance(lastPoint, point) * (isSlow ? static_cast<float>(relicSlowDown) : 1);
        if (duration <= 0) continue;
        time += duration;
        mKeys.push_back({point, time});
    }
    if (time > 0)
        for (Key& key : mKeys) key.ratio /= time;
}

Vector3 MarchRoute::LerpPosition(float ratio) const {
    for (size_t i = 1; i < mKeys.size(); ++i) {
        const Key &a = mKeys[i - 1], &b = mKeys[i];
        if (ratio < b.ratio) return Lerp(a.place, b.place, (ratio - a.ratio) / (b.ratio - a.ratio));
    }
    return mKeys.back().place;
}

Vector3 MarchRoute::EndAt(const BigMapLayer& map, int64_t locationId, EnumTileType type) {
    constexpr float height = 0.15f;
    return map.GetTileCenterInWorld(WorldMapSpec::LocationIdToLogicPosition(locationId),
                                    WorldMapSpec::GetTileLength(type), height);
}

std::pair<Vector3, Vector3> MarchRoute::EndsOf(const BigMapLayer& map, const MarchQueueEntry& march) {
    // On the way home the two places are exchanged, but DstTileType is still that of the target.
    const bool goesHome = march.MarchState == EnumMarchState::StateReturn;
    return {EndAt(map, march.SrcLocationId, goesHome ? march.DstTileType : EnumTileType::City),
            EndAt(map, march.DstLocationId, goesHome ? EnumTileType::City : march.DstTileType)};
}
