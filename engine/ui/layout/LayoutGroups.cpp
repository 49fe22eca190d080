// The layouts that place children, and those that fit a node to its content or its parent.

#include "engine/ui/layout/Layout.h"

// ---- group ----

namespace {

// The first component of exactly this type decides, and while it is disabled the node takes part
// in the layout.
bool IsIgnored(const Node& node) {
    for (const Ref<Component>& each : node.Components())
        if (&each->Type() == &ComponentTypeOf<LayoutElement>())
            return each->IsEnabled() && static_cast<const LayoutElement&>(*each).IsIgnored();
    return false;
}

// Offsets on axis 1 count down from the top, so the top padding comes first there.
float PaddingBefore(const LayoutGroup& group, int axis) { return axis ? group.Padding.w : group.Padding.x; }

}  // namespace

// Gathers the children afresh in each pass. The derived layouts call this before they measure, and
// their PlaceChildren goes through the same list, so sizes and places agree on who takes part.
void LayoutGroup::CalculateSizes(int) {
    children.clear();
    for (const Ref<Node>& child : GetNode()->Children())
        if (child->IsActive() && child->HasRect() && !IsIgnored(*child)) children.push_back(child);
}

float LayoutGroup::StartOffset(int axis, float needed) const {
    // With a size of 300, paddings of 10 and 80 needed, 200 are left; an anchor share of 0.5
    // starts at 110. If too much is needed, this is negative and the content sticks out by the
    // same shares.
    const float room = GetNode()->Size()[axis] - PaddingAlong(axis) - needed;
    return PaddingBefore(*this, axis) + room * AnchorShare(axis);
}

void LayoutGroup::PlaceChild(Ptr<Node> child, int axis, float offset, float size) {
    // Both axes are read and written back, so the one that isn't being placed keeps its anchors,
    // size and position.
    Vector2 min = child->AnchorMin(), max = child->AnchorMax(), extent = child->Size();
    if (size >= 0) extent[axis] = size;
    min[axis] = max[axis] = axis ? 1 : 0;  // anchored to the left or the top
    child->SetAnchors(min, max);
    child->SetSize(extent);
    const Vector2 pivot = child->Pivot();
    Vector2 position = child->AnchoredPosition();
    // The position is that of the pivot, and y grows upwards while offsets run down. With an
    // offset of 20 and a pivot of 0.5, a width of 100 gives x = 70 and a height of 50 gives y =
    // -45.
    position[axis] = axis ? -offset - extent.y * (1 - pivot.y) : offset + extent.x * pivot.x;
    child->SetAnchoredPosition(position);
}

void LayoutGroup::ListFields(Fields& f) { f("padding", Padding)("childAnchor", ChildAnchor); }

// ---- row and column ----

LayoutGroup::Sizes LinearLayout::ChildSizes(Ptr<Node> child, int axis) const {
    Sizes sizes;
    if (axis ? ControlsHeight : ControlsWidth)
        sizes = {Layout::MinSize(child, axis), Layout::PreferredSize(child, axis), Layout::FlexibleSize(child, axis)};
    else
        sizes.min = sizes.preferred = child->Size()[axis];
    if (axis ? ExpandsHeight : ExpandsWidth) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}

void LinearLayout::CalculateAlong(int axis, bool isColumn) {
    LayoutGroup::CalculateSizes(axis);
    // True for the width of a row and the height of a column: there the children add up, while
    // across it the largest one counts.
    const bool isMain = isColumn == (axis == 1);
    Sizes total;
    for (const Ref<Node>& child : Children()) {
        const Sizes sizes = ChildSizes(child, axis);
        if (isMain) {
            total.min += sizes.min;
            total.preferred += sizes.preferred;
            total.flexible += sizes.flexible;
        } else {
            total.min = std::max(total.min, sizes.min);
            total.preferred = std::max(total.preferred, sizes.preferred);
            total.flexible = std::max(total.flexible, sizes.flexible);
        }
    }
    float around = PaddingAlong(axis);
    // There is one gap fewer than children. The check for none is needed because size() is
    // unsigned, and 0 - 1 would wrap round to a huge number.
    if (isMain && !Children().empty()) around += Spacing * static_cast<float>(Children().size() - 1);
    total.min += around;
    total.preferred = std::max(total.preferred + around, total.min);
    SetSizes(axis, total);
}

void LinearLayout::PlaceAcross(int axis) {
    const bool controls = axis ? ControlsHeight : ControlsWidth;
    const float room = GetNode()->Size()[axis] - PaddingAlong(axis);
    for (const Ref<Node>& child : Children()) {
        const Sizes sizes = ChildSizes(child, axis);
        // The outer max keeps the upper bound of the clamp from falling below the lower one. With
        // a room of 200, a minimum of 50 and a preferred size of 120, the child gets 200 if it
        // stretches, else 120; in a room of 40 it gets 50 and sticks out.
        const float maxSize = std::max(sizes.min, sizes.flexible > 0 ? room : sizes.preferred);
        const float fittingSize = std::clamp(room, sizes.min, maxSize);
        const float size = controls ? fittingSize : sizes.preferred;
        // The offset is worked out for each child, so children of different sizes are aligned one
        // by one.
        PlaceChild(child, axis, StartOffset(axis, size), controls ? size : -1);
    }
}

