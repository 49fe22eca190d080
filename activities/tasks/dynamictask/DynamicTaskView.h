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
    void PlaceProgressAt(double fill);
    void ShowPhaseTime();
    void ShowClosingTime();
    void ShowMultiplier();
    void OnClickReward();

    const Ref<DynamicTaskActivity> mActivity;
    DynamicTaskActDataCom& mInfo;
    Ref<CountdownLabel> mEventTimeLeft, mPhaseTimeLeft;
    Ref<StyledText> mPhaseText, mTask, mTarget, mProgress;
    Ref<Slider> mPhaseBar, mProgressBar;
    Ref<RewardCardRow> mRewards;
    Ref<UIHotImage> mMultiplier;
    Ref<Node> mEventTimePart, mRewardTip, mBestRewards;
};

}  // namespace DynamicTask
