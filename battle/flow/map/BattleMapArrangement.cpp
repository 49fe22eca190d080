/*
 * Ties one battle together: it owns the helpers for the referee, stars, morale, results and unit
 * creation, and links them to the current layer. SetSuperset supplies that layer and has to come
 * before OnInitialize, which attaches the ground input to it. PrepareMap checks the downloads and
 * switches the scene, and the unit methods then adjust or remove entities according to the game
 * type in PreparationData. ClearOnExiting resets a battle's state but keeps the layer, while
 * ClearOnLeave also lets go of the layer.
 */
#include "battle/flow/map/BattleMapArrangement.h"

#include <cmath>

#include "assets/content/AssetDownloader.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSBattlePreLoad.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/UnitActivator.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/flow/result/BattleStars.h"
#include "battle/flow/result/CalculateBattleResult.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/HeroSkill.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "ui/alerts/DownloadProgressAlert.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

// The helpers are made once and reused from battle to battle, which is why the clean-up methods
// below empty them instead of replacing them.
BattleMapArrangement::BattleMapArrangement()
    : BattleMap(Make<BattleMapProperty>()),
      PreparationData(Make<BattleMapPreparationData>()),
      Referee(Make<RTSReferee>()),
      BattleStar(Make<BattleStarContainer>()),
      BattleOver(Make<RTSBattleOver>()),
      Morale(Make<RTSMorale>()),
      GroundInputEvent(Make<::GroundInputEvent>()),
      CalBattleResult(Make<CalculateBattleResult>()),
      UnitActivator(Make<::UnitActivator>()),
      mPreLoad(Make<RTSBattlePreLoad>()),
      mSkillAction(Make<RTSSkillAction>()) {}

// ---- its life with the layer ----

void BattleMapArrangement::SetSuperset(Ptr<ISupersetInterface> super) {
    // If the superset isn't an RTSBattleLayer, this becomes null and so does the helpers' layer.
    // Methods below test for that before they touch units.
    mBattleLayer = Cast<RTSBattleLayer>(super).Raw();
    Referee->SetBattleLayer(mBattleLayer);
    BattleStar->SetBattleLayer(mBattleLayer);
    BattleOver->SetBattleLayer(mBattleLayer);
    Morale->SetBattleLayer(mBattleLayer);
    mSkillAction->SetBattleLayer(mBattleLayer);
}

void BattleMapArrangement::OnInitialize() {
    InitConfig();
    BattleStar->OnInitialize();
    // Without a layer the listener is skipped, and ground input then doesn't reach
    // GroundInputEvent by this route.
    if (mBattleLayer)
        mBattleLayer->GroundInputEventRelative->OnEvent.AddListener(
            {GroundInputEvent, &::GroundInputEvent::InvokeGroundInputEvent});
}

void BattleMapArrangement::InitConfig() {
    // Loads the configs just once, however many battles follow. ReloadConfigFromAssets reads them
    // again regardless.
    if (!RTSCfgContainers::Get().IsLoaded()) ReloadConfigFromAssets();
}

void BattleMapArrangement::ReloadConfigFromAssets() { RTSCfgContainers::Get().LoadFromAssets(); }

void BattleMapArrangement::ClearOnExiting() {
    GroundInputEvent->ClearContainer();
    PostEnterBattleMap.Clear();
    AfterCastSkill.Clear();
    OnHeroGroupWiped.Clear();
    OnDefenderDead.Clear();
    OnEntityClickedWhenScout.Clear();
    Referee->ClearOnExiting();
    BattleStar->ClearOnExiting();
    BattleOver->Clear();
    Morale->ClearOnExiting();
    OnEmptyClick.Clear();
    OnAnyClick.Clear();
    OnDragSkillEvent.Clear();
    OnEndDragSkillEvent.Clear();
    mSkillAction->ClearOnExiting();
    mPreLoad->ClearOnExiting();
    mIsEntered = false;
    mRefusal.clear();
    ++mLatestRequest;  // replies to requests of this battle no longer count
    // The camera layer or its camera may already be gone on exit, so both are checked. Unlocking
    // keeps a lock set during the battle from carrying over to the next scene.
    if (Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer())
        if (cameras->CurrentCamera()) cameras->CurrentCamera()->GetCamera()->SetLock(false);
    // This is static and outlives the battle, so it has to be put back for the input that follows.
    SingleTouchInputHandlerProperty::CheckMoveThreshold = true;
}

