#pragma once
// "Center Rewards", the ladder of the headquarters: each of its levels brings a reward once the main building has
// reached it.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace MainCityUpgrade {

struct MainCityUpgradeRewardItemModel : ActivityTask {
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
    std::string Ri, PayID;  // kept, and read by nobody
    int32_t NeedLevel = 0, CurMainCityLevel = 0;
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityMainCityUpgradeModel {
    void ParseFrom(const SFSObject& data) { data.Take("info", RewardItemList); }
    bool HasReward() const;
    int32_t NextBuildLevel() const;  // the lowest that he hasn't reached, or 0
    bool HasAllRewards() const;

    RefList<MainCityUpgradeRewardItemModel> RewardItemList;
};

class ActivityMainCityUpgradeDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    void SetGetAllReward();  // there is nothing left for him

    bool GetAllReward = false;
    int32_t HasRewardNextLevel = 0;  // from this level on there is something to claim; 0 for none
};

class MainCityUpgradeActivity : public GameActivity<ActivityMainCityUpgradeDataCom> {
public:
    using GameActivity::GameActivity;

    Subject<ActivityMainCityUpgradeModel> RefreshModel;

    void SendActivityMainCityUpgradeInfoCommand();
    void SendActivityMainCityUpgradeRwdCommand(const MainCityUpgradeRewardItemModel& row);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnAllSystemInitEnd() override;

private:
    void OnInfo(const SFSObject& reply);
    void OnBaseLevelChanged(int32_t level);

    SerialDisposable mBaseLevelDisposable;
};

}  // namespace MainCityUpgrade
