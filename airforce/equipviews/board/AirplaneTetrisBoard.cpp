/*
 * Draws a plane's board and its components as pieces made of square cells, and lets a finger move
 * one piece at a time. SetData rebuilds the pieces from the mounted components; after
 * EnableMoving, a press chooses a piece, a drag moves and tests it, and the release puts it down
 * or removes it. The chosen piece stays in mPieces too. LUCoord holds a piece's place in cells,
 * while its position on the screen runs free during a drag until Snap sets it from LUCoord.
 */
#include "airforce/equipviews/board/AirplaneTetrisBoard.h"

#include <cmath>
#include <set>

#include "engine/ui/Canvas.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"

namespace {

using TetrisController::CellSize;
using PieceState = AirplaneTetrisComponet::ComponetState;

class AirplaneTetisCell : public UIItem {
public:
    void Draw(Vector2 pos, TetrisBorder look, Color color, const std::string& icon = "") {
        SetPosition(pos);
        mImage->SetHotImageId(std::string(look.Sprite));
        mImage->SetColor(color);
        mImage->GetNode()->SetLocalRotation(Quaternion::Euler(0, 0, -look.Angle));
        mBlank->SetActive(!icon.empty());
        if (!icon.empty()) mToolIcon->SetHotImageId(icon);
    }

private:
    void OnBind(Binder& node) override { node("Image", mImage)("Blank", mBlank)("Blank/ToolIcon", mToolIcon); }

    Ref<UIHotImage> mImage, mToolIcon;
    Ref<Node> mBlank;
};

// Gaps in a shape get no item, and the other cells keep their own pos, so the outline doesn't
// close up.
std::vector<AirplaneTetrisCellData> PresentCells(const TetrisShape& shape) {
    std::vector<AirplaneTetrisCellData> cells = shape.Cells();
    std::erase_if(cells, [](const auto& cell) { return cell.state == EnumTetrisState::TS_NONE; });
    return cells;
}

Vector2 CentreOfCell(const TetrisShape& shape, TetrisShape::Cell cell) {
    return TetrisController::_DIS(cell.first, cell.second, shape.Width, shape.Height) * CellSize;
}

// For an even size, the upper or left one of the two middle cells.
TetrisShape::Cell MiddleCell(const TetrisShape& shape) { return {(shape.Height + 1) / 2, (shape.Width + 1) / 2}; }

}  // namespace

// ---- a piece ----

void AirplaneTetrisComponet::SetData(const Ref<AirforceComponentInfo>& info, TetrisShape shape) {
    Info = info;
    Shape = std::move(shape);
    changeComponetState(PieceState::PLACED_IN_BOARD);
}

void AirplaneTetrisComponet::changeComponetState(ComponetState state) {
    mState = state;
    ShowItems<AirplaneTetisCell>(
        Root(), PresentCells(Shape), [=](AirplaneTetisCell& cell, const AirplaneTetrisCellData& data) {
            if (state == PieceState::PLACED_IN_BOARD)
                return cell.Draw(data.pos, data.bgAdjace, Color::FromHex(0xffffffff), data.toolIcon);
            cell.Draw(data.pos, {"tetris_insert_bg"},
                      Color::FromHex(state == PieceState::CHOOSED_CAN_PLACED ? 0x00ff00ff : 0xff0000ff));
        });
}

// The shape's own cell (1, 1) lies on LUCoord, hence the - 1: with LUCoord (2, 3), own cell (1, 2)
// covers (2, 4). The result can hold cells outside the board.
std::vector<TetrisShape::Cell> AirplaneTetrisComponet::CoveredCells() const {
    std::vector<TetrisShape::Cell> cells;
    for (const auto& [row, column] : Shape.Grids)
        if (Shape.Has(row, column)) cells.emplace_back(LUCoord.first + row - 1, LUCoord.second + column - 1);
    return cells;
}

// ---- the board ----

void AirplaneTetrisBoard::OnBind(Binder& node) {
    node("NodeTrans", mScaledPart);
    node("NodeTrans/m_layerBoard", mCells);
    node("NodeTrans/m_layerComponet", mComponentLayer);
}

