#pragma once
// Places that follow from contents. A group asks its children how large they want to be, is itself asked by the group
// above, and places them; that happens before the next drawing, or at once with Layout::Rebuild.
//
// Axis 0 is the width and runs to the right, axis 1 is the height and runs down.

#include "engine/object/Node.h"
#include "engine/ui/UiPart.h"
#include "engine/ui/text/TextAnchor.h"

// Implemented by everything that has a size of its own: texts, images, groups, layout elements. Below 0: no wish. If a
// node has several, the one with the highest priority counts, then the largest wish.
class LayoutSizes {
public:
    virtual float MinSize(int axis) const { return 0; }
    virtual float PreferredSize(int axis) const { return -1; }
    virtual float FlexibleSize(int axis) const { return -1; }  // its share of what is left over
    virtual int LayoutPriority() const { return 0; }

protected:
    ~LayoutSizes() = default;
};

namespace Layout {
float MinSize(Ptr<Node> node, int axis);
float PreferredSize(Ptr<Node> node, int axis);  // at least the smallest
float FlexibleSize(Ptr<Node> node, int axis);

void MarkDirty(Ptr<Node> node);  // its sizes have changed: the groups above it follow
void Rebuild(Ptr<Node> node);    // now, with everything below that groups place
void RebuildDirty();             // the engine's frame
bool IsRunning();
}  // namespace Layout

// Sizes stated for a node, or its exception from the layout.
class LayoutElement : public Component, public LayoutSizes {
public:
    // -1: no wish.
    void SetMinSize(int axis, float size) { Change(min[axis], size); }
    void SetPreferredSize(int axis, float size) { Change(preferred[axis], size); }
    void SetFlexibleSize(int axis, float size) { Change(flexible[axis], size); }
    bool IsIgnored() const { return ignored; }
    void SetIgnored(bool ignore);

    float MinSize(int axis) const override { return min[axis]; }
    float PreferredSize(int axis) const override { return preferred[axis]; }
    float FlexibleSize(int axis) const override { return flexible[axis]; }
    int LayoutPriority() const override { return 1; }
    void OnEnable() override { Layout::MarkDirty(GetNode()); }
    void OnDisable() override { Layout::MarkDirty(GetNode()); }
    void OnAnimated() override { Layout::MarkDirty(GetNode()); }
    void ListFields(Fields& f) override;

private:
    void Change(float& size, float value);

    Vector2 min{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
    bool ignored = false;
};

// A component that places: the passes run for the width first, from the lowest group up and back down, then for the
// height. After a change of its public fields, call SetDirty.
class LayoutController : public Component {
public:
    static constexpr UiPart PartKind = UiPart::Layout;

    virtual void CalculateSizes(int axis) {}
    virtual void PlaceChildren(int axis) {}

    void SetDirty() { Layout::MarkDirty(GetNode()); }
    void OnEnable() override { SetDirty(); }
    void OnDisable() override { SetDirty(); }
    void OnRectChanged() override { SetDirty(); }
    void OnTreeChanged() override { SetDirty(); }
    void OnAnimated() override { SetDirty(); }
};

class LayoutGroup : public LayoutController, public LayoutSizes {
public:
    Vector4 Padding;  // left, bottom, right, top
    TextAnchor ChildAnchor = TextAnchor::UpperLeft;

    float MinSize(int axis) const override { return sizes[axis].min; }
    float PreferredSize(int axis) const override { return sizes[axis].preferred; }
    float FlexibleSize(int axis) const override { return sizes[axis].flexible; }
    void CalculateSizes(int axis) override;
    void ListFields(Fields& f) override;

protected:
    struct Sizes {
        float min = 0, preferred = 0, flexible = 0;
    };
    const std::vector<Ref<Node>>& Children() const { return children; }  // those that it places
    void SetSizes(int axis, const Sizes& own) { sizes[axis] = own; }
    float PaddingAlong(int axis) const { return axis ? Padding.y + Padding.w : Padding.x + Padding.z; }
    float StartOffset(int axis, float needed) const;  // by the anchor, with the padding
    float AnchorShare(int axis) const { return ::AnchorShare(ChildAnchor, axis); }
    // Offset counts from the left or the top; a size below 0 stays.
    static void PlaceChild(Ptr<Node> child, int axis, float offset, float size);

private:
    std::vector<Ref<Node>> children;
    Sizes sizes[2];
};

// A row or a column.
class LinearLayout : public LayoutGroup {
public:
    float Spacing = 0;
    bool ControlsWidth = true, ControlsHeight = true;  // else its children keep their own size
    bool ExpandsWidth = true, ExpandsHeight = true;    // shares what is left over, also with those that don't ask

    void ListFields(Fields& f) override;

protected:
    void CalculateAlong(int axis, bool isColumn);
    void PlaceAlong(int axis, bool isColumn);

private:
    Sizes ChildSizes(Ptr<Node> child, int axis) const;
    void PlaceAcross(int axis);  // the other way than along the row or column
};

class HorizontalLayout : public LinearLayout {
public:
    void CalculateSizes(int axis) override { CalculateAlong(axis, /*isColumn=*/false); }
    void PlaceChildren(int axis) override { PlaceAlong(axis, /*isColumn=*/false); }
};

class VerticalLayout : public LinearLayout {
public:
    void CalculateSizes(int axis) override { CalculateAlong(axis, /*isColumn=*/true); }
    void PlaceChildren(int axis) override { PlaceAlong(axis, /*isColumn=*/true); }
};

enum class GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight };
ENUM_NAMES(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)
enum class GridConstraint { Flexible, Columns, Rows };
ENUM_NAMES(GridConstraint, Flexible, Columns, Rows)

class GridLayout : public LayoutGroup {
public:
    Vector2 CellSize{100, 100}, Spacing;
    GridCorner StartCorner = GridCorner::UpperLeft;
    bool FillsColumnsFirst = false;
    GridConstraint Constraint = GridConstraint::Flexible;
    int ConstraintCount = 2;  // of columns or rows, unless it is flexible

    void CalculateSizes(int axis) override;
    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;

private:
    int CellsThatFit(int axis) const;
    int CellsInLine() const;
    float SizeOfCells(int count, int axis) const;  // without the padding
};

// Makes its node as large as its contents want it.
enum class SizeFit { Free, Min, Preferred };
ENUM_NAMES(SizeFit, Free, Min, Preferred)

class SizeFitter : public LayoutController {
public:
    SizeFit Width = SizeFit::Free, Height = SizeFit::Free;

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;
};

enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
ENUM_NAMES(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

class AspectFitter : public LayoutController {
public:
    AspectMode Mode = AspectMode::None;
    float Aspect = 1;  // width ÷ height

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;
};
