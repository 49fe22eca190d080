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
    void OnClickDayItem(int32_t index);
    void OnTabChanged();
    void OnClickFinalRewardBtn();
    void OnHelp();

    const Ref<SevenDayTrainActivity> mActivity;
    Ref<CountdownLabel> mLblTime, m_lblBox;
    Ref<UIHotImage> hotimg, m_btnBox;
    Ref<StyledText> m_lblTip2, m_lblPro, m_lblBoxNum;
    Ref<Slider> m_sprPro;
    Ref<Node> day_part;
    RefList<ActivitySevenDayTrainDayItem> mDaysItemList;
    Ref<StyledTabView> reward_tab;
    Ref<ActivityTaskList> m_tableNode1;
    int32_t mCurrentDay = 0;
};

}  // namespace SevenDayTrain
