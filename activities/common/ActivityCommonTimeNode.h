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
    void BtnTipOverride(Callback<> onClick);

private:
    void OnBind(Binder& node) override;
    void OnTimer(int64_t leftTime);
    void ShowEnded();
    void OnClickTip();

    Ref<StyledText> mTimeLeft;
    Ref<Node> mTipButton;
    Ref<IGameActivity> mGameActivity;
    Callback<> mOnTip;
    SerialDisposable mCountdown;
};
