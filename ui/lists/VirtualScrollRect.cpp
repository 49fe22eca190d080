/*
 * Shows a long list with cells for just a stretch of its rows. Each shown row has a start, its
 * distance from the edge of the view where the list begins. A drag, the wheel, the spring and the
 * glide move the first shown row; Arrange then chains the others behind it and drops or adds rows
 * at both ends. UpdateRenderElements leads there, and leaves the work to OnLateUpdate while the
 * list is off or being laid out. mVelocity and mDragDelta count towards the list's end, against
 * the sign of a start.
 */
#include "ui/lists/VirtualScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Bind.h"
#include "engine/core/Log.h"
#include "engine/math/Spring.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/Layout.h"

namespace {

constexpr float smallestSpeed = 1, wheelStep = 40;
constexpr Color listColor{0.2f, 0.22f, 0.27f, 1};

struct ScrollFacts {
    Vector2 vector;  // from the start of the list to its end
    Vector2 edge;    // the middle of the edge where it starts
};
// Indexed by the value of VirtualDirection, so both must keep the same order. With TopDown a start
// of 100 becomes the anchored position (0, -100): 100 below the middle of the top edge.
constexpr ScrollFacts scrollDirections[] = {
    {{0, -1}, {0.5f, 1}},  // TopDown
    {{0, 1}, {0.5f, 0}},   // BottomUp
    {{1, 0}, {0, 0.5f}},   // LeftToRight
    {{-1, 0}, {1, 0.5f}},  // RightToLeft
};
const ScrollFacts& FactsOf(VirtualDirection direction) { return scrollDirections[static_cast<size_t>(direction)]; }

float Along(Vector2 movement, VirtualDirection direction) {
    const Vector2 vector = FactsOf(direction).vector;
    return movement.x * vector.x + movement.y * vector.y;
}

}  // namespace

// ---- adapter ----

void VirtualScrollRect::SetAdapter(Ptr<BaseListViewAdapter> adapter) {
    if (mAdapter && mAdapter != adapter) {
        // RemoveAll puts the shown cells among the free ones while their adapter can still hide
        // them. The adapter that made the cells then destroys them all.
        RemoveAll();
        for (const Ref<Node>& cell : std::exchange(mFreeCells, {})) mAdapter->DestroyCell(cell);
        mAdapter->RegisterListViewDataObserver(nullptr);
    }
    mAdapter = adapter;
    if (mAdapter) mAdapter->RegisterListViewDataObserver(this);
    Rebuild();
}

void VirtualScrollRect::OnDestroy() {
    // mAdapter is emptied first, so a call back into this list during OnListViewDestroy counts no
    // rows and lays out nothing.
    if (Ref<BaseListViewAdapter> adapter = std::exchange(mAdapter, nullptr)) adapter->OnListViewDestroy();
}

void VirtualScrollRect::SetDirection(LayoutDirection direction) {
    mDirection = EnumText(direction).empty() ? LayoutDirection::TopDown : direction;
    Rebuild();
}

Ptr<Node> VirtualScrollRect::GetCellByIndex(int index) {
    for (const VirtualElement& element : mShownRows)
        if (element.index == index) return element.cell;
    return nullptr;
}

Vector2 VirtualScrollRect::GetScrollVelocity() { return FactsOf(mDirection).vector * -mVelocity; }

void VirtualScrollRect::MarkShown() {
    for (VirtualElement& element : mShownRows) element.isDirty = true;
}

void VirtualScrollRect::Rebuild() {
    MarkShown();
    RebuildLater();
}

void VirtualScrollRect::OnDataChanged() {
    MarkShown();
    UpdateRenderElements();
}

// ---- the shown rows ----

float VirtualScrollRect::ViewLength() const { return GetNode()->Size()[Axis()]; }

// If a binding asks for a change, it runs in the next late update.
void VirtualScrollRect::UpdateRenderElements(std::optional<int> newFirst) {
    mNeedsLayout |= mIsLayingOut || !IsOn();
    if (mIsLayingOut || !IsOn() || !mAdapter) return;
    Ref<VirtualScrollRect> held = this;  // a row may close its window
    Ref<BaseListViewAdapter> heldAdapter = mAdapter;
    mIsLayingOut = true;
    Guard("laying out a list", [&] {
        if (newFirst) BeginWith(*newFirst);
        Arrange();
    });
    mIsLayingOut = false;
}

