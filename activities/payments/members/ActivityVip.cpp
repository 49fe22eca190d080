/*
 * Keeps the state of the membership and exchanges it with the server. The initial data, the pushes
 * and the replies for panel and shop all pass through ExtraParse, which merges them into Info. The
 * reply handlers then fill in their own part and raise PanelChanged or ShopChanged, on which open
 * views redraw. Buying starts in GoBuyVip, which stores a callback, and ends in HandlePurchase,
 * which runs it and asks for new panel data.
 */
#include "activities/payments/members/ActivityVip.h"

#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/members/ActivityVipView.h"
#include "activities/payments/members/MemberActivity.h"
#include "app/localization/Lang.h"
#include "city/items/ShopSaleConfig.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

// ---- what the shop asks ----

bool MemberActivity::IsActivityVip() {
    // False also while there is no such activity, so the shop needn't check for that itself.
    const auto activity = GetActivity<Members::ActivityVip>();
    return activity && activity->Info.IsActivityVip();
}

bool MemberActivity::IsDiamondVip() {
    const auto activity = GetActivity<Members::ActivityVip>();
    return activity && activity->Info.IsDiamondVip();
}

void MemberActivity::OpenActivityView() { Members::ActivityVipView::Open(); }

namespace Members {

ACTIVITY_MAKER(ActivityVip)

// ---- the membership ----

bool ActivityVipInfo::IsActivityVip() const {
    // The end itself no longer counts: with an end of 90000 he is a member at 89999, but not at
    // 90000. An end of 0 is always past.
    return TimeHelper::GetWorldTimestampInMilliSec() < static_cast<double>(VipEndTime.Value());
}

bool ActivityVipInfo::IsDiamondVip() const {
    // IsShowDiamond has to be tested too: without a diamond level GetCfgDiamondPoint returns 0,
    // and any member with 0 points would pass.
    return IsActivityVip() && IsShowDiamond() && VipPoint.Value() >= GetCfgDiamondPoint();
}

int32_t ActivityVipInfo::GetCfgDiamondPoint() const {
    const auto found = VipConfig.find(VipType::DiamondVip);
    return found == VipConfig.end() ? 0 : found->second;
}

Ref<GoldExchangeItem> ActivityVipInfo::VipExchangeItem() const { return PackOffer{.PackId = VipExchangeId}.Pack(); }

void ActivityVipInfo::ExtraParse(const SFSObject& data) {
    data.Take("et", VipEndTime).Take("score", VipPoint).Take("day", Day);
    // A pack that isn't in the catalogue replaces none that is.
    const std::string pack = data.EnsureGetUtfString("e_id");
    // An empty id changes nothing. An unknown id is taken only while the present one isn't found
    // either, so VipExchangeItem can still return null and callers must check it.
    if (!pack.empty() && (PackOffer{.PackId = pack}.Pack() || !VipExchangeItem())) VipExchangeId = pack;
    // EndTime is in seconds, VipEndTime in milliseconds. A membership until 90000 ms raises an
    // EndTime of 60 to 90, but leaves one of 120 as it is.
    EndTime = std::max(EndTime, VipEndTime.Value() / 1000);  // for members, the event lasts as long as their membership
    if (data.ContainsKey("level")) {
        // Unlike the effects, levels are replaced as a whole: a type missing from the new list is
        // gone, and without DiamondVip nobody is a diamond member.
        VipConfig.clear();
        for (const SFSObject& level : data.GetSFSArray("level").Objects())
            VipConfig[static_cast<VipType>(level.EnsureGetInt("type"))] = level.EnsureGetInt("score");
    }
    // Effects that aren't listed keep their values: a push may name only those that have changed.
    for (const SFSObject& effect : data.GetSFSArray("effects").Objects())
        if (const int32_t id = effect.EnsureGetUtfStringAsInt("e_id", 0); id > 0)
            Effects[id] = effect.EnsureGetInt("ev");
    // The same data may also tell what he can spend now.
    CurrentPlayerModel& player = Me();
    data.Take("gold", player.Gold).Take("points", player.ToyPoints);
}

EffectValue ActivityVip::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    // Asked at each call, so the effects stop with the membership without any message, though
    // Info.Effects keeps their values.
    if (!Info.IsActivityVip()) return {};
    return EffectValue(double(Info.Effects.Get(static_cast<int32_t>(effect))));
}

// ---- its shop ----

void ActivityVipShopItemModel::ParseFrom(const SFSObject& data) {
    data.Take("id", ID).Take("item_id", ItemID).Take("count", Count).Take("op", InitPrice).Take("np", CurPrice);
    // "r_num" is what he may still buy, not what he has bought: 2 with an "a_num" of 5 means three
    // are gone.
    data.Take("discount", Discount).Take("type", MoneyType).Take("r_num", BuyCount).Take("a_num", TotalBuyCount);
}

Ref<ItemPresenterInfo> ActivityVipShopItemModel::GetItemInfo() const {
    const Ref<ItemPresenterInfo> info = RewardItemFactory::CreateRewardItem(ItemID, Count);
    // A reference into the new item, so everything below is written to the item's own sale data.
    ShopSaleConfig& sale = *info->SaleConfig();
    sale.SetHotGroup(EnumHotGroup::Hot_V2_Server);
    // The id of the offer, which is not the ItemID that the item was made from.
    sale.ShopingId = ID;
    sale.MaxLimit.SetValue(TotalBuyCount);
    sale.CurLimit.SetValue(BuyCount);
    sale.OriginPrice = InitPrice;
    sale.SetDiscountPrice(CurPrice);
    // Every type but Coin is paid in vouchers.
    sale.Currency = MoneyType == Money::Coin ? ShopSaleConfig::EnumTradeCurrency::Gold
                                             : ShopSaleConfig::EnumTradeCurrency::ToyPoints;
    // 0 is a limit as well, namely sold out; only a negative count means there is none.
    sale.IsLimit = BuyCount >= 0;
    return info;
}

