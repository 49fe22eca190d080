/*
 * Holds the page of the market that the server sent last, and sends the deals made on it. A reply
 * to a deal passes through Refreshing(), which updates bag, gold and the count of the thing, takes
 * the new market, and raises Changed, upon which a view reads the public fields again. `Asked`
 * belongs to the list that is shown, not to a request under way, so each deal can send it along
 * and get the same view back. A refused purchase, or a refusal to put on or take off, asks for
 * that list again.
 */
#include "activities/common/stores/PlayerMarket.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

void MarketListing::ParseFrom(const SFSObject& data) {
    data.Read("id", ID).Read("item_id", ItemID).Read("s", ServerID).Read("n", Name).Read("p", Price);
    data.Read("self", IsSelf);
}

void MarketShelf::ParseFrom(const SFSObject& data) {
    data.Read("id", ID).Read("item_id", ItemID).Read("price", Price).Read("unlock_gold", UnlockGold);
    data.Read("lock", IsLock);
}

// Things() returns a list by value; the Ref keeps the found thing alive after that list is gone.
// Null for a kind that the event doesn't have, so callers check it.
Ref<ItemPresenterInfo> PlayerMarket::Thing(int32_t id) const {
    const ItemPresenterInfoList things = Things();
    const auto found = std::ranges::find_if(things, [&](const auto& thing) { return thing->Id == id; });
    return found == things.end() ? nullptr : *found;
}

StoreCoin PlayerMarket::Currency() const {
    return CurPayItemId == 0 ? StoreCoin::OfType(IconType::Gold) : StoreCoin::OfItem(CurPayItemId);
}

// Points into the player's model or the bag's item, and isn't owned by the caller.
ReactiveProperty<int64_t>* PlayerMarket::Held() const {
    if (CurPayItemId == 0) return &Me().Gold;
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(CurPayItemId);
    return item ? &item->Count : nullptr;
}

void PlayerMarket::TellNotBought(const SFSObject& refusal) const {
    SFSCommand::HanlePopDuplicateMsg(refusal.EnsureGetUtfString("errorCode"));
}

// ---- requests. Each but the unlocking says which page he looks at, and brings it anew ----

Command PlayerMarket::Request(const char* name, const Query& query) const {
    Command command = mActivity.Request(name);
    WriteQuery(command, query);
    command.Waiting();
    return command;
}

void PlayerMarket::TakeMarket(const SFSObject& data) {
    if (!data) return;
    data.Take("page", Asked.Page).Take("sum_page", SumPage).Take("type", CurTraderTabType);
    data.Take("b_i_t", CurPayItemId);
    data.Read("cur_buy", Purchases.Made).Read("max_buy", Purchases.Most);
    data.Read("cur_sell", Sales.Made).Read("max_sell", Sales.Most);
    // There a reply without "goods" means that nothing is on sale; without clearing, the offers of
    // the previous page would stay.
    if (OmitsNone()) Listings.clear();
    data.Take("goods", Listings).Take("chest", Shelves);
}

// Where OmitsNone() holds, a missing count looks like 0, so 0 is believed only after putting on
// sale: selling the last card sets 0, while a purchase whose reply has no count changes nothing.
// Elsewhere the key decides, and a 0 that was sent is taken.
void PlayerMarket::TakeCount(const SFSObject& reply, bool isPutOn) const {
    const Ref<ItemPresenterInfo> thing = Thing(reply.EnsureGetInt("item_id"));
    const int32_t count = std::max(reply.EnsureGetInt("item_count"), 0);
    // Where none are left out, only putting on sale can take his last one.
    const bool isTold = OmitsNone() ? isPutOn || count > 0 : reply.ContainsKey("item_count");
    if (thing && isTold) SetCount(*thing, count);
}

Callback<SFSObject> PlayerMarket::Refreshing(const char* toast, bool isPutOn) {
    const auto onDeal = [this, toast, isPutOn](const SFSObject& reply) {
        if (const SFSObject item = reply.GetSFSObject("item")) Bag().HandleUpdateResAndItem(item);
        Me().UpdateGold(reply);
        TakeCount(reply, isPutOn);
        if (*toast) ToastOf(toast);
        const SFSObject market = reply.GetSFSObject("refresh");
        TakeMarket(market);
        Changed.OnNext();
        // Without "refresh" the reply brought no list, so the old one stays until this request is
        // answered.
        if (!market) Ask(Asked);
    };
    return {this, onDeal};
}

void PlayerMarket::Ask(const Query& query) {
    const auto onMarket = [this, query](const SFSObject& reply) {
        // Set only on success, so a refused filter or page leaves the old query. It has to precede
        // TakeMarket(), which puts in the page that was really sent: asked for page 5, answered
        // with 3, it becomes 3.
        Asked = query;
        TakeMarket(reply);
    };
    const auto tell = [this] { Changed.OnNext(); };  // also after a refusal: the tabs are those of the old list
    Request(Texts.Info, query).Finally({this, tell}).Send({this, onMarket});
}

// Usually somebody was faster, so the list is requested again.
Callback<std::string> PlayerMarket::RefusalHandler() {
    const auto onRefused = [this](const std::string& code) {
        SFSCommand::HanlePopDuplicateMsg(code);
        Ask(Asked);
    };
    return {this, onRefused};
}

void PlayerMarket::Buy(const MarketListing& listing) {
    Command command = Request(Texts.Buy, Asked);
    WriteId(command, "id", listing.ID);
    // Takes the whole refusal and not just its code, because an event may override TellNotBought()
    // and read more from it.
    const auto onRefused = [this](const SFSObject& refusal) {
        TellNotBought(refusal);
        Ask(Asked);
    };
    command.OnErrorDetail({this, onRefused}).Send(Refreshing(Texts.Bought));
}

void PlayerMarket::Unlock(const MarketShelf& shelf) {
    // Keeps the id and not the reference, which may be gone when the reply comes. Setting IsLock
    // also redraws the cell that is subscribed to it.
    const auto onUnlocked = [this, id = shelf.ID](const SFSObject& reply) {
        Me().UpdateGold(reply);
        for (const Ref<MarketShelf>& each : Shelves)
            if (each->ID == id) each->IsLock.SetValue(false);
        Changed.OnNext();
    };
    mActivity.Request(Texts.Unlock).PutInt("id", shelf.ID).Waiting().Send({this, onUnlocked});
}

void PlayerMarket::PutOn(const MarketShelf& shelf, int32_t thingId, int32_t price) {
    Command command = Request(Texts.ShelvesOn, Asked);
    // Two ids go out: "gid" is the thing, written in the event's own way, and "id" is the shelf.
    WriteId(command, "gid", std::to_string(thingId));
    command.PutInt("id", shelf.ID).PutInt("price", price);
    command.OnError(RefusalHandler()).Send(Refreshing(Texts.PutOn, /*isPutOn=*/true));
}

void PlayerMarket::TakeOff(const MarketShelf& shelf) {
    Request(Texts.ShelvesOff, Asked).PutInt("id", shelf.ID).OnError(RefusalHandler()).Send(Refreshing(Texts.TakenOff));
}
