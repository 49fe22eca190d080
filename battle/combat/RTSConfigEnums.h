#pragma once
// The kinds and options in the battle's config. The configs store their numbers, and some their names: change neither,
// nor mend the spelling.

#include "engine/core/Enum.h"

// ---- sets of bits: `attributes` and the filters hold several at once ----

enum class RTS_UNIT_STATIC_ATTRIBUTES : uint32_t {
    GROUND = 1u << 0,
    AIR = 1u << 1,
    WATER = 1u << 2,
    STRUCTURE = 1u << 3,
    TRAP = 1u << 4,
    HEROIC = 1u << 5,
    BIOLOGICAL = 1u << 6,
    MECHANICAL = 1u << 7,
    ROBOT = 1u << 8,
    PSIONIC = 1u << 9,
    WORKER = 1u << 10,
    CIVILIAN = 1u << 11,
    INVINCIBLE = 1u << 12,
    DECTECTION = 1u << 13,
    CLOAK = 1u << 14,
    OBSTACLE = 1u << 15,
    COMBAT = 1u << 16,
    RESOURCE = 1u << 17,
    NOSAVE = 1u << 18,
    DEBRIS = 1u << 19,
    ECONOMY = 1u << 20,
    LIGHT = 1u << 21,
    MEDIUM = 1u << 22,
    HEAVY = 1u << 23,
    GOODS = 1u << 24,
    PROJECTILE = 1u << 25,
    CONTAINER = 1u << 26,
    DEFENSE = 1u << 27,
    CLUSTER = 1u << 28
};
constexpr bool HasAttribute(uint32_t attributes, RTS_UNIT_STATIC_ATTRIBUTES one) {
    return (attributes & static_cast<uint32_t>(one)) != 0;
}

// Only for the dynamic filters, which nothing reads.
enum class RTS_UNIT_DYNAMIC_ATTRIBUTES : uint32_t {
    WE = 1u << 0,
    ENEMY = 1u << 1,
    FRIENDLY = 1u << 2,
    OTHERS = 1u << 3,
    WOUNDED = 1u << 4,
    DEATH = 1u << 5,
    CALLS = 1u << 6,
    ALIVE = 1u << 7,
    SAME_GROUP = 1u << 8,
    BUILD = 1u << 9,
    THROUGH_CITY_WALL = 1u << 10,
    NOT_THROUGH_CITY_WALL = 1u << 11,
    OWNER_CONTAINER = 1u << 12
};

// Those of RTSCfgPassiveAbility::elementType, which nothing reads either.
enum class RTS_EFFECT_ELEMENT_TYPE : uint32_t {
    PHYSICS = 1u << 0,
    FIRE = 1u << 1,
    ELECTRIC = 1u << 2,
    ICE = 1u << 3,
    NUCLEAR = 1u << 4,
    CHEMISTRY = 1u << 5,
    AOE = 1u << 6,
    MAGIC = 1u << 7,
    BUF = 1u << 8,
    DBUF = 1u << 9,
    SINGLE = 1u << 10,
    CLOSE_COMBAT = 1u << 11,
    LONG_RANGE = 1u << 12,
    NORMAL = 1u << 13,
    SKILL = 1u << 14,
    DOT = 1u << 15,
    DAMAGE = 1u << 16,
    TREATMENT = 1u << 17,
    PUNCTURE = 1u << 18,
    NULL_ = 1u << 19  // "NULL" is a macro
};

// The bits of RTSCfgUnit::category. A unit with ActiveEntity is placed among the defenders; one with nothing but
// GroundInputBtn is a place to deploy troops. Nothing reads Trap and EnemyEntity.
enum class EnumEntityType : int32_t {
    GroundInputBtn = 1,
    ActiveEntity = 2,
    BaseStation = 4,
    Trap = 8,
    EnemyEntity = 16
};

// ---- what a record is ----

NAMED_ENUM(RTS_UNIT_TYPE, RTS_UNIT_ALL, RTS_UNIT_OTHER, RTS_UNIT_SOLDIER, RTS_UNIT_BOSS, RTS_UNIT_BUILD,
           RTS_UNIT_PROJECTILE)
