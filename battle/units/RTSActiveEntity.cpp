/*
 * Ties a battle unit's data, animation, abilities, weapons and effects together. OnMade listens to
 * the unit's own data and to its rooted state; SetSceneContext then supplies the map, and
 * SetBattleEntityType starts abilities and weapons. Questions of what the unit is go through
 * GetUnitData, which prefers borrowed data, while its position and health listeners stay on its
 * own. Reactions to states such as death or a shield are registered with EntityState and run when
 * the state changes. Clear undoes all this and lets go of the map last of the things that use it.
 */
#include "battle/units/RTSActiveEntity.h"

#include "battle/combat/BattleContainers.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/UnitContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/BattleMapProperty.h"

// ---- whether it is held ----

void MoveStateProperty::SetRootedState(bool rooted) {
    // Setting the same state twice stays silent, so the animation isn't triggered anew. The flag
    // changes before the listeners run.
    if (mIsRooted == rooted) return;
    mIsRooted = rooted;
    if (rooted)
        EnterRooted.Invoke();
    else
        LeaveRooted.Invoke();
}

// Drops the listeners as well, including the two that OnMade adds for the animation.
// MoveStateProperty::Stop resets just the flag.
void MoveStateProperty::Clear() {
    mIsRooted = false;
    EnterRooted.Clear();
    LeaveRooted.Clear();
}

// ---- life of the object ----

RTSActiveEntity::RTSActiveEntity()
    : AbilityContainer(Make<::AbilityContainer>(*this)), WeaponContainer(Make<::WeaponContainer>(*this)) {}

void RTSActiveEntity::OnMade() {
    // The first listener runs before a change and may refuse it, the second runs after it. They
    // hang on the unit's own data, so borrowed data don't move the unit.
    mOwnData->Position.PreSetValue.AddListener({this, &RTSActiveEntity::AcceptPosition});
    mOwnData->Position.PostSetValue.AddListener({this, &RTSActiveEntity::OnPositionSet});
    mOwnData->UnitHp.PostSetValue.AddListener({this, &RTSActiveEntity::OnHpChange});
    auto animate = [this](RTSAnimationState state) {
        return Callback<>(this, [this, state] { Animator->ReceiveCall(state, EnumAnimatorTriggerType::Move); });
    };
    // Being rooted shows the standing animation, and being released shows the moving one.
    mMoveState.EnterRooted.AddListener(animate(RTSAnimationState::Stand));
    mMoveState.LeaveRooted.AddListener(animate(RTSAnimationState::Move));
}

void RTSActiveEntity::SetSceneContext(SceneObjectContext& context) {
    BattleEntity::SetSceneContext(context);
    // Outside a real-time battle layer BattleMap isn't set here, and path finding gets whatever it
    // holds.
    if (Ptr<RTSBattleLayer> layer = BattleLayer()) BattleMap = layer->BattleMapArrangement->BattleMap;
    mPathFinding.SetMap(BattleMap.Raw());
}

// The type is stored before abilities and weapons are initialized. The unit's config should be in
// its data by then.
void RTSActiveEntity::SetBattleEntityType(::BattleEntityType type) {
    BattleEntity::SetBattleEntityType(type);
    AbilityContainer->OnInitialize();
    WeaponContainer->OnInitialize();
}

void RTSActiveEntity::OnInitializeAnimator() {
    Animator->OnInitialize(mRender->GetBodyNode(EnumRTSRenderNodeBody::Base));
}
void RTSActiveEntity::OnInitializeCollider(std::optional<Vector3> extents) {
    if (mRender) mRender->SetColliderNode(EnumRTSRenderNodeBody::Collider, extents);
}

// Needs a collider from OnInitializeCollider first. Without a model, a collider or a callback it
// does nothing, and the unit stays as it was.
void RTSActiveEntity::ActiveClickCollider(const Callback<RTSActiveEntity*>& onClick) {
    const Ref<Collider> collider = mRender ? mRender->Collider.GetCollider() : nullptr;
    if (!collider || !onClick) return;
    mRender->Collider.EnableCollider(true);
    AddAndCommitColliders({collider});
    OnEntityClicked.AddListener(onClick);
}

