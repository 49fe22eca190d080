/*
 * Lays out the rows of an adapter and gives cells to those in view. Requests go through Apply,
 * which merges them into the strongest pending Change, and LayOut runs the steps which that
 * includes: hiding cells, computing row starts, sizing the content, then binding and placing
 * cells. The content's length, the offsets of rows and the range in view are all taken from
 * mCellStarts, so it must be computed before them. Cells that leave the view wait in mFreeCells
 * and are used before new ones are made. What is asked for during a layout waits for a later one.
 */
#include "ui/lists/TableView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/device/Input.h"
#include "engine/ui/layout/Layout.h"

namespace {

constexpr Vector2 fallbackCellSize{100, 100};  // of rows whose template has none
constexpr float placeTolerance = 0.1f;         // of places, which are computed on the screen

struct DirectionFacts {
    Vector2 vector;                // turns a distance along the rows into an anchored position
    Vector2 anchorMin, anchorMax;  // of what stretches across
    Vector2 pivot;
};
// In the order of ListDirection, whose value is the index here.
constexpr DirectionFacts directions[] = {
    {{1, -1}, {0, 1}, {1, 1}, {0.5f, 1}},  // Down
    {{1, 1}, {0, 0}, {0, 1}, {0, 0.5f}},   // Right
    {{1, 1}, {0, 0}, {1, 0}, {0.5f, 0}},   // BottomUp
    {{-1, 1}, {1, 0}, {1, 1}, {1, 0.5f}},  // RightToLeft
};
// A value outside the table counts as Down.
const DirectionFacts& FactsOf(ListDirection direction) {
    auto index = static_cast<size_t>(direction);
    return directions[index < std::size(directions) ? index : 0];
}

}  // namespace

// ---- adapter ----

void TableView::SetAdapter(Ptr<BaseListViewAdapter> adapter) {
    if (mAdapter && mAdapter != adapter) {
        CacheClear();  // a cell belongs to the adapter that made it
        mAdapter->RegisterListViewDataObserver(nullptr);
    }
    mAdapter = adapter;
    if (mAdapter) mAdapter->RegisterListViewDataObserver(this);
    mPendingChange = Change::Rebuild;
}

void TableView::OnDestroy() {
    // mAdapter is emptied first, so that Apply does nothing if the adapter calls back into the
    // list from here.
    if (Ref<BaseListViewAdapter> adapter = std::exchange(mAdapter, nullptr)) {
        adapter->OnListViewDestroy();
        adapter->RegisterListViewDataObserver(nullptr);
    }
}

// ---- what changes ----

// If a binding asks for a change, it runs in the next late update, after the loop over the cells.
void TableView::Apply(Change change) {
    // The larger value wins, as it includes the smaller: Sizes left by RebuildLater and then a
    // Scroll run as Sizes. The change stays pending if the next line returns.
    mPendingChange = std::max(mPendingChange, change);
    if (mIsLayingOut || !mAdapter || !Content()) return;
    Ref<TableView> held = this;  // a row may close its window
    Ref<BaseListViewAdapter> heldAdapter = mAdapter;
    mIsLayingOut = true;
    // Taken out before the layout runs, so that what a binding asks for meanwhile is kept for
    // later and not overwritten.
    change = std::exchange(mPendingChange, Change::None);
    Guard("laying out a list", [&] { LayOut(change); });
    mIsLayingOut = false;
}

void TableView::LayOut(Change change) {
    // The hidden cells come back through takeByCache, which sets their pivot, anchors and width
    // again. After a Sizes change the cells in view keep theirs, so a new direction needs a
    // Rebuild.
    if (change == Change::Rebuild) HideAllCells();
    // The starts come before the content's size, which is read from the last of them. Both come
    // before the cells, as a shrinking content can move the offset.
    if (change >= Change::Sizes) {
        OnRebuildSize();
        _updateCellPositions();
        _updateContentSize();
    }
    _updateScrollView(change >= Change::Contents);
}

void TableView::Settle() {
    // None adds nothing: Apply takes the larger value, which is the pending one.
    if (mPendingChange != Change::None) Apply(Change::None);
}

void TableView::OnWake() {
    Changed.AddListener({this, &TableView::OnScrollValueChanged});
    if (mPrefab && mPrefab->IsUnder(GetNode())) mPrefab->SetActive(false);  // a sample row in the template
}

void TableView::OnStart() {
    if (!Layout::IsRunning()) Layout::RebuildDirty();  // so that the viewport has its real size
    RebuildSize();
}

void TableView::OnLateUpdate() {
    // Before the base class, so that it scrolls a content that already has its new size.
    Settle();
    ScrollArea::OnLateUpdate();
}

void TableView::OnScrollValueChanged(Vector2 normalizedPosition) {
    if (IsFrozen()) return;
    Apply(Change::Scroll);
    // Tested after Apply, as a binding may have taken the adapter away.
    if (mAdapter) mAdapter->OnScrollValueChange(normalizedPosition);
    // A turn of the mouse wheel counts as a short drag: many lists ask for their next page when one ends.
    if (Input::WheelMovement() != Vector2() && !IsDragging()) onTableViewEndDrag.Invoke(this);
}

// ---- places ----

void TableView::_updateCellPositions() {
    mCellStarts.clear();
    const int count = getCellCount();
    if (count < 1) return;
    mCellStarts.reserve(count + 1);
    const bool dynamic = mAdapter->UseDynamicSize;
    const float plain = dynamic ? 0 : GetPrefabDefaultSize()[Axis()];
    float sum = 0;
    for (int i = 0; i < count; ++i) {
        mCellStarts.push_back(sum);
        sum += dynamic ? mAdapter->GetViewSizeForIndex(i)[Axis()] : plain;
        if (i + 1 < count) sum += mSpace;
    }
    mCellStarts.push_back(sum);
    const float unfilled = getViewportSize()[Axis()] - sum;
    mIsUnfilled = unfilled > 0;
    if (mCentered && mIsUnfilled)
        for (float& position : mCellStarts) position += unfilled * 0.5f;
}

void TableView::_updateContentSize() {
    const DirectionFacts& facts = FactsOf(mLayoutDirection);
    Ptr<Node> content = Content();
    content->SetAnchors(facts.anchorMin, facts.anchorMax);
    content->SetPivot(facts.pivot);
    const int axis = Axis();
    Vector2 size;
    if (!mCellStarts.empty()) {
        size = getViewportSize();
        size[axis] = mCellStarts.back();
    }
    // Compared before SetSize overwrites the old length. If 1200 units shrink to 700 in a view of
    // 300, an offset of 900 becomes 400, the last that still fills the view.
    const bool shrinks = size[axis] < content->Size()[axis];
    content->SetSize(size);
    if (!shrinks) return;
    Vector2 offset = getContentOffset();  // the rows that are left stay in view
    offset[axis] = std::min(offset[axis], std::max(0.0f, size[axis] - getViewportSize()[axis]));
    setContentOffset(offset);
}

Vector2 TableView::_offsetFromIndex(int index) const {
    // The table has one entry more than there are rows, so index = count is valid. Other indices
    // outside it give zero.
    if (index < 0 || index >= static_cast<int>(mCellStarts.size())) return {};
    return IsVertical() ? Vector2{0, mCellStarts[index]} : Vector2{mCellStarts[index], 0};
}

Vector2 TableView::GetOffsetFromIndex(int index) {
    Settle();
    return _offsetFromIndex(index);
}

// Turns the anchored position into a distance that grows towards the last row. For Down the factor
// is 1, so y = 300 is an offset of 300; for Right it is -1, so x = -300 is 300 as well. As the
// factor is 1 or -1, setContentOffset turns it back with the same one.
Vector2 TableView::getContentOffset() const {
    Vector2 offset = Content()->AnchoredPosition();
    offset[Axis()] *= -FactsOf(mLayoutDirection).vector[Axis()];
    return offset;
}

void TableView::setContentOffset(Vector2 offset) {
    offset[Axis()] *= -FactsOf(mLayoutDirection).vector[Axis()];
    Content()->SetAnchoredPosition(offset);
}

void TableView::ScrollToCellIndex(int index) {
    Settle();
    if (!Content()) return;
    Vector2 offset = _offsetFromIndex(index), room = getContentSize() - getViewportSize();
    // With 1000 units of content in a view of 300, a row that starts at 900 is scrolled to 700.
    // Content shorter than the view has negative room, which gives 0.
    for (int axis = 0; axis < 2; ++axis) offset[axis] = std::max(0.0f, std::min(offset[axis], room[axis]));
    setContentOffset(offset);
    // Binds the rows that came into view at once, so that callers can use their cells right away.
    Apply(Change::Scroll);
}

