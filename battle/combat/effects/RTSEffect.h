#pragma once
// An effect of the config with the effects that it names, as weapons, projectiles and skills hand it on.

#include "battle/combat/RTSCfgFile.h"

class RTSEffect : public Counted {
public:
    static constexpr const char *SKILL_EFFECT = "skill", *SKILL_DAMAGE_EFFECT = "damage", *SKILL_FLAG_EFFECT = "flag";

    using Path = std::vector<const RTSCfgEffect*>;  // each is a child of the one before

    // `above`: the effects of which this is a child.
    RTSEffect(CfgRecord<RTSCfgEffect> effect, const RTSCfgContainers& configs, Path above = {});
    // Skips unknown ids; keeps the order.
    static RefList<RTSEffect> ListOf(const std::vector<std::string>& ids, const RTSCfgContainers& configs);

    const CfgRecord<RTSCfgEffect> Effect;
    const RefList<RTSEffect> ChildEffect;
    const bool HasDamageEffect;  // judged by its own id and those of its children

    EnumEffectType GetRTSEffectType() const;
    bool HasSectorEffect() const;
    bool HasFlagEffect() const;  // that of an order to troops, which nobody has to fire
    float GetAmountValue(int32_t index) const { return Effect->GetAmountValue(index); }
    // The value of the level, or else the amount.
    float GetAmountValueByLevel(int32_t index, int32_t level, RTS_PROPERTY_TYPE type) const;
    std::string GetParamValue(int32_t index) const { return Effect->GetParamValue(index); }
};
