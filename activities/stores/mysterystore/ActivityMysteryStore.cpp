/*
 * Reads the store's packs and price steps from the server and tells the view when they have
 * changed. The server sets the price of the current step, so the data is requested again after a
 * purchase.
 */
#include "activities/stores/mysterystore/ActivityMysteryStore.h"

#include "activities/stores/mysterystore/MysteryStoreView.h"
#include "app/localization/Lang.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace MysteryStore {

ACTIVITY_MAKER(ActivityMysteryStore, MysteryStoreView)

void MysteryStoreDiscountModel::ParseFrom(const SFSObject& data) {
    data.Read("type", Type).Read("disc", Discount).Read("rl", LeftTimes);
}

void MysteryStoreModel::ParseFrom(const SFSObject& data) {
    data.Read("id", IapId).Read("p", ProductId).Read("d", Price).Take("itemDes", DiscountModels);
}

// Purchases left of 0, 2, 1 give 1, while 0, 0 gives 2. Compare the result with the number of
// steps before using it as an index; without steps it is 0.
size_t MysteryStoreModel::CurrentStep() const {
    return std::ranges::find_if(DiscountModels, [](const auto& step) { return step->LeftTimes > 0; }) -
           DiscountModels.begin();
}

std::string ActivityMysteryStore::GetTipStr() { return Lang::GetString(166045); }  // "The price of each pack..."

void ActivityMysteryStore::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        // The models have to be filled before the notice, since the view reads them as soon as it
        // comes.
        reply.Read("info", mViewModels);
        ModelsChanged.OnNext();
    };
    Request("mystery.store.panel").Loading().Send({this, onPanel});
}

void ActivityMysteryStore::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Without an open page nothing is requested, as the view asks for itself when it opens.
    if (pack.Type == EnumIapType::MYSTERIOUS_GOODS && Page()) GetViewData();
}

}  // namespace MysteryStore
