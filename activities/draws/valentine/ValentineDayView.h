#pragma once
// The wheel's page: the prizes, and the tasks that bring draws.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ActivityTaskList;
class RewardCardRow;

namespace Valentine {

class ActivityValentineDay2020;

class ValentineDayView : public UIItem {
public:
    ValentineDayView();

private:
    enum Tab { WheelTab, TasksTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTab(int32_t index);
    void ShowWheel();
    void ShowDrawsLeft();

    void OnClickLottery();
    void OnDrawn(int32_t place, const ItemPresenterInfoList& rewards);
    void OnShown(const ItemPresenterInfoList& rewards);

    const Ref<ActivityValentineDay2020> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mWheelPage, mTaskPage, mPointer, mGlow;
    Ref<StyledText> mDrawsLeft;
    RefList<RewardCardRow> mPrizes;
    Ref<ActivityTaskList> mTasks;
    bool mIsTurning = false;  // from the server's answer until the prize flies to him
    float mRestAngle = 0;     // of the pointer, clockwise
};

}  // namespace Valentine
