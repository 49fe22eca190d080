/*
 * Turns config records into trees of effects and answers questions about their kind. The
 * constructor looks up the ids in a record's params and makes a child of each known one, which
 * does the same in turn. The path of records from the root is handed down so that cycles end.
 * Sector and flag are searched through the whole tree at each call, whereas damage is settled at
 * construction from the effect and its direct children.
 */
#include "battle/combat/effects/RTSEffect.h"

#include "battle/combat/RTSCfgContainers.h"

namespace {

// The words in an effect's id tell its kind.
bool Mentions(const std::string& id, const char* what) { return id.find(what) != std::string::npos; }

// Leaves out children that are also parents of this effect, as these would never end.
RefList<RTSEffect> ChildrenOf(const RTSCfgEffect& effect, const RTSCfgContainers& configs, RTSEffect::Path above) {
    // The path is a copy, so siblings don't affect each other and the same effect may occur in two
    // branches. If A names B and B names A, B is made without that child.
    above.push_back(&effect);
    RefList<RTSEffect> children;
    for (const std::string& id : effect.params)
        if (CfgRecord<RTSCfgEffect> child = configs.GetEffect(id);
            child && std::ranges::find(above, child.get()) == above.end())
            children.push_back(Make<RTSEffect>(std::move(child), configs, above));
    return children;
}

bool IsDamage(const RTSCfgEffect& effect, const RefList<RTSEffect>& children) {
    return Mentions(effect.id, RTSEffect::SKILL_DAMAGE_EFFECT) ||
           std::ranges::any_of(children, [](const Ref<RTSEffect>& child) {
               return Mentions(child->Effect->id, RTSEffect::SKILL_DAMAGE_EFFECT);
           });
}

}  // namespace

// The members are initialised in the order of their declaration, and each needs the one before, so
// that order must stay. The record must not be null.
RTSEffect::RTSEffect(CfgRecord<RTSCfgEffect> effect, const RTSCfgContainers& configs, Path above)
    : Effect(std::move(effect)),
      ChildEffect(ChildrenOf(*Effect, configs, std::move(above))),
      HasDamageEffect(IsDamage(*Effect, ChildEffect)) {}

RefList<RTSEffect> RTSEffect::ListOf(const std::vector<std::string>& ids, const RTSCfgContainers& configs) {
    RefList<RTSEffect> list;
    for (const std::string& id : ids)
        if (CfgRecord<RTSCfgEffect> effect = configs.GetEffect(id)) list.push_back(Make<RTSEffect>(effect, configs));
    return list;
}

EnumEffectType RTSEffect::GetRTSEffectType() const {
    return Mentions(Effect->id, SKILL_EFFECT) ? EnumEffectType::Skill : EnumEffectType::Normal;
}
bool RTSEffect::HasSectorEffect() const {
    return Effect->type == RTS_EFFECT_TYPE::SECTOR ||
           std::ranges::any_of(ChildEffect, [](const Ref<RTSEffect>& child) { return child->HasSectorEffect(); });
}
bool RTSEffect::HasFlagEffect() const {
    return Mentions(Effect->id, SKILL_FLAG_EFFECT) ||
           std::ranges::any_of(ChildEffect, [](const Ref<RTSEffect>& child) { return child->HasFlagEffect(); });
}

float RTSEffect::GetAmountValueByLevel(int32_t index, int32_t level, RTS_PROPERTY_TYPE type) const {
    float value = 0;
    return Effect->upgrades.GetValue(type, level, value) ? value : GetAmountValue(index);
}
