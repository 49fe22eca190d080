#pragma once
// Shows how much defence the wall has left. The player can repair it and put out its fire.

#include "ui/bars/UIActionBarBaseView.h"

class IconNumberButton;
class Slider;
class StyledButton;
class StyledText;

class CityDefenseView : public UIActionBarBaseView {
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowDefence();
    void ShowDamage();
    void OnExtinguish();

    Ref<StyledText> mDefMsgLabel, mDefbarLabel, mStatusTxt, mStatusDesc, mTimeDesc;
    Ref<Slider> mDefendPb;
    Ref<Node> mFlames, mDamagePart, mFullTip, mBotLeft, mDefenseItem;
    Ref<StyledButton> mDefBtn, mAddDefence;  // repair the wall: for free after each cooldown, or with a kit
    Ref<IconNumberButton> mExtinguishBtn;    // puts out the fire for gold
};
