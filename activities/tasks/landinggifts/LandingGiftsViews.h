#pragma once
// The gifts of the login: on their page, and in the window after the login.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace LandingGifts {

class LandingGiftsActivity;

// The common part of the event's page and its window.
class LandingGiftsContent : public UIItem {
public:
    LandingGiftsContent();
    Callback<> OnClaimed;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowButton(bool canClaim);

    const Ref<LandingGiftsActivity> mActivity;
    Ref<StyledText> mDescription;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};

class LandingGiftsActivityView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<LandingGiftsContent> mContent;
};

class LandingGiftsToastView : public UIAlertBody {
public:
    static void Open() { OpenAlert<LandingGiftsToastView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<UIHotImage> mPoster;
    Ref<LandingGiftsContent> mContent;
};

}  // namespace LandingGifts