void BattleMapArrangement::ClearOnLeave() {
    // Runs while the layer is still set; the pointer is dropped only at the end. From then on,
    // methods that test mBattleLayer do nothing.
    ClearOnExiting();
    Referee->ClearOnLeave();
    Morale->ClearOnLeave();
    mSkillAction->SetBattleLayer(nullptr);
    mBattleLayer = nullptr;
}

// ---- what he has chosen ----

void BattleMapArrangement::SetSelectedSkillId(int32_t id) {
    // Remembered even without a layer; the skill container is told only if there is one.
    mSelectedSkillId = id;
    if (mBattleLayer) mBattleLayer->Skills->OnSelectedSkill(id);
}

void BattleMapArrangement::ClearSkillId() {
    if (mBattleLayer) mBattleLayer->Skills->ClearSkillId();
}

void BattleMapArrangement::ClearHeroId() { GroundInputEvent->ClearSelectedTroopId(); }

void BattleMapArrangement::DropSelection() {
    // Only managing and editing have a ground selection to undo; in other modes this returns
    // without touching anything.
    if (PreparationData->ClimbAttackType != Mode::Manage && PreparationData->ClimbAttackType != Mode::Editor) return;
    if (Ptr<GroundEntity> ground = CurrentGround()) {
        ground->GroundGrid()->SetActive(false);
        ground->HideBuildingIndicator();
    }
    DragProperty::ClearSelected();
}

void BattleMapArrangement::SetAttackers(const HeroCards& heroes) {
    if (!mBattleLayer) return;
    RefList<RTSUnitClusterConfig>& configs = mBattleLayer->UnitConfigs->AttackerConfigs;
    // The list is replaced, not extended, so an empty selection leaves no attackers.
    configs.clear();
    for (const Ref<HeroCardInfo>& hero : heroes) {
        // Empty slots and heroes without skill data get no config, so the list can be shorter than
        // the selection.
        if (!hero || !hero->Skill) continue;
        const Ref<RTSUnitClusterConfig> config = RTSUnitClusterConfig::Of(*hero);
        // Soldier ids start at 1: a leadership of 3 adds the ids 1, 2 and 3, and a leadership of 0
        // adds none.
        for (int32_t soldier = 1; soldier <= hero->Skill->GetHeroRTSTroopLeadership(); ++soldier)
            config->TroopsData.SoldierDatas.push_back({.id = soldier});
        configs.push_back(config);
    }
}

// ---- going there ----

bool BattleMapArrangement::PrepareMap() {
    const Vector3 beginnersView(18, 0.15f, 34);  // what the camera looks at in the tutorial's battle
    // An empty group tells EnsureRtsAsset to choose the ground by the game type.
    const std::string group =
        PreparationData->UseMapDataBackGroundName ? BattleGrounds::Of(PreparationData->BackgroundName).assetGroup : "";
    // On false, neither the scene nor PreparationData has been changed here, so the caller can
    // simply try again after the download.
    if (!EnsureRtsAsset(group, /*showAlertView=*/true)) return false;
    Ptr<SceneSystem> scenes = Systems().Scene();
    // Has to be read before the switch below, after which the current scene may be the battle's
    // own.
    PreparationData->PreSceneType = scenes->SceneContext().CurrentSceneType();
    PreparationData->PreGameType = PreparationData->GameType;
    if (GuideProvider::IsInNewer())
        scenes->TrySwitchScene(SceneType::RTSBattle, nullptr, beginnersView);
    else
        scenes->TrySwitchScene(PreparationData->GameType == Game::RTS_PreBattle ? SceneType::Home
                                                                                : SceneType::RTSBattle);
    return true;
}

bool BattleMapArrangement::IsLocalRtsUnit() const {
    // True for rooms 1 to 3 of the campaign, as room 4 is the first to need downloads. Room 0 and
    // other game types don't count as local.
    const int32_t room = PreparationData->PveRoomIndex;
    return PreparationData->GameType == Game::RTS_CLIMBTOWER && room >= 1 &&
           room < BattleGrounds::FirstRemotePveBackgroundIndex;
}

bool BattleMapArrangement::IsLocalRtsBackground() const {
    // ShaFa is the ground with an empty asset group, which means that it ships with the client.
    return GetRtsBackgroundName(PreparationData->GameType) == EnumRtsBackgroundName::ShaFa;
}

