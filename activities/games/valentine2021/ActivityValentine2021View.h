#pragma once
// The factory's page: on one tab the team is formed or the game is played, on the other are the quests.

#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace Valentine2021 {

class ActivityValentine2021View : public UIItem {
public:
    ActivityValentine2021View();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);  // and asks for what it shows
    void RefreshView();

    const Ref<ActivityValentine2021> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mFactory;
    Ref<ActivityTaskList> mTasks;
    bool mMustShowTeams = false;  // he came for the open teams, and sees them once no game is under way
};

}  // namespace Valentine2021
