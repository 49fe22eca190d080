/*
 * Runs a choice among item cards, with mSelectedKeys as the only record of it. Open fills the
 * fields and draws the cards, each press changes the keys, and ShowSelection derives the cards'
 * looks and the confirm button from them.
 */
#include "activities/framework/views/SelectItemDialog.h"

#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void SelectItemDialog::Open(Choices data, Callback<Keys> callback, Keys selected, int32_t needSelectCount,
                            int32_t maxSelectCount) {
    // The dialog is opened before its data is set, so ShowChoices has to be called last, from
    // here.
    const Ref<SelectItemDialog> dialog = OpenAlert<SelectItemDialog>();
    dialog->Alert()->SetClickBGClose(true);
    dialog->mChoices = std::move(data);
    dialog->mOnConfirm = std::move(callback);
    dialog->mSelectedKeys = std::move(selected);
    dialog->mNeedSelectCount = needSelectCount;
    dialog->mMaxSelectCount = maxSelectCount;
    dialog->ShowChoices();
}

void SelectItemDialog::OnBind(Binder& node) {
    node("Choices/Viewport/Content/mCards", mContent);
    node("Bottom/mBtnConfirm", mConfirmButton, &SelectItemDialog::OnClickConfirm);
}

void SelectItemDialog::ShowChoices() {
    mCards = ShowItems<ItemCardWithNumber>(mContent, mChoices, [this](ItemCardWithNumber& card, const auto& choice) {
        const auto& [key, item] = choice;
        card.SetContext(item, EnumPresenterStyle::RewardIconOnlyStyle);
        card.SetSelectCallback();
        card.OnSelect = {this, [this, key = key] { OnSelectItem(key); }};
    });
    ShowSelection();
}

// A press on a chosen card takes it back. With a maximum of 2 and keys 5, 7, pressing 9 drops 5
// from the front and leaves 7, 9.
void SelectItemDialog::OnSelectItem(int32_t key) {
    const bool wasSelected = std::erase(mSelectedKeys, key) > 0;
    if (!wasSelected) {
        // The check for empty keeps erase off an empty list when the maximum is 0 or less.
        if (!mSelectedKeys.empty() && std::ssize(mSelectedKeys) >= mMaxSelectCount)
            mSelectedKeys.erase(mSelectedKeys.begin());
        mSelectedKeys.push_back(key);
    }
    ShowSelection();
}

void SelectItemDialog::ShowSelection() {
    // Relies on mCards having the order of mChoices, as ShowChoices made them.
    for (size_t i = 0; i < mCards.size(); ++i)
        if (std::ranges::count(mSelectedKeys, mChoices[i].first))
            mCards[i]->PresentAsSelected();
        else
            mCards[i]->PresentAsUnselected();
    mConfirmButton->SetInteractable(std::ssize(mSelectedKeys) >= mNeedSelectCount);
}

void SelectItemDialog::OnClickConfirm() {
    if (std::ssize(mSelectedKeys) < mNeedSelectCount) return;
    mOnConfirm(mSelectedKeys);
    CloseAlert();
}
