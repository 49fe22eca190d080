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
    Ref<StyledText> mLblTaskDesc, mLblTask, mLblTarget, mLblProgress;
    Ref<Slider> mPhaseBar, mProgressBar;
    Ref<RewardCardRow> mNodeRewards;
    Ref<UIHotImage> mMultiplier;
    Ref<Node> mCountDownNode, mRewardTip, mBestRewards;
};

}  // namespace DynamicTask
