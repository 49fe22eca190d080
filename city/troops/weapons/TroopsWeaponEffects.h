#pragma once
// The effects of his troops' weapons, and those of his alliance's weapons.

#include "airforce/core/views/CommonAttrData.h"
#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"

class SFSObject;
class TroopsWeaponDataProvider;

using TroopsWeaponEffectSums = OrderedMap<GameEffect, double>;

class TroopsWeaponEffectProvider : public Counted, public ISystemEffectProviderInterface {
public:
    std::string Name() const override { return "TroopsWeapon"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam*) override {
        return EffectValue(EffectValues.Get(effect));
    }
    void RefreshEffectValue(const TroopsWeaponDataProvider& weapons);

    OrderedMap<GameEffect, float> EffectValues;
};

class TroopsWeaponAllianceEffectHandler {
public:
    explicit TroopsWeaponAllianceEffectHandler(const TroopsWeaponDataProvider& provider) : mProvider(provider) {}
    void ParseFrom(const SFSObject& reply);
    void GenerateSelfEffectDatas();

    // Only effects with a limit count for the alliance.
    TroopsWeaponEffectSums AllianceEffect, AllianceEffectLimit;
    AttrDataList SelfEffectDatas, AllianceEffectDatas;

private:
    const TroopsWeaponDataProvider& mProvider;
};
