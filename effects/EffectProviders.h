#pragma once
// Sources of effects: they tell the effect engine how much of an effect they grant. Each feature that grants effects
// implements one of these contracts and attaches itself to BuffComputationSystem while it is loaded. `param` is the
// parameter of the calculation in progress, or none.

#include "effects/EffectValue.h"

struct AbsBuffParam;

class ISystemEffectProviderInterface {
public:
    virtual ~ISystemEffectProviderInterface() = default;
    virtual std::string Name() const = 0;
    virtual EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) = 0;  // 0: it doesn't grant it
};

class IOfficerEffectProviderInterface {
public:
    virtual ~IOfficerEffectProviderInterface() = default;
    virtual EffectValue GetEffectValue(OfficeEffect effect, const AbsBuffParam* param) = 0;
};

class IHeroEffectProviderInterface {
public:
    virtual ~IHeroEffectProviderInterface() = default;
    virtual EffectValue GetEffectValue(EnumHeroGuradArea area, SkillAddType skill, const AbsBuffParam* param) = 0;
};

class IBuildLevelEffectProviderInterface {
public:
    virtual ~IBuildLevelEffectProviderInterface() = default;
    virtual EffectValue GetEffectValue(BuildLevelEffect effect, const AbsBuffParam* param) = 0;
};

class IFunBuildEffectProviderInterface {
public:
    virtual ~IFunBuildEffectProviderInterface() = default;
    virtual EffectValue GetEffectValue(FunBuildEffect effect, const AbsBuffParam* param) = 0;
};

class IHeroMarchEffectProviderInterface {
public:
    virtual ~IHeroMarchEffectProviderInterface() = default;
    virtual EffectValue GetEffectValue(HeroMarchEffect effect, const AbsBuffParam* param) = 0;
};

// The slots of the system providers: all are asked for every game effect. Those of AladdinLampEffect,
// LargeMonsterEffect, PrisonBuildingEffect, TSDRangeEffect, HeroArmband and AwakeSkill are empty: no feature
// attaches itself there.
enum class SystemEffectType {
    Default = -1,  // nobody uses it
    AirplaneEffect = 0,
    AladdinLampEffect,
    AllianceScienceEffect,
    HeroSpecializedSkillEffect,
    KingdomManagerBuffEffect,
    KingOfficerEffect,
    LargeMonsterEffect,
    LordTalentEffect,
    TroopsWeaponEffect,
    PlayerAgentEffect,
    PrisonBuildingEffect,
    TrainGiftEffect,
    TSDRangeEffect,
    VIPEffect,
    KingBlessingEffect,
    AllianceTerritory,
    Individual_PersonalDecoEffect,
    HeroArmband,
    ChristmasStore,
    VipActivityEffect,
    FourKingEffect,
    WeatherEffect,
    AwakeSkill,
    TowerDefenceBuilding,
    TowerDefenceChip,
    Length,  // how many there are
};
