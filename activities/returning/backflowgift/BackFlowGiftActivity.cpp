/*
 * Requests the packs, sorts them and tells the page through ModelsChanged.
 */
#include "activities/returning/backflowgift/BackFlowGiftActivity.h"

#include "activities/returning/backflowgift/ActivityBackFlowGiftView.h"
#include "app/localization/Lang.h"
#include "engine/core/Sort.h"

namespace BackFlowGift {

ACTIVITY_MAKER(BackFlowGiftActivity, ActivityBackFlowGiftView)

void ActivityBackFlowGiftModel::ParseFrom(const SFSObject& data) {
    data.Read("e_id", Id).Read("l", LimitTimes).Read("al_buy", HadBoughtTimes).Read("order", Order).Read("q", Level);
}

int64_t ActivityBackFlowGiftModel::PurchasesLeft() const {
    // With 2 of 2 bought, 0 are left. A limit of 0 or less means no limit and gives the largest
    // int64, so callers can compare without a special case.
    return LimitTimes > 0 ? LimitTimes - HadBoughtTimes : std::numeric_limits<int64_t>::max();
}

// "Welcome back, Commander! These packs help you to catch up with the..."
std::string BackFlowGiftActivity::GetTipStr() { return Lang::GetString("back_flow_pack_01"); }

void BackFlowGiftActivity::GetBackFlowGiftPanelCommand() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("list", BackFlowGiftModelList);
        // Sorted before the notice goes out, since the page shows the rows in list order.
        SortByKey(BackFlowGiftModelList, [](const auto& gift) { return gift->Order; });
        ModelsChanged.OnNext();
    };
    Request("back.gift.pack.panel").Loading().Send({this, onPanel});
}

void BackFlowGiftActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    // A closed page needs no new counts, as it requests the list whenever it is set up.
    if (Page()) GetBackFlowGiftPanelCommand();
}

}  // namespace BackFlowGift
