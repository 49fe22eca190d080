#include "activities/payments/funds/GrowthFundActivity.h"

#include "activities/common/stores/PackButton.h"
#include "activities/payments/funds/FundViews.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/core/UIManager.h"

namespace Funds {

ACTIVITY_MAKER(GrowthFundActivity, ActivityGrowthFundView)

// ---- a level ----

void ActivityGrowthFundItemData::ParseFrom(const SFSObject& data) {
    data.Take("st", State).Take("lv", TargetLevel).Take("ri", Ri);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// "Command Centre level {0}"
std::string ActivityGrowthFundItemData::AdapterTips() const { return Lang::GetString(2000118); }
std::string ActivityGrowthFundItemData::AdapterProgressDesc() const { return Lang::GetString(Lang::Progress); }
std::string ActivityGrowthFundItemData::AdapterProgressValue() const {
    return Format("{0}/{1}", CurLevel, TargetLevel);
}

std::string ActivityGrowthFundItemData::AdapterButtonName() const {
    if (HasBuy) return ActivityTask::AdapterButtonName();
    return Lang::GetString(CurLevel < TargetLevel ? Lang::Locked : 163909);  // "Not yours yet"
}

EnumActivityRewardItemStatusType ActivityGrowthFundItemData::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    using enum ActivityGrowthFundItemStateType;
    if (!HasBuy) return DisableType;
    switch (State) {
        // Disabled: he has the level, but the server doesn't count it yet.
        case CantReceive: return CurLevel < TargetLevel ? EnableType : DisableType;
        case CanReceive: return GetType;
        case Received: return HasGetType;
        default: return EnableType;  // UnPay: the pack isn't on sale, but he hasn't bought it
    }
}

// Leads to the Command Centre, to upgrade it.
void ActivityGrowthFundItemData::Go() const {
    if (AdapterStatusType() != EnumActivityRewardItemStatusType::EnableType) return;
    UIManager::BackToUIMain();
    BuildJumper(EnumBuildingType::MAIN, EnumQuestType2::UPGRADE).Goto();
}

// His level is shown as at most the highest one with a reward.
void ActivityGrowthFundModel::ParseFrom(const SFSObject& data) {
    data.Take("exchange_id", ExchangeID).Take("info", ItemDataList);
    GoldItem = PackOffer{.PackId = ExchangeID}.Pack();
    if (GoldItem && GoldItem->Bought()) GoldItem = nullptr;  // live servers may leave it in the shop
    int32_t highest = 0;
    for (const auto& row : ItemDataList) highest = std::max(highest, row->TargetLevel);
    const int32_t level = std::min(highest, City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN));
    for (const auto& row : ItemDataList) {
        row->HasBuy = !GoldItem;
        row->CurLevel = level;
    }
}

RefList<ActivityGrowthFundItemData> ActivityGrowthFundModel::ShownRows() const {
    using enum ActivityGrowthFundItemData::ActivityGrowthFundItemStateType;
    static constexpr std::array order{CanReceive, CantReceive, UnPay, Received};
    const auto place = [](const auto& row) { return std::ranges::find(order, row->State) - order.begin(); };
    RefList<ActivityGrowthFundItemData> rows = ItemDataList;
    std::erase_if(rows, [=](const auto& row) { return place(row) == std::ssize(order); });  // unknown states
    SortByKey(rows, [=](const auto& row) { return std::pair(place(row), row->TargetLevel); });
    return rows;
}

// ---- the event ----

std::string GrowthFundActivity::GetTipStr() { return Lang::GetString("growth_fund3"); }  // "The growth fund is..."

void GrowthFundActivity::SendActivityGrowthFundInfoCommand() {
    Request("hq.upgrade.pay.info").Loading().Send({this, &GrowthFundActivity::OnData});
}

// No waiting screen is needed: the list sends one claim after the other.
void GrowthFundActivity::SendActivityGrowthFundRwdCommand(const ActivityGrowthFundItemData& row) {
    Request("hq.upgrade.pay.reward")
        .PutInt("lv", row.TargetLevel)
        .Send(Rewarding("ra", {this, &GrowthFundActivity::SendActivityGrowthFundInfoCommand}));
}

void GrowthFundActivity::OnData(const SFSObject& reply) {
    Model = Make<ActivityGrowthFundModel>();
    Model->ParseFrom(reply);
    BoolNotify().SetValue(std::ranges::any_of(Model->ItemDataList, &ActivityGrowthFundItemData::CanReceive));
    ModelChanged.OnNext();
}

void GrowthFundActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Model && pack.Id == Model->ExchangeID) SendActivityGrowthFundInfoCommand();
}

}  // namespace Funds