void RTSActiveEntity::OnClick() {
    OnEntityClicked.Invoke(this);
    Drag.SetSelected(this);
}
void RTSActiveEntity::OnLongClick() {
    // A long click counts as a click too: listeners hear of it and the unit is selected before the
    // drag starts.
    OnClick();
    Drag.OnDragStart.Invoke();
}

void RTSActiveEntity::Clear() {
    BattleEntity::Clear();
    LeaveGrids();
    PassbyGrids.clear();
    // Abilities and weapons are cleared while the borrowed data are still in place, so GetUnitData
    // gives them the same data as before.
    AbilityContainer->ClearOnLeave();
    WeaponContainer->ClearOnLeave();
    mBorrowedData = nullptr;
    mOwnData->Clear();
    mMoveState.Clear();
    OnEntityClicked.Clear();
    Drag.Clear();
    ExclusiveEffects.Clear();
    mChangeColor.Clear();
    // Path finding holds a plain pointer to the map, so it has to forget it before BattleMap gives
    // up its reference.
    mPathFinding.SetMap(nullptr);
    BattleMap = nullptr;
    mLastMoveTime = 0;
    UnitHud.Clear();
    UnitBuffEffect.Clear();
}

// ---- what it is ----

void RTSActiveEntity::SetUsingData(Ref<UnitData> data) {
    mBorrowedData = std::move(data);
    // This writes into the object that was passed in. If several units borrow the same data, it
    // holds the UnitCfg of the last one.
    if (mBorrowedData) mBorrowedData->UnitCfg = mOwnData->UnitCfg;  // by which its enemies choose their targets
}

// Compares the forces of the data in use, borrowed ones included. If either unit has no config,
// they aren't enemies.
bool RTSActiveEntity::IsEnemy(const RTSActiveEntity& other) const {
    const Ref<BattleUnitConfig>& ownConfig = GetUnitData().UnitConfig;
    const Ref<BattleUnitConfig>& otherConfig = other.GetUnitData().UnitConfig;
    return ownConfig && otherConfig && ownConfig->UnitForce != otherConfig->UnitForce;
}

// ---- states ----

void RTSActiveEntity::AddDeadCall(const Callback<>& action) {
    // The last argument is the callback for leaving the state, which a death doesn't need.
    // RemoveDeadCall has to name the same state and callbacks.
    EntityState->RegisterStateOnChange(BattleEntityStateType::Dead, action, nullptr);
}
void RTSActiveEntity::RemoveDeadCall(const Callback<>& action) {
    EntityState->UnRegisterStateOnChange(BattleEntityStateType::Dead, action, nullptr);
}

// The effects share one place: when one ends, the visible one is removed. Changes of range or damage have no effect to
// show.
void RTSActiveEntity::ShowModifiers() {
    using Attachment = EnumRTSRenderNodeAttachment;
    constexpr int32_t goldenShell = 10064;  // the skill whose shield is drawn at the head
    // All four states share this callback, and it stops whatever effect is playing, not one of its
    // own.
    const Callback<> leave(this, [this] { UnitBuffEffect.Stop(); });
    auto show = [&](BattleEntityStateType state, auto&& play) {
        EntityState->RegisterStateOnChange(state, Callback<>(this, play), leave);
    };
    auto playAtHead = [this] { PlayModifier(Attachment::Head, 1); };
    show(BattleEntityStateType::Life_Shield, [this] {
        // The skill is looked up when the shield begins, not when ShowModifiers is called, so a
        // later skill picks its own place.
        PlayModifier(InteractionData.GetHeroSkillId() == goldenShell ? Attachment::Head : Attachment::Foot, 1);
    });
    show(BattleEntityStateType::MoveSpeedChange, playAtHead);
    show(BattleEntityStateType::AttackSpeedChange, playAtHead);
    // Grows with the unit but never falls below 1: a radius of 0.3 gives 1, a radius of 1.5 gives
    // 3.
    show(BattleEntityStateType::LifeSteal, [this] { PlayModifier(Attachment::Foot, std::max(1.0f, 2 * Radius())); });
}

