/*
 * Both classes hold the same activity and keep no copy of its data: they draw from its panel and
 * redraw when it reports a change. The page opens the window, and neither calls the other
 * afterwards.
 */
#pragma once
// The calendar's page, and the window for missed days.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class PackButton;
class RewardCardRow;

namespace ChristmasInvestment {

class ActivityChristmasInvestment;

class ActivityChristmasInvestmentView : public UIItem {
public:
    // Defined in the source file, because looking up the activity needs its full type, which is
    // only declared here.
    ActivityChristmasInvestmentView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ScrollToPastDay();

    const Ref<ActivityChristmasInvestment> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mDescription;
    Ref<StyledButton> mMissedDaysButton;
    Ref<PackButton> mBuyButton;
    Ref<TableView> mDays;
    // Counts down to the panel's NextRefreshTime, when the page asks for the panel again.
    Ref<CountdownLabel> mRefreshTimeLeft;
};

// Claims the rewards of all missed days at once.
class ActivityChristmasInvestmentMentDialog : public UIAlertBody {
public:
    ActivityChristmasInvestmentMentDialog();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowMissed();
    void OnClickGet();

    const Ref<ActivityChristmasInvestment> mActivity;
    Ref<StyledText> mTip;
    Ref<RewardCardRow> mRewards;
    Ref<IconNumberButton> mConfirmButton;
};

}  // namespace ChristmasInvestment
