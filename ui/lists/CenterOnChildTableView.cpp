#include "ui/lists/CenterOnChildTableView.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Round.h"
#include "engine/time/Clock.h"

void CenterOnChildTableView::_updateCellPositions() {
    TableView::_updateCellPositions();
    mCellMiddles.clear();
    const int count = static_cast<int>(mCellStarts.size()) - 1;
    if (count < 1) return mOnCountChanged(0);
    const float sign = IsVertical() ? -1.0f : 1.0f;
    for (int i = 0; i < count; ++i) {
        // The next cell starts behind the gap; the last position is the end itself.
        const float end = mCellStarts[i + 1] - (i + 1 < count ? mSpace : 0);
        mCellMiddles.push_back(sign * (mCellStarts[i] + end) * 0.5f);
    }
    mOnCountChanged(count);
    JumpTo(std::exchange(mIsLaidOut, true) ? mIndex : mFirstIndex);
    // The view may have another width now. A drag isn't disturbed: it centres a cell at its end.
    if (!mIsGliding && !mHasDropped && !IsDragging()) mJumpsNext = true;
}

// ---- the current cell ----

bool CenterOnChildTableView::ChangeIndex(int index, bool isForce) {
    if (!mIsLaidOut) return false;
    index = std::max(0, std::min(index, static_cast<int>(mCellMiddles.size()) - 1));  // 0 without cells
    if (index == mIndex && !isForce) return false;
    mIndex = index;
    mOnIndexChanged(index);
    mMoreIndexListeners.Invoke(index);
    return true;
}

void CenterOnChildTableView::SetCurIndex(int index, bool isForce) {
    if (ChangeIndex(index, isForce)) Glide();
}

void CenterOnChildTableView::SetInitIndex(int index) {
    mFirstIndex = index;
    JumpTo(index);
}

void CenterOnChildTableView::JumpTo(int index) {
    if (!ChangeIndex(index, /*isForce=*/false)) return;
    mTargetPlace = PlaceOfCurrentCell();
    Content()->SetAnchoredPosition(mTargetPlace);
}

void CenterOnChildTableView::Glide() {
    Settle();  // rows that were just set count, too
    mTargetPlace = PlaceOfCurrentCell();
    mIsGliding = true;
}

Vector2 CenterOnChildTableView::PlaceOfCurrentCell() {
    if (mCellMiddles.empty()) return {};
    mViewMiddle = 0.5f * (IsVertical() ? -getViewportSize().y : getViewportSize().x);  // it may have been resized
    const float distance = mViewMiddle - mCellMiddles[mIndex];
    return IsVertical() ? Vector2{0, distance} : Vector2{distance, 0};
}

int CenterOnChildTableView::IndexAfterDrag() const {
    const Vector2 movement = mDragEnd - mDragBegin;
    const float along = IsVertical() ? movement.y : -movement.x;
    if (std::abs(along) < mLeastDrag) return mIndex;
    if (IsVertical() || UseOneStep) return mIndex + (along > 0 ? 1 : -1);
    float pitch = CellSize.x;
    if (pitch <= 0 && mCellStarts.size() > 1) pitch = mCellStarts[1] - mCellStarts[0];
    return pitch > 0 ? Truncate32((mViewMiddle - Content()->AnchoredPosition().x) / pitch) : mIndex;
}

// ---- the finger, and what follows it ----

void CenterOnChildTableView::OnEnable() {
    TableView::OnEnable();
    Movement = ScrollMovement::Unrestricted;  // the first and the last cell reach the middle, too
    if (!mIsGliding) mJumpsNext = true;       // it may have been hidden during a drag, which then has no end
}

void CenterOnChildTableView::OnDragBegin(PointerEvent* event) {
    TableView::OnDragBegin(event);
    mIsGliding = mHasDropped = false;
    if (event) mDragBegin = event->Position;
}

void CenterOnChildTableView::OnDragEnd(PointerEvent* event) {
    TableView::OnDragEnd(event);
    SetVelocity({});
    if (event) mDragEnd = event->Position;
    mHasDropped = true;
}

// A page for each turn: scrolling freely, it would stay between two of them.
void CenterOnChildTableView::OnPointerScroll(PointerEvent* event) {
    if (!event || event->Movement.y == 0 || mIsGliding) return;
    SetCurIndex(mIndex + (event->Movement.y < 0 ? 1 : -1));
}

void CenterOnChildTableView::OnLateUpdate() {
    Settle();
    if (mJumpsNext) {
        mTargetPlace = PlaceOfCurrentCell();
        SetContentPosition(mTargetPlace);
        mHasDropped = mJumpsNext = false;
    } else if (mHasDropped) {
        ChangeIndex(IndexAfterDrag(), /*isForce=*/false);
        Glide();  // back, too, if it is still the same cell
        mHasDropped = false;
    }
    if (mIsGliding) GlideOn();
    TableView::OnLateUpdate();  // tells of the movement
}

void CenterOnChildTableView::GlideOn() {
    constexpr float arrived = 0.1f;  // this near, it is there
    const float step = std::min(1.0f, mCenterSpeed * static_cast<float>(Clock::FrameTime()));
    const Vector2 place = Lerp(Content()->AnchoredPosition(), mTargetPlace, step);
    mIsGliding = (place - mTargetPlace).Length() >= arrived;
    SetContentPosition(mIsGliding ? place : mTargetPlace);
}

// ---- its template ----

void CenterOnChildTableView::ListFields(Fields& f) {
    TableView::ListFields(f);
    f("initCentering", mJumpsNext)("centerSpeed", mCenterSpeed)("useOneStep", UseOneStep)("cellSize", CellSize);
}

void CenterOnChildTableView::OnGrown() {
    TableView::OnGrown();
    SetLayoutDirection(Direction::Right);
    Horizontal = mJumpsNext = true;
    Vertical = false;
}