void TableView::ResetScroll() {
    StopMovement();
    ScrollToCellIndex(0);
}

bool TableView::IsContentTop(float topOffset) const { return getContentOffset()[Axis()] <= topOffset; }

bool TableView::IsContentBottom(float bottomOffset) const {
    const float endOfView = getContentOffset()[Axis()] + getViewportSize()[Axis()];
    // With 1000 units of content, a view of 300 and a bottomOffset of 50, this holds from an
    // offset of about 750.
    return getContentSize()[Axis()] + bottomOffset <= endOfView + placeTolerance;
}

// ---- cells ----

// The first and the last. The gap behind a cell belongs to it. Beyond the ends, the first or the last cell stays.
std::pair<int, int> TableView::CellsInView(int count) const {
    // Needs a count of at least 1, or the clamps have no valid range. With starts 0, 120, 240 and
    // the end 352, a view from 130 to 240 gives row 1 alone: row 2 starts just where the view ends
    // and is left out. A view that starts at exactly 120 has row 1 as its first.
    const float start = getContentOffset()[Axis()], end = start + getViewportSize()[Axis()];
    const auto from = mCellStarts.begin(), to = mCellStarts.end();
    const int first = std::clamp(static_cast<int>(std::upper_bound(from, to, start) - from) - 1, 0, count - 1);
    const int last = std::clamp(static_cast<int>(std::lower_bound(from, to, end) - from) - 1, first, count - 1);
    return {first, last};
}

void TableView::_updateScrollView(bool forceUpdateAllCell) {
    // A Contents change doesn't compute the starts again, so rows added since then have no place
    // yet. The smaller count keeps the loop within both the table and the data; an empty table
    // gives -1.
    const int count = std::min(getCellCount(), static_cast<int>(mCellStarts.size()) - 1);
    if (count < 1) return HideAllCells();
    const auto [first, last] = CellsInView(count);
    // Before the loop, so that it can use the cells that this frees.
    HideCellsOutside(first, last);
    bool hasNewCell = false;
    for (int i = first; i <= last && i < getCellCount(); ++i) {  // binding a row may remove others, or the list
        auto entry = mShownCells.find(i);
        if (entry == mShownCells.end()) {
            Ref<Node> cell = takeByCache();
            if (!cell) return;
            // Entered before it is bound, so that GetCellByIndex finds it during the binding.
            entry = mShownCells.emplace(i, cell).first;
            hasNewCell = true;
        } else if (!forceUpdateAllCell) {
            // While scrolling, a row that stays in view is not bound again.
            continue;
        }
        const Ref<Node> cell = entry->second;  // held, as binding the row may give the list another adapter
        ShowCellAtIndex(i, cell);
    }
    if (mSortEnabled && hasNewCell)
        for (auto& [index, cell] : mShownCells) cell->SetAsLastSibling();
}

void TableView::HideCellsOutside(int first, int last) {
    for (auto entry = mShownCells.begin(); entry != mShownCells.end();) {
        if (entry->first >= first && entry->first <= last) {
            ++entry;
            continue;
        }
        // A copy, which keeps the cell alive after its entry is erased. The entry goes first, so
        // the map no longer lists the row while it is being unbound.
        auto [index, cell] = *entry;
        entry = mShownCells.erase(entry);
        HideCellAtIndex(index, cell);
    }
}

void TableView::ShowCellAtIndex(int index, Ptr<Node> cell) {
    BindCell(index, cell);
    PlaceCell(cell, _offsetFromIndex(index));
}

void TableView::HideCellAtIndex(int index, Ptr<Node> cell) {
    UnbindCell(index, cell);
    putInCache(cell);
}

void TableView::BindCell(int index, Ptr<Node> cell) {
    if (mAdapter) Guard("showing a row of a list", [&] { mAdapter->ShowView(index, cell); });
}

void TableView::UnbindCell(int index, Ptr<Node> cell) {
    if (mAdapter) Guard("hiding a row of a list", [&] { mAdapter->HideView(index, cell); });
}

void TableView::PlaceCell(Ptr<Node> cell, Vector2 offset) {
    // For Down, the offset {0, 240} becomes the anchored position {0, -240}.
    cell->SetAnchoredPosition(offset * FactsOf(mLayoutDirection).vector);
}

