#include "ui/lists/LoopScrollerView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/ui/Clip.h"
#include "ui/effects/AdvancedImage.h"

// ---- items ----

void LoopScrollItem::OnWake() {
    GetNode()->SetAnchors({0, 1}, {0, 1});
    GetNode()->SetPivot({0, 1});
    GetNode()->SetLocalScale(Vector3::One);
}

void LoopScrollItem::SetIndex(int index) {
    _index = index;
    GetNode()->SetAnchoredPosition(_loopScrollerView->GetPosition(index));
    GetNode()->SetName("Item_" + NumberText(index, "D3"));
    _loopScrollerView->UpdateItem(index);
}

// ---- set-up ----

void LoopScrollerView::OnWake() {
    Ptr<Node> node = GetNode();
    if (maskType == LoopMaskType::RectMask2D) {
        node->GetOrAdd<RectClip>();
    } else {
        node->GetOrAdd<AdvancedImage>()->SetColor({0, 0, 0, 1});
        node->GetOrAdd<Mask>()->SetShowsGraphic(false);
    }
    _content = node->Find("Content");
    if (!_content) _content = Node::CreateRect("Content", node);
    _content->SetLayer(node->Layer());
    _content->SetAnchors({0, 1}, {0, 1});
    _content->SetPivot({0, 1});
    _content->SetOffsets({0, -1}, {1, 0});

    _scrollRect = node->GetOrAdd<ScrollArea>();
    _scrollRect->SetContent(_content);
    _scrollRect->Movement = movementType;
    _scrollRect->Vertical = arrangement == LoopArrangement::Vertical;
    _scrollRect->Horizontal = !_scrollRect->Vertical;
    _scrollRect->Changed.AddListener({this, &LoopScrollerView::OnValueChange});
}

void LoopScrollerView::OnDestroy() {
    if (_scrollRect) _scrollRect->Changed.RemoveListener({this, &LoopScrollerView::OnValueChange});
    Clear();
}

void LoopScrollerView::Init(int itemCount, UpdateHandle updateItemAction) {
    _updateItemAction = std::move(updateItemAction);
    Clear();
    _itemChangeIndex = -1;
    _scrollRect->StopMovement();
    _content->SetAnchoredPosition({});
    SetDataCount(itemCount);
    OnValueChange();
}

void LoopScrollerView::SetDataCount(int count) {
    _dataCount = std::max(0, count);
    const int lines = (_dataCount + maxPerLine - 1) / std::max(1, maxPerLine);
    const int pitch = cellPadding + (arrangement == LoopArrangement::Vertical ? cellHeight : cellWidth);
    const float length = static_cast<float>(std::max(0, lines * pitch - cellPadding));
    arrangement == LoopArrangement::Vertical ? _content->SetHeight(length) : _content->SetWidth(length);
}

void LoopScrollerView::Clear() {
    for (const Ref<LoopScrollItem>& item : std::exchange(_itemList, {})) Destroy(item->GetNode());
    for (const Ref<LoopScrollItem>& item : std::exchange(_itemQueue, {})) Destroy(item->GetNode());
}

// ---- places ----

Vector2 LoopScrollerView::GetPosition(int index) const {
    const int line = index / std::max(1, maxPerLine), place = index % std::max(1, maxPerLine);
    if (arrangement == LoopArrangement::Vertical)
        return {static_cast<float>(place * (cellWidth + gridPadding)),
                static_cast<float>(-line * (cellHeight + cellPadding))};
    return {static_cast<float>(line * (cellWidth + cellPadding)),
            static_cast<float>(-place * (cellHeight + gridPadding))};
}

int LoopScrollerView::FirstLine() const {
    const Vector2 at = _content->AnchoredPosition();
    const bool vertical = arrangement == LoopArrangement::Vertical;
    const float scrolled = vertical ? at.y : -at.x;
    const int pitch = cellPadding + (vertical ? cellHeight : cellWidth);
    if (std::abs(scrolled) < 0.01f || pitch <= 0) return 0;
    return static_cast<int>(std::floor(scrolled / static_cast<float>(pitch)));
}