NAMED_ENUM(RTS_MOVER_TYPE, NONE = 1, WALK, FLY, TURN_AROUND, FLY_Y)
NAMED_ENUM(RTS_DISPLAY_TYPE, UNIT, PROJECTILE_MISSILE, PROJECTILE_LASER, PROJECTILE_FIRE, NONE, UNIT_CLUSTER)
NAMED_ENUM(EnumRTSUnitDisplayType, ShowDirectly, CodeControl)
NAMED_ENUM(RTS_UPGRADE_LEVEL_TYPE, BY_OWNER_UNIT_LEVEL = 1, BY_OWNER_UNIT_STAR_LEVEL, BY_CURRENT_LEVEL, BY_USE_COUNTER)

NAMED_ENUM(RTS_PROJECTILE_TYPE, FIRE = 1, LASER, MISSILE, MELEE)
NAMED_ENUM(RTS_WEAPON_AIM_TYPE, UNIT = 1, POSITION, NONE)
NAMED_ENUM(RTS_TARGET_PRIORITY_OPTIONS, DISTANCE, LIFE_HIGH, LIFE_LOW)
NAMED_ENUM(RTS_WEAPON_HIT_TYPE, NORMAL, MOVE_AND_HIT, CYCLE_HIT)
NAMED_ENUM(EnumProjectileMoveType, FlyRenderMoveWithLogic, FlyRenderStay)
NAMED_ENUM(EnumReleaseType, Skill, HeroOrSoldier)

// Those without a row in EFFECT_KINDS (BattleEffectContainer.cpp) do nothing.
NAMED_ENUM(RTS_EFFECT_TYPE, LIFE = 1, ENERGY, ADD_SKILL_STATE, REMOVE_SKILL_STATE, SUICIDE, FIRE_WEAPON, ADD_DOT,
           ADD_ANIMATION, QUAKE, SHOCK, MINING, SECTOR, ORDER_TARGET, CALL_UNITS, ADD_LIFE_SHIELD, CLEAR_LIFE_SHIELD,
           OPEN_FOG, AUTO_WEAOPN_SUPPORT, AUTO_WEAPON_ADD, DELAY_EFFECTS, ANIM_QUAKE, TELEPORTATION, REVIVE,
           REMOVE_SKILL_STATE_BY_TYPE, REPLACE_UNIT, FEAR, KILL_UNIT, PROVOCATION, FIRE_WEAPON_BY_ANGLE,
           SET_STATE_RANDOM_ATTACK, ADD_COUTDOWN_ANIMATION, REMOVE_SKILL_STATE_BY_UNIT,
           REMOVE_SKILL_STATE_BY_ID_AND_COUNT, REMOVE_CALL_UNITS_BY_CREATOR, BLOCK_EFFECT_BY_ID_AND_COUNT, PLAY_SOUND,
           CALL_CLUSTER, REMOVE_SKILL_PREVIEW, CLEAR_ORDER_TARGET)
// Assembly_To_Entity: if the skill is aimed at a unit, the picture whose name ends in "_replace" is shown there.
NAMED_ENUM(EnumEffectReplaceIndex, None, Assembly_To_Entity)
NAMED_ENUM(RTS_UNIT_EVENT, ENTER_BATTLE = 1, DIE, ATTACK, FIRE, DESTROY, GROUP_LIFE_RATE_LESS, GROUP_LIFE_RATE_MORE,
           POWER_RATE_LESS, POWER_RATE_MORE, START_BATTLE)

