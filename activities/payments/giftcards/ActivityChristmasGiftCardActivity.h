#pragma once
// "Gift Cards": gift cards for money. What a card gives is booked as soon as it is delivered; an open page shows it
// then.

#include "activities/framework/GameActivity.h"
#include "activities/payments/giftcards/ActivityChristmasGiftCardModel.h"

namespace ChristmasGiftCard {

struct GiftCardDelivery {
    Ref<ActivityChristmasGiftCardModel> card;  // in the state of that moment
    std::string uuid;                          // of the building or plane that the card raised
    int64_t amount = 0;                        // of resources
};

class ActivityChristmasGiftCardActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityChristmasGiftCardModel> Models;  // by their ids
    Subject<> Refresh;
    Subject<GiftCardDelivery> Delivered;

    void SendGetInfoCommand();
    void SendCardBuyCommand(const ActivityChristmasGiftCardModel& card, Callback<> callback);  // that pays

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void OnActivitySystemInitEnd() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void ParseFrom(const SFSObject& data);
};

}  // namespace ChristmasGiftCard
