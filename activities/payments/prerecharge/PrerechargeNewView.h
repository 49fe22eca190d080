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
    Ref<CountdownLabel> mLblTime;
    Ref<StyledText> mLblTips;
    Ref<Node> mScroll;
    Ref<Node> mNodeScore, mNodeList;
    Ref<ActivityScoreRewardView> mActivityScoreRewardView;
};

}  // namespace PreRecharge
