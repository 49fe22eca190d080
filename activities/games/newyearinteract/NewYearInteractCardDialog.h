#pragma once
// A card to be written, or one that was sent.

#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "ui/alerts/UIAlertBody.h"

namespace NewYearInteract {

class NewYearInteractCardDialog : public UIAlertBody {
public:
    NewYearInteractCardDialog();
    static void Open(const SendNewYearInteractGiftParams& gift);
    static void OpenToRead(const std::string& title, const std::string& content);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetParam(const SendNewYearInteractGiftParams& gift);
    void ShowCardDetailOnly();
    void OnClickSend();

    const Ref<NewYearInteractActivity> mActivity;
    SendNewYearInteractGiftParams mGift;
    Ref<InputField> mTitle, mContent;
    Ref<Node> mSendPart;  // all below the card: hidden from one who reads it
    Ref<Node> mSendButton, mEditHint, mEffect, mLight;
    Ref<IconNumberButton> mBuyButton;
    Ref<StyledText> mFreeGiftsLeft;
};

}  // namespace NewYearInteract