void VirtualScrollRect::BeginWith(int index) {
    RemoveAll();
    // The last row stands at the end of the view: 80 long in a view of 300, it starts at 220, and
    // FillStart then puts earlier rows before it.
    if (AddElement(index, /*atEnd=*/true) && index == Count() - 1)
        mShownRows.front().start = ViewLength() - mShownRows.front().length;
}

// The order matters: FollowShape may mark rows for binding, binding changes their lengths, and the
// chain needs these before the ends can be filled. Rows past the count go before the binding, so
// the adapter isn't asked to show them.
void VirtualScrollRect::Arrange() {
    FollowShape();
    while (!mShownRows.empty() && mShownRows.back().index >= Count()) RemoveElement(/*atEnd=*/true);
    if (Count() < 1) return;
    if (mShownRows.empty() && !AddElement(0, /*atEnd=*/true)) return;
    for (VirtualElement& element : mShownRows)
        if (element.isDirty) BindElement(element);
    ChainElements();
    FillStart();
    FillEnd();
    for (const VirtualElement& element : mShownRows)
        element.cell->SetAnchoredPosition(FactsOf(mDirection).vector * element.start);
}

// When the phone is folded: rows may be as wide as the list, and whoever has read to its end still sees that.
void VirtualScrollRect::FollowShape() {
    const Vector2 size = GetNode()->Size(), before = std::exchange(mShape, size);
    if (size == before || mShownRows.empty()) return;
    if (size[1 - Axis()] != before[1 - Axis()]) MarkShown();
    const VirtualElement& last = mShownRows.back();
    // One unit of tolerance: in a view that was 300 long, a last row ending at 300.5 still counts.
    // GoToIndex refuses calls during a layout, so the row is left for OnLateUpdate.
    if (last.index == Count() - 1 && last.End() < before[Axis()] + 1) mAwaitedRow = last.index;
}

// Removes the rows that have left the view at its start, or adds those that have come into it. One always stays.
void VirtualScrollRect::FillStart() {
    while (mShownRows.size() > 1 && mShownRows.front().End() < 0) RemoveElement(/*atEnd=*/false);
    // With a space of 4, a first row that starts at 30 leaves room: a row 80 long goes before it
    // at -54, which ends the loop. Without a cell the loop must end, too, or it would run forever.
    while (mShownRows.front().index > 0 && mShownRows.front().start - mSpace > 0)
        if (!AddElement(mShownRows.front().index - 1, /*atEnd=*/false)) return;
}

void VirtualScrollRect::FillEnd() {
    while (mShownRows.size() > 1 && mShownRows.back().start > ViewLength()) RemoveElement(/*atEnd=*/true);
    while (mShownRows.back().index + 1 < Count() && mShownRows.back().End() + mSpace < ViewLength())
        if (!AddElement(mShownRows.back().index + 1, /*atEnd=*/true)) return;
}

// The size of a row follows from what it shows.
void VirtualScrollRect::BindElement(VirtualElement& element) {
    // Cleared before the binding: if ShowView reports changed data, the new mark on a shown row
    // survives until the next layout.
    element.isDirty = false;
    Guard("showing a row of a list", [&] { mAdapter->ShowView(element.index, element.cell); });
    Layout::Rebuild(element.cell);
    element.length = element.cell->Size()[Axis()];
}

Ref<Node> VirtualScrollRect::TakeCell() {
    Ref<Node> cell;
    if (mFreeCells.empty()) {
        cell = mAdapter->MakeCell(mPrefab, GetNode(), GetNode()->Size().x);
        if (!cell) return nullptr;
    } else {
        cell = mFreeCells.front();
        mFreeCells.pop_front();
    }
    // The size is read before the anchors and the pivot change and is set after them, so the cell
    // keeps it whatever they do to it. Both lie on the list's starting edge, so the anchored
    // position places the row's start.
    const Vector2 edge = FactsOf(mDirection).edge, size = cell->Size();
    cell->SetActive(true);
    cell->SetAnchors(edge, edge);
    cell->SetPivot(edge);
    cell->SetSize(size);
    return cell;
}

