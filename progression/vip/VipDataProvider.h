#pragma once
// The player's VIP level, how long it is active, and what it brings while it is.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

class VipBoxInfo;
class VipSystem;

class VipDataProvider : public KelSystemController<VipSystem>,
                        public ISystemEffectProviderInterface,
                        public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int64_t> VipPoints;
    ReactiveProperty<int32_t> VipLevel;            // by the points
    int64_t VipEndTimestamp = 0;                   // world seconds
    ReactiveProperty<int64_t> VipLeftTimeSeconds;  // runs down to -1, which means the same as 0
    int64_t NextDayLoginVipReward = 0;             // points
    int32_t ContinuousLoginDays = 0, FreeMoveCityCount = 0;
    const RefList<VipBoxInfo>& VipBoxInfoList() const { return mBoxes; }  // VipBoxInfo.h; one for each level

    bool IsVipActive() const;
    int32_t GetCurBuildingSpeedUpFreeTimeSeconds() const;
    int32_t GetCurTechSpeedUpFreeTimeSeconds() const;

    // ---- the levels that are super ----
    bool SVipSwitch() const;
    int32_t SVipBeginLevel() const;  // the first one
    int32_t SVipLookLevel() const;   // from here on he sees that there are any
    bool ShowsSVip() const { return SVipSwitch() && VipLevel.Value() >= SVipLookLevel(); }
    int32_t ReachableLevel(int32_t level) const;  // without super VIP, at most the last ordinary one

    // ---- red dots that lead to the VIP windows ----
    ReactiveProperty<bool> IsVipPointItemExist;  // in the bag
    ReactiveProperty<bool> VipBoxRedPoint;       // any box's
    ReactiveProperty<bool> VipRedPoint;          // either

    void ParseOnInit(const SFSObject& data) { UpdateData(data, /*isInit=*/true); }
    void OnReceiveActiveVipWithItem(const SFSObject& effects) { UpdateData(effects, /*isInit=*/false); }
    void SubscribeOtherSystemsInitialized();
    void CmdGetSVipReward(int32_t level);

    std::string Name() const override { return "Vip"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;

private:
    void OnLoaded() override;
    void UpdateData(const SFSObject& data, bool isInit);
    void ReadBoxes(const SFSObject& vip);
    void AddBox();
    void ReadEffects();
    void CountPointItems();
    void UpdateBoxRedPoint();
    void QueueUpgradeView();

    OrderedMap<GameEffect, int32_t> mEffectValues;  // of the level, be it active or not
    RefList<VipBoxInfo> mBoxes;
    int32_t mKnownLevel = 0;        // before the last news
    int32_t mLevelBeforeLogin = 0;  // before this login, until he has been told of the new one
    SerialDisposable mRecount;
    DisposableGroup mWatching;
};

VipDataProvider& VipData();
