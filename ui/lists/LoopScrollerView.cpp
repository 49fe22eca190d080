/*
 * Shows a long grid with a few items that are used again as the content scrolls. OnWake builds the
 * content and the scroll area, so it must run before Init. Init stores the fill callback, drops
 * old items, sizes the content and calls OnValueChange, which also runs on scrolling. That turns
 * the content's place into a first line, moves items outside the window from mItems to mItemQueue
 * and takes them out again for new lines. An item's SetIndex leads back through UpdateItem to the
 * callback.
 */
#include "ui/lists/LoopScrollerView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/ui/Clip.h"
#include "ui/effects/AdvancedImage.h"

// ---- items ----

void LoopScrollItem::OnWake() {
    // GetPosition measures right and down from the content's top left corner, so anchors and pivot
    // must both be there.
    GetNode()->SetAnchors({0, 1}, {0, 1});
    GetNode()->SetPivot({0, 1});
    GetNode()->SetLocalScale(Vector3::One);
}

// The owner must be set and the item already be in its mItems, because UpdateItem looks it up by
// index before filling it.
void LoopScrollItem::SetIndex(int index) {
    mIndex = index;
    GetNode()->SetAnchoredPosition(mOwner->GetPosition(index));
    GetNode()->SetName("Item_" + NumberText(index, "D3"));
    mOwner->UpdateItem(index);
}

// ---- set-up ----

void LoopScrollerView::OnWake() {
    Ptr<Node> node = GetNode();
    if (mMaskType == LoopMaskType::RectMask2D) {
        node->GetOrAdd<RectClip>();
    } else {
        node->GetOrAdd<AdvancedImage>()->SetColor({0, 0, 0, 1});
        node->GetOrAdd<Mask>()->SetShowsGraphic(false);
    }
    mContent = node->Find("Content");
    if (!mContent) mContent = Node::CreateRect("Content", node);
    mContent->SetLayer(node->Layer());
    mContent->SetAnchors({0, 1}, {0, 1});
    mContent->SetPivot({0, 1});
    mContent->SetOffsets({0, -1}, {1, 0});

    mScrollRect = node->GetOrAdd<ScrollArea>();
    mScrollRect->SetContent(mContent);
    mScrollRect->Movement = mMovementType;
    mScrollRect->Vertical = IsVertical();
    mScrollRect->Horizontal = !IsVertical();
    mScrollRect->Changed.AddListener({this, &LoopScrollerView::OnValueChange});
}

void LoopScrollerView::OnDestroy() {
    if (mScrollRect) mScrollRect->Changed.RemoveListener({this, &LoopScrollerView::OnValueChange});
    Clear();
}

void LoopScrollerView::Init(int itemCount, UpdateHandle updateItemAction) {
    mUpdateItemAction = std::move(updateItemAction);
    Clear();
    mFirstShownLine = -1;
    mScrollRect->StopMovement();
    mContent->SetAnchoredPosition({});
    SetDataCount(itemCount);
    OnValueChange();
}

void LoopScrollerView::SetDataCount(int count) {
    mDataCount = std::max(0, count);
    // Rounds up to whole lines: 12 items at 5 a line give (12 + 4) / 5 = 3. With the default width
    // and padding a horizontal content is then 3 * 505 - 5 = 1510 long, as no gap follows the last
    // line. Without items it is 0, not -5.
    const int lines = (mDataCount + mMaxPerLine - 1) / std::max(1, mMaxPerLine);
    const float length = static_cast<float>(std::max(0, lines * LinePitch() - mCellPadding));
    if (IsVertical())
        mContent->SetHeight(length);
    else
        mContent->SetWidth(length);
}

void LoopScrollerView::Clear() {
    for (const Ref<LoopScrollItem>& item : std::exchange(mItems, {})) Destroy(item->GetNode());
    for (const Ref<LoopScrollItem>& item : std::exchange(mItemQueue, {})) Destroy(item->GetNode());
}

// ---- places ----

Vector2 LoopScrollerView::GetPosition(int index) const {
    const int line = index / std::max(1, mMaxPerLine), place = index % std::max(1, mMaxPerLine);
    if (IsVertical())
        return {static_cast<float>(place * (mCellWidth + mGridPadding)),
                static_cast<float>(-line * (mCellHeight + mCellPadding))};
    return {static_cast<float>(line * (mCellWidth + mCellPadding)),
            static_cast<float>(-place * (mCellHeight + mGridPadding))};
}

int LoopScrollerView::FirstLine() const {
    const Vector2 place = mContent->AnchoredPosition();
    // Content moves up or left as the list advances, hence the sign for x. At x = -1200 and a
    // pitch of 505 the line is floor(2.37) = 2. Content pulled back past its start gives a
    // negative line, which OnValueChange ignores.
    const float scrolled = IsVertical() ? place.y : -place.x;
    if (std::abs(scrolled) < 0.01f || LinePitch() <= 0) return 0;
    return static_cast<int>(std::floor(scrolled / static_cast<float>(LinePitch())));
}

