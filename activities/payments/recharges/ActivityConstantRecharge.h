#pragma once
// "Steady Recharge": each day with a recharge opens a chest and multiplies the final reward, each day without one takes
// from that again.

#include "activities/framework/GameActivity.h"

namespace ConstantRecharge {

struct ConstantRechargePanelModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    int32_t CurFold = 0;                         // what the final reward is multiplied by
    int32_t DecreaseFold = 0, IncreaseFold = 0;  // what it will be without and with today's recharge
    ItemPresenterInfoList BoxRewards, FinalRewards;
    bool BoxReward = false, FinalReward = false;  // claimed
    bool TotayRecharge = false;
    bool CanGetFinalReward = false;                    // the last phase has begun
    int64_t FinalRewardTime = 0, NextRefreshTime = 0;  // milliseconds
};

class ActivityConstantRecharge : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ConstantRechargePanelModel> PanelModel;  // none until it is asked for
    Subject<> ModelChanged;

    void CmdGetPanel() { Ask(FetchForPage("continuous.recharge.panel")); }
    void CmdGetBox() { Ask(Request("continuous.recharge.getchest").Waiting()); }
    void CmdGetFinal() { Ask(Request("continuous.recharge.getfinal").Waiting()); }

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;

private:
    void Ask(Command request);
    void OnPanel(const SFSObject& reply);
};

}  // namespace ConstantRecharge
