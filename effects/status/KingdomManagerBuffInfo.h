#pragma once
// Buffs that the kingdom's manager grants: each for a while.

#include <unordered_map>

#include "effects/EffectProviders.h"
#include "net/SFSObject.h"

class KingdomManagerBuffInfo : public Counted, public ISystemEffectProviderInterface {
public:
    void UpdateActiveBuff(const SFSArray& buffs);  // in place of those before

    std::string Name() const override { return "王国Buff"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

private:
    struct KingdomActiveBuff {
        int32_t EffectValue;
        int64_t EndTime;  // world seconds
    };
    std::unordered_map<GameEffect, std::vector<KingdomActiveBuff>> activeBuffs;
};
