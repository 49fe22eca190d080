/*
 * Turns the configurations of a map into entities for three uses: a battle he fights, a battle
 * that plays by itself, and a map that is only looked at or edited. Defenders of all three pass
 * through DefenderRecord and CreateDefenderEntity, which choose the record and apply buffs and
 * earlier damage; what follows differs by use. In battles they enter the fight and get dead calls,
 * through which the referee learns of fallen buildings and of the base. On other maps they get
 * click and drag handlers instead, and the configuration remembers the id of its entity. Squads
 * are made separately, from the hero id in the configuration.
 */
#include "battle/flow/UnitActivator.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "battle/BattleMessages.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/FrequencyProperty.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/GroundLayer.h"
#include "ui/core/UIManager.h"

namespace {

// Added to the altitude of defenders. Deployment points stand exactly at the altitude, and spawned
// units exactly at the position they are given.
constexpr float aboveGround = 0.15f;

// A category is a set of bits, and one unit can be of several kinds: a base station must also have
// the bits of an active entity to be created as a defender. A deployment point is recognized by
// equality instead, so one more bit would make it something else.
bool IsOfKind(const RTSCfgUnit& unit, EnumEntityType kind) { return unit.category & static_cast<int32_t>(kind); }
bool IsDeploymentPoint(const RTSCfgUnit& unit) {
    return unit.category == static_cast<int32_t>(EnumEntityType::GroundInputBtn);
}
// A building, a trap or a guard; squads of the enemy have records of their own.
bool IsDefender(const RTSCfgUnit& unit) { return IsOfKind(unit, EnumEntityType::ActiveEntity); }

// The shared beginning of defenders and spawned units. The entity isn't ready yet: the caller
// still has to call InitializeDynamicDataFinally and to set its type, start state and position.
Ref<RTSActiveEntity> CreateBattleEntity(RTSBattleLayer& layer, const Ref<BattleUnitConfig>& config,
                                        const CfgRecord<RTSCfgUnit>& unit) {
    Ref<RTSActiveEntity> entity = layer.EntityMgr().CreateEntity<RTSActiveEntity>();
    entity->SelfData().SetUnitCfg(config, unit, config->Param1);
    return entity;
}

// None for what an earlier fight has destroyed.
Ref<RTSActiveEntity> CreateDefenderEntity(RTSBattleLayer& layer, const Ref<BattleUnitConfig>& config,
                                          const CfgRecord<RTSCfgUnit>& unit, float altitude) {
    // Keeps a missing entry apart from a 0: no life ratio means that nothing is known of earlier
    // damage, while 0 means destroyed.
    const auto find = [](const auto& map, auto key) {
        const float* found = map.Find(key);
        return found ? std::optional(*found) : std::nullopt;
    };
    // Looked up by the id on this map, not by ConfigID, because several buildings can share one
    // record and still be damaged differently.
    const std::optional<float> lifeLeft = find(layer.Buffs->DefendersLifeRatio, config->ID);
    // Callers must expect null here and leave out everything that belongs to the entity.
    if (lifeLeft && *lifeLeft <= 0) return nullptr;
    Ref<RTSActiveEntity> entity = CreateBattleEntity(layer, config, unit);
    UnitData& data = entity->SelfData();
    // The buff is a factor, the property a change: 1.2 becomes 0.2, and 1 becomes 0, which is no
    // change.
    if (const auto factor = find(layer.Buffs->DefenderBuffs, EnumBattleBuffType::RTSBUFFType_Defender_Attack))
        data.BuffDamageChangeRatio.SetValue(*factor - 1);
    // Both values are optional. Without them the unit gets neither earlier damage nor a life buff.
    data.InitializeDynamicDataFinally(lifeLeft,
                                      find(layer.Buffs->DefenderBuffs, EnumBattleBuffType::RTSBUFFType_Defender_HP));
    entity->VerifyProjectileName();
    entity->DelayLoadProjectile(/*isUnit=*/true);
    entity->SetBattleEntityType(BattleEntityType::ConfigUnit);
    entity->InteractionData.SetSuperset();
    entity->SetStartState(StateActionType::OnInitializeByConfig);
    entity->RefreshHpHud();
    entity->SetPosition(altitude + aboveGround);
    return entity;
}

// Live servers may send buildings and bosses that our content lacks. The robot boss or a gun tower stands in for them,
// or he would fight an empty field.
CfgRecord<RTSCfgUnit> DefenderRecord(const BattleUnitConfig& config) {
    constexpr int32_t gunTower = 1201;
    const RTSCfgContainers& configs = RTSCfgContainers::Get();
    const CfgRecord<RTSCfgUnit> unit = configs.GetUnit(config.ConfigID);
    const bool isSquad = !config.HeroUuid.empty();
    if (unit || isSquad || config.ConfigID <= 0) return unit;
    return configs.GetUnit(config.IsBoss() ? RTSActivityBossContainer::RTS_BOSS_ID_CLINET : gunTower);
}

Ref<GroundInputEntity> CreateDeploymentPoint(RTSBattleLayer& layer, const BattleUnitConfig& config,
                                             const RTSCfgUnit& unit, float altitude) {
    constexpr float side = UnitActivator::MarkerSide;
    Ref<GroundInputEntity> marker = layer.EntityMgr().CreateEntity<GroundInputEntity>();
    // The events of the marker carry both ids, the one of the record and the one on this map.
    marker->Render()->SetEventRelative(layer.GroundInputEventRelative, config.ConfigID, config.ID);
    marker->LoadObject(AssetBundleLocator::CreateWithFix(unit.bundleName), unit.assetName);
    marker->SetID(config.ID);
    marker->SetPosition(config.PosX, altitude, config.PosZ);
    marker->SetArrowForward();
    // Tells the troop grid about the place as x, z and two equal sides. A marker at 45, 45 adds
    // {45, 45, MarkerSide, MarkerSide}. This happens for each marker made here, also on maps
    // without a battle.
    layer.TroopGridContainer->RangePoint.push_back(
        {static_cast<float>(config.PosX), static_cast<float>(config.PosZ), side, side});
    return marker;
}

// "rtsunit/base01" becomes "rtsunit_broken/base01_broken".
std::string BrokenName(std::string bundle) {
    // Backslashes count as separators too, so they are unified before the search.
    std::ranges::replace(bundle, '\\', '/');
    const size_t slash = bundle.find('/');
    // Only the first folder gets the suffix: "a/b/c" becomes "a_broken/b/c_broken". A name without
    // a folder just gets it at the end.
    if (slash != std::string::npos) bundle.insert(slash, "_broken");
    return bundle + "_broken";
}

// Prepares the end of a battle that is won by destroying the base: its death reaches the referee
// directly, without waiting for the next check of the countdown.
void MakeBaseStation(RTSActiveEntity& entity, const RTSCfgUnit& unit, RTSReferee& referee) {
    const Ref<RTSActiveEntity> base(&entity);
    entity.AddDeadCall({base, &RTSActiveEntity::ShowBroken});
    entity.AddDeadCall({base, &RTSActiveEntity::PlayBaseDeadSound});
    entity.AddDeadCall({&referee, &RTSReferee::OnBaseStationDead});
    // Must happen before the referee prepares its defenders. Without a base it can't work out what
    // a fallen building costs, and the base would not be weakened.
    referee.SetDefenderBase(base);
    constexpr EnumRTSRenderNodeAttachment attachment = EnumRTSRenderNodeAttachment::Broken;
    Ptr<RenderNodesProperty> render = entity.Render();
    // Only the wreck depends on this node. The dead calls are already added, so a model without
    // the node still ends the battle.
    if (!render || !render->GetAttachmentNode(attachment)) return;
    render->LoadAssetAndAttachToNode(AssetBundleLocator::CreateWithFix(BrokenName(unit.bundleName)),
                                     unit.assetName + "_broken", attachment, /*keepWorldPlace=*/false);
    // The wreck is loaded in advance and stays hidden while the base stands.
    render->GetAttachmentNode(attachment)->SetActive(false);
}

void MakeBuilding(RTSActiveEntity& entity, RTSReferee& referee) {
    const Ref<RTSActiveEntity> building(&entity);
    entity.AddDeadCall({building, &RTSActiveEntity::CallDisappear});
    entity.AddDeadCall({building, &RTSActiveEntity::PlayBuildingDeadSound});
    // Traps don't weaken the base. The referee leaves them out of its count as well, and both must
    // agree, or the shares would no longer add up to at most 70%.
    if (!entity.SelfData().IsTrap()) entity.AddDeadCall({&referee, &RTSReferee::OnNormalBuidingDead});
}

void CreateVirtualEnemy(RTSBattleLayer& layer, const Ref<RTSUnitClusterConfig>& cluster, const Ref<HeroCardInfo>& card,
                        const BattleUnitConfig& config) {
    Ref<RTSVirtualEnemyEntity> enemy = layer.EntityMgr().CreateEntity<RTSVirtualEnemyEntity>();
    enemy->SetClusterConfig(cluster);
    enemy->LoadClusterConfig(card);
    enemy->SetBattleEntityType(BattleEntityType::VirtualHeroUnit);
    // Squads are deployed at once and at height 0, whatever altitude the buildings of the map use.
    enemy->OnDeployForce({static_cast<float>(config.PosX), 0, static_cast<float>(config.PosZ)}, 0, Vector3::Zero);
}

// Attackers in the list are left out: our game server lists them only for battles that play by themselves.
// `HeroContainer` knows the heroes of this kind of battle.
template <class HeroContainer>
void CreateVirtualEnemies(RTSBattleLayer& layer, const RefList<BattleUnitConfig>& configs) {
    for (const Ref<BattleUnitConfig>& config : configs)
        if (config->UnitForce == EnumUnitForce::Defender && !config->HeroUuid.empty())
            if (const auto cluster = HeroContainer::GetBattleEnemyConfig(config->HeroUuid))
                CreateVirtualEnemy(layer, cluster, HeroContainer::GetHeroCardInfo(config->HeroUuid), *config);
}

// Makes a defender that takes part in the fight. The base reports its death as the end of the
// battle, other buildings report theirs as a loss for the base, and both play the dead effect.
void CreateFightingDefender(RTSBattleLayer& layer, const Ref<BattleUnitConfig>& config,
                            const CfgRecord<RTSCfgUnit>& unit, float altitude, bool isBaseStation) {
    RTSReferee& referee = *layer.BattleMapArrangement->Referee;
    const Ref<RTSActiveEntity> entity = CreateDefenderEntity(layer, config, unit, altitude);
    // If an earlier fight destroyed the base, the referee never gets one. It relies on that: where
    // damage is kept, the battle is then won with the last building.
    if (!entity) return;
    entity->OnEnterBattle();
    if (isBaseStation)
        MakeBaseStation(*entity, *unit, referee);
    else
        MakeBuilding(*entity, referee);
    entity->AddDeadCall({entity, &RTSActiveEntity::OnPlayEntityDeadEffect});
}

}  // namespace

