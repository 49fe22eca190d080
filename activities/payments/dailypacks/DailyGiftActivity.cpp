#include "activities/payments/dailypacks/DailyGiftActivity.h"

#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/dailypacks/DailyPackViews.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace DailyPacks {

ACTIVITY_MAKER(DailyGiftActivity, ActivityDailyGiftView)

// ---- the rows ----

void ActivityDailyGiftRewardItemData::ParseFrom(const SFSObject& data) {
    data.Take("eid", ExchangeItemId).Take("s", Status).Take("id", RewardId).Take("v", Target);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// "Free with the {0} pack", for two currencies
std::string ActivityDailyGiftRewardItemData::AdapterTips() const { return Lang::GetString(IsRMB ? 164018 : 164084); }
// "{0} a day"
std::string ActivityDailyGiftRewardItemData::AdapterProgressDesc() const { return Lang::GetString(163620, 1); }

std::string ActivityDailyGiftRewardItemData::AdapterTipsValue() const {
    return PackOffer{.PackId = ExchangeItemId}.PriceIn(EnumActivityEventType::kEventTypeDailyGift).Now;
}

// With an old price, "new|old": the row then shows a button for two prices.
std::string ActivityDailyGiftRewardItemData::AdapterButtonName() const {
    if (Status == HasGet) return Lang::GetString(164020);  // "Claimed"
    if (Status == CanGet) return Lang::GetString(Lang::Get);
    const auto [now, before] = PackOffer{.PackId = ExchangeItemId}.PriceIn(EnumActivityEventType::kEventTypeDailyGift);
    if (now.empty()) return ActivityRewardItemUtils::DefaultButtonName(AdapterStatusType());
    if (!before.empty()) return now + "|" + before;
    return IsRMB ? Lang::GetString(164080, now) : now;  // "Buy {0}"
}

EnumActivityRewardItemStatusType ActivityDailyGiftRewardItemData::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case NotAchieve: return EnableType;
        case CanGet: return GetType;
        case HasGet: return HasGetType;
    }
    return DisableType;
}

void ActivityDailyGiftModel::ParseFrom(const SFSObject& data) {
    data.Take("da", RewardItemDataList);
    using Row = ActivityDailyGiftRewardItemData;
    // Rows whose status this client doesn't know.
    std::erase_if(RewardItemDataList, [](const Ref<Row>& row) {
        return row->Status != Row::NotAchieve && row->Status != Row::CanGet && row->Status != Row::HasGet;
    });
    const bool isRMB = data.EnsureGetBool("ic");
    for (const Ref<Row>& row : RewardItemDataList) row->IsRMB = isRMB;
}

bool ActivityDailyGiftModel::CheckHasReward() const {
    return std::ranges::any_of(RewardItemDataList,
                               [](const auto& row) { return row->Status == ActivityDailyGiftRewardItemData::CanGet; });
}

// ---- the event ----

std::string DailyGiftActivity::GetTipStr() { return Lang::GetString(164044); }  // "Each day there are packs that..."

// Live servers may send it without an end: then it stays open, and each midnight is a new state.
EnumActivityState DailyGiftActivity::GetCustomizedState() {
    const int64_t now = mCurrentTimeSecondsOnTick;
    const bool isEndless = Info.IsParsedWithInit && Info.EndTime == 0 && Info.StartTime <= now;
    if (!isEndless) return GameActivity::GetCustomizedState();
    LeftSecondsTillNextState.SetValue(TimeHelper::GetTomorrowTimeInSec() - now);
    return EnumActivityState::Open;
}

// Counts down to midnight, when new packs come, unless the event ends before.
void DailyGiftActivity::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    const int64_t untilMidnight = TimeHelper::GetTomorrowTimeInSec() - TimeHelper::GetWorldTimestampInSec();
    if (Info.EndTime > 0 && seconds <= untilMidnight) return;
    format = Lang::GetString(Lang::RenewsIn);
    seconds = untilMidnight;
}

void DailyGiftActivity::SendActivityDailyGiftInfoCommand() {
    Request("get.daily.pack.info").Loading().Send({this, &DailyGiftActivity::OnData});
}

// No waiting screen is needed: the list sends one claim after the other.
void DailyGiftActivity::SendActivityDailyGiftRwdCommand(const std::string& rewardId) {
    Request("get.daily.pack.reward")
        .PutUtfString("id", rewardId)
        .Send(Rewarding("ra", {this, &DailyGiftActivity::SendActivityDailyGiftInfoCommand}));
}

void DailyGiftActivity::OnData(const SFSObject& reply) {
    Model = Make<ActivityDailyGiftModel>();
    Model->ParseFrom(reply);
    BoolNotify().SetValue(Model->CheckHasReward());
    ModelChanged.OnNext();
}

void DailyGiftActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Model &&
        std::ranges::any_of(Model->RewardItemDataList, [&](const auto& row) { return row->ExchangeItemId == pack.Id; }))
        SendActivityDailyGiftInfoCommand();
}

}  // namespace DailyPacks