bool BattleMapArrangement::EnsureRtsAsset(const std::string& backgroundAssetsName, bool showAlertView) {
    // Both units and ground must be local to skip the check: room 2 on ShaFa passes at once, but
    // room 2 on another ground is still checked for both groups.
    if (PreparationData->PveRoomIndex == FIRSTTRY_ID || (IsLocalRtsUnit() && IsLocalRtsBackground())) return true;
    const std::string ground = backgroundAssetsName.empty()
                                   ? BattleGrounds::Of(GetRtsBackgroundName(PreparationData->GameType)).assetGroup
                                   : backgroundAssetsName;
    std::vector<AssetBundleGroupLocator> groups{{EnumLoaderType::Scene, BattleGrounds::unitGroup}};
    // A shipped ground has no group, so only the units' assets are checked then.
    if (!ground.empty()) groups.push_back({EnumLoaderType::Scene, ground});
    // Negated because the alert's answer is true when something is missing, while this method
    // returns true when the battle can begin.
    if (showAlertView) return !DownloadProgressAlert::CreateAlertIfNeedDownload(nullptr, groups);
    return DownloadProgressAlert::CheckNeedDownload(groups);  // true if everything has been downloaded
}

void BattleMapArrangement::SilentDownloadRtsAsset() {
    Log::Info("The battles' assets are downloaded in the background");
    AssetDownloader::EnsureDownloadGroup(EnumLoaderType::Scene, BattleGrounds::unitGroup);
    // Those of the campaign's levels and of the alliance's battles. Others are downloaded when he goes there.
    for (EnumRtsBackgroundName ground : {EnumRtsBackgroundName::ChuFang, EnumRtsBackgroundName::BingXiang,
                                         EnumRtsBackgroundName::YuShi, EnumRtsBackgroundName::SecretBase})
        AssetDownloader::EnsureDownloadGroup(EnumLoaderType::Scene, BattleGrounds::Of(ground).assetGroup);
}

void BattleMapArrangement::SilentDownloadRtsAsset_NotNewer() {
    // Starts nothing during the tutorial, so these downloads don't run alongside it.
    if (!GuideProvider::IsInNewer()) SilentDownloadRtsAsset();
}

// ---- units, as they are made ----

namespace {

void SetLife(UnitData& unit, int32_t life, int32_t maxLife) {
    unit.UnitHp.SetRange(static_cast<float>(maxLife));
    unit.UnitHp.SetOriginalValue(static_cast<float>(life));
    unit.UnitHp.SetValue(static_cast<float>(life));
}

}  // namespace

// The server's values for a boss override its config: Param1 to 3 are its level, its life and the most that this can
// be. Without Param3, the first two are its life and the most.
void BattleMapArrangement::SetBossValues(UnitData& unit) const {
    const auto& defenders = mBattleLayer->UnitConfigs->DefenderConfigs;
    // Matched by the config's ID. A unit that the server didn't list keeps the values it was made
    // with.
    const auto found = std::ranges::find(defenders, unit.UnitConfig->ID, [](const auto& each) { return each->ID; });
    if (found == defenders.end()) return;
    const BattleUnitConfig& config = **found;
    const bool hasLevel = config.Param3 >= 1;
    if (PreparationData->GameType == Game::RTS_WORLD_BOSS_ATTACK) {
        // Params 5, 8000 and 10000 give level 5 with 8000 of 10000 life. Params 8000, 10000 and 0
        // give the same life, but level 1.
        unit.UnitLevel = hasLevel ? config.Param1 : 1;
        if (hasLevel)
            SetLife(unit, config.Param2, config.Param3);
        else
            SetLife(unit, config.Param1, config.Param2);
    } else if (hasLevel) {  // a personal boss begins with the life of its config
        // Saved because SetLife overwrites the current value, and put back afterwards. With a
        // config life of 3000 and a Param3 of 10000, the boss has 3000 of 10000. Without a level,
        // nothing is changed.
        const float life = unit.UnitHp.Value();
        unit.UnitLevel = config.Param1;
        SetLife(unit, config.Param3, config.Param3);
        unit.UnitHp.SetValue(life);
    }
}

void BattleMapArrangement::ResetActiveEntity(RTSActiveEntity& entity) {
    constexpr int32_t beginnersGuard = 1300;
    constexpr float halfDamage = -0.5f;
    UnitData& unit = entity.SelfData();
    if (!unit.UnitConfig) return;
    const Game game = PreparationData->GameType;
    // SetBossValues uses the layer without testing it, so the test has to stay here.
    if (mBattleLayer && (game == Game::RTS_WORLD_BOSS_ATTACK || game == Game::RTS_ACTIVITY_PERSONAL_BOSS))
        SetBossValues(unit);
    if (GuideProvider::IsInNewer() && unit.UnitConfig->ConfigID == beginnersGuard)
        unit.AttackDamageChangeRatio.SetValue(halfDamage);
}

