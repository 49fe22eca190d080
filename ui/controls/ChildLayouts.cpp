/*
 * Places the children of a node in grids, on an arc or as the cells of a table's row. The two
 * grids do so when the layout system calls PlaceChildren, while the arc waits for its owner. The
 * row is built step by step: the leading width first, then the unit width derived from it, then
 * the cells one by one. After that it adjusts its parent's height during its first updates.
 */
#include "ui/controls/ChildLayouts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

// ---- grids ----

void FillingGrid::PlaceChildren(int axis) {
    constexpr float slack = 0.001f;  // rounding mustn't cost a cell that just fits
    const float least = CellSize.x, room = GetNode()->Size().x - PaddingAlong(0) + Spacing.x;
    // A spacing was added to the room because n cells have only n - 1 gaps. 500 wide with cells of
    // 200 and gaps of 20 gives 520 / 220, so 2 columns of 260 - 20 = 240.
    const float columns = std::max(std::floor((room + slack) / (least + Spacing.x)), 1.0f);
    CellSize.x = room / columns - Spacing.x;
    GridLayout::PlaceChildren(axis);
    // CellSize is the least width again; otherwise the next layout would start from the widened
    // cells and could lose columns.
    CellSize.x = least;
}

void SimpleLayout::RecalculateLayout() {
    const bool toLeft = Ranked == Axis::Left_Down || Ranked == Axis::Left_Top;
    const bool toTop = Ranked == Axis::Righ_Top || Ranked == Axis::Left_Top;
    const Vector2 direction{toLeft ? -1.0f : 1.0f, toTop ? 1.0f : -1.0f};
    const bool centersX = CenterPoint == AnchorCenter::Horizontal || CenterPoint == AnchorCenter::Cross;
    const bool centersY = CenterPoint == AnchorCenter::Vertical || CenterPoint == AnchorCenter::Cross;

    const std::vector<Ref<Node>> children = GetNode()->Children();
    const int32_t count = static_cast<int32_t>(children.size());
    const int32_t columns = fixedColumn >= 1 ? fixedColumn : std::max(count, 1);
    // Rounds up, so that a partly filled last row counts: 5 children in 2 columns make 3 rows.
    const int32_t rows = (count + columns - 1) / columns;
    const Vector2 pitch = UnitSize + Space;
    const Vector2 block = pitch * Vector2(columns, rows) - Space;
    // Places are the centres of cells, hence the half unit. Two centred cells of 100 without space
    // form a block of 200 and start at -100 + 50 = -50.
    const Vector2 start = Vector2(centersX ? -block.x / 2 : 0, centersY ? -block.y / 2 : 0) + UnitSize * 0.5f;
    for (int32_t i = 0; i < count; ++i) {
        Vector2 place = direction * (start + pitch * Vector2(i % columns, i / columns)) + Offset;
        if (OnLayoutPositionModify) place = OnLayoutPositionModify(i, place);
        children[i]->SetAnchoredPosition(place);
    }
}

void SimpleLayout::ListFields(Fields& f) {
    f("ranked", Ranked)("centerPoint", CenterPoint)("unitSize", UnitSize)("space", Space)("offset", Offset);
    f("fixedColumn", fixedColumn);
}

// ---- arc ----

void QuarterCircleLayout::UpdateLayout() {
    constexpr float pi = std::numbers::pi_v<float>, radians = pi / 180;
    const bool isClockwise = mLayoutReverseWiseDirection == 1;
    const float from = mLayoutStartDegreeAngle * radians, to = mLayoutEndDegreeAngle * radians;
    // Clockwise angles fall, so a full turn is added to the start: from 30 to 270 degrees the way
    // is 390 - 270 = 120.
    const float span = std::abs(isClockwise ? from + 2 * pi - to : to - from);
    const std::vector<Ref<Node>> children = GetNode()->Children();

    // The angle that one child takes up, margin included, as seen from the centre of the arc.
    float step = 2 * std::atan2(childMaxRadius * (1 + childMargin), mLayoutRadius), scale = 1;
    if (static_cast<float>(children.size()) > std::floor(span / step)) {
        step = span / static_cast<float>(children.size());
        // The step's formula solved for the radius, so that neighbours which moved closer together
        // keep their margin in proportion.
        scale = mLayoutRadius * std::tan(step / 2) / (1 + childMargin) / childMaxRadius;
    }
    float angle = from;
    for (const Ref<Node>& child : children) {
        child->SetAnchoredPosition({mLayoutRadius * std::cos(angle), mLayoutRadius * std::sin(angle)});
        child->SetLocalScale({scale, scale, scale});
        angle += isClockwise ? -step : step;
    }
}

void QuarterCircleLayout::ListFields(Fields& f) {
    f("childRadius", childMaxRadius)("childMargin", childMargin)("radius", mLayoutRadius);
    f("startAngle", mLayoutStartDegreeAngle)("endAngle", mLayoutEndDegreeAngle);
    f("direction", mLayoutReverseWiseDirection);
}

// ---- row of a table ----

void HorizontalAverageLayout::SetPreWidth(float preWidth, int32_t preCellCount) {
    mLeadingWidth = preWidth;
    mLeadingCells = preCellCount;
}

void HorizontalAverageLayout::SetWidthUnit(int32_t childCount) {
    // At least 1 as divisor, for rows that have nothing but leading cells.
    mCellWidth = (GetNode()->Size().x - mLeadingWidth) / static_cast<float>(std::max(childCount - mLeadingCells, 1));
}

void HorizontalAverageLayout::AddChild(Ptr<Node> child) {
    // Counts the children before the new one is attached, so this must come before SetParent.
    const bool isLeading = static_cast<int32_t>(GetNode()->ChildCount()) < mLeadingCells;
    const float width = isLeading ? mLeadingWidth / static_cast<float>(mLeadingCells) : mCellWidth;
    int32_t& placedCells = isLeading ? mPlacedLeadingCells : mPlacedOtherCells;
    const float x = (isLeading ? 0 : mLeadingWidth) + width * static_cast<float>(placedCells);
    ++placedCells;
    child->SetParent(GetNode());
    child->SetLocalPosition({x, 0, 0});
    child->SetLocalScale(Vector3::One);
    child->SetWidth(width);
}

float HorizontalAverageLayout::GetMaxChildHeight() const {
    float height = DefaultHeight;
    GetNode()->VisitChildren([&](Node& child) { height = std::max(height, child.Size().y); });
    return height;
}

// Texts have their heights after the first layouts.
void HorizontalAverageLayout::OnLateUpdate() {
    constexpr int passes = 3;
    constexpr float gap = 5;
    // Ends the work after three updates; cells that grow later no longer change the parent.
    if (mPasses >= passes) return;
    ++mPasses;
    const float height = GetMaxChildHeight();
    if (height > DefaultHeight && GetNode()->Parent()) GetNode()->Parent()->SetHeight(height + gap);
}
