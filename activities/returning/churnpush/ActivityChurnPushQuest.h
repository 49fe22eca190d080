#pragma once
// "Welcome Back": missions for a player who was about to stop playing. When he comes back, a window welcomes him and
// leads to them.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace ChurnPush {

class ActivityChurnPushDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;

private:
    bool IsAutoPopup() const;
    void ShowPopupView();

    bool mIsFirstVisit = false;  // he hasn't seen the welcome yet
};

struct ActivityChurnPushQuestItemModel : MissionModel {
    void Go() const override;
};

class ActivityChurnPushQuest : public GameActivity<ActivityChurnPushDataCom> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityChurnPushQuestItemModel> QuestLists;
    Subject<> QuestsChanged;

    void GetChurnPushQuestPanelData();                                            // requests QuestLists
    void GetChurnPushQuestRewards(const ActivityChurnPushQuestItemModel& quest);  // claims them

    std::string GetTipStr() override;
    void RefreshPage() override { GetChurnPushQuestPanelData(); }

private:
    void OnData(const SFSObject& reply);
};

}  // namespace ChurnPush
