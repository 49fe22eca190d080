/*
 * Declares a page bound to one activity object. The Show methods split the drawing into parts and
 * take the panel model as a parameter, so the page keeps no model field of its own.
 */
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
    void ShowClaimButton(const ConstantRechargePanelModel& model);
    void OnClickBox();
    void ShowBoxReward();
    void OnClickBottom();

    // Being const, it must be set in the constructor's initializer list and can't be switched to
    // another activity later; a different activity needs a new page.
    const Ref<ActivityConstantRecharge> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<AdvancedImage> mBox;
    Ref<Node> mBoxRedDot, mTodayPart, mFinalHint;
    Ref<StyledText> mBoxState, mRechargeState, mFinalPhase, mMultiplier;
    Ref<CountdownLabel> mFinalTimeLeft, mRefreshTimeLeft;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mBottomButton;
};

}  // namespace ConstantRecharge
