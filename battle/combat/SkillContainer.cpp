/*
 * Turns the skills of a battle into entities that carry a weapon's config, and casts the chosen
 * one where the player taps. Skills have to be added first; choosing one then binds the click
 * callbacks, which all end in ReleaseSkill. From there either the hero or a soldier shoots with
 * the skill's data, or the skill's entity releases itself, and morale is paid once that has
 * worked. Skills that follow another one are kept in a map of their own and launched at a place
 * without passing through the morale check. The callbacks of one tap share the tapped unit and a
 * flag for the ground, so their order matters.
 */
#include "battle/combat/SkillContainer.h"

#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/UnitContainers.h"
#include "battle/combat/effects/RTSEffect.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/AbilityProperty.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

using Unit = Ref<RTSActiveEntity>;

// Lives outside the container, so ClearOnExiting has to reset it, or the next battle would start
// with the raised cost.
Slot<int32_t> moveSkillUseTimes;  // in this battle

// The heroes' skills that the robot can make stronger. Only the damage of shots grows: first aid (10032) and rapid fire
// (10016) gain nothing. The present robots strengthen just running fire (10040), and the tables lack 10047 and 10032.
const std::map<int32_t, EnumBattleBuffType> BUFF_OF_SKILL{
    {10047, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_HuoShen},
    {10040, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_LianFa},
    {10032, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_YiLiaoBao},
    {10016, EnumBattleBuffType::RTSBUFFType_Robot_Buff_For_KuaiSuSheJi},
};
constexpr int32_t ALERT_UNIT = 1401;  // a skill aims at the ground under it; the present tables lack it

// Decides whether a cast is moved onto the tapped unit and whether units flash; false for a weapon
// without effects.
bool HasDamage(const UnitData& data) {
    return std::ranges::any_of(data.UnitWeaponEffects,
                               [](const Ref<RTSEffect>& effect) { return effect->HasDamageEffect; });
}
// A skill with such an effect is released by its own entity even if its weapon says HeroOrSoldier.
bool HasFlag(const UnitData& data) {  // that of an order
    return std::ranges::any_of(data.UnitWeaponEffects,
                               [](const Ref<RTSEffect>& effect) { return effect->HasFlagEffect(); });
}
// Needs a SkillEffect, which SelectedEntity guarantees to its callers. The amount is in config
// units: 136 gives 136 / 68 = 2 scene units, and a missing amount gives 0.
float RadiusOf(const UnitData& data) {
    return data.SkillEffect->GetAmountValue(SkillAmount::Radius) * RTSCfgRatio::RANGERATIO;
}

}  // namespace

// Null while there is no battle layer, so callers have to check it.
Ptr<SkillContainer> SkillContainer::OfScene() {
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    return layer ? layer->Skills : nullptr;
}

void SkillContainer::UseMoveSkill() { ++*moveSkillUseTimes; }
// Grows in a straight line with the uses so far: the first use costs the base alone, the third one
// the base plus two steps.
int32_t SkillContainer::GetMoveCost() {
    return RTS_MOVE_SKILL_MORALCOST + RTS_MOVE_SKILL_MORALCOST_STEP * *moveSkillUseTimes;
}

// ---- which there are ----

void SkillContainer::AddSkill(int32_t skillId, float skillValue, Ptr<RTSVirtualHeroEntity> hero) {
    // Several heroes can bring the same skill, and the strongest one keeps it. With 120 stored, a
    // hero with 120 changes nothing and one with 150 replaces the entity. Without a hero, a skill
    // that is already there is never replaced.
    if (mSkills.Has(skillId) && (!hero || skillValue <= mStrengths.Get(skillId))) return;
    const std::string id = std::to_string(skillId);
    const Unit entity = CreateSkillEntity(RTSConfigurationUtil::GetSkillFireWeaponName(id), hero,
                                          skillId == RTS_MOVE_SKILL, WeaponType::SkillProjectile);
    // Without a weapon in the config the skill is not added, and an entity stored earlier under
    // this id stays.
    if (!entity) return;
    UnitData& data = entity->SelfData();
    // The battle's view is made before its heroes, and has set the robot's buffs by now.
    if (auto buff = BUFF_OF_SKILL.find(skillId); buff != BUFF_OF_SKILL.end())
        data.BuffDamageChangeRatio.SetValue(BattleLayer->Buffs->DefenderBuffs.TryGetValue(buff->second));
    // May be null. The entity is stored all the same, but SelectedEntity refuses it, so it can't
    // be cast.
    data.SkillEffect = RTSCfgContainers::Get().GetEffect(RTSConfigurationUtil::GetSkillFireWeaponEffectName(id));
    mSkills.Set(skillId, entity);
    if (hero) mStrengths.Set(skillId, skillValue);
    if (data.SkillEffect) AddFollowingSkill(*data.SkillEffect, hero);
}

