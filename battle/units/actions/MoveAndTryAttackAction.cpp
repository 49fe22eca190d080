// A soldier with a target goes to it and shoots until it is gone or out of reach; then the soldier searches again.
// Orders from outside send it elsewhere first.

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "engine/time/Clock.h"

namespace {

using State = BattleEntityStateType;

// Runs one of five parts at a time through mSelector. A part has an enter, a tick and a leave
// function and ends itself with End() or SwitchTo(); when none is left, Step() hands the soldier
// to the search.
class MoveAndTryAttackAction final : public ActiveEntityAction {
public:
    void OnMade() override {
        using This = MoveAndTryAttackAction;
        mMove = Make<ActionStateProperty>(this, &This::EnterMove, &This::TickMove, &This::StopMove);
        mAttack =
            Make<ActionStateProperty>(this, &This::EnterAttack, &This::TickAttack, &This::StopAttacking, /*ignore=*/5);
        mMoveToPoint =
            Make<ActionStateProperty>(this, &This::EnterMoveToPoint, &This::TickMoveToPoint, &This::LeaveMoveToPoint);
        mMoveToAssembly =
            Make<ActionStateProperty>(this, &This::EnterMoveToAssembly, &This::TickMoveToAssembly, &This::StopMove);
        mMoveToEntity = Make<ActionStateProperty>(this, &This::EnterMoveToAssemblyEntity,
                                                  &This::TickMoveToAssemblyEntity, &This::StopMove);
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        mSelector.Clear();
    }

private:
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        RegisterCalls();
        // While another state is active the loop only waits, and the current part stays as it is.
        // A later return to MoveAndTryAttack goes on with it, or with the part an order has put in
        // its place.
        while (!Is(State::Shutdown)) {
            if (Is(State::MoveAndTryAttack)) {
                Step();
                // No part is ticked during this half second. The flag is removed after the path
                // search has started, so one request starts one search.
                if (Is(State::PrepareFindPath)) {
                    co_await RoutineWaitfor::HalfSecond;
                    mUnit->StartFindPath();
                    mUnit->EntityState->RemoveState(State::PrepareFindPath);
                }
            }
            co_await Wait::Frame{};
        }
        co_await Wait::Frame{};  // holds the unit for this frame's other steps
    }

    // When a part ends without a next one, the soldier searches again, and will then begin with moving. The same
    // happens at the very first step, which has no part yet.
    void Step() {
        mSelector.Run();
        if (mSelector.CurrentActionState()) return;
        // mMove is set before the hand-over, so that it is ready when the search gives the state
        // back.
        mSelector.ReStartFirstState(mMove);
        HandOver(State::MoveAndTryAttack, State::SearchingTarget);
    }
    void SwitchTo(const Ref<ActionStateProperty>& state) { mSelector.SetCurrentActionState(state); }
    void End() { mSelector.SetCurrentActionState(nullptr); }

    // ---- orders ----

    void RegisterCalls() {
        const std::pair<EnumEntityStateOutsideCall, Ref<ActionStateProperty>> orders[] = {
            {EnumEntityStateOutsideCall::MovetoPoint, mMoveToPoint},
            {EnumEntityStateOutsideCall::AssemblyToPosition, mMoveToAssembly},
            {EnumEntityStateOutsideCall::AssemblyToEntity, mMoveToEntity},
            {EnumEntityStateOutsideCall::ResetMoveState, mMove}};
        // The callbacks hold plain pointers; the members below keep the parts alive.
        // TriggerAttackBySkillAction uses ResetMoveState to send the soldier back to mMove after
        // its shots.
        for (const auto& [name, part] : orders)
            OutsideCall.RegisterCall(
                name, Make<StateOutsideCall>(Callback<>(this, [this, ordered = part.Raw()] { Obey(ordered); })));
    }
    // Interrupts the current part without leaving it, so that a flight must be ended here.
    void Obey(ActionStateProperty* part) {
        // A repeated flight order keeps the extra speed and the state, while each other order
        // clears both, even when no flight was under way.
        if (part != mMoveToPoint.Raw()) EndMoveToPoint();
        mSelector.ReStartFirstState(part);
    }
    void EndMoveToPoint() {
        mUnit->SelfData().MoveSpeedChangeRatioEx.SetValue(0);
        mUnit->EntityState->RemoveState(State::MoveToPoint);
    }

    // ---- going to the target ----

    void EnterMove() {
        mUnit->StartMove(/*findPath=*/false);
        // Starts the period for StopForNearbyFoe(): entered at 10.0, the soldier first looks
        // around after 11.2.
        mMoveCheckTime = Clock::RealTime();
    }
    void TickMove() {
        const bool isUnderWay = mUnit->Move();
        if (IsAgainstHeroes() && StopForNearbyFoe()) return;
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        if (targeting.IsTargetDead()) return End();
        // On arrival, a target out of range means a new search, since it may have moved away while
        // the soldier walked.
        if (!isUnderWay) SwitchTo(targeting.IsTargetInAttackRange() ? mAttack : nullptr);
    }
    void StopMove() { mUnit->StopMove(); }

