/*
 * Declares the page that a PullPayActivity creates for itself. It holds on to that activity and
 * redraws its tasks and stage whenever the activity's RefreshModel fires.
 */
#pragma once
// The page of all six events.

#include "ui/core/UIObject.h"

class ActivityTaskList;

namespace PullPay {

class PullPayActivity;

class ActivityPullPayView : public UIItem {
public:
    explicit ActivityPullPayView(Ptr<PullPayActivity> activity);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<PullPayActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTip, mStage, mStageTips;
    Ref<CountdownLabel> mTimeLeft;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace PullPay
