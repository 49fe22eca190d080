// Entering a battle's map: reports the start to the server, shows the ground and places the units.

#include <algorithm>
#include <cmath>

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "app/StartProgress.h"
#include "app/localization/Lang.h"
#include "assets/content/AssetDownloader.h"
#include "battle/BattleMessages.h"
#include "battle/combat/BattleContainers.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSBattlePreLoad.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/UnitActivator.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/RTSPlugProgress.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

// Built on the first call and shared afterwards. The grid and the indicator come from this bundle
// whichever ground is shown.
const AssetBundleLocator& ShaFaBundle() {
    static const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix("RTSBattleMap_ShaFa/Res");
    return bundle;
}
constexpr const char *gridAsset = "reslevelgrid", *indicatorAsset = "building_indicator";
constexpr const char* frameFolder = "Effect_RTS/Prefab/E_RTS_zhanchangquyu/";

// Shows an alert with a single button that takes him back to where his battles start.
void AlertAndLeave(const std::string& text, SceneType wayBack) {
    // A click beside the alert doesn't close it, so he can't stay on the ended battle's map that
    // way.
    UIManager::CreateCustomConfirmAlert(text, Callback<>([wayBack] { Systems().Scene()->TrySwitchScene(wayBack); }))
        ->SetClickBGClose(false);
}

}  // namespace

// The editor's battles and its test fights: the server doesn't know them, and they use the edited config.
bool BattleMapArrangement::IsEdited() const {
    return PreparationData->GameType == Game::RTS_Editor || PreparationData->GameType == Game::RTS_PreBattle;
}

// The modes in which troops really fight. Only they report a start, connect the skill listeners
// and go through StartFight; scouting, arranging, editing and shows do none of that.
bool BattleMapArrangement::IsFight() const {
    return PreparationData->ClimbAttackType == Mode::Attack || PreparationData->ClimbAttackType == Mode::GuideToMove;
}

// ---- before it ----

Routine BattleMapArrangement::OnPreEnterBattleMap() {
    // The world boss's fight counts from its start on, which is sent only once all is loaded. Loading it again costs a
    // few frames.
    if (PreparationData->GameType == Game::RTS_WORLD_BOSS_ATTACK) co_await mPreLoad->PreLoadOnPreEnterBattleMap();
    // SendRequest raises the number too, but a map without a fight sends nothing here, and a late
    // reply could still overwrite PreparationData while it loads.
    ++mLatestRequest;  // replies to earlier requests no longer count
    // The reply isn't awaited: loading goes on, and a refusal may come before or after the map is
    // entered. OnStartFightRefused handles both.
    if (IsFight() && !IsEdited()) SendStartFight();
    co_await mPreLoad->PreLoadOnPreEnterBattleMap();
}

// Needs mBattleLayer and its UnitConfigs, because the heroes and soldiers are read from there. Id
// and Pos must still be those of the prepared battle.
void BattleMapArrangement::SendStartFight() {
    Ref<RTSClimbTowerStartFightCmd> start = Make<RTSClimbTowerStartFightCmd>(PreparationData->Id, PreparationData->Pos);
    start->PrepareHeroAndSoldier(*mBattleLayer->UnitConfigs);
    start->Type = BattleGames::Of(PreparationData->GameType).serverType;
    // If the event can't be found, the request still goes out, with Uuid left as the command made
    // it.
    if (PreparationData->GameType == Game::RTS_ACTIVITY_NEWYEAR)
        if (const auto event = NewYearRts::NewYearRTSActivityInfo::Find()) start->Uuid = event->AttackUuid;
    start->OnErrorResponse = {this, &BattleMapArrangement::OnStartFightRefused};
    SendRequest(start);
}

// Alerts would be closed while the scene is being entered, so it is shown later.
void BattleMapArrangement::OnStartFightRefused(const std::string& code) {
    // Kept until OnPostEnterBattleMap if the map is still loading; a non-empty value is what tells
    // it that the fight was refused.
    mRefusal = code;
    if (mIsEntered) ShowRefusal();
}

void BattleMapArrangement::EndWithoutResult() {
    BattleOver->EndWithoutResult();
    Referee->SetAttackResult(false);
}

