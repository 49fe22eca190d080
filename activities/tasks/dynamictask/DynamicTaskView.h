#pragma once
// The page of the current task: his progress, the time of its phase, and the rewards.

#include "ui/core/UIObject.h"

class RewardCardRow;

namespace DynamicTask {

class DynamicTaskActivity;
class DynamicTaskActDataCom;

class DynamicTaskView : public UIItem {
public:
    DynamicTaskView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowProgress();
    void ShowPhaseTime();
    void ShowClosingTime();
    void UpdateRewardTips();
    void OnClickReward();

    const Ref<DynamicTaskActivity> mActivity;
    DynamicTaskActDataCom& mInfo;
    Ref<CountdownLabel> mCountDownLbl, mLblTime;
    Ref<StyledText> mLblTaskDesc, mLblTargetTip2, mLblTarget1, mLblTarget2;
    Ref<Slider> mSprProgress1, mSprProgress2;
    Ref<RewardCardRow> mNodeRewards;
    Ref<UIHotImage> mSprRewardTip1;
    Ref<Node> mCountDownNode, mRewardTip, mNodeNo1Rewards;
};

}  // namespace DynamicTask
