#pragma once
// Layouts for cases that the engine's groups don't know. So far, templates only have the first.

#include "engine/ui/layout/Layout.h"

// Its cells share the width of their row: so they also fill the wider pages of a tablet.
class FillingGrid : public GridLayout {
public:
    void PlaceChildren(int axis) override;
};

// A grid of fixed cells that grows into a corner's direction. Inactive children keep their cells.
class SimpleLayout : public LayoutController {
public:
    enum class Axis { Righ_Down = 0, Left_Down = 1, Righ_Top = 2, Left_Top = 3 };
    friend ENUM_NAMES(Axis, Righ_Down, Left_Down, Righ_Top, Left_Top);
    enum class AnchorCenter { None = 0, Horizontal = 1, Vertical = 2, Cross = 3 };  // what is centred on the origin
    friend ENUM_NAMES(AnchorCenter, None, Horizontal, Vertical, Cross);

    Axis Ranked = Axis::Righ_Down;
    AnchorCenter CenterPoint = AnchorCenter::None;
    Vector2 UnitSize{100, 100}, Space, Offset;
    int32_t fixedColumn = 0;                                     // below 1: a single row
    Function<Vector2, int32_t, Vector2> OnLayoutPositionModify;  // may move each cell

    void RecalculateLayout();
    void PlaceChildren(int axis) override {
        if (axis == 1) RecalculateLayout();  // once, in the last pass: it places along both
    }
    void ListFields(Fields& f) override;
};

// Children on an arc, smaller when there are more than fit. The owner calls UpdateLayout after changes.
class QuarterCircleLayout : public Component {
public:
    float childMaxRadius = 25, childMargin = 0.05f;
    float mLayoutRadius = 110, mLayoutStartDegreeAngle = 30, mLayoutEndDegreeAngle = 270;
    float mLayoutReverseWiseDirection = 1;  // 1: clockwise

    void UpdateLayout();
    void ListFields(Fields& f) override;
};

// The cells of a table's row: the first ones share a width of their own, the others what is left. A row grows with its
// highest cell.
class HorizontalAverageLayout : public Component {
public:
    float DefaultHeight = 0;  // least height

    void SetPreWidth(float preWidth, int32_t preCellCount);
    void SetWidthUnit(int32_t childCount);  // childCount: all cells; call SetPreWidth first
    void AddChild(Ptr<Node> child);         // in display order
    float GetMaxChildHeight() const;

    void OnLateUpdate() override;

private:
    float mLeadingWidth = 0, mCellWidth = 0;
    int32_t mLeadingCells = 0, mPasses = 0;
    int32_t mPlacedLeadingCells = 0, mPlacedOtherCells = 0;  // never reset: later cells follow the earlier ones
};
