#pragma once
// The pages of the growth fund and of the gold investment: a pack, and the rewards that it pays out.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;
class CountdownLabel;
class PackButton;

namespace Funds {

class GoldInvestmentActivity;
class GrowthFundActivity;

class FundPage : public UIItem {
protected:
    FundPage();
    void OnBind(Binder& node) override;
    void SetUp(IGameActivity& activity, const std::string& promise, Callback<ActivityTaskList::Task> onRow);
    void ShowPack(const std::string& packId, const std::string& state);  // `state`, if any, stands on a disabled button

    Ref<UIHotImage> mPoster;
    Ref<ActivityTaskList> mTasks;

private:
    Ref<ActivityCommonTimeNode> mTime;
    Ref<PackButton> mBuyButton;
    Ref<StyledButton> mStateButton;
};

class ActivityGrowthFundView : public FundPage {
public:
    ActivityGrowthFundView();

private:
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<GrowthFundActivity> mActivity;
};

class ActivityGoldInvestmentView : public FundPage {
public:
    ActivityGoldInvestmentView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTimeLeft(const std::string& promise);
    void RefreshView();
    void OnClickRow(const ActivityTaskList::Task& row);

    const Ref<GoldInvestmentActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mClock;
};

}  // namespace Funds
