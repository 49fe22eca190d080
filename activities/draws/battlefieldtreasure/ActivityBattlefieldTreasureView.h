#pragma once
// The stages, his treasures, and one button for what comes next; and the ranking of those who recharge.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class RewardBar;

namespace BattlefieldTreasure {

class BattlefieldTreasureActivity;
struct BattlefieldTreasureStageModel;

class ActivityBattlefieldTreasureView : public UIItem {
public:
    ActivityBattlefieldTreasureView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void RefreshView();
    void RefreshStages();
    void RefreshTreasureItems();
    void RefreshBtnStatus();
    void OnClickOperation();
    void ShowEmptyView(bool isAway);
    Ptr<BattlefieldTreasureStageModel> NextStage() const;

    const Ref<BattlefieldTreasureActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTopTab;
    Ref<Node> mNodeTreasure, mLayerContent, mLblCrossServer, mSprGold, mStackPanelItems, mHint, mNodeTip;
    Ref<StyledText> mLblReached, mLblGoal, mLblTip, mLblTipNum;
    Ref<RewardBar> mNodeBar;
    Ref<StyledButton> mBtnOperation;
    Ref<ActivityRankRewardPlayerView> mNodeRank;
};

}  // namespace BattlefieldTreasure