void LinearLayout::PlaceAlong(int axis, bool isColumn) {
    if (isColumn != (axis == 1)) return PlaceAcross(axis);
    const bool controls = axis ? ControlsHeight : ControlsWidth;
    // The sizes compared with this are the group's own sums from CalculateAlong, not
    // Layout::PreferredSize, so a LayoutElement on the same node doesn't change how the space is
    // divided.
    const float size = GetNode()->Size()[axis];
    // Between minimum and preferred size, all shrink in proportion. Any space beyond that goes to those that stretch.
    const float shrinkable = PreferredSize(axis) - MinSize(axis), spare = size - PreferredSize(axis);
    // With a minimum of 100, a preferred size of 200 and 150 available this is 0.5, so a child of
    // 20 to 60 gets 40. Padding and spacing are in both sums and cancel out.
    const float shareOfShrinkable = shrinkable > 0 ? std::clamp((size - MinSize(axis)) / shrinkable, 0.0f, 1.0f) : 1;
    // If 60 are spare and the shares add up to 3, each share is worth 20 and a child with 2 of
    // them gets 40 more.
    const float stretch = spare > 0 && FlexibleSize(axis) > 0 ? spare / FlexibleSize(axis) : 0;  // for each share
    const bool fillsAll = spare < 0 || stretch > 0;
    // Children that shrink or stretch use up the whole length and start at the padding; otherwise
    // the anchor places them as a block. StartOffset subtracts the padding itself, so it is taken
    // out of the preferred size here.
    float offset = fillsAll ? PaddingBefore(*this, axis) : StartOffset(axis, PreferredSize(axis) - PaddingAlong(axis));
    for (const Ref<Node>& child : Children()) {
        const Sizes sizes = ChildSizes(child, axis);
        const float room = sizes.min + (sizes.preferred - sizes.min) * shareOfShrinkable + sizes.flexible * stretch;
        if (controls)
            PlaceChild(child, axis, offset, room);
        else
            PlaceChild(child, axis, offset + (room - sizes.preferred) * AnchorShare(axis), -1);
        // Moves on by the room, not by the child's size: a child of 60 that keeps its size in a
        // room of 100 is shifted by the anchor within it, and the next one still starts after the
        // 100.
        offset += room + Spacing;
    }
}

void LinearLayout::ListFields(Fields& f) {
    LayoutGroup::ListFields(f);
    f("spacing", Spacing)("controlsWidth", ControlsWidth)("controlsHeight", ControlsHeight);
    f("expandsWidth", ExpandsWidth)("expandsHeight", ExpandsHeight);
}

// ---- grid ----

namespace {
// Rounds up: 7 cells with 3 in each line need 3 lines, 6 need 2, none need 0. The divisor must be
// at least 1, which the callers ensure.
int LinesFor(int cells, int inEach) { return (cells + inEach - 1) / inEach; }
}  // namespace

int GridLayout::CellsThatFit(int axis) const {
    constexpr float slack = 0.001f;  // rounding mustn't cost a cell that just fits
    // The last cell has no gap after it, so one spacing is added to the room: 320 with cells of
    // 100 and gaps of 10 gives 330 / 110 = 3 cells, where 320 / 110 would give 2.
    const float room = GetNode()->Size()[axis] - PaddingAlong(axis) + Spacing[axis] + slack;
    return std::max(1, static_cast<int>(room / (CellSize[axis] + Spacing[axis])));
}

float GridLayout::SizeOfCells(int count, int axis) const {
    return static_cast<float>(count) * (CellSize[axis] + Spacing[axis]) - Spacing[axis];
}

void GridLayout::CalculateSizes(int axis) {
    LayoutGroup::CalculateSizes(axis);
    const int count = static_cast<int>(Children().size());
    int minCells = 1, preferredCells = 1;
    if (Constraint != GridConstraint::Flexible) {
        const int fixedCount = std::max(ConstraintCount, 1);
        const bool isFixedAxis = (Constraint == GridConstraint::Columns) == (axis == 0);
        // With 7 children and 3 columns, the width is that of 3 cells and the height that of 3
        // rows.
        minCells = preferredCells = isFixedAxis ? fixedCount : LinesFor(count, fixedCount);
    } else if (axis == 0) {  // best are as many columns as rows
        // 7 children would like 3 columns; the minimum stays at 1, as the rows can wrap in a
        // narrower node.
        preferredCells = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
    } else {
        // The width pass is over by now, so the node's real width tells how many columns there
        // are, and the rows follow.
        minCells = preferredCells = LinesFor(count, CellsThatFit(0));
    }
    SetSizes(axis, {PaddingAlong(axis) + SizeOfCells(minCells, axis),
                    PaddingAlong(axis) + SizeOfCells(preferredCells, axis), -1});
}

