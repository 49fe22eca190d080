#include "city/items/views/MultipleSelectableView.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

// ---- the grid ----

void MultipleSelectableGridTableView::OnBind(Binder& node) { node("", mGridTableView); }

void MultipleSelectableGridTableView::SetDatalist(const ItemPresenterInfoList& list,
                                                  ItemPresenterInfoList selectedList) {
    SelectedDataList = std::move(selectedList);
    ShowRows<ItemCardWithNumber>(
        mGridTableView, list, [this](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& info) {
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
    mGridTableView->RefreshDisplay();
}

void MultipleSelectableGridTableView::OnItemSelected(const Ref<ItemPresenterInfo>& info) {
    if (!std::ranges::count(SelectedDataList, info)) {
        if (mMaxSelectCount > 0 && std::ssize(SelectedDataList) >= mMaxSelectCount) return mOnLimit(true);
        SelectedDataList.push_back(info);
    } else if (CanCancelSelect) {
        std::erase(SelectedDataList, info);
    }
    mGridTableView->RefreshDisplay();
    mOnChanged(SelectedDataList);
}

// ---- the screen ----

void MultipleSelectableView::OnBind(Binder& node) {
    node("mNodeList", mGridTableView);
    node("CCLayer/mBtnConfirm", mBtnConfirm, &MultipleSelectableView::OnConfirm);
    node("CCLayer/mBtnConfirmIcon", mBtnConfirmIcon, &MultipleSelectableView::OnConfirm);
}

void MultipleSelectableView::SetConfirmBtnStyle(ComfirmBtnStyle style, ButtonStyleEnum styleType,
                                                const std::string& text, const std::string& icon,
                                                const std::string& number) {
    mBtnConfirm->SetActive(style == ComfirmBtnStyle::NormalStyle);
    mBtnConfirm->SetStyle(styleType);
    mBtnConfirm->SetButtonText(text);
    mBtnConfirmIcon->SetActive(style == ComfirmBtnStyle::IconNumberBStyle);
    mBtnConfirmIcon->SetSpriteName(icon);
    mBtnConfirmIcon->SetNumberText(number);
    mBtnConfirmIcon->SetButtonLabelString(text);
}

void MultipleSelectableView::SetNumberColor(EnumTextStyleColorOverride numberColor) {
    mBtnConfirmIcon->SetNumberTextColorOverride(numberColor);
}
