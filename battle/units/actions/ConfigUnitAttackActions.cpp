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

class EnemySimpleAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = EnemySimpleAttackAction;
        findTarget =
            Make<ActionStateProperty>(this, &This::EnterFindTarget, &This::TickFindTarget, &This::LeaveFindTarget);
        attack = Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::LeaveAttack);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        selector.Clear();
        mPrepareTargets->Units.clear();
        mAttackTarget = {};
    }

private:
    // While there is no target, the pauses grow from a random length, so that the units don't all search in the same
    // frame.
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        if (Is(State::Watched)) {
            co_await LookRound();
            co_return;
        }
        if (!unit->GetUnitData().UnitWeapon) {
            co_await Wait::Frame{};
            co_return;
        }
        co_await Wait::Seconds{FrequencyProperty::TakeMapUnitToken() * 0.03};
        selector.SetCurrentActionState(findTarget);
        const int32_t delayMax = GetDelayIndexMax();
        int32_t delay = Random::Range(0, delayMax);
        while (!Is(State::Shutdown)) {
            if (Is(State::StandAndTryAttack)) {
                selector.Run();
                if (!mAttackTarget.Lock() && !unit->GetUnitData().IsRTSBoss()) {
                    delay = std::min(delay + 1, delayMax);
                    co_await RoutineWaitfor::GetDelayGroups(delay);
                }
                if (!selector.CurrentActionState()) {
                    selector.ReStartFirstState(findTarget);
                    HandOver(State::StandAndTryAttack, State::PursueTarget);
                }
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};
    }

    int32_t GetDelayIndexMax() const {
        constexpr int32_t alertUnit = 1401;  // the present tables lack it
        const Ref<BattleUnitConfig>& config = unit->GetUnitData().UnitConfig;
        return config && config->ConfigID == alertUnit ? RoutineWaitfor::DelayCount / 5 : RoutineWaitfor::DelayCount;
    }

    ::Routine LookRound() {
        const Ref<Node> head = unit->Render() ? unit->Render()->GetBodyNode(EnumRTSRenderNodeBody::Head) : nullptr;
        while (head && !Is(State::Shutdown)) {
            const double until = Clock::RealTime() + static_cast<double>(Random::Range(0.5f, 2.5f));
            while (Clock::RealTime() < until) co_await RoutineWaitfor::TinyTime;
            const Vector3 turn{Random::Range(-0.8f, 0.8f), 0, Random::Range(-0.8f, 0.8f)};
            if (const Vector3 forward = head->Forward() + turn; forward != Vector3::Zero) head->SetForward(forward);
            co_await RoutineWaitfor::OneSecond;
        }
    }

    // ---- finding ----

    void SetTarget(const Ref<RTSActiveEntity>& target) { mAttackTarget = target; }
    bool TakeProvoker() {
        const Ref<RTSActiveEntity> provoker = unit->InteractionData.ProvocativeTarget();
        if (!provoker) return false;
        SetTarget(provoker);
        unit->InteractionData.SetTarget(provoker);
        return true;
    }

    void EnterFindTarget() {
        if (TakeProvoker()) return;
        PrepareTargets();
        SetTarget(unit->InteractionData.FindAttackTarget());
    }
    void TickFindTarget() {
        BattleInteractionProperty& targeting = unit->InteractionData;
        if (!TakeProvoker() && (mPrepareTargets->Units.empty() || !mAttackTarget.Lock())) {
            PrepareTargets();
            if (!mAttackTarget.Lock()) SetTarget(targeting.FindAttackTarget());
            if (!mAttackTarget.Lock()) return targeting.ClearTargetState();
        }
        if (targeting.IsInAttackRange(unit->GetColliderPosition())) {
            targeting.SetTargetAvailable();
            selector.SetCurrentActionState(attack);
        } else {
            targeting.ClearTargetState();
            mAttackTarget = {};
        }
    }
    void LeaveFindTarget() { mPrepareTargets->Units.clear(); }

    // The heroes and soldiers of the player, but for those who are still flying in.
    void PrepareTargets() {
        mPrepareTargets->Units.clear();
        auto add = [this](const Ref<RTSActiveEntity>& each) {
            if (each && !each->IsDead() && !each->InEntityState(State::MoveToPoint))
                mPrepareTargets->Units.push_back(each);
        };
        unit->BattleLayer()->EntityMgr().ForeachInSubset<RTSVirtualHeroEntity>([&](RTSVirtualHeroEntity& commander) {
            add(commander.Hero);
            for (const Ref<RTSActiveEntity>& soldier : commander.Troops) add(soldier);
        });
        unit->InteractionData.SetAllEnemies(mPrepareTargets);
    }

    // ---- shooting ----

    void EnterAttack() { ReleaseAttack(); }
    void TickAttack() {
        BattleInteractionProperty& targeting = unit->InteractionData;
        if (Is(State::DisArmed)) selector.SetCurrentActionState(findTarget);  // it may still shoot once
        if (TakeProvoker()) targeting.TryEndProvocativeByTime(Clock::RealTime());
        const Ref<RTSActiveEntity> target = mAttackTarget.Lock();
        const bool lives = target && !target->IsDead();
        if (lives && targeting.IsTargetInAttackRange()) return ReleaseAttack();
        if (lives && unit->GetUnitData().IsAliveSoldier()) {
            unit->AimAt(target->GetColliderPosition(), unit->GetColliderPosition());
            selector.SetCurrentActionState(nullptr);
        } else {
            selector.SetCurrentActionState(findTarget);
        }
    }
    void LeaveAttack() { StopAttack(); }

    Ref<ActionStateProperty> findTarget, attack;
    ActionStateSelectorProperty selector;
    Weak<RTSActiveEntity> mAttackTarget;  // none while it searches, though its InteractionData may keep the last target
    const Ref<UnitList> mPrepareTargets = Make<UnitList>();
};

class EnemySoldierAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = EnemySoldierAttackAction;
        move = Make<ActionStateProperty>(this, &This::EnterMove, &This::TickMove, &This::LeaveMove);
        attack = Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::LeaveAttack);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        selector.Clear();
    }

private:
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        selector.SetCurrentActionState(move);
        while (!Is(State::Shutdown)) {
            if (!Is(State::PursueTarget)) {
                co_await RoutineWaitfor::OneSecond;
                continue;
            }
            selector.Run();
            if (!selector.CurrentActionState()) {
                selector.ReStartFirstState(move);
                HandOver(State::PursueTarget, State::StandAndTryAttack);
            }
            if (Is(State::PrepareFindPath)) {  // a building stands in the way
                co_await RoutineWaitfor::HalfSecond;
                if (selector.CurrentActionState() == move) unit->StartFindPath();
                unit->EntityState->RemoveState(State::PrepareFindPath);
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};
    }

    void EnterMove() { unit->StartMove(/*findPath=*/false); }
    void TickMove() {
        const bool isUnderWay = unit->Move();
        const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
        if (unit->InteractionData.IsTargetInAttackRange()) return selector.SetCurrentActionState(attack);
        if (isUnderWay) return;
        if (!target) return selector.SetCurrentActionState(nullptr);
        unit->AimAt(target->GetColliderPosition(), unit->GetColliderPosition());
        selector.ReStartFirstState(move);
    }
    void LeaveMove() { unit->StopMove(); }

    void EnterAttack() { ReleaseAttack(); }
    void TickAttack() {
        const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
        if (!target || target->IsDead()) return selector.SetCurrentActionState(nullptr);
        if (unit->InteractionData.IsTargetInAttackRange()) return ReleaseAttack();
        unit->AimAt(target->GetColliderPosition(), unit->GetColliderPosition());
        selector.SetCurrentActionState(move);
    }
    void LeaveAttack() { StopAttack(); }

    Ref<ActionStateProperty> move, attack;
    ActionStateSelectorProperty selector;
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::EnemySimpleAttack() { return Make<EnemySimpleAttackAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::EnemySoldierAttack() { return Make<EnemySoldierAttackAction>(); }