    // In battles between heroes both sides move, so soldiers also attack enemies that come close on the way.
    bool IsAgainstHeroes() const {
        const EnumRTSGameType game = mUnit->BattleLayer()->PreparationData().GameType;
        return game == EnumRTSGameType::RTS_Enemy_Battle || game == EnumRTSGameType::RTS_Maze_Battle;
    }
    // Returns true when it has changed the part, and TickMove() must then leave out the rest of
    // its tick. A forced search of an enemy doesn't wait for the period.
    bool StopForNearbyFoe() {
        if (mUnit->BattleEntityType == BattleEntityType::BattleEnemy && Is(State::ForceSearchOnceTarget)) {
            End();
            return true;
        }
        constexpr double period = 1.2;
        if (Clock::RealTime() - mMoveCheckTime <= period) return false;
        // The period starts again even if nothing is found, which limits the target searches.
        mMoveCheckTime = Clock::RealTime();
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        if (!targeting.ProvocativeTarget()) targeting.TickFindAttackTarget();
        if (!targeting.IsTargetInAttackRange()) return false;
        SwitchTo(targeting.IsTargetDead() ? nullptr : mAttack);
        return true;
    }

    // ---- shooting ----

    void EnterAttack() {
        // Each way into mAttack has already checked the range, so the first shot needs no further
        // check.
        if (mUnit->GetUnitData().UnitWeapon) ReleaseAttack();  // all of our soldiers have one
    }
    void TickAttack() {
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        // The provoker becomes the target before the checks, so it is the provoker's death or
        // distance that ends the attack.
        if (mUnit->BattleEntityType == BattleEntityType::BattleEnemy)
            if (Ref<RTSActiveEntity> provoker = targeting.ProvocativeTarget()) targeting.SetTarget(provoker);
        if (targeting.IsTargetDead() || !targeting.IsTargetInAttackRange() || !targeting.IsTargetValid()) return End();
        ReleaseAttack();
        // Removed only after the call that shoots: if the attack ends above, the request for a new
        // search remains.
        mUnit->EntityState->RemoveState(State::ForceSearchOnceTarget);
    }
    void StopAttacking() { StopAttack(); }

    // ---- flying in ----

    void EnterMoveToPoint() {
        mUnit->EntityState->AddState(State::MoveToPoint);
        // MovePointSet must hold the goal before the order is given. The flight goes there without
        // a path search, unlike GoAsOrdered().
        mUnit->PrepareMoveTo(mUnit->SelfData().MovePointSet.Value(), mUnit->GetColliderPosition());
        mUnit->StartMove(/*findPath=*/false);
    }
    void TickMoveToPoint() {
        if (!mUnit->Move()) End();
    }
    void LeaveMoveToPoint() {
        mUnit->StopMove();
        EndMoveToPoint();
    }

    // ---- a skill's order ----

    void EnterMoveToAssembly() {
        Vector3 place;
        // Without a stored place the order is dropped and the soldier searches again.
        if (!mUnit->BattleLayer()->BattleValue.GetValue(EnumBattleValue::AssemblyToPosition, place)) return End();
        GoAsOrdered(mUnit->InteractionData.FindMoveToPositionSpot(place));
    }
    void TickMoveToAssembly() {
        // The order lasts only as long as the skill's flag; once that is gone, Move() isn't called
        // any more.
        if (!Is(State::SkillState_Flag) || !mUnit->Move()) End();
    }

    void EnterMoveToAssemblyEntity() {
        Ref<RTSActiveEntity> target;
        Vector3 place;
        mUnit->BattleLayer()->BattleValue.GetValue(EnumBattleValue::AssemblyToEntity, target);
        if (!mUnit->InteractionData.SetAttackTarget(target, place)) return End();
        GoAsOrdered(place);
    }
    void TickMoveToAssemblyEntity() {
        if (!Is(State::SkillState_Flag) || mUnit->InteractionData.IsTargetDead()) return End();
        const bool isUnderWay = mUnit->Move();
        // The range is checked after the step and before arrival, so the soldier can stop short of
        // the spot. From then on mAttack no longer looks at the skill's flag.
        if (mUnit->InteractionData.IsTargetInAttackRange())
            SwitchTo(mAttack);
        else if (!isUnderWay)
            End();
    }

    void GoAsOrdered(const Vector3& place) {
        mUnit->PrepareMoveTo(place, mUnit->GetColliderPosition());
        mUnit->StartMove(/*findPath=*/true);
    }

    Ref<ActionStateProperty> mMove, mAttack, mMoveToPoint, mMoveToAssembly, mMoveToEntity;
    ActionStateSelectorProperty mSelector;
    double mMoveCheckTime = 0;
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::MoveAndTryAttack() { return Make<MoveAndTryAttackAction>(); }