void BattleMapArrangement::ShowRefusal() {
    // Ends the battle before the alert appears, so it doesn't run on while he reads.
    EndWithoutResult();
    // Takes the code and empties the field in one step, or the next pass through
    // OnPostEnterBattleMap would take it for a new refusal.
    const std::string reason = std::exchange(mRefusal, "");
    AlertAndLeave(Lang::TextOrKey(reason), BattleGames::Of(PreparationData->GameType).wayBack);
}

// ---- its ground ----

Routine BattleMapArrangement::OnEnteringBattleMap() {
    // Set before anything is placed: ShowFrame, GetCameraOffset and FindOrthoEntity all read this
    // size later.
    BattleMap->SetMapSize(BattleGames::Of(PreparationData->GameType).mapSize);
    BattleMap->OnInitialize();
    if (IsFight()) {
        // These actions are emptied when a battle is left, so the listeners are added again on
        // each entry.
        OnEmptyClick.AddListener({mSkillAction, &RTSSkillAction::EmptyClick});
        OnAnyClick.AddListener({mSkillAction, &RTSSkillAction::AnyClick});
        // Choosing a troop drops the chosen skill, so that the two aren't selected together.
        GroundInputEvent->OnSelectTroopId.AddListener({this, &BattleMapArrangement::ClearSkillId});
        GroundInputEvent->EnterBattleMap(mBattleLayer);
        OnDragSkillEvent.AddListener({mSkillAction, &RTSSkillAction::OnDragSkill});
        OnEndDragSkillEvent.AddListener({mSkillAction, &RTSSkillAction::OnDragSkillEnd});
        // He may still be dragging a skill then, and its mark would stay.
        BattleOver->OnBattleOver.AddListener({mSkillAction, &RTSSkillAction::ClearOnExiting});
    }
    // Reading the flag also clears it. If it is set with SecretBase for a tower fight, that fight
    // shows SecretBase, and the next one gets its ground from its room again.
    const bool isGroundGiven = std::exchange(PreparationData->UseMapDataBackGroundName, false);
    CreateGameBackground(isGroundGiven ? PreparationData->BackgroundName
                                       : GetRtsBackgroundName(PreparationData->GameType));
    co_await Wait::Frame();
}

EnumRtsBackgroundName BattleMapArrangement::GetRtsBackgroundName(Game gameType) const {
    constexpr int32_t russianNewYear = 71001;
    switch (gameType) {
        case Game::RTS_CLIMBTOWER: return BattleGrounds::OfRoom(PreparationData->PveRoomIndex);
        case Game::RTS_ALLIANCEGVE: return EnumRtsBackgroundName::SecretBase;
        case Game::RTS_ACTIVITY_NEWYEAR:
            return PreparationData->Id == russianNewYear ? EnumRtsBackgroundName::NewYear_RUS
                                                         : EnumRtsBackgroundName::NewYear_JP;
        case Game::RTS_PLUG_Animation:  // after a chapter's last level, the new one is known only in the room
            // With chapter 3 as the current one, the show after its last level is won already uses
            // the ground of chapter 4, while RTS_PLUG_BATTLE below stays with chapter 3.
            return BattleGrounds::OfPlugChapter(RTSPlugProgress::CurrentChapter() +
                                                (PreparationData->RTSPLugLastWin ? 1 : 0));
        case Game::RTS_PLUG_BATTLE: return BattleGrounds::OfPlugChapter(RTSPlugProgress::CurrentChapter());
        case Game::RTS_Enemy_Battle: return EnumRtsBackgroundName::YuanDan2019_JP;
        case Game::RTS_Editor: return PreparationData->BackgroundName;  // also after a test fight
        default: return EnumRtsBackgroundName::ShaFa;
    }
}

