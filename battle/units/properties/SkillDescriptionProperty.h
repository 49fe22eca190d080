#pragma once

#include "engine/core/Ref.h"

enum class EnumSkillAttackTarget { Position = 0, Entity = 1 };

// What a release aims at. All releases of a battle share two of these, one for each kind (SkillDescriptionContainer).
class SkillDescriptionProperty : public Counted {
public:
    SkillDescriptionProperty(int32_t id, EnumSkillAttackTarget target) : ID(id), SkillAttackTarget(target) {}

    const int32_t ID;
    const EnumSkillAttackTarget SkillAttackTarget;
};
