#pragma once
// What the player owns, in the top bar: resources in its middle, gold at its side.

#include "ui/core/UIObject.h"

class AdvancedImage;
class FlyResourceEffect;
class ResourceInfoModel;
class StyledText;

class GameUI_ResBarItem : public UIItem {
public:
    GameUI_ResBarItem();
    void Refresh();  // shows the stock of the present resource system
    void ShowStock(ResourceInfoModel& stock);
    void EnterTdPosition();  // makes room in the tower defence
    void OutTdPosition();

    // Where collected resources fly to.
    Ref<Node> WoodIconRT, FoodIconRT, IronIconRT, StoneIconRT;
    Ref<::FlyResourceEffect> FlyEffect;

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<Node> _NodeList;
    Ref<StyledText> mWoodStyledText, mFoodStyledText, mIronStyledText, mStoneStyledText;
};

class GoldNewNode : public UIItem {
public:
    GoldNewNode();
    void ShowStock(ResourceInfoModel& stock);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;

private:
    void SetGoldText(int64_t amount);

    Ref<AdvancedImage> mBtnGoldImage;
    Ref<StyledText> goldText;
    Ref<Node> _Glitter;
};
