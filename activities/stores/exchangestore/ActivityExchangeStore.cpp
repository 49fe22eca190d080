/*
 * Turns the server's replies into the store's models and sends its requests. Apart from the
 * records, which go straight to the caller, replies pass through ActivityExchangeStore::ParseFrom,
 * which sorts their sections into the shared lists, the tree of types and the player's gold.
 * Callbacks run after that, so views can read the models again instead of the reply. Requests that
 * somebody else can forestall also take a second callback, for a refusal.
 */
#include "activities/stores/exchangestore/ActivityExchangeStore.h"

#include "activities/stores/exchangestore/ActivityExchangeStoreView.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"
#include "ui/richtext/AsTyped.h"

namespace ExchangeStore {

ACTIVITY_MAKER(ActivityExchangeStore, ActivityExchangeStoreView)

namespace {

// Makes an error handler that first shows the message for the server's code and then runs `then`.
// It keeps its own copy of `then`, as the answer comes long after this function has returned.
Callback<std::string> TellRefusalThen(Callback<> then) {
    return [then](const std::string& code) {
        SFSCommand::HanlePopDuplicateMsg(code);
        then();
    };
}

}  // namespace

// ---- offers ----

void ActivityExchangeStoreCellModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("s", ServerId).Read("n", Nickname).Read("p1", GoldPrice).Read("p2", SilverPrice);
    data.Read("c", Count).Read("d", EndTime).Read("self", Self).Read("item_id", ItemId).Read("t", TypeId);
}

// The item is made on the first call and then kept. ParseFrom must have filled ItemId and Count
// before, as later changes to them don't reach it.
const Ref<ItemPresenterInfo>& ActivityExchangeStoreCellModel::Item() {
    if (!mItem) mItem = RewardItemFactory::CreateRewardItem(ItemId, Count);
    return mItem;
}

// Both times are in milliseconds. The offer counts as expired from EndTime itself on, not just
// after it.
bool ActivityExchangeStoreCellModel::IsOutTime() const { return TimeHelper::GetWorldTimestampInMilliSec() >= EndTime; }
// Covers the gold part of the price alone. The points have to be compared separately.
bool ActivityExchangeStoreCellModel::IsGoldEnough() const { return ItemViews::Gold() >= GoldPrice; }

// ---- the tree of types ----

void ActivityExchangeStoreLeafModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("icon", Icon).Read("show_name", Name).Read("color", Color).Read("type", Type);
    data.Read("pid", ParentID).Read("order", Order);
}

void ActivityExchangeStoreTreeModel::ParseFrom(const SFSObject& data) {
    // Replies to other requests come through here too. Without this check they would touch a tree
    // that they say nothing about.
    if (!data.ContainsKey("type_info")) return;
    data.Read("type_info", LeafModels);
    // Runs after the whole list is read, since a parent may stand behind its children. A type
    // whose parent is missing is logged but kept.
    for (const Leaf& leaf : LeafModels)
        if (leaf->ParentID != 0 && !Parent(leaf))
            Log::Error(Format("The kind of goods {0} belongs to {1}, which isn't there", leaf->Id, leaf->ParentID));
}

ActivityExchangeStoreTreeModel::Leaf ActivityExchangeStoreTreeModel::Parent(const Leaf& leaf) const {
    // Gives null for a top type, whose ParentID is 0, as well as for a type whose parent isn't in
    // the list. The test for 0 keeps a type with the Id 0 from being taken for the parent of all
    // top types.
    const auto found = std::ranges::find_if(
        LeafModels, [&](const Leaf& each) { return leaf->ParentID != 0 && each->Id == leaf->ParentID; });
    return found == LeafModels.end() ? nullptr : *found;
}

// The top types keep the server's order.
RefList<ActivityExchangeStoreLeafModel> ActivityExchangeStoreTreeModel::Leafs(const Leaf& parent) const {
    RefList<ActivityExchangeStoreLeafModel> leafs;
    // For the top level it asks whether a parent can be found, not whether ParentID is 0. If a
    // type names parent 7 and there is no 7, it shows up among the top types instead of being out
    // of reach.
    for (const Leaf& leaf : LeafModels)
        if (parent ? leaf->ParentID == parent->Id : !Parent(leaf)) leafs.push_back(leaf);
    // The sort is stable, so types with the same Order stay as the server sent them.
    if (parent) std::ranges::stable_sort(leafs, {}, [](const Leaf& leaf) { return leaf->Order; });
    return leafs;
}