// The link goes through two records: relativeEffect names another effect, and the first param of
// that effect is the id of the weapon to shoot with.
void SkillContainer::AddFollowingSkill(const RTSCfgEffect& effect, Ptr<RTSVirtualHeroEntity> hero) {
    const CfgRecord<RTSCfgEffect> following = RTSCfgContainers::Get().GetEffect(effect.relativeEffect);
    if (!following || mSpawnedSkills.Has(following->GetParamValue(0))) return;
    const Unit entity =
        CreateSkillEntity(following->GetParamValue(0), hero, /*isMoveSkill=*/false, WeaponType::SkillProjectile);
    if (!entity) return;
    // Keeps the record of the following effect, not of the skill before it; GetSpawnEffectCfg
    // hands it out.
    entity->SelfData().SkillEffect = following;
    // The key is the id of the effect, whereas AddSpawnedSkillAndLaunch puts its entities into the
    // same map under the id of their weapon.
    mSpawnedSkills.Set(effect.relativeEffect, entity);
}

// Returns null if the config has no such weapon, before any entity is made. SkillEffect stays
// unset here: AddSkill and AddFollowingSkill fill it in afterwards, and an entity from
// AddSpawnedSkillAndLaunch does without.
Ref<RTSActiveEntity> SkillContainer::CreateSkillEntity(const std::string& weaponId, Ptr<RTSVirtualHeroEntity> hero,
                                                       bool isMoveSkill, WeaponType weaponType) {
    const RTSCfgContainers& configs = RTSCfgContainers::Get();
    const CfgRecord<RTSCfgWeapon> weapon = configs.GetUnitWeapon(weaponId);
    if (!weapon) return nullptr;
    const Unit entity = BattleLayer->EntityMgr().CreateEntity<RTSActiveEntity>();
    UnitData& data = entity->SelfData();
    data.UnitConfig = Make<BattleUnitConfig>();  // the default: an attacker's
    data.UnitWeapon = weapon;
    data.UnitProjectile = configs.GetUnit(weapon->projectileId);
    data.UnitWeaponEffects = RTSEffect::ListOf(weapon->effects, configs);
    data.UnitWeaponReadyEffects = RTSEffect::ListOf(weapon->readyEffects, configs);
    data.UnitWeaponPrepareEffects = RTSEffect::ListOf(weapon->clipReadyEffects, configs);
    // The stage of the hero's rank decides the level, and comes before the level of the move
    // skill. Any other skill without a hero keeps the level that UnitData starts with.
    if (hero && hero->ClusterConfig)
        data.UnitLevel = HeroRankSpec::RankLevel2RankStage(hero->ClusterConfig->CfgHeroRankLevel,
                                                           hero->ClusterConfig->CfgHeroRankExp);
    else if (isMoveSkill)
        data.UnitLevel = mMoveSkillLevel;
    // Config, weapon, effects and level are all in place before this call; the robot's bonus is
    // set later, by AddSkill.
    data.InitializeDynamicDataFinally();
    entity->VerifyProjectileName();
    entity->SetBattleEntityType(BattleEntityType::SkillEntity);
    entity->InteractionData.SetSuperset(hero);
    entity->WeaponContainer->SetDefaultWeaponType(weaponType);
    return entity;
}

// ---- what follows one ----

CfgRecord<RTSCfgEffect> SkillContainer::GetSpawnEffectCfg(const std::string& name) const {
    const Unit entity = mSpawnedSkills.Get(name);
    return entity ? entity->SelfData().SkillEffect : nullptr;
}

void SkillContainer::LaunchSpawnSkill(const std::string& name, const Vector3& position) {
    // An unknown name is no error: nothing is launched.
    if (const Unit entity = mSpawnedSkills.Get(name)) Launch(*entity, position);
}

