/*
 * Keeps the tab bar, a node for each tab and the pages inside those nodes; a page's reference
 * stays null until its tab is first selected.
 */
#pragma once
// The page of "Hero Training", which shows up to three events as tabs.

#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace HeroExchange {
class ActivityHeroUpgradeQualityView;
}

namespace HeroTraining {

class ActivityHeroEvolveView;
class ActivityHeroLevelUpView;

class ActivityHeroSpecialTrainView : public UIItem {
public:
    ActivityHeroSpecialTrainView();

private:
    // The values index mPages and the rows of trainingTabs, so a new tab goes before TabCount and
    // needs a row at the same place in the table.
    enum Tab : int32_t { StarUp, QualityUp, LevelUp, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t tab);
    template <class VIEW>
    void ShowTab(Ref<VIEW>& view, Ptr<Node> node);

    const Ref<HeroSpecialTrainActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTopTab;
    Ref<Node> mPages[TabCount];
    Ref<ActivityHeroEvolveView> mHeroEvolveView;
    Ref<HeroExchange::ActivityHeroUpgradeQualityView> mHeroUpgradeQualityView;
    Ref<ActivityHeroLevelUpView> mHeroLevelUpView;
};

}  // namespace HeroTraining