// Returns null if there is no ground layer, but BackgroundName has been changed by then.
Ptr<GroundEntity> BattleMapArrangement::SetGameLevelBackground(EnumRtsBackgroundName background) {
    const BattleGround& requested = BattleGrounds::Of(background);
    // Only a ground marked as replaceable gives way to ShaFa while its assets still have to be
    // downloaded. Any other is requested from its own bundle regardless.
    if (requested.hasReplacement && AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, requested.assetGroup))
        background = EnumRtsBackgroundName::ShaFa;
    // Stored after the replacement, so it names the ground really used. The lookup is repeated
    // below because "requested" still describes the one asked for.
    PreparationData->BackgroundName = background;
    const BattleGround& ground = BattleGrounds::Of(background);
    Ptr<GroundLayer> grounds = LayerFinderProperty<GroundLayer>::TryFindLayer();
    if (!grounds) return nullptr;
    return grounds->CreateGroundEntity(SceneType::RTSBattle, AssetBundleLocator::CreateWithFix(ground.bundle),
                                       ground.asset);
}

void BattleMapArrangement::CreateGameBackground(EnumRtsBackgroundName background) {
    Ptr<GroundEntity> ground = SetGameLevelBackground(background);
    const Mode mode = PreparationData->ClimbAttackType;
    // The grid and the indicator are loaded only where units are arranged or edited; fights,
    // scouting and shows go without them.
    if (!ground || (mode != Mode::Manage && mode != Mode::Editor)) return;
    ground->LoadGroundGrid(ShaFaBundle(), gridAsset);
    ground->LoadBuildingIndicator(ShaFaBundle(), indicatorAsset);
}

// Unlike SetGameLevelBackground, this never falls back to ShaFa, so the ground's assets should be
// here already.
void BattleMapArrangement::TryReloadLoadGameLevelBackground(EnumRtsBackgroundName background) {
    PreparationData->BackgroundName = background;
    const BattleGround& ground = BattleGrounds::Of(background);
    if (Ptr<GroundLayer> grounds = LayerFinderProperty<GroundLayer>::TryFindLayer())
        grounds->TryReloadGroundEntity(AssetBundleLocator::CreateWithFix(ground.bundle), ground.asset);
}

// A map 45 larger than the default gives the offset (22.5, 45). At the default size or below, the
// offset is set to zero and the result is false.
bool BattleMapArrangement::GetCameraOffset(Vector2& offset) const {
    const auto extraSize = static_cast<float>(BattleMap->BattleMapSize - BattleMapProperty::DEFAULT_MAPSIZE);
    offset = extraSize > 0 ? Vector2(extraSize * 0.5f, extraSize) : Vector2();
    return extraSize > 0;
}

// Null without a layer, without a ground, and also while the ground is still loading. Callers must
// allow for that: the altitude becomes 0, and frames are skipped.
Ptr<GroundEntity> BattleMapArrangement::CurrentGround() const {
    Ptr<GroundLayer> grounds = LayerFinderProperty<GroundLayer>::TryFindLayer();
    Ptr<GroundEntity> ground = grounds ? grounds->CurrentGround() : nullptr;
    return ground && ground->IsReady() ? ground : nullptr;
}

float BattleMapArrangement::GroundAltitude() const {
    Ptr<GroundEntity> ground = CurrentGround();
    return ground ? ground->Altitude() : 0;
}

void BattleMapArrangement::SetSceneFrameVisible(bool visible) {
    if (Ptr<GroundEntity> ground = CurrentGround()) ground->SceneFrameLoader()->SetActive(visible);
}

// ---- the units take their places ----

Routine BattleMapArrangement::OnPostEnterBattleMap() {
    ShowFrame();
    PlaceUnits();
    // Comes after PlaceUnits, since places added later would keep their separate frames.
    JoinMarkers();
    PostEnterBattleMap.Invoke();
    // From here on OnStartFightRefused shows a refusal itself. Nothing is awaited between this and
    // the check below, so a refusal is shown by one of the two, not by both.
    mIsEntered = true;
    // A refusal goes first and skips the check for an empty map, so he doesn't get two alerts.
    if (mRefusal.empty())
        LeaveIfEmpty();
    else
        ShowRefusal();
    co_await Wait::Frame();
}