// ---- a battle ----

void UnitActivator::CreateBattleDefenderUnit(RTSBattleLayer& layer, float altitude) {
    FrequencyProperty::ClearMapUnitToken();
    for (const Ref<BattleUnitConfig>& config : layer.UnitConfigs->DefenderConfigs) {
        const CfgRecord<RTSCfgUnit> unit = DefenderRecord(*config);
        // Without this check a squad that also has a record could appear twice, as a building and
        // as troops.
        if (!unit || !config->HeroUuid.empty()) continue;  // squads: CreateBattleEnemyerUnit
        if (IsDeploymentPoint(*unit)) CreateDeploymentPoint(layer, *config, *unit, altitude);
        if (IsDefender(*unit))
            CreateFightingDefender(layer, config, unit, altitude, IsOfKind(*unit, EnumEntityType::BaseStation));
    }
}

void UnitActivator::CreateBattleAttackerUnit(RTSBattleLayer& layer) {
    Ptr<HeroSystem> heroes = Systems().Hero();
    for (const Ref<RTSUnitClusterConfig>& cluster : layer.UnitConfigs->AttackerConfigs) {
        // Heroes he no longer has are left out, even if the list of attackers still names them.
        if (!heroes->HeroListManager.GetHeroByUUID(cluster->CfgHeroUid)) continue;
        Ref<RTSVirtualHeroEntity> hero = layer.EntityMgr().CreateEntity<RTSVirtualHeroEntity>();
        hero->SetClusterConfig(cluster);
        hero->LoadClusterConfig();
        hero->ActiveSkillEntity();
        hero->SetBattleEntityType(BattleEntityType::VirtualHeroUnit);
        // These heroes are only prepared, not placed. In a battle that plays by itself they are
        // deployed right after loading.
        hero->SetStartState(StateActionType::OnInitializeVirtualHero);
    }
}