void BattleMapArrangement::HandleActiveEntityUnitData(RTSActiveEntity& entity) {
    const UnitData& unit = entity.SelfData();
    if (!unit.IsRTSBoss()) return;
    // Copies the life held at this moment, so ResetActiveEntity must have applied the server's
    // values before. The maximum goes first, so that whoever reacts to the current value already
    // finds the right one.
    PreparationData->BossLifeMaxValue.SetValue(unit.UnitHp.MaxValue());
    PreparationData->BossLifeCurValue.SetValue(unit.UnitHp.Value());
}

void BattleMapArrangement::ResetAttackSoldierEntity(RTSActiveEntity& entity) {
    UnitData& unit = entity.SelfData();
    if (!unit.UnitConfig) return;
    PreparationData->IsJumpHpItem = false;
    // CurHp is a fraction of the present life: 200 at 0.5 becomes 100. A second call would
    // multiply again and leave 50, so this may run once per soldier. IsJumpHpItem is off just for
    // this change.
    unit.UnitHp.SetValue(unit.UnitHp.Value() * unit.UnitConfig->CurHp);
    PreparationData->IsJumpHpItem = true;
}

void BattleMapArrangement::CreateSpawnEntity(RTSActiveEntity& launcher, const std::string& unitId, float duration,
                                             Vector3 position) {
    if (mBattleLayer) UnitActivator->CreateSpawnEntity(*mBattleLayer, launcher, unitId, duration, position);
}

// ---- taking units away ----

void BattleMapArrangement::RemoveAllUnits() {
    if (!mBattleLayer) return;
    // Each entity clears itself while the manager still holds it; only then is the manager
    // emptied.
    mBattleLayer->EntityMgr().Foreach([](BindingPropertyEntity& entity) { entity.Clear(); });
    mBattleLayer->EntityMgr().ClearOnExiting();
}

// Keeps the player's own soldiers for the next battle that plays by itself.
void BattleMapArrangement::RemoveUnitForNextAnimation() {
    if (!mBattleLayer) return;
    // Collected first and removed afterwards, as removing entities inside Foreach could change the
    // sets being walked. The references also keep each entity alive until its turn.
    RefList<BindingPropertyEntity> leaving;
    mBattleLayer->VirtualEnemySubsets->Foreach([&](RTSVirtualEnemyEntity& enemy) { leaving.push_back(&enemy); });
    mBattleLayer->ActiveSubsets->Foreach([&](RTSActiveEntity& unit) {
        if (unit.SelfData().IsOnSide(EnumUnitForce::Attacker))
            unit.InteractionData.SetAllEnemies(nullptr);
        else
            leaving.push_back(&unit);
    });
    for (const Ref<BindingPropertyEntity>& entity : leaving) {
        entity->Clear();
        mBattleLayer->EntityMgr().RemoveEntity(entity);
    }
}

// ---- the editor's units ----

void BattleMapArrangement::CreateEditorUnit(const std::string& configId, Ref<BattleUnitConfig> defaultConfig) {
    if (mBattleLayer)
        UnitActivator->CreateMapEditorCfgUnit(*mBattleLayer, configId, GroundAltitude(), std::move(defaultConfig));
}

void BattleMapArrangement::RemoveCfgUnit(int32_t entityId, int32_t id) {
    // The selection goes first, so that no grid or indicator is left showing for a unit that no
    // longer exists.
    DropSelection();
    if (mBattleLayer) UnitActivator->RemoveMapEditorCfgUnit(*mBattleLayer, entityId, id);
}

void BattleMapArrangement::RemoveAllEditorUnit() {
    DropSelection();
    if (!mBattleLayer) return;
    // Over a copy, as each removal shortens the list.
    for (const Ref<BattleUnitConfig>& config : RefList<BattleUnitConfig>(mBattleLayer->UnitConfigs->EditorConfigs))
        UnitActivator->RemoveMapEditorCfgUnit(*mBattleLayer, config->EntityId, config->ID);
    // Drops whatever entries the single removals may have left, so the list ends empty in any
    // case.
    mBattleLayer->UnitConfigs->EditorConfigs.clear();
}
