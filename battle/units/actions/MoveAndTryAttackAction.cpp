// A soldier with a target goes to it and shoots until it is gone or out of reach; then he searches again. Orders from
// outside send him elsewhere first.

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "engine/time/Clock.h"

namespace {

using State = BattleEntityStateType;

class MoveAndTryAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = MoveAndTryAttackAction;
        move = Make<ActionStateProperty>(this, &This::EnterMove, &This::TickMove, &This::StopMove);
        attack =
            Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::StopAttacking, /*ignore=*/5);
        moveToPoint =
            Make<ActionStateProperty>(this, &This::EnterMoveToPoint, &This::TickMoveToPoint, &This::LeaveMoveToPoint);
        moveToAssembly =
            Make<ActionStateProperty>(this, &This::EnterMoveToAssembly, &This::TickMoveToAssembly, &This::StopMove);
        moveToEntity = Make<ActionStateProperty>(this, &This::EnterMoveToAssemblyEntity,
                                                 &This::TickMoveToAssemblyEntity, &This::StopMove);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        selector.Clear();
    }

private:
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        RegisterCalls();
        while (!Is(State::Shutdown)) {
            if (Is(State::MoveAndTryAttack)) {
                Step();
                if (Is(State::PrepareFindPath)) {
                    co_await RoutineWaitfor::HalfSecond;
                    unit->StartFindPath();
                    unit->EntityState->RemoveState(State::PrepareFindPath);
                }
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};  // holds the unit for this frame's other steps
    }

    // When a part ends without a next one, the soldier searches again, and will then begin with moving. So he does at the
    // very first step, which has no part yet.
    void Step() {
        selector.Run();
        if (selector.CurrentActionState()) return;
        selector.ReStartFirstState(move);
        HandOver(State::MoveAndTryAttack, State::SearchingTarget);
    }
    void SwitchTo(const Ref<ActionStateProperty>& state) { selector.SetCurrentActionState(state); }
    void End() { selector.SetCurrentActionState(nullptr); }

    // ---- orders ----

    void RegisterCalls() {
        auto add = [this](EnumEntityStateOutsideCall name, const Ref<ActionStateProperty>& state) {
            OutsideCall.RegisterCall(name, Make<StateOutsideCall>(Callback<>(this, [this, order = state.Raw()] {
                                         if (order != moveToPoint.Raw()) EndMoveToPoint();  // as it isn't left properly
                                         selector.ReStartFirstState(order);
                                     })));
        };
        add(EnumEntityStateOutsideCall::MovetoPoint, moveToPoint);
        add(EnumEntityStateOutsideCall::AssemblyToPosition, moveToAssembly);
        add(EnumEntityStateOutsideCall::AssemblyToEntity, moveToEntity);
        add(EnumEntityStateOutsideCall::ResetMoveState, move);
    }
    void EndMoveToPoint() {
        unit->SelfData().MoveSpeedChangeRatioEx.SetValue(0);
        unit->EntityState->RemoveState(State::MoveToPoint);
    }

    // ---- going to the target ----

    void EnterMove() {
        unit->StartMove(/*findPath=*/false);
        mMoveCheckTime = Clock::RealTime();
    }
    void TickMove() {
        const bool isUnderWay = unit->Move();
        if (IsAgainstHeroes() && LooksRound()) return;
        BattleInteractionProperty& targeting = unit->InteractionData;
        if (targeting.IsTargetDead()) return End();
        if (!isUnderWay) SwitchTo(targeting.IsTargetInAttackRange() ? attack : nullptr);
    }
    void StopMove() { unit->StopMove(); }

    // In battles between heroes both sides move, so soldiers also attack enemies that come close on the way.
    bool IsAgainstHeroes() const {
        const EnumRTSGameType game = unit->BattleLayer()->PreparationData().GameType;
        return game == EnumRTSGameType::RTS_Enemy_Battle || game == EnumRTSGameType::RTS_Maze_Battle;
    }
    bool LooksRound() {
        if (unit->BattleEntityType == BattleEntityType::BattleEnemy && Is(State::ForceSearchOnceTarget)) {
            End();
            return true;
        }
        constexpr double period = 1.2;
        if (Clock::RealTime() - mMoveCheckTime <= period) return false;
        mMoveCheckTime = Clock::RealTime();
        BattleInteractionProperty& targeting = unit->InteractionData;
        if (!targeting.ProvocativeTarget()) targeting.TickFindAttackTarget();
        if (!targeting.IsTargetInAttackRange()) return false;
        SwitchTo(targeting.IsTargetDead() ? nullptr : attack);
        return true;
    }

    // ---- shooting ----

    void EnterAttack() {
        if (unit->GetUnitData().UnitWeapon) ReleaseAttack();  // all of our soldiers have one
    }
    void TickAttack() {
        BattleInteractionProperty& targeting = unit->InteractionData;
        if (unit->BattleEntityType == BattleEntityType::BattleEnemy)
            if (Ref<RTSActiveEntity> provoker = targeting.ProvocativeTarget()) targeting.SetTarget(provoker);
        if (targeting.IsTargetDead() || !targeting.IsTargetInAttackRange() || !targeting.IsTargetValid()) return End();
        ReleaseAttack();
        unit->EntityState->RemoveState(State::ForceSearchOnceTarget);
    }
    void StopAttacking() { StopAttack(); }

    // ---- flying in ----

    void EnterMoveToPoint() {
        unit->EntityState->AddState(State::MoveToPoint);
        unit->PrepareMoveTo(unit->SelfData().MovePointSet.Value(), unit->GetColliderPosition());
        unit->StartMove(/*findPath=*/false);
    }
    void TickMoveToPoint() {
        if (!unit->Move()) End();
    }
    void LeaveMoveToPoint() {
        unit->StopMove();
        EndMoveToPoint();
    }

    // ---- a skill's order ----

    void EnterMoveToAssembly() {
        Vector3 place;
        if (!unit->BattleLayer()->BattleValue.GetValue(EnumBattleValue::AssemblyToPosition, place)) return End();
        GoAsOrdered(unit->InteractionData.FindMoveToPositionSpot(place));
    }
    void TickMoveToAssembly() {
        if (!Is(State::SkillState_Flag) || !unit->Move()) End();
    }

    void EnterMoveToAssemblyEntity() {
        Ref<RTSActiveEntity> target;
        Vector3 place;
        unit->BattleLayer()->BattleValue.GetValue(EnumBattleValue::AssemblyToEntity, target);
        if (!unit->InteractionData.SetAttackTarget(target, place)) return End();
        GoAsOrdered(place);
    }
    void TickMoveToAssemblyEntity() {
        if (!Is(State::SkillState_Flag) || unit->InteractionData.IsTargetDead()) return End();
        const bool isUnderWay = unit->Move();
        if (unit->InteractionData.IsTargetInAttackRange())
            SwitchTo(attack);
        else if (!isUnderWay)
            End();
    }

    void GoAsOrdered(const Vector3& place) {
        unit->PrepareMoveTo(place, unit->GetColliderPosition());
        unit->StartMove(/*findPath=*/true);
    }

    Ref<ActionStateProperty> move, attack, moveToPoint, moveToAssembly, moveToEntity;
    ActionStateSelectorProperty selector;
    double mMoveCheckTime = 0;
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::MoveAndTryAttack() { return Make<MoveAndTryAttackAction>(); }
