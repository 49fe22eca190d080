#pragma once
// The gift for returning players: the event's page, and the window after the login.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace BackFlowLogin {

class ActivityBackFlowLogin;

class BackFlowLoginView : public UIItem {
public:
    BackFlowLoginView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowGift();

    const Ref<ActivityBackFlowLogin> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};

// Both buttons claim the gift.
class BackFlowLoginDialog : public UIAlertBody {
public:
    BackFlowLoginDialog();
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ClaimAndClose();

    const Ref<ActivityBackFlowLogin> mActivity;
    Ref<RewardCardRow> mRewards;
};

}  // namespace BackFlowLogin
