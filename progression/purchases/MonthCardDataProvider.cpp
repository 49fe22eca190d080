/*
 * Tracks the runs of month and week cards: the time left, the claims left and the wait for the
 * next one. Cards are filled from the server's data, started by HandlePurchase, and those with a
 * BuyTime are refreshed by a timer each second. BuyTime, Count and AcceptedTime are the source;
 * UpdateTime derives BuyLeftTime from them, and the day and claim counts read that. So a change to
 * the source fields must be followed by UpdateTime before the counts are asked for.
 */
#include "progression/purchases/MonthCardDataProvider.h"

#include "app/KelSystemManager.h"
#include "city/queues/QueueSystem.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"

namespace {

int64_t BeginningOfToday() { return TimeHelper::GetTomorrowTimeInSec() - int64_t{TimeHelper::ONE_DAY}; }

void CountPurchase(const SFSObject& data, AnalyticsEvent event) {
    if (!data.EnsureGetBool("isTester")) AnalyticsHelper::Instance().TriggerEvent(event, 1.0f);
}

}  // namespace

// ---- a card ----

void IAPCardInfo::ParseFrom(const SFSObject& data) {
    data.Take("itemId", ExchangeItemId).Take("count", Count).Take("times", Times);
    data.Take("shown", IsShown).Take("available", Available).Take("accepted", Accepted);
    // The server sends only a flag, so the time of arrival stands for the time of the claim. That
    // is enough, as UpdateTime only compares it with the beginning of today. Without the key the
    // earlier time stays.
    if (data.ContainsKey("accepted")) AcceptedTime = Accepted ? TimeHelper::GetWorldTimestampInSec() : 0;
    // Milliseconds become seconds here: 1700000000000 turns into 1700000000.
    if (const SFSValue time = data.GetData("buyTime")) BuyTime = time.ToLong() / 1000;
    if (const SFSValue discount = data.GetData("discount")) Discount = NumberOrZero<float>(discount.ToUtfString());
    if (const SFSValue rewards = data.GetData("reward")) mRewards.Receive(rewards.Elements());
    UpdateTime();
    RefreshData.OnNext();
}

// The day of the purchase is the first one.
void IAPCardInfo::BuyCard(int32_t days) {
    // A purchase reported while the run still has claims left must not move its beginning. The
    // check comes first because the lines below overwrite what it reads.
    if (CheckCardDuring()) return;
    BuyTime = BeginningOfToday();
    Count = days;
    AcceptedTime = 0;
    UpdateTime();
    RefreshData.OnNext();
}

void IAPCardInfo::FinishedGetReward() {
    // This has to be set before the check below: on the last day one day is left, the claim makes
    // the count 1 - 1 = 0, and the card ends. With BuyTime at 0 the timer passes it over.
    AcceptedTime = TimeHelper::GetWorldTimestampInSec();
    if (!CheckCardDuring()) BuyTime = 0;
    UpdateTime();
    RefreshData.OnNext();
}

void IAPCardInfo::UpdateTime() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Taken before the values below change, so that the last line can tell whether either count
    // moved. Listeners are then told on such a change and not each second.
    const int32_t days = GetLeftDays(), claims = GetLeftGetRewardCount();
    BuyLeftTime.SetValue(std::max(BuyTime + Count * int64_t{TimeHelper::ONE_DAY} - now, int64_t{0}));
    LeftDays.SetValue(static_cast<float>(BuyLeftTime.Value()) / TimeHelper::ONE_DAY);
    // Yesterday's claim is forgotten here, which frees the next one. It must precede CDLeftTime,
    // which depends on IsAlreadyReward.
    if (AcceptedTime < BeginningOfToday()) AcceptedTime = 0;
    CDLeftTime.SetValue(IsAlreadyReward() ? TimeHelper::GetTomorrowTimeInSec() - now : 0);
    // The run may have begun at any hour, and a new day brings a claim at midnight.
    if (GetLeftDays() != days || GetLeftGetRewardCount() != claims) RefreshData.OnNext();
}

int32_t IAPCardInfo::GetLeftDays() const {
    // Rounds up, so a day that has begun counts whole. A week card bought at 15:00 began at
    // midnight and has 6.625 days left, which gives 7 claims; exactly 6 days stay 6, and 0 stays
    // 0.
    return static_cast<int32_t>((BuyLeftTime.Value() + TimeHelper::ONE_DAY - 1) / TimeHelper::ONE_DAY);
}

bool IAPCardInfo::HasDailyRewards() const {
    constexpr const char* plainBuildersCard = "9013";
    return ExchangeItemId != plainBuildersCard;
}

bool IAPCardInfo::IsGetRewardFinished() const { return !HasDailyRewards() || (BuyTime > 0 && IsAlreadyReward()); }

// ---- all of a kind ----

void CardDataProvider::OnLoaded() {
    mParentSystem.PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
    const auto tick = [this] {
        for (const auto& [id, card] : DataMap)
            if (card->BuyTime > 0) card->UpdateTime();
    };
    Timer::Every(1, {this, tick}).AddTo(Disposables());
}

void CardDataProvider::Parse(const SFSObject& data) {
    for (const SFSObject& card : data.GetSFSArray(mKey).Objects()) ResetCardData(card);
}

void CardDataProvider::ResetCardData(const SFSObject& data) {
    const std::string id = data.EnsureGetUtfString("itemId");
    if (id.empty()) return;
    // A known card is updated in place, so those who listen to its properties keep hearing from
    // it.
    Ref<IAPCardInfo>& card = DataMap[id];
    if (!card) card = Make<IAPCardInfo>();
    card->ParseFrom(data);
}

bool CardDataProvider::CheckShowPaoPao() const {
    for (const auto& [id, card] : DataMap)
        if (card->CheckCardDuring() && !card->IsGetRewardFinished()) return true;
    return false;
}

bool MonthCardDataProvider::IsMonthCardEffect() const {
    for (const auto& [id, card] : DataMap)
        if (card->CheckCardDuring()) return true;
    return false;
}

// The card may open a queue and give effects. With "exchangegift" in the reply nothing begins here: the next login says
// whether the card runs.
bool MonthCardDataProvider::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    if (item->Type != EnumIapType::MonthCard || data.ContainsKey("exchangegift")) return false;
    // The run's length is the Count that the card already has. If the pack has no card here, the
    // queue and the effects are still applied.
    if (const Ref<IAPCardInfo> card = DataMap.Get(item->Id)) card->BuyCard(card->Count);
    if (data.ContainsKey("queue")) Queues().ParseUnlockedQueue(data.GetSFSArray("queue"));
    Systems().Buff()->DataController().UpdateToolEffect(data);
    CountPurchase(data, AnalyticsEvent::BuyMonthcardNum);
    return true;
}

bool WeekCardDataProvider::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    constexpr int32_t daysOfWeek = 7;
    if (item->Type != EnumIapType::WeekCard) return false;
    // Unlike a month card, the run is always seven days, whatever Count held before.
    if (const Ref<IAPCardInfo> card = DataMap.Get(item->Id)) card->BuyCard(daysOfWeek);
    CountPurchase(data, AnalyticsEvent::BuyWeekcardNum);
    return true;
}
