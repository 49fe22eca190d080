// How soldiers choose a target, and a position to attack it from. Then another behaviour moves them there, and returns
// to this one when the target is gone.

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/VirtualCommander.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/FrequencyProperty.h"

namespace {

using State = BattleEntityStateType;

class TargetFinder : public ActiveEntityAction {
protected:
    enum class Next { Soon, NextFrame, AtOnce };

    ::Routine Run(Ref<RTSActiveEntity> held) final {
        while (!Is(State::Shutdown)) {
            mNext = Next::Soon;
            if (Is(State::SearchingTarget)) co_await Search();
            if (mNext == Next::Soon)
                co_await RoutineWaitfor::TinyTime;
            else if (mNext == Next::NextFrame)
                co_await Wait::Frame{};
        }
        co_await Wait::Frame{};
    }

    virtual ::Routine Search() = 0;  // also decides when the next search starts

    // False if the unit can't attack the candidate now.
    bool TakeTarget(const Ref<RTSActiveEntity>& candidate) {
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        if (!candidate) {
            mNext = Next::NextFrame;
            targeting.ClearTargetState();
        } else if (candidate->IsDead()) {
            targeting.SetTargetUnReachable();
        } else {
            targeting.SetTarget(candidate);
            return true;
        }
        return false;
    }

    void GoTo(const Vector3& spot, bool isAvailable) {
        if (!Is(State::SearchingTarget)) return;
        if (!isAvailable) return mUnit->InteractionData.SetTargetUnReachable();
        mUnit->InteractionData.SetTargetAvailable();
        mUnit->PrepareMoveTo(spot, Position());
        HandOver(State::SearchingTarget, State::MoveAndTryAttack);
    }

    const Vector3& Position() const { return mUnit->SelfData().Position.Value(); }

    Next mNext = Next::Soon;
};

// For the player's soldiers. The number of searches per frame is limited.
class FindAttackTargetAction final : public TargetFinder {
    ::Routine Search() override {
        while (!FrequencyProperty::GetToken_SoldierFindTarget()) co_await Wait::Frame{};
        if (!Is(State::SearchingTarget) || !TakeTarget(mUnit->InteractionData.FindAttackTarget())) co_return;
        const BattleInteractionProperty& targeting = mUnit->InteractionData;
        const Vector3 from = mUnit->GetColliderPosition();
        if (targeting.IsInAttackRange(from)) {
            GoTo(Position(), /*isAvailable=*/true);
            co_return;
        }
        while (!FrequencyProperty::GetToken_SoldierFindPlot()) co_await Wait::Frame{};
        const bool sees = targeting.IsInViewRange(from) && Is(State::SearchingTarget);
        const Vector3 spot = sees ? targeting.FindAttackSpot(from) : Position();
        GoTo(spot, sees && targeting.IsInAttackRange(spot));
    }
};

// For the computer's soldiers. The first to see an enemy alerts its group, and all of them attack that enemy.
class EnemyFindAttackTargetAction final : public TargetFinder {
    ::Routine Search() override {
        co_await RoutineWaitfor::FeelingTime;
        if (!Is(State::SearchingTarget)) co_return;
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        const Ref<RTSActiveEntity> provoker = targeting.ProvocativeTarget();
        if (provoker && provoker->IsDead()) {
            targeting.ForceEndProvocativeTarget();
            mNext = Next::AtOnce;
            co_return;
        }
        if (!TakeTarget(targeting.FindAttackTarget())) co_return;
        const Vector3 from = mUnit->GetColliderPosition();
        if (targeting.IsInAttackRange(from)) {
            mUnit->EntityState->RemoveState(State::ForceSearchOnceTarget);
            GoTo(Position(), /*isAvailable=*/true);
            co_return;
        }
        const Vector3 position = Position();
        const bool hasNoticed = NoticeTarget(from, bool(provoker)) && Is(State::SearchingTarget);
        const Vector3 spot = hasNoticed ? targeting.FindAttackSpot(from) : position;
        if (hasNoticed) mUnit->EntityState->RemoveState(State::ForceSearchOnceTarget);
        co_await RoutineWaitfor::FeelingTime;
        GoTo(spot, hasNoticed);
    }

    // True if it sees its target or was alerted. The first to see it alerts the group.
    bool NoticeTarget(const Vector3& from, bool isProvoked) {
        const Ref<VirtualCommander> group = mUnit->InteractionData.VirtualEntity();
        const bool sees = mUnit->InteractionData.IsInViewRange(from);
        const bool alerted = group && group->IsStateForTroopsAndHero(State::ForceSearchOnceTarget);
        if (sees && !alerted && !isProvoked && group) group->AddStateForTroopsAndHero(State::ForceSearchOnceTarget);
        return sees || alerted;
    }
};

// Updates an enemy unit's list of targets, if it has no commander to do that. At present each has one.
class EnemyFindTargetAction final : public ActiveEntityAction {
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        while (!Is(State::Shutdown)) {
            co_await RoutineWaitfor::FeelingTime;
            FindAssaultableEnemies();
            mUnit->InteractionData.SetAllEnemies(mAllEnemies);
        }
        co_await Wait::Frame{};
    }

    void FindAssaultableEnemies() {
        mAllEnemies->Units.clear();
        mUnit->BattleLayer()->EntityMgr().ForeachInSubset<RTSActiveEntity>([this](RTSActiveEntity& each) {
            if (!each.IsDead() && each.BattleEntityType == BattleEntityType::BattleSoldier &&
                each.GetUnitData().IsOnSide(EnumUnitForce::Attacker))
                mAllEnemies->Units.push_back(&each);
        });
    }

    void Clear() override {
        ActiveEntityAction::Clear();
        mAllEnemies->Units.clear();
    }

    const Ref<UnitList> mAllEnemies = Make<UnitList>();
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::FindAttackTarget() { return Make<FindAttackTargetAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::EnemyFindAttackTarget() { return Make<EnemyFindAttackTargetAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::EnemyFindTarget() { return Make<EnemyFindTargetAction>(); }
