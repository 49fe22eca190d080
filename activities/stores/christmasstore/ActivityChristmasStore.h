#pragma once
// "Christmas Store": two lists of goods for the event's coin. One of them is only for owners of its pass, which also
// has effects. Other festivals use it with their own texts and pictures.

#include "activities/common/stores/ChristmasStoreCells.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/GameActivity.h"
#include "effects/EffectProviders.h"

struct PackOffer;

namespace ChristmasStore {

using Effects = std::vector<std::pair<GameEffect, float>>;  // each once, in the server's order

struct ActivityChristmasStorePanelModel {
    void ParseFrom(const SFSObject& data);

    bool IsVip = false;           // he has the pass
    bool HasWelfare = false;      // he can claim today's gift
    bool HasVipGift = false;      // the pass lets him buy the gift pack
    std::string VipIap, GiftIap;  // ids of packs; empty for one that the catalogue lacks
    int32_t CoinId = 0;
    ChristmasStore::Effects Effects;
    RefList<ActivityChristmasStoreCellModel> NormalStoreModels, VipStoreModels;
};

class ActivityChristmasStore : public GameActivity<DefaultSkinActivityInfo>,
                               public ISystemEffectProviderInterface,
                               public ISkinTools {
public:
    using GameActivity::GameActivity;
    enum StoreType : int32_t { Normal = 0, Vip = 1 };

    std::optional<ActivityChristmasStorePanelModel> PanelModel;  // null until the first reply
    Subject<> PanelChanged;

    std::string GetLangString(const std::string& key) const;  // the festival's version of the text, if it has one
    std::string GetSkinString(const std::string& name) const { return SkinViewExtends::GetSkinString(*this, name); }

    // ---- requests ----
    void CmdGetPanelData();
    void CmdGetWelfare();  // claims today's gift
    void CmdBuy(const ActivityChristmasStoreCellModel& goods, int32_t count, Callback<bool> callback);

    // ---- packs ----
    void CmdBuyVip();           // asks first
    void OperatorBuyVipGift();  // offers the gift pack, if the pass lets him buy it

    // ---- the effects that it adds ----
    std::string Name() const override { return ""; }  // only a debug report would show it
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

    std::string GetTipStr() override { return GetLangString("shengdanshangdian_20"); }  // "Spend Bright Stars here..."
    void OnCreate() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { TakeEffects(element); }
    bool HearsBulbPush() const override { return false; }  // the dot only shows the daily gift
    void OnAddPushCommandHandler() override;
    void OnNewDay() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    bool HasChineseTexts() const;
    void UseFestivalSkin(const SFSObject& data);
    void TakeEffects(const SFSObject& data);
    void TakeStore(const SFSObject& data, int32_t storeType);

    OrderedMap<GameEffect, float> mEffectValues;  // those that he has; the panel lists what the pass brings
};

}  // namespace ChristmasStore
