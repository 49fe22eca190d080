/*
 * Keeps the state of the event and sends its requests. Info holds the products whose packs can be
 * taken now, and comes with the event's data, pushes, renewals and claims; Model holds the
 * progress, offers and boxes, and is requested separately. The red dot joins both sources, so it
 * is worked out again when either changes. Views listen to ModelChanged, which fires after Model
 * and the dot are up to date.
 */
#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackActivity.h"

#include "activities/payments/christmasoverflow/ChristmasOverflowFeedBackView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"

namespace ChristmasOverflow {

ACTIVITY_MAKER(ChristmasOverflowFeedBackActivity, ChristmasOverflowFeedBackView)

// ---- the models ----

void ChristmasOverflowFeedBackDataCom::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    ParseExchanges(data);
}

// Apart from ParseFrom because renewals and replies to pack claims go through this part alone and
// leave the other fields of Info as they are.
void ChristmasOverflowFeedBackDataCom::ParseExchanges(const SFSObject& data) {
    data.TakeSeconds("r_et", RefreshTime).Take("ce", CanExchangeProductList);
}

void ChristmasOverflowFeedBackItemModel::ParseFrom(const SFSObject& data) {
    data.Take("tc", TargetProgress).Take("lt", RemainTimes).Take("tt", TotalTimes).Take("p_id", ProductId);
}

void ChristmasOverflowFeedBackExtraModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("t", TargetDay).Take("r", HadReward);
    RewardInfoList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void ChristmasOverflowFeedBackModel::ParseFrom(const SFSObject& data) {
    data.Take("is_g", IsGold).Take("cd", CurRechargeTotalDay).Take("ct", CurRechargeProgress);
    data.Take("dcg", EveryDayNeedRecharge).Take("ctt", CurDayRechargeCount);
    data.Take("aa", ExtraRewardList).Take("ta", FeedBackList);
    // The key is a bool and false sorts before true: with 0, 2 and 1 packs remaining, the entry
    // with 0 moves behind the other two.
    SortByKey(FeedBackList, [](const auto& entry) { return entry->RemainTimes < 1; });
}

bool ChristmasOverflowFeedBackModel::ExtraRewardBulb() const {
    return std::ranges::any_of(ExtraRewardList, [&](const auto& box) { return box->CanReceive(CurRechargeTotalDay); });
}

int32_t ChristmasOverflowFeedBackModel::TotalRechargeDay() const {
    // Takes the largest goal and so doesn't depend on the order of the boxes: goals of 3, 7 and 5
    // days give 7. Without boxes the result is 0.
    int32_t lastDay = 0;
    for (const auto& box : ExtraRewardList) lastDay = std::max(lastDay, box->TargetDay);
    return lastDay;
}

// ---- the event ----

std::string ChristmasOverflowFeedBackActivity::GetTipStr() {
    const std::string rules = Info.GetLangString("166133");  // "Each recharge counts. At the amounts below you..."
    // A negative RefreshTime means that there is no stage end, so the line about taking packs in
    // time is left out.
    return Info.RefreshTime < 0 ? rules : rules + "\n" + Lang::GetString(166148);  // "Take your packs in time: at..."
}

void ChristmasOverflowFeedBackActivity::OnAddPushCommandHandler() {
    const auto onExchange = [this](const SFSObject& data) {
        Info.ParseFrom(data);
        OnExchanges(data);
    };
    AddPushHandler("push.christmas.exchange", {this, onExchange});
}

void ChristmasOverflowFeedBackActivity::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    OnExchanges(data);
}

void ChristmasOverflowFeedBackActivity::OnRenewInfoData(const SFSObject& element, const SFSObject&) {
    Info.ParseExchanges(element);
    OnExchanges(element);
}

// A "bulb" tells of boxes, which the client knows only once the page was open, but not of packs.
void ChristmasOverflowFeedBackActivity::OnExchanges(const SFSObject& data) {
    // With a "bulb" and no products the dot is left alone. Working it out from a Model that was
    // not yet requested, and so has no boxes, would switch it off.
    if (!data.ContainsKey("bulb") || !Info.CanExchangeProductList.empty()) RefreshRedPoint();
}

void ChristmasOverflowFeedBackActivity::RefreshRedPoint() {
    BoolNotify().SetValue(!Info.CanExchangeProductList.empty() || Model->ExtraRewardBulb());
}

bool ChristmasOverflowFeedBackActivity::CanExchange(const std::string& productId) const {
    return State() == EnumActivityState::Open && std::ranges::count(Info.CanExchangeProductList, productId) > 0;
}

void ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackPanelData() {
    const auto onInfo = [this](const SFSObject& reply) {
        // A full reply starts from a fresh Model, so nothing of the old one remains. Replies to
        // box claims go straight to OnData and are parsed into the existing Model, which keeps the
        // progress and offers they don't carry.
        Model = Make<ChristmasOverflowFeedBackModel>();
        OnData(reply);
    };
    Request("get.christmas.recharge.info").Loading().Send({this, onInfo});
}

// The reply to a claim has only the boxes.
void ChristmasOverflowFeedBackActivity::OnData(const SFSObject& reply) {
    Model->ParseFrom(reply);
    RefreshRedPoint();
    ModelChanged.OnNext();
}

// The pack is delivered as if he had paid for it.
void ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackReward(const std::string& itemId,
                                                                           const std::string& productId,
                                                                           Callback<> callback,
                                                                           Callback<SFSObject> handleIap) {
    const auto onTaken = [this, callback, handleIap](const SFSObject& reply) {
        // The list of products is updated first, so that handleIap and callback already find the
        // new one in CanExchange. The Model is requested last, because this reply isn't parsed
        // into it and the remaining packs have changed.
        Info.ParseExchanges(reply);
        handleIap(reply);
        callback();
        GetChristmasOverflowFeedBackPanelData();
    };
    Request("pay.christmas.recharge")
        .PutUtfString("e_id", itemId)
        .PutUtfString("p_id", productId)
        .Waiting()
        .Send({this, onTaken});
}

void ChristmasOverflowFeedBackActivity::GetChristmasOverflowFeedBackStageReward(const std::string& id) {
    Request("get.christmas.recharge.reward")
        .PutUtfString("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ChristmasOverflowFeedBackActivity::OnData}));
}

void ChristmasOverflowFeedBackActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    // A purchase may count as a recharge, but the Model is only needed while the page is open; the
    // page requests it anyway when it opens.
    if (Page()) GetChristmasOverflowFeedBackPanelData();
}

}  // namespace ChristmasOverflow
