#pragma once
// Buffs that the king and the kingdom's officers grant: each for a while.

#include <unordered_map>

#include "effects/EffectProviders.h"
#include "net/data/SFSObject.h"

class KingdomManagerBuffInfo : public Counted, public ISystemEffectProviderInterface {
public:
    // The resource that the king has chosen, and until when: world seconds.
    int32_t ResType = -1;
    int32_t ActiveResEndTime = 0;
    static bool IsResourceBuff(int32_t id) { return id <= 100; }  // as the table numbers them

    // Replaces the earlier ones.
    void UpdateActiveBuff(const SFSArray& buffs);
    void UpdateResBuff(const SFSObject& officers);
    void Clear();
    int64_t GetEndTimeById(int32_t buffId) const;  // 0 for one that was never granted
    bool IsTakingEffect(int32_t id) const;

    std::string Name() const override { return "王国Buff"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

private:
    struct KingdomActiveBuff {
        int32_t EffectValue;
        int64_t EndTime;  // world seconds
    };
    void AddBuff(const SFSObject& buff);

    std::unordered_map<GameEffect, std::vector<KingdomActiveBuff>> mActiveBuffs;
    std::unordered_map<int32_t, int64_t> mEndTimes;  // by buff
};
