/*
 * Finds a unit's commander, its target and the place from which to hit it. Commanders, lists and
 * targets are weak references, so the methods lock them and treat an object that is gone like
 * none. A search takes turns with the caller: FindAttackTarget offers one foe, then waits until
 * the caller reports it available or unreachable, or clears the state. A provoker goes before all
 * that. FindAttackSpot and the range check for a place read the current target, so it has to be
 * set first.
 */
#include "battle/units/properties/BattleInteractionProperty.h"

#include <limits>

#include "battle/combat/RTSCfgFile.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "engine/core/Sort.h"

// ---- its commander ----

void BattleInteractionProperty::SetSuperset(Ptr<RTSVirtualHeroEntity> virtualHero) {
    mVirtualHero = virtualHero.Raw();
    // No hero clears both commanders, which is how SetSuperset() without arguments frees the unit.
    // A real hero leaves an enemy commander in place, and VirtualEntity still takes that one
    // first.
    if (!virtualHero) mVirtualEnemy = {};
}
void BattleInteractionProperty::SetSuperset(Ptr<RTSVirtualEnemyEntity> virtualEnemy) {
    mVirtualEnemy = virtualEnemy.Raw();
}

Ref<RTSVirtualHeroEntity> BattleInteractionProperty::VirtualHero() const { return mVirtualHero.Lock(); }

Ref<VirtualCommander> BattleInteractionProperty::VirtualEntity() const {
    if (Ref<RTSVirtualEnemyEntity> enemy = mVirtualEnemy.Lock()) return enemy;
    return mVirtualHero.Lock();
}

bool BattleInteractionProperty::IsHeroEntity() const {
    const Ref<VirtualCommander> commander = VirtualEntity();
    return commander && commander->Hero == &mSelf;
}

Ref<RTSUnitClusterConfig> BattleInteractionProperty::GetUnitClusterConfig() const {
    const Ref<VirtualCommander> commander = VirtualEntity();
    return commander ? commander->ClusterConfig : nullptr;
}

// GetConsume and UseConsume branch alike, so the cost that is read and the cost that is raised
// belong to the same skill.
int32_t BattleInteractionProperty::GetConsume() const {
    const Ref<RTSVirtualHeroEntity> hero = VirtualHero();
    return hero ? hero->SkillConsume() : SkillContainer::GetMoveCost();
}
void BattleInteractionProperty::UseConsume() {
    if (const Ref<RTSVirtualHeroEntity> hero = VirtualHero())
        hero->UseSkillConsume();
    else
        SkillContainer::UseMoveSkill();
}

Ref<RTSActiveEntity> BattleInteractionProperty::GetAliveHeroOrSoldier() const {
    const Ref<RTSVirtualHeroEntity> hero = VirtualHero();
    return hero ? hero->FindAliveHeroOrSoldier() : nullptr;
}
int32_t BattleInteractionProperty::GetHeroSkillId() const {
    const Ref<RTSVirtualHeroEntity> hero = VirtualHero();
    return hero ? hero->SkillId : -1;
}

bool BattleInteractionProperty::IsSameVirtualHero(const RTSActiveEntity& target) const {
    // Two units without a hero don't count as the same: the first test rejects an empty reference
    // before the two are compared.
    return VirtualHero() && mVirtualHero == target.InteractionData.mVirtualHero;
}
bool BattleInteractionProperty::IsSameVirtualHero(const RTSVirtualHeroEntity& virtualHero) const {
    const Ref<RTSVirtualHeroEntity> hero = VirtualHero();
    return !hero || hero == &virtualHero;
}
bool BattleInteractionProperty::IsSameSkill(const RTSVirtualHeroEntity& virtualHero) const {
    const Ref<RTSVirtualHeroEntity> hero = VirtualHero();
    return hero && hero->SkillId == virtualHero.SkillId;
}

// ---- provocation and target ----

Ref<RTSActiveEntity> BattleInteractionProperty::ProvocativeTarget() const { return mProvocativeTarget.Lock(); }

