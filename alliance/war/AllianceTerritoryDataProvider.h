#pragma once
// The alliance's ground on the map, and what it does to those who stand on it.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class AllianceSystem;

class AllianceTerritoryDataProvider : public KelSystemController<AllianceSystem>,
                                      public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    void InitEffect(const SFSObject& data) { Unbuilt(); }
    std::vector<int64_t> TerritoryResPoints() const { return Unbuilt(); }  // the PointId of each of mTerritoryRes
    void RequestTerritoryData(Callback<> callback) { Unbuilt(); }          // behind the waiting screen
    void UpdateEffect(const SFSObject& data) { Unbuilt(); }
    bool IsActivedNormalEffect() const { return Unbuilt(); }
    bool IsActiviedGatherEffect() const { return Unbuilt(); }
    bool IsActiviedNegativeEffect() const { return Unbuilt(); }  // the city stands on another alliance's ground

    // Whether a member has resources in the alliance's store, which he loses when he goes.
    void RequestCheckIfStorageInTerritory(Callback<bool> callback);
    void RequestKickoutMemberCheckIfStorageInTerritory(const std::string& uid, Callback<bool> callback);

    std::string Name() const override { return "AllianceTerritoryDataProvider"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override {
        return Unbuilt(), EffectValue();
    }
};
