#pragma once
// The armband, which raises its hero's skills.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class AbsSkill;
class SFSObject;

class HeroArmband : public Counted {
public:
    void ParseFrom(const SFSObject& hero) { Unbuilt(); }
    void SetArmband(int32_t stage, int32_t level, int32_t exp) { Unbuilt(); }
};

namespace HeroArmbandSpec {
inline bool IsArmbandFilter(const AbsSkill& skill) { return Unbuilt(); }
inline float GetSkillAddValue(Ptr<HeroArmband> armband, int32_t power) { return Unbuilt(); }  // percent
}  // namespace HeroArmbandSpec
