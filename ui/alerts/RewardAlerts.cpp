/*
 * Fills three alerts from a list of items. Each Show method stores the callback, sets the text and
 * the button, and rebuilds the cards, so an open alert can be filled again. The alert with a price
 * makes cards of its own, whose amount can be forced to show, while the other two share
 * ShowRewardCards. Being short of the price only changes the colour of the number: a press still
 * reaches the callback.
 */
#include "ui/alerts/RewardAlerts.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/items/ItemCards.h"

namespace {
constexpr Vector2 cardSize{100, 100};

void ShowRewardCards(UIContainer& alert, Ptr<Node> list, const ItemPresenterInfoList& itemInfoList) {
    // The cards of an earlier call go first, else the new ones would be added behind them.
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
    node("holder/itemPresenter", mCardPlace);
    node("holder/txtCardAmount2", mCount);
}

void UIRewardListAlertCard::SetContext(const Ref<ItemPresenterInfo>& data) {
    // The inner card is made once and then reused, so a second call changes its content and
    // doesn't stack another card on it.
    if (!mCard) {
        mCard = AddSubitemToNode<ItemPresenter>(mCardPlace);
        mCard->SetSize(cardSize);
    }
    mCard->SetContext(data);
    mCount->SetText(std::to_string(data->Count.Value()));
    // The text above is set even for an item that shows no number, so ForceShowNum only has to
    // make it visible.
    mCount->SetActive(ItemSpec::IsDisplayItemNumber(*data));
}

// Call it after SetContext, which decides the visibility anew and would undo this.
void UIRewardListAlertCard::ForceShowNum() { mCount->SetActive(true); }

// ---- with a price ----

void UIRewardListAlert::OnBind(Binder& node) {
    node("ContentText", mText);
    node("ItemContainer", mCards);
    node("Btns/ConfirmBtn", mConfirmButton, &UIRewardListAlert::OnConfirm);
}

void UIRewardListAlert::ShowAlert(const std::string& content, const std::string& btnStr,
                                  const ItemPresenterInfoList& itemList, Callback<> callBack, int32_t btnValue,
                                  const std::string& btnSpriteName, bool forceShowNum) {
    mOnConfirmed = std::move(callBack);
    // Kept for SetCurHaveCount, which compares with it later.
    mPrice = btnValue;
    mText->SetText(content);
    mConfirmButton->SetButtonLabelString(btnStr);
    mConfirmButton->SetNumberText(std::to_string(btnValue));
    mConfirmButton->SetSpriteName(btnSpriteName);
    RemoveSubitemsFromNode(mCards);
    for (const Ref<ItemPresenterInfo>& info : itemList) {
        Ref<UIRewardListAlertCard> card = AddSubitemToNode<UIRewardListAlertCard>(mCards);
        card->SetContext(info);
        if (forceShowNum) card->ForceShowNum();
    }
}

void UIRewardListAlert::SetCurHaveCount(int32_t haveCount) {
    // Call it after ShowAlert, as the price is 0 until then. With a price of 500, having 499 warns
    // and having 500 doesn't.
    mConfirmButton->SetNumberTextColorOverride(WarnIf(haveCount < mPrice));
}

void UIRewardListAlert::SetButtonStyle(ButtonStyleEnum buttonStyle) { mConfirmButton->SetButtonStyle(buttonStyle); }

void UIRewardListAlert::OnConfirm() {
    mOnConfirmed();
    CloseContainer();
}

// ---- without one ----

void UIRewardShowAlert::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mText);
    node("OffSetNode/Content/ItemList", mRewards);
    node("OffSetNode/Btns/ConfirmBtn", mOkButton, &UIRewardShowAlert::OnConfirm);
}

void UIRewardShowAlert::ShowView(const std::string& content, const std::string& btnStr,
                                 const ItemPresenterInfoList& itemInfoList, Callback<> callBack) {
    mOnConfirmed = std::move(callBack);
    mText->SetText(content);
    mOkButton->SetButtonText(btnStr);
    ShowRewardCards(*this, mRewards, itemInfoList);
}

void UIRewardShowAlert::OnConfirm() {
    mOnConfirmed();
    CloseContainer();
}

void UIRewardShowAlertV2::OnBind(Binder& node) {
    node("OffSetNode/Content/ContentText", mText);
    node("OffSetNode/Content/ItemList", mRewards);
    node("OffSetNode/Btns/ConfirmBtn", mConfirmButton, [this] {
        mOnConfirmed();
        CloseContainer();
    });
}

void UIRewardShowAlertV2::ShowView(const std::string& content, const std::string& btnStr,
                                   const ItemPresenterInfoList& itemInfoList, int32_t needItem, int32_t needCount,
                                   Callback<int32_t, int32_t> callBack) {
    // The lambda copies the id and the needed number, so the alert needs no fields for them and
    // its button can call back without arguments.
    mOnConfirmed = [=] { callBack(needItem, needCount); };
    mText->SetText(content);
    // Read once: the button doesn't follow a stock that changes while the alert is open. Owning 3
    // of 5 shows "3/5" with the warning, and 5 of 5 shows "5/5" without it.
    const int32_t ownCount = Bag().GetItemCount(needItem);
    mConfirmButton->SetButtonLabelString(btnStr);
    mConfirmButton->SetIconItemId(needItem);
    mConfirmButton->SetNumberText(Format("{0}/{1}", ownCount, needCount));
    mConfirmButton->SetNumberTextColorOverride(WarnIf(ownCount < needCount));
    ShowRewardCards(*this, mRewards, itemInfoList);
}
