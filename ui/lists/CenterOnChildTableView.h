#pragma once
// A table that is turned like pages: after a drag, one cell glides to the middle of the view.

#include "ui/lists/TableView.h"

class CenterOnChildTableView : public TableView {
public:
    bool UseOneStep = true;  // else a horizontal drag goes to whatever cell is nearest to the middle
    Vector2 CellSize;        // the distance of two cells for that; 0: the real one

    int GetCurIndex() const { return mIndex; }
    void SetCurIndex(int index, bool isForce = false);  // forced, it tells its listeners of the same index again
    void AddCurIndex() { SetCurIndex(mIndex + 1); }
    void SubCurIndex() { SetCurIndex(mIndex - 1); }
    void SetInitIndex(int index);                             // without gliding; also before there are cells
    void ResetTargetPos() { Glide(); }                        // brings the current cell back to the middle
    void SetDiffValue(float pixels) { mLeastDrag = pixels; }  // a shorter drag springs back

    // Those with Set have one listener. In a UICenterTableViewCtrl that is the strip of dots: views add theirs with
    // Out.
    void SetCurIndexChangeAction(Callback<int> action) { mOnIndexChanged = std::move(action); }
    void AddCurIndexChangeActionOut(const Callback<int>& action) { mMoreIndexListeners.AddListener(action); }
    void SetDataCountChangeAction(Callback<int> action) { mOnCountChanged = std::move(action); }

    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void OnPointerScroll(PointerEvent* event) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

protected:
    void _updateCellPositions() override;

private:
    bool ChangeIndex(int index, bool isForce);
    void JumpTo(int index);
    int IndexAfterDrag() const;  // of the cell that glides to the middle
    Vector2 PlaceOfCurrentCell();
    void Glide();
    void GlideOn();

    Callback<int> mOnIndexChanged, mOnCountChanged;
    SafeAction<int> mMoreIndexListeners;
    std::vector<float> mCellMiddles;  // downwards they are negative
    Vector2 mTargetPlace, mDragBegin, mDragEnd;
    float mViewMiddle = 0, mCenterSpeed = 9, mLeastDrag = 100;
    int mIndex = 0, mFirstIndex = 0;
    bool mIsLaidOut = false;                       // it has been laid out with cells
    bool mJumpsNext = false, mHasDropped = false;  // next update: jump to the current cell, or end a drag
    bool mIsGliding = false;
};
