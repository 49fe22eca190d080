#pragma once
// "Steady Recharge": each day with a recharge opens a chest and raises the multiplier of the final reward; each day
// without one lowers it.

#include "activities/framework/GameActivity.h"

namespace ConstantRecharge {

struct ConstantRechargePanelModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    int32_t CurFold = 0;                         // multiplier of the final reward
    int32_t DecreaseFold = 0, IncreaseFold = 0;  // the multiplier after today without and with a recharge
    ItemPresenterInfoList BoxRewards, FinalRewards;
    bool BoxReward = false, FinalReward = false;       // he has claimed it
    bool TotayRecharge = false;                        // he has recharged today
    bool CanGetFinalReward = false;                    // the last phase has begun
    int64_t FinalRewardTime = 0, NextRefreshTime = 0;  // milliseconds
};

class ActivityConstantRecharge : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ConstantRechargePanelModel> PanelModel;  // null until the first reply
    Subject<> ModelChanged;

    void CmdGetPanel() { SendAndParse(Request("continuous.recharge.panel").Loading()); }     // requests PanelModel
    void CmdGetBox() { SendAndParse(Request("continuous.recharge.getchest").Waiting()); }    // claims today's chest
    void CmdGetFinal() { SendAndParse(Request("continuous.recharge.getfinal").Waiting()); }  // claims the final reward

    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }  // its dot follows the panel
    void OnAddPushCommandHandler() override;

private:
    void SendAndParse(Command request);
    void OnData(const SFSObject& reply);
};

}  // namespace ConstantRecharge
