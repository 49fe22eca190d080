/*
 * Runs two recharge events on one base class; they differ in their command names, in the key that
 * tells of a waiting reward and in the way they are shown. OnTiers picks one tier as CurrentModel,
 * on which the claim and the dot depend. A payment comes in through HandlePurchase. The reply to a
 * claim goes through OnReward and again through OnTiers, until no tier is left to claim and
 * OnAllRewarded closes the event.
 */
#include "activities/payments/firstrecharge/FirstRechargeActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/payments/firstrecharge/FirstRechargeViews.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPDataProvider.h"

namespace FirstRecharge {

// This one names no view: its page opens from the entry icon that OnAllSystemInitEnd shows.
ACTIVITY_MAKER(FirstRechargeActivity)
ACTIVITY_MAKER(ChristmasFirstRechargeActivity, ChristmasFirstRechargeView)

// ---- the models ----

void FirstRechargeModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("s", S).Take("rs", Rs).Take("d", D);
    data.Take("sid", Sid).Take("hsid", Sid);  // the server uses either key; "hsid" wins
    Ra = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

std::string FirstRechargeModel::DisplayPrice() const {
    return D.empty() ? "" : IAPDataProvider::GetDisplayPrice(ConfigIAPList::GetProductIdByDollar(D));
}

void FirstRechargeDataCom::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    // One flag under two keys, the same two that the events use as WaitsKey; if both come, "bulb"
    // wins.
    data.Take("rs", Bulb).Take("bulb", Bulb).Take("ci", Ci);
    ScheduleType = EnumActivitySchedule::ServerWithSchedule;  // the server's times decide, whatever the table says
}

// ---- what both share ----

void FirstRechargeBase::SendGetData() { Request(Names().Info).Loading().Send({this, &FirstRechargeBase::OnTiers}); }

void FirstRechargeBase::SendGetReward() {
    // A press without a finished, unclaimed tier is dropped here, so callers needn't check first.
    if (!CurrentModel || CurrentModel->Rs != EnumFirstRechargeRewardType::CompleteNotReward) return;
    Request(Names().Reward)
        .PutInt("id", CurrentModel->Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &FirstRechargeBase::OnReward}));
}

void FirstRechargeBase::OnTiers(const SFSObject& reply) {
    RefList<FirstRechargeModel> tiers;
    reply.Take("ia", tiers);
    CurrentModel = nullptr;
    // Ends at the first tier with S set that isn't Rewarded: of Rewarded, CompleteNotReward and a
    // third, the second is chosen. If all of them are Rewarded, the last one stays, and OnReward
    // reads that as the end.
    for (const Ref<FirstRechargeModel>& tier : tiers)
        if (tier->S && (!CurrentModel || CurrentModel->Rs == EnumFirstRechargeRewardType::Rewarded))
            CurrentModel = tier;
    // With no such tier the dot and Info.Ci keep their values, but observers are still told.
    if (CurrentModel) {
        Info.Ci = std::to_string(CurrentModel->Id);
        BoolNotify().SetValue(CurrentModel->Rs == EnumFirstRechargeRewardType::CompleteNotReward);
    }
    ModelChanged.OnNext();
}

void FirstRechargeBase::OnReward(const SFSObject& reply) {
    if (const SFSObject record = reply.GetSFSObject("hi"))
        if (const Ptr<HeroCardInfo> hero = OwnHeroes().UpdateHeroInfo(record)) ShowGot(hero);
    // Must come before the check, which reads the CurrentModel that this call sets from the same
    // reply.
    OnTiers(reply);
    if (CurrentModel && CurrentModel->Rs != EnumFirstRechargeRewardType::Rewarded) return;
    OnAllRewarded();
    AllClaimed.OnNext();
}

void FirstRechargeBase::OnAllRewarded() {
    Info.AllRewarded = true;
    RemoveEntryIcon();
}

void FirstRechargeBase::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    if (State() != EnumActivityState::Open || !data.ContainsKey(Names().WaitsKey)) return;
    const bool isCard = pack.Type == EnumIapType::MonthCard;  // whose "rs" may be about its own discount
    if (!isCard) BoolNotify().SetValue(data.EnsureGetBool(Names().WaitsKey));
    // For a card the dot has to come from a fresh request; for other packs the key has just set
    // it, and the tiers are fetched only while someone observes them.
    if (isCard || ModelChanged.HasObservers()) SendGetData();
}

// ---- the first one ----

const FirstRechargeBase::ServerNames& FirstRechargeActivity::Names() const {
    // Static, because the caller gets a reference that must outlive this call.
    static constexpr ServerNames names{"first.charge.info", "first.charge.reward", "rs"};
    return names;
}

void FirstRechargeActivity::ShowGot(const Ptr<HeroCardInfo>& hero) { Systems().Hero()->ShowGetHeroView({hero}); }

void FirstRechargeActivity::OnAllSystemInitEnd() {
    FirstRechargeBase::OnAllSystemInitEnd();
    // After a short loss of the line he may have claimed everything already.
    if (!CanShow() || Info.AllRewarded) return;
    ShowEntryIcon("icon_first_recharge", Lang::GetString("first_recharge_icon"), [] { FirstRechargeView::Open(); });
}

void FirstRechargeActivity::OnExitState(EnumActivityState state) {
    if (state == EnumActivityState::Open) OnAllRewarded();  // unclaimed rewards come by mail
}

// ---- the Christmas one ----

const FirstRechargeBase::ServerNames& ChristmasFirstRechargeActivity::Names() const {
    static constexpr ServerNames names{"christmas.first.charge.info", "christmas.first.charge.reward", "bulb"};
    return names;
}

std::string ChristmasFirstRechargeActivity::GetTipStr() { return Lang::GetString("first_recharge_tip"); }

EnumActivityState ChristmasFirstRechargeActivity::GetCustomizedState() {
    // Once everything is claimed the event ends at once, ahead of its schedule.
    return Info.AllRewarded ? EnumActivityState::End : FirstRechargeBase::GetCustomizedState();
}

}  // namespace FirstRecharge
