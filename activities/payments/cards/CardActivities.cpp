#include "activities/payments/cards/CardActivities.h"

#include "activities/payments/cards/MonthCardListView.h"
#include "activities/payments/cards/WeekCardView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueSystem.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/core/UIManager.h"

namespace Cards {

ACTIVITY_MAKER(ActivityMonthCard, MonthCardListView)
ACTIVITY_MAKER(ActivityWeekCard, WeekCardView)

namespace {

// Two Builder's Cards open the same queues. The first one also brings daily gifts.
constexpr const char *buildersCard = "9006", *plainBuildersCard = "9013";

// The cards in the order of their pages, with the switch that puts each on sale. MonthCardListView.cpp has their names.
struct OfferedCard {
    const char* id;
    bool ItemSwitchModel::* isOffered;
};
constexpr OfferedCard offeredCards[] = {{plainBuildersCard, &ItemSwitchModel::MonthCard4Switch},
                                        {"9014", &ItemSwitchModel::MonthCard5Switch},
                                        {"9011", &ItemSwitchModel::MonthCard3Switch},
                                        {buildersCard, &ItemSwitchModel::MonthCard1Switch},
                                        {"9007", &ItemSwitchModel::MonthCard2Switch}};

bool IsOffered(const OfferedCard& card) { return Tuning().Switch.ItemSwitch.*card.isOffered; }

bool IsKind(const std::string& kind, EnumIapType type) { return kind == std::to_string(static_cast<int32_t>(type)); }

}  // namespace

// ---- what both share ----

void ActivityMonthCardDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("pid", MonthCardDiscountId).Take("dd", MonthCardDiscountPrice).Take("d", MonthCardDiscountPercent);
    data.Take("rs", MonthCardDiscount);  // last: an open page then reads the others
}

// New rewards come at midnight, without a push: so the red dot is checked each second.
void CardActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    AddSecondTickJob({this, [this](int64_t) { BoolNotify().SetValue(Cards().CheckShowPaoPao()); }});
}

Ref<ItemInfo> CardActivity::FreeCard() const {
    for (const Ref<ItemInfo>& item : Bag().AllItems())
        if (item->Config->Type() == EnumItemType::Free_Card && IsFreeCardFor(item->Para1) && item->Count.Value() > 0)
            return item;
    return nullptr;
}

namespace {

void BookStartedCard(const std::string& id, const SFSObject& reply) {
    const IAPSystem& shop = *Systems().IAP();
    if (const SFSObject goods = reply.GetSFSObject("goods")) Bag().UpdateItemCount(goods);
    if (const SFSObject started = reply.GetSFSObject("card")) shop.MonthCardDataProvider.ResetCardData(started);
    const Ref<WeekCardInfo> week = shop.WeekCardDataProvider.DataMap.Get(id);
    if (week && reply.ContainsKey("count")) week->BuyCard(reply.EnsureGetInt("count"));
    Queues().ParseUnlockedQueue(reply.GetSFSArray("queue"));
}

}  // namespace

void CardActivity::UseFreeCard(const ItemInfo& item, const IAPCardInfo& card) {
    const auto onUsed = [id = card.ExchangeItemId](const SFSObject& reply) { BookStartedCard(id, reply); };
    Request("monthly.or.weekly.item.use")
        .PutUtfString("uuid", item.UUID)
        .PutUtfString("exchange_id", card.ExchangeItemId)
        .Waiting()
        .Send(Rewarding("reward", onUsed, EnumRewardAlertType::ShowRewardList));
}

// ---- month cards ----

CardDataProvider& ActivityMonthCard::Cards() const { return Systems().IAP()->MonthCardDataProvider; }

bool ActivityMonthCard::IsFreeCardFor(const std::string& kind) const { return IsKind(kind, EnumIapType::MonthCard); }

RefList<MonthCardInfo> ActivityMonthCard::OfferedCards() const {
    RefList<MonthCardInfo> cards;
    for (const OfferedCard& offered : offeredCards)
        if (const Ref<MonthCardInfo> card = Cards().DataMap.Get(offered.id);
            card && (IsOffered(offered) || card->CheckCardDuring()))
            cards.push_back(card);
    SortByKey(cards, [](const auto& card) { return !card->CheckCardDuring() || card->IsGetRewardFinished(); });
    return cards;
}

