#include "city/items/usetool/UseToolView.h"

#include "city/items/usetool/UseToolCell.h"
#include "city/items/views/ItemViewParts.h"

void UseToolView::OnBind(Binder& node) {
    node("NodeTop", mNodeTop);
    node("mLblBuffEffect", mLblBuffEffect);
    node("NodeCenter/TableView", mTableView);
    node("NodeCenter/mLblEmpty", mLblEmpty);
    node("NodeBottom", mNodeBottom);
    // A copy of the action is called, as it may set other buttons.
    node("NodeBottom/Buttom{0}", mSlots, 2, [this](int slot) { Callback<>(mButtons.at(slot).OnClickAction)(); });
}

void UseToolView::SetItems(const ItemList& items, const UseToolActions& actions) {
    const auto showRowsOrHint = [this](int count) {
        mTableView->SetActive(count > 0);
        mLblEmpty->SetActive(count == 0);
    };
    mLblEmpty->SetText(Lang::GetString("usetool_none"));
    mItemCount = items.SubscribeCount({this, showRowsOrHint});
    ShowRows<UseToolCell>(mTableView, items,
                          [actions](UseToolCell& row, const Ref<ItemInfo>& item) { row.Binding(item, actions); });
}

void UseToolView::SetItems(const RefList<ItemInfo>& items, const UseToolActions& actions) {
    ItemList list;
    list.Refill(items);
    SetItems(list, actions);
}

void UseToolView::ShowTips(const std::string& tips) {
    mItemCount.Dispose();
    mTableView->SetActive(false);
    mLblEmpty->SetActive(true);
    mLblEmpty->SetText(tips);
}

void UseToolView::SetButtons(std::vector<UseToolButton> buttons) {
    mButtons = std::move(buttons);
    mNodeBottom->SetActive(!mButtons.empty());
    for (size_t slot = 0; slot < mSlots.size(); ++slot) {
        mSlots[slot]->SetActive(slot < mButtons.size());
        if (slot < mButtons.size()) mSlots[slot]->SetButtonText(mButtons[slot].ButtonText);
    }
}

void UseToolView::SetBuffEffect(const std::string& text) {
    mLblBuffEffect->SetActive(true);
    mLblBuffEffect->SetText(text);
}
