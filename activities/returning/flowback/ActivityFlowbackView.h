/*
 * Declares a page that keeps no tasks itself: it reads them from mActivity on each change, and
 * OnBind must have filled the other references before setup uses them.
 */
#pragma once
// The page of the returned player's tasks.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace Flowback {

class ActivityFlowback;

class ActivityFlowbackView : public UIItem {
public:
    ActivityFlowbackView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    int32_t FirstTab() const;
    void ShowTasks();

    const Ref<ActivityFlowback> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace Flowback
