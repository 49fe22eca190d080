#pragma once
// "Throne's Treasure", a chest of the kingdom's throne, which comes on a schedule of the server: it counts down, and
// then can be claimed for a while.

#include "activities/battles/thronetreasure/ThroneTreasures.h"
#include "activities/framework/GameActivity.h"

namespace ThroneTreasure {

// One chest of the plan.
struct PlanListModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    Ref<ItemPresenterInfo> Reward() const;

    int32_t TextId = 0;         // of the reminder
    int64_t ShowTime = 0;       // world seconds
    int32_t Num = 0, Type = 0;  // of the reward; Type: an EnumRewardType
    std::string Id;             // of the reward, too
};

struct ThroneTreasureModel {
    void ParseFrom(const SFSObject& data);
    Ptr<PlanListModel> GetCurrentReward() const;  // of several the last one
    Ptr<PlanListModel> GetNextReward() const;
    Window WindowOf(const PlanListModel& entry) const { return {entry.ShowTime, WaitTime, RewardTime}; }

    int32_t RewardTime = 0, WaitTime = 0;  // seconds
    RefList<PlanListModel> PlanList;       // by time
};

class ThroneTreasureOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    std::optional<ThroneTreasureModel> Model;  // none until the server has sent a plan

    void SendClickCommand();  // tells the server that he looks at the chest; ours ignores it
    void SendGetRewardCommand(const PlanListModel& entry);

    void OnParseInitData(const SFSObject& data) override;
    void OnRenewInitData(const SFSObject& data) override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;

private:
    void ScheduleReminders() const;
};

}  // namespace ThroneTreasure
