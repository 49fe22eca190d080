#include "battle/combat/SkillContainer.h"

#include "engine/core/Unbuilt.h"

Ptr<SkillContainer> SkillContainer::OfScene() { return Unbuilt(), nullptr; }
