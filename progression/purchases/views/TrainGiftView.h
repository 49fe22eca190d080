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
    void ShowGift();
    void ShowItemsPart();
    void ShowEffects();
    void ShowPacks();
    void OnClickEffects();

    Ref<UIHotImage> mPoster;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mJapanLaw, mItemsPart, mEffectsPart, mEffects, mPacks;
    Ref<StyledText> mJapanLawText;
    Ref<RewardCardRow> mItems;
    Ref<StyledButton> mItemsButton, mEffectsButton;
};