bool ActivityMonthCard::IsDiscounted(const MonthCardInfo& card) const {
    return Info.MonthCardDiscount.Value() && Info.MonthCardDiscountId == card.ExchangeItemId;
}

PackOffer ActivityMonthCard::OfferOf(const IAPCardInfo& card) const {
    if (!IsDiscounted(card)) return {.PackId = card.ExchangeItemId};
    return {.PackId = card.ExchangeItemId,
            .Dollar = Info.MonthCardDiscountPrice,
            .ShowsFullPrice = NumberOrZero<float>(Info.MonthCardDiscountPercent) > 0};
}

// Only one of the two Builder's Cards can run at a time.
bool ActivityMonthCard::CheckStart(const IAPCardInfo& card) const {
    const auto offered = std::ranges::find(offeredCards, card.ExchangeItemId, &OfferedCard::id);
    if (offered != std::end(offeredCards) && !IsOffered(*offered)) {
        UIManager::CreateCommonIconToast(Lang::GetString("month_card_not_offered"));
        return false;
    }
    std::string other;
    if (card.ExchangeItemId == buildersCard) other = plainBuildersCard;
    if (card.ExchangeItemId == plainBuildersCard) other = buildersCard;
    const Ref<MonthCardInfo> running = Cards().DataMap.Get(other);
    if (!running || !running->CheckCardDuring()) return true;
    UIManager::CreateConfirmAlert(Lang::GetString(164815));  // "This card opens the same queues as one that is..."
    return false;
}

void ActivityMonthCard::Claim(const Ref<IAPCardInfo>& card) {
    const auto onClaimed = [this](const SFSObject& reply) {
        if (const SFSObject claimed = reply.GetSFSObject("card")) Cards().ResetCardData(claimed);
    };
    Request("mCard.reward")
        .PutUtfString("itemId", card->ExchangeItemId)
        .Waiting()
        .Send(Rewarding("reward", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

// "rs" says whether the card is still cheaper, but only in the card's own purchase: in all others, another card's
// included, it is about the first recharge.
void ActivityMonthCard::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    if (pack.Id == Info.MonthCardDiscountId) data.Take("rs", Info.MonthCardDiscount);
}

// ---- week cards ----

CardDataProvider& ActivityWeekCard::Cards() const { return Systems().IAP()->WeekCardDataProvider; }

bool ActivityWeekCard::IsFreeCardFor(const std::string& kind) const {
    return kind.empty() || IsKind(kind, EnumIapType::WeekCard);
}

// Cards with rewards come first, then other running ones, then the rest.
RefList<WeekCardInfo> ActivityWeekCard::OfferedCards() const {
    constexpr const char* first = "9203";  // "Week of Speed"
    RefList<WeekCardInfo> cards;
    for (const auto& [id, card] : Cards().DataMap)
        if (OfferOf(*card).Pack()) cards.push_back(card);
    SortByKey(cards, [](const auto& card) {
        const bool isRunning = card->CheckCardDuring(), hasReward = isRunning && !card->IsAlreadyReward();
        return std::tuple(!hasReward, !isRunning, card->ExchangeItemId != first);
    });
    return cards;
}

// A week card's "discount" is its lower price in dollars, not a percentage.
PackOffer ActivityWeekCard::OfferOf(const IAPCardInfo& card) const {
    return {.PackId = card.ExchangeItemId, .Dollar = card.Discount > 0 ? Format("{0:0.00}", card.Discount) : ""};
}

void ActivityWeekCard::Claim(const Ref<IAPCardInfo>& card) {
    const auto onClaimed = [this, card](const SFSObject& reply) {
        card->FinishedGetReward();
        if (const SFSObject next = reply.GetSFSObject("next")) Cards().ResetCardData(next);
        CardClaimed.OnNext();
    };
    Request("weekly.card.reward")
        .PutUtfString("itemId", card->ExchangeItemId)
        .Waiting()
        .Send(Rewarding("reward", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

}  // namespace Cards
