#pragma once
// Starts every effect of a battle. Hits, skills and abilities pass the config's effects; the container fills an effect
// object of the right kind and starts it. Finished ones are reused.
//
// A timed change of values or life that is used again on the same receiver is extended, like a provocation; blocks run
// beside each other. Any other exclusive effect runs only once in a battle: its next use starts it anew.

#include "battle/combat/BattleAction.h"
#include "battle/combat/BattleContainer.h"
#include "battle/combat/BattlePool.h"
#include "battle/combat/effects/RTSEffect.h"

class SkillDescriptionProperty;
enum class EnumBlockEffectType { BlockMove, BlockAttack };

// The parameters of an effect, with the types in which they are stored.
enum class EnumRTSEffectValue {
    LifeChangeValue,      // float: life points; damage is negative
    LifeChangeType,       // int32_t, EnumChangeLifeType
    LifeChangeRatio,      // float: relative to the maximum health
    LifeChangeSplash,     // bool: less at the rim
    EffectRadius,         // float
    EffectConfig,         // Ref<RTSEffect>
    EffectPosition,       // Vector3
    SkillState,           // bool: added, or taken away
    SkillStateType,       // EnumRTSSkillState
    FirePosition,         // Vector3
    FireForward,          // Vector3; nothing reads it
    SoundName,            // std::string
    SkillStateDuration,   // float, seconds
    SkillStateRate,       // float
    SkillStateValue,      // float
    SkillStateInterval,   // float, seconds
    SkillStateExclusive,  // float: above 0, the effect has only one clock
    FireWeaponName,       // std::string
    UnitId,               // std::string
    EffectId,             // std::string
    BlockStateType,       // EnumBlockEffectType
    DamageMaxRatio,       // float: the chance to hit from the weapon's shortest range
    DamageMinRatio        // float: and from its longest
};
enum class EnumChangeLifeType { Value = 0, Ratio = 3 };  // of the config's RTS_LIFE_PERCENTAGE_TYPE only 3 counts

class BattleEffectContainer : public BattleContainer {
public:
    using Unit = Ptr<RTSActiveEntity>;
    using Description = Ptr<SkillDescriptionProperty>;

    // The effects in a weapon's config: for a hit (or the projectile's own ones), when a shot is fired, and before it.
    void TakeEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile, Description description);
    void TakeReadyEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile, Description description);
    void TakePrepareEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile, Description description);
    void TakeChildEffect(Unit launcher, Unit receiver, const RTSEffect& config, Description description);
    void TakePassiveAbilityEffect(Unit launcher, Ptr<RTSEffect> config, Description description);

    // Changes the health of all around a place but the receiver. `type`: EnumChangeLifeType.
    void TakeChangeMultipleLifeEffect(Unit launcher, Unit receiver, const Vector3& position, float value, float radius,
                                      float ratio, int32_t type, bool splash, Ptr<RTSEffect> config,
                                      Description description);
    void TakeDelayChangeLifeEffect(Unit launcher, Unit receiver, float value, Description description);  // after a hit
    // Enemies within the distance of the launcher can't move, or can't shoot.
    void TakeBlockEffect(Unit launcher, Unit receiver, float duration, float distance, EnumBlockEffectType blockType,
                         Ptr<RTSEffect> config, Description description);
    // One of the six that change a ratio of a hero's troop.
    void TakeSkillStateEffect(AbilityEffectType type, Unit launcher, Unit receiver, float duration, float rate,
                              Ptr<RTSEffect> config, Description description);
    void TakeChangeHpContinuously(Unit launcher, Unit receiver, float duration, float value, float interval,
                                  Ptr<RTSEffect> config, Description description);

    void ReturnEffectToCache(AbilityEffectType type, Ptr<EffectProperty> effect);  // the effect, as it ends

    const BattlePool<AbilityEffectType, EffectProperty>& Pool() const { return mPool; }
    void ClearOnExiting() override;

private:
    struct Request;
    void Take(const Request& request);  // starts the effect of its config, which must be there
    Ref<EffectProperty> GetEffectFromCacheOrCreate(AbilityEffectType type, const Request& request);
    Ref<EffectProperty> TakeInstance(AbilityEffectType type, const Request& request);

    BattlePool<AbilityEffectType, EffectProperty> mPool;
    OrderedMap<std::string, Ref<EffectProperty>> mExclusiveEffects;  // the active ones, by their ids
};
