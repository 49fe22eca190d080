#pragma once
// "Daily Recharge": a recharge brings the reward of the day, and recharges on several days bring another one.

#include "activities/framework/GameActivity.h"

class HeroCardInfo;

namespace ChristmasRecharge2019 {

enum class EnumChristmasRecharge2019RwdState : int32_t { CantReceive = 0, CanReceive = 1, Received = 2 };

class ChristmasRecharge2019Activity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    std::string DisplayHeroId, ProductId;
    int64_t NextRefreshTime = 0;  // world seconds, rounded down: when the day's reward changes
    EnumChristmasRecharge2019RwdState DailyRwdState{}, TotalRwdState{};
    ItemPresenterInfoList DailyRwdList, TotalRwdList;
    int32_t NeedRechargeTime = 0, CurRechargeTime = 0;  // days
    Subject<> ModelChanged;

    // The first requests the above; the others claim the day's reward and the grand one.
    void GetViewInfo() { SendAndParse(Request("christmas.daily.charge.info").Loading()); }
    void GetRechargeRwd() { SendAndParse(Request("christmas.daily.charge.receive").Waiting()); }
    void GetTotalRwd() { SendAndParse(Request("christmas.total.charge.receive").Waiting()); }
    Ref<HeroCardInfo> Hero() const;  // the one in the day's reward, else the one on the poster

    void RefreshPage() override { GetViewInfo(); }
    std::string GetTipStr() override;
    void OnAddPushCommandHandler() override;

private:
    void SendAndParse(Command request);
    void OnData(const SFSObject& reply);
};

}  // namespace ChristmasRecharge2019
