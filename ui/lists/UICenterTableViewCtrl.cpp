/*
 * Shows a strip of dots beside a pager, one for each page, with the current page's dot in another
 * picture. BindingComponents finds the parts and hands the pager two callbacks: a new count makes
 * the dots anew, a new index marks one of them. Alignment and offset may be set before that; they
 * are stored and applied once the strip is found. OnGrown builds the same nodes where no template
 * has been drawn.
 */
#include "ui/lists/UICenterTableViewCtrl.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/ui/layout/Layout.h"

namespace {

constexpr const char *pagerPath = "PrefabContent/CenterOnChildTableView", *stripPath = "PrefabContent/SprGrid",
                     *dotName = "GridSpr";
constexpr Vector2 dotSize{20, 20};

struct StripPlace {
    Vector2 anchor, pivot;
    GridCorner startCorner;
    bool fillsColumns;
};
// The order must be that of the enum, as PlaceDots uses its value as the index. Inner places have
// the pivot on the anchor, so the strip lies within the edge; outer ones mirror it, so InnerTop
// hangs below the top edge and OuterTop stands on it.
constexpr StripPlace stripPlaces[] = {
    // by EnumTagAlignment
    {{0.5f, 1}, {0.5f, 1}, GridCorner::LowerLeft, false},  // InnerTop
    {{1, 0.5f}, {1, 0.5f}, GridCorner::UpperLeft, true},   // InnerRight
    {{0.5f, 0}, {0.5f, 0}, GridCorner::UpperLeft, false},  // InnerBottom
    {{0, 0.5f}, {0, 0.5f}, GridCorner::UpperRight, true},  // InnerLeft
    {{0.5f, 1}, {0.5f, 0}, GridCorner::LowerLeft, false},  // OuterTop
    {{1, 0.5f}, {0, 0.5f}, GridCorner::UpperLeft, true},   // OuterRight
    {{0.5f, 0}, {0.5f, 1}, GridCorner::UpperLeft, false},  // OuterBottom
    {{0, 0.5f}, {1, 0.5f}, GridCorner::UpperRight, true},  // OuterLeft
};

void SetPagePicture(Ptr<Node> dot, bool current) {
    if (Ptr<AdvancedImage> image = dot->Get<AdvancedImage>())
        image->SetSprite(SpriteCollectionManager::GetSprite(current ? "s_page_on" : "s_page_off"));
}

}  // namespace

void UICenterTableViewCtrl::BindingComponents() {
    Ptr<Node> pager = GetNode()->Find(pagerPath), strip = GetNode()->Find(stripPath);
    if (!pager || !strip) return;
    mDots = strip->Get<GridLayout>();
    mDot = strip->Find(dotName);
    if (!mDots || !mDot || !pager->Get<CenterOnChildTableView>()) return;
    // This dot is just the pattern for the clones and is never shown itself.
    mDot->SetActive(false);
    mPager = pager->Get<CenterOnChildTableView>();
    mPager->SetCurIndexChangeAction({this, &UICenterTableViewCtrl::MarkDot});
    mPager->SetDataCountChangeAction({this, &UICenterTableViewCtrl::SetGridCount});
    mPager->Horizontal = HorizontalOrVertical;
    mPager->Vertical = !HorizontalOrVertical;
    // Applies what the setters stored while there was no strip.
    PlaceDots();
    MakeDots();
}

void UICenterTableViewCtrl::SetAdapter(Ptr<BaseListViewAdapter> adapter) {
    if (mPager) mPager->SetAdapter(adapter);
}

// ---- the dots ----

void UICenterTableViewCtrl::SetTagAlignment(EnumTagAlignment alignment) {
    if (alignment == mTagAlignment) return;
    mTagAlignment = alignment;
    // A new alignment drops the old offset, so SetTagOffSet must come after this call.
    mTagOffSet = {};
    PlaceDots();
}

void UICenterTableViewCtrl::SetTagOffSet(Vector2 offset) {
    mTagOffSet = offset;
    if (mDots) mDots->GetNode()->SetAnchoredPosition(offset);
}

void UICenterTableViewCtrl::PlaceDots() {
    if (!mDots) return;
    Ptr<Node> strip = mDots->GetNode();
    // A value outside the table, also a negative one, keeps the strip's anchors and layout and
    // just applies the offset.
    if (const size_t index = static_cast<size_t>(mTagAlignment); index < std::size(stripPlaces)) {
        const StripPlace& place = stripPlaces[index];
        // Written back below, so that new anchors don't change how large the strip is.
        const Vector2 size = strip->Size();
        strip->SetAnchors(place.anchor, place.anchor);
        strip->SetPivot(place.pivot);
        strip->SetSize(size);
        mDots->StartCorner = place.startCorner;
        mDots->FillsColumnsFirst = place.fillsColumns;
        // Strips at the sides fill downwards and limit the rows, the others limit the columns.
        // With a count of 20, 25 dots make a line of 20 and one of 5.
        mDots->Constraint = place.fillsColumns ? GridConstraint::Rows : GridConstraint::Columns;
        mDots->SetDirty();
    }
    strip->SetAnchoredPosition(mTagOffSet);
}

void UICenterTableViewCtrl::SetGridCount(int count) {
    if (count == mDotCount) return;
    mDotCount = count;
    MakeDots();
}

void UICenterTableViewCtrl::MakeDots() {
    if (!mDots) return;
    Ptr<Node> strip = mDots->GetNode();
    for (const Ref<Node>& dot : strip->Children())
        if (dot != mDot) Destroy(dot);
    // A clone is inactive like its pattern until it is switched on.
    for (int i = 0; i < mDotCount; ++i) mDot->Clone(strip)->SetActive(true);
    // New clones don't know the current page.
    MarkDot(mPager->GetCurIndex());
}

void UICenterTableViewCtrl::MarkDot(int index) {
    int page = 0;
    for (const Ref<Node>& dot : mDots->GetNode()->Children()) {
        // The pattern is a child too but no page: counting it would mark the dot before the right
        // one. An index without a dot leaves all of them unmarked.
        if (dot == mDot) continue;
        SetPagePicture(dot, page == index);
        ++page;
    }
}

// ---- its template ----

void UICenterTableViewCtrl::OnGrown() {
    Bind<CenterOnChildTableView>(GetNode(), pagerPath);
    // The pager's size is read before FillParent makes it depend on its parent.
    GrowSize(this, GetNode()->Find(pagerPath)->Size());
    GetNode()->Find("PrefabContent")->FillParent();
    GetNode()->Find(pagerPath)->FillParent();
    Ptr<GridLayout> strip = Bind<GridLayout>(GetNode(), stripPath);
    strip->CellSize = dotSize;
    // Gaps of 10 between dots of 20, so each next dot starts 30 further on.
    strip->Spacing = dotSize * 0.5f;
    strip->ConstraintCount = 20;
    strip->ChildAnchor = TextAnchor::MiddleCenter;
    Bind<AdvancedImage>(strip->GetNode(), dotName);
}

void UICenterTableViewCtrl::ListFields(Fields& f) {
    f("tagAlignment", mTagAlignment)("tagOffSet", mTagOffSet)("horizontalOrVertical", HorizontalOrVertical);
}
