/*
 * Declares the membership page, which is opened through Open and holds its event for as long as it
 * lives.
 */
#pragma once
// The membership: his card, and what members get.

#include "ui/bars/UIActionBarBaseView.h"

class ActivityCommonTimeNode;
class PackButton;

namespace Members {

class ActivityVip;

class ActivityVipView : public UIActionBarBaseView {
public:
    ActivityVipView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPanelChanged();
    void ShowCard();
    void ShowRank(int32_t points);
    void OnMembershipOver();
    void TellThatItIsOver();
    void OpenPacks();

    const Ref<ActivityVip> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mCard;
    Ref<Node> mGrowthPart, mWelfareRedDot, mActivationPart;
    Ref<StyledText> mTitle, mGrowth;
    Ref<CountdownLabel> mState;
    Ref<PackButton> mBuyButton;
    // Set with the first notice that the event is over and not reset, so a page object gives that
    // notice once at most.
    bool mHasToldEnd = false;
};

}  // namespace Members
