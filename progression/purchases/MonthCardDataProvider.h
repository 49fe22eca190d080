#pragma once
// Month and week cards. One that was bought gives rewards on each day of its run; some month cards give more besides.

#include "activities/framework/ActivityInfo.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/IapTypes.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/items/ItemPresenterInfo.h"

struct IAPCardInfo : Counted {
    std::string ExchangeItemId;               // of the pack that sells it
    int32_t Count = 0;                        // days of a run
    int64_t BuyTime = 0;                      // the first day's beginning, in world seconds; 0: it doesn't run
    int64_t AcceptedTime = 0;                 // when this day's rewards were taken; 0: they weren't yet
    float Discount = 0;                       // a week card's lower price in dollars; 0: the usual one
    int32_t Times = 0;                        // nobody reads it
    bool Accepted = false;                    // as the server told it last: AcceptedTime knows whether it still holds
    bool IsShown = false, Available = false;  // nobody reads them
    ReactiveProperty<int64_t> BuyLeftTime, CDLeftTime;  // seconds: of the run, and until the next rewards
    ReactiveProperty<float> LeftDays;                   // of the run, with its part of a day
    Subject<> RefreshData;

    void ParseFrom(const SFSObject& data);
    void BuyCard(int32_t days);  // does nothing while the card is active
    void FinishedGetReward();    // for week cards; the last rewards end the card
    void UpdateTime();           // each second

    const ItemPresenterInfoList& Rewards() { return mRewards.Get(); }  // of a day
    int32_t GetLeftDays() const;
    int32_t GetLeftGetRewardCount() const { return IsAlreadyReward() ? GetLeftDays() - 1 : GetLeftDays(); }
    // Answers whether the card runs and has rewards left.
    bool CheckCardDuring() const { return BuyTime > 0 && GetLeftGetRewardCount() > 0; }
    bool IsAlreadyReward() const { return AcceptedTime > 0; }
    bool HasDailyRewards() const;      // one month card has none
    bool IsGetRewardFinished() const;  // also true for the card that has none

private:
    LazyRewards mRewards;
};
using MonthCardInfo = IAPCardInfo;
using WeekCardInfo = IAPCardInfo;

class CardDataProvider : public KelSystemController<IAPSystem>, public IPurchaseHandler {
public:
    OrderedMap<std::string, Ref<IAPCardInfo>> DataMap;  // by the packs that sell them

    void Parse(const SFSObject& data);
    void ResetCardData(const SFSObject& card);  // from a reply, which has only one card
    bool CheckShowPaoPao() const;               // a card's reward waits

protected:
    // `key`: of the cards in the login's data.
    CardDataProvider(IAPSystem& system, const char* key) : KelSystemController(system), mKey(key) {}

private:
    void OnLoaded() override;

    const char* const mKey;
};

class MonthCardDataProvider : public CardDataProvider {
public:
    explicit MonthCardDataProvider(IAPSystem& system) : CardDataProvider(system, "monthLyCards") {}
    bool IsMonthCardEffect() const;  // a card runs
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;
};

class WeekCardDataProvider : public CardDataProvider {
public:
    explicit WeekCardDataProvider(IAPSystem& system) : CardDataProvider(system, "weekly_cards") {}
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;
};
