#pragma once
// A market on which players sell each other the things of an event, such as cards: everybody's offers, page by page,
// and his own shelves, which he unlocks with gold. An event derives from it and gives its page a PlayerMarketPanel.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"

struct MarketListing : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string ID;
    std::string Name;  // the seller's
    int32_t ItemID = 0, Price = 0;
    int32_t ServerID = 0;  // the seller's; 0: not shown
    bool IsSelf = false;
};

struct MarketShelf : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t ID = 0;
    int32_t ItemID = 0;  // 0 or less: nothing is for sale on it
    int32_t Price = 0, UnlockGold = 0;
    ReactiveProperty<bool> IsLock;
};

class PlayerMarket : public Counted {
public:
    enum class Filter : int32_t { None = -1, Price = 0, Thing = 1, Alliance = 2 };
    struct Query {
        Filter By = Filter::None;
        int32_t ThingId = 0, Page = 1;
    };
    struct Limit {
        int32_t Made = 0, Most = 0;
    };
    // What differs from event to event: the commands, and the keys of texts.
    struct Names {
        const char *Info, *Buy, *ShelvesOn, *ShelvesOff, *Unlock;
        const char *ChooseToFind, *ChooseToSell, *AskToSell, *AskToTakeOff, *MostPurchases, *MostSales;
        const char *Bought, *PutOn, *TakenOff;
    };

    const Names& Texts;
    Query Asked;                     // what the list shows
    int32_t SumPage = 1;             // how many pages the list has
    int32_t CurTraderTabType = 999;  // the filter as the server tells it back, 999 for none; shown nowhere
    int32_t CurPayItemId = 0;        // prices are in this item; 0: in gold
    Limit Purchases, Sales;
    RefList<MarketListing> Listings;
    RefList<MarketShelf> Shelves;
    Subject<> Changed;  // after each request

    // ---- requests ----
    void Ask(const Query& query);
    void Buy(const MarketListing& listing);
    void Unlock(const MarketShelf& shelf);
    void PutOn(const MarketShelf& shelf, int32_t thingId, int32_t price);
    void TakeOff(const MarketShelf& shelf);

    // ---- what events settle ----
    virtual ItemPresenterInfoList Things() const = 0;  // all kinds, each with the count that he has
    virtual bool IsReached(const Limit& limit) const { return limit.Made >= limit.Most; }
    virtual std::string QuestionToBuy(int32_t price) const = 0;
    virtual void OfferCurrency(int32_t price) const = 0;         // called when he has less
    virtual void TellNotBought(const SFSObject& refusal) const;  // by default as any other refusal
    virtual void SetCount(ItemPresenterInfo& thing, int32_t count) const { thing.Count.SetValue(count); }  // by a deal

    Ref<ItemPresenterInfo> Thing(int32_t id) const;
    StoreCoin Currency() const;
    ReactiveProperty<int64_t>* Held() const;  // of the currency; none: there is no such item

protected:
    PlayerMarket(IGameActivity& activity, const Names& names) : Texts(names), mActivity(activity) {}
    virtual void WriteQuery(Command& command, const Query& query) const = 0;
    virtual void WriteId(Command& command, const char* key, const std::string& id) const = 0;  // of a listing or thing
    // Replies leave out "goods" if nothing is on sale, and the count of a thing he has put on sale.
    virtual bool OmitsNone() const { return false; }

private:
    Command Request(const char* name, const Query& query) const;
    void TakeMarket(const SFSObject& data);
    void TakeCount(const SFSObject& reply, bool isPutOn) const;
    Callback<SFSObject> Refreshing(const char* toast, bool isPutOn = false);  // of a reply after a deal
    Callback<std::string> RefusalHandler();

    IGameActivity& mActivity;  // which owns it
};
