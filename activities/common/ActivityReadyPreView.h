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
    void SetDetailText(const std::string& text);
    void SetDescInfoText(const std::string& text);
    void SetButtonVisible(bool isVisible);
    void SetJoinButtonText(const std::string& text);

    static int64_t GetActivityReadyTime(const ActivityInfo& activity);  // that the countdown runs to; 0: none
    bool IsThroneActivity() const;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void CountDown();

    Ref<UIHotImage> mBg, mFloor;
    Ref<Node> mReadyTitle, mRewardsTitle;
    Ref<StyledText> mTitleText, mTimeText, mLblDetails, mLblDescInfo;
    Ref<CountdownLabel> mLblReadyTime;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mBtnJoint;
    Ref<ActivityInfo> mActivityInfo;
    Callback<> mButtonClickAction;
};
