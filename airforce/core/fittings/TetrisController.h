#pragma once
// The geometry of boards and of the components on them. Rows count downwards and columns to the right, both from 1.

#include "config/combat/PlaneTables.h"
#include "engine/math/Vector.h"

enum EnumTetrisAdjacency : int32_t { TA_N = 0, TA_U = 1, TA_L = 16, TA_D = 256, TA_R = 4096 };
// A shape's cells are only NONE or FREE: nothing sets the others yet.
enum class EnumTetrisState { TS_NONE = -1, TS_FREE, TS_OCCUPY, TS_INVALID };

struct TetrisBorder {
    std::string_view Sprite;
    float Angle = 0;  // clockwise
};

struct AirplaneTetrisCellData {
    int32_t gridVertical = 0, gridHorizontal = 0;  // row, column; nobody reads them
    Vector2 pos;                                   // of its centre, relative to the shape's centre
    EnumTetrisState state = EnumTetrisState::TS_NONE;
    int32_t adjace = TA_N;  // which neighbours belong to the shape; bgAdjace is the border that follows from it
    TetrisBorder bgAdjace;
    std::string toolIcon;  // the component's icon, set in one of its cells
};

struct TetrisShape {
    using Cell = std::pair<int32_t, int32_t>;  // row, column

    int32_t Width = 0, Height = 0;
    std::vector<Cell> Grids;  // usable on a board, covered by a component
    Cell IconCell;
    std::string Icon;

    bool Has(int32_t row, int32_t column) const;
    int32_t AdjacencyAt(int32_t row, int32_t column) const;
    std::vector<AirplaneTetrisCellData> Cells() const;  // of its whole rectangle, row by row
};

namespace TetrisController {

constexpr float CellSize = 114;

Vector2 _DIS(int32_t vIndex, int32_t hIndex, int32_t hCount, int32_t vCount);  // in cells from the centre, y up
TetrisBorder getIconFromAdjacency(int32_t flags);

// Empty if there is no row, or if its size isn't a height and a width.
std::optional<TetrisShape> GetTetrisBoardData(Ptr<const Tetris_BoardConfigLine> row);
std::optional<TetrisShape> createTetrisBoard(int32_t boardId);  // the last row with this id: its highest star
std::optional<TetrisShape> createTetrisComponet(const Tetris_MaterialConfigLine& material);

}  // namespace TetrisController
