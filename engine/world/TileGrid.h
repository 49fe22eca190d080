#pragma once
// Flat ground of many equal cells. Cells lie in the grid's ground plane: x along its x axis and y along its z axis.

#include <unordered_map>

#include "engine/draw/Sprite.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/world/WorldRenderer.h"

class TileGrid : public Component {
public:
    Vector2 CellSize{1, 1}, CellGap;

    RapidVector2Int WorldToCell(const Vector3& place) const;
    // The corner where a cell begins; `height` is measured up from the plane.
    Vector3 CellToLocal(RapidVector2Int cell, float height = 0) const;
    Vector3 CellToWorld(RapidVector2Int cell, float height = 0) const {
        return GetNode()->WorldPoint(CellToLocal(cell, height));
    }

    void ListFields(Fields& f) override { f("cellSize", CellSize)("cellGap", CellGap); }
};

// One layer of pictures on the grid of a parent node, each in the middle of its cell.
class TileLayerRenderer : public WorldRenderer {
public:
    void SetTile(RapidVector2Int cell, Ptr<Sprite> picture);  // null removes it
    Ptr<Sprite> GetTile(RapidVector2Int cell) const;
    size_t TileCount() const { return tiles.size(); }
    void ClearTiles() { tiles.clear(); }

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;

private:
    std::unordered_map<RapidVector2Int, Ref<Sprite>> tiles;
};
