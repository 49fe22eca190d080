#include "battle/flow/map/BattleMapArrangement.h"

#include <cmath>

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "app/localization/Lang.h"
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
#include "battle/flow/UnitParser.h"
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
#include "battle/views/RTSTroopsView.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/HeroSkill.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "ui/alerts/DownloadProgressAlert.h"
#include "ui/core/UIManager.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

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
    if (mBattleLayer)
        mBattleLayer->GroundInputEventRelative->OnEvent.AddListener(
            {GroundInputEvent, &::GroundInputEvent::InvokeGroundInputEvent});
}

void BattleMapArrangement::InitConfig() {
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
    if (Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer())
        if (cameras->CurrentCamera()) cameras->CurrentCamera()->GetCamera()->SetLock(false);
    SingleTouchInputHandlerProperty::CheckMoveThreshold = true;
}

void BattleMapArrangement::ClearOnLeave() {
    ClearOnExiting();
    Referee->ClearOnLeave();
    Morale->ClearOnLeave();
    mSkillAction->SetBattleLayer(nullptr);
    mBattleLayer = nullptr;
}

// ---- what he has chosen ----

void BattleMapArrangement::SetSelectedSkillId(int32_t id) {
    mSelectedSkillId = id;
    if (mBattleLayer) mBattleLayer->Skills->OnSelectedSkill(id);
}

void BattleMapArrangement::ClearSkillId() {
    if (mBattleLayer) mBattleLayer->Skills->ClearSkillId();
}

void BattleMapArrangement::ClearHeroId() { GroundInputEvent->ClearSelectedTroopId(); }

void BattleMapArrangement::DropSelection() {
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
    configs.clear();
    for (const Ref<HeroCardInfo>& hero : heroes) {
        if (!hero || !hero->Skill) continue;
        const Ref<RTSUnitClusterConfig> config = RTSUnitClusterConfig::Of(*hero);
        for (int32_t soldier = 1; soldier <= hero->Skill->GetHeroRTSTroopLeadership(); ++soldier)
            config->TroopsData.SoldierDatas.push_back({.id = soldier});
        configs.push_back(config);
    }
}

// ---- asking the server for a battle ----

namespace {

// The room of a first try that was refused is still set. With it, the assets of the next battle wouldn't be checked.
void LeaveFirstTry(BattleMapPreparationData& data, int32_t nextId) {
    if (nextId != CurrentBattle::FIRSTTRY_ID && data.PveRoomIndex == CurrentBattle::FIRSTTRY_ID) data.PveRoomIndex = 0;
}

}  // namespace

// A late reply would change the battle that he has entered meanwhile.
Function<bool> BattleMapArrangement::CountsUntilNextRequest() {
    ++mLatestRequest;
    return {this, [this, number = mLatestRequest] { return mLatestRequest == number; }};
}

void BattleMapArrangement::SendRequest(const Ref<SFSCommand>& request) {
    request->AliveChecker = CountsUntilNextRequest();
    request->Send();
}

void BattleMapArrangement::StartClimbAttack(Mode attackType, int32_t id, int32_t pos, Game gameType,
                                            RTSClimbAttackCmd::FinalAction finalAction) {
    StartClimbAttack(attackType, id, pos, gameType, std::move(finalAction),
                     {{this, &BattleMapArrangement::HandleClimbAttackRecieveStatus},
                      {this, &BattleMapArrangement::OnResponseClimbAttack}});
}

void BattleMapArrangement::StartClimbAttack(Mode attackType, int32_t id, int32_t pos, Game gameType,
                                            RTSClimbAttackCmd::FinalAction finalAction,
                                            std::vector<RTSClimbAttackCmd::Handler> handlers) {
    PreparationData->ClimbAttackType = attackType;
    LeaveFirstTry(*PreparationData, id);
    const auto request = Make<RTSClimbAttackCmd>(id, pos, gameType, std::move(finalAction), std::move(handlers));
    if (gameType == Game::RTS_ACTIVITY_NEWYEAR)
        if (const auto event = NewYearRts::NewYearRTSActivityInfo::Find()) request->Uuid = event->AttackUuid;
    SendRequest(request);
}

