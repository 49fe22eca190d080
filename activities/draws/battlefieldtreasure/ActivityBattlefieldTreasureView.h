#pragma once
// The stages, his treasures, and one button for what comes next; and the ranking of those who recharge.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class RewardBar;
struct RewardBarMark;

namespace BattlefieldTreasure {

class BattlefieldTreasureActivity;
struct BattlefieldTreasureStageModel;

class ActivityBattlefieldTreasureView : public UIItem {
public:
    ActivityBattlefieldTreasureView();

private:
    enum Tab { TreasureTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void RefreshView();
    void RefreshStages();
    std::vector<RewardBarMark> MarksOfStages();
    std::string Money(const std::string& amount) const;
    void ShowNextStage();
    void RefreshTreasureItems();
    void RefreshBtnStatus();
    void OnClickOperation();
    void ShowAwayHint(bool isAway);  // in place of all else, while he is on another server
    Ptr<BattlefieldTreasureStageModel> NextStage() const;

    const Ref<BattlefieldTreasureActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mTreasurePage, mContent, mAwayHint, mGoldIcon, mTreasures, mEmptyHint, mRedDot;
    Ref<StyledText> mReached, mGoal, mTip, mClaimableCount;
    Ref<RewardBar> mStages;
    Ref<StyledButton> mActionButton;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace BattlefieldTreasure
