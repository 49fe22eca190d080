#include "engine/world/TileGrid.h"

#include "engine/world/SpriteRenderer.h"

RapidVector2Int TileGrid::WorldToCell(const Vector3& place) const {
    Vector3 local = GetNode()->LocalPoint(place);
    Vector2 step = CellSize + CellGap;
    return {static_cast<int32_t>(std::floor(local.x / step.x)), static_cast<int32_t>(std::floor(local.z / step.y))};
}

Vector3 TileGrid::CellToLocal(RapidVector2Int cell, float height) const {
    Vector2 step = CellSize + CellGap;
    return {cell.x * step.x, height, cell.y * step.y};
}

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
    Bounds bounds{GetNode()->Position(), {}};
    Ptr<TileGrid> grid = GetNode()->GetAbove<TileGrid>();
    bool first = true;
    if (grid)
        for (const auto& [cell, picture] : tiles) {
            if (std::exchange(first, false)) bounds = {grid->CellToWorld(cell), {}};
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
        WorldPiece tile =
            SpritePiece(*picture, grid->GetNode()->ToWorld() * Matrix::Placed(middle, flat, Vector3::One), Color());
        // One piece for each texture.
        auto same = std::find_if(pieces.begin(), pieces.end(),
                                 [&](const WorldPiece& piece) { return piece.texture == tile.texture; });
        if (same == pieces.end()) {
            pieces.push_back(std::move(tile));
            continue;
        }
        int before = static_cast<int>(same->vertices.size());
        same->vertices.insert(same->vertices.end(), tile.vertices.begin(), tile.vertices.end());
        for (int corner : tile.triangles) same->triangles.push_back(before + corner);
    }
}
