/*
 * Fetches the camel store's goods and tiers, replaces them on request and sends the player's
 * choice. The replies to a fetch and to a refresh both end in OnData, which fills Panel anew and
 * tells the page through PanelChanged. Buying takes two steps: the chosen ids go to the server
 * first, and the payment starts only from the reply.
 */
#include "activities/stores/camelstore/ActivityCamelStore.h"

#include "activities/common/stores/PackButton.h"
#include "activities/stores/camelstore/ActivityCamelStoreView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "player/models/PlayerModel.h"

namespace CamelStore {

ACTIVITY_MAKER(ActivityCamelStore, ActivityCamelStoreView)

// ---- what the server tells ----

PackOffer ExchangeModel::Offer() const { return {.PackId = ExchangeID}; }

void ItemModel::ParseFrom(const SFSObject& data) {
    data.Read("id", ID);
    const int32_t itemId = NumberOrZero(data.EnsureGetUtfString("item_id"));
    Item = RewardItemFactory::CreateRewardItem(itemId, data.EnsureGetInt("count"));
}

void ActivityCamelStorePanelModel::ParseFrom(const SFSObject& data) {
    data.Take("r_time", NextRefreshTime).Take("r_num", CurrentFreeRefreshCount).Take("count", RefreshPrice);
    data.Take("a_num", TotalFreeRefreshCount);
    data.Take("exchanges", ExchangeItems).Take("items", Items);
    // GetExchangeModel takes the first tier that is large enough and MostPicks the last one, so
    // both need this order.
    SortByKey(ExchangeItems, [](const Ref<ExchangeModel>& tier) { return tier->Count; });
    // Goods without an item are dropped here, so the page can use Item unchecked.
    std::erase_if(Items, [](const Ref<ItemModel>& good) { return !good->Item; });
}

// With tiers for 1, 3 and 5 goods, 2 picks give the tier for 3, and 6 give null. No picks give the
// smallest tier, so callers must handle 0 themselves.
Ptr<const ExchangeModel> ActivityCamelStorePanelModel::GetExchangeModel(size_t picks) const {
    for (const Ref<ExchangeModel>& tier : ExchangeItems)
        if (tier->Count >= static_cast<int32_t>(picks)) return tier;
    return nullptr;
}

// ---- requests ----

void ActivityCamelStore::SendGetCmd() {
    Request("link.recharge.panel").Loading().Send({this, &ActivityCamelStore::OnData});
}

void ActivityCamelStore::SendRefreshCmd() {
    const auto onRefreshed = [this](const SFSObject& reply) {
        // Before OnData, so that the gold is up to date when the page redraws.
        Me().UpdateGold(reply);
        OnData(reply);
    };
    Request("link.recharge.refer").Waiting().OnError({this, &ActivityCamelStore::OnRefused}).Send({this, onRefreshed});
}

// The page shows the goods again, and he chooses anew.
void ActivityCamelStore::OnRefused(const std::string& code) {
    SFSCommand::HanlePopDuplicateMsg(code);
    PanelChanged.OnNext();
}

void ActivityCamelStore::OnData(const SFSObject& reply) {
    // Emptied first, so that nothing of the former reply remains.
    Panel = {};
    Panel.ParseFrom(reply);
    BoolNotify().SetValue(Panel.CurrentFreeRefreshCount > 0);
    PanelChanged.OnNext();
}

void ActivityCamelStore::SendBuyCmd(const RefList<ItemModel>& goods, const PackOffer& pack) {
    std::vector<std::string> ids;
    for (const Ref<ItemModel>& good : goods) ids.push_back(good->ID);
    Request("link.recharge.buy")
        .PutSFSArray("items", ids)
        .LeadsOn()
        .OnError({this, &ActivityCamelStore::OnRefused})
        .Send({this, [pack] { pack.Buy(); }});
}

void ActivityCamelStore::HandlePurchase(GoldExchangeItem&, const SFSObject&) { PanelChanged.OnNext(); }

// ---- its page ----

// "Choose among what the caravan has brought. The more you take at..."
std::string ActivityCamelStore::GetTipStr() { return Lang::GetString("Bujishangdian_9"); }

}  // namespace CamelStore