void BattleMapArrangement::StartFirstTryAttack() {
    PreparationData->PveRoomIndex = FIRSTTRY_ID;
    StartClimbAttack(Mode::GuideToMove, FIRSTTRY_ID, FIRSTTRY_POS, Game::RTS_CLIMBTOWER);
}

void BattleMapArrangement::StartFirstTryAttack_InPlug() {
    PreparationData->PveRoomIndex = FIRSTTRY_ID;
    StartClimbAttack(Mode::GuideToMove, FIRSTTRY_ID, FIRSTTRY_POS, Game::RTS_PLUG_BATTLE);
}

bool BattleMapArrangement::HandleClimbAttackRecieveStatus(const SFSObject& reply, Ptr<RTSClimbAttackCmd>) {
    static constexpr const char* reasons[] = {
        "rtsclimb_version",          // "This battle needs a newer version..."
        "artsmonster_unopen_desc1",  // "This level isn't open yet."
        "E40025",                    // "You have no attacks left today."
        "artsmonster_unopen_desc2",  // "He is fighting somebody else. Try..."
    };
    const int32_t status = reply.EnsureGetInt("status");
    if (status == 0) return true;
    const bool isKnown = status >= 1 && status <= static_cast<int32_t>(std::size(reasons));
    UIManager::CreateToast(isKnown ? Lang::GetString(reasons[status - 1]) : "unknown state");
    return false;
}

bool BattleMapArrangement::OnResponseClimbAttack(const SFSObject& reply, Ptr<RTSClimbAttackCmd> command) {
    if (!mBattleLayer) return false;
    BattleMapPreparationData& data = *PreparationData;
    data.Id = command->Level;
    LeaveFirstTry(data, data.Id);  // the secret war's fights come without a request
    data.Pos = command->Pos;
    data.GameType = command->GameType;
    if (data.GameType == Game::RTS_Editor)
        UnitParser::OnResponseClimbEditor(*this, reply);
    else if (UnitParser::OnResponseClimbAttack(*this, reply))
        BattleBuffParser::OnResponseClimbAttack(*this, reply);

    switch (data.ClimbAttackType) {
        case Mode::Scout:
        case Mode::Manage: PrepareMap(); return true;
        case Mode::Attack:
            if (data.GameType != Game::RTS_HARD_STRIKE_BACK) RTSTroopsView::Open();  // that troop was chosen before
            return true;
        case Mode::GuideToMove: return LendFirstTryHero();
        default: return true;
    }
}

bool BattleMapArrangement::OnResponseActivityBossAttack(const SFSObject& reply, const std::string& bossId) {
    PreparationData->Id = NumberOrZero(bossId);
    LeaveFirstTry(*PreparationData, PreparationData->Id);
    PreparationData->Pos = 0;
    PreparationData->GameType = Game::RTS_WORLD_BOSS_ATTACK;
    UnitParser::OnResponseClimbAttack(*this, reply);  // that's all: its life comes with its unit (ResetActiveEntity)
    PrepareMap();
    return true;
}

// ---- the hero of the first try ----

bool BattleMapArrangement::LendFirstTryHero() {
    // The hero that the first purchase brings. Nothing else depends on the other numbers.
    constexpr int32_t kind = 2078, level = 40, star = 3, rank = 8;
    Ptr<HeroSystem> heroes = Systems().Hero();
    Ref<HeroCardInfo> hero = heroes->HeroListManager.GetHeroByUUID(FIRSTTRY_HEROUUID);
    if (!hero) {
        hero = Make<HeroCardInfo>(kind, EnumHeroDataSource::Others);
        hero->SetStar(star);
        hero->SetLevel(level);
        hero->SetRankLevel(rank);
        heroes->HeroListManager.AddHero(hero, FIRSTTRY_HEROUUID, /*isNewGotHero=*/false, /*isBatchAdd=*/false);
    }
    SetAttackers({hero});
    PrepareMap();
    return true;
}

void BattleMapArrangement::RemoveFirstTryHero() {
    if (OwnHeroes().GetHeroByUUID(FIRSTTRY_HEROUUID)) OwnHeroes().RemoveHero(FIRSTTRY_HEROUUID);
}

// ---- going there ----

