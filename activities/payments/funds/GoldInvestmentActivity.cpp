#include "activities/payments/funds/GoldInvestmentActivity.h"

#include "activities/payments/funds/FundViews.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace Funds {

ACTIVITY_MAKER(GoldInvestmentActivity, ActivityGoldInvestmentView)

// ---- a day ----

void ActivityGoldInvestmentItemData::ParseFrom(const SFSObject& data) {
    data.Take("ct", CurCount).Take("t", TargetCount);
    HasRecieved = data.EnsureGetInt("s") == 1;
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

std::string ActivityGoldInvestmentItemData::AdapterTips() const { return Lang::GetString(163905); }  // "Day {0}"
std::string ActivityGoldInvestmentItemData::AdapterProgressDesc() const { return Lang::GetString(Lang::Held); }
std::string ActivityGoldInvestmentItemData::AdapterProgressValue() const {
    return Format("{0}/{1}", CurCount, TargetCount);
}

std::string ActivityGoldInvestmentItemData::AdapterButtonName() const {
    if (IsActive ? HasRecieved : IsBought) return Lang::GetString("L00005");             // "Claimed"
    if (IsActive) return Lang::GetString(CurCount < TargetCount ? "162826" : "163189");  // "Locked", "Claim"
    // Before he invests, no days count: the first row says that it isn't his yet, the others are locked.
    return Lang::GetString(TargetCount - CurCount == 1 ? "163909" : "162826");  // "Not yours yet", "Locked"
}

EnumActivityRewardItemStatusType ActivityGoldInvestmentItemData::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    if (!IsActive || IsBought) return DisableType;
    if (HasRecieved) return HasGetType;
    return CanReceive() ? GetType : EnableType;
}

void ActivityGoldInvestmentModel::ParseFrom(const SFSObject& data) {
    constexpr int32_t active = 2;  // 0: on sale. Ours never sends 1: bought, but not yet active
    data.Take("exchange_id", ExchangeId).Take("isBought", IsBought).Take("ia", RewardItemList);
    IsActive = data.EnsureGetInt("active") >= active;
    for (const auto& row : RewardItemList) {
        row->IsActive = IsActive;
        row->IsBought = IsBought;
    }
}

// Doesn't ask whether the investment runs: the server counts days only then.
bool ActivityGoldInvestmentModel::CheckHasReward() const {
    return std::ranges::any_of(RewardItemList, &ActivityGoldInvestmentItemData::CanReceive);
}

// ---- the event ----

std::string GoldInvestmentActivity::GetTipStr() { return Lang::GetString(163903); }  // "The day on which you invest..."

void GoldInvestmentActivity::SendActivityInvestmentInfoCommand() {
    Request("investment.info").Loading().Send({this, &GoldInvestmentActivity::OnData});
}

// No waiting screen is needed: the list sends one claim after the other.
void GoldInvestmentActivity::SendActivityInvestmentRewardCommand(int32_t targetCount) {
    Request("investment.reward")
        .PutInt("t", targetCount)
        .Send(Rewarding("ra", {this, &GoldInvestmentActivity::SendActivityInvestmentInfoCommand}));
}

void GoldInvestmentActivity::OnData(const SFSObject& reply) {
    Model = Make<ActivityGoldInvestmentModel>();
    Model->ParseFrom(reply);
    BoolNotify().SetValue(Model->CheckHasReward());
    ModelChanged.OnNext();
}

void GoldInvestmentActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Model && pack.Id == Model->ExchangeId) SendActivityInvestmentInfoCommand();
}

}  // namespace Funds
