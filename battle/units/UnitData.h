#pragma once
// The numbers of one unit that change during a fight, and the records of the battle's config that it is made from. Skills
// and commanders reach a number by its kind:
//
//   unit->SelfData().GetValueProperty<float>(UnitDataType::LifeStealRatio)->SetValue(0.2f);
//
// Ratios are fractions on top: 0 changes nothing, and none is ever below it. Distances are in world units, but for the
// sight, which is in those of the config.

#include "battle/combat/CfgRecord.h"
#include "battle/units/BattleTypes.h"
#include "battle/units/properties/ProjectileNameProperty.h"
#include "scene/properties/values/DataProperty.h"

class BattleUnitConfig;
class ParticleContainer;

class UnitData : public Counted, public DataProperty {
public:
    UnitData();

    ValueProperty<float> UnitHp;  // from 0 to the most that it can have
    ValueProperty<float> UnitSight;
    ValueProperty<float> ShootingRelaseTime{0.5f};    // when it shot last, in real time
    ValueProperty<float> ShootingCoolDownTime{0.5f};  // seconds between two shots
    ValueProperty<Vector3> Position;
    // The segment that it walks: its direction and its end; how long it is, how much of it lies behind, and the last step.
    ValueProperty<Vector3> MoveForward, MoveTarget;
    ValueProperty<float> MoveDistance, MoveLength, MoveStep;
    ValueProperty<Vector3> MovePointSet;  // where a flying unit lands
    ValueProperty<float> Speed{1};
    ValueProperty<Vector3> SkillTargetPosition;
    ValueProperty<float> LifeShieldEffectRatio;  // of each damage, which it keeps off
    ValueProperty<float> AttackSpeedChangeRatio, AttackRangeChangeRatio, AttackDamageChangeRatio;
    ValueProperty<float> MoveSpeedChangeRatio, MoveSpeedChangeRatioEx;
    ValueProperty<float> LifeStealRatio;  // wanted so: of the damage that it takes, not does; it comes back as life
    ValueProperty<float> BuffDamageChangeRatio;
    ValueProperty<float> LifeTime{1};          // of a unit that another one has called
    float AttackAddition = 0, HpAddition = 0;  // by its hero
    int32_t UnitLevel = 1;

    Ref<BattleUnitConfig> UnitConfig;  // its place in the battle
    CfgRecord<RTSCfgUnit> UnitCfg;
    CfgRecord<RTSCfgWeapon> UnitWeapon;
    CfgRecord<RTSCfgUnit> UnitProjectile;
    RefList<RTSEffect> UnitWeaponEffects, UnitWeaponPrepareEffects, UnitWeaponReadyEffects;
    CfgRecord<RTSCfgEffect> SkillEffect;  // of the skill that it carries
    CfgRecord<RTSCfgPassiveAbility> PassiveAbility;
    ProjectileNameProperty ProjectileName;
    std::vector<std::string> WeaponSoundList;

    // With what its type brings along: the first weapon with its projectile and effects, and the first ability.
    void SetUnitCfg(Ref<BattleUnitConfig> unitConfig, CfgRecord<RTSCfgUnit> unitCfg, int32_t level);
    // Once, after the level and the additions are known: life, sight, speed and shooting.
    void InitializeDynamicDataFinally(std::optional<float> hpRatio = {}, std::optional<float> lifeMaxRatio = {});

    bool IsTrap() const;
    bool IsAliveSoldier() const;  // flesh and blood, who can walk
    bool IsRTSBoss() const;
    bool IsOnSide(EnumUnitForce force) const;
    float GetUnitDPS() const;

    // Effects that all units share, by their numbers.
    static bool GetCommonEffectNames(int32_t type, AssetBundleLocator& bundle, std::string& asset);
    static bool PlayConfigEffect(int32_t effectId, ParticleContainer& particles, const Vector3& position,
                                 float duration, std::optional<Vector3> forward = {});

    void Clear() override;
};
