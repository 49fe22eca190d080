#pragma once
// "Back on Duty": tasks for a player who has come back, in up to four groups.

#include "activities/common/rewards/ActivityGentleSecretRwdModel.h"
#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"

namespace Flowback {

struct ActivityFlowbackTaskModel : ActivityGentleSecretRwdModel {
    int32_t TaskType = 0;  // its tab, from 0 to 3
    void ParseFrom(const SFSObject& data) override;
};

class ActivityFlowback : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    static constexpr int32_t TabCount = 4;

    RefList<ActivityFlowbackTaskModel> Tasks;  // claimable ones first
    bool IsBind = false;                       // he has entered a friend's code
    UserInfoModel UserInfo;                    // that friend
    std::string ShareCode;                     // and the code
    Subject<> TasksChanged;

    RefList<ActivityFlowbackTaskModel> TasksOf(int32_t tab) const;
    void CmdGetPanel();
    void CmdGerReward(const ActivityFlowbackTaskModel& task);  // claims it

    void RefreshPage() override { CmdGetPanel(); }
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace Flowback
