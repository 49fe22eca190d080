#pragma once
// The values of one unit that change during a fight, and the config records that it was created from. Skills and
// commanders access a value by its type:
//
//   unit->SelfData().GetValueProperty<float>(UnitDataType::LifeStealRatio)->SetValue(0.2f);
//
// Ratios are added to 1: 0 changes nothing, and they are never negative. Distances are in world units, except for the
// sight, which is in config units.

#include "assets/bundles/AssetPathUtils.h"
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
    ValueProperty<float> ShootingRelaseTime{0.5f};    // when it shot last, in real time; at first, long ago
    ValueProperty<float> ShootingCoolDownTime{0.5f};  // seconds between two shots
    ValueProperty<Vector3> Position;
    // ---- the segment of the path that it is walking ----
    ValueProperty<Vector3> MoveForward, MoveTarget;  // its direction and end
    ValueProperty<float> MoveDistance;               // its length
    ValueProperty<float> MoveLength, MoveStep;       // how much of it is covered, and the last step

    ValueProperty<Vector3> MovePointSet;  // where a flying unit lands
    ValueProperty<float> Speed{1};
    ValueProperty<Vector3> SkillTargetPosition;
    ValueProperty<float> LifeShieldEffectRatio;  // the fraction of damage that it blocks
    ValueProperty<float> AttackSpeedChangeRatio, AttackRangeChangeRatio, AttackDamageChangeRatio;
    ValueProperty<float> MoveSpeedChangeRatio, MoveSpeedChangeRatioEx;  // Ex: only while it flies in
    ValueProperty<float> LifeStealRatio;
    ValueProperty<float> BuffDamageChangeRatio;  // by the battle's buffs; AttackDamageChangeRatio: by skills
    ValueProperty<float> LifeTime{1};            // for a unit that was called by another one, in seconds
    float AttackAddition = 0, HpAddition = 0;    // by its hero
    int32_t UnitLevel = 1;

    Ref<BattleUnitConfig> UnitConfig;  // its place in the battle
    CfgRecord<RTSCfgUnit> UnitCfg;     // the values of its kind
    CfgRecord<RTSCfgWeapon> UnitWeapon;
    CfgRecord<RTSCfgUnit> UnitProjectile;
    RefList<RTSEffect> UnitWeaponEffects, UnitWeaponPrepareEffects, UnitWeaponReadyEffects;
    CfgRecord<RTSCfgEffect> SkillEffect;  // of the skill that it carries
    CfgRecord<RTSCfgPassiveAbility> PassiveAbility;
    ProjectileNameProperty ProjectileName;
    std::vector<std::string> WeaponSoundList;

    // Also sets what its type defines: the first weapon with its projectile and effects, and the first ability.
    void SetUnitCfg(Ref<BattleUnitConfig> unitConfig, CfgRecord<RTSCfgUnit> unitCfg, int32_t level);
    // Call it once, when the level and the bonuses are set: calculates health, sight, speed and shooting. `hpRatio`:
    // the part of its health that it begins with; `lifeMaxRatio`: a factor for all of it.
    void InitializeDynamicDataFinally(std::optional<float> hpRatio = {}, std::optional<float> lifeMaxRatio = {});

    bool IsTrap() const;
    bool IsAliveSoldier() const;  // a human who can walk
    bool IsRTSBoss() const;
    bool IsOnSide(EnumUnitForce force) const;
    float GetUnitDPS() const;
    float DamageFactor() const;  // by all its bonuses

    static AssetPathUtils::AssetName GetCommonEffectNames(int32_t type);  // empty when there is none
    static bool PlayConfigEffect(int32_t effectId, ParticleContainer& particles, const Vector3& position,
                                 float duration, std::optional<Vector3> forward = {});

    void Clear() override;
};
