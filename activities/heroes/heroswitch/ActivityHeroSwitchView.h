#pragma once
// The page of the growth exchange: two places for heroes, and what a switch costs and brings.

#include "activities/common/stores/SwitchPlaces.h"

class HeroCardInfo;
class HeroCardMiddle;
class Image;

namespace HeroSwitch {

class HeroSwitchActivity;

// The level, stars and rank of a hero, below his card.
class ActivityHeroSwitchInfoView : public UIItem {
public:
    void SetData(Ptr<HeroCardInfo> hero);  // null hides it

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLevel;
    Ref<Image> mRank;
    RefList<Image> mStars;
};

class ActivityHeroSwitchView : public SwitchPage<HeroSwitchActivity, HeroCardInfo> {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPlaces() override;
    void OnPlace(int32_t place) override;
    void OnSwitch(bool isPerfect) override;
    SwitchPreview::Side SideOf(const Ref<HeroCardInfo>& hero, const HeroCardInfo& other, double rate) const override;

    std::vector<Ref<HeroCardMiddle>> mCards;
    std::vector<Ref<ActivityHeroSwitchInfoView>> mGrowths;
    RefList<Node> mHints;
    Ref<Node> mMiddle;  // between the two
};

}  // namespace HeroSwitch