void BattleMapArrangement::ShowFrame() {
    Ptr<GroundEntity> ground = CurrentGround();
    if (!ground) return;
    // A map of exactly the default size still gets the small frame.
    const bool isLarge = BattleMap->BattleMapSize > BattleMapProperty::DEFAULT_MAPSIZE;
    const std::string frame = isLarge ? "E_RTS_zhanchangquyu_FullLine_90x90" : "E_RTS_zhanchangquyu_FullLine_45x45";
    ground->LoadSceneFrame(AssetBundleLocator::CreateWithFix(frameFolder + frame), frame);
}

// While he arranges or edits a map, any movement of the finger drags, however short.
void BattleMapArrangement::PlaceUnits() {
    constexpr float secondsBeforeShow = 0.25f;  // until a battle that plays by itself begins
    switch (PreparationData->ClimbAttackType) {
        case Mode::Attack:
        case Mode::GuideToMove: StartFight(); break;
        // Falls through on purpose: arranging needs the same defenders and deployment points as
        // scouting.
        case Mode::Manage: SingleTouchInputHandlerProperty::CheckMoveThreshold = false; [[fallthrough]];
        case Mode::Scout:
            UnitActivator->CreateMapDefenderCfgUnit(*mBattleLayer, GroundAltitude(), /*bCreateDeploymentPoint=*/true);
            break;
        case Mode::Editor: SingleTouchInputHandlerProperty::CheckMoveThreshold = false; break;
        case Mode::ShowBattle:
            // Must precede the reload, so that the show begins with its first animation.
            RTSPlugAnimationContainer::ResetAnimationIndex();
            RTSPlugAnimationContainer::ReloadAnimation(secondsBeforeShow);
            break;
        default: break;
    }
}

void BattleMapArrangement::StartFight() {
    if (!IsEdited()) ReloadConfigFromAssets();
    Referee->StartBattle();
    Morale->StartMoraleTick();
    UnitActivator->CreateBattleDefenderUnit(*mBattleLayer, GroundAltitude());
    UnitActivator->CreateBattleAttackerUnit(*mBattleLayer);
    UnitActivator->CreateBattleEnemyerUnit(*mBattleLayer);
    UnitActivator->CreateDefaultGroundInputBtn(*mBattleLayer);
    // Follows the creation of the units, because the referee can only take in defenders that
    // exist.
    Referee->PrepareAllDefenders();
    mBattleLayer->Materials->LoadChangeColorMaterial();  // last: with it, the units would flash as they appear
    StartProgress::Reach("battle");
}

void BattleMapArrangement::LeaveIfEmpty() {
    constexpr int32_t noDefenders = 1, nobodyCreated = 2;  // shown to him, for his report
    const Game game = PreparationData->GameType;
    // These two may rightly be empty now: an edited map can start without units, and a show gets
    // its units through the two Load...Immediately methods.
    if (game == Game::RTS_Editor || game == Game::RTS_PLUG_Animation) return;
    const bool hasDefenders = !mBattleLayer->UnitConfigs->DefenderConfigs.empty();
    // Without defender configs he sees [1], even if other units exist. With configs but no entity
    // at all he sees [2].
    if (hasDefenders && mBattleLayer->EntityMgr().Count() > 0) return;
    EndWithoutResult();
    // "That failed. Please try again."
    AlertAndLeave(Format("{0}[{1}]", Lang::GetString("TC0004"), hasDefenders ? nobodyCreated : noDefenders),
                  SceneType::RTSZone);
}

// ---- places for troops that touch each other share one frame ----

void BattleMapArrangement::JoinMarkers() {
    RefList<GroundInputEntity> markers;
    mBattleLayer->GroundInputSubsets->Foreach([&](GroundInputEntity& marker) { markers.push_back(&marker); });
    HandleGroundInputEntityOcclusion(markers);
}

