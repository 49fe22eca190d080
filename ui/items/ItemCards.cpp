#include "ui/items/ItemCards.h"

#include "city/items/ItemSpec.h"
#include "ui/style/StyledText.h"

// ---- with its number ----

ItemCardWithNumber::ItemCardWithNumber() {
    SetName("ItemCardWithNumber");
    SetAsset("itemview/prefab/itemcardwithnumber.assetbundle");
}

void ItemCardWithNumber::OnBind(Binder& node) {
    node("Container/itemPresenter", _itemPresenter);
    node("Container/txtCardAmount", mTxtCardAmountStyledText);
}

void ItemCardWithNumber::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    mItemPresenter = AddSubitemToNode<::ItemPresenter>(_itemPresenter);
}

void ItemCardWithNumber::SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style) {
    mItemPresenter->SetContext(data, style);
    mItemPresenter->SetContextScaleSize(GetSize());
    Disposables().Clear();
    SetNumberVisible(data && data->Count.Value() > 0);
    if (data) data->Count.Subscribe({this, &ItemCardWithNumber::ShowCount}).AddTo(Disposables());
}

void ItemCardWithNumber::ShowCount(int64_t count) { mTxtCardAmountStyledText->SetText(std::to_string(count)); }

void ItemCardWithNumber::SetContextScaleSize(Vector2 size) {
    SetSize(size);
    mItemPresenter->SetContextScaleSize(size);
}

void ItemCardWithNumber::SetNumberVisible(bool visible) { mTxtCardAmountStyledText->GetNode()->SetActive(visible); }

// ---- with its name, too ----

ItemCardWithNameAndNumber::ItemCardWithNameAndNumber() {
    SetName("ItemCardWithNameAndNumber");
    SetAsset("itemview/prefab/itemcardwithnameandnumber.assetbundle");
}

void ItemCardWithNameAndNumber::OnBind(Binder& node) {
    node("Holder/itemPresenter", _itemPresenter);
    node("Holder/txtCardAmount2", mTxtCardAmount2StyledText);
    node("Holder/txtCardName", mTxtCardNameStyledText);
}

void ItemCardWithNameAndNumber::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    mItemPresenter = AddSubitemToNode<ItemPresenter>(_itemPresenter);
}

void ItemCardWithNameAndNumber::SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style) {
    mInfo = data;
    mItemPresenter->SetContext(data, style);
    mItemPresenter->SetContextScaleSize({120, 120});
    Disposables().Clear();
    mTxtCardNameStyledText->GetNode()->SetActive(static_cast<bool>(data));
    mTxtCardAmount2StyledText->GetNode()->SetActive(static_cast<bool>(data));
    if (!data) return;
    mTxtCardNameStyledText->SetText(data->Name());
    data->Count.Subscribe({this, &ItemCardWithNameAndNumber::ShowCount}).AddTo(Disposables());
}

void ItemCardWithNameAndNumber::ShowCount(int64_t count) {
    mTxtCardAmount2StyledText->SetText(std::to_string(count));
    mTxtCardAmount2StyledText->GetNode()->SetActive(ItemSpec::IsDisplayItemNumber(*mInfo));
}
