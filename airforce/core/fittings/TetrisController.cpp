/*
 * Turns table rows for boards and components into a TetrisShape, and the shape into cells that can
 * be drawn. ShapeOf reads the size and the cells, AdjacencyAt finds which neighbours belong to the
 * shape, and Cells joins position, border and icon for each place of the rectangle, holes
 * included.
 */
#include "airforce/core/fittings/TetrisController.h"

#include <algorithm>

#include "engine/text/Parse.h"

bool TetrisShape::Has(int32_t row, int32_t column) const {
    return row >= 1 && row <= Height && column >= 1 && column <= Width && std::ranges::count(Grids, Cell(row, column));
}

int32_t TetrisShape::AdjacencyAt(int32_t row, int32_t column) const {
    if (!Has(row, column)) return TA_N;
    // Has gives a bool, so each product is 0 or one flag: in a shape of (1,1) and (1,2), the first
    // cell gets 4096 for its right neighbour and the second 16 for its left.
    return Has(row - 1, column) * TA_U | Has(row, column - 1) * TA_L | Has(row + 1, column) * TA_D |
           Has(row, column + 1) * TA_R;
}

std::vector<AirplaneTetrisCellData> TetrisShape::Cells() const {
    using namespace TetrisController;
    std::vector<AirplaneTetrisCellData> cells;
    for (int32_t row = 1; row <= Height; ++row)
        for (int32_t column = 1; column <= Width; ++column) {
            const int32_t flags = AdjacencyAt(row, column);
            // On a board IconCell stays (0,0), which no cell matches, as rows start at 1.
            cells.push_back({row, column, _DIS(row, column, Width, Height) * CellSize,
                             Has(row, column) ? EnumTetrisState::TS_FREE : EnumTetrisState::TS_NONE, flags,
                             getIconFromAdjacency(flags), Cell(row, column) == IconCell ? Icon : ""});
        }
    return cells;
}

namespace TetrisController {

Vector2 _DIS(int32_t vIndex, int32_t hIndex, int32_t hCount, int32_t vCount) {
    // In a shape 3 wide and 2 high, cell (1,1) gives (2-3-1)/2 = -1 and (2+1-2)/2 = 0.5; the cast
    // to float keeps the halves.
    return {static_cast<float>(2 * hIndex - hCount - 1) / 2, static_cast<float>(vCount + 1 - 2 * vIndex) / 2};
}

TetrisBorder getIconFromAdjacency(int32_t flags) {
    // The first rule whose sides are all present wins, so rules with more sides must stand first.
    // Up and left (17) fail those of four and three sides and match the corner at 180.
    constexpr std::pair<int32_t, TetrisBorder> rules[] = {
        {TA_U | TA_L | TA_D | TA_R, {"tetris_insert_u_l_d_r", 0}},
        {TA_L | TA_D | TA_R, {"tetris_insert_l_d_r", 0}},
        {TA_U | TA_L | TA_D, {"tetris_insert_l_d_r", 90}},
        {TA_U | TA_L | TA_R, {"tetris_insert_l_d_r", 180}},
        {TA_U | TA_D | TA_R, {"tetris_insert_l_d_r", 270}},
        {TA_D | TA_R, {"tetris_insert_d_r", 0}},
        {TA_L | TA_D, {"tetris_insert_d_r", 90}},
        {TA_U | TA_L, {"tetris_insert_d_r", 180}},
        {TA_U | TA_R, {"tetris_insert_d_r", 270}},
        {TA_L | TA_R, {"tetris_insert_l_r", 0}},
        {TA_U | TA_D, {"tetris_insert_l_r", 90}},
        {TA_U, {"tetris_insert_u", 0}},
        {TA_R, {"tetris_insert_u", 90}},
        {TA_D, {"tetris_insert_u", 180}},
        {TA_L, {"tetris_insert_u", 270}},
    };
    for (const auto& [sides, border] : rules)
        if ((flags & sides) == sides) return border;
    return {"tetris_insert"};
}

namespace {

template <class Row>
std::optional<TetrisShape> ShapeOf(Ptr<const Row> row) {
    // Max_Size is height, then width: {2, 3} means two rows of three.
    if (!row || row->Max_Size.size() != 2) return {};
    return TetrisShape{row->Max_Size[1], row->Max_Size[0], ParsePairs(row->Grids, ';', ',')};
}

}  // namespace

std::optional<TetrisShape> GetTetrisBoardData(Ptr<const Tetris_BoardConfigLine> row) { return ShapeOf(row); }

std::optional<TetrisShape> createTetrisBoard(int32_t boardId) {
    return ShapeOf(Tetris_BoardConfig::LastBy<&Tetris_BoardConfigLine::Board_Id>(boardId));
}

std::optional<TetrisShape> createTetrisComponet(const Tetris_MaterialConfigLine& material) {
    const auto row = Tetris_ComponentConfig::GetDataById(material.Type_Componet);
    std::optional<TetrisShape> shape = ShapeOf(row);
    // A shape proves that the row exists, so Icon_Pos can be read.
    if (shape && row->Icon_Pos.size() >= 2) {
        shape->IconCell = {row->Icon_Pos[0], row->Icon_Pos[1]};
        shape->Icon = material.Icon;
    }
    return shape;
}

}  // namespace TetrisController
