#pragma once
// "Membership": a pack that brings effects, a daily present, a shop and cheaper packs for some weeks. Players who have
// bought a lot are diamond members, and find more in the shop.

#include <map>

#include "activities/framework/GameActivity.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"

namespace Members {

enum class VipType : int32_t { NoVip = -1, NormalVip = 0, DiamondVip = 1 };

class ActivityVipInfo : public ActivityInfo {
public:
    ReactiveProperty<int64_t> VipEndTime;  // world milliseconds; 0 for no membership
    std::string VipExchangeId;             // the pack's
    int32_t Day = 0;                       // length of a membership in days
    OrderedMap<int32_t, int32_t> Effects;  // active while he is a member
    std::map<VipType, int32_t> VipConfig;  // points needed for each type
    ReactiveProperty<int32_t> VipPoint;

    bool IsActivityVip() const;  // he is a member now
    bool IsShowDiamond() const { return VipConfig.contains(VipType::DiamondVip); }
    bool IsDiamondVip() const;
    int32_t GetCfgDiamondPoint() const;
    Ref<GoldExchangeItem> VipExchangeItem() const;  // null if the catalogue doesn't have it
    void ExtraParse(const SFSObject& data);         // for all data that contain something about the membership
};

struct ActivityVipShopItemModel : ISFSModel {
    enum class Money : int32_t { Coin = 1, Point = 2 };  // gold, vouchers

    int32_t ID = 0, ItemID = 0, Count = 0;
    int32_t InitPrice = 0, CurPrice = 0;
    int32_t Discount = 100;  // per cent of the full price to pay
    Money MoneyType = Money::Coin;
    int32_t BuyCount = -1, TotalBuyCount = 0;  // purchases that are left (-1: any number), and allowed

    void ParseFrom(const SFSObject& data) override;
    Ref<ItemPresenterInfo> GetItemInfo() const;  // includes its sale data, for the usual window
};

struct ActivityVipShopModel {
    int64_t NextRefreshTime = 0;  // world milliseconds
    RefList<ActivityVipShopItemModel> Items, DiamondItems;

    void ParseFrom(const SFSObject& data);
};

class ActivityVip : public GameActivity<ActivityVipInfo>, public ISystemEffectProviderInterface {
public:
    using GameActivity::GameActivity;

    bool HasWelfare = false;  // he can claim today's present
    ItemPresenterInfoList WelfareItems;
    ActivityVipShopModel Shop;
    Subject<> PanelChanged, ShopChanged;

    void CmdGetPanelData();
    void CmdGetShopData();
    void CmdRefreshShopData();  // new goods before their time, for which live servers may take gold; nothing calls it
    void SendGetWelfare(Callback<> onClaimed);

    // Returns true if it asks him to become a member; the callback is called after the purchase. Returns false for
    // members, and while the membership isn't sold.
    bool NeedGoBuyVip(const std::string& prompt, Callback<> buySuccess);
    void GoBuyVip(Callback<> buySuccess = nullptr);
    bool IsOver() const;  // never while he is a member: see ExtraParse

    std::string Name() const override { return "ActivityVip"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

    void OnCreate() override;
    void OnParseInitData(const SFSObject& data) override;
    void OnRenewInitData(const SFSObject& data) override { OnParseInitData(data); }
    bool HearsBulbPush() const override { return false; }  // the login's data and its own replies light its dot
    void OnAddPushCommandHandler() override;
    void OnAllSystemInitEnd() override;
    void OnExitState(EnumActivityState state) override;
    void OnNewDay() override;
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
    void OnShop(const SFSObject& reply);

    Callback<> mOnBought;  // once, when he has become a member
};

}  // namespace Members
