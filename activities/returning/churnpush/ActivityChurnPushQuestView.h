#pragma once
// The page of the missions for returning players.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace ChurnPush {

class ActivityChurnPushQuest;

class ActivityChurnPushQuestView : public UIItem {
public:
    ActivityChurnPushQuestView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityChurnPushQuest> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace ChurnPush
