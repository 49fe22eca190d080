#pragma once
// The page that sells vouchers, with the stages of the current period.

#include "ui/core/UIObject.h"

class ActivityScoreRewardView;

namespace PreRecharge {

class PreRechargeNewActivity;

class PrerechargeNewView : public UIItem {
public:
    PrerechargeNewView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<PreRechargeNewActivity> mActivity;
    Ref<CountdownLabel> mStageTimeLeft;
    Ref<StyledText> mNoSaleHint;
    Ref<Node> mSalePart;
    Ref<Node> mStagesPlace, mProducts;
    Ref<ActivityScoreRewardView> mStages;
};

}  // namespace PreRecharge
