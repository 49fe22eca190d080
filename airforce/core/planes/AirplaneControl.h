#pragma once
// The player's planes, at most one of each type, and their share in effects. A plane counts if it guards an area in
// which the effect works, or if it flies with the march in question. PlaneEffects.h has the effects of a single plane.

#include "airforce/core/AirplaneInfo.h"
#include "effects/EffectProviders.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

class AirplaneControl : public KelSystemController<AirforceSystem>,
                        public ISystemEffectProviderInterface,
                        public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<bool> RefreshDict;         // notifies once for each reply with planes
    ReactiveProperty<int32_t> ShowPlaneId{-1};  // the plane shown in the city
    int32_t ActiveAirplane = -1;                // nothing reads it

    // ---- from the server ----
    bool ParseOnInit(const SFSObject& data);
    void OnAllSystemsInitialized();
    void UpdateAirplaneDict(const SFSArray& planes);
    Ref<AirplaneInfo> AddOrUpdateInfo(const SFSObject& data);  // null for an unknown plane
    void UpdatePlane(AirplaneInfo& plane, const SFSObject& data);
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;
    void UpdateShowPlaneId(int32_t planeId);
    void RefreshAllPlaneScience();

    // ---- planes ----
    const RefList<AirplaneInfo>& GetAirplanes() const { return mPlanes; }
    Ref<AirplaneInfo> GetAirplaneInfo(int32_t id) const;
    Ref<AirplaneInfo> GetAirplaneInfo(const std::string& id) const;
    Ref<AirplaneInfo> GetDefaultAirplaneInfo() const { return GetAirplaneInfo(0); }  // nobody calls it; not for marches
    Ref<AirplaneInfo> EnsureAirplaneInfo(int32_t id);
    static Ref<AirplaneInfo> CreateAirplaneInfo(int32_t id);  // for display only
    static Ref<AirplaneInfo> CreateAirplaneInfo(const std::string& id);
    static AirplaneCoreInfo CreateCoreInfo(int32_t coreId, int32_t coreLv);  // for previews
    bool IsMyAirplane(const AirplaneInfo& plane) const { return GetAirplaneInfo(plane.Id) == &plane; }
    bool IsMyAirplane(int32_t id) const { return GetAirplaneInfo(id) != nullptr; }

    // ---- guards and marches ----
    Ptr<AirplaneInfo> GetAirplaneInState(EnumAirplaneState state) const;
    bool HasAirplaneInState(int32_t id, EnumAirplaneState state) const;
    Ptr<AirplaneInfo> GetGuardEconomicZonePlane() const {
        return GetAirplaneInState(EnumAirplaneState::enGuardEconomicZone);
    }
    Ptr<AirplaneInfo> GetGuardBattleZonePlane() const {
        return GetAirplaneInState(EnumAirplaneState::enGuardBattleZone);
    }
    std::string GetGuardEconomicZonePlaneId() const { return IdOf(GetGuardEconomicZonePlane()); }  // "" without one
    std::string GetGuardBattleZonePlaneId() const { return IdOf(GetGuardBattleZonePlane()); }
    Ref<AirplaneInfo> GetMarchAirplane() const;  // the chosen one or the strongest, of those at home

    // ---- slots: a type of building and its level, if the position needs one ----
    static std::vector<int32_t> GetAirplaneEquipSlotCondition(AirplaneEquipPos pos);
    static bool IsUnlockForAirplaneEquipPos(AirplaneEquipPos pos);

    // ---- effects ----
    std::string Name() const override { return "空军"; }  // "Air force"
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;
    float GetEffectValue(Ptr<AirplaneInfo> plane, GameEffect effect) const;

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    static std::string IdOf(Ptr<const AirplaneInfo> plane) { return plane ? plane->Config.IDStr : ""; }
    // These two add a plane without notifying RefreshDict.
    Ref<AirplaneInfo> FindOrAdd(int32_t id);
    Ref<AirplaneInfo> UpdateOrAdd(const SFSObject& data);

    RefList<AirplaneInfo> mPlanes;
    SerialDisposable mBaseLevelSubscription;
    int32_t mPlaneToShow = -1;  // in the city, as the login or he himself has chosen
    bool mHasInitData = false;
};
