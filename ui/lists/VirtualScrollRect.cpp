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
        RemoveAll();
        for (const Ref<Node>& cell : std::exchange(mFreeCells, {})) mAdapter->DestroyCell(cell);
        mAdapter->RegisterListViewDataObserver(nullptr);
    }
    mAdapter = adapter;
    if (mAdapter) mAdapter->RegisterListViewDataObserver(this);
    Rebuild();
}

void VirtualScrollRect::OnDestroy() {
    if (Ref<BaseListViewAdapter> adapter = std::exchange(mAdapter, nullptr)) adapter->OnListViewDestroy();
}

void VirtualScrollRect::SetDirection(LayoutDirection direction) {
    mDirection = EnumText(direction).empty() ? LayoutDirection::TopDown : direction;
    Rebuild();
}

Ptr<Node> VirtualScrollRect::GetCellByIndex(int index) {
    for (const VirtualElement& element : mLinked)
        if (element.index == index) return element.cell;
    return nullptr;
}

Vector2 VirtualScrollRect::GetScrollVelocity() { return FactsOf(mDirection).vector * -mVelocity; }

void VirtualScrollRect::MarkShown() {
    for (VirtualElement& element : mLinked) element.isDirty = true;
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
    mDirty |= mUpdating || !IsOn();
    if (mUpdating || !IsOn() || !mAdapter) return;
    Ref<VirtualScrollRect> held = this;  // a row may close its window
    Ref<BaseListViewAdapter> heldAdapter = mAdapter;
    mUpdating = true;
    Guard("laying out a list", [&] {
        if (newFirst) BeginWith(*newFirst);
        Arrange();
    });
    mUpdating = false;
}

void VirtualScrollRect::BeginWith(int index) {
    RemoveAll();
    if (AddElement(index, /*atEnd=*/true) && index == Count() - 1)
        mLinked.front().start = ViewLength() - mLinked.front().length;
}

void VirtualScrollRect::Arrange() {
    while (!mLinked.empty() && mLinked.back().index >= Count()) RemoveElement(/*atEnd=*/true);
    if (Count() < 1) return;
    if (mLinked.empty() && !AddElement(0, /*atEnd=*/true)) return;
    for (VirtualElement& element : mLinked)
        if (element.isDirty) BindElement(element);
    ChainElements();
    FillStart();
    FillEnd();
    for (const VirtualElement& element : mLinked)
        element.cell->SetAnchoredPosition(FactsOf(mDirection).vector * element.start);
}

// Removes the rows that have left the view at its start, or adds those that have come into it. One always stays.
void VirtualScrollRect::FillStart() {
    while (mLinked.size() > 1 && mLinked.front().End() < 0) RemoveElement(/*atEnd=*/false);
    while (mLinked.front().index > 0 && mLinked.front().start - mSpace > 0)
        if (!AddElement(mLinked.front().index - 1, /*atEnd=*/false)) return;
}

void VirtualScrollRect::FillEnd() {
    while (mLinked.size() > 1 && mLinked.back().start > ViewLength()) RemoveElement(/*atEnd=*/true);
    while (mLinked.back().index + 1 < Count() && mLinked.back().End() + mSpace < ViewLength())
        if (!AddElement(mLinked.back().index + 1, /*atEnd=*/true)) return;
}

// The size of a row follows from what it shows.
void VirtualScrollRect::BindElement(VirtualElement& element) {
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
    const Vector2 edge = FactsOf(mDirection).edge, size = cell->Size();
    cell->SetActive(true);
    cell->SetAnchors(edge, edge);
    cell->SetPivot(edge);
    cell->SetSize(size);
    return cell;
}

bool VirtualScrollRect::AddElement(int index, bool atEnd) {
    const Ref<Node> cell = TakeCell();
    if (!cell) return false;
    VirtualElement element{cell, index, /*start=*/0, /*isDirty=*/true, /*length=*/0};
    BindElement(element);
    if (mLinked.empty()) {
        mLinked.push_back(element);
    } else if (atEnd) {
        element.start = mLinked.back().End() + mSpace;
        mLinked.push_back(element);
    } else {
        element.start = mLinked.front().start - mSpace - element.length;
        mLinked.push_front(element);
    }
    return true;
}

void VirtualScrollRect::RemoveElement(bool atEnd) {
    const VirtualElement removed = atEnd ? mLinked.back() : mLinked.front();
    mLinked.erase(atEnd ? mLinked.end() - 1 : mLinked.begin());
    Guard("hiding a row of a list", [&] { mAdapter->HideView(removed.index, removed.cell); });
    removed.cell->SetActive(false);
    mFreeCells.push_back(removed.cell);
}

void VirtualScrollRect::RemoveAll() {
    while (!mLinked.empty()) RemoveElement(/*atEnd=*/true);
}

// Rows may have grown since they were bound.
void VirtualScrollRect::ChainElements() {
    for (VirtualElement& element : mLinked) element.length = element.cell->Size()[Axis()];
    for (size_t i = 1; i < mLinked.size(); ++i) mLinked[i].start = mLinked[i - 1].End() + mSpace;
}

