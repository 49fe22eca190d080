/*
 * Keeps recharge rewards grouped by price, and presents each reward to a list item through adapter
 * methods. GetViewInfo requests the groups, and parsing copies what belongs to the price into each
 * of its tasks, so that a task can build its texts and its claim without its group. After the
 * parse, the red dot is set and ModelChanged fires. A claim ends in a new GetViewInfo, so the
 * state on screen comes from a full reply.
 */
#include "activities/payments/recharges/ContinueRechargeActivity.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/ContinueRechargeView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/IAPDataProvider.h"

namespace ContinueRecharge {

ACTIVITY_MAKER(ContinueRechargeActivity, ContinueRechargeView)

// ---- the models ----

void ContinueRechargeModel::ParseFrom(const SFSObject& data) {
    data.Take("day", RechargeDay).Take("status", State).TakeFlag("is_doing", IsDoing);
    RwdList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

std::string ContinueRechargeModel::AdapterTips() const {
    const auto highlighted = [](const std::string& text) { return "<color=#B1FFAEFF>" + text + "</color>"; };
    // "Days with a recharge of {1} or more: {0}"
    return Lang::GetString("continue_recharge_3", highlighted(std::to_string(RechargeDay)),
                           highlighted(IAPDataProvider::GetDisplayPrice(PriceStr)));
}

std::string ContinueRechargeModel::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }
// The tasks of one price share DaysDone: after 2 days, one shows 2/3 and another 2/7.
std::string ContinueRechargeModel::AdapterProgressValue() const { return Format("{0}/{1}", DaysDone, RechargeDay); }

std::string ContinueRechargeModel::AdapterButtonName() const {
    using enum EnumContinueRechargeState;
    if (State == Received) return Lang::GetString("L00005");  // "Claimed"
    if (State != CantReceive) return Lang::GetString(Lang::Claim);
    // From here on the reward can't be claimed yet. "Go" is for the current stage while today's
    // payment is still missing.
    if (IsDoing && !IsPaid) return Lang::GetString("108525");  // "Go"
    // A current stage that was paid for today points to tomorrow, but just if GoesOnTomorrow
    // agrees; if not, and for stages that aren't current, the text is "Locked".
    const bool isNext = IsDoing && GoesOnTomorrow(*GetActivity<ContinueRechargeActivity>());
    return Lang::GetString(isNext ? "continue_recharge_tomorrow" : "162826");  // "Locked"
}

EnumActivityRewardItemStatusType ContinueRechargeModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (State) {
        case EnumContinueRechargeState::CanReceive: return GetType;
        case EnumContinueRechargeState::Received: return HasGetType;
        case EnumContinueRechargeState::CantReceive: return IsDoing ? EnableType : DisableType;
    }
    return HasGetType;  // a state that this client doesn't know: nothing to press
}

namespace {

// What can be claimed comes first, and what was claimed last. The current stage stays among the other open ones.
int32_t PlaceInList(EnumContinueRechargeState state) {
    switch (state) {
        case EnumContinueRechargeState::CanReceive: return 0;
        case EnumContinueRechargeState::CantReceive: return 1;
        default: return 2;
    }
}

}  // namespace

void ContinueRechargeTier::ParseFrom(const SFSObject& data) {
    // Tasks must be filled before the loop below, which writes into the parsed tasks.
    data.Take("execution", PriceStr).Take("pay_day", mRechargeDate).Take("task_info", Tasks);
    for (const auto& task : Tasks) {
        task->PriceStr = PriceStr;
        // "failed_id" here is called "field_id" in a claim.
        data.Take("failed_id", task->Id).Take("total_day", task->DaysDone).Take("is_pay", task->IsPaid);
    }
    // Pairs compare by group first, then by days. A claimable 7, an open 3 and a claimed 1 give
    // (0,7), (1,3) and (2,1), and stay in that order.
    SortByKey(Tasks, [](const auto& task) { return std::pair(PlaceInList(task->State), task->RechargeDay); });
}

bool ContinueRechargeTier::HasReward() const {
    return std::ranges::any_of(Tasks,
                               [](const auto& task) { return task->State == EnumContinueRechargeState::CanReceive; });
}

// ---- the event ----

// "Buy packs on several days. Each price has rewards of its own: a..."
std::string ContinueRechargeActivity::GetTipStr() { return Lang::GetString("continue_recharge_2"); }

void ContinueRechargeActivity::OnAddPushCommandHandler() { AddNewsHandler("push.can"); }

void ContinueRechargeActivity::GetViewInfo() {
    const auto onTiers = [this](const SFSObject& reply) {
        reply.Take("failed_info", Tiers);
        CheckRedPoint();
        ModelChanged.OnNext();
    };
    Request("total.pay.info").Loading().Send({this, onTiers});
}

void ContinueRechargeActivity::GetRwd(const ContinueRechargeModel& task) {
    // One Id covers a whole price, so the number of days goes along to pick the reward.
    Request("total.pay.draw.reward")
        .PutInt("field_id", task.Id)
        .PutInt("day", task.RechargeDay)
        .Waiting()
        .Send(Rewarding("reward", {this, &ContinueRechargeActivity::GetViewInfo}));
}

void ContinueRechargeActivity::CheckRedPoint() {
    // Turns the dot off too, when no tier has a claimable task or Tiers is empty.
    BoolNotify().SetValue(std::ranges::any_of(Tiers, [](const auto& tier) { return tier->HasReward(); }));
}

}  // namespace ContinueRecharge
