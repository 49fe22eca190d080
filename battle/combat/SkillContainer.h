#pragma once
// The skills of a battle.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class SkillContainer : public Counted {
public:
    static Ptr<SkillContainer> OfScene() { return Unbuilt(), nullptr; }  // of the real-time battle layer
    void SetMoveSkillLevel(int32_t level) { Unbuilt(); }
};
