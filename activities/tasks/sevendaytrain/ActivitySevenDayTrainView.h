#pragma once
// The page of "Training Camp": the box that the tasks fill, the days, their tabs and the tasks.

#include "ui/core/UIObject.h"

class ActivitySevenDayTrainDayItem;
class ActivityTaskList;

namespace SevenDayTrain {

class SevenDayTrainActivity;

class ActivitySevenDayTrainView : public UIItem {
public:
    ActivitySevenDayTrainView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPoster();
    void ShowModel();
    void ShowDay();
    void ShowTasks();
    void ShowTimeLeft();
    void ShowClaimPeriod();
    void OnClickDayItem(int32_t index);
    void OnTabChanged();
    void OnClickFinalRewardBtn();
    void OnClickHelp();

    const Ref<SevenDayTrainActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft, mBoxState;
    Ref<UIHotImage> mPoster, mBoxButton;
    Ref<StyledText> mSkinTip, mBoxesHeld, mBoxCount;
    Ref<Slider> mBoxBar;
    Ref<Node> mDaysPlace;
    RefList<ActivitySevenDayTrainDayItem> mDays;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
    int32_t mCurrentDay = 0;
};

}  // namespace SevenDayTrain
