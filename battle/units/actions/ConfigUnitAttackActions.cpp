// How units placed by a battle's map fight: they stay and shoot at whatever comes near. Those that can walk follow a
// target that leaves, and stop when it is gone.

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/FrequencyProperty.h"
#include "engine/core/Random.h"
#include "engine/time/Clock.h"

namespace {

using State = BattleEntityStateType;

// This only sets the aim, from collider to collider. The walk itself comes from the move part of
// EnemySoldierAttackAction, which callers enter, restart or hand over to after this call.
void GoStraightTo(RTSActiveEntity& unit, const RTSActiveEntity& target) {
    unit.AimAt(target.GetColliderPosition(), unit.GetColliderPosition());
}

// Runs two parts, finding and attacking, through its selector, and works only while the unit is in
// StandAndTryAttack. An empty selector is the signal that a living target has walked out of range:
// TickAttack empties it, and Run then passes the unit on to the pursuing behaviour.
class EnemySimpleAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = EnemySimpleAttackAction;
        // The parts call back into this object, so they share its target and its list.
        mFindTarget =
            Make<ActionStateProperty>(this, &This::EnterFindTarget, &This::TickFindTarget, &This::LeaveFindTarget);
        mAttack = Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::LeaveAttack);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        mSelector.Clear();
        mPrepareTargets->Units.clear();
        mAttackTarget = {};
    }

