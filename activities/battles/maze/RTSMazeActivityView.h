/*
 * Declares a page with two tabs, one for the maze's bars and buttons and one for the task list,
 * both served by a single RTSMazeActivity.
 */
#pragma once
// The maze's page: how far he has come, and the tasks.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;

namespace Maze {

class RTSMazeActivity;

class RTSMazeActivityView : public UIItem {
public:
    RTSMazeActivityView();

private:
    // The values count from 0, as a tab index does.
    enum Tab { TheMaze, Tasks };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void RefreshView();
    void ShowTasks();
    void OnTask(const ActivityTaskList::Task& row);
    void OnRestart();

    // Const, so it is set on construction and the page can't be pointed at another activity later.
    const Ref<RTSMazeActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mMazePage, mTaskPage;
    Ref<StyledText> mMapName, mMapDescription;
    Ref<UIHotImage> mMapIcon;
    Ref<Slider> mMapBar, mStoneBar, mGoldBar;
    Ref<StyledText> mMapPercent, mStoneCount, mGoldCount;
    Ref<StyledButton> mResetButton, mStartButton;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace Maze
