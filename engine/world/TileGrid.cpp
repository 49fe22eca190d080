/*
 * Converts between places and the cells of a flat grid, and paints a layer of sprites on those
 * cells. The grid is looked up from the layer's node each time; without one the layer paints
 * nothing and its bounds are a single point. Paint gathers tiles of the same texture in one piece,
 * so a ground of few textures becomes a few large meshes.
 */
#include "engine/world/TileGrid.h"

#include "engine/math/Round.h"
#include "engine/world/SpriteRenderer.h"

namespace {

// The piece that shows a texture; a new one if there is none yet.
WorldPiece& PieceWith(const Ref<Texture>& texture, std::vector<WorldPiece>& pieces) {
    const auto found =
        std::find_if(pieces.begin(), pieces.end(), [&](const WorldPiece& piece) { return piece.texture == texture; });
    if (found != pieces.end()) return *found;
    pieces.emplace_back().texture = texture;
    return pieces.back();
}

}  // namespace

RapidVector2Int TileGrid::WorldToCell(const Vector3& place) const {
    Vector3 local = GetNode()->LocalPoint(place);
    Vector2 step = CellSize + CellGap;
    // Rounding down rather than towards zero keeps the cells around the origin equal in size. With
    // cells of 1 and gaps of 0.2, x -0.5 is in cell -1, and x 1.1, in the gap, still belongs to
    // cell 0.
    return {Truncate32(std::floor(local.x / step.x)), Truncate32(std::floor(local.z / step.y))};
}

Vector3 TileGrid::CellToLocal(RapidVector2Int cell, float height) const {
    Vector2 step = CellSize + CellGap;
    return {cell.x * step.x, height, cell.y * step.y};
}

// Erasing instead of storing null lets Paint use the stored pictures without a test.
void TileLayerRenderer::SetTile(RapidVector2Int cell, Ptr<Sprite> picture) {
    if (picture)
        tiles[cell] = picture;
    else
        tiles.erase(cell);
}

Ptr<Sprite> TileLayerRenderer::GetTile(RapidVector2Int cell) const {
    auto found = tiles.find(cell);
    return found == tiles.end() ? nullptr : Ptr<Sprite>(found->second);
}

Bounds TileLayerRenderer::WorldBounds() const {
    Ptr<TileGrid> grid = GetNode()->GetAbove<TileGrid>();
    if (!grid || tiles.empty()) return {GetNode()->Position(), {}};
    Bounds bounds{grid->CellToWorld(tiles.begin()->first), {}};
    for (const auto& [cell, picture] : tiles) {
        bounds.Encapsulate(grid->CellToWorld(cell));
        bounds.Encapsulate(grid->CellToWorld({cell.x + 1, cell.y + 1}));
    }
    return bounds;
}

void TileLayerRenderer::Paint(const Camera&, std::vector<WorldPiece>& pieces) const {
    Ptr<TileGrid> grid = GetNode()->GetAbove<TileGrid>();
    if (!grid) return;
    Quaternion flat = Quaternion::Euler(90, 0, 0);  // a sprite's up is the ground's z
    for (const auto& [cell, picture] : tiles) {
        Vector3 middle = grid->CellToLocal(cell) + Vector3(grid->CellSize.x / 2, 0, grid->CellSize.y / 2);
        const WorldPiece tile =
            SpritePiece(*picture, grid->GetNode()->ToWorld() * Matrix::Placed(middle, flat, Vector3::One), Color());
        WorldPiece& all = PieceWith(tile.texture, pieces);
        // The tile's corners count from 0, so they are shifted by the number of vertices already
        // there.
        const int first = static_cast<int>(all.vertices.size());
        all.vertices.insert(all.vertices.end(), tile.vertices.begin(), tile.vertices.end());
        for (int corner : tile.triangles) all.triangles.push_back(first + corner);
    }
}