void BattleInteractionProperty::StartProvocativeTarget(const Ref<RTSActiveEntity>& target, double endTime) {
    mProvocativeTarget = target;
    mProvocativeEndTime = endTime;
}
void BattleInteractionProperty::TryEndProvocativeTarget(const RTSActiveEntity& entity) {
    if (ProvocativeTarget() == &entity) ForceEndProvocativeTarget();
}
void BattleInteractionProperty::TryEndProvocativeByTime(double time) {
    // The end time itself still counts: with an end at 10, the provoker stays at 10 and is dropped
    // at 10.1.
    if (mProvocativeEndTime < time) mProvocativeTarget = {};
}

Ref<RTSActiveEntity> BattleInteractionProperty::Target() const { return mTarget.Lock(); }

bool BattleInteractionProperty::IsTargetDead() const {
    const Ref<RTSActiveEntity> target = Target();
    return !target || target->IsDead();
}
bool BattleInteractionProperty::IsTargetValid() const {
    const Ref<RTSActiveEntity> target = Target();
    return target && target->Render() && target->Render()->Target();
}

void BattleInteractionProperty::SetTargetPosition(std::optional<Vector3> position) {
    if (position) TargetPosition = {position->x, mSelf.SelfData().Position.Value().y, position->z};
}
void BattleInteractionProperty::UpTargetPosition(float y) {
    if (TargetPosition) TargetPosition->y += y;
}

// ---- ranges ----

float BattleInteractionProperty::GetMinAttackRange() const {
    const RTSCfgWeapon* weapon = mSelf.GetUnitData().UnitWeapon.get();
    return weapon ? RTSCfgRatio::RANGERATIO * static_cast<float>(weapon->minRange) : 0;
}
float BattleInteractionProperty::GetMaxAttackRange() const {
    const UnitData& data = mSelf.GetUnitData();
    if (!data.UnitWeapon) return 0;
    const float range = RTSCfgRatio::RANGERATIO * static_cast<float>(data.UnitWeapon->maxRange);
    // The change ratio is a share added to the maximum alone: a range of 10 with a ratio of 0.2
    // becomes 12.
    return range * (1 + data.AttackRangeChangeRatio.Value());
}
float BattleInteractionProperty::GetViewRange() const {
    return mSelf.GetUnitData().UnitSight.Value() * RTSCfgRatio::RANGERATIO;
}
float BattleInteractionProperty::GetAttackableRadius() const {
    const Ref<RTSActiveEntity> target = Target();
    return target && mSelf.GetUnitData().UnitWeapon ? GetMaxAttackRange() + target->Radius() : 0;
}

bool BattleInteractionProperty::IsInRange(float distance, const RTSActiveEntity& target) const {
    // The target's radius widens the span at both ends: with a range from 2 to 10 and a radius of
    // 1, distances from 1 to 11 pass, both included.
    const float radius = target.Radius();
    return mSelf.GetUnitData().UnitWeapon && GetMinAttackRange() - radius <= distance &&
           distance <= GetMaxAttackRange() + radius;
}
bool BattleInteractionProperty::IsTargetInAttackRange() const {
    const Ref<RTSActiveEntity> target = Target();
    return target && IsInAttackRange(*target);
}
bool BattleInteractionProperty::IsInAttackRange(const RTSActiveEntity& target) const {
    return IsInRange(mSelf.CalDistance(target), target);
}
bool BattleInteractionProperty::IsInAttackRange(const Vector3& position) const {
    const Ref<RTSActiveEntity> target = Target();
    return target && IsInRange(target->Distance(position), *target);
}
bool BattleInteractionProperty::IsInAttackMaxRange(const RTSActiveEntity& target) const {
    return mSelf.GetUnitData().UnitWeapon && mSelf.CalDistance(target) <= GetMaxAttackRange() + target.Radius();
}
bool BattleInteractionProperty::IsInViewRange(const Vector3& position) const {
    const Ref<RTSActiveEntity> target = Target();
    return target && target->Distance(position) <= GetViewRange() + target->Radius();
}