void ActivityVipShopModel::ParseFrom(const SFSObject& data) {
    data.Take("r_time", NextRefreshTime).Take("gifts", Items).Take("gifts1", DiamondItems);
}

// ---- requests ----

void ActivityVip::CmdGetPanelData() {
    Request("get.member.activity.info").Loading().Send({this, &ActivityVip::OnData});
}

void ActivityVip::OnData(const SFSObject& reply) {
    Info.ExtraParse(reply);
    // The fields are set before the two notifications below, since listeners read them from here.
    reply.Read("welfare", HasWelfare);
    WelfareItems = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("rwd"));
    BoolNotify().SetValue(HasWelfare);
    PanelChanged.OnNext();
}

void ActivityVip::CmdGetShopData() { Request("get.member.shop.info").Loading().Send({this, &ActivityVip::OnShop}); }
void ActivityVip::CmdRefreshShopData() { Request("refresh.member.shop").Waiting().Send({this, &ActivityVip::OnShop}); }

void ActivityVip::OnShop(const SFSObject& reply) {
    Info.ExtraParse(reply);
    // Starts from an empty shop, so nothing of the last one can remain if the reply leaves it out.
    Shop = {};
    Shop.ParseFrom(reply);
    ShopChanged.OnNext();
}

void ActivityVip::SendGetWelfare(Callback<> onClaimed) {
    // HasWelfare isn't touched here: the panel data requested after the claim bring its new value,
    // and PanelChanged with it.
    const auto claimed = [this, onClaimed] {
        onClaimed();
        CmdGetPanelData();
    };
    Request("get.member.welfare")
        .Waiting()
        .Send(Rewarding("rwd", {this, claimed}, EnumRewardAlertType::ShowRewardList));
}

// ---- becoming a member ----

bool ActivityVip::IsOver() const { return Info.EndTime <= TimeHelper::GetWorldTimestampInSec(); }

bool ActivityVip::NeedGoBuyVip(const std::string& prompt, Callback<> buySuccess) {
    // False tells the caller to go on with what he wanted. The pack is checked first so that
    // nobody is asked about a membership that GoBuyVip couldn't offer.
    if (Info.IsActivityVip() || !Info.VipExchangeItem()) return false;
    UIManager::CreateConfirmAlert(prompt, {this, [this, buySuccess] { GoBuyVip(buySuccess); }});
    return true;
}

void ActivityVip::GoBuyVip(Callback<> buySuccess) {
    // Replaced before any check, so a call without a callback also drops one left by an earlier
    // attempt that didn't end in a purchase.
    mOnBought = std::move(buySuccess);
    if (IsOver()) return ToastOf("blog_event_end_text");
    // The alert's callback holds this pack, so he pays for the one whose price he saw even if
    // VipExchangeId changes meanwhile.
    const Ref<GoldExchangeItem> pack = Info.VipExchangeItem();
    if (Info.IsActivityVip() || !pack) return;
    // Asks even after the question of NeedGoBuyVip: only this one names the price.
    // "{1}: {0}. Do you want to become a member?", "Membership"
    UIManager::CreateConfirmAlert(
        Lang::GetString("Huiyuan_29", pack->DisplayDollarDiscount(), Lang::GetString("Huiyuan_2")),
        [pack] { IAPShopHandler::PaymentRequest(pack); });
}

void ActivityVip::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    if (pack.Id != Info.VipExchangeId) return;
    UIManager::CreateConfirmAlert(Lang::GetString("Huiyuan_30"));  // "You are a member now."
    // Emptied before it is called, so it runs once, and a callback that starts another purchase
    // can store a new one.
    std::exchange(mOnBought, nullptr)();
    CmdGetPanelData();  // he may have bought it in the shop
}

// ---- its life ----

void ActivityVip::OnCreate() {
    GameActivity::OnCreate();
    // From here on GetEffectValue can be asked for the effects of the membership.
    ProvideEffects(SystemEffectType::VipActivityEffect, Ref(this));
}

void ActivityVip::OnParseInitData(const SFSObject& data) {
    // Here the fields lie one level down, in "member_act"; pushes and replies have them at the
    // top.
    if (const SFSObject member = data.GetSFSObject("member_act")) Info.ExtraParse(member);
}

void ActivityVip::OnAddPushCommandHandler() {
    // Merges only; PanelChanged and ShopChanged are raised by replies.
    AddPushHandler("member.game.effect.push", {this, [this](const SFSObject& data) { Info.ExtraParse(data); }});
}

void ActivityVip::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    if (!CanShow()) return;
    ShowEntryIcon("icon_vip_activity", Lang::GetString(Info.Name), &ActivityVipView::Open);
}

void ActivityVip::OnExitState(EnumActivityState state) { RemoveEntryIcon(); }

// Members get a present each day.
void ActivityVip::OnNewDay() {
    // Lights the dot without asking the server. HasWelfare keeps its value until the next panel
    // data.
    if (Info.IsActivityVip()) BoolNotify().SetValue(true);
}

// "Members have special effects, a present each..."
std::string ActivityVip::GetTipStr() { return Lang::GetString("Huiyuan_25", /*dayOfRenewal=*/Info.Day + 1); }

}  // namespace Members
