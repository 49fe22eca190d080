#include "activities/framework/views/SelectItemDialog.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void SelectItemDialog::Open(Choices data, Callback<Keys> callback, Keys selected, int32_t needSelectCount,
                            int32_t maxSelectCount) {
    const Ref<SelectItemDialog> dialog = OpenAlert<SelectItemDialog>();
    dialog->Alert()->SetClickBGClose(true);
    dialog->mData = std::move(data);
    dialog->mCallback = std::move(callback);
    dialog->mSelectIds = std::move(selected);
    dialog->mNeedSelectCount = needSelectCount;
    dialog->mMaxSelectCount = maxSelectCount;
    dialog->InitItems();
}

void SelectItemDialog::OnBind(Binder& node) {
    node("Choices/Viewport/Content/mCards", mContent);
    node("Bottom/mBtnConfirm", mBtnConfirm, &SelectItemDialog::OnClickConfirm);
}

void SelectItemDialog::InitItems() {
    mCells = ShowItems<ItemCardWithNumber>(mContent, mData, [this](ItemCardWithNumber& card, const auto& choice) {
        card.SetContext(choice.second, EnumPresenterStyle::RewardIconOnlyStyle);
        card.SetSelectCallback();
        card.OnSelect = {this, [this, key = choice.first] { OnSelectItem(key); }};
    });
    ShowSelection();
}

void SelectItemDialog::OnSelectItem(int32_t selectId) {
    if (std::erase(mSelectIds, selectId) == 0) {
        if (!mSelectIds.empty() && std::ssize(mSelectIds) >= mMaxSelectCount) mSelectIds.erase(mSelectIds.begin());
        mSelectIds.push_back(selectId);
    }
    ShowSelection();
}

void SelectItemDialog::ShowSelection() {
    for (size_t i = 0; i < mCells.size(); ++i)
        std::ranges::count(mSelectIds, mData[i].first) ? mCells[i]->PresentAsSelected()
                                                       : mCells[i]->PresentAsUnselected();
    mBtnConfirm->SetInteractable(std::ssize(mSelectIds) >= mNeedSelectCount);
}

void SelectItemDialog::OnClickConfirm() {
    if (std::ssize(mSelectIds) < mNeedSelectCount) return;
    mCallback(mSelectIds);
    CloseAlert();
}
