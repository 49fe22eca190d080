#pragma once
// "Sign-in Supplies": a supply crate for each day on which he logs in, for players who have come far enough in the
// tower defence.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace BattleFieldSupply {

struct ActivityBattleFieldSupplyRewardInfoModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override { return ""; }
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    int32_t Day = 0, TotalDay = 0;
    bool CanReward = false;
    ItemPresenterInfoList RewardInfoList;
};

class ActivityBattleFieldSupplyDataCom : public DefaultSkinActivityInfo {
public:
    RefList<ActivityBattleFieldSupplyRewardInfoModel> RewardInfoList;
    int32_t TotalDay = 0, HasGotTotalDays = 0;  // days with a login, and days whose crates he has claimed
    Subject<> RefreshModel;

    void ParseFrom(const SFSObject& data) override;
    void TakeCalendar(const SFSObject& element);  // that of the login's data, if it is there
    void ParseCalendar(const SFSObject& calendar);
};

class BattleFieldSupplyActivity : public GameActivity<ActivityBattleFieldSupplyDataCom> {
public:
    using GameActivity::GameActivity;

    void SendActivitySignInRewardCommand(int32_t day);

    bool CanShow() override;
    std::string GetTipStr() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
};

}  // namespace BattleFieldSupply
