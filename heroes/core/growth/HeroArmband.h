#pragma once
// The armband, which raises its hero's skills.

#include "config/HeroTables.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class AbsSkill;
class SFSObject;

class HeroArmband : public Counted {
public:
    struct {
        ReactiveProperty<int32_t> Stage, Level, Exp;
    } SyncInfo;
    Ptr<const ArmbandConfigLine> Config;  // of its stage and level

    void ParseFrom(const SFSObject& hero) { Unbuilt(); }
    void SetArmband(int32_t stage, int32_t level, int32_t exp) { Unbuilt(); }
};

namespace HeroArmbandSpec {
inline bool IsArmbandFilter(const AbsSkill& skill) { return Unbuilt(); }
inline float GetSkillAddValue(Ptr<HeroArmband> armband, int32_t power) { return Unbuilt(); }  // percent
inline void Activate(const std::string& heroUuid, Callback<bool> onResponse) { Unbuilt(); }
}  // namespace HeroArmbandSpec
