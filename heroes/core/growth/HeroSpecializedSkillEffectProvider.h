#pragma once
// The directions in which heroes specialise, the player's talents, and what both give.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "heroes/core/skills/Skills.h"

class HeroSystem;

class HeroSpecializedSkillEffectProvider : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    RefList<SpecializedSkillDirection> GetDirectionsByGroup(EnumSkillDirectiionGroup group) { return Unbuilt(); }
    Ptr<SpecializedSkillDirection> GetSkillDirection(EnumSpecializedSkillDirectiion direction) { return Unbuilt(); }
    void UpdateHeroTalentSkillInfo(const SFSObject& data) { Unbuilt(); }
};
