/*
 * Declares three alerts that share the membership activity, bind their nodes in OnBind and fill
 * them in OnInitializeComponent, which relies on those nodes.
 */
#pragma once
// What members get: the day's present, effects, and the way to diamond membership.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;

namespace Members {

class ActivityVip;

class ActivityVipWelfareView : public UIAlertBody {
public:
    ActivityVipWelfareView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    // Sets text, style, dot and enabled state together, so it can be called again after any
    // change.
    void ShowButton();
    void OnClickConfirm();

    // Set in the constructor and never replaced, so the methods use it without a check.
    const Ref<ActivityVip> mActivity;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mConfirmButton;
    Ref<Node> mRedDot;
};

class ActivityVipStatusView : public UIAlertBody {
public:
    ActivityVipStatusView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTips() const;

    const Ref<ActivityVip> mActivity;
    Ref<UIHotImage> mCard;
    // The code only restyles the last two and leaves their text alone.
    Ref<StyledText> mCurrentStatus, mNextStatus, mGrowthValue, mDiamondStore, mDiamondPackage;
    Ref<Slider> mGrowthSlider;
};

class ActivityVipBuffView : public UIAlertBody {
public:
    ActivityVipBuffView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityVip> mActivity;
    Ref<TableView> mEffects;
    Ref<StyledText> mActivationTips;
};

}  // namespace Members
