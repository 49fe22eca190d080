#pragma once
// The HUDs above the places of the campaign's map. They are reused, so each form sets everything that it shows.

#include "engine/math/Vector.h"
#include "ui/core/UIObject.h"

class ItemPresenter;
struct RTSResGameLevelData;

// A level's number and name; for a resource level also its owner.
class NodeLevelHud : public UIItem {
public:
    void Show(int32_t level, const std::string& name);
    void ShowAlliance(const std::string& alliance, bool isAllied);
    void SetBgVisible(bool visible);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<AdvancedImage> mLevelBackground;
    Ref<StyledText> mLevel, mAllianceName, mName;
};

// The same with a countdown.
class NodeLevelAndCdHud : public UIItem {
public:
    void Show(int32_t level, const std::string& name);
    void CountTo(int64_t worldSeconds, const std::string& pattern, Callback<> onEnd);

private:
    void OnBind(Binder& node) override;
    Ref<StyledText> mLevel, mName;
    Ref<CountdownLabel> mTimeLeft;
};

// Shows that there is something to collect.
class ResGameLevelStateHud : public UIItem {
public:
    Callback<> OnClickAction;
    void LaunchHasReward(const RTSResGameLevelData& level);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    Ref<Node> mSlot;
    Ref<ItemPresenter> mItem;
};

// A sign that shows an explanation when tapped.
class GameLevelTipHud : public UIItem {
public:
    void SetContent(const std::string& iconName, Ptr<Node> tipTarget, const std::string& tip);

private:
    void OnBind(Binder& node) override;
    void OnClickIcon();
    Ref<AdvancedImage> mIcon;
    Ref<Node> mTipTarget;
    std::string mTip;
};

class GameLevelAttackingHud : public UIItem {
public:
    Callback<> OnClickAction;

private:
    void OnBind(Binder& node) override;
};

// What he needs to open an area.
class AreaUnlockHud : public UIItem {
public:
    void SetLabel(const std::string& text);
    void SetResConsume(int32_t food);

private:
    void OnBind(Binder& node) override;
    Ref<Node> mConditionPart, mCostPart;
    Ref<StyledText> mCondition, mCost;
    SerialDisposable mHeldFood;
};
