/*
 * Asks the server for the state of the two daily events, parses each reply into a fresh model and
 * hands it to the views through RefreshModel. The base class holds this whole flow, while the two
 * events supply their command names and tell whether grand totals are shown. Claims, midnight and
 * pushes that arrive while a view observes lead back to SendInfoCommand, so what the rows show
 * comes from the server's replies and isn't worked out here.
 */
#include "activities/stores/dailyexchange/DailyExchangeActivity.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/recharges/RechargeOffer.h"
#include "activities/stores/dailyexchange/DailyExchangeViews.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/config/DataConfigModel.h"

namespace DailyExchange {

namespace {

using enum DailyExchangeRewardState;

// 500 becomes "¥500" with isRMB, otherwise "500 Gold" in English.
std::string AmountText(float amount, bool isRMB) {
    return isRMB ? Format("¥{0}", amount) : Format("{0} {1}", amount, Lang::GetString(Lang::Gold));
}

template <class REWARD>
bool CanClaim(const Ref<REWARD>& reward) {
    return reward->State == CanRecieve;
}

}  // namespace

ACTIVITY_MAKER(DailyExchangeActivity)
ACTIVITY_MAKER(DailyRechargeActivity, DailyRechargeView)

// ---- the models ----

void DailyExchangeRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", RewardId).Take("acc", NeedExchange).Take("c", CurrentExchange).Take("s", State);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

std::string DailyExchangeRewardInfo::AdapterTips() const { return Lang::GetString(164548); }  // "Buy {0} in a day"
std::string DailyExchangeRewardInfo::AdapterTipsValue() const { return AmountText(NeedExchange, IsRMB); }
std::string DailyExchangeRewardInfo::AdapterProgressDesc() const { return Lang::GetString(Lang::Held); }
std::string DailyExchangeRewardInfo::AdapterProgressValue() const {
    return Format(IsRMB ? "¥{0}/{1}" : "{0}/{1}", CurrentExchange, NeedExchange);
}

EnumActivityRewardItemStatusType DailyExchangeRewardInfo::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (State) {
        // Enabled although nothing can be claimed yet, as OnClickRow answers a tap on it with the
        // recommended packs.
        case NotEnough: return EnableType;
        case CanRecieve: return GetType;
        case HasRecieve: return HasGetType;
    }
    // Reached when the server sends a state outside the enum. DailyRechargeView drops rows by this
    // value.
    return None;
}

void GrandTotalRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("id", RewardId).Take("acc", NeedExchange).Take("c", CurrentDays).Take("t", NeedDays).Take("s", State);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void DailyExchangeModel::ParseFrom(const SFSObject& data) {
    data.Take("ic", IsRMB).Take("da", DailyExchangeRewardInfoList).Take("ca", GrandTotalRewardInfoList);
    // The currency comes once for the whole model, but each row formats its own amounts. It's
    // copied here, after the rows are parsed, as they don't read it themselves.
    for (const auto& row : DailyExchangeRewardInfoList) row->IsRMB = IsRMB;
}

bool DailyExchangeModel::HasReward() const {
    return std::ranges::any_of(DailyExchangeRewardInfoList, &CanClaim<DailyExchangeRewardInfo>) ||
           std::ranges::any_of(GrandTotalRewardInfoList, &CanClaim<GrandTotalRewardInfo>);
}

std::string DailyExchangeModel::AmountOfADay() const {
    // Reads just the first grand total, so the text fits all of them as long as they need the same
    // amount a day. With an empty list the amount is 0.
    return AmountText(GrandTotalRewardInfoList.empty() ? 0 : GrandTotalRewardInfoList.front()->NeedExchange, IsRMB);
}

// ---- what both share ----

void DailyExchangeBase::OnAddPushCommandHandler() {
    // The dot is lit at once, without waiting for a reply. The reply to the request then sets it
    // anew from the model.
    const auto onReward = [this] {
        BoolNotify().SetValue(true);
        // While it is shown. One of the two events has a window in place of a page.
        if (RefreshModel.HasObservers()) SendInfoCommand();
    };
    AddPushHandler(Names().Bulb, {this, onReward});
}

void DailyExchangeBase::SendInfoCommand() { Request(Names().Info).Loading().Send({this, &DailyExchangeBase::OnData}); }

// Models aren't kept for late observers, so a view has to subscribe to RefreshModel before it
// calls this, or it could miss the first one.
Disposable DailyExchangeBase::SendInfoNowAndAtMidnight() {
    SendInfoCommand();
    return AskEachDay(*this, {this, &DailyExchangeBase::SendInfoCommand});
}

void DailyExchangeBase::SendGetRewardCommand(const std::string& rewardId, bool isRow) {
    Command request = Request(Names().Reward);
    if (!isRow) request.Waiting();
    // Nothing here marks the reward as claimed. The state is asked for again instead, and that
    // reply updates both the rows and the dot.
    request.PutUtfString("id", rewardId).Send(Rewarding("ra", {this, &DailyExchangeBase::SendInfoCommand}));
}

void DailyExchangeBase::OnData(const SFSObject& reply) {
    const auto model = Make<DailyExchangeModel>();
    model->ParseFrom(reply);
    // Live servers may send some that its page can't show; they would keep the red dot lit.
    if (!Names().HasGrandTotals) model->GrandTotalRewardInfoList.clear();
    // Has to come after the clearing above, as HasReward looks through both lists.
    BoolNotify().SetValue(model->HasReward());
    RefreshModel.OnNext(model);
}

void DailyExchangeBase::OnClickRow(const ActivityTaskList::Task& row) {
    // Both views fill their lists with DailyExchangeRewardInfo, which this cast relies on. A row
    // that was claimed already matches neither case below, so a tap on it does nothing.
    const Ref<DailyExchangeRewardInfo> reward = Cast<DailyExchangeRewardInfo>(row);
    if (reward->State == CanRecieve) SendGetRewardCommand(reward->RewardId, /*isRow=*/true);
    if (reward->State == NotEnough) GoToRecommendedPacks();
}

// ---- the one with an icon ----

const DailyExchangeBase::ServerNames& DailyExchangeActivity::Names() const {
    // Static, as the caller gets a reference that must outlive this call.
    static constexpr ServerNames names{"get.daily.exchange.info", "get.daily.exchange.reward",
                                       "push.daily.exchange.bulb", /*HasGrandTotals=*/true};
    return names;
}

void DailyExchangeActivity::OnAllSystemInitEnd() {
    DailyExchangeBase::OnAllSystemInitEnd();
    if (!Tuning().Switch.ItemSwitch.DailyExchangeShow || !IsActivityOpen(ActivityType())) return;
    // "Daily Top-Up"
    ShowEntryIcon("icon_daily_exchange", Lang::GetString(163926), [] { DailyExchangeView::Open(); });
}

void DailyExchangeActivity::OnExitState(EnumActivityState state) { RemoveEntryIcon(); }

// ---- the page ----

const DailyExchangeBase::ServerNames& DailyRechargeActivity::Names() const {
    static constexpr ServerNames names{"get.daily.recharge.info", "get.daily.recharge.reward",
                                       "push.daily.recharge.bulb", /*HasGrandTotals=*/false};
    return names;
}

std::string DailyRechargeActivity::GetTipStr() { return Lang::GetString("daily_recharge_rules"); }

}  // namespace DailyExchange
