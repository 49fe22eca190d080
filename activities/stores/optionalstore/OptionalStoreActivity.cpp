/*
 * Keeps the packs that the server offers and the ids he has picked, and mirrors the packs into the
 * shop's catalogue so that they can be priced and paid for like other goods. A reply to
 * SendGetData replaces the packs, drops the picks and then raises PacksChanged, on which the page
 * redraws itself. A purchase takes two steps: SendPickData tells the server the picks, and its
 * reply lets the caller start the payment. SelectedIds is shared with the page, which changes it
 * directly.
 */
#include "activities/stores/optionalstore/OptionalStoreActivity.h"

#include "activities/stores/optionalstore/OptionalStoreView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace OptionalStores {

ACTIVITY_MAKER(OptionalStoreActivity)

void OptionalStoreItemsModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("item_id", ItemId).Take("num", Num).Take("unit_gold", UnitGold);
}

void OptionalStoreModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("exchange_id", ExchangeId).Take("original_product_id", OriginalProductId);
    data.Take("product_id", ProductId).Take("dollar", Dollar).Take("gold", Gold).Take("gold_limit", GoldLimit);
    // Keyed by the same id that SelectedIds holds, so a pick is found in its pack by a plain
    // lookup.
    data.ReadMap("items", Items, [](const SFSObject& item) { return item.EnsureGetInt("id"); });
}

void OptionalStoreDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("new_user", IsNewUser);
}

// ---- his picks ----

int64_t OptionalStoreActivity::SelectedGold(const OptionalStoreModel& pack) const {
    int64_t gold = 0;
    // A pick that this pack's pool lacks adds nothing. With 5 of an item at 100 gold and 2 of one
    // at 300, the sum is 500 + 600 = 1100.
    for (const int32_t id : SelectedIds)
        if (const Ref<OptionalStoreItemsModel> item = pack.Items.Get(id)) gold += item->Gold();
    return gold;
}

SFSObject OptionalStoreActivity::CatalogueData(const OptionalStoreModel& pack) const {
    // The separator comes before an entry unless it is the first, so 5 of item 200203 and 2 of
    // item 200204 give 200203;5|200204;2.
    std::string contents;  // item;count|item;count
    for (const int32_t id : SelectedIds)
        if (const Ref<OptionalStoreItemsModel> item = pack.Items.Get(id))
            contents += Format("{0}{1};{2}", contents.empty() ? "" : "|", item->ItemId, item->Num);
    SFSObject data;
    data.PutUtfString("id", pack.PackId());
    data.PutUtfString("product_id", pack.ProductId);
    data.PutUtfString("dollar", NumberText(pack.Dollar));
    data.PutUtfString("gold_doller", NumberText(pack.Gold));
    data.PutUtfString("type", std::to_string(static_cast<int32_t>(EnumIapType::OptionPack)));
    data.PutUtfString("item", contents);
    // The shop sells them without the event, too: then they have no end.
    data.PutLong("end", State() == EnumActivityState::Open ? Info.EndTime * 1000 : int64_t{0});
    if (!pack.OriginalProductId.empty()) data.PutUtfString("original_product_id", pack.OriginalProductId);
    return data;
}

Ref<GoldExchangeItem> OptionalStoreActivity::ConvertToGoldExchangeItem(const OptionalStoreModel& pack) {
    IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    // A known entry is updated in place, so whoever already holds it sees the present picks, and
    // no second entry with the same id is added.
    if (const Ref<GoldExchangeItem> known = catalogue.GetGoldExchangeItem(pack.PackId())) {
        known->ParseFrom(CatalogueData(pack));
        return known;
    }
    const auto added = Make<GoldExchangeItem>(CatalogueData(pack));
    catalogue.AddItem(added);
    return added;
}

void OptionalStoreActivity::AddToCatalogue() {
    for (const Ref<OptionalStoreModel>& pack : Packs) ConvertToGoldExchangeItem(*pack);
}

// ---- requests ----

// Live servers may tell the shop's page from the event's; ours offers the same packs on both.
Command OptionalStoreActivity::StoreRequest(const char* name, bool isInShop) {
    Command request = Request(name);
    if (isInShop) request.PutBool("is_iap", true);
    return request;
}

void OptionalStoreActivity::SendGetData(bool isInShop) {
    mRoundId.clear();  // until the reply names the present round
    StoreRequest("thanks.gift.open.panel", isInShop).Loading().Send({this, &OptionalStoreActivity::OnPacks});
}

void OptionalStoreActivity::OnPacks(const SFSObject& reply) {
    Packs.clear();
    reply.Take("info", Packs).Take("act_id", mRoundId);
    // The old picks go before the catalogue is filled; otherwise ids from the previous packs could
    // end up in the contents of the new ones.
    SelectedIds.clear();
    AddToCatalogue();
    PacksChanged.OnNext();
}

void OptionalStoreActivity::SendPickData(const OptionalStoreModel& pack, bool isInShop, Callback<> onPicked) {
    Command request = StoreRequest("thanks.gift.send.pick", isInShop);
    request.PutInt("id", pack.Id).PutSFSArray("items", SelectedIds);
    // Left out while a reply with packs is awaited, or if the last one named no round.
    if (!mRoundId.empty()) request.PutUtfString("act_id", mRoundId);
    request.LeadsOn().Send([onPicked](const SFSObject&) { onPicked(); });
}

// ---- the framework's hooks ----

Ref<UIItem> OptionalStoreActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    return OptionalStoreView::AddTo(container, parent, /*isInShop=*/false);
}

std::string OptionalStoreActivity::GetTipStr() { return Lang::GetString(161415); }  // "Pick what you like. The pack..."

void OptionalStoreActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    if (pack.Type != EnumIapType::OptionPack) return;
    if (!data.EnsureGetBool("isTester"))  // live servers may mark test accounts
        AnalyticsHelper::Instance().TriggerEvent(AnalyticsEvent::BuyOptionalgiftDollar, data.EnsureGetFloat("cost"));
    // These picks are paid for. PacksChanged makes the page start afresh with the same packs; no
    // new request is sent.
    SelectedIds.clear();
    PacksChanged.OnNext();
}

}  // namespace OptionalStores
