#pragma once
// The offices in which heroes sit, and what they give.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"

struct Hero_OfficeConfigLine;
class HeroSystem;

struct OfficerHeroCombination {
    std::set<int32_t> GetRecommendHeroSpecIdSet() const { return Unbuilt(); }
};

class HeroOfficer : public Counted {
public:
    const Hero_OfficeConfigLine* Config = nullptr;
    OfficerHeroCombination HeroCombinationConfig;

    bool IsUnLocked() const { return Unbuilt(); }
    bool IsActivedCombinationEffect() const { return Unbuilt(); }
    HeroCards GenHeroOfficeList() const { return Unbuilt(); }
    void AddHero2Officer(Ptr<HeroCardInfo> hero) { Unbuilt(); }
    void RemoveHeroFromOfficer(const std::string& heroUUID) { Unbuilt(); }
};

class HeroOfficerEffectProvider : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
    Ptr<HeroOfficer> GetOfficer(EnumOfficer officer) const { return Unbuilt(); }  // none for IDLE
    bool IsShow(EnumOfficer officer) const { return Unbuilt(); }
};
