#pragma once
// What the skills of heroes are called.

#include "config/types/SkillClassType.h"
#include "engine/core/Unbuilt.h"

namespace HeroSkillSpec {
inline std::string GetSkillName(SkillAddType type) { return Unbuilt(); }
}  // namespace HeroSkillSpec
