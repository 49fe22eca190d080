#include "worldmap/territory/influence/WeaponRangeEffectApplier.h"

#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"

namespace {

constexpr int32_t longestEdge = 100;  // limits the server's value, as each tile of the edge is an object

}  // namespace

void WeaponRangeEffectApplier::Update(WorldMapSystem& system, RapidVector2Int location,
                                      const WeaponRangeRenderProperty& property) {
    using Side = RangeRenderDiretion;
    if (property == mProperty && (property.Range <= 0 || location == mLocation)) return;
    ClearEffect();
    mProperty = property;
    mLocation = location;
    // A side of 0 has no tiles: last lies before first.
    const auto [first, last] =
        WorldMapAllianceAreaInfluenceController::SquareOf(location, std::min(property.Range, longestEdge));
    const auto draw = [&](RapidVector2Int tile) {
        const int32_t sides = (tile.x == first.x ? Side::Left : 0) | (tile.x == last.x ? Side::Right : 0) |
                              (tile.y == first.y ? Side::Top : 0) | (tile.y == last.y ? Side::Bottom : 0);
        mEdges.emplace_back(Make<AreaRangeRender>(system))->AttachWithData(tile, {sides, property.IsSelf});
    };
    for (int32_t x = first.x; x <= last.x; ++x) {
        draw({x, first.y});
        if (last.y > first.y) draw({x, last.y});
    }
    for (int32_t y = first.y + 1; y < last.y; ++y) {
        draw({first.x, y});
        if (last.x > first.x) draw({last.x, y});
    }
}

void WeaponRangeEffectApplier::ClearEffect() {
    mProperty = {};
    for (const Ref<AreaRangeRender>& edge : std::exchange(mEdges, {})) edge->Detach();
}