void UnitActivator::CreateBattleEnemyerUnit(RTSBattleLayer& layer) {
    CreateVirtualEnemies<RTSEnemyBattleContainer>(layer, layer.UnitConfigs->DefenderConfigs);
}

void UnitActivator::CreateDefaultGroundInputBtn(RTSBattleLayer& layer) {
    constexpr int32_t markerUnit = 305;  // a record of the units' table
    constexpr int32_t corner = 45;       // of usual maps; on a large one that is the middle
    // Only for maps that have no deployment point of their own, so it must run after those have
    // been created. Otherwise he would get an additional one.
    if (layer.GroundInputSubsets->Container.Count() > 0) return;
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(markerUnit);
    if (!unit) return;
    // This configuration serves only to create the marker and isn't added to the lists of the map.
    const Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
    config->ConfigID = markerUnit;
    config->PosX = config->PosZ = corner;
    CreateDeploymentPoint(layer, *config, *unit, 0);
}

// Creates a unit that a fighting unit calls in. It takes its level, its superset and its enemies
// from the launcher. The referee isn't told of its death, so a spawned unit that falls doesn't
// weaken the base.
void UnitActivator::CreateSpawnEntity(RTSBattleLayer& layer, RTSActiveEntity& launcher, const std::string& unitId,
                                      float duration, Vector3 position) {
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(unitId);
    if (!unit) return;
    Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
    // Both ids are the number of the record, so several units spawned from one record share the
    // same ID.
    config->ID = config->ConfigID = NumberOrZero(unitId);
    Ref<RTSActiveEntity> entity = CreateBattleEntity(layer, config, unit);
    UnitData& data = entity->SelfData();
    // Called without values: earlier damage and the life buff of the defenders don't apply to
    // spawned units.
    data.InitializeDynamicDataFinally();
    data.LifeTime.SetValue(duration);
    data.UnitLevel = launcher.SelfData().UnitLevel;
    entity->VerifyProjectileName();
    entity->SetBattleEntityType(BattleEntityType::SpawnEntity);
    entity->InteractionData.SetSuperset(launcher.InteractionData);
    entity->SetStartState(StateActionType::OnInitializeSpawnUnit);
    entity->SetPosition(position);
    entity->InteractionData.SetAllEnemies(launcher.InteractionData.AllEnemies());
    entity->OnEnterBattle();
    entity->AddDeadCall({entity, &RTSActiveEntity::CallDisappear});
}