// ---- the choice ----

std::optional<float> BattleInteractionProperty::DistanceToAssaultable(const RTSActiveEntity& foe,
                                                                      const Vector3& from) const {
    const RTSCfgWeapon* weapon = mSelf.GetUnitData().UnitWeapon.get();
    const RTSCfgUnit* unit = foe.GetUnitData().UnitCfg.get();
    if (!weapon || foe.IsDead()) return {};
    // One shared bit is enough to exclude a foe: attributes 6 and a filter of 4 share a bit,
    // attributes 3 and the same filter share none. A foe without a UnitCfg passes.
    if (unit && (unit->attributes & weapon->targetStaticAttributeExcludedFilter) != 0) return {};
    const float distance = foe.Distance(from);
    // The maximum range isn't tested here, so foes beyond it stay candidates.
    return distance >= GetMinAttackRange() - foe.Radius() ? std::optional(distance) : std::nullopt;
}

// If two enemies are equally near, the earlier one is taken.
Ref<RTSActiveEntity> BattleInteractionProperty::NearestFoe() const {
    const Ref<UnitList> enemies = AllEnemies();
    if (!enemies) return nullptr;
    const Vector3 from = mSelf.GetColliderPosition();
    // Points into the list, which `enemies` keeps alive until the result is copied.
    const Ref<RTSActiveEntity>* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (const Ref<RTSActiveEntity>& foe : enemies->Units) {
        const std::optional<float> distance = foe ? DistanceToAssaultable(*foe, from) : std::nullopt;
        if (!distance || *distance >= nearestDistance) continue;
        nearestDistance = *distance;
        nearest = &foe;
    }
    return nearest ? *nearest : nullptr;
}

namespace {
// The foe with the least rank is attacked first.
float RankOf(const RTSActiveEntity& foe, float distance, RTS_TARGET_PRIORITY_OPTIONS order) {
    const float life = foe.SelfData().UnitHp.Value();
    switch (order) {
        case RTS_TARGET_PRIORITY_OPTIONS::DISTANCE: return distance;
        // Negated, as the least rank wins: lives of 300 and 500 rank as -300 and -500, so 500
        // comes first.
        case RTS_TARGET_PRIORITY_OPTIONS::LIFE_HIGH: return -life;
        default: return life;
    }
}
}  // namespace

void BattleInteractionProperty::FillAssaultableEnemies(const Vector3& from) {
    // Emptied before the early return, so that foes from an earlier search aren't offered once the
    // weapon or the list is gone.
    mAssaultableEnemies.clear();
    const Ref<UnitList> enemies = AllEnemies();
    const RTSCfgWeapon* weapon = mSelf.GetUnitData().UnitWeapon.get();
    if (!enemies || !weapon) return;
    struct Candidate {
        RTSActiveEntity* unit;
        float rank;
    };
    std::vector<Candidate> candidates;
    const RTS_TARGET_PRIORITY_OPTIONS order = weapon->targetSortOption;
    for (const Ref<RTSActiveEntity>& foe : enemies->Units) {
        const std::optional<float> distance = foe ? DistanceToAssaultable(*foe, from) : std::nullopt;
        if (distance) candidates.push_back({foe.Raw(), RankOf(*foe, *distance, order)});
    }
    // Of equal foes the last in the list comes first, but for LIFE_HIGH the first.
    if (order != RTS_TARGET_PRIORITY_OPTIONS::LIFE_HIGH) std::reverse(candidates.begin(), candidates.end());
    // The order prepared for equal ranks holds only if this sort leaves equal keys in place.
    SortByKey(candidates, [](const Candidate& each) { return each.rank; });
    for (const Candidate& each : candidates) mAssaultableEnemies.push_back(each.unit);
}

