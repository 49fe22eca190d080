#pragma once
// The effects of his troops' weapons, and those of his alliance's weapons.

#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "ui/windows/CommonAttrData.h"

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

// What the weapons of all members give the alliance. It is only shown: fights ignore it.
class TroopsWeaponAllianceEffectHandler {
public:
    explicit TroopsWeaponAllianceEffectHandler(const TroopsWeaponDataProvider& provider) : mProvider(provider) {}
    void ParseFrom(const SFSObject& reply);
    void GenerateSelfEffectDatas();

    TroopsWeaponEffectSums AllianceEffect, AllianceEffectLimit;
    AttrDataList SelfEffectDatas;  // only effects with a limit: others don't count for the alliance
    AttrDataList AllianceEffectDatas;

private:
    void GenerateAllianceEffectDatas();

    const TroopsWeaponDataProvider& mProvider;
};
