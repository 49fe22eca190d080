#pragma once
// The secret war: up to three ways lead on, and behind each waits a fight, a reward, a shop or chance.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class SFSObject;

class RTSStrikeBackHardMainView : public UIItem {
public:
    RTSStrikeBackHardMainView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowFace();  // the one that fits what is known
    void ShowOnly(Ptr<Node> face);
    void RefreshView();
    void ShowChoices();
    void ShowHeroes();
    bool ShowRecoveryView();
    bool ShowShopView();
    void ShowTipOfTheDay();
    void ChooseFun(int32_t slot);
    void OnChosen(const SFSObject& reply);
    std::string OutcomeText(const SFSObject& reply) const;
    void ShowOutcome(const std::string& content);
    void CloseOutcome();
    void Recover(bool isFree);

    Ref<Node> Content, ShopLayer, Front, Dialog, HeroNode;
    Ref<UIHotImage> mSprBackGround;
    RefList<Node> mChoices;  // the last one stands alone
    Ref<StyledText> PowerLabel, MaskLabel1, DialogContentText;
    Ref<IconNumberButton> MaskBtn1, MaskBtn2;
    ItemPresenterInfoList mFound;  // with his last choice
};
