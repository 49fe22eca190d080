#include "ui/lists/CenterOnChildTableView.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Round.h"
#include "engine/time/Clock.h"

void CenterOnChildTableView::_updateCellPositions() {
    TableView::_updateCellPositions();
    mCenterCellsPosition.clear();
    const int count = static_cast<int>(mCellsPositions.size()) - 1;
    if (count < 1) return mDataCountChangeAction(0);
    const float sign = IsVertical() ? -1.0f : 1.0f;
    for (int i = 0; i < count; ++i) {
        // The next cell starts behind the gap; the last position is the end itself.
        const float end = mCellsPositions[i + 1] - (i + 1 < count ? mSpace : 0);
        mCenterCellsPosition.push_back(sign * (mCellsPositions[i] + end) * 0.5f);
    }
    mDataCountChangeAction(count);
    SetCurIndexNoAni(std::exchange(mInitPosFinished, true) ? mCalculateIndex : mInitIndex);
    // The view may have another width now. A drag isn't disturbed: it centres a cell at its end.
    if (!mCentering && !mDropCentering && !IsDragging()) mInitCentering = true;
}

// ---- the current cell ----

bool CenterOnChildTableView::ChangeCurIndex(int index, bool isForce) {
    if (!mInitPosFinished) return false;
    index = std::max(0, std::min(index, static_cast<int>(mCenterCellsPosition.size()) - 1));
    if (index == mCalculateIndex && !isForce) return false;
    mCalculateIndex = index;
    mCurIndexChangeAction(index);
    mCurIndexChangeActionOut.Invoke(index);
    return true;
}

void CenterOnChildTableView::SetCurIndex(int index, bool isForce) {
    if (ChangeCurIndex(index, isForce)) Glide();
}

void CenterOnChildTableView::SetInitIndex(int index) {
    mInitIndex = index;
    SetCurIndexNoAni(index);
}

void CenterOnChildTableView::SetCurIndexNoAni(int index) {
    if (!ChangeCurIndex(index, /*isForce=*/false)) return;
    mTargetPos = GetTargetPos();
    Content()->SetAnchoredPosition(mTargetPos);
}

void CenterOnChildTableView::Glide() {
    Settle();  // rows that were just set count, too
    mTargetPos = GetTargetPos();
    mCentering = true;
}

Vector2 CenterOnChildTableView::GetTargetPos() {
    if (mCenterCellsPosition.empty()) return {};
    mOffsetCenter = 0.5f * (IsVertical() ? -getViewportSize().y : getViewportSize().x);  // it may have been resized
    const float distance = mOffsetCenter - mCenterCellsPosition[mCalculateIndex];
    return IsVertical() ? Vector2{0, distance} : Vector2{distance, 0};
}

int CenterOnChildTableView::CalculateToIndex() const {
    const Vector2 way = mEndPos - mBeginPos;
    const float along = IsVertical() ? way.y : -way.x;
    if (std::abs(along) < mDiffValue) return mCalculateIndex;
    if (IsVertical() || UseOneStep) return mCalculateIndex + (along > 0 ? 1 : -1);
    float pitch = CellSize.x;
    if (pitch <= 0 && mCellsPositions.size() > 1) pitch = mCellsPositions[1] - mCellsPositions[0];
    return pitch > 0 ? Truncate32((mOffsetCenter - Content()->AnchoredPosition().x) / pitch) : mCalculateIndex;
}

// ---- the finger, and what follows it ----

void CenterOnChildTableView::OnEnable() {
    TableView::OnEnable();
    Movement = ScrollMovement::Unrestricted;  // the first and the last cell reach the middle, too
    if (!mCentering) mInitCentering = true;   // it may have been hidden during a drag, which then has no end
}

void CenterOnChildTableView::OnDragBegin(PointerEvent* event) {
    TableView::OnDragBegin(event);
    mCentering = mDropCentering = false;
    if (event) mBeginPos = event->Position;
}

void CenterOnChildTableView::OnDragEnd(PointerEvent* event) {
    TableView::OnDragEnd(event);
    SetVelocity({});
    if (event) mEndPos = event->Position;
    mDropCentering = true;
}

// A page for each turn: scrolling freely, it would stay between two of them.
void CenterOnChildTableView::OnPointerScroll(PointerEvent* event) {
    if (!event || event->Movement.y == 0 || mCentering) return;
    SetCurIndex(mCalculateIndex + (event->Movement.y < 0 ? 1 : -1));
}

void CenterOnChildTableView::OnLateUpdate() {
    Settle();
    if (mInitCentering) {
        mTargetPos = GetTargetPos();
        SetContentPosition(mTargetPos);
        mDropCentering = mInitCentering = false;
    } else if (mDropCentering) {
        ChangeCurIndex(CalculateToIndex(), /*isForce=*/false);
        Glide();  // back, too, if it is still the same cell
        mDropCentering = false;
    }
    if (mCentering) {
        const float step = std::min(1.0f, mCenterSpeed * static_cast<float>(Clock::FrameTime()));
        Vector2 place = Lerp(Content()->AnchoredPosition(), mTargetPos, step);
        if ((place - mTargetPos).Length() < 0.1f) {
            place = mTargetPos;
            mCentering = false;
        }
        SetContentPosition(place);
    }
    TableView::OnLateUpdate();  // tells of the movement
}

// ---- its template ----

void CenterOnChildTableView::ListFields(Fields& f) {
    TableView::ListFields(f);
    f("initCentering", mInitCentering)("centerSpeed", mCenterSpeed)("useOneStep", UseOneStep)("cellSize", CellSize);
}

void CenterOnChildTableView::OnGrown() {
    TableView::OnGrown();
    SetLayoutDirection(Direction::Right);
    Horizontal = mInitCentering = true;
    Vertical = false;
}
