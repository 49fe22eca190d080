/*
 * Declares two pages that each reach the same activity through a reference fixed at construction.
 * Outsiders can only construct them: drawing and clicks are private and run through callbacks
 * registered in OnBind and OnInitializeComponent. The widget references are empty until OnBind has
 * filled them, so nothing may draw earlier.
 */
#pragma once
// The level of the adventure's stage, which energy raises, and the tasks that lead from one stage to the next.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/bars/UIActionBarBaseView.h"

class ActivityTaskList;
class RewardBar;
class RewardCardRow;

namespace ToyAdventure {

class ActivityToyAdventure;

class ToyAdventureStageUpgradeView : public UIActionBarBaseView {
public:
    ToyAdventureStageUpgradeView();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnClickUpgrade();
    void PlayEffect();

    const Ref<ActivityToyAdventure> mActivity;
    Ref<StyledText> mLevel, mCost;
    // One label for each effect, in the order RefreshView names them: attack, defence, life.
    std::vector<Ref<StyledText>> mEffects;
    Ref<Slider> mProgress;
    Ref<StyledButton> mUpgradeButton;
};

class ToyAdventureTaskView : public UIActionBarBaseView {
public:
    ToyAdventureTaskView();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshTop();
    void RefreshBottom();
    void OnClickStageReward();

    const Ref<ActivityToyAdventure> mActivity;
    Ref<StyledText> mLevel;
    Ref<RewardBar> mStages;
    Ref<ActivityTaskList> mTasks;
    Ref<RewardCardRow> mStageRewards;
    Ref<StyledButton> mStageRewardButton;
};

}  // namespace ToyAdventure