void TableView::_updateCellSetting(Ptr<Node> cell) const {
    const DirectionFacts& facts = FactsOf(mLayoutDirection);
    const int across = IsVertical() ? 0 : 1;
    // Taken before the pivot and the anchors change and written back after them, so that the cell
    // keeps its length along the rows.
    Vector2 size = cell->Size();
    cell->SetPivot(facts.pivot);
    if (mCellAdaptiveCellSideEdge) {
        cell->SetAnchors(facts.anchorMin, facts.anchorMax);
        size[across] = Content()->Size()[across];
    } else {
        cell->SetAnchors(facts.pivot, facts.pivot);
    }
    cell->SetSize(size);
}

Ref<Node> TableView::takeByCache() {
    Ref<Node> cell;
    // The cell that was hidden longest ago is used first. Only when none is free does the adapter
    // make one, so callers need an adapter.
    if (mFreeCells.empty()) {
        cell = mAdapter->MakeCell(mPrefab, Content(), RoomForCell());
        if (!cell) {
            Log::Error("{0}: no item template is set", GetNode()->Path());
            return nullptr;
        }
        mMadeCellSize = cell->Size() * cell->LocalScale().XY();
    } else {
        cell = mFreeCells.front();
        mFreeCells.pop_front();
    }
    cell->SetActive(true);
    _updateCellSetting(cell);
    return cell;
}

void TableView::putInCache(Ptr<Node> cell) {
    cell->SetActive(false);
    mFreeCells.push_back(cell);
}

void TableView::CacheClear() {
    if (!mAdapter) return;
    // Hiding moves the shown cells to mFreeCells, so this loop must come before the one that
    // destroys those.
    for (const auto& [index, cell] : std::exchange(mShownCells, {})) HideCellAtIndex(index, cell);
    for (const Ref<Node>& cell : std::exchange(mFreeCells, {})) mAdapter->DestroyCell(cell);
    // Without a template, the size is then measured again on the next cell that is made.
    mMadeCellSize = {};
}

Ptr<Node> TableView::GetCellByIndex(int index) {
    auto entry = mShownCells.find(index);
    return entry == mShownCells.end() ? nullptr : Ptr<Node>(entry->second);
}

Vector2 TableView::GetPrefabDefaultSize() {
    // Without a template, the size is only known from a cell, so one is made to measure it and
    // then kept for the first row.
    if (!mPrefab && mMadeCellSize == Vector2() && mAdapter && Content())
        if (Ref<Node> cell = takeByCache()) putInCache(cell);
    const Vector2 size = mPrefab ? mPrefab->Size() * mPrefab->LocalScale().XY() : mMadeCellSize;
    // A cell that stretches across the list only needs a length.
    if (mCellAdaptiveCellSideEdge ? size[Axis()] > 0 : size.x > 0 && size.y > 0) return size;
    Log::Error("{0}: the item template has no size", GetNode()->Path());
    return fallbackCellSize;
}

// ---- the finger ----

void TableView::OnDragBegin(PointerEvent* event) {
    if (IsFrozen()) return;
    if (mAdapter) mAdapter->OnBeginDragList();
    ScrollArea::OnDragBegin(event);
}

void TableView::OnDrag(PointerEvent* event) {
    if (!IsFrozen()) ScrollArea::OnDrag(event);
}

void TableView::OnDragEnd(PointerEvent* event) {
    if (IsFrozen()) return ScrollArea::OnDragEnd(event);  // rows may have gone since the drag began
    // The adapter hears of it first, and the listeners last, after the base class has handled the
    // end of the drag.
    if (mAdapter) mAdapter->OnEndDragList();
    ScrollArea::OnDragEnd(event);
    onTableViewEndDrag.Invoke(this);
}

// ---- its template ----

void TableView::ListFields(Fields& f) {
    ScrollArea::ListFields(f);
    f("prefab", mPrefab)("space", mSpace)("direction", mLayoutDirection)("endDrag", onTableViewEndDrag);
    f("centered", mCentered);                                  // rows that don't fill the view stand in its middle
    f("unfilledFrozenDragging", mUnfilledFrozenDragging);      // such rows can't be dragged
    f("cellAdaptiveCellSideEdge", mCellAdaptiveCellSideEdge);  // cells stretch across the list
    f("sortEnabled", mSortEnabled);                            // later rows are drawn over earlier ones
}

void TableView::OnGrown() {
    ScrollArea::OnGrown();
    // Fits the default direction, Down, in which the rows run along y.
    Horizontal = false;
    mSpace = 4;
}
