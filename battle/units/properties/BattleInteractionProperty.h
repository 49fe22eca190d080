#pragma once
// Whom a unit fights: its commander, the foes, its target, and where it can stand to hit the target.
//
// Distances are measured between colliders. A foe is in range as soon as the edge of its radius is.

#include <deque>
#include <optional>

#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

class RTSActiveEntity;
class RTSUnitClusterConfig;
class RTSVirtualEnemyEntity;
class RTSVirtualHeroEntity;
class VirtualCommander;

// A list that several units share, such as the foes of a whole group.
struct UnitList : Counted {
    RefList<RTSActiveEntity> Units;
};

// How far the search for a target has come. After None and Available it begins anew.
enum class EnumTargetState { None = 0, WaitingforCheck = 1, Available = 2, UnReachable = 3 };

class BattleInteractionProperty {
public:
    explicit BattleInteractionProperty(RTSActiveEntity& self) : mSelf(self) {}

    // ---- its commander: none for buildings and guards ----
    void SetSuperset() { SetSuperset(Ptr<RTSVirtualHeroEntity>()); }
    void SetSuperset(Ptr<RTSVirtualHeroEntity> virtualHero);
    void SetSuperset(Ptr<RTSVirtualEnemyEntity> virtualEnemy);
    void SetSuperset(const BattleInteractionProperty& other) { mVirtualHero = other.mVirtualHero; }  // the other's hero
    Ref<RTSVirtualHeroEntity> VirtualHero() const;
    Ref<VirtualCommander> VirtualEntity() const;
    bool IsHeroEntity() const;
    Ref<RTSUnitClusterConfig> GetUnitClusterConfig() const;
    int32_t GetConsume() const;  // the morale for the next use of its hero's skill; without a hero, of the move skill
    void UseConsume();           // after such a use, which makes the next one dearer
    Ref<RTSActiveEntity> GetAliveHeroOrSoldier() const;
    int32_t GetHeroSkillId() const;                                         // -1 without a hero
    bool IsSameVirtualHero(const RTSActiveEntity& target) const;            // nobody calls it yet
    bool IsSameVirtualHero(const RTSVirtualHeroEntity& virtualHero) const;  // true without a hero, too
    bool IsSameSkill(const RTSVirtualHeroEntity& virtualHero) const;

    // ---- who else is there: whoever sets a list keeps it ----
    void SetAllEnemies(const Ref<UnitList>& units) { mAllEnemies = units; }
    void SetAllFriendly(const Ref<UnitList>& units) { mAllFriendly = units; }
    Ref<UnitList> AllEnemies() const { return mAllEnemies.Lock(); }

    // ---- a unit that provoked it, which is its only target until the end time ----
    Ref<RTSActiveEntity> ProvocativeTarget() const;
    void StartProvocativeTarget(const Ref<RTSActiveEntity>& target, double endTime);
    void TryEndProvocativeTarget(const RTSActiveEntity& entity);
    void ForceEndProvocativeTarget() { StartProvocativeTarget(nullptr, 0); }
    void TryEndProvocativeByTime(double time);

    // ---- its target ----
    Ref<RTSActiveEntity> Target() const;
    void SetTarget(const Ref<RTSActiveEntity>& target) { mTarget = target; }
    bool IsTargetDead() const;                                // true without a target, too
    bool IsTargetValid() const;                               // the target can be seen
    std::optional<Vector3> TargetPosition;                    // what a skill or an order aims at
    void SetTargetPosition(std::optional<Vector3> position);  // at the unit's own height; none keeps the last
    void UpTargetPosition(float y);                           // nobody calls it yet
    void SetTargetAvailable() { mTargetState = EnumTargetState::Available; }
    void SetTargetUnReachable() { mTargetState = EnumTargetState::UnReachable; }
    void ClearTargetState() { mTargetState = EnumTargetState::None; }

    int32_t SkillProjectileCount = 0;  // shots that a skill has ordered and that haven't been fired yet
    int64_t SkillProjectileTime = 0;   // when the last one was fired, in world time

    // ---- ranges: 0 without a weapon ----
    float GetMinAttackRange() const;
    float GetMaxAttackRange() const;
    float GetViewRange() const;
    float GetAttackableRadius() const;  // around its target
    bool IsTargetInAttackRange() const;
    bool IsInAttackRange(const RTSActiveEntity& target) const;
    bool IsInAttackRange(const Vector3& position) const;  // could it hit its target from there?
    bool IsInAttackMaxRange(const RTSActiveEntity& target) const;
    bool IsInViewRange(const Vector3& position) const;

    // ---- the choice ----
    // The next foe to try, in the order that its weapon prefers. The caller then reports whether it can be reached.
    Ref<RTSActiveEntity> FindAttackTarget();
    Ref<RTSActiveEntity> TickFindAttackTarget();  // the nearest, whatever was tried before
    // Adds up to `count` units that could be hit from a place. For the zero vector, which nobody passes at present,
    // distances for their order are those to the unit.
    void FindAttackTarget(int32_t count, RefList<RTSActiveEntity>& targets, const Vector3& position);
    Vector3 FindAttackSpot(const Vector3& from) const;  // around its target, for a unit that comes from `from`
    // Takes the target, and finds the place from which to attack it. False if it couldn't be hit from there.
    bool SetAttackTarget(const Ref<RTSActiveEntity>& target, Vector3& movePoint);
    Vector3 FindMoveToPositionSpot(const Vector3& position) const;  // a free place near it

    // Finds the units in a circle, or in a sector of it that opens toward `forward`: among its foes, or with `enemies`
    // false its friends. Without such a list it looks at the ground, where `bothSides` lets all count.
    void FindAllTargetsInCircle(const Vector3& position, const Vector3& forward, float radius, float degree,
                                Ptr<RTSActiveEntity> excluded, RefList<RTSActiveEntity>& targets, bool enemies,
                                bool bothSides) const;
    // Its foes or friends in a whole circle.
    RefList<RTSActiveEntity> UnitsAround(const Vector3& position, float radius, Ptr<RTSActiveEntity> excluded = nullptr,
                                         bool enemies = true) const;

private:
    // How far the foe is from `from`; none if it can't be attacked there. The caller decides whether that is too far.
    std::optional<float> DistanceToAssaultable(const RTSActiveEntity& foe, const Vector3& from) const;
    Ref<RTSActiveEntity> NearestFoe() const;
    void FillAssaultableEnemies(const Vector3& from);  // in the order that its weapon prefers
    Ref<RTSActiveEntity> TakeNextAssaultable();
    bool IsInRange(float distance, const RTSActiveEntity& target) const;

    RTSActiveEntity& mSelf;
    Weak<RTSVirtualHeroEntity> mVirtualHero;
    Weak<RTSVirtualEnemyEntity> mVirtualEnemy;
    Weak<UnitList> mAllEnemies, mAllFriendly;
    Weak<RTSActiveEntity> mTarget, mProvocativeTarget;
    double mProvocativeEndTime = 0;
    EnumTargetState mTargetState = EnumTargetState::None;
    std::deque<Weak<RTSActiveEntity>> mAssaultableEnemies;  // the first one is the next to try
};