void AirplaneTetrisBoard::SetData(TetrisShape board, const RefList<AirforceComponentInfo>& mounted) {
    mShape = std::move(board);
    const Vector2 room = GetSize();
    // The tighter direction decides, so that the whole board fits: in a room of 400 by 300, a
    // board of 5 by 5 gets min(80, 60) = 60 units a cell. The lower limit of 1 prevents a division
    // by zero.
    const float scale = std::min(room.x / static_cast<float>(std::max(mShape.Width, 1)),
                                 room.y / static_cast<float>(std::max(mShape.Height, 1))) /
                        CellSize;
    mScaledPart->SetLocalScale({scale, scale, 1});
    ShowItems<AirplaneTetisCell>(mCells, PresentCells(mShape),
                                 [](AirplaneTetisCell& cell, const AirplaneTetrisCellData& data) {
                                     cell.Draw(data.pos, {"tetrisborad_cell_bg"}, Color::FromHex(0xffffffff));
                                 });

    while (!mPieces.empty()) removeComponet(mPieces.back());
    for (const Ref<AirforceComponentInfo>& info : mounted) {
        const Piece piece = CreateComponent(info);
        if (!piece) continue;
        // The server has checked the piece: here only its middle cell must lie on the board.
        // Nothing is added to x and y before they are known to be small.
        const auto [row, column] = MiddleCell(piece->Shape);
        // For a board 5 high and a piece 3 high, row is 2 and x may be 0 to 4, which puts the
        // middle cell in rows 1 to 5. Gaps inside the board's rectangle don't count here.
        if (info->x > 1 - row && info->x <= mShape.Height + 1 - row && info->y > 1 - column &&
            info->y <= mShape.Width + 1 - column)
            Snap(*piece, {info->x, info->y});
        else
            removeComponet(piece);
    }
    OnChanged();
}

AirplaneTetrisBoard::Piece AirplaneTetrisBoard::CreateComponent(const Ref<AirforceComponentInfo>& info) {
    const std::optional<TetrisShape> shape = TetrisController::createTetrisComponet(*info->Config);
    if (!shape) return nullptr;
    const Piece piece = mPieces.emplace_back(AddSubitemToNode<AirplaneTetrisComponet>(mComponentLayer));
    piece->SetData(info, *shape);
    return piece;
}

void AirplaneTetrisBoard::addComponet(const Ref<AirforceComponentInfo>& info) {
    const Piece piece = CreateComponent(info);
    if (!piece) return;
    // Comes after the check of the new piece, so a component without a shape leaves the old choice
    // in place.
    if (mChosen) removeComponet(mChosen);
    mChosen = piece;
    const TetrisShape::Cell middle = MiddleCell(mShape), own = MiddleCell(piece->Shape);
    // On a board of 5 by 5 the middle is (3, 3) and that of a 3 by 3 piece is (2, 2), so the
    // corner goes to (2, 2).
    Snap(*piece, {middle.first - own.first + 1, middle.second - own.second + 1});
    ShowWhetherChosenFits();
    OnChanged();
}

// Takes the piece by value, because callers pass mPieces.back() or mChosen itself, and both change
// here before the last use. It leaves OnChanged to the callers, who call it once the board is
// complete.
void AirplaneTetrisBoard::removeComponet(Piece piece) {
    if (piece == mChosen) mChosen = nullptr;
    std::erase(mPieces, piece);
    DestoryItem(piece);
}

// Each centre is measured from the middle of its own rectangle, so the difference is where the
// piece's middle must lie for its cell (1, 1) to cover corner.
void AirplaneTetrisBoard::Snap(AirplaneTetrisComponet& piece, TetrisShape::Cell corner) const {
    piece.LUCoord = corner;
    piece.SetPosition(CentreOfCell(mShape, corner) - CentreOfCell(piece.Shape, {1, 1}));
}

