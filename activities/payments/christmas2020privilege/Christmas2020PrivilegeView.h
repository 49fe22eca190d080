/*
 * Declares a page that draws its activity's state. RefreshView is the way in for each redraw, and
 * calls Description for the text and ShowButtons for the buttons and the countdown.
 */
#pragma once
// The page of the festival's privilege.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PackButton;
class RewardCardRow;
struct PackOffer;

namespace Christmas2020Privilege {

class Christmas2020PrivilegeActivity;

class Christmas2020PrivilegeView : public UIItem {
public:
    Christmas2020PrivilegeView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowButtons();
    std::string Description() const;
    void OnClickBuy(const PackOffer& offer);

    // Set once in the constructor and used without a check, so the activity must exist before the
    // page is made.
    const Ref<Christmas2020PrivilegeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTip, mEndTime, mDescription;
    Ref<RewardCardRow> mRewards;
    Ref<PackButton> mBuyButton;
    Ref<StyledButton> mClaimButton;
    Ref<CountdownLabel> mNextRewardTimeLeft;
};

}  // namespace Christmas2020Privilege
