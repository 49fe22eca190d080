#pragma once
// What the player owns, in the top bar: resources in its middle, gold at its side.

#include "ui/core/UIObject.h"

class AdvancedImage;
class FlyResourceEffect;
class ResourceInfoModel;
class StyledText;
class UIRedPointDigital;
enum class QuestJumperPlayerEvent : int32_t;

class GameUI_ResBarItem : public UIItem {
public:
    void Refresh();  // follows the present systems
    void ShowStock(ResourceInfoModel& stock);
    void EnterTdPosition();  // makes room in the tower defence
    void OutTdPosition();
    void AddGuideHand(QuestJumperPlayerEvent evt);  // it points at the food alone, and throws for other events

    // Where collected resources fly to.
    Ref<Node> WoodIconRT, FoodIconRT, IronIconRT, StoneIconRT;
    Ref<FlyResourceEffect> FlyEffect;

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowUnlockedParts(int32_t mainLv);

    Ref<Node> mResources, mIronPart, mStonePart;
    Ref<StyledText> mWood, mFood, mIron, mStone;
};

class GoldNewNode : public UIItem {
public:
    void SetGoldText(int64_t amount);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;

private:
    void UpdateRedDot();

    Ref<UIRedPointDigital> mRedDot;
    Ref<AdvancedImage> mGoldButton;
    Ref<StyledText> mGold;
    Ref<Node> mGlitter;
};
