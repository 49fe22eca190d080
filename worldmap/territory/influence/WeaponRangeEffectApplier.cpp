/*
 * Outlines the square that a weapon reaches, with one AreaRangeRender for each tile of its edge.
 * Update compares the wanted outline with the one shown, and if they differ, detaches all old
 * edges and makes new ones. mProperty and mLocation remember what is shown, so repeated calls with
 * the same values cost little.
 */
#include "worldmap/territory/influence/WeaponRangeEffectApplier.h"

#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"

namespace {

constexpr int32_t longestOutline = 100;  // limits the server's value, as each tile of the edge is an object

// Each tile once. A square whose side is 0 has none: its last tile lies before its first.
std::vector<RapidVector2Int> EdgeOf(const TileSquare& square) {
    const auto [first, last] = square;
    std::vector<RapidVector2Int> edge;
    for (int32_t x = first.x; x <= last.x; ++x) {
        edge.push_back({x, first.y});
        // In a square one tile high, this would list the row twice. With side 3, this loop gives 6
        // tiles and the next one 2, so 8 in all.
        if (last.y > first.y) edge.push_back({x, last.y});
    }
    for (int32_t y = first.y + 1; y < last.y; ++y) {
        edge.push_back({first.x, y});
        if (last.x > first.x) edge.push_back({last.x, y});
    }
    return edge;
}

}  // namespace

void WeaponRangeEffectApplier::Update(WorldMapSystem& system, RapidVector2Int location,
                                      const WeaponRangeRenderProperty& property) {
    using Side = RangeRenderDiretion;
    // Without a range nothing is drawn, so a new location alone doesn't matter.
    if (property == mProperty && (property.Range <= 0 || location == mLocation)) return;
    // Has to come before the assignments, as it resets mProperty.
    ClearEffect();
    mProperty = property;
    mLocation = location;
    const TileSquare square =
        WorldMapAllianceAreaInfluenceController::SquareOf(location, std::min(property.Range, longestOutline));
    for (const RapidVector2Int tile : EdgeOf(square)) {
        // A corner gets two sides, and a square of a single tile all four.
        const int32_t sides = (tile.x == square.First.x ? Side::Left : 0) |
                              (tile.x == square.Last.x ? Side::Right : 0) | (tile.y == square.First.y ? Side::Top : 0) |
                              (tile.y == square.Last.y ? Side::Bottom : 0);
        mEdges.emplace_back(Make<AreaRangeRender>(system))->AttachWithData(tile, {sides, property.IsSelf});
    }
}

void WeaponRangeEffectApplier::ClearEffect() {
    mProperty = {};
    for (const Ref<AreaRangeRender>& edge : std::exchange(mEdges, {})) edge->Detach();
}
