/*
 * Sells a jump to a given level of the main building or VIP and applies what the server grants for
 * it. GetViewData fetches the entries, sorts them and announces them through ModelsChanged;
 * GetShowList then picks those that fit his level and relies on that order. A purchase with items
 * is answered directly, one with money by a push, and both end in HandleLeapUpgradeResult. That
 * handler books the payment and rewards, raises the level and asks for fresh entries if the page
 * is open.
 */
#include "activities/payments/leapupgrade/LeapUpgrade.h"

#include "activities/payments/leapupgrade/LeapUpgradeView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/RaiseBuilding.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "progression/vip/VipDataProvider.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

namespace LeapUpgrades {

ACTIVITY_MAKER(LeapUpgrade, LeapUpgradeView)

// ---- an entry ----

void LeapUpgradeModel::ParseFrom(const SFSObject& data) {
    // The IDs for both ways to pay are read regardless of PayType; the view uses the ones that fit
    // it.
    data.Take("id", Id).Take("t", UpgradeType).Take("p_t", PayType).Take("e_id", IapId);
    data.Take("max_lv", MaxLv).Take("min_lv", MinLv).Take("aim_lv", TargetLv);
    data.Take("c_f", IsBought).Take("s_r", StillShowRwd);
    // The price is accepted only as exactly one pair of item and number. Otherwise ItemId and
    // ItemNum keep their values, 0 in a new model.
    if (const auto price = ParsePairs(data.EnsureGetUtfString("item")); price.size() == 1)
        std::tie(ItemId, ItemNum) = price[0];
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

int32_t LeapUpgradeModel::GetCurLv() const {
    switch (UpgradeType) {
        case EnumLeapUpgradeType::HQ: return BaseLevel();
        case EnumLeapUpgradeType::VIP: return VipData().VipLevel.Value();
    }
    // Reached for a type that the client doesn't know. With level 0, such an entry counts as not
    // reached for any positive TargetLv.
    return 0;
}

// After a purchase the server's flag decides. Before it, the rewards appear only for a player who
// has the level already and so can't gain from the leap.
bool LeapUpgradeModel::NeedShowRwd() const { return IsBought ? StillShowRwd : IsReached() && !Rwd.empty(); }

std::string LeapUpgradeModel::GetTipStr() const {
    // With a target of 18, level 16 gets the offer and level 18 the text about the rewards. After
    // a purchase the offer text returns as soon as the rewards are no longer shown.
    const bool isOffer = !IsReached() || (IsBought && !StillShowRwd);
    switch (UpgradeType) {
        // "Your Command Centre rises to level {0} at once!", "Your Command Centre has reached level {0}..."
        case EnumLeapUpgradeType::HQ: return Lang::GetString(isOffer ? 165929 : 165927, TargetLv);
        // "Your VIP level rises to {0} at once!", "You have reached VIP level {0}. Take these..."
        case EnumLeapUpgradeType::VIP: return Lang::GetString(isOffer ? 165930 : 165928, TargetLv);
    }
    return "";
}

// ---- the event ----

std::string LeapUpgrade::GetTipStr() {
    // The first entry speaks for the whole event. While the list is still empty, the text for the
    // main building is used.
    const bool isForVip = !LeapUpgradeModels.empty() && LeapUpgradeModels[0]->UpgradeType != EnumLeapUpgradeType::HQ;
    return Lang::GetString(isForVip ? "level_up_vip" : "165932");  // "Buy a leap, and your Command Centre rises at..."
}

void LeapUpgrade::OnAddPushCommandHandler() {
    // Purchases with money are reported here, and the push can arrive with the page closed.
    AddPushHandler("push.leap.upgrade.info.after.exchange", {this, &LeapUpgrade::HandleLeapUpgradeResult});
}

// Below the first entry's levels he sees none, above the last entry's he sees all. Between them he sees the entries
// whose levels he has reached or passed; one without a MaxLv counts as passed.
RefList<LeapUpgradeModel> LeapUpgrade::GetShowList() const {
    if (LeapUpgradeModels.empty() || LeapUpgradeModels[0]->GetCurLv() < LeapUpgradeModels[0]->MinLv) return {};
    const LeapUpgradeModel& lastEntry = *LeapUpgradeModels.back();
    // Strictly above: at exactly the last MaxLv the filter below still decides.
    if (lastEntry.GetCurLv() > lastEntry.MaxLv) return LeapUpgradeModels;
    RefList<LeapUpgradeModel> entries = LeapUpgradeModels;
    // At level 12, entries for 1 to 9 and 10 to 14 stay, and one for 15 to 20 goes. If that last
    // one had a MaxLv of 0, min(15, 0) would be 0 and it would stay.
    std::erase_if(entries, [](const auto& entry) { return entry->GetCurLv() < std::min(entry->MinLv, entry->MaxLv); });
    return entries;
}

// ---- requests ----

void LeapUpgrade::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("array", LeapUpgradeModels);
        // GetShowList takes the first and last entries as the lowest and highest, so the sorting
        // must be done before ModelsChanged makes the view call it.
        SortByKey(LeapUpgradeModels, [](const auto& entry) { return entry->TargetLv; });
        ModelsChanged.OnNext();
    };
    Request("leap.upgrade.panel.get").Loading().Send({this, onPanel});
}

