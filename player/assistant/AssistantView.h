/*
 * Declares two classes that share no state of their own: one fills a free and a paid page with
 * rows, the other is the entry that leads there. Both work on the player's assistant controller.
 */
#pragma once
// The assistant's window and its entry on the main screen.

#include "ui/bars/UIActionBarBaseView.h"
#include "ui/main/IMainUIProperty.h"

class AssistantRow;

class AssistantView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCLickedHelpItem() override;
    void RefreshView();
    void ShowPaid();
    void ShowTab(int32_t index);

    Ref<StyledTabView> mTabs;
    // ShowTab shows one of mContent and mPaidPage; within the latter, ShowPaid shows one of
    // mOfferPart and mPaidPart.
    Ref<Node> mContent, mFreeRows, mPaidPage, mPaidRows, mOfferPart, mPaidPart;
    Ref<StyledText> mOfferText;
    Ref<StyledButton> mBuyButton;
    Ref<CountdownLabel> mTimeLeft;
};

class AssistantEnter : public MainEntryItem {
public:
    AssistantEnter() : MainEntryItem(AtHome()) {}
    bool VisibleCondition() const override;

private:
    void OnInitializeComponent() override;
    void OnPress() override;
};
