/*
 * Holds the shop's state as the server last told it. The page's opening, a discount and a purchase
 * made while the page exists each send a request or lead to one, and the replies go through
 * OnShop, which replaces Model and then tells the observers. Points and prices aren't worked out
 * here.
 */
#include "activities/stores/discountshop/CrazyDiscountShopActivity.h"

#include "activities/stores/discountshop/CrazyDiscountShopView.h"
#include "app/localization/Lang.h"
#include "foundation/utils/time/TimeHelper.h"

namespace DiscountShop {

ACTIVITY_MAKER(CrazyDiscountShopActivity, CrazyDiscountShopView)

void CrazyDiscountShopItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("e_id", ExchangeItemId).Take("n_p", NeedPoint);
    data.Take("t_p_id", TargetProductId).Take("c_p_id", CurProductId);
    data.Take("l_t", TotalLimitTimes).Take("c_t", CurLimitTimes);
}

void CrazyDiscountShopModel::ParseFrom(const SFSObject& data) {
    IsKnown = true;
    data.Take("p", CurTotalPoint).Take("e_a", CrazyDiscountShopItemModels);
    data.TakeSeconds("p_et", GetPointEndTime);
    // An entry that lacks its product or its points is left out, so the rules on the page list
    // complete pairs.
    for (const SFSObject& each : data.GetSFSArray("p_a").Objects())
        if (each.ContainsKey("p_id") && each.ContainsKey("a_p"))
            ProductAddPoints.emplace_back(each.EnsureGetUtfString("p_id"), each.EnsureGetInt("a_p"));
}

// ---- requests: each reply tells the whole shop ----

void CrazyDiscountShopActivity::GetCrazyDiscountShopPanelData() {
    Request("get.crazy.discount.info").Loading().Send({this, &CrazyDiscountShopActivity::OnShop});
}

void CrazyDiscountShopActivity::SendCrazyDiscountShopDiscountCmd(const CrazyDiscountShopItemModel& item) {
    Request("crazy.discount")
        .PutInt("n_p", item.NeedPoint)
        .PutUtfString("id", item.Id)
        .Waiting()
        .Send({this, &CrazyDiscountShopActivity::OnShop});
}

void CrazyDiscountShopActivity::OnShop(const SFSObject& reply) {
    // Emptied first, as ParseFrom appends to ProductAddPoints. Without this each reply would add
    // the same lines once more.
    Model = {};
    Model.ParseFrom(reply);
    ModelChanged.OnNext();
}

// ---- the framework's hooks ----

std::string CrazyDiscountShopActivity::GetTipStr() { return Lang::GetString(166112); }  // "Purchases bring points..."

int64_t CrazyDiscountShopActivity::SecondsForPoints() const {
    return Model.GetPointEndTime - TimeHelper::GetWorldTimestampInSec();
}

void CrazyDiscountShopActivity::AdjustOpenCountdown(std::string& format, int64_t& seconds) {
    // Before the first reply GetPointEndTime is 0, which would look as if the time for points were
    // over.
    if (!Model.IsKnown) return;
    const int64_t left = SecondsForPoints();
    format = Lang::GetString(left > 0 ? "Ganenhuikui_7" : "166107");  // "Earn points for {0}", "Time left: {0}"
    if (left > 0) seconds = left;
}

void CrazyDiscountShopActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    // Without a page nothing needs to be asked for, as the view requests the shop when it's set
    // up.
    if (Page()) GetCrazyDiscountShopPanelData();
}

}  // namespace DiscountShop