// A line is what is filled first: a row, or a column.
int GridLayout::CellsInLine() const {
    const GridConstraint ofLine = FillsColumnsFirst ? GridConstraint::Rows : GridConstraint::Columns;
    if (Constraint == GridConstraint::Flexible) return CellsThatFit(FillsColumnsFirst ? 1 : 0);
    const int fixedCount = std::max(ConstraintCount, 1);
    // If the constraint counts the lines instead, their length follows: 7 children in 2 rows,
    // filled row by row, make 4 in each. At least 1, also without children, as PlaceChildren
    // divides by it.
    return Constraint == ofLine ? fixedCount : std::max(LinesFor(static_cast<int>(Children().size()), fixedCount), 1);
}

void GridLayout::PlaceChildren(int axis) {
    // Only the widths: how many cells fit below each other is known with the height, so the second pass places them.
    if (axis == 0) {
        // The offset of 0 is provisional, but the width has to stand now, since layouts inside the
        // cells are placed next in this same pass.
        for (const Ref<Node>& child : Children()) PlaceChild(child, 0, 0, CellSize.x);
        return;
    }
    const int count = static_cast<int>(Children().size()), inLine = CellsInLine();
    const int lineAxis = FillsColumnsFirst ? 1 : 0, crossAxis = 1 - lineAxis;
    int used[2];  // columns, rows
    // Counts the cells in use, so 2 children in a line for 5 are aligned as a block of 2.
    used[lineAxis] = std::min(inLine, count);
    used[crossAxis] = LinesFor(count, inLine);
    const bool fromEnd[2] = {StartCorner == GridCorner::UpperRight || StartCorner == GridCorner::LowerRight,
                             StartCorner == GridCorner::LowerLeft || StartCorner == GridCorner::LowerRight};
    const float start[2] = {StartOffset(0, SizeOfCells(used[0], 0)), StartOffset(1, SizeOfCells(used[1], 1))};
    for (int i = 0; i < count; ++i) {
        int cell[2];
        cell[lineAxis] = i % inLine;
        cell[crossAxis] = i / inLine;
        for (int cellAxis : {0, 1}) {
            // Counted from the far end, the first of 3 columns becomes 3 - 1 - 0 = 2, so filling
            // starts at the right or at the bottom.
            const int place = fromEnd[cellAxis] ? used[cellAxis] - 1 - cell[cellAxis] : cell[cellAxis];
            const float pitch = CellSize[cellAxis] + Spacing[cellAxis];
            const float offset = start[cellAxis] + static_cast<float>(place) * pitch;
            PlaceChild(Children()[i], cellAxis, offset, CellSize[cellAxis]);
        }
    }
}

void GridLayout::ListFields(Fields& f) {
    LayoutGroup::ListFields(f);
    f("cellSize", CellSize)("spacing", Spacing)("startCorner", StartCorner)("fillsColumnsFirst", FillsColumnsFirst);
    f("constraint", Constraint)("constraintCount", ConstraintCount);
}

// ---- fitters ----

void SizeFitter::PlaceChildren(int axis) {
    const SizeFit fit = axis ? Height : Width;
    if (fit == SizeFit::Free) return;
    const Ptr<Node> node = GetNode();
    Vector2 size = node->Size();
    // Asks for the whole node, so a LayoutElement on it can outrank the group's sums. The other
    // axis keeps its size.
    size[axis] = fit == SizeFit::Min ? Layout::MinSize(node, axis) : Layout::PreferredSize(node, axis);
    node->SetSize(size);
}

void SizeFitter::ListFields(Fields& f) { f("width", Width)("height", Height); }

void AspectFitter::PlaceChildren(int axis) {
    const Ptr<Node> node = GetNode();
    if (!(Aspect > 0)) return;  // also for NaN
    // The width pass comes first, so the height is derived once the width is settled. The opposite
    // mode acts in the width pass, with the height that the node has at that moment.
    if (Mode == AspectMode::WidthControlsHeight && axis == 1) node->SetHeight(node->Size().x / Aspect);
    if (Mode == AspectMode::HeightControlsWidth && axis == 0) node->SetWidth(node->Size().y * Aspect);
    if ((Mode != AspectMode::FitInParent && Mode != AspectMode::EnvelopeParent) || !node->Parent()) return;
    const Vector2 room = node->Parent()->Size();
    // The lower limit avoids a division by zero in a parent without height.
    const bool isWiderThanRoom = Aspect > room.x / std::max(room.y, 0.001f);
    // In a parent of 400 × 300, an aspect of 2 is wider than the room: fitting takes the full
    // width and gives 400 × 200, enveloping takes the full height and gives 600 × 300.
    const bool takesWidth = isWiderThanRoom == (Mode == AspectMode::FitInParent);
    node->SetAnchors({0, 0}, {1, 1});
    node->SetAnchoredPosition({});
    node->SetSize(takesWidth ? Vector2{room.x, room.x / Aspect} : Vector2{room.y * Aspect, room.y});
}

void AspectFitter::ListFields(Fields& f) { f("mode", Mode)("aspect", Aspect); }
