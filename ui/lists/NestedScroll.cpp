/*
 * Routes drags between an inner scroll area and an outer one, or holds an area to one axis. The
 * nested table reports the begin and end of a drag to both tables. BehaviourScrollRect chooses one
 * receiver at the begin and keeps to it until the end, while LockDirScrollRect chooses its axis
 * anew as the finger moves.
 */
#include "ui/lists/NestedScroll.h"

#include <cmath>

namespace {

constexpr int searchedParents = 5;         // for an enclosing scroll area
constexpr float leastMovement = 0.00001f;  // pixels

bool EqualNumber(float a, float b) { return std::abs(a - b) <= 0.001f; }

}  // namespace

// ---- table in table ----

void NestTableView::OnStart() {
    TableView::OnStart();
    if (Ptr<Node> parent = GetNode()->Parent()) mParentTable = parent->GetAbove<TableView>();
}

void NestTableView::OnDragBegin(PointerEvent* event) {
    TableView::OnDragBegin(event);
    if (mParentTable) mParentTable->OnDragBegin(event);
}

void NestTableView::OnDragEnd(PointerEvent* event) {
    TableView::OnDragEnd(event);
    if (mParentTable) mParentTable->OnDragEnd(event);
}

// ---- one or the other ----

void BehaviourScrollRect::OnStart() {
    Ptr<Node> above = GetNode()->Parent();
    // The nearest area among five ancestors wins; one given earlier by SetParentScrollRect ends
    // the search at once.
    for (int i = 0; i < searchedParents && above && !mParentScrollRect; ++i, above = above->Parent())
        mParentScrollRect = above->Get<ScrollArea>();
}

void BehaviourScrollRect::OnDragBegin(PointerEvent* event) {
    mKeepsDrag = !mJudge || mJudge(event);
    if (ScrollsItself()) return ScrollArea::OnDragBegin(event);
    mParentScrollRect->OnDragBegin(event);
}

void BehaviourScrollRect::OnDrag(PointerEvent* event) {
    if (ScrollsItself()) return ScrollArea::OnDrag(event);
    mParentScrollRect->OnDrag(event);
}

void BehaviourScrollRect::OnDragEnd(PointerEvent* event) {
    if (ScrollsItself())
        ScrollArea::OnDragEnd(event);
    else
        mParentScrollRect->OnDragEnd(event);
    mKeepsDrag = true;
}

bool BehaviourScrollRect::SelfIsHorizontal(PointerEvent* event) {
    return std::abs(event->Movement.x) >= std::abs(event->Movement.y);
}

bool BehaviourScrollRect::SelfIsVertical(PointerEvent* event) {
    return std::abs(event->Movement.x) <= std::abs(event->Movement.y);
}

bool BehaviourScrollRect::CanMove(PointerEvent* event, int axis) const {
    const float along = event->Movement[axis], across = event->Movement[1 - axis], place = NormalizedPosition()[axis];
    if (std::abs(along) < std::abs(across)) return true;
    // On axis 1 with the place at 1, a movement of (3, -10) returns false, so the outer area gets
    // the drag; (10, -3) is kept, as it goes mainly across.
    return !(along < 0 && EqualNumber(place, 1)) && !(along > 0 && EqualNumber(place, 0));
}

// ---- one way at a time ----

void LockDirScrollRect::OnDragBegin(PointerEvent* event) {
    ScrollArea::OnDragBegin(event);
    if (event) mLastPosition = event->Position;
}

void LockDirScrollRect::OnDrag(PointerEvent* event) {
    if (!event) return;
    const Vector2 movement = event->Position - mLastPosition;
    if (movement.Length() >= leastMovement) {
        // Compares the step since the last event, not the whole drag; equal parts, such as (4, 4),
        // count as vertical.
        Horizontal = std::abs(movement.x) > std::abs(movement.y);
        Vertical = !Horizontal;
        DirectionType now = Horizontal ? DirectionType::Horizontal : DirectionType::Vertical;
        // mDirectionType outlasts a drag, so a second swipe along the same axis does not begin
        // again here.
        if (std::exchange(mDirectionType, now) != now) OnDragBegin(event);  // the drag is measured from here
        mHasDirection = true;
    }
    if (mHasDirection) ScrollArea::OnDrag(event);
    mLastPosition = event->Position;
}

void LockDirScrollRect::OnDragEnd(PointerEvent* event) {
    ScrollArea::OnDragEnd(event);
    mHasDirection = false;
}
