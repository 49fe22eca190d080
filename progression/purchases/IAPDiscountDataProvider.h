#pragma once
// Packs that are sold below their price: as a cheaper product, for a while. The server grants that, or the player does
// with a discount card. Two events change prices, too.

#include "activities/stores/pointdiscount/DiscountSeasonConfigModel.h"
#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

struct PackPurchase;

// A product of the stores, with its price in dollars. Empty: the pack's own.
struct PackPrice {
    std::string ProductId, Dollar;
};

struct IAPDiscountItem {
    std::string ExchangeID;
    int32_t DownLv = 0;   // steps down the ladder of products
    int64_t Endtime = 0;  // world seconds

    void ParseFrom(const SFSObject& data);
    bool IsValid() const;
};

class IAPDiscountDataProvider : public KelSystemController<IAPSystem>, public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    void Parse(const SFSObject& data);
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;

    bool IsInDiscountData(const GoldExchangeItem& item) const { return ValidDiscountOf(item); }  // a discount runs
    int64_t GetDiscountEndTime(const GoldExchangeItem& item) const;
    std::string GetDiscountProductId(const std::string& productId, int32_t downLv) const;  // empty below the last step

    // What he pays: every page, question and payment asks here. An event may sell the pack as another product:
    // `ofEvent` names that or its price, or nothing.
    PackPrice PriceOf(const GoldExchangeItem& item, PackPrice ofEvent) const;
    // The same for the event's price that the pack has now.
    std::string GetDiscountProductId(const GoldExchangeItem& item) const;
    std::string GetDiscountDollar(const GoldExchangeItem& item) const;
    // Writes it into the pack, which then keeps it beyond the discount's end. Nothing calls it.
    void UpdateExchangeItem(GoldExchangeItem& item) const;

    // The first step of a purchase. True: he is asked whether to use a discount card, and the purchase waits for his
    // answer.
    bool HandleUseDiscountItem(const PackPurchase& purchase);

private:
    void OnLoaded() override;
    void ReadDiscounts(const SFSArray& discounts);
    void EndDiscounts();  // only those whose time is over
    const IAPDiscountItem* ValidDiscountOf(const GoldExchangeItem& item) const;
    void UseCard(const std::string& uuid, int32_t goodsId, const PackPurchase& purchase);

    std::vector<std::string> mProductLadder;  // the dearest first
    OrderedMap<std::string, IAPDiscountItem> mDiscounts;
};

// How events change the prices of packs, and what they ask the player.
namespace IAPActivityDataAffectHandler {

bool DiscountSeasonActOpen();
bool IsShowChristmasOverflowActExchangeEnter(const std::string& productId);
void SendChristmasOverflowFeedBackExchangeCmd(const Ref<GoldExchangeItem>& item, Callback<> callback);
void SendPointDiscountCommand(int32_t needPoint, const std::string& itemId, const std::string& productId,
                              Callback<> callback);
std::string GetExchangeDiscountProductId(const GoldExchangeItem& item);  // the one that it is sold as now

struct NextReducedProduct {
    enum class StageOfPack { None = 0, CanBeBought = 1, IsLast = 2 };
    StageOfPack Stage{};
    DiscountSeasonConfigModel Step;
};
NextReducedProduct GetNextReducedProductInfo(const GoldExchangeItem& item);

}  // namespace IAPActivityDataAffectHandler