namespace {

bool AreNeighbours(const GroundInputEntity& a, const GroundInputEntity& b) {
    // Measured between the centres and cut to a whole number: offsets of 3 and 4 give 5, and
    // offsets of 1 and 1 give 1.41, so 1. Places exactly MarkerSide apart still touch.
    const auto distance =
        Truncate32(std::hypot(static_cast<float>(a.PosX - b.PosX), static_cast<float>(a.PosZ - b.PosZ)));
    return distance >= 1 && distance <= UnitActivator::MarkerSide;  // 0: the same one
}

// The side at which a place touches the other one. To the frame, up is toward smaller z, and left toward greater x.
GroundInputEntity::SideEnum SideToward(const GroundInputEntity& other, const GroundInputEntity& place) {
    using Side = GroundInputEntity::SideEnum;
    // Called only when one coordinate differs. For a place at (10, 10), a neighbour at (10, 5) is
    // Up and one at (15, 10) is Left.
    if (other.PosZ != place.PosZ) return other.PosZ < place.PosZ ? Side::Up : Side::Down;
    return other.PosX > place.PosX ? Side::Left : Side::Right;
}

// Opens a place's frame toward each place that touches one of its sides.
void OpenFrameToNeighbours(GroundInputEntity& place, const RefList<GroundInputEntity>& others,
                           Ptr<GroundInputEntity> corner) {
    // The list contains the place itself too; its distance of 0 rules it out.
    for (const Ref<GroundInputEntity>& other : others) {
        // A place that is offset in both directions shares no side, so no frame is opened toward
        // it.
        const bool isDiagonal = place.PosX != other->PosX && place.PosZ != other->PosZ;
        if (AreNeighbours(place, *other) && !isDiagonal)
            place.CloseSideOfFrame(SideToward(*other, place), corner == other);
    }
}

}  // namespace

// The one at the map's corner, with neighbours on two sides.
Ptr<GroundInputEntity> BattleMapArrangement::FindOrthoEntity(const RefList<GroundInputEntity>& markers) const {
    // On a map of size 45 only a place at (45, 45) qualifies. Diagonal neighbours count here,
    // unlike in OpenFrameToNeighbours, and the place itself doesn't.
    for (const Ref<GroundInputEntity>& corner : markers)
        if (corner->PosX == BattleMap->BattleMapSize && corner->PosX == corner->PosZ &&
            std::ranges::count_if(markers, [&](const auto& other) { return AreNeighbours(*corner, *other); }) >= 2)
            return corner;
    return nullptr;
}

void BattleMapArrangement::HandleGroundInputEntityOcclusion(const RefList<GroundInputEntity>& markers) {
    // Found before the loop, because its neighbours treat the side toward it differently. It may
    // be null, and then no neighbour matches it.
    Ptr<GroundInputEntity> corner = FindOrthoEntity(markers);
    for (const Ref<GroundInputEntity>& marker : markers) OpenFrameToNeighbours(*marker, markers, corner);
    if (corner) corner->OrthoFrame();
}

// ---- battles that play by themselves ----

void BattleMapArrangement::AnimationStartBattle() {
    if (!mBattleLayer) return;
    // Must run before the loop, which hands AllDefenders to each attacker as its enemies.
    Referee->PrepareAllDefenders();
    mBattleLayer->ActiveSubsets->Foreach([this](RTSActiveEntity& unit) {
        if (!unit.SelfData().IsOnSide(EnumUnitForce::Attacker)) return;
        unit.InteractionData.SetAllEnemies(Referee->AllDefenders);
        unit.SelfData().LifeShieldEffectRatio.SetValue(1);  // nothing can hurt it
    });
    Referee->StartBattle();
    // Sent last, when the attackers have their enemies and the battle has started. Without a layer
    // it isn't sent at all.
    MessageBroker::Publish(RTSPlugLoadAnimationOver());
}

void BattleMapArrangement::LoadDefendFromImmediately(const RefList<BattleUnitConfig>& unitConfigs) {
    // Without a ready ground nothing is created, and the caller isn't told; otherwise the units
    // would be placed at altitude 0.
    if (mBattleLayer && CurrentGround())
        UnitActivator->CreateEnemyUnitImmediately(*mBattleLayer, unitConfigs, GroundAltitude());
}

void BattleMapArrangement::LoadAttackFromImmediately(const RefList<BattleUnitConfig>& unitConfigs) {
    // Attackers are created without an altitude, yet they wait for the ground just as the
    // defenders do.
    if (mBattleLayer && CurrentGround()) UnitActivator->CreateAttackUnitImmediately(*mBattleLayer, unitConfigs);
}
