#pragma once
// Asks for a player's name and the number of his identity card.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

class CertificationView : public UIAlertBody {
public:
    static Ref<UIAlertView> Open(bool isBarred);  // barred: he can't close it

    static bool PlayerInfoIsLegal(const std::string& idNum);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void BtnOKClicked();

    Ref<RewardCardRow> m_rewardNode;
    Ref<Node> btn_Close;
    Ref<StyledText> m_titleTxt, m_tip1, m_tip2, m_userName, m_idNum, mNameHint, mIdHint;
    Ref<StyledButton> m_btnOK;
    Ref<InputField> mNameInputField, mIdInputField;
};