void LoopScrollerView::setContentAnchoredPosition(Vector2 offset) {
    mContent->SetAnchoredPosition(mContent->AnchoredPosition() + offset);
    OnValueChange();
}

void LoopScrollerView::ItemToCenter(Ptr<LoopScrollItem> item) {
    // With a view 600 high, unscrolled content and a cell of 100 at 700, below is 600 - 700 - 100
    // = -200, so the content moves on by 200 and the cell ends at the lower edge.
    const float scrolled = mContent->AnchoredPosition().y, top = -item->GetNode()->AnchoredPosition().y;
    const float below = scrolled + GetNode()->Size().y - top - static_cast<float>(mCellHeight);
    if (scrolled > top) setContentAnchoredPosition({0, top - scrolled});
    if (below < 0) setContentAnchoredPosition({0, -below});
}

// ---- the window ----

void LoopScrollerView::OnValueChange() {
    const int line = FirstLine();
    if (line < 0 || line == mFirstShownLine) return;
    mFirstShownLine = line;
    const int first = line * mMaxPerLine, end = std::min((line + mViewLineCount) * mMaxPerLine, mDataCount);
    // Backwards, so that an erase does not shift the items still to be checked.
    for (size_t i = mItems.size(); i-- > 0;) {
        const int index = mItems[i]->Index();
        if (index >= first && index < end) continue;
        mItemQueue.push_back(mItems[i]);
        mItems.erase(mItems.begin() + static_cast<long>(i));
    }
    for (int index = first; index < end; ++index)
        if (!GetItem(index)) CreateItemAddToList(index);
    // Hiding waits until the new lines have taken what they need, so that items used again at once
    // are not switched off and on.
    for (const Ref<LoopScrollItem>& item : mItemQueue) item->SetActive(false);
}

void LoopScrollerView::CreateItemAddToList(int index) {
    Ref<LoopScrollItem> item;
    if (mItemQueue.empty()) {
        if (!mItemPrefab) return;
        item = mItemPrefab->Clone(mContent)->GetOrAdd<LoopScrollItem>();
    } else {
        item = mItemQueue.front();
        mItemQueue.pop_front();
    }
    item->SetActive(true);
    mItems.push_back(item);
    item->SetScrollerView(this);
    item->SetIndex(index);
}

void LoopScrollerView::AddItem(int index) {
    if (index < 0 || index > mDataCount) return Log::Error("Nothing can be added at {0}", index);
    SetDataCount(mDataCount + 1);
    for (const Ref<LoopScrollItem>& item : std::vector(mItems))
        if (item->Index() >= index) item->SetIndex(item->Index() + 1);
    CreateItemAddToList(index);
}

void LoopScrollerView::DelItem(int index) {
    if (index < 0 || index >= mDataCount) return Log::Error("Nothing can be removed at {0}", index);
    // Taken before anything moves. With 10 items and 0 to 5 in the window, deleting 2 turns 3, 4
    // and 5 into 2, 3 and 4, and an item is created for 5. Of 6 items only 5 would be left, so
    // none is created.
    int greatest = -1;
    for (const Ref<LoopScrollItem>& item : mItems) greatest = std::max(greatest, item->Index());
    SetDataCount(mDataCount - 1);
    if (Ref<LoopScrollItem> removed = GetItem(index)) {
        std::erase(mItems, removed);
        Destroy(removed->GetNode());
    }
    for (const Ref<LoopScrollItem>& item : std::vector(mItems))
        if (item->Index() > index) item->SetIndex(item->Index() - 1);
    // The items behind it have moved up, which leaves the last place of the window free.
    if (greatest >= index && greatest < mDataCount) CreateItemAddToList(greatest);
}

// ---- items in the window ----

Ptr<LoopScrollItem> LoopScrollerView::GetItem(int index) const {
    for (const Ref<LoopScrollItem>& item : mItems)
        if (item->Index() == index) return item;
    return nullptr;
}

void LoopScrollerView::UpdateItem(int index) {
    if (mItems.empty()) return;
    if (Ptr<LoopScrollItem> item = GetItem(index); item != nullptr)
        Fill(item);
    else
        Log::Error("scrollview error index_ = {0}", index);
}

void LoopScrollerView::TraverseAllItems(const Callback<Ptr<LoopScrollItem>>& action) {
    for (const Ref<LoopScrollItem>& item : std::vector(mItems)) action(item);
}

void LoopScrollerView::ListFields(Fields& f) {
    f("arrangement", mArrangement)("maxPerLine", mMaxPerLine)("viewLineCount", mViewLineCount)("cellPadding",
                                                                                               mCellPadding);
    f("gridPadding", mGridPadding)("cellWidth", mCellWidth)("cellHeight", mCellHeight)("itemPrefab", mItemPrefab);
    f("movementType", mMovementType)("maskType", mMaskType);
}
