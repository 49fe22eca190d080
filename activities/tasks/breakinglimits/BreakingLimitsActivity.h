#pragma once
// "Breaking Limits": goals for his base in one or two tabs: high building levels, complete classes of research. Each
// reward is claimed once.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace BreakingLimits {

struct BreakingLimitsCellModel : GoalTaskModel {
    void ParseFrom(const SFSObject& data) override;
    bool CanReceiveReward() const { return Complete() && !GetReward; }
    bool IsClaimed() const { return Complete() && GetReward; }

    std::string Icon;

private:
    ItemPresenterInfoList RewardsIn(const SFSObject& data) const override;  // here they are short records
};

struct BreakingLimitsTabModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasCompleteTask() const;
    void OnClaimed(int32_t taskId);
    int32_t GetAutoSelectTaskIndex() const;  // a claimable one, else one in progress, else the first

    std::string Des, Poster;
    RefList<BreakingLimitsCellModel> CellList;
};

class BreakingLimitsActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<BreakingLimitsTabModel> TabList;
    Subject<> TabsChanged;

    void SendGetData();
    void SendGetReward(const Ref<BreakingLimitsCellModel>& task);

    std::string GetTipStr() override;
    void RefreshPage() override { SendGetData(); }

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void TellChanged();
};

}  // namespace BreakingLimits