void LoopScrollerView::setContentAnchoredPosition(Vector2 offset) {
    _content->SetAnchoredPosition(_content->AnchoredPosition() + offset);
    OnValueChange();
}

void LoopScrollerView::ItemToCenter(Ptr<LoopScrollItem> item) {
    const float scrolled = _content->AnchoredPosition().y, top = -item->GetNode()->AnchoredPosition().y;
    const float below = scrolled + GetNode()->Size().y - top - static_cast<float>(cellHeight);
    if (scrolled > top) setContentAnchoredPosition({0, top - scrolled});
    if (below < 0) setContentAnchoredPosition({0, -below});
}

// ---- the window ----

void LoopScrollerView::OnValueChange() {
    const int line = FirstLine();
    if (line < 0 || line == _itemChangeIndex) return;
    _itemChangeIndex = line;
    const int first = line * maxPerLine, end = std::min((line + viewLineCount) * maxPerLine, _dataCount);
    for (size_t i = _itemList.size(); i-- > 0;) {
        if (int index = _itemList[i]->Index(); index >= first && index < end) continue;
        _itemQueue.push_back(_itemList[i]);
        _itemList.erase(_itemList.begin() + static_cast<long>(i));
    }
    for (int index = first; index < end; ++index)
        if (!GetItem(index)) CreateItemAddToList(index);
    for (const Ref<LoopScrollItem>& item : _itemQueue) item->SetActive(false);
}

void LoopScrollerView::CreateItemAddToList(int index) {
    Ref<LoopScrollItem> item;
    if (_itemQueue.empty()) {
        if (!itemPrefab) return;
        item = itemPrefab->Clone(_content)->GetOrAdd<LoopScrollItem>();
    } else {
        item = _itemQueue.front();
        _itemQueue.pop_front();
    }
    item->SetActive(true);
    _itemList.push_back(item);
    item->SetScrollerView(this);
    item->SetIndex(index);
}

void LoopScrollerView::AddItem(int index) {
    if (index < 0 || index > _dataCount) return Log::Error("Nothing can be added at {0}", index);
    SetDataCount(_dataCount + 1);
    for (const Ref<LoopScrollItem>& item : std::vector(_itemList))
        if (item->Index() >= index) item->SetIndex(item->Index() + 1);
    CreateItemAddToList(index);
}

void LoopScrollerView::DelItem(int index) {
    if (index < 0 || index >= _dataCount) return Log::Error("Nothing can be removed at {0}", index);
    int greatest = -1;
    for (const Ref<LoopScrollItem>& item : _itemList) greatest = std::max(greatest, item->Index());
    SetDataCount(_dataCount - 1);
    if (Ref<LoopScrollItem> gone = GetItem(index)) {
        std::erase(_itemList, gone);
        Destroy(gone->GetNode());
    }
    for (const Ref<LoopScrollItem>& item : std::vector(_itemList))
        if (item->Index() > index) item->SetIndex(item->Index() - 1);
    // The items behind it have moved up, which leaves the last place of the window free.
    if (greatest >= index && greatest < _dataCount) CreateItemAddToList(greatest);
}

// ---- items in the window ----

Ptr<LoopScrollItem> LoopScrollerView::GetItem(int index) const {
    for (const Ref<LoopScrollItem>& item : _itemList)
        if (item->Index() == index) return item;
    return nullptr;
}

void LoopScrollerView::UpdateItem(int index) {
    if (_itemList.empty()) return;
    if (Ptr<LoopScrollItem> item = GetItem(index); item != nullptr)
        Fill(item);
    else
        Log::Error("scrollview error index_ = {0}", index);
}

void LoopScrollerView::TraverseAllItems(const Callback<Ptr<LoopScrollItem>>& action) {
    for (const Ref<LoopScrollItem>& item : std::vector(_itemList)) action(item);
}

void LoopScrollerView::ListFields(Fields& f) {
    f("arrangement", arrangement)("maxPerLine", maxPerLine)("viewLineCount", viewLineCount)("cellPadding", cellPadding);
    f("gridPadding", gridPadding)("cellWidth", cellWidth)("cellHeight", cellHeight)("itemPrefab", itemPrefab);
    f("movementType", movementType)("maskType", maskType);
}
