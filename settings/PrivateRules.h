#pragma once
// The dialogs that ask for consent to the terms and the privacy policy before the game begins, and the full documents.

#include "ui/core/UIObject.h"

class Image;
class StyledText;
class UIRichText;

// Documents that ship with the client.
namespace PrivateRuleContentConst {
std::string AgreementRuleContent1();  // the first part of it
std::string AgreementRuleContent2();  // and the rest
std::string PrivacyRuleContent();
std::string ChildRuleContent();
std::string JapanRuleContent();
// Of the publisher, by its key in data/Rules/Publication.json.
std::string PublicationValue(const std::string& key);
}  // namespace PrivateRuleContentConst

// Two boxes, both to be ticked.
class PrivateRuleConfirmDialog : public UIItem {
public:
    Callback<> ConfirmCallBack;

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ToggleBox(int box);
    void OnBtnConfirmClick();

    Ref<StyledText> mTitle, mContent, mButtonText;
    Ref<Image> mBoxes[2];
    Ref<UIRichText> mTexts[2];
    bool mIsTicked[2] = {};
};

// One notice with links to the documents, to be refused or accepted. Refusing leaves it open.
class PrivateRuleConfirmDialogCN : public UIItem {
public:
    Callback<> ConfirmCallBack, CancelCallBack;
    void SetContent(bool isCn, bool isUpdate);  // the first consent, or one to changed rules

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnBtnConfirmClick();
    void OnBtnCancleClick();

    Ref<StyledText> mTitle;
    Ref<UIRichText> mContent;
};
