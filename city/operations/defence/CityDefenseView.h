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
    void UpdateView();
    void ShowDamage();
    void OnClickExtinguish();

    Ref<StyledText> m_defMsgLabel, m_defbarLabel, m_statusTxt, m_statusDesc, m_timeDesc;
    Ref<Slider> m_defend_pb;
    Ref<Node> mFlames, m_bot_part, m_fullTip, bot_left, DefenseItem;
    Ref<StyledButton> m_defBtn, AddDefence;  // repair the wall: for free after each cooldown, or with a kit
    Ref<IconNumberButton> m_fufeiBtn;        // puts out the fire for gold
};
