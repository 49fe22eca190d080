#pragma once
// Flat ground of many equal cells. Cells lie in the grid's ground plane: x along its x axis and y along its z axis.

#include <unordered_map>

#include "engine/draw/Sprite.h"
#include "engine/world/WorldRenderer.h"

struct Cell {
    int32_t x = 0, y = 0;
    bool operator==(const Cell&) const = default;
};

class TileGrid : public Component {
public:
    Vector2 CellSize{1, 1}, CellGap;

    Cell WorldToCell(const Vector3& place) const;
    // The corner where a cell begins; a height stands above the plane.
    Vector3 CellToLocal(Cell cell, float height = 0) const;
    Vector3 CellToWorld(Cell cell, float height = 0) const { return GetNode()->WorldPoint(CellToLocal(cell, height)); }

    void ListFields(Fields& f) override { f("cellSize", CellSize)("cellGap", CellGap); }
};

// One layer of pictures on the grid above it, each in the middle of its cell.
class TileLayerRenderer : public WorldRenderer {
public:
    void SetTile(Cell cell, Ptr<Sprite> picture);  // none takes it away
    Ptr<Sprite> GetTile(Cell cell) const;
    size_t TileCount() const { return tiles.size(); }
    void ClearTiles() { tiles.clear(); }

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;

private:
    struct Hash {
        size_t operator()(Cell cell) const {
            return std::hash<uint64_t>()(static_cast<uint64_t>(static_cast<uint32_t>(cell.x)) << 32 |
                                         static_cast<uint32_t>(cell.y));
        }
    };
    std::unordered_map<Cell, Ref<Sprite>, Hash> tiles;
};