// ---- what the store itself sells, and what was traded ----

void ActivityExchangeStoreCoinMallSingleGoodModel::ParseFrom(const SFSObject& data) {
    data.Read("id", ConfigId).Read("p", CurrentPrice).Read("m_l", LimitLv).Read("b_c", HasBuyCount);
    // Goods without "r" are left with no item. ActivityExchangeStore::ParseFrom removes them
    // afterwards.
    if (const SFSObject goods = data.GetSFSObject("r")) ItemPresenterInfo = RewardItemFactory::CreateRewardItem(goods);
    const int32_t limit = data.EnsureGetInt("b_l");
    // A limit of 5 stays 5, while 0 or less becomes -1, which marks goods that can be bought
    // without limit.
    MaxBuyCount = limit > 0 ? limit : -1;
    // Needs LimitLv, which is read above. The level is compared once, here, so an upgrade of the
    // building shows after the goods have been parsed again.
    IsUnlock = BaseLevel() >= LimitLv;
    OnPressSoldOut = [] { UIManager::CreateConfirmAlert(Lang::GetString("E100020")); };  // "This is sold out for now."
}

std::string ActivityExchangeStoreCoinMallSingleGoodModel::LockText() const {
    return Lang::GetString(Lang::NeedsCommandCenter, LimitLv);
}

void ActivityExchangeStoreRecordModel::ParseFrom(const SFSObject& data) {
    data.Read("type", Recordtype).Read("name", NickName).Read("price1", Gold).Read("price2", Silver).Read("time", Time);
}

std::string ActivityExchangeStoreRecordModel::Name() const {
    // The goods table is tried first, and text that isn't a number is looked up as 0. If nothing
    // is found, the text is taken for a player's name.
    const auto goods = GoodsConfig::GetDataById(NumberOrZero(NickName));
    return goods ? Lang::GetString(goods->Name) : AsTyped(NickName);
}

// ---- requests ----

void ActivityExchangeStore::ParseFrom(const SFSObject& data) {
    // One parser serves the different replies: goods, shelves, mall, tree and currencies are each
    // picked out by their own key.
    data.Take("ex_point", CoinCount).Take("goods", BuyShelves).Take("can_sell", SellItemIds);
    data.Take("shelves", SellShelves).Take("mall", CoinMall);
    Me().UpdateGold(data);
    TreeModel.ParseFrom(data);
    // Whatever is in this list is his own, so the mark doesn't depend on the server sending
    // "self". The cells need it to leave out price warnings and to let him tap an expired offer.
    for (const auto& shelf : SellShelves) shelf->Self = true;
    // Goods without an item have nothing to show in a row, so they are dropped before a view gets
    // the list.
    std::erase_if(CoinMall, [](const auto& goods) { return !goods->ItemPresenterInfo; });
}

// Wraps a plain callback for a request. The order counts: first the models, then the item in the
// bag, then the callback, which can thus redraw both the shelves and the list of things to sell.
Callback<SFSObject> ActivityExchangeStore::ParseThen(Callback<> callback) {
    return {this, [this, callback](const SFSObject& reply) {
                ParseFrom(reply);
                if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemInfo(item);
                callback();
            }};
}

void ActivityExchangeStore::CmdGetPanel(Callback<> callback) {
    Request("exchange.place.type.tree").Loading().Send(ParseThen(std::move(callback)));
}

void ActivityExchangeStore::CmdGetGoods(const std::string& type, Callback<> callback) {
    // The clearing waits for the reply, so the old offers stay while the search is running. It
    // comes before the parsing, so that none of them are left if the reply brings no goods.
    const auto onFound = [this, callback](const SFSObject& reply) {
        BuyShelves.clear();  // they are of another type
        ParseThen(callback)(reply);
    };
    Request("exchange.place.search").PutUtfString("type", type).Loading().Send({this, onFound});
}

