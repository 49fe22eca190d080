/*
 * Loads the daily special, claims its free box and sells its packs. These paths meet in one
 * request, whose reply builds a new Model, sets the dot and tells the page. A purchase has two
 * ways back to it: a delivered pack comes through HandlePurchase, and a failed one through a
 * listener that ProcessBuyGift adds for one result.
 */
#include "activities/payments/dailypacks/DailySpecialActivity.h"

#include "activities/common/stores/PackButton.h"
#include "activities/payments/dailypacks/DailyPackViews.h"
#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "net/NetSystem.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/alerts/ToastOf.h"

namespace DailyPacks {

ACTIVITY_MAKER(DailySpecialActivity, ActivityDailySpecialView)

void ActivityDailySpecialRewardInfo::ParseFrom(const SFSObject& data) {
    data.Take("eid", ExchangeId).Take("ct", TotalCount).Take("t", CurrentCount).Take("i", RewardIndex);
}

void ActivityDailySpecialModel::ParseFrom(const SFSObject& data) {
    data.Take("r", Rs).Take("einfo", RewardInfoList).Take("is_r", HasGetReward);
}

void DailySpecialActivity::SendUserDailySpecialOpenCommand() {
    Request("user.daily.special.open").Loading().Send({this, &DailySpecialActivity::OnLoginRequestReply});
}

void DailySpecialActivity::SendUserDailySpecialRewardCommand() {
    // Nothing here marks the box as taken after the claim; the new request brings that from the
    // server.
    const auto onOpened = [this] {
        ToastOf(161973);  // "Today's free box is yours."
        SendUserDailySpecialOpenCommand();
    };
    Request("user.daily.special.reward").Waiting().Send(Rewarding("reward", {this, onOpened}));
}

// Takes the reply to SendUserDailySpecialOpenCommand whenever that is sent, not just at login.
// ModelChanged comes last, so that observers find both the new Model and the new dot.
void DailySpecialActivity::OnLoginRequestReply(const SFSObject& reply) {
    Model = Make<ActivityDailySpecialModel>();
    Model->ParseFrom(reply);
    // Without the key it isn't known whether the box waits: the dot stays as it is.
    if (reply.ContainsKey("is_r")) BoolNotify().SetValue(!Model->HasGetReward);
    ModelChanged.OnNext();
}

// ---- purchases ----

namespace {

void ReportPurchase(const std::string& report) {
    if (PublishHelper::IsKEL_CN_Channel()) Systems().Net()->SendClientDebugCommand("DailySpecialOnPurchase", report);
}

}  // namespace

void DailySpecialActivity::ProcessBuyGift(const ActivityDailySpecialRewardInfo& gift, const PackOffer& offer) {
    ReportPurchase(Format("CurrentCount={0} TotalCount={1}", gift.CurrentCount, gift.TotalCount));
    // Added before Buy(), so that a quick result isn't missed, and removed at the first result by
    // naming the same object and method.
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener(
        {this, &DailySpecialActivity::OnResponseBuyExchangeItem});
    offer.Buy();
}

// The next result after his press. If the server refuses the pack, he may have bought it on another device.
void DailySpecialActivity::OnResponseBuyExchangeItem(bool isDelivered) {
    ReportPurchase(isDelivered ? "True" : "False");
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.RemoveListener(
        {this, &DailySpecialActivity::OnResponseBuyExchangeItem});
    if (!isDelivered) SendUserDailySpecialOpenCommand();
}

// Passes over purchases made before the first reply and packs that aren't in the list, as the page
// shows neither.
void DailySpecialActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (Model &&
        std::ranges::any_of(Model->RewardInfoList, [&](const auto& each) { return each->ExchangeId == pack.Id; }))
        SendUserDailySpecialOpenCommand();
}

}  // namespace DailyPacks
