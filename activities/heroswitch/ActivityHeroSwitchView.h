#pragma once
// The page of the growth exchange: two places for heroes, and what a switch costs and brings.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class HeroCardInfo;
class HeroCardMiddle;
class Image;
class SwitchPanel;

namespace HeroSwitch {

class HeroSwitchActivity;

// The level, stars and rank of a hero, below his card.
class ActivityHeroSwitchInfoView : public UIItem {
public:
    ActivityHeroSwitchInfoView();
    void SetData(Ptr<HeroCardInfo> hero);  // none hides it

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLvLbl;
    Ref<Image> m_sprRank;
    RefList<Image> mStarList;
};

class ActivityHeroSwitchView : public UIItem {
public:
    ActivityHeroSwitchView();
    ~ActivityHeroSwitchView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnSlot(int32_t slot);
    void OnPreview(bool isPerfect);
    void OnSwitched();

    const Ref<HeroSwitchActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    std::vector<Ref<HeroCardMiddle>> mCards;
    std::vector<Ref<ActivityHeroSwitchInfoView>> mGrowths;
    Ref<HeroCardInfo> mHeroes[2];
    Ref<SwitchPanel> mSwitch;
    RefList<Node> mSlots, mEffects;
};

}  // namespace HeroSwitch
