#pragma once
// The calendar's page, and the window that claims the rewards of all missed days.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class PackButton;
class RewardCardRow;

namespace ChristmasInvestment {

class ActivityChristmasInvestment;

class ActivityChristmasInvestmentView : public UIItem {
public:
    ActivityChristmasInvestmentView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void JumpToPosition();

    const Ref<ActivityChristmasInvestment> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UIHotImage> mPost;
    Ref<StyledText> mPostDesc;
    Ref<StyledButton> mPostBtn;
    Ref<PackButton> mBtnBuy;
    Ref<TableView> mDays;
    Ref<CountdownLabel> mRefresh;
};

class ActivityChristmasInvestmentMentDialog : public UIAlertBody {
public:
    ActivityChristmasInvestmentMentDialog();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowMissed();
    void OnClickGet();

    const Ref<ActivityChristmasInvestment> mActivity;
    Ref<StyledText> mTipTxt;
    Ref<RewardCardRow> mResNode;
    Ref<IconNumberButton> mBtnOk;
};

}  // namespace ChristmasInvestment
