#pragma once
// The directions in which heroes specialise, the player's talents, and what both give.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/posts/EffectCache.h"
#include "heroes/core/skills/Skills.h"

class HeroSystem;

class HeroSpecializedSkillEffectProvider : public KelSystemController<HeroSystem>,
                                           public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    RefList<SpecializedSkillDirection> GetDirectionsByGroup(EnumSkillDirectiionGroup group);
    Ptr<SpecializedSkillDirection> GetSkillDirection(EnumSpecializedSkillDirectiion direction);

    OrderedMap<int32_t, Ref<HeroTalentSkillInfoModel>> DictHeroTalentSkillInfo;  // the locked ones, too
    void UpdateHeroTalentSkillInfo(const SFSObject& data);
    float GetHeroTalentEffectValue(GameEffect effect) const;

    std::string Name() const override { return "HeroSpecializedSkill"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

private:
    void OnLoaded() override;
    const RefList<SpecializedSkillDirection>& Directions();
    float GetGuardsEffectValue(GameEffect effect) const;

    RefList<SpecializedSkillDirection> mDirections;
    EffectCache<GameEffect> mCache;
};

// The requests of specialisation.
namespace HeroSpecSkillHandler {

constexpr int32_t UpgradeItemId = 211736, ResetItemId = 211286;

// `direction` is an EnumSpecializedSkillDirectiion.
void DoChooseSpecSkillDirection(int32_t direction, const std::string& heroUuid, Callback<bool> onResponse);
// It is paid with an item, with another hero, or with none while the hero has free upgrades. The server says which
// skill rises.
void DoUpgradeSpecSkill(const std::string& heroUuid, const Ref<ItemPresenterInfo>& consumeItem,
                        Callback<bool> onResponse);
void DoResetSpecSkill(const std::string& heroUuid, Callback<bool> onResponse);

}  // namespace HeroSpecSkillHandler
