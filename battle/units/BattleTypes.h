#pragma once
// The types and states of units in a real-time battle, and the actions that they can be told to do. The battle's
// configs and maps store the values: don't change them.

#include <cstdint>

enum class EnumUnitForce { Attacker = 0, Defender = 1 };
enum class EnumRTSFaction { Green = 0, Neutrality = 1, Yellow = 2 };  // nothing depends on it yet
enum class EnumEntityFlag { Default = 0, Hero = 1, Soldier = 2 };

// Decides which behaviours, abilities and weapons a unit has, and how it takes its place on the ground.
enum class BattleEntityType {
    None = 0,
    SingleSoldier = 1,    // a test unit
    MultipleSoldier = 2,  // a test unit that is drawn as several soldiers
    ConfigUnit = 3,       // placed by the map: buildings, traps, guards
    VirtualHeroUnit = 4,  // a commander, who isn't on the ground
    BattleSoldier = 5,    // a soldier of an attacking hero, or that hero's own unit
    BattleEnemy = 6,      // the same for a defending hero
    SkillEntity = 7,      // carries the data of a skill
    SpawnEntity = 8,      // called by another unit, for a while
    All = 9,
};

// A unit can have several at once. Behaviours, skills, effects and commanders communicate only through these.
enum class BattleEntityStateType : int32_t {
    Shutdown = 1,          // inactive: all behaviours end
    SearchingTarget = 2,   // it is looking for a target
    MoveAndTryAttack = 4,  // it goes to its target and attacks
    PrepareFindPath = 8,   // a step was refused: a new path is needed
    Dead = 16,             // with Shutdown
    SkillState_Flag = 32,  // it carries out a skill's order
    Life_Shield = 64,      // these six while a skill changes a value of the group
    MoveSpeedChange = 128,
    AttackSpeedChange = 256,
    AttackRangeChange = 512,
    AttackDamageChange = 1024,
    LifeSteal = 2048,
    Rooted = 4096,                   // can't move for some time
    DisArmed = 8192,                 // can't shoot for some time
    Watched = 16384,                 // only looks round, and never fights
    MoveToPoint = 32768,             // flies to its place without searching a path
    StandAndTryAttack = 65536,       // a unit of the map shoots at what comes near
    PursueTarget = 131072,           // it can walk, and follows a target that leaves
    ForceSearchOnceTarget = 262144,  // its group was alerted, or it was provoked
};

// The actions that a unit can be told to start.
enum class StateActionType {
    Default = -1,
    OnLoadRenderResource = 0,
    OnMultipleUpdate = 1,
    OnInitializeByConfig = 2,
    OnInitializeVirtualHero = 3,
    OnInitializeBattleSoldier = 4,
    OnInitializeSpawnUnit = 5,
    OnFindAttackTarget = 6,
    OnEnemyFindAttackTarget = 7,  // chooses a target
    OnMovingAndTryAttack = 8,
    OnTriggerAttackBySkill = 9,
    EnemySimpleAttack = 10,
    EnemySoldierAttack = 11,
    EnemyFindAttackTarget = 12,  // only lists the possible targets
    DebugRender = 13,            // no unit has it
    Length = 14,
};

// Calls that influence the running OnMovingAndTryAttack.
enum class EnumEntityStateOutsideCall {
    MovetoPoint = 0,         // fly in to MovePointSet
    AssemblyToPosition = 1,  // these two go where the player sends the troops
    AssemblyToEntity = 2,
    ResetMoveState = 3  // go to the target again, after a skill's shots
};

// The values of UnitData, where each is explained. Skills change the ratios by these kinds; nobody asks for the others
// by their kind.
enum class UnitDataType {
    Default = -1,
    HP = 0,
    Sight = 1,
    ShootingCoolDown = 2,
    ShootingReleaseTime = 3,
    Position = 4,
    MoveForward = 5,
    MoveTarget = 6,
    MovePointSet = 7,
    Speed = 8,
    MoveDistance = 9,
    MoveLength = 10,
    MoveStep = 11,
    SkillTargetPosition = 12,
    LifeShieldEffectRatio = 13,
    AttackChangeRatio = 14,  // of its speed
    AttackRangeChangeRatio = 15,
    AttackDamageChangeRatio = 16,
    MoveSpeedChangeRatio = 17,
    MoveSpeedChangeRatioEx = 18,
    LifeStealRatio = 19,
    BuffDamageChangeRatio = 20,
    LifeTime = 21,
    Length = 22,
};

// The named nodes of a unit's model: attachment points, and its parts.
enum class EnumRTSRenderNodeAttachment { None = -1, Hp = 0, Broken = 1, Head = 2, Foot = 3, Max = 4 };
enum class EnumRTSRenderNodeBody {
    None = -1,
    Collider = 0,
    Base = 1,
    Head = 2,
    BossAttack = 3,
    FlarePoint = 4,
    FlarePoint1 = 5,
    FlarePoint2 = 6,
    Max = 7,
};
