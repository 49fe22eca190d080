#pragma once
// "Gift Cards": cards that are sold for money. Their contents are booked as soon as they are delivered, and an open
// page shows them then.

#include "activities/framework/GameActivity.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardModel.h"

namespace ChristmasGiftCard {

struct GiftCardDelivery {
    Ref<ActivityChristmasGiftCardModel> card;  // as it was when he bought it
    std::string uuid;                          // of what the card raised: a building, hero, plane, piece or robot
    int64_t amount = 0;                        // of resources
};

class ActivityChristmasGiftCardActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityChristmasGiftCardModel> Models;  // by their ids
    Subject<> Refresh;
    Subject<GiftCardDelivery> Delivered;

    void SendGetInfoCommand();
    void SendCardBuyCommand(const ActivityChristmasGiftCardModel& card, Callback<> callback);  // the callback pays

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void OnActivitySystemInitEnd() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void ParseFrom(const SFSObject& data);
    Ref<ActivityChristmasGiftCardModel> CardOf(const SFSObject& gift) const;
};

}  // namespace ChristmasGiftCard
