#pragma once
// A pack that can be bought or claimed: gold, items, a card, a plane. IAPDataProvider owns most of them, and a push may
// change one in place. So a view keeps a Ref to its pack, and reads it again when IAPDataProvider reports a change.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/IapTypes.h"
#include "ui/items/ItemPresenterInfo.h"

// Its pictures, which are downloaded by the digests that the server names.
struct ExchangePopup {
    static constexpr const char *ID_New_recharge = "new_recharge", *ID_Close = "close",
                                *ID_Default = "IAP_StandardGeneral";

    std::string Id = ID_Default;
    std::string PosterName, IconName;
    void Prase(const SFSObject& data);
    // With these pictures the shop also shows the pack's hero. Live servers may name them.
    bool IsHeroGift() const { return Id == "hero_gift" || Id == "wuben1jp" || Id == "wuben2jp"; }

private:
    // Digests of the default pictures. Our game server names none: the pictures of its packs come with the client.
    std::string mPosterAllGuid = "4e1b1ec69eefc7f94f49651ba020b292", mIconGuid = "e3797f46f3c62a474225193e6f111db6";
};

struct ExchangeName {
    std::string NameKey, Name, Subname;              // Name is the text of the key
    std::string Resource, Count, Resource2, Count2;  // its highlights: texts, and their numbers
    void Prase(const SFSObject& data);
};

// What a live server may add to a pack that works like a bank.
struct ExchangeBank {
    int32_t Points = 0, DailyPoints = 0, Interest = 0;
    std::string NCount;
    void Prase(const SFSObject& data);
};

class GoldExchangeItem : public ISFSModel {
public:
    static constexpr const char* FreeIapProductID = "gold_0";

    GoldExchangeItem() = default;
    explicit GoldExchangeItem(const SFSObject& data) { ParseFrom(data); }
    // Without their keys, its weight, kind, rewards, product, price, gold, stamp and cycle are reset, and it belongs to
    // no event; all others stay as they were.
    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    EnumIapType Type{};
    EnumIAPResType ResType = EnumIAPResType::Others;
    EnumPageType PageType = EnumPageType::ClassicPermanent;
    EnumIapGroup IapSubgroup = EnumIapGroup::None;
    int32_t SortPopup = 0;    // higher ones stand first
    int32_t TriggerTime = 0;  // when the server last sent it, in world seconds
    ExchangePopup PopupImg;
    ExchangeName IapName;
    ExchangeBank IapBank;
    EnumIconStamp Stamp = EnumIconStamp::None;
    std::string Discount, Worth;  // what its badge says
    bool BuyMore = false;         // nobody reads it, nor Gif
    int32_t Gif = 0;
    bool IsActivityIap = false;  // belongs to an event: searches by item leave it out
    int32_t AirPlanetID = 0;     // the plane that it sells
    std::string RobotID;

    // ---- its price ----
    std::string ProductID, Dollar;
    int32_t GoldPrice = 0;      // in gold; below 1 it is paid with money. Of a daily pack: what it is worth in gold
    bool CantUsePoint = false;  // toy points don't pay for it
    bool CanUsingDiscountCard = false;
    std::string DiscountProductID, DiscountDollar;  // the cheaper product that an event sells it as now
    void SetDiscountInfo(const std::string& productId, const std::string& dollar);
    std::string ShopDayOriginalProductId, ShopDayOriginalDollar;  // its price before: as a product, or as a text
    std::string FormerPrice() const;                              // to be crossed out; empty if it has none
    std::string DisplayDollar() const;                            // as the store writes it
    std::string DisplayDollarDiscount() const;                    // what he pays now, with all discounts
    int32_t ToyPoints() const;                                    // the same in toy points
    bool CanUsingToyPoints2Purchase() const;

    // ---- what is in it ----
    int32_t GoldDoller = 0;  // gold
    int32_t Price = 0;       // the part of it that is a bonus
    int32_t GetBaseGold() const { return GoldDoller - Price; }
    bool HasBuyGoldBuff() const;
    int32_t GetExtraAddGold() const;          // the bonus, with what effects add to it
    const ItemPresenterInfoList& ItemList();  // with those for the alliance at its end
    const ItemPresenterInfoList& AllianceItemList();
    // Its gold, and then the rest, which an event may give several times; 0: once.
    ItemPresenterInfoList Contents(int32_t multiple = 0);
    ItemPresenterInfoList WithGold(ItemPresenterInfoList rewards) const;  // puts the pack's gold before them

    // ---- its sale ----
    int64_t Start = 0, End = 0;  // world seconds; without an end it is never on sale, and never over
    int32_t Time = 0;            // hours of the cycle that its countdown shows
    bool IsEnd() const;
    bool IsSaleing() const;
    int64_t GetLeftTime() const;   // seconds; 0 when it isn't on sale
    int64_t CountdownEnd() const;  // world seconds: of the cycle, else of the sale; 0 for none
    bool Bought() const { return mWasBought; }
    void SetBought(bool value);      // gold can be bought again
    int32_t LimitTimes = 0;          // purchases that are left
    int32_t PucharseLimitTimes = 0;  // purchases that are allowed per day, week or month; 0: any number
    double ShopDayBoughtCount = 0, ShopDayBoughtLimit = 0;  // by all players together
    bool IsLimitedForAll() const;                           // ShopDayBoughtLimit holds
    bool IsSoldOutToday() const;

    // ---- free ones. Of those with a limit, the one for the lowest level is shown at a time ----
    bool IsFreeGift = false, IsFreeGiftLimit = false;
    ReactiveProperty<bool> IsClaiming;
    bool IsFreeGiftLimitShow() const;
    bool IsFreeGiftLimitLvUnlock() const;
    bool IsFreeAtHisLevel() const;
    static std::string GetDisplayFreeExchangeID();

    std::string ToString() const;  // for a log; nothing calls it

private:
    void ReadPrice(const SFSObject& data);
    void ReadContents(const SFSObject& data);
    void ReadSale(const SFSObject& data);
    void ReadPlaceInShop(const SFSObject& data);
    void ReadResType(const SFSObject& data);
    void ReadRewards();

    bool mWasBought = false;
    std::string mItemsText, mAllianceItemsText;  // parsed when first needed
    ItemPresenterInfoList mItemList, mAllianceItemList;
};