// ---- one that plays by itself: no base, and no places for troops ----

void UnitActivator::CreateEnemyUnitImmediately(RTSBattleLayer& layer, const RefList<BattleUnitConfig>& configs,
                                               float altitude) {
    FrequencyProperty::ClearMapUnitToken();
    // Takes only the squads of the defending side from the list. The loop below then skips each
    // entry with a hero, so none is created twice.
    CreateVirtualEnemies<RTSPlugAnimationContainer>(layer, configs);
    for (const Ref<BattleUnitConfig>& config : configs) {
        const CfgRecord<RTSCfgUnit> unit = DefenderRecord(*config);
        if (unit && config->HeroUuid.empty() && IsDefender(*unit))
            CreateFightingDefender(layer, config, unit, altitude, /*isBaseStation=*/false);
    }
}

void UnitActivator::CreateAttackUnitImmediately(RTSBattleLayer& layer, const RefList<BattleUnitConfig>& configs) {
    for (const Ref<BattleUnitConfig>& config : configs) {
        if (config->UnitForce != EnumUnitForce::Attacker) continue;
        const auto cluster = RTSPlugAnimationContainer::GetBattleEnemyConfig(config->HeroUuid);
        // Also skips entries without a known hero. His own list of heroes isn't asked, because the
        // heroes of a show need not be his.
        if (!cluster) continue;
        Ref<RTSVirtualHeroEntity> hero = layer.EntityMgr().CreateEntity<RTSVirtualHeroEntity>();
        hero->SetClusterConfig(cluster);
        hero->LoadClusterConfig(RTSPlugAnimationContainer::GetHeroCardInfo(cluster->CfgHeroUid));
        hero->SetBattleEntityType(BattleEntityType::VirtualHeroUnit);
        hero->OnDeployForceImmediately({static_cast<float>(config->PosX), 0, static_cast<float>(config->PosZ)}, 0,
                                       Vector3::Zero);
    }
}

