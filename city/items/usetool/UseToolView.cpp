/*
 * Fills the parts shared by the item windows. SetItems and ShowTips take turns with the middle
 * area, and SetButtons and SetBuffEffect work apart from them.
 */
#include "city/items/usetool/UseToolView.h"

#include "city/items/usetool/UseToolCell.h"
#include "city/items/views/ItemViewParts.h"

void UseToolView::OnBind(Binder& node) {
    node("NodeTop", mTop);
    node("mLblBuffEffect", mBuffEffect);
    node("NodeCenter/TableView", mItems);
    node("NodeCenter/mLblEmpty", mEmptyHint);
    node("NodeBottom", mBottom);
    // A copy of the action is called, as it may set other buttons.
    node("NodeBottom/Buttom{0}", mSlots, 2, [this](int slot) { Callback<>(mButtons.at(slot).OnClickAction)(); });
}

void UseToolView::SetItems(const ItemList& items, const UseToolActions& actions) {
    const auto showRowsOrHint = [this](int count) {
        mItems->SetActive(count > 0);
        mEmptyHint->SetActive(count == 0);
    };
    // Sets the usual text again, as ShowTips may have left another.
    mEmptyHint->SetText(Lang::GetString("usetool_none"));
    mItemCount = items.SubscribeCount({this, showRowsOrHint});
    ShowRows<UseToolCell>(mItems, items,
                          [actions](UseToolCell& row, const Ref<ItemInfo>& item) { row.Binding(item, actions); });
}

// Lists a copy, so later additions to the caller's list bring no new rows.
void UseToolView::SetItems(const RefList<ItemInfo>& items, const UseToolActions& actions) {
    ItemList list;
    list.Refill(items);
    SetItems(list, actions);
}

void UseToolView::ShowTips(const std::string& tips) {
    // Otherwise the next change in the former list's count could bring the rows back over the tip.
    mItemCount.Dispose();
    mItems->SetActive(false);
    mEmptyHint->SetActive(true);
    mEmptyHint->SetText(tips);
}

// One button fills the first slot and hides the second; an empty list hides the whole bottom part.
void UseToolView::SetButtons(std::vector<UseToolButton> buttons) {
    mButtons = std::move(buttons);
    mBottom->SetActive(!mButtons.empty());
    for (size_t slot = 0; slot < mSlots.size(); ++slot) {
        mSlots[slot]->SetActive(slot < mButtons.size());
        if (slot < mButtons.size()) mSlots[slot]->SetButtonText(mButtons[slot].ButtonText);
    }
}

void UseToolView::SetBuffEffect(const std::string& text) {
    mBuffEffect->SetActive(true);
    mBuffEffect->SetText(text);
}
