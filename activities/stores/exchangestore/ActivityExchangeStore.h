#pragma once
// "Exchange Store": players sell each other things from their bags, for gold and exchange points. The server sets the
// prices. The points also buy the store's own goods.

#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/GameActivity.h"

namespace ExchangeStore {

// One thing on somebody's shelf. Its price consists of both amounts.
struct ActivityExchangeStoreCellModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    std::string Nickname;  // the seller's
    int32_t ServerId = 0, ItemId = 0, Count = 0;
    int32_t TypeId = 0;                      // of the goods; shown nowhere
    int32_t GoldPrice = 0, SilverPrice = 0;  // gold, and points
    int64_t EndTime = 0;                     // milliseconds
    bool Self = false;                       // his own. Live servers may also find these in a search

    const Ref<ItemPresenterInfo>& Item();  // made when it is first shown, as a search may find thousands
    bool IsOutTime() const;
    bool IsGoldEnough() const;

private:
    Ref<ItemPresenterInfo> mItem;
};

// A type of goods. Types that have no others below them can be searched.
struct ActivityExchangeStoreLeafModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0, ParentID = 0, Order = 0;
    int32_t Color = 0;  // 1: the first of two backgrounds, otherwise the second
    std::string Icon;
    std::string Name;  // text key
    std::string Type;  // what a search for it sends
};

struct ActivityExchangeStoreTreeModel {
    using Leaf = Ref<ActivityExchangeStoreLeafModel>;

    void ParseFrom(const SFSObject& data);
    RefList<ActivityExchangeStoreLeafModel> Leafs(const Leaf& parent) const;  // without `parent`: the top ones
    Leaf Parent(const Leaf& leaf) const;
    bool IsFinal(const Leaf& leaf) const { return Leafs(leaf).empty(); }

    RefList<ActivityExchangeStoreLeafModel> LeafModels;
};

struct ActivityExchangeStoreCoinMallSingleGoodModel : StoreGoods, ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    std::string LockText() const override;

    int32_t LimitLv = 0;  // level of the main building needed
};

struct ActivityExchangeStoreRecordModel : ISFSModel {
    enum RecordType { Purchase = 1, Sale = 2 };

    void ParseFrom(const SFSObject& data) override;
    bool IsSale() const { return Recordtype == Sale; }
    std::string Name() const;  // the other side of the trade, ready for a label: a player, or the goods of a shop

    int32_t Recordtype = 0, Gold = 0, Silver = 0;
    std::string NickName;  // the player's, or the id of a shop's goods
    int64_t Time = 0;      // milliseconds
};

class ActivityExchangeStore : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    using Offers = RefList<ActivityExchangeStoreCellModel>;
    static constexpr size_t ShelvesCount = 4;

    ReactiveProperty<int64_t> CoinCount;  // his exchange points
    ActivityExchangeStoreTreeModel TreeModel;
    Offers BuyShelves, SellShelves;    // what the last search has found; his own
    std::vector<int32_t> SellItemIds;  // items that can be sold
    RefList<ActivityExchangeStoreCoinMallSingleGoodModel> CoinMall;

    void ParseFrom(const SFSObject& data);

    // ---- requests. Each changes the models, and then calls back ----
    void CmdGetPanel(Callback<> callback);                           // requests TreeModel
    void CmdGetGoods(const std::string& type, Callback<> callback);  // searches offers of that kind
    void CmdGetSellPanel(Callback<> callback);                       // requests his own shelves
    void CmdGetRecord(Callback<RefList<ActivityExchangeStoreRecordModel>> callback);
    void CmdPreviewGoodInfo(int32_t itemId, Callback<SFSObject> callback);  // the price that it would have, and the tax
    void CmdSellGood(int32_t itemId, Callback<> callback);
    // `onRefused` is called if somebody was faster: then what he sees is outdated.
    void CmdCancelSellGood(const std::string& id, Callback<> callback, Callback<> onRefused);
    void CmdCoinMallPanel(Callback<> callback);                                           // requests CoinMall
    void CmdCoinMallBuyCmd(const std::string& id, int32_t num, Callback<bool> callback);  // false: refused
    // `type`: of the goods on the page. The reply has what is left of them.
    void CmdBuy(const ActivityExchangeStoreCellModel& offer, const std::string& type, Callback<> callback,
                Callback<> onRefused);

    std::string GetTipStr() override;

private:
    Callback<SFSObject> ParseThen(Callback<> callback);
};

}  // namespace ExchangeStore