// The effect is that of the hero's skill, and is called by its number.
void RTSActiveEntity::PlayModifier(EnumRTSRenderNodeAttachment attachment, float scale) {
    const int32_t skillId = InteractionData.GetHeroSkillId();
    // Numbers below 1 mean that there is no hero's skill to show. A skill without an effect bundle
    // is passed over below, and the effect already playing stays.
    if (skillId < 1 || !mRender) return;
    const AssetPathUtils::AssetName effect = UnitData::GetCommonEffectNames(skillId);
    if (!effect.Bundle.IsEmpty())
        UnitBuffEffect.Play(mRender->GetAttachmentNode(attachment), effect.Bundle, effect.Name, scale);
}

void RTSActiveEntity::SetChangeColor() {
    // Takes the model's present target, so it belongs after the model has been loaded.
    if (mRender && BattleLayer()) mChangeColor.LoadChangeColor(mRender->Target(), BattleLayer()->Materials);
}

// ---- shooting ----

AssetBundleLocator RTSActiveEntity::ProjectileBoundleName() const {
    // Asks the data in use, so a unit that fires a skill gets the skill's projectile. No
    // projectile, or one without a bundle, gives an empty locator.
    const RTSCfgUnit* projectile = GetUnitData().UnitProjectile.get();
    return projectile && !projectile->bundleName.empty() ? AssetBundleLocator::CreateWithFix(projectile->bundleName)
                                                         : AssetBundleLocator();
}
std::string RTSActiveEntity::ProjectileAssetName() const {
    const RTSCfgUnit* projectile = GetUnitData().UnitProjectile.get();
    return projectile ? projectile->assetName : "";
}

void RTSActiveEntity::VerifyProjectileName() {
    // Passes the configured names on to ProjectileName, from which DelayLoadProjectile reads the
    // flare and hit particles. It therefore has to run first.
    GetUnitData().ProjectileName.Verify(ProjectileAssetName(), ProjectileBoundleName());
}

void RTSActiveEntity::DelayLoadProjectile(bool isUnit) {
    const RTSCfgWeapon* weapon = GetUnitData().UnitWeapon.get();
    // A weapon says how many projectiles to prepare; without one it is a single one. The same
    // count is used for flares and hits.
    const int32_t count = weapon ? static_cast<int32_t>(weapon->projectileCount) : 1;
    const ProjectileNameProperty& names = ProjectileName();
    // Needs the battle layer, so the scene context must have been set.
    ParticleContainer& particles = *BattleLayer()->Particles;
    particles.DelayLoadAssets(ProjectileBoundleName(), ProjectileAssetName(), isUnit, count);
    particles.DelayLoadAssets(names.FlareParticleBoundle, names.FlareParticle, isUnit, count);
    particles.DelayLoadAssets(names.HitParticleBoundle, names.HitParticle, isUnit, count);
}

// ---- what its type does by itself ----

void RTSActiveEntity::OnEnterBattle() {
    const RTSCfgPassiveAbility* ability = GetUnitData().PassiveAbility.get();
    if (!ability) return;
    // An ability for death is just registered here and runs later; one for entering the battle
    // runs at once. Other events aren't handled here.
    if (ability->event == RTS_UNIT_EVENT::DIE) AddDeadCall({this, &RTSActiveEntity::TakePassiveAbilityEffect});
    if (ability->event == RTS_UNIT_EVENT::ENTER_BATTLE) TakePassiveAbilityEffect();
}

void RTSActiveEntity::TakePassiveAbilityEffect() {
    // Read anew instead of being passed along, because on death the unit may be using other data
    // than when it entered.
    const CfgRecord<RTSCfgPassiveAbility> ability = GetUnitData().PassiveAbility;
    if (!ability) return;
    // Set before the loop, so that an effect which reads the target position finds the unit's own
    // place, and on death the place where it fell.
    GetUnitData().SkillTargetPosition.SetValue(GetColliderPosition());
    for (const Ref<RTSEffect>& effect : ability->GetPassiveAbilityEffect(RTSCfgContainers::Get()))
        BattleLayer()->Effects->TakePassiveAbilityEffect(this, effect, nullptr);
}
