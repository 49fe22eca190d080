#pragma once
// What an event's page shows while the player can't take part yet. SetData comes first; the setters overwrite it.

#include "ui/core/UIObject.h"

class ActivityInfo;
class RewardCardRow;

class ActivityReadyPreView : public UIItem {
public:
    void SetData(ActivityInfo& activityInfo, Callback<> btnAction = nullptr);
    void SetTitleStr(const std::string& title, const std::string& time);
    void SetTitleActive(bool isActive) { mReadyTitle->SetActive(isActive); }
    void SetPoster(const std::string& hotImageId);  // in place of the common picture
    void SetDetailText(const std::string& text);
    void SetDescInfoText(const std::string& text);
    void SetButtonVisible(bool isVisible);
    void CountTo(int64_t worldTimeInSec, Callback<> onEnd);  // in place of the event's own start
    void SetJoinButtonText(const std::string& text);

    static int64_t GetActivityReadyTime(const ActivityInfo& activity);  // that the countdown runs to; 0: none
    bool IsThroneActivity() const;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void CountDown();

    Ref<UIHotImage> mBackground, mFloor, mLogo;
    Ref<Node> mReadyTitle, mRewardsTitle;
    Ref<StyledText> mTitle, mTime, mDetails, mDescription;
    Ref<CountdownLabel> mTimeLeft;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mJoinButton;
    Ref<ActivityInfo> mActivityInfo;
    Callback<> mOnButton;
};
