#pragma once
// What players on the Japanese channels see of the law, and the documents of one Chinese store.

#include "app/specs/GameHelpSpec.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/bars/UIActionBarBaseView.h"

class StyledButton;
class StyledText;
class UIRichText;

// Stands at the start for three seconds; then the loading window comes.
class JpLawView : public UIView {
public:
    void ShowChinaLaw();  // the notice of the Chinese builds in its place; only tests call it

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void SetChinese(bool chinese);

    Ref<StyledText> mNotice, mChineseTitle, mChineseNotice, mPublication[6];
};

// A document, to be agreed to or only to be read.
class JpLawConfirmDialog : public UIItem {
public:
    Callback<> ConfirmCallBack;

    void SetJapanLawView();
    void SetOppoChannelLawView(GameHelpSpec::EnumAgreementAndPrivate type);

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm();

    Ref<StyledText> mTitle, mLaw, mLawRest, mConsent;
    Ref<Toggle> mToggle;
    Ref<StyledButton> mConfirmButton;
    bool mAsksForConsent = false;
};

// How old the player is. One of the three bands is always chosen.
class JpTeenConfirmDialog : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    static constexpr int32_t bands = 3;
    void OnBand(int32_t band, bool isOn);
    void OnConfirm();

    Ref<StyledText> mTitle, mTip, mAgeBands[bands];
    Ref<Toggle> mToggles[bands];
    Ref<StyledButton> mConfirmButton;
    int32_t mChosenBand = bands - 1;  // grown-up, until he says otherwise
};

// How much of the player's gold was paid for.
class JapanGoldView : public UIActionBarBaseView {
protected:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;

private:
    Ref<StyledText> mPaidGold, mFreeGold, mDescription;
};

// The links to the legal pages in the purchase views.
class UIJapanLaw : public UIItem {
public:
    static constexpr int32_t FaqSection = 45237;  // for both links. Our table lacks it: the help's first page opens

    static bool Condition();  // whether it is shown

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnClick() { GameHelpSpec::ShowFAQSection(FaqSection); }

    Ref<UIRichText> mText;
};