void AirplaneTetrisBoard::ShowWhetherChosenFits() {
    std::set<TetrisShape::Cell> takenCells;
    // The chosen piece is left out, or it would block itself. There must be a chosen piece when
    // this is called.
    for (const Piece& other : mPieces)
        if (other != mChosen)
            for (const TetrisShape::Cell& cell : other->CoveredCells()) takenCells.insert(cell);
    const bool fits = std::ranges::all_of(mChosen->CoveredCells(), [&](const TetrisShape::Cell& cell) {
        return mShape.Has(cell.first, cell.second) && !takenCells.contains(cell);
    });
    const PieceState state = fits ? PieceState::CHOOSED_CAN_PLACED : PieceState::CHOOSED_CANNOT_PLACED;
    // This runs at every drag event, so the cells are redrawn only when the answer changes.
    if (state != mChosen->getComponetState()) mChosen->changeComponetState(state);
}

void AirplaneTetrisBoard::PlaceChosen() {
    // Emptied before OnChanged, so that listeners already see the board without a choice.
    const Piece piece = std::exchange(mChosen, nullptr);
    if (!piece) return;
    if (piece->getComponetState() == PieceState::CHOOSED_CANNOT_PLACED) {
        removeComponet(piece);
    } else {
        // A drag can leave the piece between cells; this moves it onto the cells that were tested.
        Snap(*piece, piece->LUCoord);
        piece->changeComponetState(PieceState::PLACED_IN_BOARD);
    }
    OnChanged();
}

// ---- fingers. Points are those of the pieces' layer, so that a piece stays under the finger at any scale ----

void AirplaneTetrisBoard::EnableMoving() {
    const Ptr<UGUIEventDrag> finger = UGUIEvents::GetDrag(Root());
    finger->onPointerDown = {this, &AirplaneTetrisBoard::OnPress};
    finger->onDrag = {this, &AirplaneTetrisBoard::OnDrag};
    // The release places whatever is chosen, so a mere tap on the board also settles a piece from
    // addComponet.
    finger->onPointerUp = {this, [this](PointerEvent*) { PlaceChosen(); }};
}

// A point on the line between two cells belongs to the right or the upper one.
TetrisShape::Cell AirplaneTetrisBoard::CellAt(Vector2 point) const {
    const auto cellsFromEdge = [](float place, int32_t count) {
        return static_cast<int32_t>(std::floor(place / CellSize + static_cast<float>(count) / 2));
    };
    // Points count from the board's middle with y upwards. On a board 3 high, y = 0 gives
    // floor(1.5) = 1 and so row 3 - 1 = 2. A plain cast would turn -0.5 into 0 and pull points
    // just outside the board into it; floor gives -1.
    return {mShape.Height - cellsFromEdge(point.y, mShape.Height), cellsFromEdge(point.x, mShape.Width) + 1};
}

void AirplaneTetrisBoard::OnPress(PointerEvent* event) {
    Vector2 point;
    if (!event || !Canvas::LocalPoint(mComponentLayer, event->Position, point)) return;
    if (!mChosen) {  // a chosen piece follows any finger on the board
        const auto hit = std::ranges::find_if(
            mPieces, [&](const Piece& piece) { return std::ranges::count(piece->CoveredCells(), CellAt(point)) > 0; });
        if (hit == mPieces.end()) return;
        mChosen = *hit;
        mChosen->SetAsTopUI();
        mChosen->changeComponetState(PieceState::CHOOSED_CAN_PLACED);
        OnChanged();
    }
    // Without this distance, the piece's middle would jump to the finger at the first drag.
    mGrip = mChosen->GetPosition() - point;
}

void AirplaneTetrisBoard::OnDrag(PointerEvent* event) {
    Vector2 point;
    if (!mChosen || !event || !Canvas::LocalPoint(mComponentLayer, event->Position, point)) return;
    mChosen->SetPosition(point + mGrip);
    // The board's cell under the centre of the piece's own cell (1, 1) becomes its corner, which
    // undoes the sum in Snap.
    mChosen->LUCoord = CellAt(point + mGrip + CentreOfCell(mChosen->Shape, {1, 1}));
    ShowWhetherChosenFits();
}
