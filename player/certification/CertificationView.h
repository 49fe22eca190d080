#pragma once
// Asks for a player's name and the number of his identity card.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

class CertificationView : public UIAlertBody {
public:
    static Ref<UIAlertView> Open(bool isImposed);  // imposed: he can't close it

    static bool PlayerInfoIsLegal(const std::string& idNum);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnClickConfirm();

    Ref<RewardCardRow> mRewards;
    Ref<Node> mCloseButton;
    Ref<StyledText> mTitle, mRewardTip, mWhyTip, mNameCaption, mIdCaption, mNameHint, mIdHint;
    Ref<StyledButton> mOkButton;
    Ref<InputField> mNameInputField, mIdInputField;
};
