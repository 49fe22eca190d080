// A soldier fires the shots of its hero's skill. Until all are fired, it uses the skill's data instead of its own.

#include "battle/combat/RTSCfgFile.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "engine/math/Round.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class TriggerAttackBySkillAction final : public ActiveEntityAction {
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        const CfgRecord<RTSCfgEffect> effect = mUnit->GetUnitData().SkillEffect;
        const CfgRecord<RTSCfgWeapon> weapon = mUnit->GetUnitData().UnitWeapon;
        const int32_t shots = effect && weapon ? Truncate32(effect->GetAmountValue(SkillAmount::Shots)) : 0;
        if (shots > 0) co_await Fire(weapon->aimType, shots);
        mUnit->EntityState->AddState(BattleEntityStateType::SearchingTarget);
        mUnit->SetUsingData(nullptr);
    }

    ::Routine Fire(RTS_WEAPON_AIM_TYPE aim, int32_t shots) {
        if (aim == RTS_WEAPON_AIM_TYPE::NONE) co_return;
        if (aim == RTS_WEAPON_AIM_TYPE::UNIT) {
            RefList<RTSActiveEntity> targets = FindTargets(shots);
            if (targets.empty()) co_return;
            co_await FireAtUnits(std::move(targets));
        } else if (aim == RTS_WEAPON_AIM_TYPE::POSITION) {
            co_await FireAtPosition(shots);
        }
        StopAttack();  // also for an unknown aim type, which fires nothing
        mUnit->EntityState->CallAction(StateActionType::OnMovingAndTryAttack,
                                       EnumEntityStateOutsideCall::ResetMoveState);
    }

    ::Routine FireAtPosition(int32_t shots) {
        for (int32_t i = 0; i < shots; ++i) {
            if (!Is(BattleEntityStateType::Shutdown)) ReleaseAttack(EnumSkillAttackTarget::Position);
            co_await RoutineWaitfor::HalfSecond;
        }
    }

    // One target for each shot, including shots of an earlier skill that are still to be fired.
    RefList<RTSActiveEntity> FindTargets(int32_t count) {
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        targeting.SkillProjectileCount += count;
        RefList<RTSActiveEntity> targets;
        targeting.FindAttackTarget(targeting.SkillProjectileCount, targets,
                                   targeting.TargetPosition.value_or(mUnit->GetColliderPosition()));
        return targets;
    }

    // One shot at each target; when there are fewer targets than shots, the first one gets the rest.
    // A shot within half a second of the one before waits once; the time of a shot is taken before its wait.
    ::Routine FireAtUnits(RefList<RTSActiveEntity> targets) {
        constexpr int64_t pauseMilliseconds = 500;
        BattleInteractionProperty& targeting = mUnit->InteractionData;
        const size_t count = static_cast<size_t>(targeting.SkillProjectileCount);
        for (size_t i = 0; i < count; ++i) {
            const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
            if (now - targeting.SkillProjectileTime <= pauseMilliseconds) co_await RoutineWaitfor::FeelingTime;
            targeting.SkillProjectileTime = now;
            targeting.SetTarget(targets[i < targets.size() ? i : 0]);
            if (!Is(BattleEntityStateType::Shutdown)) ReleaseAttack();  // neither dead nor after the battle
            --targeting.SkillProjectileCount;
        }
    }
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::TriggerAttackBySkill() { return Make<TriggerAttackBySkillAction>(); }