private:
    // While there is no target, the pauses grow from a random length, so that the units don't all search in the same
    // frame.
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        constexpr double secondsBetweenStarts = 0.03;
        // A watched unit never gets as far as the search: this run ends with LookRound.
        if (Is(State::Watched)) {
            co_await LookRound();
            co_return;
        }
        if (!mUnit->GetUnitData().UnitWeapon) {
            co_await Wait::Frame{};
            co_return;
        }
        // Spreads the first searches of the map's units over time: a token of 10, for example,
        // delays the start by 0.3 seconds.
        co_await Wait::Seconds{FrequencyProperty::TakeMapUnitToken() * secondsBetweenStarts};
        mSelector.SetCurrentActionState(mFindTarget);
        const int32_t longestPause = LongestPause();
        // Set once, before the loop, and never reset by a found target. A unit that loses its
        // target therefore goes on with the pause it had reached.
        int32_t pause = Random::Range(0, longestPause);
        while (!Is(State::Shutdown)) {
            if (Is(State::StandAndTryAttack)) {
                mSelector.Run();
                // Checked after the selector's step, as that step may have found or dropped the
                // target. A boss skips the pause and searches again in the next frame.
                if (!mAttackTarget.Lock() && !mUnit->GetUnitData().IsRTSBoss()) {
                    pause = std::min(pause + 1, longestPause);
                    co_await RoutineWaitfor::GetDelayGroups(pause);
                }
                // The selector has already left the attack part in the step above, so the shooting
                // has been stopped before the unit starts to walk.
                if (!mSelector.CurrentActionState()) FollowTarget();
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};
    }

    // By EnemySoldierAttackAction, which hands back to this behaviour when the target is gone.
    void FollowTarget() {
        // Prepared now for the unit's return: the next step in StandAndTryAttack then enters the
        // search afresh. Without it the selector would stay empty, and the unit would be handed
        // over again at once.
        mSelector.ReStartFirstState(mFindTarget);
        HandOver(State::StandAndTryAttack, State::PursueTarget);
    }

    // For the alert unit the limit is a fifth, in whole numbers: a DelayCount of 30 would give 6.
    // A unit without a config gets the full limit.
    int32_t LongestPause() const {           // its index for GetDelayGroups
        constexpr int32_t alertUnit = 1401;  // the present tables lack it
        const Ref<BattleUnitConfig>& config = mUnit->GetUnitData().UnitConfig;
        return config && config->ConfigID == alertUnit ? RoutineWaitfor::DelayCount / 5 : RoutineWaitfor::DelayCount;
    }

    ::Routine LookRound() {
        // Without a rendered head the loop is skipped and the routine ends. Run awaits this
        // routine, so the reference held there keeps the unit alive meanwhile.
        const Ref<Node> head = mUnit->Render() ? mUnit->Render()->GetBodyNode(EnumRTSRenderNodeBody::Head) : nullptr;
        while (head && !Is(State::Shutdown)) {
            const double until = Clock::RealTime() + static_cast<double>(Random::Range(0.5f, 2.5f));
            while (Clock::RealTime() < until) co_await RoutineWaitfor::TinyTime;
            // The turn is added to the present direction and leaves its height alone. From (0, 0,
            // 1), a turn of (0.8, 0, -0.8) gives (0.8, 0, 0.2), about 76 degrees to the side. A
            // sum of zero has no direction and is skipped.
            const Vector3 turn{Random::Range(-0.8f, 0.8f), 0, Random::Range(-0.8f, 0.8f)};
            if (const Vector3 forward = head->Forward() + turn; forward != Vector3::Zero) head->SetForward(forward);
            co_await RoutineWaitfor::OneSecond;
        }
    }

    // ---- finding ----

    void SetTarget(const Ref<RTSActiveEntity>& target) { mAttackTarget = target; }
    // A provoker takes precedence over any target found by searching. It is stored twice:
    // mAttackTarget steers the pauses and the check for life in this behaviour, while the range
    // checks are asked of InteractionData.
    bool TakeProvoker() {
        const Ref<RTSActiveEntity> provoker = mUnit->InteractionData.ProvocativeTarget();
        if (!provoker) return false;
        SetTarget(provoker);
        mUnit->InteractionData.SetTarget(provoker);
        return true;
    }

    // With a provoker the list isn't filled. If the provocation is over by the next tick, the
    // empty list makes TickFindTarget gather the units then.
    void EnterFindTarget() {
        if (TakeProvoker()) return;
        PrepareTargets();
        SetTarget(mUnit->InteractionData.FindAttackTarget());
    }
    void TickFindTarget() {
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        // A target that still exists is kept even when the list has to be rebuilt; a new one is
        // sought only if there is none. If that fails too, the part stays current and tries again
        // at a later tick.
        if (!TakeProvoker() && (mPrepareTargets->Units.empty() || !mAttackTarget.Lock())) {
            PrepareTargets();
            if (!mAttackTarget.Lock()) SetTarget(targeting.FindAttackTarget());
            if (!mAttackTarget.Lock()) return targeting.ClearTargetState();
        }
        if (targeting.IsInAttackRange(mUnit->GetColliderPosition())) {
            targeting.SetTargetAvailable();
            mSelector.SetCurrentActionState(mAttack);
        } else {
            targeting.ClearTargetState();
            // Dropping a target out of range makes Run pause and the next tick search again, so a
            // nearer unit can be chosen.
            mAttackTarget = {};
        }
    }
    void LeaveFindTarget() { mPrepareTargets->Units.clear(); }

    // The heroes and soldiers of the player, but for those who are still flying in.
    void PrepareTargets() {
        mPrepareTargets->Units.clear();
        // A group may have no hero, hence the check for null.
        auto add = [this](const Ref<RTSActiveEntity>& each) {
            if (each && !each->IsDead() && !each->InEntityState(State::MoveToPoint))
                mPrepareTargets->Units.push_back(each);
        };
        mUnit->BattleLayer()->EntityMgr().ForeachInSubset<RTSVirtualHeroEntity>([&](RTSVirtualHeroEntity& commander) {
            add(commander.Hero);
            for (const Ref<RTSActiveEntity>& soldier : commander.Troops) add(soldier);
        });
        mUnit->InteractionData.SetAllEnemies(mPrepareTargets);
    }

    // ---- shooting ----

    void EnterAttack() { ReleaseAttack(); }
    // A provoker replaces the target even in the middle of an attack. While the target lives and
    // is in range, each tick releases the attack again. Otherwise a soldier that can follow
    // empties the selector, and all others return to the search, as does everyone whose target is
    // dead or gone.
    void TickAttack() {
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        if (Is(State::DisArmed)) mSelector.SetCurrentActionState(mFindTarget);  // it may still shoot once
        if (TakeProvoker()) targeting.TryEndProvocativeByTime(Clock::RealTime());
        const Ref<RTSActiveEntity> target = mAttackTarget.Lock();
        const bool lives = target && !target->IsDead();
        if (lives && targeting.IsTargetInAttackRange()) return ReleaseAttack();
        if (lives && mUnit->GetUnitData().IsAliveSoldier()) {
            GoStraightTo(*mUnit, *target);
            // Not a part to enter but the sign for Run to call FollowTarget. The selector still
            // leaves the attack part in this same step.
            mSelector.SetCurrentActionState(nullptr);
        } else {
            mSelector.SetCurrentActionState(mFindTarget);
        }
    }
    void LeaveAttack() { StopAttack(); }

    Ref<ActionStateProperty> mFindTarget, mAttack;
    ActionStateSelectorProperty mSelector;
    Weak<RTSActiveEntity> mAttackTarget;  // none while it searches, though its InteractionData may keep the last target
    const Ref<UnitList> mPrepareTargets = Make<UnitList>();
};

