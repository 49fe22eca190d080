#pragma once
// "Give and Save": he can make packs cheaper by giving away resources and items for points.

#include "activities/common/stores/PackButton.h"
#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

namespace Substitute {

struct ActivitySubstituteActivityGiftModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t Left() const { return std::max(LimitNum - BoughtNum, 0); }
    PackOffer Offer() const;  // at its current price
    std::string CheaperPrice() const;

    std::string Id, Name;
    std::string GiftId;                    // of the pack
    std::string Discount, DiscountDollar;  // the cheaper product, and its price
    int32_t NeedPoint = 0, LimitNum = 0, BoughtNum = 0;
    int32_t GiftPic = 3;     // 1 to 3
    bool IsDonated = false;  // he has lowered its price
};

// What he wants to give: a number for each key, which is a reward type or an item id.
class DonationChoice : public Counted {
public:
    Subject<> SelectItemObserver;

    // Uses single precision and truncates the points of each kind, as the server does. -1: no key is left out.
    int32_t GetPointCount(int32_t withoutKey = -1) const;
    int32_t UnitsThatFill(int32_t key, int32_t needPoint) const;  // how many of `key` bring the points still missing
    int64_t GetSelectItemCountByKey(int32_t key) const { return SelectItem.Get(key); }
    void SetSelectItem(int32_t key, int64_t count);

    OrderedMap<int32_t, int64_t> SelectItem;
};

class ActivitySubstituteActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivitySubstituteActivityGiftModel> mGiftList;
    OrderedMap<int32_t, float> mPointMap;  // points of a unit of each resource that he may give
    Subject<> GiftsChanged;
    Subject<> GiftBoughtObserver;  // also after he has given something: there is nothing left to choose

    float GetPointByKey(int32_t key) const;  // 0 for things that aren't accepted
    void SendGetViewInfoCmd();
    void SendDonateCmd(const std::string& giftId, const DonationChoice& choice);
    // Asks him first if he hasn't lowered the price.
    static void BuyItem(const ActivitySubstituteActivityGiftModel& gift, const PackOffer& offer);

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace Substitute