// Skips foes that no longer exist. The rules of DistanceToAssaultable were applied when the queue
// was filled and aren't checked again.
Ref<RTSActiveEntity> BattleInteractionProperty::TakeNextAssaultable() {
    while (!mAssaultableEnemies.empty()) {
        const Ref<RTSActiveEntity> first = mAssaultableEnemies.front().Lock();
        mAssaultableEnemies.pop_front();
        if (first) return first;
    }
    return nullptr;
}

// Suppose foes with lives of 300, 100 and 200, and a weapon that takes the weakest first. The
// first call queues 100, 200, 300 and returns 100. After SetTargetUnReachable the next call
// returns 200 from the same queue; after SetTargetAvailable or ClearTargetState the queue is built
// anew.
Ref<RTSActiveEntity> BattleInteractionProperty::FindAttackTarget() {
    // A provoker is returned without a change to mTarget or the state, so the search goes on where
    // it stood once the provocation ends.
    if (Ref<RTSActiveEntity> provoker = ProvocativeTarget()) return provoker;
    // Dropped before the checks, so a call that comes while the last foe still awaits its report
    // returns none and leaves the unit without a target.
    mTarget = {};
    if (!AllEnemies() || mTargetState == EnumTargetState::WaitingforCheck) return nullptr;
    const RTSCfgWeapon* weapon = mSelf.GetUnitData().UnitWeapon.get();
    Ref<RTSActiveEntity> pick;
    if (mTargetState == EnumTargetState::UnReachable) {  // none where the nearest is preferred: it begins anew then
        pick = TakeNextAssaultable();
    } else if (weapon && weapon->targetSortOption == RTS_TARGET_PRIORITY_OPTIONS::DISTANCE) {
        pick = NearestFoe();
    } else {
        FillAssaultableEnemies(mSelf.GetColliderPosition());
        pick = TakeNextAssaultable();
    }
    // Set even if nothing was found: the caller has to report or clear the state before another
    // search starts.
    mTargetState = EnumTargetState::WaitingforCheck;
    mTarget = pick;
    return pick;
}

Ref<RTSActiveEntity> BattleInteractionProperty::TickFindAttackTarget() {
    Ref<RTSActiveEntity> pick = NearestFoe();
    mTarget = pick;
    return pick;
}

// Shares the queue and mTarget with the single search and overwrites both, but leaves
// mTargetState. With a count of 2 and a queue of A, B and C, where B is out of range, it adds A
// and C.
void BattleInteractionProperty::FindAttackTarget(int32_t count, RefList<RTSActiveEntity>& targets,
                                                 const Vector3& position) {
    if (!AllEnemies()) return;
    FillAssaultableEnemies(position == Vector3::Zero ? mSelf.GetColliderPosition() : position);
    while (count > 0) {
        const Ref<RTSActiveEntity> candidate = TakeNextAssaultable();
        if (!candidate) return;
        // The range check for a place measures against the current target, so each candidate has
        // to be set first; the last one tried remains the target.
        mTarget = candidate;
        if (!IsInAttackRange(position)) continue;
        targets.push_back(candidate);
        --count;
    }
}

bool BattleInteractionProperty::SetAttackTarget(const Ref<RTSActiveEntity>& target, Vector3& movePoint) {
    movePoint = Vector3::Zero;
    if (!target || !mSelf.BattleMap) return false;
    // Set before FindAttackSpot and IsInAttackRange, which both read it, and kept even if the
    // result is false. Without a target or a map the old one stays, and movePoint is zero.
    mTarget = target;
    movePoint = FindAttackSpot(mSelf.GetColliderPosition());
    return IsInAttackRange(movePoint);
}

Vector3 BattleInteractionProperty::FindAttackSpot(const Vector3& from) const {
    const Ref<RTSActiveEntity> target = Target();
    if (!target || !mSelf.BattleMap) return from;
    // The circle is drawn 1 inside the reach, and the map goes in by 1 more. A maximum range of 10
    // and a target radius of 1 give 11, so 10 is passed, and places are tried at 9, then at 8.
    return mSelf.BattleMap->FindAttackableAndWalkablePositionInRadius(
        mSelf, target->GetColliderPosition(), GetAttackableRadius() - 1, mSelf.ColliderBounds().Size().x, from);
}

