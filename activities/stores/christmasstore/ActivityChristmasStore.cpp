/*
 * Keeps the state of the store and exchanges it with the server. The panel reply fills PanelModel
 * as a whole, while purchases, claims and pushes change parts of it; each of these ends by raising
 * PanelChanged, on which the page redraws. PanelModel is null at first, so code that can run early
 * has to check it. The effects that count for the player live apart from the panel in
 * mEffectValues, which the activity's info and a push feed and GetEffectValue reads.
 */
#include "activities/stores/christmasstore/ActivityChristmasStore.h"

#include "activities/common/stores/PackButton.h"
#include "activities/stores/christmasstore/ActivityChristmasStoreView.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace ChristmasStore {

ACTIVITY_MAKER(ActivityChristmasStore, ActivityChristmasStoreView)

namespace {

// An entry whose id isn't a number is skipped. A repeated id keeps its first place but takes the
// last value: 5:10, 7:3, 5:20 gives 5:20, 7:3.
Effects EffectsIn(const SFSObject& data) {
    Effects effects;
    for (const SFSObject& each : data.GetSFSArray("e").Objects()) {
        const std::optional<int32_t> id = ParseNumber<int32_t>(each.EnsureGetUtfString("i"));
        if (!id) continue;
        const auto value = static_cast<float>(each.EnsureGetInt("v"));
        const auto known = std::ranges::find(effects, GameEffect{*id}, &Effects::value_type::first);
        if (known == effects.end())
            effects.emplace_back(GameEffect{*id}, value);
        else
            known->second = value;
    }
    return effects;
}

std::string PackIn(const SFSObject& data, const char* key) {
    const PackOffer offer{.PackId = data.EnsureGetUtfString(key)};
    // Since an unknown pack becomes an empty id, the page can tell from the id alone whether to
    // show a price or a button.
    return offer.Pack() ? offer.PackId : "";
}

}  // namespace

void ActivityChristmasStorePanelModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    IsVip = data.EnsureGetInt("vip_f") == 1;
    HasWelfare = data.EnsureGetInt("d_f") == 1;
    HasVipGift = data.EnsureGetInt("vip_d") == 1;
    VipIap = PackIn(data, "v_e");
    GiftIap = PackIn(data, "v_d_e");
    // Read before the goods, because both lists are built with this coin. An id that isn't a
    // number leaves the coin of the previous reply in place.
    CoinId = ParseNumber<int32_t>(data.EnsureGetUtfString("item_id")).value_or(CoinId);
    // This replaces the whole list, whereas TakeEffects merges into what is there.
    Effects = EffectsIn(data);
    using Goods = ActivityChristmasStoreCellModel;
    Goods::AddStoreCell(data, "v_s", ActivityChristmasStore::Vip, CoinId, VipStoreModels);
    Goods::AddStoreCell(data, "c_s", ActivityChristmasStore::Normal, CoinId, NormalStoreModels);
}

// ---- what festivals change ----

// In China the anniversary has texts of its own. Live servers may switch them on; our own content has none of them.
bool ActivityChristmasStore::HasChineseTexts() const {
    return Tuning().Switch.ClientSwitches.AnniversaryCn && Info.Festival == "Anniversay";
}

std::string ActivityChristmasStore::GetLangString(const std::string& key) const {
    // For the anniversary in China, "shengdanshangdian_3" is looked up as
    // "shengdanshangdian_3_Anniversay_cn". The spelling of the suffix is part of the key.
    return HasChineseTexts() ? Lang::GetString(key + "_Anniversay_cn") : SkinViewExtends::GetLangString(*this, key);
}

void ActivityChristmasStore::UseFestivalSkin(const SFSObject& data) {
    if (!data.ContainsKey("festival")) return;
    Info.Festival = data.EnsureGetUtfString("festival");
    if (Info.Festival.empty()) return;
    SkinViewExtends::InitSkinTools(*this, Info);
    if (!Info.HasLocalSkinConfig()) return;
    // The names are replaced in place, so they must have been parsed before;
    // OnParseActivityInfoData therefore calls the base class first.
    for (std::string* name : {&Info.DisplaySkinIcon, &Info.Name, &Info.DisplayPoster}) *name = GetSkinString(*name);
    if (HasChineseTexts()) Info.Name += "_cn";  // it has got "_Anniversay" above
}

// ---- requests ----

void ActivityChristmasStore::CmdGetPanelData() {
    const auto onPanel = [this](const SFSObject& reply) {
        // Later replies are parsed into the same model, which is what lets ParseFrom fall back on
        // the old coin.
        if (!PanelModel) PanelModel.emplace();
        PanelModel->ParseFrom(reply);
        BoolNotify().SetValue(PanelModel->HasWelfare);
        PanelChanged.OnNext();
    };
    Request("christmas.2018.store.panel.get").Loading().Send({this, onPanel});
}

