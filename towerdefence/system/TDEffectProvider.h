#pragma once
// What tower bases and chips have in common: sums of game effects, which count while their controller is loaded.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"

class TDSystem;

class TDEffectProvider : public KelSystemController<TDSystem>, public ISystemEffectProviderInterface {
public:
    TDEffectProvider(TDSystem& system, SystemEffectType type) : KelSystemController(system), mType(type) {}

    OrderedMap<GameEffect, float> EffectValues;
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam*) override {
        return EffectValue(EffectValues.Get(effect));
    }

protected:
    void OnLoaded() override;

private:
    SystemEffectType mType;
};
