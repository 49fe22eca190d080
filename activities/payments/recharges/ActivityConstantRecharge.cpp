#include "activities/payments/recharges/ActivityConstantRecharge.h"

#include "activities/payments/recharges/ActivityConstantRechargeView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace ConstantRecharge {

ACTIVITY_MAKER(ActivityConstantRecharge, ActivityConstantRechargeView)

// Replies contain the whole state, except for rewards that haven't changed.
void ConstantRechargePanelModel::ParseFrom(const SFSObject& data) {
    CurFold = data.EnsureGetInt("cur_times");
    DecreaseFold = data.EnsureGetInt("after_reduce");
    IncreaseFold = data.EnsureGetInt("after_increase");
    BoxReward = data.EnsureGetBool("award_chest");
    FinalReward = data.EnsureGetBool("award_final");
    TotayRecharge = data.EnsureGetBool("recharge");
    CanGetFinalReward = data.EnsureGetBool("f_r_a");
    FinalRewardTime = data.EnsureGetLong("rewardStartTime");
    NextRefreshTime = data.EnsureGetLong("r_time");
    if (const SFSArray chest = data.GetSFSArray("chest_reward"))
        BoxRewards = RewardItemFactory::Parse2RewardList(chest);
    if (const SFSArray final = data.GetSFSArray("final_reward"))
        FinalRewards = RewardItemFactory::Parse2RewardList(final);
}

bool ConstantRechargePanelModel::HasReward() const {
    return CanGetFinalReward ? !FinalReward && CurFold > 0 : TotayRecharge && !BoxReward;
}

// "Recharge every day. A day with a recharge opens that day's chest..."
std::string ActivityConstantRecharge::GetTipStr() { return Lang::GetString("Jitianlianchong_2"); }

// The push comes after a day's first recharge and at midnight, when the last phase may begin.
void ActivityConstantRecharge::OnAddPushCommandHandler() {
    AddPushHandler("push.continuous.recharge.activate", {this, &ActivityConstantRecharge::CmdGetPanel});
}

void ActivityConstantRecharge::SendAndParse(Command request) {
    request.Send(Rewarding("ra", {this, &ActivityConstantRecharge::OnData}, EnumRewardAlertType::ShowRewardList));
}

void ActivityConstantRecharge::OnData(const SFSObject& reply) {
    if (!PanelModel) PanelModel = Make<ConstantRechargePanelModel>();
    PanelModel->ParseFrom(reply);
    BoolNotify().SetValue(PanelModel->HasReward());
    ModelChanged.OnNext();
}

}  // namespace ConstantRecharge