// ---- a map without a battle ----

namespace {

// Null while there is no ground or it isn't ready yet. The callers then show nothing.
Ptr<GroundEntity> GroundOf(const SceneEntity& entity) {
    Ptr<GroundLayer> grounds = entity.SceneContext().Layer<GroundLayer>();
    return grounds != nullptr && grounds->CurrentGround() && grounds->CurrentGround()->IsReady()
               ? grounds->CurrentGround()
               : nullptr;
}

void ShowFootprint(const SceneEntity& entity, Ptr<Node> middle, float radius) {
    Ptr<GroundEntity> ground = GroundOf(entity);
    if (!ground) return;
    ground->GroundGrid()->SetActive(true);
    // The indicator wants the full width: a radius of 1.5 gives 3.
    ground->ShowBuildingIndicator(middle, 2 * radius);
}

void OnClickWhenScout(RTSActiveEntity* entity) {
    Ptr<Node> collider = entity->Render() ? entity->Render()->Collider.ColliderObj() : nullptr;
    // Without a collider there is nothing to point at, and the click has no effect.
    if (!collider) return;
    RTSBattleLayer& layer = *entity->BattleLayer();
    Ptr<Node> head = entity->Render()->GetAttachmentNode(EnumRTSRenderNodeAttachment::Hp);
    // What is shown for the unit is placed at its life bar, or at the collider if the model has no
    // such node.
    layer.BattleMapArrangement->OnEntityClickedWhenScout.Invoke(head ? head : collider, collider, &entity->SelfData());
    // Only someone who arranges the map needs to see how much ground the unit takes.
    if (layer.PreparationData().ClimbAttackType == EnumRTSClimbAttack_Type::Manage)
        ShowFootprint(*entity, entity->Render()->Target(), entity->Radius());
}

void OnClickWhenEditor(RTSActiveEntity* entity) {
    ShowFootprint(*entity, entity->Render()->Target(), entity->Radius());
    // Carries the two ids that RemoveMapEditorCfgUnit needs: the one in the configuration and the
    // one of the entity.
    MessageBroker::Publish(
        EditorRTSMessage{EnumEditorMessage::Map_Unit_Click, entity->SelfData().UnitConfig->ID, entity->EntityID()});
}

void OnPointClickWhenEditor(GroundInputEntity* marker) {
    const ColliderProperty& area = marker->Render()->Collider;  // its center; the model's own origin is at a corner
    ShowFootprint(*marker, area.ColliderObj(), area.Bound.Radius());
    MessageBroker::Publish(EditorRTSMessage{EnumEditorMessage::Map_Unit_Click, marker->ID, marker->EntityID()});
}

void ShowWhetherItMayStand(RTSActiveEntity* entity, bool legal) {
    if (Ptr<GroundEntity> ground = GroundOf(*entity)) ground->SwitchBuildingIndicator(legal);
}

void MakeMovable(RTSActiveEntity& entity) {
    entity.SetDrag([](RTSActiveEntity* unit) { ShowWhetherItMayStand(unit, true); },
                   [](RTSActiveEntity* unit) { ShowWhetherItMayStand(unit, false); });
}

// A defender to look at, or to drag if he arranges the map.
void CreateShownDefender(RTSBattleLayer& layer, const Ref<BattleUnitConfig>& config, const CfgRecord<RTSCfgUnit>& unit,
                         float altitude) {
    const Ref<RTSActiveEntity> entity = CreateDefenderEntity(layer, config, unit, altitude);
    if (!entity) return;
    entity->ActiveClickCollider(&OnClickWhenScout);
    const EnumRTSClimbAttack_Type mode = layer.PreparationData().ClimbAttackType;
    // A unit that can be dragged isn't set to the watched state and doesn't show its attack.
    if (mode == EnumRTSClimbAttack_Type::Manage || mode == EnumRTSClimbAttack_Type::Editor) {
        MakeMovable(*entity);
    } else {
        entity->EntityState->AddState(BattleEntityStateType::Watched);
        entity->EntityState->TryAction(StateActionType::EnemySimpleAttack);  // anew: only its start asks for that
    }
    // Connects the configuration with what stands on the map. A defender destroyed earlier returns
    // above and leaves the id as it was.
    config->EntityId = entity->EntityID();
}

// For a unit that the editor adds. Its id is one more than the highest.
Ref<BattleUnitConfig> NewEditorConfig(const RefList<BattleUnitConfig>& configs, const std::string& configId) {
    constexpr int32_t start = 30;  // where the unit appears; from there it is dragged to its place
    const Ref<BattleUnitConfig> config = Make<BattleUnitConfig>();
    // With the ids 3, 7 and 5 this finds 7, and the new unit gets 8. Gaps aren't filled, so the
    // new id differs from each id in the list.
    for (const Ref<BattleUnitConfig>& each : configs) config->ID = std::max(config->ID, each->ID);
    ++config->ID;
    config->ConfigID = NumberOrZero(configId);
    config->PosX = config->PosZ = start;
    config->Param1 = 1;
    return config;
}

}  // namespace

