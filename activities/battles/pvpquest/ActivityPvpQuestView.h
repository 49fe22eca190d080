#pragma once
// The tasks for the war of single players, on a tab for each group.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityTaskList;

namespace PvpQuests {

class ActivityPvpQuest;

class ActivityPvpQuestView : public UIItem {
public:
    ActivityPvpQuestView();

private:
    enum Tab { DailyTab, EliteTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityPvpQuest> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace PvpQuests
