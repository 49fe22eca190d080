#pragma once
// "Alliance Battery": members of an alliance charge each other's battery. He charges his own a few times a day and
// calls for help then; each charge counts for the day's task, and for the achievements of the whole event.

#include "activities/alliances/allianceinteract/AllianceInteractModel.h"
#include "activities/framework/GameActivity.h"

namespace AllianceInteract {

class ActivityAllianceInteract : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    AllianceInteractModel ViewModel;
    bool TaskRedPoint = false, AchivementRedPoint = false;
    Subject<> ModelChanged;
    Subject<> RefreshViewSubject;  // somebody has charged: an open page asks for the new state

    void GetViewData();                            // requests ViewModel
    void RechargeSelf();                           // charges his own battery
    void RechargeSomeOne(const std::string& uid);  // an ally who has called for help
    void SendMsgToAlliance();                      // calls for help
    void GetTaskRwd();                             // claims the day's task, as the next an achievement
    void GetAchivementRwd(const std::string& achivementId);

    std::string GetTipStr() override;
    void OnAllSystemInitEnd() override;

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnAchievementClaimed(const std::string& achivementId);
    void RefreshRedDots();

    int32_t mLastRequestHelpTime = 0;  // world seconds
};

}  // namespace AllianceInteract