void ActivityChristmasStore::CmdGetWelfare() {
    const auto onClaimed = [this] {
        // PanelModel isn't checked here: a claim may only be sent once there is a panel, and
        // OnClickDailyGift sees to that. Clearing the flag locally saves another request for the
        // panel.
        PanelModel->HasWelfare = false;
        BoolNotify().SetValue(false);
        PanelChanged.OnNext();
    };
    Request("christmas.2019.free.daily.rwd.get")
        .Waiting()
        .Send(Rewarding("r", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

void ActivityChristmasStore::TakeStore(const SFSObject& data, int32_t storeType) {
    // The push for the pass's goods can come before the first panel. The model then holds only
    // these goods, with its flags at their defaults, until the panel's reply arrives.
    if (!PanelModel) PanelModel.emplace();
    // Any type other than Normal ends up in the list for owners of the pass.
    auto& goods = storeType == Normal ? PanelModel->NormalStoreModels : PanelModel->VipStoreModels;
    ActivityChristmasStoreCellModel::AddStoreCell(data, "s", storeType, PanelModel->CoinId, goods);
    PanelChanged.OnNext();
}

void ActivityChristmasStore::CmdBuy(const ActivityChristmasStoreCellModel& goods, int32_t count,
                                    Callback<bool> callback) {
    // The callback is copied because the reply comes after CmdBuy has returned. The goods are only
    // read while the request is put together, so that reference needn't live longer than the call.
    const auto onBought = [this, callback](const SFSObject& reply) {
        // The coins are booked before TakeStore raises PanelChanged, so the page redraws with the
        // new balance.
        if (const SFSObject coins = reply.GetSFSObject("item")) Bag().HandleUpdateResAndItem(coins);
        Rewarding("rwd", nullptr, EnumRewardAlertType::None)(reply);  // the window where he buys shows them
        // The list to renew is named by the reply, not by the goods that were bought.
        TakeStore(reply, reply.EnsureGetInt("t"));
        callback(true);
    };
    Request("christmas.2019.store.buy")
        .PutInt("t", goods.StoreType)
        .PutUtfString("id", goods.ConfigId)
        .PutInt("c", count)
        .Waiting()
        .OnError(StoreGoods::NotBought(callback))
        .Send({this, onBought});
}

// ---- packs ----

void ActivityChristmasStore::CmdBuyVip() {
    if (!PanelModel || PanelModel->IsVip) return;
    const PackOffer pass{.PackId = PanelModel->VipIap};
    if (!pass.Pack()) return;
    // "Buy the store's pass for {0}?"
    const std::string question = Format(GetLangString("shengdanshangdian_21"), pass.PriceIn(ActivityType()).Now);
    // The offer is captured by value, so a panel that arrives while the question is open can't
    // change what is bought.
    UIManager::CreateConfirmAlert(question, [pass] { pass.Buy(); });
}

void ActivityChristmasStore::OperatorBuyVipGift() {
    const Ref<GoldExchangeItem> gift = PanelModel ? PackOffer{.PackId = PanelModel->GiftIap}.Pack() : nullptr;
    // A gift that isn't null implies that there is a panel, which is why gift has to be tested
    // first.
    if (gift && PanelModel->HasVipGift) Systems().IAP()->ShowIAPBlackBoxView({gift});
}

void ActivityChristmasStore::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    // Other packs are ignored. The gift pack isn't handled here either: its push clears
    // HasVipGift.
    if (!PanelModel || PanelModel->VipIap != pack.Id) return;
    // IsVip stays false until this reply arrives; nothing sets it locally.
    CmdGetPanelData();
    UIManager::CreateConfirmAlert(GetLangString("shengdanshangdian_22"));  // "The store's pass is yours now."
}

// ---- its life ----

EffectValue ActivityChristmasStore::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    // The values stay stored after the event has ended, so this check is what stops them from
    // counting.
    return State() == EnumActivityState::End ? EffectValue() : EffectValue(double{mEffectValues.Get(effect)});
}

void ActivityChristmasStore::OnCreate() {
    GameActivity::OnCreate();
    ProvideEffects(SystemEffectType::ChristmasStore, Ref(this));
}

// Effects that aren't listed keep their values: the push may name only those that have changed.
void ActivityChristmasStore::TakeEffects(const SFSObject& data) {
    // With 5:10 and 7:3 held, a push of 5:20 leaves 5:20 and 7:3. Nothing is removed here.
    for (const auto& [effect, value] : EffectsIn(data)) mEffectValues[effect] = value;
}

void ActivityChristmasStore::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    TakeEffects(data);
    if (Info.Skin == Info.HasSkin) UseFestivalSkin(data);
}

void ActivityChristmasStore::OnAddPushCommandHandler() {
    const auto onGiftBought = [this] {
        // Without a panel there is no flag to clear; the first reply brings its own.
        if (!PanelModel) return;
        PanelModel->HasVipGift = false;
        PanelChanged.OnNext();
    };
    AddPushHandler("push.christmas.2019.vip.exchange", {this, onGiftBought});
    AddPushHandler("push.christmas.2019.store.effect", {this, &ActivityChristmasStore::TakeEffects});
    AddPushHandler("push.christmas.2019.vip.store.info",
                   {this, [this](const SFSObject& push) { TakeStore(push, Vip); }});
}

// Each day has another gift.
void ActivityChristmasStore::OnNewDay() { BoolNotify().SetValue(true); }

}  // namespace ChristmasStore