// Here the reply itself is the result, so no push is needed.
void LeapUpgrade::BuyIapByItem(const std::string& leapUpgradeId) {
    Request("leap.upgrade.pay.item")
        .PutUtfString("id", leapUpgradeId)
        .Waiting()
        .Send({this, &LeapUpgrade::HandleLeapUpgradeResult});
}

// The reply merely confirms the announcement and its content isn't used. The callback then starts
// the payment.
void LeapUpgrade::BuyIapByMoney(const std::string& leapUpgradeId, Callback<> callback) {
    Request("leap.upgrade.pay.order.info")
        .PutUtfString("id", leapUpgradeId)
        .LeadsOn()
        .Send([callback](const SFSObject&) { callback(); });
}

// ---- what he has got ----

namespace {

// `points`: all that he has now, not only the new ones.
void RaiseVip(int64_t points) {
    // Wraps the total in the form of a VIP item's reply: 500 points become {"vip": {"score":
    // 500}}. This way the VIP data is updated along its usual path.
    SFSObject vip, told;
    vip.Put("score", points);
    told.Put("vip", vip);
    VipData().OnReceiveActiveVipWithItem(told);
}

// `building` may be empty; then the level is all there is to go by.
void RaiseMainBuilding(const SFSObject& building, int32_t level) {
    BuildingSystem& city = *Systems().Building();
    const Ref<BuildingModel> model = city.DataProvider().getMaxLvBuildByType(EnumBuildingType::MAIN);
    // Done before the checks, so he is back at the main screen even if nothing can be raised.
    UIManager::BackToUIMain();
    if (!model || !RaiseBuilding(model, building, level)) return;
    const Ptr<BuildingLogic> logic = city.LogicCtrl().GetBuildingLogicByUuid(model->UUID);
    // The home scene or the building's logic may be absent; the level has been raised by then, and
    // just the camera move is dropped.
    if (const Ptr<HomeLayer> home = city.LogicCtrl().Home(); home && logic)
        home->FocusBuilding(*logic, /*tweenAnim=*/true);
}

void RaiseTo(EnumLeapUpgradeType type, const SFSObject& data) {
    // The field alone isn't enough: a message for the main building may carry a v_p of 0, which
    // would otherwise be taken as his VIP total.
    if (type == EnumLeapUpgradeType::VIP && data.ContainsKey("v_p")) RaiseVip(data.EnsureGetLong("v_p"));
    if (type != EnumLeapUpgradeType::HQ || !data.ContainsKey("lv")) return;
    const SFSObject building = data.GetSFSObject("itemObj");
    RaiseMainBuilding(building ? building : SFSObject(), data.EnsureGetInt("lv"));
}

}  // namespace

// Each part of the message is optional. The request for new entries comes last, when the levels
// against which GetShowList filters have been raised.
void LeapUpgrade::HandleLeapUpgradeResult(const SFSObject& data) {
    if (const SFSObject paid = data.GetSFSObject("item_info")) Bag().HandleUpdateResAndItem(paid);
    if (const SFSArray rewards = data.GetSFSArray("rwd"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
    // Tests for presence first, because 0 is a valid type (HQ): a missing "t" read as 0 would be
    // taken for the main building.
    if (const SFSValue type = data.GetData("t")) RaiseTo(EnumLeapUpgradeType{type.ToInt()}, data);
    if (Page()) GetViewData();
}

}  // namespace LeapUpgrades