Vector3 BattleInteractionProperty::FindMoveToPositionSpot(const Vector3& position) const {
    constexpr float stepLength = 0.2f;
    Vector3 spot;
    const Bounds box{position, {0.1f, 0.1f, 0.1f}};
    const bool found = mSelf.BattleMap && mSelf.BattleMap->FindAnyWalkablePosition(
                                              mSelf, box, mSelf.GetColliderPosition(), stepLength, spot);
    // A found spot has the height of the unit's collider, since the search changes only x and z;
    // the fallback keeps that of `position`.
    return found ? spot : position;
}

namespace {
// In a circle around `center`, or in the sector of it that opens toward `forward`.
bool IsInSector(const RTSActiveEntity& unit, const Vector3& center, const Vector3& forward, float radius,
                float degree) {
    const Vector3 toUnit = unit.GetColliderPosition() - center;
    if (toUnit.Length() - unit.Radius() > radius) return false;
    // The degree is the whole opening, so 90 allows 45 to each side; 0 and less, or 360 and more,
    // mean the full circle.
    return degree <= 0 || degree >= 360 || Angle(forward, toUnit) <= degree / 2;
}

bool IsOnWantedSide(const RTSActiveEntity& unit, bool enemies, const RTSActiveEntity& asker) {
    if (!unit.GetUnitData().UnitConfig) return false;
    if (enemies) return asker.GetUnitData().UnitConfig && asker.IsEnemy(unit);
    // Friends are always the attackers, even if a defender asks.
    return unit.GetUnitData().IsOnSide(EnumUnitForce::Attacker);
}
}  // namespace

void BattleInteractionProperty::FindAllTargetsInCircle(const Vector3& position, const Vector3& forward, float radius,
                                                       float degree, Ptr<RTSActiveEntity> excluded,
                                                       RefList<RTSActiveEntity>& targets, bool enemies,
                                                       bool bothSides) const {
    constexpr float tooWideForGround = 100;
    targets.clear();
    const auto addIfWanted = [&](Ptr<RTSActiveEntity> unit) {
        // The null test has to come first, since the others read the unit. The unit itself and the
        // dead are left out even with `bothSides`.
        if (!unit || unit == excluded || unit.Raw() == &mSelf || unit->IsDead()) return;
        if (!bothSides && !IsOnWantedSide(*unit, enemies, mSelf)) return;
        if (IsInSector(*unit, position, forward, radius, degree)) targets.push_back(unit);
    };
    const Ref<UnitList> known = enemies ? mAllEnemies.Lock() : mAllFriendly.Lock();
    // An empty list counts as none and falls through to the ground. Units from a list still have
    // to pass the test of sides, unless `bothSides` is set.
    if (known && !known->Units.empty()) {
        for (const Ref<RTSActiveEntity>& unit : known->Units) addIfWanted(unit);
    } else if (radius < tooWideForGround && mSelf.BattleMap && mSelf.BattleLayer()) {
        // The cells give a square around the place, which IsInSector trims to the circle or
        // sector.
        for (int32_t id : mSelf.BattleMap->HoldersAround(position, radius))
            addIfWanted(Cast<RTSActiveEntity>(mSelf.BattleLayer()->EntityMgr().TryGetEntity(id)));
    }
}

RefList<RTSActiveEntity> BattleInteractionProperty::UnitsAround(const Vector3& position, float radius,
                                                                Ptr<RTSActiveEntity> excluded, bool enemies) const {
    constexpr float wholeCircle = 360;
    RefList<RTSActiveEntity> found;
    FindAllTargetsInCircle(position, Vector3::Forward, radius, wholeCircle, excluded, found, enemies,
                           /*bothSides=*/false);
    return found;
}