// ---- places ----

void VirtualScrollRect::GoToIndex(int index) {
    if (index < 0 || index >= Count() || mUpdating) return;
    mAwaitedRow.reset();
    if (!IsOn()) {
        mAwaitedRow = index;
        return;
    }
    if (std::exchange(mDirty, false)) UpdateRenderElements();           // new rows count, too
    const bool showsAll = static_cast<int>(mLinked.size()) == Count();  // a list that is pulled away shows only some
    if (!showsAll || !IsTotalSizeInsideBounds()) UpdateRenderElements(index);
}

void VirtualScrollRect::Move(float distance) { SetOffsetDelta(FactsOf(mDirection).vector * distance); }

void VirtualScrollRect::SetOffsetDelta(Vector2 delta) {
    if (mLinked.empty()) return;
    delta[1 - Axis()] = 0;
    mTotalOffset += delta;
    SetOffset(mLinked.front().start + Along(delta, mDirection));
}

void VirtualScrollRect::SetOffset(float distance) {
    if (mLinked.empty()) return;
    mLinked.front().start = distance;
    UpdateRenderElements();
}

bool VirtualScrollRect::IsTotalSizeInsideBounds() const {
    return mLinked.back().End() - mLinked.front().start < ViewLength();
}

// How far the list must move to cover the view from its start to its end.
float VirtualScrollRect::GetBoundsOffset() const {
    const bool hasFirst = mLinked.front().index == 0, hasLast = mLinked.back().index == Count() - 1;
    if (hasFirst && mLinked.front().start > 0) return -mLinked.front().start;
    if (!hasLast) return 0;
    if (hasFirst && IsTotalSizeInsideBounds()) return -mLinked.front().start;
    return std::max(0.0f, ViewLength() - mLinked.back().End());
}

bool VirtualScrollRect::IsContentTop(float topOffset) const {
    return mLinked.empty() || (mLinked.front().index == 0 && mLinked.front().start > topOffset);
}

bool VirtualScrollRect::IsContentBottom(float) const {
    if (mAwaitedRow) return *mAwaitedRow == Count() - 1;
    return !mLinked.empty() && mLinked.back().index == Count() - 1 && mVelocity <= 0;
}

// ---- movement ----

void VirtualScrollRect::OnDragPossible(PointerEvent* event) {
    if (event) StopMovement();
}

void VirtualScrollRect::OnDragBegin(PointerEvent* event) {
    if (!event || !IsOn()) return;
    mDragDelta = 0;
    mFinger = event->Finger;
    mDragging = Canvas::LocalPoint(GetNode(), event->Position, mLastPoint);
}

void VirtualScrollRect::OnDrag(PointerEvent* event) {
    Vector2 point;
    if (!mDragging || !event || event->Finger != mFinger) return;
    if (!Canvas::LocalPoint(GetNode(), event->Position, point)) return;
    const Vector2 movement = point - std::exchange(mLastPoint, point);
    mDragDelta -= Along(movement, mDirection);
    SetOffsetDelta(movement);
}

void VirtualScrollRect::OnDragEnd(PointerEvent* event) {
    if (event && event->Finger != mFinger) return;
    if (!std::exchange(mDragging, false)) return;
    mDragDelta = 0;
    onTableViewEndDrag.Invoke(this);
}

void VirtualScrollRect::OnPointerScroll(PointerEvent* event) {
    if (!event) return;
    Move(event->Movement.y * wheelStep);
    if (!mDragging) onTableViewEndDrag.Invoke(this);  // it counts as a short drag: a chat gets its older messages then
}

void VirtualScrollRect::OnLateUpdate() {
    if (std::exchange(mDirty, false)) UpdateRenderElements();
    if (const std::optional<int> row = std::exchange(mAwaitedRow, {})) GoToIndex(*row);
    const auto seconds = static_cast<float>(Clock::FrameTime());
    if (seconds > 0 && !mLinked.empty()) RunPhysics(seconds);
}

void VirtualScrollRect::RunPhysics(float seconds) {
    if (mDragging) {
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
    const bool hasArrived = std::abs(speed) < smallestSpeed;
    mVelocity = hasArrived ? 0 : -speed;
    return hasArrived ? bounds : step;
}

float VirtualScrollRect::Glide(float seconds) {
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
    mDragging = false;
    StopMovement();
}

void VirtualScrollRect::ListFields(Fields& f) {
    f("prefab", mPrefab)("direction", mDirection)("space", mSpace)("elasticity", mElasticity)("inertia", mInertia);
    f("endDrag", onTableViewEndDrag);
}

void VirtualScrollRect::OnGrown() {
    GrowSize(this, {620, 320});
    if (!Get<Graphic>()) GetNode()->Add<Image>()->SetColor(listColor);
    GetNode()->GetOrAdd<RectClip>();
    mSpace = 4;
}
