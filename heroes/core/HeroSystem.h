#pragma once
// The player's heroes.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class HeroCardInfo;
class SFSArray;

class HeroSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void SetFiveStarHeroSwitch(const std::string& value) { Unbuilt(); }
    } HeroDataHandler;
    struct {
        bool EvaluateSwitch = false;
    } HeroEvaluateMgr;
};

namespace HeroSpec {
inline RefList<HeroCardInfo> Parse2HeroList(const SFSArray& heroes) { return Unbuilt(); }
}  // namespace HeroSpec
