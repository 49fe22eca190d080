#pragma once
// The page of "Steady Recharge": today's chest, and the final reward with its multiplier.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace ConstantRecharge {

class ActivityConstantRecharge;
struct ConstantRechargePanelModel;

class ActivityConstantRechargeView : public UIItem {
public:
    ActivityConstantRechargeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowFinalReward(const ConstantRechargePanelModel& model);
    void ShowBox(const ConstantRechargePanelModel& model);
    void ShowBottomButton(const ConstantRechargePanelModel& model);
    void OnClickBox();
    void ShowBoxReward();
    void OnClickBottom();

    const Ref<ActivityConstantRecharge> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<AdvancedImage> mBoxWelfare;
    Ref<Node> mBoxRedPoint, mToday, mDesc;
    Ref<StyledText> mBoxState, mRechargeState, mFinalPhase, mFold;
    Ref<CountdownLabel> mFinalTime, mRefresh;
    Ref<RewardCardRow> mRewardGrid;
    Ref<StyledButton> mBtn;
};

}  // namespace ConstantRecharge
