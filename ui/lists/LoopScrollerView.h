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
    int Index() const { return _index; }
    void SetIndex(int index);  // places, names and fills it
    void SetScrollerView(Ptr<LoopScrollerView> view) { _loopScrollerView = view.Raw(); }
    void OnWake() override;

private:
    LoopScrollerView* _loopScrollerView = nullptr;  // owns the items
    int _index = 0;
};

enum class LoopArrangement { Horizontal, Vertical };
ENUM_NAMES(LoopArrangement, Horizontal, Vertical)
enum class LoopMaskType { Mask, RectMask2D };
ENUM_NAMES(LoopMaskType, Mask, RectMask2D)

class LoopScrollerView : public Component {
public:
    using UpdateHandle = Callback<int, Ptr<Node>>;

    void Init(int itemCount, UpdateHandle updateItemAction);
    int DataCount() const { return _dataCount; }
    void SetDataCount(int count);  // the items follow at the next scroll
    Ptr<Node> Content() const { return _content; }
    bool IsEnable() const { return _scrollRect && _scrollRect->IsEnabled(); }
    void SetIsEnable(bool enable) { _scrollRect->SetEnabled(enable); }

    void AddItem(int index);
    void DelItem(int index);
    Ptr<LoopScrollItem> GetItem(int index) const;  // none while it is out of the window
    const std::vector<Ref<LoopScrollItem>>& GetItems() const { return _itemList; }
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
    int FirstLine() const;
    void CreateItemAddToList(int index);
    void Fill(Ptr<LoopScrollItem> item) { _updateItemAction(item->Index(), item->GetNode()); }
    void setContentAnchoredPosition(Vector2 offset);
    void Clear();

    LoopArrangement arrangement = LoopArrangement::Horizontal;
    LoopMaskType maskType = LoopMaskType::Mask;
    ScrollMovement movementType = ScrollMovement::Elastic;
    int maxPerLine = 5, viewLineCount = 6, cellWidth = 500, cellHeight = 100;
    int cellPadding = 5, gridPadding = 5;  // between lines, and between the items of a line
    Ref<Node> itemPrefab, _content;
    Ref<ScrollArea> _scrollRect;
    std::vector<Ref<LoopScrollItem>> _itemList;  // loops that fill items use a copy, as the callback may change it
    std::deque<Ref<LoopScrollItem>> _itemQueue;  // hidden, to be used again
    UpdateHandle _updateItemAction;
    int _dataCount = 0;
    int _itemChangeIndex = -1;  // the first line in view at the last update
};
