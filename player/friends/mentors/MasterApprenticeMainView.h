#pragma once
// The player's master and apprentices, and the tasks of both roles.

#include "ui/core/UIObject.h"

class MasterApprenticeRelationshipView;
class MasterApprenticeTaskView;

class MasterApprenticeMainView : public UIItem {
    enum Tab : int32_t { Relationships, ApprenticeTasks, MasterTasks };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool CheckTab(int32_t tab);
    void ShowSelectedTab();
    void ShowRedPoints();

    Ref<StyledTabView> mTabs;
    Ref<MasterApprenticeRelationshipView> mRelationships;
    Ref<MasterApprenticeTaskView> mTasks;
};
