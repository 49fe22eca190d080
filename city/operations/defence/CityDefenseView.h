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
    void ShowFire(int32_t secondsLeft);
    void OnExtinguish();

    Ref<StyledText> mDamageText, mDefenceText, mStatus, mStatusDescription, mTimeDescription;
    Ref<Slider> mDefenceBar;
    Ref<Node> mFlames, mDamagePart, mFullTip, mRepairPart, mRepairKitPart;
    Ref<StyledButton> mRepairButton, mRepairKitButton;  // repair the wall: for free after each cooldown, or with a kit
    Ref<IconNumberButton> mExtinguishButton;            // puts out the fire for gold
};
