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

    AirplaneTetrisComponet() { SetAsset("airplanesystem"); }
    void SetData(const Ref<AirforceComponentInfo>& info, TetrisShape shape);
    void changeComponetState(ComponetState state);
    ComponetState getComponetState() const { return m_state; }
    std::vector<TetrisShape::Cell> CoveredCells() const;  // of the board

    Ref<AirforceComponentInfo> Info;
    TetrisShape Shape;
    TetrisShape::Cell LUCoord;  // the board's cell under the upper left corner of its rectangle

private:
    ComponetState m_state = ComponetState::PLACED_IN_BOARD;
};

// It is bound over the room that it may take. It changes no component: its owner reads the pieces.
class AirplaneTetrisBoard : public UIItem {
public:
    using Piece = Ref<AirplaneTetrisComponet>;

    Callback<> OnChanged;  // a piece came, went, was picked up or put down

    void SetData(TetrisShape board, const RefList<AirforceComponentInfo>& mounted);
    void EnableMoving();
    void addComponet(const Ref<AirforceComponentInfo>& info);  // in the middle, in place of the chosen one
    void PlaceChosen();                                        // where it lies; it goes if it may not lie there

    const RefList<AirplaneTetrisComponet>& getAllComponets() const { return m_componetCells; }
    const Piece& TouchingComponet() const { return m_touchingComponet; }  // chosen, and not placed yet

private:
    void OnBind(Binder& node) override;
    Piece CreateComponent(const Ref<AirforceComponentInfo>& info);  // none for one without a shape
    void removeComponet(Piece piece);
    void Snap(AirplaneTetrisComponet& piece, TetrisShape::Cell corner) const;
    void JudgeChosen();
    TetrisShape::Cell CellAt(Vector2 point) const;  // also beyond the board
    void OnPress(PointerEvent* event);
    void OnDrag(PointerEvent* event);

    Ref<Node> mNodeTrans, m_layerBoard, m_layerComponet;
    TetrisShape mShape;
    RefList<AirplaneTetrisComponet> m_componetCells;
    Piece m_touchingComponet;
    Vector2 mGrip;  // from the finger to the chosen piece
};
