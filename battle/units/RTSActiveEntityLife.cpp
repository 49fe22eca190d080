// How a unit of a battle is hit, dies and goes.

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgFile.h"
#include "battle/combat/UnitContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSPlugScene.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "battle/units/properties/RotationProperty.h"
#include "engine/core/Random.h"
#include "engine/math/Round.h"

namespace {
// Used for the configured death effect and for the common explosion alike.
constexpr float DeadEffectDuration = 3;
constexpr int32_t Explosion = 1;  // the common effect
}  // namespace

// ---- being hit ----

// On the side from which the shot comes.
Vector3 RTSActiveEntity::HitedPoint(Ptr<ProjectileProperty> projectile) const {
    // Without a projectile there is no direction to go by, and without a model no collider, so the
    // unit's own position has to do.
    if (!projectile || !mRender) return mOwnData->Position.Value();
    const Vector3 forward = projectile->FireForward, extents = ColliderBounds().extents;
    // Goes back from the collider's position against the flight, three quarters of the extent on
    // each axis, and keeps its height. With forward (0, 0, 1) and extents (2, 1, 4) the point is
    // (0, 0, 3) before it.
    return GetColliderPosition() - Vector3(forward.x * extents.x, 0, forward.z * extents.z) * 0.75f;
}

// Changes no life itself: it hands the hit to the effects, with the launcher as the source and
// this unit as the target.
void RTSActiveEntity::OnHited(Ref<ProjectileProperty> projectile) {
    BattleLayer()->Effects->TakeEffect(projectile->Launcher(), this, projectile, projectile->Description);
}

// A negative value is damage, a positive one healing. Example: -0.1 as a ratio of 500 life is -50,
// a shield ratio of 0.2 makes it -40, and a life steal ratio of 0.5 then gives 20 back. Healing
// skips the shield and the life steal.
void RTSActiveEntity::OnLifeChange(float value, EnumEffectType effectType, bool bRatio) {
    ValueProperty<float>& life = mOwnData->UnitHp;
    if (value < 0) {
        if (bRatio) value *= life.MaxValue();  // only for damage: healing by a fraction isn't supported
        // Must come before the life steal, which is reckoned from the damage that gets through the
        // shield.
        value *= 1 - mOwnData->LifeShieldEffectRatio.Value();
        if (InEntityState(BattleEntityStateType::LifeSteal))
            BattleLayer()->Effects->TakeDelayChangeLifeEffect(this, this, -value * mOwnData->LifeStealRatio.Value(),
                                                              nullptr);
    }
    UnitHud.SetEffectType(effectType);
    // The fraction is dropped towards zero: -40.7 takes 40 life, and -0.6 takes nothing.
    life.SetValue(life.Value() + std::trunc(value));
}

// Brings a change of life to the HUD and ends the unit once nothing is left. A hit of 50 on a unit
// with 30 life left shows 50, not 30.
void RTSActiveEntity::OnHpChange(bool changed, float value) {
    if (!changed) return;
    const Ref<RTSActiveEntity> held = this;  // who hears of its death may remove it
    ValueProperty<float>& life = mOwnData->UnitHp;
    life.Clean();
    // Not when it is given its life at first. The number shows the whole damage, even if less life was left.
    if (life.LastValue != 0 && mOwnData->UnitCfg)
        UnitHud.SetLife(value, life.MaxValue(), Truncate32(life.LastValue - life.ChangeValueWithoutRangeCheck()));
    if (value <= 0) OnDead();
}

// A unit at full life gets its bar preloaded but not set. The 0 stands where OnHpChange passes the
// damage, as nothing was lost here.
void RTSActiveEntity::RefreshHpHud() {
    if (!mOwnData->UnitCfg) return;
    UnitHud.PreLoadDefenderLifeBar();
    const ValueProperty<float>& life = mOwnData->UnitHp;
    if (life.Value() < life.MaxValue()) UnitHud.SetLife(life.Value(), life.MaxValue(), 0);
}

// ---- its end ----

