#pragma once
// The page of the alien defence: the rewards for attacks, the stages of his score, and the alliances' ranking.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardAllianceView;
class ActivityTaskList;

namespace AlienDefend {

class AlienDefendActivity;

class ActivityAlienDefendView : public UIItem {
public:
    ActivityAlienDefendView();

private:
    enum Tab { NoTab = -1, Rewards, Stages, Ranks };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void AskForTab(int32_t index);
    void ShowPage(int32_t index);
    void ShowRewards();
    void ShowStages();
    void ShowRanks();
    static void GoToNextWall();

    const Ref<AlienDefendActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mRewardPage, mRewardParts, mStagePage, mRankPage, mFindButton;
    Ref<ActivityTaskList> mStageRows;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
};

}  // namespace AlienDefend