// The walking counterpart of EnemySimpleAttackAction. It alternates between moving and attacking,
// works only in PursueTarget, and takes its target from InteractionData instead of choosing one.
class EnemySoldierAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = EnemySoldierAttackAction;
        mMove = Make<ActionStateProperty>(this, &This::EnterMove, &This::TickMove, &This::LeaveMove);
        mAttack = Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::LeaveAttack);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        mSelector.Clear();
    }

private:
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        mSelector.SetCurrentActionState(mMove);
        while (!Is(State::Shutdown)) {
            // Idle units check only at this slow pace, so a pursuit can begin up to one such wait
            // after the handover.
            if (!Is(State::PursueTarget)) {
                co_await RoutineWaitfor::OneSecond;
                continue;
            }
            mSelector.Run();
            // Either part empties the selector when there is nothing left to pursue. The move part
            // is set again first, so that the next pursuit starts by walking.
            if (!mSelector.CurrentActionState()) {
                mSelector.ReStartFirstState(mMove);
                HandOver(State::PursueTarget, State::StandAndTryAttack);
            }
            if (Is(State::PrepareFindPath)) {  // a building stands in the way
                co_await RoutineWaitfor::HalfSecond;
                // The unit may have begun to attack during the wait, and then needs no path. The
                // request is removed in both cases, or the wait would repeat at every step.
                if (mSelector.CurrentActionState() == mMove) mUnit->StartFindPath();
                mUnit->EntityState->RemoveState(State::PrepareFindPath);
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};
    }

    // Walks straight at first; a path is sought only when Run finds PrepareFindPath.
    void EnterMove() { mUnit->StartMove(/*findPath=*/false); }
    // Being in range comes first, so the unit stops as soon as it can shoot. If the walk has ended
    // short of the target, the unit aims at the target's present position and walks again.
    void TickMove() {
        const bool isUnderWay = mUnit->Move();
        const Ref<RTSActiveEntity> target = mUnit->InteractionData.Target();
        if (mUnit->InteractionData.IsTargetInAttackRange()) return mSelector.SetCurrentActionState(mAttack);
        if (isUnderWay) return;
        if (!target) return mSelector.SetCurrentActionState(nullptr);
        GoStraightTo(*mUnit, *target);
        // Restarting doesn't leave the part, so StopMove isn't called between two stretches; the
        // next step calls StartMove again.
        mSelector.ReStartFirstState(mMove);
    }
    void LeaveMove() { mUnit->StopMove(); }

    void EnterAttack() { ReleaseAttack(); }
    // The target's life is checked before its range, so that a dead one ends the pursuit instead
    // of drawing more shots. One that has merely moved off is followed again.
    void TickAttack() {
        const Ref<RTSActiveEntity> target = mUnit->InteractionData.Target();
        if (!target || target->IsDead()) return mSelector.SetCurrentActionState(nullptr);
        if (mUnit->InteractionData.IsTargetInAttackRange()) return ReleaseAttack();
        GoStraightTo(*mUnit, *target);
        mSelector.SetCurrentActionState(mMove);
    }
    void LeaveAttack() { StopAttack(); }

    Ref<ActionStateProperty> mMove, mAttack;
    ActionStateSelectorProperty mSelector;
};

}  // namespace

// The table of behaviours stores these functions, and a holder calls them when it binds its rows.
// Each call makes a new object, so units don't share targets or selectors.
Ref<AbsEntityStateAction> UnitBehaviours::EnemySimpleAttack() { return Make<EnemySimpleAttackAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::EnemySoldierAttack() { return Make<EnemySoldierAttackAction>(); }