// Returns false only if no cell can be had. The row is bound before it is placed, because at the
// front its start depends on its length; a row that is alone starts at 0.
bool VirtualScrollRect::AddElement(int index, bool atEnd) {
    const Ref<Node> cell = TakeCell();
    if (!cell) return false;
    VirtualElement element{cell, index, /*start=*/0, /*isDirty=*/true, /*length=*/0};
    BindElement(element);
    if (mShownRows.empty()) {
        mShownRows.push_back(element);
    } else if (atEnd) {
        element.start = mShownRows.back().End() + mSpace;
        mShownRows.push_back(element);
    } else {
        element.start = mShownRows.front().start - mSpace - element.length;
        mShownRows.push_front(element);
    }
    return true;
}

void VirtualScrollRect::RemoveElement(bool atEnd) {
    // Needs at least one shown row. The copy outlives the erased entry, and the row has left
    // mShownRows before HideView runs, so GetCellByIndex no longer finds it.
    const VirtualElement removed = atEnd ? mShownRows.back() : mShownRows.front();
    mShownRows.erase(atEnd ? mShownRows.end() - 1 : mShownRows.begin());
    Guard("hiding a row of a list", [&] { mAdapter->HideView(removed.index, removed.cell); });
    removed.cell->SetActive(false);
    mFreeCells.push_back(removed.cell);
}

void VirtualScrollRect::RemoveAll() {
    while (!mShownRows.empty()) RemoveElement(/*atEnd=*/true);
}

// Rows may have grown since they were bound.
void VirtualScrollRect::ChainElements() {
    // The first row keeps its start and the others give way: if it starts at 0 and grows from 80
    // to 120, the next one moves from 84 to 124 with a space of 4.
    for (VirtualElement& element : mShownRows) element.length = element.cell->Size()[Axis()];
    for (size_t i = 1; i < mShownRows.size(); ++i) mShownRows[i].start = mShownRows[i - 1].End() + mSpace;
}

// ---- places ----

void VirtualScrollRect::GoToIndex(int index) {
    // An index out of range and a call during a layout are dropped. While the list is off, the
    // latest valid index waits for OnLateUpdate.
    if (index < 0 || index >= Count() || mIsLayingOut) return;
    if (!IsOn()) {
        mAwaitedRow = index;
        return;
    }
    if (std::exchange(mNeedsLayout, false)) UpdateRenderElements();  // new rows count, too
    mAwaitedRow.reset();
    const bool showsAll = static_cast<int>(mShownRows.size()) == Count();  // a list that is pulled away shows only some
    if (!showsAll || !IsTotalSizeInsideBounds()) UpdateRenderElements(index);
}

void VirtualScrollRect::Move(float distance) { SetOffsetDelta(FactsOf(mDirection).vector * distance); }

void VirtualScrollRect::SetOffsetDelta(Vector2 delta) {
    if (mShownRows.empty()) return;
    delta[1 - Axis()] = 0;
    mTotalOffset += delta;
    SetOffset(mShownRows.front().start + Along(delta, mDirection));
}

void VirtualScrollRect::SetOffset(float distance) {
    if (mShownRows.empty()) return;
    mShownRows.front().start = distance;
    UpdateRenderElements();
}

bool VirtualScrollRect::IsTotalSizeInsideBounds() const {
    return mShownRows.back().End() - mShownRows.front().start < ViewLength();
}

// How far the list must move to cover the view from its start to its end.
float VirtualScrollRect::GetBoundsOffset() const {
    // Signed like a start: a first row at 40 gives -40, and a last row that ends at 260 in a view
    // of 300 gives 40. A list shorter than the view returns to its start: at -10 it gives 10. With
    // 0 the list may glide.
    const bool hasFirst = mShownRows.front().index == 0, hasLast = mShownRows.back().index == Count() - 1;
    if (hasFirst && mShownRows.front().start > 0) return -mShownRows.front().start;
    if (!hasLast) return 0;
    if (hasFirst && IsTotalSizeInsideBounds()) return -mShownRows.front().start;
    return std::max(0.0f, ViewLength() - mShownRows.back().End());
}

bool VirtualScrollRect::IsContentTop(float topOffset) const {
    return mShownRows.empty() || (mShownRows.front().index == 0 && mShownRows.front().start > topOffset);
}

bool VirtualScrollRect::IsContentBottom(float) const {
    if (mAwaitedRow) return *mAwaitedRow == Count() - 1;
    return !mShownRows.empty() && mShownRows.back().index == Count() - 1 && mVelocity <= 0;
}

// ---- movement ----

void VirtualScrollRect::OnDragPossible(PointerEvent* event) {
    if (event) StopMovement();
}

