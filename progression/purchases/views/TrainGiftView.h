#pragma once
// The gift around the training of troops: what is free, what helps, and its packs.

#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;

class TrainGiftView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnHide() override;
    void Refresh();
    void ShowItemReward();
    void ShowBuffReward();
    void ShowExchangeGifts();
    void OnBuff();

    Ref<UIHotImage> mSprPoster;
    Ref<CountdownLabel> mLblGiftEndTime;
    Ref<Node> mNodeJapanLaw, mNodeItemReward, mNodeBuffReward, mStackPanelBuffReward, mStackPanelExchangeGift;
    Ref<StyledText> mLabelJapanLaw;
    Ref<RewardCardRow> mStackPanelItemReward;
    Ref<StyledButton> mBtnGetItemReward, mBtnGetBuffReward;
};
