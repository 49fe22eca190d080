/*
 * Shows one card, either to be written and sent or only to be read. Both ways open the same alert,
 * which sets itself up from the activity's model; for reading, the part for sending is then hidden
 * and the texts are locked. On sending, the typed texts go into the gift that the dialog keeps,
 * and the activity asks for confirmation and sends it.
 */
#include "activities/games/newyearinteract/NewYearInteractCardDialog.h"

#include "activities/framework/ActivitySystem.h"
#include "app/platform/PublishHelper.h"
#include "ui/ViewParts.h"

namespace NewYearInteract {

NewYearInteractCardDialog::NewYearInteractCardDialog() : mActivity(GetActivity<NewYearInteractActivity>()) {}

void NewYearInteractCardDialog::Open(const SendNewYearInteractGiftParams& gift) {
    const Ref<NewYearInteractCardDialog> card = OpenAlert<NewYearInteractCardDialog>();
    card->SetParam(gift);
    card->Alert()->SetClickBGClose(true);
}

void NewYearInteractCardDialog::OpenToRead(const std::string& title, const std::string& content) {
    // This gift has no receiver, so it must not be sent; the next line hides the buttons that
    // could do so.
    Open({.TitleStr = title, .ContentStr = content});
    // Open returns nothing, so the card is fetched as the topmost alert, which it is only as long
    // as no other opens in between.
    TopAlert<NewYearInteractCardDialog>()->ShowCardDetailOnly();
}

void NewYearInteractCardDialog::OnBind(Binder& node) {
    node("Card/mEffect", mEffect)("Other/mLight", mLight);
    node("Card/mTitle", mTitle)("Card/mContent", mContent)("Other", mSendPart)("Other/mLblEditTips", mEditHint);
    // Both buttons lead to the same method, since SendGift decides by itself whether the gift is
    // bought.
    node("Other/mBtn", mSendButton, &NewYearInteractCardDialog::OnClickSend)("Other/mLblLimit", mFreeGiftsLeft);
    node("Other/mBtnBuy", mBuyButton, &NewYearInteractCardDialog::OnClickSend);
}

void NewYearInteractCardDialog::OnInitializeComponent() {
    const NewYearInteractModel& model = mActivity->Model;
    // Chooses between the two buttons: with 3 free greetings he sees the plain one and the count,
    // with 0 the one with the price.
    const bool isFree = model.LeftFreeTimes > 0;
    const bool mayWrite = !PublishHelper::IsKEL_CN_Channel();  // there, cards keep their preset texts
    const auto effects = AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle");
    CreateRemoteEffect(effects, "E_NewYearInteractCard", mEffect);
    CreateRemoteEffect(effects, "E_NewYearInteractCard_light", mLight);
    mTitle->SetCharacterLimit(model.TitleMaxLength);
    mContent->SetCharacterLimit(model.ContentMaxLength);
    mSendButton->SetActive(isFree);
    mBuyButton->SetActive(!isFree);
    mBuyButton->SetButtonLabelString(Lang::GetString("NewYearInteract_send"));
    mBuyButton->SetSpriteName("ui_gold");
    mBuyButton->SetNumberText(std::to_string(model.Price));
    mFreeGiftsLeft->SetActive(isFree);
    mFreeGiftsLeft->SetText(Lang::GetString("NewYearInteract_17", model.LeftFreeTimes));  // "Free greetings left..."
    mEditHint->SetActive(mayWrite);
    for (const Ref<InputField>& field : {mTitle, mContent}) field->SetInteractable(mayWrite);
}

void NewYearInteractCardDialog::SetParam(const SendNewYearInteractGiftParams& gift) {
    mGift = gift;
    mTitle->SetText(gift.TitleStr);
    mContent->SetText(gift.ContentStr);
}

void NewYearInteractCardDialog::ShowCardDetailOnly() {
    mSendPart->SetActive(false);
    // Also locks the texts where the setup has just allowed him to write.
    for (const Ref<InputField>& field : {mTitle, mContent}) field->SetInteractable(false);
}

void NewYearInteractCardDialog::OnClickSend() {
    mGift.TitleStr = mTitle->GetText();
    mGift.ContentStr = mContent->GetText();
    // The card closes only when the gift has been sent. If he cancels or lacks the gold, it stays
    // open with his texts.
    mActivity->SendGift(mGift, {this, [this] { CloseAlert(); }});
}

}  // namespace NewYearInteract