void RTSActiveEntity::OnDead() {
    // Shutdown is set too, so that a later OnBattleOver doesn't replace the animation of the death
    // with its own.
    EntityState->AddState(BattleEntityStateType::Shutdown);
    EntityState->AddState(BattleEntityStateType::Dead);
    EntityState->ClearStateOnChange(BattleEntityStateType::Dead);  // its dead calls are done: it dies only once
    AbilityContainer->StopAbility();
    WeaponContainer->StopFire();
    Animator->ReceiveCall(RTSAnimationState::Dead, EnumAnimatorTriggerType::Dead);
    // Gives back the cells it stood on and those it was heading for; otherwise they would stay
    // taken by a dead unit.
    LeaveGrids();
    UnitHud.Clear();
    UnitBuffEffect.Clear();
}

// The state is tested before it is added; the other way round the animation would never be called.
// It also keeps a second call, or one for a dead unit, from starting it.
void RTSActiveEntity::OnBattleOver() {
    if (!InEntityState(BattleEntityStateType::Shutdown))
        Animator->ReceiveCall(RTSAnimationState::Shutdown, EnumAnimatorTriggerType::Shutdown);
    EntityState->AddState(BattleEntityStateType::Shutdown);
    AbilityContainer->StopAbility();
    WeaponContainer->StopFire();
    LeaveGrids();
}

// There are two ways to go: without a configured effect the Disappear routine takes a second over
// it, with one the effect plays and the model is destroyed at once.
void RTSActiveEntity::CallDisappear() {
    const int32_t effectId = mOwnData->UnitCfg ? mOwnData->UnitCfg->deadEffectId : 0;
    if (effectId < 1) return RunProcess("Disappear", Disappear());
    const Vector3 forward = RotationProperty::Forward(Random::Range(0, 360));
    UnitData::PlayConfigEffect(effectId, *BattleLayer()->Particles, GetColliderPosition(), DeadEffectDuration, forward);
    // Only after the effect has been placed, since GetColliderPosition prefers the place of the
    // model's collider.
    if (mRender) mRender->DestroyTarget();
}

::Routine RTSActiveEntity::Disappear() {
    // The body is hidden after half a second and the model destroyed after another half. The model
    // is tested anew after each wait, as it may have gone in the meantime.
    co_await RoutineWaitfor::HalfSecond;
    if (mRender) mRender->SetBodyActive(false);
    co_await RoutineWaitfor::HalfSecond;
    if (mRender) mRender->DestroyTarget();
    // Attackers and traps go without a notice.
    if (mOwnData->IsOnSide(EnumUnitForce::Defender) && !mOwnData->IsTrap()) NotifyDefenderDead();
}

void RTSActiveEntity::NotifyDefenderDead() {
    BattleLayer()->BattleMapArrangement->OnDefenderDead.Invoke(mOwnData->UnitConfig->ConfigID, GetColliderPosition());
}

// For models without an animation of their death.
void RTSActiveEntity::OnPlayEntityDeadEffect() {
    // A model with that state has been given its animation by OnDead.
    if (Animator->HasState(RTSAnimationState::Dead)) return;
    const AssetPathUtils::AssetName effect = UnitData::GetCommonEffectNames(Explosion);
    if (effect.Bundle.IsEmpty()) return;
    const Vector3 extents = ColliderBounds().extents;
    // Half the mean of the two horizontal extents: 3 and 1 give a scale of 1. The height has no
    // influence.
    const float scale = (extents.x + extents.z) * 0.25f;
    BattleLayer()->Particles->PlayParticle(
        effect.Bundle, effect.Name,
        {.position = GetColliderPosition(), .scale = {scale, scale, scale}, .duration = DeadEffectDuration});
}

// The body is hidden even if the model has no node for the broken look; then nothing takes its
// place.
void RTSActiveEntity::ShowBroken() {
    if (!mRender) return;
    mRender->SetBodyActive(false);
    if (Ptr<Node> broken = mRender->GetAttachmentNode(EnumRTSRenderNodeAttachment::Broken)) broken->SetActive(true);
}

// ---- sounds ----

void RTSActiveEntity::PlayBaseDeadSound() {
    Systems().Audio()->PlayEffect3D("rts_building_blast_big", mOwnData->Position.Value());
}
void RTSActiveEntity::PlayBuildingDeadSound() {
    Systems().Audio()->PlayEffect3D("rts_building_blast_small", mOwnData->Position.Value());
}
// Silent where battles play by themselves.
void RTSActiveEntity::PlaySound(const std::string& soundName) {
    if (soundName.empty() || RTSPlug::IsInRoom()) return;
    Systems().Audio()->PlayEffect3D(soundName, mOwnData->Position.Value());
}
