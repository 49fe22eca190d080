/*
 * Fetches and keeps the packs of the activity. Opening the page, drawing other packs and buying a
 * listed one all end in the same info request, whose reply builds a new Model, updates the red dot
 * and then fires ModelChanged for the page.
 */
#include "activities/payments/anniversaryrecharge/AnniversaryRechargeActivity.h"

#include "activities/payments/anniversaryrecharge/ActivityAnniversaryRechargeView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"

namespace AnniversaryRecharge {

ACTIVITY_MAKER(AnniversaryRechargeActivity, ActivityAnniversaryRechargeView)

void ActivityAnniversaryRechargeExchangeItemData::ParseFrom(const SFSObject& data) {
    // Limit is not among these fields: it comes once for the whole reply and is filled in by the
    // model.
    data.Take("e_id", ExchangeID).Take("at", BuyCount).Take("mt", RewardMultiple).Take("s", IsSpecial);
    data.Take("dc", RewardOff).Take("dcp", RewardOffMoney).Take("p_id", ProductId);
    data.Take("t", Type).Take("ot", OldType);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void ActivityAnniversaryRechargeModel::ParseFrom(const SFSObject& data) {
    data.Take("ei", ExchangeItemList).Take("lt", LeftRefreshCount).TakeSeconds("rt", RefreshTimeStamp);
    // Runs after the list has been taken, since it copies the one limit into each pack. Without it
    // Limit would stay 0 and no pack would count as blessed.
    for (const auto& offer : ExchangeItemList) offer->Limit = data.EnsureGetInt("ft");
}

bool ActivityAnniversaryRechargeModel::HasReward() const {
    // Either reason is enough: with no draws left, one pack with a blessing still lights the dot.
    return LeftRefreshCount > 0 ||
           std::ranges::any_of(ExchangeItemList, &ActivityAnniversaryRechargeExchangeItemData::HasCheapEffect);
}

// "Each pack is blessed for a few purchases: it..."
std::string AnniversaryRechargeActivity::GetTipStr() { return Lang::GetString("Celestial_bliss_1"); }

void AnniversaryRechargeActivity::OnAddPushCommandHandler() { AddNewsHandler("great.bless.bulb"); }

void AnniversaryRechargeActivity::SendActivityAnniversaryRechargeGetInfoCommand() {
    const auto onInfo = [this](const SFSObject& reply) {
        // A fresh model is filled before anyone is told, so nothing of the old reply remains and
        // listeners to ModelChanged find the new data.
        Model = Make<ActivityAnniversaryRechargeModel>();
        Model->ParseFrom(reply);
        BoolNotify().SetValue(Model->HasReward());
        ModelChanged.OnNext();
    };
    Request("great.bless.info").Loading().Send({this, onInfo});
}

void AnniversaryRechargeActivity::SendActivityAnniversaryRechargeRefreshInfoCommand() {
    // The reply to a draw is not read for packs; its arrival starts the info request, which brings
    // them.
    Request("great.bless.refresh")
        .Waiting()
        .Send({this, &AnniversaryRechargeActivity::SendActivityAnniversaryRechargeGetInfoCommand});
}

void AnniversaryRechargeActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // A purchase raises the pack's BuyCount and may use up its blessing, so the data is requested
    // again. Purchases of packs not listed here, or made before the first reply, are ignored.
    if (Model &&
        std::ranges::any_of(Model->ExchangeItemList, [&](const auto& offer) { return offer->ExchangeID == pack.Id; }))
        SendActivityAnniversaryRechargeGetInfoCommand();
}

}  // namespace AnniversaryRecharge
