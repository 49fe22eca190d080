#pragma once
// The page of the pass: his level, and below it the rewards or the tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class LevelScoreBar;

namespace BattlefieldPass {

class BattlefieldPassActivity;
class BattlefieldPassRewardView;
class BattlefieldPassTaskView;

class ActivityBattlefieldPassView : public UIItem {
public:
    ActivityBattlefieldPassView();

private:
    enum Tab { RewardsTab, TasksTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t tab);
    void RefreshView();
    void RefreshRedPoints();
    void OnClickLevelUp();

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<LevelScoreBar> mLevel;
    Ref<Node> mLevelUpButton, mRewardPlace, mTaskPlace;
    Ref<StyledTabView> mTabs;
    Ref<BattlefieldPassRewardView> mRewardView;  // created when its tab is first opened
    Ref<BattlefieldPassTaskView> mTaskView;
};

}  // namespace BattlefieldPass
