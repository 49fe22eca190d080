#pragma once
// "Month Cards" and "Week Cards": sell the cards and give out their daily rewards.

#include "activities/common/stores/PackButton.h"
#include "activities/framework/GameActivity.h"
#include "progression/purchases/MonthCardDataProvider.h"

class ItemInfo;

namespace Cards {

// One of the month cards may have a discount.
class ActivityMonthCardDataCom : public ActivityInfo {
public:
    ReactiveProperty<bool> MonthCardDiscount;
    std::string MonthCardDiscountId;       // of the pack
    std::string MonthCardDiscountPrice;    // in dollars
    std::string MonthCardDiscountPercent;  // as it is shown

    void ParseFrom(const SFSObject& data) override;
};

class CardActivity : public GameActivity<ActivityMonthCardDataCom> {
public:
    using GameActivity::GameActivity;

    virtual CardDataProvider& Cards() const = 0;
    virtual PackOffer OfferOf(const IAPCardInfo& card) const = 0;
    virtual bool CheckStart(const IAPCardInfo& card) const { return true; }  // if not, a notice says why
    virtual void Claim(const Ref<IAPCardInfo>& card) = 0;
    Ref<ItemInfo> FreeCard() const;  // a card item in his bag that he can use now; null if there is none
    void UseFreeCard(const ItemInfo& item, const IAPCardInfo& card);

    void OnAllSystemInitEnd() override;

protected:
    // `kind`: an EnumIapType as text; empty for a week card.
    virtual bool IsFreeCardFor(const std::string& kind) const = 0;
};

class ActivityMonthCard : public CardActivity {
public:
    using CardActivity::CardActivity;

    RefList<MonthCardInfo> OfferedCards() const;  // those with rewards first
    bool IsDiscounted(const MonthCardInfo& card) const;

    CardDataProvider& Cards() const override;
    PackOffer OfferOf(const IAPCardInfo& card) const override;
    bool CheckStart(const IAPCardInfo& card) const override;
    void Claim(const Ref<IAPCardInfo>& card) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

protected:
    bool IsFreeCardFor(const std::string& kind) const override;
};

class ActivityWeekCard : public CardActivity {
public:
    using CardActivity::CardActivity;

    Subject<> CardClaimed;

    RefList<WeekCardInfo> OfferedCards() const;

    CardDataProvider& Cards() const override;
    PackOffer OfferOf(const IAPCardInfo& card) const override;
    void Claim(const Ref<IAPCardInfo>& card) override;

protected:
    bool IsFreeCardFor(const std::string& kind) const override;
};

}  // namespace Cards