// Fills a map to look at or to arrange. Nothing here enters a battle or gets a dead call, so the
// referee isn't involved.
void UnitActivator::CreateMapDefenderCfgUnit(RTSBattleLayer& layer, float altitude, bool bCreateDeploymentPoint) {
    for (const Ref<BattleUnitConfig>& config : layer.UnitConfigs->DefenderConfigs) {
        const CfgRecord<RTSCfgUnit> unit = DefenderRecord(*config);
        if (!unit) continue;
        if (IsDeploymentPoint(*unit)) {
            const Ref<GroundInputEntity> marker = CreateDeploymentPoint(layer, *config, *unit, altitude);
            // The marker is created in either case, and the flag only decides whether it is
            // active.
            marker->SetDeploymentActive(bCreateDeploymentPoint);
            config->EntityId = marker->EntityID();
        } else if (IsDefender(*unit)) {
            CreateShownDefender(layer, config, unit, altitude);
        }
    }
}

// Puts one unit on the map of the editor. Without a configuration it is a new unit, which also
// joins EditorConfigs. With one it is only shown, and the list isn't changed, so it doesn't get a
// second entry.
void UnitActivator::CreateMapEditorCfgUnit(RTSBattleLayer& layer, const std::string& configId, float altitude,
                                           Ref<BattleUnitConfig> config) {
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(configId);
    if (!unit) return UIManager::CreateToast("ConfigID not exist!");
    // Both checks come before the list is changed, so a rejected id leaves no entry behind.
    if (!IsDeploymentPoint(*unit) && !IsDefender(*unit)) return UIManager::CreateToast("category error!");
    if (!config) {
        config = NewEditorConfig(layer.UnitConfigs->EditorConfigs, configId);
        layer.UnitConfigs->EditorConfigs.push_back(config);
    }
    if (IsDeploymentPoint(*unit)) {
        const Ref<GroundInputEntity> marker = CreateDeploymentPoint(layer, *config, *unit, altitude);
        marker->SetDrag();
        marker->ActiveClickCollider(&OnPointClickWhenEditor);
        config->EntityId = marker->EntityID();
        return;
    }
    const Ref<RTSActiveEntity> entity = CreateDefenderEntity(layer, config, unit, altitude);
    if (!entity) return;
    entity->ActiveClickCollider(&OnClickWhenEditor);
    MakeMovable(*entity);
    config->EntityId = entity->EntityID();
}

// Needs both ids: the entity is found by its own id, the configuration by the id on the map. If
// the entity is already gone, the configuration stays in the list.
void UnitActivator::RemoveMapEditorCfgUnit(RTSBattleLayer& layer, int32_t entityId, int32_t id) {
    const Ref<BindingPropertyEntity> entity = layer.EntityMgr().TryGetEntity(entityId);
    if (!entity) return;
    // Cleared while the manager still knows it. The local reference keeps it alive until the end
    // of the method.
    entity->Clear();
    layer.EntityMgr().RemoveEntity(entity);
    RefList<BattleUnitConfig>& configs = layer.UnitConfigs->EditorConfigs;
    // Erasing the first match is enough, because NewEditorConfig gives each new unit an id of its
    // own.
    const auto found = std::ranges::find(configs, id, [](const auto& each) { return each->ID; });
    if (found != configs.end()) configs.erase(found);
}