// The property that a table of values by level describes.
NAMED_ENUM(RTS_PROPERTY_TYPE, DAMAGE = 1, WEAPON_SPEED, WEAPON_RANGE, MOVE_SPEED, SIGHT, LIFE, ENERGY, STORAGE,
           FOOD_GROUND, FOOD_AIR, REPAIRTIME, PRODUCE, CYCLETIME, SPLASH, RATE, MAXCOUNT, COST_TIME, COST_MONEY,
           COST_METAL, COST_OIL, COST_URANIUM, COST_METAL_COIN, COST_WOOD, COST_STONE, COST_BRONZE, PROJECTILE_COUNT,
           SKILLSTATE_TIME, DOT_TIME, EFFECT_PROBABILITY, SKILLSTATE_PROBABILITY, VALIDATOR_AMOUNT, EFFECT_ENERGY,
           SKILLSTATE_RATE_DAMAGE, SKILLSTATE_RATE_ARMOR, SKILLSTATE_RATE_WEAPON_SPEED, SKILLSTATE_RATE_ATTACK_RANGE,
           SKILLSTATE_RANGE, SKILLSTATE_RATE_MOVE_SPEED, EVENT_LIFERATE, WEAPON_FIRECOST, EFFECT_LIFE_SHIELD,
           EFFECT_CALL_UNIT_COUNT, EFFECT_CALL_UNIT_TIME, EFFECT_CALL_UNIT_AMMO, SKILLSTATE_DPS, DAMAGE_RATE,
           MAX_DISTANCE, GARRSION_HERO_TROOP_LEVEL, CALL_CLUSTER_CAPACITY, CALL_CLUSTER_ID)

// ---- what the amounts of an effect mean ----

// Positions in the list of amounts, by the kind of effect: GetAmountValue(QuakeAmount::Duration).
struct RTS_LIFE_EFFECT_PARAMS {
    enum : int32_t { DAMAGE, SPLASH, PERCENTAGE, PERCENTAGE_TYPE, IGNORE_SPLASH_RADIUS, MIN_HIT_RATE, MAX_HIT_RATE };
};
struct RTS_ADD_STATE_EFFECT_PARAM {
    enum : int32_t { TYPE, SPLASH, TIME, PROBABILITY, EFFECT_VALUEORRATIO };
};
struct SkillAmount {  // of the effect that describes a skill
    enum : int32_t { Radius = 0, TriggerTarget = 1, Shots = 3 };
};
struct FollowingSkillAmount {  // of the one that describes a skill that follows another skill
    enum : int32_t { Radius = 0, CanCoverMap = 1, Delay = 2 };
};
struct IntervalAmount {
    enum : int32_t { Duration = 0, Interval = 1, StartsAtOnce = 2 };
};
struct SectorAmount {
    enum : int32_t { Radius = 1 };
};
struct ParticleAmount {
    enum : int32_t { Duration = 0, ReplacesLast = 1 };
};
struct QuakeAmount {
    enum : int32_t { Range = 0, Duration = 1 };
};
struct CallAmount {
    enum : int32_t { Count = 0, Duration = 2 };
};
struct ProvocationAmount {
    enum : int32_t { Radius = 0, Duration = 1 };
};
struct CountDownAmount {
    enum : int32_t { Duration = 0, HasOnlyOneClock = 1 };
};

enum class RTS_LIFE_PERCENTAGE_TYPE { MAX_VALUE = 1, MIN_VALUE, PERCENT_ONLY, BY_AMOUNT };
enum class EnumEffectTriggerTarget { None, Area, TargetInArea, Target, AutoSearching, OwnSoldiers, TargetAndPosition };
enum class EnumEffectType { Normal, Skill };

// The states that an effect can add to a unit and take from it.
enum class EnumRTSSkillState {
    SKILL_STATE_ARMOR_RATE = 1,
    SKILL_STATE_DAMAGE_RATE = 2,
    SKILL_STATE_BLOCK_MOVE = 3,
    SKILL_STATE_BLOCK_ATTACK = 4,
    SKILL_STATE_HP = 5,
    SKILL_STATE_INVINCIBLE = 7,
    SKILL_STATE_MOVE_SPEED_RATE = 9,
    SKILL_STATE_ATTACK_SPEED_RATE = 10,
    SKILL_STATE_ATTACK_RANGE_RATE = 11,
    SKILL_STATE_INSTRUCTION_FLARE = 12,
    SKILL_STATE_OFFSET_ATTACK = 15,
    SKILL_STATE_LIFE_SHIELD = 28,
    SKILL_STATE_DAMAGE_BACK_LIFE_RATE = 32,
    SKILL_STATE_IMMUNE_MOVE_SPEED_DEBUF = 45,
    SKILL_STATE_IMMUNE_ATTACK_SPEED_DEBUF = 46,
    SKILL_STATE_LIFE_SHIELD_RATE = 52
};