void ActivityExchangeStore::CmdGetSellPanel(Callback<> callback) {
    Request("exchange.place.shelves.info").Loading().Send(ParseThen(std::move(callback)));
}

// The records aren't stored in the activity. They are read into a list of their own and handed to
// the caller, even when there are none.
void ActivityExchangeStore::CmdGetRecord(Callback<RefList<ActivityExchangeStoreRecordModel>> callback) {
    const auto onRecords = [callback](const SFSObject& reply) {
        RefList<ActivityExchangeStoreRecordModel> records;
        reply.Read("rs", records);
        callback(records);
    };
    Request("exchange.place.record").Loading().Send(onRecords);
}

void ActivityExchangeStore::CmdPreviewGoodInfo(int32_t itemId, Callback<SFSObject> callback) {
    // The caller gets the reply itself, because price and tax have no place in the models.
    const auto onInfo = [this, callback](const SFSObject& reply) {
        ParseFrom(reply);
        callback(reply);
    };
    Request("exchange.place.get.sell.info")
        .PutUtfString("item_id", std::to_string(itemId))
        .Waiting()
        .Send({this, onInfo});
}

void ActivityExchangeStore::CmdSellGood(int32_t itemId, Callback<> callback) {
    Request("exchange.place.shelves.on")
        .PutUtfString("item_id", std::to_string(itemId))
        .PutInt("c", 1)  // a shelf takes a single one
        .Waiting()
        .Send(ParseThen(std::move(callback)));
}

// `id` is the offer's, not the item's. Exactly one of the two callbacks is meant for each outcome:
// `callback` once the models are up to date, `onRefused` after the message has been shown.
void ActivityExchangeStore::CmdCancelSellGood(const std::string& id, Callback<> callback, Callback<> onRefused) {
    Request("exchange.place.shelves.off")
        .PutUtfString("id", id)
        .Waiting()
        .OnError(TellRefusalThen(std::move(onRefused)))
        .Send(ParseThen(std::move(callback)));
}

void ActivityExchangeStore::CmdCoinMallPanel(Callback<> callback) {
    Request("exchange.place.mall").Loading().Send(ParseThen(std::move(callback)));
}

void ActivityExchangeStore::CmdCoinMallBuyCmd(const std::string& id, int32_t num, Callback<bool> callback) {
    const auto onBought = [this, id, num, callback](const SFSObject& reply) {
        ParseFrom(reply);
        // The bought count is raised here and capped: with a limit of 5, 4 bought before and 3
        // now, it becomes 5. HasLimit has to be asked first, since MaxBuyCount is -1 for unlimited
        // goods and std::min would make that the count.
        for (const auto& goods : CoinMall)
            if (goods->ConfigId == id && goods->HasLimit())
                goods->HasBuyCount = std::min(goods->HasBuyCount + num, goods->MaxBuyCount);
        // Comes last, so that whoever redraws on success already finds the new count.
        callback(true);
    };
    Request("exchange.place.mall.buy")
        .PutUtfString("id", id)
        .PutInt("num", num)
        .Waiting()
        .OnError(StoreGoods::NotBought(callback))
        .Send(Rewarding("ra", {this, onBought}, EnumRewardAlertType::None));
}

void ActivityExchangeStore::CmdBuy(const ActivityExchangeStoreCellModel& offer, const std::string& type,
                                   Callback<> callback, Callback<> onRefused) {
    // Neither callback holds on to `offer`. The reply may replace BuyShelves, the list it comes
    // from, before they run.
    Request("exchange.place.deal")
        .PutUtfString("id", offer.Id)
        .PutUtfString("item_id", std::to_string(offer.ItemId))
        .PutUtfString("type", type)
        .Waiting()
        .OnError(TellRefusalThen(std::move(onRefused)))
        .Send(ParseThen(std::move(callback)));
}

std::string ActivityExchangeStore::GetTipStr() { return Lang::GetString(165604); }  // "Here players sell each other..."

}  // namespace ExchangeStore
