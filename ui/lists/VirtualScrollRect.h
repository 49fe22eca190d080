#pragma once
// A list whose rows have the size of their contents, as in a chat. Rows are measured when they come into view. It takes
// the same adapters as a TableView; its node is the viewport, and the rows are its children. While it is hidden,
// nothing can be measured: changes and GoToIndex wait until it is shown.

#include <deque>
#include <optional>

#include "engine/ui/Events.h"
#include "ui/lists/ListViewAdapter.h"

enum class VirtualDirection { TopDown, BottomUp, LeftToRight, RightToLeft };
ENUM_NAMES(VirtualDirection, TopDown, BottomUp, LeftToRight, RightToLeft)

class VirtualScrollRect : public Component, public TakesDrag, public TakesScroll, public IListViewDataObserver {
public:
    using LayoutDirection = VirtualDirection;

    SafeAction<Ptr<VirtualScrollRect>> onTableViewEndDrag;

    Ptr<BaseListViewAdapter> Adapter() const { return mAdapter; }
    void SetAdapter(Ptr<BaseListViewAdapter> adapter);
    LayoutDirection Direction() const { return mDirection; }
    void SetDirection(LayoutDirection direction);

    void GoToIndex(int index);  // to the start of the view; the last row goes to its end
    void RefreshShowedElement() { OnDataChanged(); }
    void StopMovement() { mVelocity = 0; }
    void SetOffsetDelta(Vector2 delta);
    void SetOffset(float distance);                            // of the first shown row from the start
    Vector2 GetContentOffset() const { return mTotalOffset; }  // the sum of all movements
    // Top: whether the first row has been pulled this far from the start. Bottom: whether the last row shows, and the
    // list isn't moving towards its end. It ignores `bottomOffset`, which a TableView heeds.
    bool IsContentTop(float topOffset) const;
    bool IsContentBottom(float bottomOffset) const;

    Ptr<Node> GetPrefab() override { return mPrefab; }
    Ptr<Node> GetCellByIndex(int index) override;
    Vector2 GetPrefabDefaultSize() override { return mPrefab ? mPrefab->Size() : Vector2(); }
    void Rebuild() override;
    void RebuildSize() override { RebuildLater(); }
    void OnDataChanged() override;
    void RebuildLater() override { mNeedsLayout = true; }
    Vector2 GetScrollVelocity() override;

    void OnWake() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnRectChanged() override { RebuildLater(); }
    void OnDestroy() override;
    void OnDragPossible(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void OnPointerScroll(PointerEvent* event) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

private:
    struct VirtualElement {
        Ref<Node> cell;
        int index;
        float start;   // its distance from the list's start
        bool isDirty;  // must be bound again
        float length;
        float End() const { return start + length; }
    };

    bool IsVertical() const {
        return mDirection == LayoutDirection::TopDown || mDirection == LayoutDirection::BottomUp;
    }
    int Axis() const { return IsVertical() ? 1 : 0; }  // of a Vector2: the component along the rows
    float ViewLength() const;
    int Count() const { return mAdapter ? mAdapter->GetCount() : 0; }
    void MarkShown();

    void UpdateRenderElements(std::optional<int> newFirst = {});  // none: the first shown row stays
    void BeginWith(int index);
    void Arrange();
    void FollowShape();
    void FillStart();
    void FillEnd();
    Ref<Node> TakeCell();  // none without a template
    void BindElement(VirtualElement& element);
    bool AddElement(int index, bool atEnd);
    void RemoveElement(bool atEnd);
    void RemoveAll();
    void ChainElements();
    bool IsTotalSizeInsideBounds() const;
    float GetBoundsOffset() const;
    void Move(float distance);
    void RunPhysics(float seconds);
    float SpringBack(float bounds, float seconds);
    float Glide(float seconds);

    Ref<BaseListViewAdapter> mAdapter;
    Ref<Node> mPrefab;
    LayoutDirection mDirection = LayoutDirection::TopDown;
    float mSpace = 0;          // between two rows
    float mElasticity = 0.1f;  // seconds in which it springs back when an end was pulled into the view
    float mInertia = 0.135f;   // the share of its speed that is left after a second; 0: it stops when he lets go
    std::deque<VirtualElement> mShownRows;  // the shown rows, by index
    std::deque<Ref<Node>> mFreeCells;       // hidden, to be used again
    Vector2 mShape;                         // its own size when the rows were last laid out
    Vector2 mTotalOffset, mLastPoint;
    float mVelocity = 0;   // units per second, towards the end of the list
    float mDragDelta = 0;  // how far the finger has moved it that way since the last frame
    bool mNeedsLayout = false, mIsDragging = false, mIsLayingOut = false;
    std::optional<int> mAwaitedRow;  // to go to once the list is shown
    int32_t mFinger = 0;             // that drags it: of several, the one that began last
};
