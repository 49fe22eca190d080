#pragma once
// A grid of items of one size that creates its own content, mask and scroll area. Only a fixed number of lines has
// items; a callback fills each of them. No view has one: lists are a TableView (Rows.h).
//
//   mScroller->Init(count, {this, &View::FillItem});     void View::FillItem(int index, Ptr<Node> item)

#include <deque>

#include "engine/ui/controls/ScrollArea.h"

class LoopScrollerView;

class LoopScrollItem : public Component {
public:
    int Index() const { return mIndex; }
    void SetIndex(int index);  // places, names and fills it
    void SetScrollerView(Ptr<LoopScrollerView> view) { mOwner = view.Raw(); }
    void OnWake() override;

private:
    LoopScrollerView* mOwner = nullptr;  // owns the items
    int mIndex = 0;
};

enum class LoopArrangement { Horizontal, Vertical };
ENUM_NAMES(LoopArrangement, Horizontal, Vertical)
enum class LoopMaskType { Mask, RectMask2D };
ENUM_NAMES(LoopMaskType, Mask, RectMask2D)

class LoopScrollerView : public Component {
public:
    using UpdateHandle = Callback<int, Ptr<Node>>;

    void Init(int itemCount, UpdateHandle updateItemAction);
    int DataCount() const { return mDataCount; }
    void SetDataCount(int count);  // the items follow at the next scroll
    Ptr<Node> Content() const { return mContent; }
    bool IsEnable() const { return mScrollRect && mScrollRect->IsEnabled(); }
    void SetIsEnable(bool enable) { mScrollRect->SetEnabled(enable); }

    void AddItem(int index);
    void DelItem(int index);
    Ptr<LoopScrollItem> GetItem(int index) const;  // none while it is out of the window
    const std::vector<Ref<LoopScrollItem>>& GetItems() const { return mItems; }
    Vector2 GetPosition(int index) const;  // of its top left corner, relative to the content's
    void UpdateItem(int index);
    void UpdateScrollerVeiw() { TraverseAllItems({this, &LoopScrollerView::Fill}); }
    void TraverseAllItems(const Callback<Ptr<LoopScrollItem>>& action);
    void ItemToCenter(Ptr<LoopScrollItem> item);  // scrolls a vertical one until it is entirely in view
    void OnValueChange();

    void OnWake() override;
    void OnDestroy() override;
    void ListFields(Fields& f) override;

private:
    bool IsVertical() const { return mArrangement == LoopArrangement::Vertical; }
    int LinePitch() const { return mCellPadding + (IsVertical() ? mCellHeight : mCellWidth); }
    int FirstLine() const;
    void CreateItemAddToList(int index);
    void Fill(Ptr<LoopScrollItem> item) { mUpdateItemAction(item->Index(), item->GetNode()); }
    void setContentAnchoredPosition(Vector2 offset);  // adds the offset to the place
    void Clear();

    LoopArrangement mArrangement = LoopArrangement::Horizontal;
    LoopMaskType mMaskType = LoopMaskType::Mask;
    ScrollMovement mMovementType = ScrollMovement::Elastic;
    int mMaxPerLine = 5, mViewLineCount = 6, mCellWidth = 500, mCellHeight = 100;
    int mCellPadding = 5, mGridPadding = 5;  // between lines, and between the items of a line
    Ref<Node> mItemPrefab, mContent;
    Ref<ScrollArea> mScrollRect;
    std::vector<Ref<LoopScrollItem>> mItems;     // loops that fill items use a copy, as the callback may change it
    std::deque<Ref<LoopScrollItem>> mItemQueue;  // hidden, to be used again
    UpdateHandle mUpdateItemAction;
    int mDataCount = 0;
    int mFirstShownLine = -1;  // the first line in view at the last update
};