void SkillContainer::AddSpawnedSkillAndLaunch(const std::string& weaponName, Ptr<RTSActiveEntity> parentSkill) {
    if (!parentSkill) return;
    Unit entity = mSpawnedSkills.Get(weaponName);
    // The entity is made at the first launch and reused by later ones, so it stays tied to the
    // parent that launched it first.
    if (!entity) {
        entity = CreateSkillEntity(weaponName, nullptr, /*isMoveSkill=*/false, WeaponType::SkillAimTargetProjectiles);
        if (!entity) return;
        entity->InteractionData.SetSuperset(parentSkill->InteractionData);
        mSpawnedSkills.Set(weaponName, entity);
    }
    Launch(*entity, parentSkill->GetUnitData().SkillTargetPosition.Value());
}

// Always aims at a place, never at a unit, and moves the entity itself there, which
// ReleaseSkillByItself does not do. It neither takes morale nor adds to the referee's count of
// skills.
void SkillContainer::Launch(RTSActiveEntity& entity, const Vector3& position) {
    entity.InteractionData.SetAllEnemies(BattleLayer->BattleMapArrangement->Referee->AllDefenders);
    entity.SetPosition(position);
    entity.InteractionData.SetTargetPosition(position);
    if (Ref<AbilityProperty> skill = entity.AbilityContainer->TryGetAbility(AbilityType::Skill))
        skill->TryRelease(BattleLayer->SkillDescriptions->GetFromCacheOrCreate(EnumSkillAttackTarget::Position));
}

// ---- choosing one, and tapping ----

void SkillContainer::OnSelectedSkill(int32_t skillId) {
    // A negative id leaves the former choice and its callbacks as they are, so this can't be used
    // to deselect.
    if (skillId < 0) return;
    mSelectedSkillId = skillId;
    // The move skill listens to ground and unit taps separately, and a unit tap casts at once. For
    // the other skills OnAnyClick reports the ground even under a tapped unit, so one tap can
    // reach both OnGroundTapped and OnUnitTapped.
    const bool onlyGround = skillId == RTS_MOVE_SKILL;  // a tap on a unit is sent to the unit instead
    const Callback<Place> ground(this, &SkillContainer::OnGroundTapped);
    OnEntityClick = {this, onlyGround ? &SkillContainer::ReleaseOnUnit : &SkillContainer::OnUnitTapped};
    OnGroundClick = onlyGround ? ground : nullptr;
    OnAnyClick = onlyGround ? nullptr : ground;
}

// Only notes the tap; OnPostClick casts. It has to run before OnUnitTapped: the other way round,
// the unit would cast at once and the flag set afterwards would cast again. It also forgets the
// unit of an earlier tap, which SnapToClicked would otherwise still use.
void SkillContainer::OnGroundTapped(Place position) {
    if (!position) return;
    mTappedUnit = nullptr;
    mIsGroundTapped = true;
}
void SkillContainer::ReleaseOnUnit(Ptr<RTSActiveEntity> entity) {
    if (entity) ReleaseSkill(entity, {});
}
void SkillContainer::OnUnitTapped(Ptr<RTSActiveEntity> target) {
    // Kept even when the cast is left to OnPostClick, as SnapToClicked needs the unit then.
    mTappedUnit = target;
    if (target && !mIsGroundTapped) ReleaseSkill(target, {});  // otherwise OnPostClick does, on the ground
}
void SkillContainer::OnPostClick(Place position) {
    // The flag is taken back while it is read, so a click without a new ground tap releases
    // nothing.
    if (std::exchange(mIsGroundTapped, false)) ReleaseSkill(nullptr, position);
}

// ---- releasing it ----

Ptr<RTSActiveEntity> SkillContainer::SelectedEntity() const {
    const Unit entity = mSelectedSkillId < 0 ? nullptr : mSkills.Get(mSelectedSkillId);
    // Callers use the effect and the weapon without a check of their own, so an entity that lacks
    // one of them counts as no selection.
    return entity && entity->SelfData().SkillEffect && entity->SelfData().UnitWeapon ? entity : nullptr;
}