void VirtualScrollRect::OnDragBegin(PointerEvent* event) {
    if (!event || !IsOn()) return;
    mDragDelta = 0;
    mFinger = event->Finger;
    mIsDragging = Canvas::LocalPoint(GetNode(), event->Position, mLastPoint);
}

void VirtualScrollRect::OnDrag(PointerEvent* event) {
    Vector2 point;
    if (!mIsDragging || !event || event->Finger != mFinger) return;
    if (!Canvas::LocalPoint(GetNode(), event->Position, point)) return;
    const Vector2 movement = point - std::exchange(mLastPoint, point);
    mDragDelta -= Along(movement, mDirection);
    SetOffsetDelta(movement);
}

void VirtualScrollRect::OnDragEnd(PointerEvent* event) {
    if (event && event->Finger != mFinger) return;
    if (!std::exchange(mIsDragging, false)) return;
    mDragDelta = 0;
    onTableViewEndDrag.Invoke(this);
}

void VirtualScrollRect::OnPointerScroll(PointerEvent* event) {
    if (!event) return;
    Move(event->Movement.y * wheelStep);
    if (!mIsDragging)
        onTableViewEndDrag.Invoke(this);  // it counts as a short drag: a chat gets its older messages then
}

void VirtualScrollRect::OnLateUpdate() {
    // Changes are laid out before the awaited row is looked for, since it may be a new one. The
    // flag is cleared beforehand, so a request made during the layout isn't lost.
    if (std::exchange(mNeedsLayout, false)) UpdateRenderElements();
    if (const std::optional<int> row = std::exchange(mAwaitedRow, {})) GoToIndex(*row);
    const auto seconds = static_cast<float>(Clock::FrameTime());
    // A frame without duration is skipped because RunPhysics divides by it, and GetBoundsOffset
    // needs a shown row.
    if (seconds > 0 && !mShownRows.empty()) RunPhysics(seconds);
}

void VirtualScrollRect::RunPhysics(float seconds) {
    if (mIsDragging) {
        // Smooths the speed of the finger: 6 units in 0.02 seconds are 300 per second, of which a
        // fifth counts, so a speed of 0 becomes 60. While the finger rests, the speed sinks again.
        if (mInertia > 0) mVelocity = Lerp(mVelocity, std::exchange(mDragDelta, 0.0f) / seconds, seconds * 10);
        return;
    }
    const float bounds = GetBoundsOffset();
    const float step = bounds != 0 ? SpringBack(bounds, seconds) : Glide(seconds);
    if (step != 0) Move(step);
}

// This and Glide return how far the rows move in this frame, and set the speed that is left.
float VirtualScrollRect::SpringBack(float bounds, float seconds) {
    float speed = -mVelocity;  // of the rows
    const float step = SpringTo(0, bounds, speed, mElasticity, seconds);
    // Below this speed the rest of the way is taken in one step, instead of creeping towards the
    // bound.
    const bool hasArrived = std::abs(speed) < smallestSpeed;
    mVelocity = hasArrived ? 0 : -speed;
    return hasArrived ? bounds : step;
}

float VirtualScrollRect::Glide(float seconds) {
    // The power makes the loss independent of the frame rate: with an inertia of 0.135, a speed of
    // 1000 is about 367 after half a second and 135 after a whole one.
    mVelocity = mInertia > 0 ? mVelocity * std::pow(mInertia, seconds) : 0;
    if (std::abs(mVelocity) < smallestSpeed) mVelocity = 0;
    return -mVelocity * seconds;
}

// ---- its template ----

void VirtualScrollRect::OnWake() {
    if (mPrefab && mPrefab->IsUnder(GetNode())) mPrefab->SetActive(false);  // a sample row in the template
}

// A drag has no end while it is hidden.
void VirtualScrollRect::OnDisable() {
    mIsDragging = false;
    StopMovement();
}

void VirtualScrollRect::ListFields(Fields& f) {
    f("prefab", mPrefab)("direction", mDirection)("space", mSpace)("elasticity", mElasticity)("inertia", mInertia);
    f("endDrag", onTableViewEndDrag);
}

void VirtualScrollRect::OnGrown() {
    GrowSize(this, {620, 320});
    if (!Get<Graphic>()) GetNode()->Add<Image>()->SetColor(listColor);
    // Rows reach over the edges of the view, as one is dropped only when it lies wholly outside.
    GetNode()->GetOrAdd<RectClip>();
    mSpace = 4;
}
