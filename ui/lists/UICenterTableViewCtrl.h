#pragma once
// A pager with a strip of dots that shows the current page.

#include "ui/controls/PrefabContent.h"
#include "ui/lists/CenterOnChildTableView.h"

class GridLayout;

// Where the dots stand: at which edge of the pager, inside or outside.
enum class EnumTagAlignment {
    InnerTop,
    InnerRight,
    InnerBottom,
    InnerLeft,
    OuterTop,
    OuterRight,
    OuterBottom,
    OuterLeft
};
ENUM_NAMES(EnumTagAlignment, InnerTop, InnerRight, InnerBottom, InnerLeft, OuterTop, OuterRight, OuterBottom, OuterLeft)

class UICenterTableViewCtrl : public PrefabContentUIBehavior {
public:
    bool HorizontalOrVertical = true;  // how the pager scrolls; true: sideways

    // None before the parts are bound. Callers that need it before the first frame must bind them first.
    Ptr<CenterOnChildTableView> CenterTableView() const { return mPager; }
    void SetAdapter(Ptr<BaseListViewAdapter> adapter);

    // ---- the dots. Templates say where they stand: nobody moves them later yet ----
    EnumTagAlignment TagAlignment() const { return mTagAlignment; }
    void SetTagAlignment(EnumTagAlignment alignment);
    void SetTagOffSet(Vector2 offset);
    int GridCount() const { return mDotCount; }  // one for each page
    void SetGridCount(int count);

    void BindingComponents() override;
    void OnGrown() override;
    void ListFields(Fields& f) override;

private:
    void PlaceDots();
    void MakeDots();
    void MarkDot(int index);

    Ref<CenterOnChildTableView> mPager;
    Ref<GridLayout> mDots;
    Ref<Node> mDot;  // hidden, to be copied
    EnumTagAlignment mTagAlignment = EnumTagAlignment::OuterBottom;
    Vector2 mTagOffSet;
    int mDotCount = 0;
};
