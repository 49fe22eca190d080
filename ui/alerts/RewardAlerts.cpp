#include "ui/alerts/RewardAlerts.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/items/ItemCards.h"

namespace {
constexpr Vector2 cardSize{100, 100};

void ShowRewardCards(UIContainer& alert, Ptr<Node> list, const ItemPresenterInfoList& itemInfoList) {
    alert.RemoveSubitemsFromNode(list);
    for (const Ref<ItemPresenterInfo>& info : itemInfoList) {
        Ref<ItemCardWithNumber> card = alert.AddSubitemToNode<ItemCardWithNumber>(list);
        card->SetContext(info, EnumPresenterStyle::RewardIconOnlyStyle);
        card->SetContextScaleSize(cardSize);
        card->SetNumberVisible(true);
    }
}
}  // namespace

// ---- the card with an amount ----

void UIRewardListAlertCard::OnBind(Binder& node) {
    node("holder/itemPresenter", mPresenterNode);
    node("holder/txtCardAmount2", mTxtCardAmount2StyledText);
}

void UIRewardListAlertCard::SetContext(const Ref<ItemPresenterInfo>& data) {
    if (!mItemPresenter) {
        mItemPresenter = AddSubitemToNode<ItemPresenter>(mPresenterNode);
        mItemPresenter->SetSize(cardSize);
    }
    mItemPresenter->SetContext(data);
    mTxtCardAmount2StyledText->SetText(std::to_string(data->Count.Value()));
    mTxtCardAmount2StyledText->SetActive(ItemSpec::IsDisplayItemNumber(*data));
}

void UIRewardListAlertCard::ForceShowNum() { mTxtCardAmount2StyledText->SetActive(true); }

// ---- with a price ----

void UIRewardListAlert::OnBind(Binder& node) {
    node("ContentText", mContentTextStyledText);
    node("ItemContainer", mItemContainer);
    node("Btns/ConfirmBtn", mConfirmBtnIconBtn, &UIRewardListAlert::OnConfirm);
}

void UIRewardListAlert::ShowAlert(const std::string& content, const std::string& btnStr,
                                  const ItemPresenterInfoList& itemList, Callback<> callBack, int32_t btnValue,
                                  const std::string& btnSpriteName, bool forceShowNum) {
    mCallBack = std::move(callBack);
    mBtnValue = btnValue;
    mContentTextStyledText->SetText(content);
    mConfirmBtnIconBtn->SetButtonLabelString(btnStr);
    mConfirmBtnIconBtn->SetNumberText(std::to_string(btnValue));
    mConfirmBtnIconBtn->SetSpriteName(btnSpriteName);
    RemoveSubitemsFromNode(mItemContainer);
    for (const Ref<ItemPresenterInfo>& info : itemList) {
        Ref<UIRewardListAlertCard> card = AddSubitemToNode<UIRewardListAlertCard>(mItemContainer);
        card->SetContext(info);
        if (forceShowNum) card->ForceShowNum();
    }
}

void UIRewardListAlert::SetCurHaveCount(int32_t haveCount) {
    mConfirmBtnIconBtn->SetNumberTextColorOverride(WarnIf(haveCount < mBtnValue));
}

void UIRewardListAlert::SetButtonStyle(ButtonStyleEnum buttonStyle) { mConfirmBtnIconBtn->SetButtonStyle(buttonStyle); }

void UIRewardListAlert::OnConfirm() {
    mCallBack();
    CloseContainer();
}

// ---- without one ----

void UIRewardShowAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mContentTextStyledText);
    node("OffSetNode/Content/ItemList", mItemList);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmBtnStyledBtn, &UIRewardShowAlert::OnConfirm);
}

void UIRewardShowAlert::ShowView(const std::string& content, const std::string& btnStr,
                                 const ItemPresenterInfoList& itemInfoList, Callback<> callBack) {
    mCallBack = std::move(callBack);
    mContentTextStyledText->SetText(content);
    mConfirmBtnStyledBtn->SetButtonText(btnStr);
    ShowRewardCards(*this, mItemList, itemInfoList);
}

void UIRewardShowAlert::OnConfirm() {
    mCallBack();
    CloseContainer();
}

void UIRewardShowAlertV2::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mContentTextStyledText);
    node("OffSetNode/Content/ItemList", mItemList);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmBtnIconBtn, [this] {
        mCallBack();
        CloseContainer();
    });
}

void UIRewardShowAlertV2::ShowView(const std::string& content, const std::string& btnStr,
                                   const ItemPresenterInfoList& itemInfoList, int32_t needItem, int32_t needCount,
                                   Callback<int32_t, int32_t> callBack) {
    mCallBack = [=] { callBack(needItem, needCount); };
    mContentTextStyledText->SetText(content);
    const int32_t held = Bag().GetItemCount(needItem);
    mConfirmBtnIconBtn->SetButtonLabelString(btnStr);
    mConfirmBtnIconBtn->SetIconItemId(needItem);
    mConfirmBtnIconBtn->SetNumberText(Format("{0}/{1}", held, needCount));
    mConfirmBtnIconBtn->SetNumberTextColorOverride(WarnIf(held < needCount));
    ShowRewardCards(*this, mItemList, itemInfoList);
}
