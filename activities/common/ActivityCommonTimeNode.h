#pragma once
// The line at the head of an event's page: its countdown, and the button for its rules.
//
//   mNodeTime = activity/prefab/activitycommontimenode       in the template
//   node("mNodeTime", mTime);
//   mTime->SetGameActivity(mActivity);

#include "ui/core/UIObject.h"

class IGameActivity;

class ActivityCommonTimeNode : public UIItem {
public:
    void SetGameActivity(Ptr<IGameActivity> gameActivity, const std::string& specialText = "");  // in place of the time
    void SetSpecialText(const std::string& specialText);
    void BtnTipOverride(Callback<> onClick);  // in place of the event's rules

private:
    void OnBind(Binder& node) override;
    void OnTimer(int64_t leftSeconds);
    void ShowTimeToEnd(int64_t leftSeconds);
    void ShowTimeLeft(const std::string& format, int64_t leftSeconds);
    void ShowEnded();
    void OnClickTip();

    Ref<StyledText> mTimeLeft;
    Ref<Node> mTipButton;
    Ref<IGameActivity> mGameActivity;
    Callback<> mOnTip;
    SerialDisposable mCountdown;
};
