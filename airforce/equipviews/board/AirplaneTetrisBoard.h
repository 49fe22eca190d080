#pragma once
// A plane's board with the components on it. Rows count downwards and columns to the right, both from 1.

#include "airforce/core/fittings/Components.h"
#include "airforce/core/fittings/TetrisController.h"
#include "ui/core/UIObject.h"

struct PointerEvent;

// A component, drawn as its shape.
class AirplaneTetrisComponet : public UIItem {
public:
    enum class ComponetState { CHOOSED_CAN_PLACED = 1, CHOOSED_CANNOT_PLACED, PLACED_IN_BOARD };

    void SetData(const Ref<AirforceComponentInfo>& info, TetrisShape shape);
    void changeComponetState(ComponetState state);
    ComponetState getComponetState() const { return mState; }
    std::vector<TetrisShape::Cell> CoveredCells() const;  // the board's cells under it

    Ref<AirforceComponentInfo> Info;
    TetrisShape Shape;
    TetrisShape::Cell LUCoord;  // the board's cell under the upper left corner of its rectangle

private:
    ComponetState mState = ComponetState::PLACED_IN_BOARD;
};

// Bind it over the space that it may fill. It doesn't change the components: its owner reads the places of the pieces.
class AirplaneTetrisBoard : public UIItem {
public:
    using Piece = Ref<AirplaneTetrisComponet>;

    Callback<> OnChanged;  // a piece came, went, was picked up or put down

    void SetData(TetrisShape board, const RefList<AirforceComponentInfo>& mounted);
    void EnableMoving();
    void addComponet(const Ref<AirforceComponentInfo>& info);  // in the middle; replaces the chosen piece
    void PlaceChosen();                                        // where it is, or removes it if it doesn't fit there

    const RefList<AirplaneTetrisComponet>& getAllComponets() const { return mPieces; }
    const Piece& TouchingComponet() const { return mChosen; }  // chosen, and not placed yet

private:
    void OnBind(Binder& node) override;
    Piece CreateComponent(const Ref<AirforceComponentInfo>& info);  // null for a component without a shape
    void removeComponet(Piece piece);
    void Snap(AirplaneTetrisComponet& piece, TetrisShape::Cell corner) const;
    void ShowWhetherChosenFits();
    TetrisShape::Cell CellAt(Vector2 point) const;  // may be outside the board
    void OnPress(PointerEvent* event);
    void OnDrag(PointerEvent* event);

    Ref<Node> mScaledPart, mCells, mComponentLayer;
    TetrisShape mShape;
    RefList<AirplaneTetrisComponet> mPieces;
    Piece mChosen;
    Vector2 mGrip;  // from the finger to the chosen piece
};