void SkillContainer::ReleaseSkill(Ptr<RTSActiveEntity> target, Place position) {
    mIsGroundTapped = false;  // a tap casts once: the places for troops reach a little over the map's ground
    const Unit entity = SelectedEntity();
    if (!entity) return;
    BattleMapArrangement& battle = *BattleLayer->BattleMapArrangement;
    // Read once, before UseConsume: the amount that is checked here is the one that is paid below.
    const int32_t cost = battle.Morale->GetMoraleByOrigin(entity->InteractionData.GetConsume());
    if (!battle.Morale->CheckMorale(cost)) return;

    const UnitData& data = entity->SelfData();
    const bool hurts = HasDamage(data);
    // A damage skill tapped on a unit without a ground point gets the unit's place here, so it is
    // cast at a place although the target is set as well.
    if (hurts) position = SnapToClicked(position);
    // Nothing has been paid or counted yet, so a cast that fails costs the player nothing. Fire
    // takes the position by reference and may fill it in, and the flash below uses the result.
    if (!Fire(*entity, target, position)) return;

    if (hurts && position) Flash(*entity, *position, RadiusOf(data), nullptr);
    battle.Morale->UseMorale(cost);
    battle.Referee->AddSkillCount();
    entity->InteractionData.UseConsume();
    battle.AfterCastSkill.Invoke(mSelectedSkillId);
}

// False if the skill needs the hero or one of the soldiers, and nobody is left or free.
bool SkillContainer::Fire(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, Place& position) {
    const UnitData& data = entity.SelfData();
    const bool byHero = data.UnitWeapon->releaseType == EnumReleaseType::HeroOrSoldier;
    const bool forSoldiers = data.SkillEffect->GetTriggerTarget() == EnumEffectTriggerTarget::OwnSoldiers;
    const Unit heroOrSoldier = entity.InteractionData.GetAliveHeroOrSoldier();
    // A skill for the own soldiers needs a living one too, even if its weapon is of the kind Skill
    // and its own entity releases it.
    if ((byHero || forSoldiers) && !heroOrSoldier) return false;
    entity.InteractionData.SetTarget(nullptr);
    if (byHero && !HasFlag(data))  // nobody has to fire the flag of an order
        return ReleaseSkillByHero(entity, target, position, *heroOrSoldier);
    ReleaseSkillByItself(entity, target, position);
    return true;
}

// From the camera's view, a tap on a unit often hits the ground just behind it.
SkillContainer::Place SkillContainer::SnapToClicked(Place position) const {
    constexpr float mostDegrees = 6, mostRadii = 1.5f;  // of the ground that counts as just behind it
    if (!mTappedUnit) return position;
    const Vector3 unit = mTappedUnit->GetColliderPosition();
    // Only the unit was hit, so its place is the only one there is.
    if (!position) return unit;
    Ptr<CameraLayer> cameras = BattleLayer->SceneContext.Layer<CameraLayer>();
    if (!cameras || !cameras->CurrentCamera() || !cameras->CurrentCamera()->GetCamera()) return position;
    Vector3 sight = cameras->CurrentCamera()->GetCamera()->Forward();
    // Flattened, so that the steep view from above doesn't count and only the direction along the
    // ground is compared.
    sight.y = 0;
    const Vector3 offset = *position - unit;
    // Both limits must hold. For a unit with radius 2, a point 2.5 away and 4 degrees off the line
    // of sight becomes the unit's place; one 3.2 away stays, since 1.5 * 2 = 3. A point on the
    // camera's side of the unit is near 180 degrees and stays too.
    return Angle(offset, sight) < mostDegrees && offset.Length() < mostRadii * mTappedUnit->Radius() ? unit : position;
}

