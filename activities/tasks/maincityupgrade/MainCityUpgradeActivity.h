#pragma once
// "Level Rewards": a reward for each level of the main building.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace MainCityUpgrade {

struct MainCityUpgradeRewardItemModel : ActivityTask {
    // UnPay: it must be paid for. Live servers may send such rewards.
    enum class ActivityMainCityUpgradeStates { CantReceive, CanReceive, Received, UnPay };

    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(NeedLevel); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    ActivityMainCityUpgradeStates State = ActivityMainCityUpgradeStates::CantReceive;
    int32_t NeedLevel = 0, CurMainCityLevel = 0;
    std::string Ri;     // nobody reads it
    std::string PayID;  // the pack of a reward that must be paid for
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityMainCityUpgradeModel {
    void ParseFrom(const SFSObject& data) { data.Take("info", RewardItemList); }
    bool HasReward() const;
    int32_t NextBuildLevel() const;  // the lowest level with a reward that he hasn't reached; 0: none
    bool HasAllRewards() const;

    RefList<MainCityUpgradeRewardItemModel> RewardItemList;
};

class ActivityMainCityUpgradeDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    // Whether everything is claimed: the event is closed then.
    bool GetAllReward() const { return ScheduleType == EnumActivitySchedule::None; }
    void SetGetAllReward();

    int32_t HasRewardNextLevel = 0;  // from this level on he can claim something; 0: nothing
};

class MainCityUpgradeActivity : public GameActivity<ActivityMainCityUpgradeDataCom> {
public:
    using GameActivity::GameActivity;

    Subject<ActivityMainCityUpgradeModel> RefreshModel;  // each reply's model, which isn't kept

    void SendActivityMainCityUpgradeInfoCommand();
    void SendActivityMainCityUpgradeRwdCommand(const MainCityUpgradeRewardItemModel& row);

    void RefreshPage() override { SendActivityMainCityUpgradeInfoCommand(); }
    void OnAllSystemInitEnd() override;

private:
    void OnData(const SFSObject& reply);
    void OnBaseLevelChanged(int32_t level);
};

}  // namespace MainCityUpgrade
