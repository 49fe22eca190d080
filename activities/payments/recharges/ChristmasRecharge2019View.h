/*
 * Declares a two-tab page whose Show methods read one activity object and whose click methods
 * claim from it.
 */
#pragma once
// The page of "Daily Recharge": a tab for the day's reward, and one for the grand reward.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RechargeOffer;
class RewardCardRow;

namespace ChristmasRecharge2019 {

class ChristmasRecharge2019Activity;

class ChristmasRecharge2019View : public UIItem {
public:
    ChristmasRecharge2019View();

private:
    // The values are the tab indices that ShowTab compares with, DailyTab 0 and GrandTab 1, so
    // their order must match the labels passed to InitTabs.
    enum Tab { DailyTab, GrandTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void DisableAtEnd();
    void RefreshView();
    void ShowDailyReward();
    void ShowGrandReward();
    void ShowTab(int32_t idx);
    void ClaimOrRecharge();
    void OnClickReward();

    const Ref<ChristmasRecharge2019Activity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<RechargeOffer> mOffer;
    Ref<Node> mDailyPart, mGrandPart;
    Ref<StyledText> mGrandTip, mProgress;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};

}  // namespace ChristmasRecharge2019
