#pragma once
// The page for players who lose battles: a tab for the tasks, and one for the ranking.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class ActivityTaskList;

namespace BattleLose {

class ActivityBattleLose;

class ActivityBattleLoseView : public UIItem {
public:
    ActivityBattleLoseView();
    ~ActivityBattleLoseView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnChangeTab(int32_t index);
    void SetWelfareView();
    void AskRanks();

    const Ref<ActivityBattleLose> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTab;
    Ref<ActivityTaskList> mTasks;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<Node> mContent1, mContent2;
};

}  // namespace BattleLose
