#pragma once
// The secret war: he chooses one of up to three ways, which lead to a fight, a reward, a shop or a random event.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;

class RTSStrikeBackHardMainView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPage();  // chooses the page for the current state
    void ShowOnly(Ptr<Node> part);
    void RefreshView();
    void ShowChoices();
    void ShowHeroes();
    // These two return false, and change nothing, while he has no use for their page.
    bool ShowRecoveryView();
    bool ShowShopView();
    void ShowTipOfTheDay();
    void OnClickWay(int32_t slot);
    void OnChosen(const SFSObject& reply);
    std::string OutcomeText(const SFSObject& reply) const;
    void ShowOutcome(const std::string& content);
    void CloseOutcome();
    void Recover(bool isFree);

    Ref<Node> mWaysPage, mShopPage, mHealPage, mOutcomePart, mHeroes;
    Ref<UIHotImage> mBackground;
    RefList<Node> mWays;  // the last is used if there is only one way
    Ref<StyledText> mMorale, mHealsLeft, mOutcome;
    Ref<IconNumberButton> mPaidHealButton, mFreeHealButton;
    ItemPresenterInfoList mFound;  // with his last choice
};
