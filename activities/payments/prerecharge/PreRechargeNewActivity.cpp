/*
 * Reads the voucher sale from the server's replies and keeps it up to date after purchases. Panel
 * replies and purchases share ParsePurchase, which replaces the balance, the periods and the
 * products, and both then raise SubjectRefresh so that the page redraws. Period picks the period
 * that counts now, and Stages turns its parallel lists into rewards to show.
 * HasVouchersOrOffersSome serves prices in vouchers and leads a player who has too few to this
 * event.
 */
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/RankRewardModels.h"
#include "activities/payments/prerecharge/PrerechargeNewView.h"
#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace PreRecharge {

ACTIVITY_MAKER(PreRechargeNewActivity, PrerechargeNewView)

// ---- the models ----

void PreRechargeNewProductModel::ParseFrom(const SFSObject& data) {
    data.Take("exchange_id", ExchangeId).Take("bonus", Bonus).Take("add_point", AddPoint);
    data.Take("product_id", ProductId).Take("points", Points).Take("lt", Limit).Take("dollar", Dollar);
}

void PreRechargeNewPurchasePeriodsModel::ParseFrom(const SFSObject& data) {
    const auto listOf = [&](const char* key) {
        // The parts are views into this string, so it must outlive the split, and the parts are
        // copied into strings of their own before it goes.
        const std::string text = data.EnsureGetUtfString(key);
        const std::vector<std::string_view> parts = Split(text, ';');
        return std::vector<std::string>(parts.begin(), parts.end());
    };
    // Milliseconds become whole seconds, rounded down, to be compared with the world time in
    // Period: 5999 gives 5.
    St = data.EnsureGetLong("st") / 1000;
    Et = data.EnsureGetLong("et") / 1000;
    Np = data.EnsureGetInt("np");
    Mp = listOf("mp");
    Bp = listOf("bp");
    // The lists below are appended, so without this a second reply would add its items to those of
    // the first.
    Bi.clear();
    // One list for each threshold: a threshold without items keeps its place.
    for (const SFSValue& each : data.GetSFSArray("bi"))
        Bi.push_back(
            RewardItemFactory::Parse2RewardList(each.Is<SFSArray>() ? each.As<SFSArray>() : SFSArray(nullptr)));
}

// Joins the three lists by position. Mp decides how many stages there are, and a shorter Bp or Bi
// just leaves a stage with fewer rewards. With Mp "100;500" and Bp "10", the first stage has score
// 100 and 10 vouchers, and the second has score 500 and no vouchers.
RefList<RewardModel> PreRechargeNewPurchasePeriodsModel::Stages() const {
    RefList<RewardModel> stages;
    for (size_t i = 0; i < Mp.size(); ++i) {
        const auto& stage = stages.emplace_back(Make<RewardModel>());
        stage->Score = std::to_string(TypeExtension::ToInt(Mp[i]));
        const int32_t vouchers = i < Bp.size() ? TypeExtension::ToInt(Bp[i]) : 0;
        if (vouchers > 0)
            stage->Rewards.push_back(
                RewardItemFactory::CreateRewardItem(EnumRewardType::R_PrerechargePoints, vouchers, ""));
        if (i < Bi.size()) stage->Rewards.insert(stage->Rewards.end(), Bi[i].begin(), Bi[i].end());
    }
    return stages;
}

void PreRechargeNewDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    ParsePurchase(data);
    data.Take("open_chest", OpenChest).Take("rts_sweep", RtsSweep).Take("rts_challenge", RtsChallenge);
    const SFSObject rates = data.GetSFSObject("product_rate");
    // A reply without rates ends here, before the Clear, so the earlier rates stay.
    if (!rates) return;
    ProductRate.Clear();
    for (const SFSValue& rate : rates) ProductRate.Set(std::string(rate.Key()), rate.ToInt());
}

void PreRechargeNewDataCom::ParsePurchase(const SFSObject& data) {
    // The page also listens to ToyPoints, and may redraw before the lists below are read.
    // SendGetData and HandlePurchase raise SubjectRefresh after this method, which shows the new
    // lists too.
    data.Take("points", Me().ToyPoints);
    data.Take("purchase_periods", PurchasePeriods).Take("products", Products);
    SortByKey(Products, [](const auto& product) { return product->Points; });
}

// Null if no period runs or the event itself has ended, so callers must check. Both limits of a
// period are excluded: one from 100 to 200 runs from 101 to 199. If the next begins at 200, there
// is none during that second.
Ref<PreRechargeNewPurchasePeriodsModel> PreRechargeNewDataCom::Period() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    const auto running = std::ranges::find_if(PurchasePeriods, [=](const auto& each) { return each->IsRunning(now); });
    return running != PurchasePeriods.end() && now < EndTime ? *running : nullptr;
}

// ---- the event ----

// Once "Recharge Points" is open, whose button leads here, this event is listed near the top, until the next login.
bool PreRechargeNewActivity::CanShow() {
    constexpr int32_t nearTheTop = 2;
    if (IsActivityOpen(EnumActivityEventType::kEventTypeChristmasAccumlateRecharge)) Info.OrderId = nearTheTop;
    return GameActivity::CanShow();
}

void PreRechargeNewActivity::SendGetData() {
    const auto onPanel = [this](const SFSObject& reply) {
        Info.ParseFrom(reply);
        SubjectRefresh.OnNext();
    };
    Request("christmas.2018.prepaid.info").Loading().Send({this, onPanel});
}

void PreRechargeNewActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    // Purchases of other kinds may be reported here as well, and their data must not be read as
    // that of vouchers.
    if (pack.Type != EnumIapType::ToyPoints) return;
    Info.ParsePurchase(data);
    // The rewards are handled one by one without an alert, and gathered here to be shown in a
    // single window.
    ItemPresenterInfoList bonusItems;
    for (const SFSValue& each : data.GetSFSArray("bonus_item")) {
        if (!each.Is<SFSArray>()) continue;
        const ItemPresenterInfoList rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            each.As<SFSArray>(), EnumRewardAlertType::None);
        bonusItems.insert(bonusItems.end(), rewards.begin(), rewards.end());
    }
    if (!bonusItems.empty()) UIManager::CreateGetRewardListAlert(bonusItems);
    SubjectRefresh.OnNext();
}

// Having exactly enough counts as enough. This only checks and spends nothing. On false the alert
// is already open, so the caller has nothing more to tell.
bool HasVouchersOrOffersSome(int32_t vouchers) {
    if (Me().ToyPoints.Value() >= vouchers) return true;
    UIManager::CreateConfirmAlert(Lang::GetString("challenge_open_lack_desc2"), [] {  // "You don't have enough..."
        // Asked at the press and not before the alert, as the event may close while the alert is
        // open.
        if (!IsActivityOpen(EnumActivityEventType::kEventTypePreRechargeNew)) return ToastOf("blog_activity_not_open");
        // Must come before the event is opened, since going back to the main screen afterwards
        // would leave the event's page too.
        UIManager::BackToUIMain();
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypePreRechargeNew);
    });
    return false;
}

}  // namespace PreRecharge
