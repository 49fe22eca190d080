/*
 * Shows a grid of item cards and keeps the list of those picked. A press on a card goes through
 * OnSelect to OnItemSelected, which changes SelectedDataList, redraws the grid and tells the
 * owner. The cards take their marks from that list, and the screen's confirm buttons hand the same
 * list to OnSelectConfirm.
 */
#include "city/items/views/MultipleSelectableView.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

// ---- the grid ----

void MultipleSelectableGridTableView::OnBind(Binder& node) { node("", mGrid); }

void MultipleSelectableGridTableView::SetDatalist(const ItemPresenterInfoList& list,
                                                  ItemPresenterInfoList selectedList) {
    // Must come before ShowRows, whose row callback reads this list to mark the cards. Without a
    // second argument the earlier selection is dropped.
    SelectedDataList = std::move(selectedList);
    ShowRows<ItemCardWithNumber>(mGrid, list, [this](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& info) {
        card.SetContext(info);
        card.ItemPresenter()->SetSelectAble(std::ranges::count(SelectedDataList, info) > 0);
        card.OnSelect = {this, [this, info] { OnItemSelected(info); }};
        card.SetSelectCallback();
    });
}

void MultipleSelectableGridTableView::SetSelectCondition(int32_t maxSelectCount, Callback<bool> onLimit) {
    mMaxSelectCount = maxSelectCount;
    mOnLimit = std::move(onLimit);
}

void MultipleSelectableGridTableView::ResetAllSelected() {
    SelectedDataList.clear();
    mGrid->RefreshDisplay();
}

void MultipleSelectableGridTableView::OnItemSelected(const Ref<ItemPresenterInfo>& info) {
    if (!std::ranges::count(SelectedDataList, info)) {
        // With a limit of 3 and three picked, a fourth press ends here: the list stays as it is
        // and mOnChanged isn't called. Taking a card back is still possible at the limit, since
        // only adding is checked.
        if (mMaxSelectCount > 0 && std::ssize(SelectedDataList) >= mMaxSelectCount) return mOnLimit(true);
        SelectedDataList.push_back(info);
    } else if (CanCancelSelect) {
        std::erase(SelectedDataList, info);
    }
    mGrid->RefreshDisplay();
    mOnChanged(SelectedDataList);
}

// ---- the screen ----

void MultipleSelectableView::OnBind(Binder& node) {
    node("mNodeList", mGrid);
    node("CCLayer/mBtnConfirm", mConfirmButton, &MultipleSelectableView::OnConfirm);
    node("CCLayer/mBtnConfirmIcon", mConfirmNumberButton, &MultipleSelectableView::OnConfirm);
}

void MultipleSelectableView::SetConfirmBtnStyle(ComfirmBtnStyle style, ButtonStyleEnum styleType,
                                                const std::string& text, const std::string& icon,
                                                const std::string& number) {
    // Both buttons get the text and both lead to OnConfirm; the style only decides which one is
    // shown.
    mConfirmButton->SetActive(style == ComfirmBtnStyle::NormalStyle);
    mConfirmButton->SetStyle(styleType);
    mConfirmButton->SetButtonText(text);
    mConfirmNumberButton->SetActive(style == ComfirmBtnStyle::IconNumberBStyle);
    mConfirmNumberButton->SetSpriteName(icon);
    mConfirmNumberButton->SetNumberText(number);
    mConfirmNumberButton->SetButtonLabelString(text);
}

void MultipleSelectableView::SetNumberColor(EnumTextStyleColorOverride numberColor) {
    mConfirmNumberButton->SetNumberTextColorOverride(numberColor);
}
