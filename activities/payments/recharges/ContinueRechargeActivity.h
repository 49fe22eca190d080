#pragma once
// "Recharge Days": rewards for recharging on a number of days. Each price has its own row of rewards.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace ContinueRecharge {

enum class EnumContinueRechargeState : int32_t { CantReceive = 0, CanReceive = 1, Received = 2 };

struct ContinueRechargeModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override;
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RwdList; }

    int32_t RechargeDay = 0;  // days needed; also identifies the reward
    EnumContinueRechargeState State = EnumContinueRechargeState::CantReceive;
    bool IsDoing = false;  // his current stage
    ItemPresenterInfoList RwdList;

    // ---- of its price ----
    int32_t Id = 0, DaysDone = 0;
    std::string PriceStr;  // a product
    bool IsPaid = false;   // today
};

struct ContinueRechargeTier : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    std::string PriceStr;
    int32_t mRechargeDate = 0;  // "pay_day"; nobody reads it
    RefList<ContinueRechargeModel> Tasks;
};

class ContinueRechargeActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ContinueRechargeTier> Tiers;
    Subject<> ModelChanged;

    void GetViewInfo();                              // requests Tiers
    void GetRwd(const ContinueRechargeModel& task);  // claims it
    void CheckRedPoint();                            // switches the red dot on or off

    void RefreshPage() override { GetViewInfo(); }
    std::string GetTipStr() override;
    void OnAddPushCommandHandler() override;
};

}  // namespace ContinueRecharge
