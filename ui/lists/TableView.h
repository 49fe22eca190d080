#pragma once
// The scrolling list. It can have any number of rows: only those in view have a cell, and cells are reused. Rows.h
// explains how to write a list.
//
//   mTable->ScrollToCellIndex(mine);
//   mTable->onTableViewEndDrag.AddListener({this, &MailListView::TableViewEndDrag});

#include <deque>
#include <map>

#include "engine/ui/controls/ScrollArea.h"
#include "ui/lists/ListViewAdapter.h"

enum class ListDirection { Down, Right, BottomUp, RightToLeft };  // the direction from the first row to the last
ENUM_NAMES(ListDirection, Down, Right, BottomUp, RightToLeft)

class TableView : public ScrollArea, public IListViewDataObserver {
public:
    using Direction = ListDirection;

    SafeAction<Ptr<TableView>> onTableViewEndDrag;

    Ptr<BaseListViewAdapter> Adapter() const { return mAdapter; }
    void SetAdapter(Ptr<BaseListViewAdapter> adapter);                              // shown before the next drawing
    void SetLayoutDirection(Direction direction) { mLayoutDirection = direction; }  // from the next Rebuild on

    virtual void ScrollToCellIndex(int index);  // to the start, as far as the content reaches
    void ResetScroll();
    // How far the content has been scrolled from its first row, along the rows.
    Vector2 getContentOffset() const;
    void setContentOffset(Vector2 offset);
    Vector2 GetOffsetFromIndex(int index);  // where a row starts; for index = count: the end of the last row
    Vector2 getViewportSize() const { return Viewport()->Size(); }
    Vector2 getContentSize() const { return Content()->Size(); }
    // Whether the start or the end is in view, for lists that load more then. With -50 and 50: whether it was pulled
    // 50 units beyond it.
    bool IsContentTop(float topOffset) const;
    bool IsContentBottom(float bottomOffset) const;

    void RefreshDisplay() { OnDataChanged(); }
    void Settle();      // runs pending changes now
    void CacheClear();  // the next Rebuild makes all cells anew

    Ptr<Node> GetPrefab() override { return mPrefab; }
    Ptr<Node> GetCellByIndex(int index) override;
    Vector2 GetPrefabDefaultSize() override;
    void Rebuild() override { Apply(Change::Rebuild); }
    void RebuildSize() override { Apply(Change::Sizes); }
    void OnDataChanged() override { Apply(Change::Contents); }
    void RebuildLater() override { mPendingChange = std::max(mPendingChange, Change::Sizes); }
    Vector2 GetScrollVelocity() override { return Velocity(); }

    void OnWake() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnRectChanged() override { RebuildLater(); }
    void OnDestroy() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

protected:
    // GridTableView overrides these for its lines.
    virtual int getCellCount() { return mAdapter ? mAdapter->GetCount() : 0; }
    virtual void OnRebuildSize() {}
    // The width of a cell without a drawn template: in a list that scrolls sideways, half the view.
    virtual float RoomForCell() const { return IsVertical() ? getViewportSize().x : getViewportSize().x / 2; }
    virtual void _updateCellPositions();
    virtual void ShowCellAtIndex(int index, Ptr<Node> cell);
    virtual void HideCellAtIndex(int index, Ptr<Node> cell);

    bool IsVertical() const {
        return mLayoutDirection != Direction::Right && mLayoutDirection != Direction::RightToLeft;
    }
    int Axis() const { return IsVertical() ? 1 : 0; }  // of a Vector2: the component along the rows
    bool IsFrozen() const { return mUnfilledFrozenDragging && mIsUnfilled; }
    void BindCell(int index, Ptr<Node> cell);
    void UnbindCell(int index, Ptr<Node> cell);
    void PlaceCell(Ptr<Node> cell, Vector2 offset);
    Ref<Node> takeByCache();  // none without a template
    void putInCache(Ptr<Node> cell);
    Vector2 _offsetFromIndex(int index) const;

    Ref<BaseListViewAdapter> mAdapter;
    Ref<Node> mPrefab;
    float mSpace = 0;
    Direction mLayoutDirection = Direction::Down;
    bool mCentered = false, mUnfilledFrozenDragging = false, mCellAdaptiveCellSideEdge = false, mSortEnabled = false;
    bool mIsUnfilled = false;
    std::vector<float> mCellStarts;  // the start of each cell, and the end of the last
    std::map<int, Ref<Node>> mShownCells;

private:
    enum class Change : uint8_t { None, Scroll, Contents, Sizes, Rebuild };  // each value includes those before it

    void Apply(Change change);  // with those that wait
    void LayOut(Change change);
    void _updateContentSize();
    void _updateScrollView(bool forceUpdateAllCell);
    std::pair<int, int> CellsInView(int count) const;
    void HideCellsOutside(int first, int last);
    void HideAllCells() { HideCellsOutside(/*first=*/0, /*last=*/-1); }
    void _updateCellSetting(Ptr<Node> cell) const;
    void OnScrollValueChanged(Vector2 normalizedPosition);

    std::deque<Ref<Node>> mFreeCells;  // hidden, to be used again
    Vector2 mMadeCellSize;             // of the adapter's own cells, where the list has no template
    Change mPendingChange = Change::None;
    bool mIsLayingOut = false;
};
