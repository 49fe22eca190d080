/*
 * Declares a page that holds its activity for as long as it lives and redraws its task list, stage
 * and countdown whenever that activity has a new model.
 */
#pragma once
// The page of the everyday tasks.

#include "ui/core/UIObject.h"

class ActivityTaskList;

namespace DailyWelfare {

class EveryDayWelfareActivity;

class ActivityEveryDayWelfareView : public UIItem {
public:
    explicit ActivityEveryDayWelfareView(Ptr<EveryDayWelfareActivity> activity);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPoster();
    void ShowModel();
    void ShowTimeLeft();

    const Ref<EveryDayWelfareActivity> mActivity;
    Ref<UIHotImage> mPoster;
    Ref<StyledText> mTip, mStage;
    Ref<CountdownLabel> mTimeLeft;
    // Active only while the event has stages.
    Ref<Node> mStageTips;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace DailyWelfare