void SkillContainer::ReleaseSkillByItself(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, Place& position) {
    if (target && target->GetUnitData().UnitConfig && target->GetUnitData().UnitConfig->ConfigID == ALERT_UNIT) {
        // Written to the caller's position, so ReleaseSkill also flashes the units around this
        // place.
        position = target->GetColliderPosition();
        target = nullptr;
    }
    const Ref<RTSReferee> referee = BattleLayer->BattleMapArrangement->Referee;
    if (!mAttackers) mAttackers = Make<UnitList>();
    mAttackers->Units = referee->FindAllAttackers()->Units;  // in place: earlier skills that still go on use this list
    entity.InteractionData.SetTarget(target);
    entity.InteractionData.SetAllEnemies(referee->AllDefenders);
    entity.InteractionData.SetAllFriendly(mAttackers);
    // Cleared first, so that a cast at a unit doesn't keep the place of an earlier cast.
    entity.InteractionData.TargetPosition.reset();
    entity.InteractionData.SetTargetPosition(position);
    // The position decides the kind of release: if there is one, the skill goes to the place even
    // when a target is set.
    if (Ref<AbilityProperty> skill = entity.AbilityContainer->TryGetAbility(AbilityType::Skill))
        skill->TryRelease(BattleLayer->SkillDescriptions->GetFromCacheOrCreate(
            position ? EnumSkillAttackTarget::Position : EnumSkillAttackTarget::Entity));
}

// The hero fires it like a weapon of its own. Fails while the hero is still carrying out another skill.
bool SkillContainer::ReleaseSkillByHero(RTSActiveEntity& entity, Ptr<RTSActiveEntity> target, const Place& position,
                                        RTSActiveEntity& hero) {
    // Checked before the hero is touched, so a refused cast leaves its data, target and states as
    // they were.
    if (hero.InEntityState(BattleEntityStateType::SkillState_Flag) || (!position && !target)) return false;
    // From here on the hero shoots with the weapon and effects of the skill instead of its own.
    hero.SetUsingData(entity.ShareData());
    hero.InteractionData.SetTargetPosition(position ? *position : target->GetColliderPosition());
    hero.InteractionData.SetTarget(target);
    hero.EntityState->RemoveState(BattleEntityStateType::SearchingTarget);
    hero.EntityState->RemoveState(BattleEntityStateType::MoveAndTryAttack);
    // After a shot of its own, the hero's weapon is busy for a while, and would drop the skill's first ones.
    hero.WeaponContainer->StopFire();
    // Comes last, when the data and the aim are set, the old states are gone and the weapon is
    // free.
    hero.EntityState->TryAction(StateActionType::OnTriggerAttackBySkill);
    return true;
}

void SkillContainer::Flash(RTSActiveEntity& entity, const Vector3& position, float radius,
                           Ptr<RTSActiveEntity> excluded) {
    // Set here as well because CheckDamageSkill flashes units during a drag, when no release may
    // have set the enemies yet.
    entity.InteractionData.SetAllEnemies(BattleLayer->BattleMapArrangement->Referee->AllDefenders);
    for (const Unit& unit : entity.InteractionData.UnitsAround(position, radius, excluded)) unit->StartChangeColor();
}

// ---- while it is dragged ----

AssetPathUtils::AssetName SkillContainer::GetDragIndicatorResourceNames(int32_t skillId) const {
    // Works for any added skill, not just the selected one; the names are empty if the skill or
    // its configs are absent.
    const Unit entity = mSkills.Get(skillId);
    if (!entity || !entity->SelfData().SkillEffect || !entity->SelfData().UnitWeapon) return {};
    return RTSCfgContainers::Get().GetCommonEffectNames(entity->SelfData().UnitWeapon->indicatorIdOnDrag);
}

void SkillContainer::CheckDamageSkill(const Vector3& position) {
    const Unit entity = SelectedEntity();
    // Shows whom the skill would hit, without casting it. The tapped unit is left out, and a skill
    // with radius 0 flashes nobody.
    if (entity && HasDamage(entity->SelfData()) && RadiusOf(entity->SelfData()) > 0)
        Flash(*entity, position, RadiusOf(entity->SelfData()), mTappedUnit);
}

// ---- its life ----

void SkillContainer::ClearOnExiting() {
    mSkills.Clear();
    mStrengths.Clear();
    mSpawnedSkills.Clear();
    // Only this reference is dropped; the next release makes a new list.
    mAttackers = nullptr;
    mTappedUnit = nullptr;
    *moveSkillUseTimes = 0;
    mIsGroundTapped = false;
    // With no selection SelectedEntity returns null, so a late tap casts nothing.
    mSelectedSkillId = -1;
}

void SkillContainer::ClearOnLeave() {
    BattleContainer::ClearOnLeave();
    // ClearOnExiting leaves this level alone; it goes back to 1 here.
    mMoveSkillLevel = 1;
}