bool BattleMapArrangement::PrepareMap() {
    const Vector3 beginnersView(18, 0.15f, 34);  // what the camera looks at in the tutorial's battle
    const std::string group =
        PreparationData->UseMapDataBackGroundName ? BattleGrounds::Of(PreparationData->BackgroundName).assetGroup : "";
    if (!EnsureRtsAsset(group, /*showAlertView=*/true)) return false;
    Ptr<SceneSystem> scenes = Systems().Scene();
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
    const int32_t room = PreparationData->PveRoomIndex;
    return PreparationData->GameType == Game::RTS_CLIMBTOWER && room >= 1 &&
           room < BattleGrounds::FirstRemotePveBackgroundIndex;
}

bool BattleMapArrangement::IsLocalRtsBackground() const {
    return GetRtsBackgroundName(PreparationData->GameType) == EnumRtsBackgroundName::ShaFa;
}

bool BattleMapArrangement::EnsureRtsAsset(const std::string& backgroundAssetsName, bool showAlertView) {
    if (PreparationData->PveRoomIndex == FIRSTTRY_ID || (IsLocalRtsUnit() && IsLocalRtsBackground())) return true;
    const std::string ground = backgroundAssetsName.empty()
                                   ? BattleGrounds::Of(GetRtsBackgroundName(PreparationData->GameType)).assetGroup
                                   : backgroundAssetsName;
    std::vector<AssetBundleGroupLocator> groups{{EnumLoaderType::Scene, BattleGrounds::unitGroup}};
    if (!ground.empty()) groups.push_back({EnumLoaderType::Scene, ground});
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
    const auto found = std::ranges::find(defenders, unit.UnitConfig->ID, [](const auto& each) { return each->ID; });
    if (found == defenders.end()) return;
    const BattleUnitConfig& config = **found;
    const bool hasLevel = config.Param3 >= 1;
    if (PreparationData->GameType == Game::RTS_WORLD_BOSS_ATTACK) {
        unit.UnitLevel = hasLevel ? config.Param1 : 1;
        if (hasLevel)
            SetLife(unit, config.Param2, config.Param3);
        else
            SetLife(unit, config.Param1, config.Param2);
    } else if (hasLevel) {  // a personal boss begins with the life of its config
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
    if (mBattleLayer && (game == Game::RTS_WORLD_BOSS_ATTACK || game == Game::RTS_ACTIVITY_PERSONAL_BOSS))
        SetBossValues(unit);
    if (GuideProvider::IsInNewer() && unit.UnitConfig->ConfigID == beginnersGuard)
        unit.AttackDamageChangeRatio.SetValue(halfDamage);
}

void BattleMapArrangement::HandleActiveEntityUnitData(RTSActiveEntity& entity) {
    const UnitData& unit = entity.SelfData();
    if (!unit.IsRTSBoss()) return;
    PreparationData->BossLifeMaxValue.SetValue(unit.UnitHp.MaxValue());
    PreparationData->BossLifeCurValue.SetValue(unit.UnitHp.Value());
}

void BattleMapArrangement::ResetAttackSoldierEntity(RTSActiveEntity& entity) {
    UnitData& unit = entity.SelfData();
    if (!unit.UnitConfig) return;
    PreparationData->IsJumpHpItem = false;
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
    mBattleLayer->EntityMgr().Foreach([](BindingPropertyEntity& entity) { entity.Clear(); });
    mBattleLayer->EntityMgr().ClearOnExiting();
}

// Keeps the player's own soldiers for the next battle that plays by itself.
void BattleMapArrangement::RemoveUnitForNextAnimation() {
    if (!mBattleLayer) return;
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
    DropSelection();
    if (mBattleLayer) UnitActivator->RemoveMapEditorCfgUnit(*mBattleLayer, entityId, id);
}

void BattleMapArrangement::RemoveAllEditorUnit() {
    DropSelection();
    if (!mBattleLayer) return;
    // Over a copy, as each removal shortens the list.
    for (const Ref<BattleUnitConfig>& config : RefList<BattleUnitConfig>(mBattleLayer->UnitConfigs->EditorConfigs))
        UnitActivator->RemoveMapEditorCfgUnit(*mBattleLayer, config->EntityId, config->ID);
    mBattleLayer->UnitConfigs->EditorConfigs.clear();
}
