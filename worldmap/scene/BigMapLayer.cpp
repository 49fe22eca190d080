/*
 * Brings the world map's scene up, keeps it in step with the camera and takes it down again.
 * Entering loads the ground, hangs the root nodes under it and asks the server to let the player
 * in; the answer opens the clouds and unblocks navigation. Once IsEnterBigMap is set, the point
 * that the camera looks at goes to the tile map bridge in each update. The bridge calls back with
 * a new centre and with tiles that come into view or leave it, and the layer hands these on to the
 * map's controllers. Leaving the scene ends in Cleanup.
 */
#include "worldmap/scene/BigMapLayer.h"

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/StartProgress.h"
#include "app/audio/AudioSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/weather/WeatherDataProvider.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {

constexpr Vector2 middleOfScreen{0.5f, 0.5f};
// Keeps the weather and the area ranges a little over the map's node; the other roots are placed
// without an offset.
const Vector3 aboveGround{0, 0.07f, 0};
constexpr float scaleThreshold = 0.2f;
constexpr float refreshDistance = 1;  // world units

void ShowHeldToySoldierPoint() {
    if (!User().IsToySoldierHq()) return;
    ToySoldierDataProvider& field = ToySoldiers();
    field.ToySoldierHqNodeVisible.SetValue(field.HasOccupidPoint());
}

}  // namespace

BigMapLayer::BigMapLayer(SceneObjectContext& context) : StandaloneSceneLayer(context, SceneType::BigMap) {}

void BigMapLayer::OnMade() {
    // The bridge lives as long as the layer, so these callbacks are connected once and serve every
    // entering. CloudsAt depends on the kind of world and is set in ConnectClouds instead.
    mTileMapBridge->OnViewportCenterChanged = {this, &BigMapLayer::OnViewportCenterChanged};
    mTileMapBridge->OnLogicTileMoveInViewport = {this, &BigMapLayer::OnTileInViewport};
    mTileMapBridge->OnLogicTileMoveOutViewport = {this, &BigMapLayer::OnTileOffViewport};
    mTileMapBridge->IsBuiltOn = {this, [](RapidVector2Int logic) {
                                     const Ptr<WorldMapSystem> world = Systems().WorldMap();
                                     return world && world->Tiles().GetModelByLogicPositionWithRangeCheck(logic);
                                 }};
}

std::string BigMapLayer::GetWorldMapName() {
    using State = UserSession::EnumCrossServerState;
    switch (User().CrossServerState) {
        case State::AllianceArena: return "CustomWorldMap";
        case State::BigSmash: return "BigSmashWorldMap";
        case State::SinglePVP:
        case State::ToySoldierHq:
        case State::NationWar: return "BattleRoyalWorldMap";
        case State::BattleLeague: return "BattleLeagueWorldMap";
        // A state without a case of its own gets the common ground, so a new kind of world shows
        // that until it is added here.
        default: return "WorldMap";
    }
}

// ---- entering ----

Routine BigMapLayer::OnEntering(SceneType, SceneType) {
    LoadingEvent::Trace("BigmapLayer.OnEntering.begin");
    ConnectClouds();
    mTileMapRoot = mTileMapBridge->LoadTileMap(Agent::scenes(), GetWorldMapName());
    // Both are needed below: CreateRoots takes a child of the loaded root, and the request goes
    // through the system. Giving up here means that OnEntered is never asked for, so GoHome has to
    // open the clouds itself.
    if (!mTileMapBridge->Loaded() || !Systems().WorldMap()) {
        GoHome();
        return {};
    }
    CreateRoots();
    WorldMapSystem& world = *Systems().WorldMap();
    // Cleanup sends the system to the back only if TargetLayer is this layer, so it is set before
    // anything else can end the visit.
    world.TargetLayer = this;
    world.BringToFront();
    const WorldMapNavigateController& navigation = world.NavigateController();
    const Callback<> entered{this, &BigMapLayer::OnEntered};
    world.DataController().RequestEnterWorld(navigation.CurrentLookAtBattleFieldId, navigation.EnterLogicPosition,
                                             /*preResponse=*/nullptr, entered, entered);
    LoadingEvent::Trace("BigmapLayer.OnEnter.end");
    return {};
}

void BigMapLayer::ConnectClouds() {
    const Ptr<WorldMapSystem> world = Systems().WorldMap();
    // Cleared first because the bridge outlives a visit: after a SinglePVP world, the next kind of
    // world would otherwise still ask the old controller for clouds.
    mTileMapBridge->CloudsAt = nullptr;
    if (world && User().IsSinglePVP())
        mTileMapBridge->CloudsAt = {&world->SinglePVPCloudController(), &WorldMapSinglePVPCloudController::CloudsAt};
}

// Without a map, the player would see only the closed clouds.
void BigMapLayer::GoHome() {
    Log::Error("the world map can't be shown: the player goes home");
    UIManager::PlayExitTransactionAnimWithAutoClose();
    // The switch to this map is still under way, so the one to home has to wait until it has
    // ended.
    SceneContext.LayerManager.AfterSwitch.AddListener(&BigMapLayer::LeaveForHome);
}

void BigMapLayer::LeaveForHome() {
    LayerManager& layers = Scenes().LayerManager;
    // Without this, the end of every later switch would send the player home again.
    layers.AfterSwitch.RemoveListener(&BigMapLayer::LeaveForHome);
    Systems().Scene()->TrySwitchScene(SceneType::Home);
}

void BigMapLayer::CreateRoots() {
    // Roots under this child move with the ground's own node; the placeholders, the effects and
    // the badges hang from the outer root instead.
    const Ref<Node> map = mTileMapRoot->Child(0);
    auto create = [](const Root& root, const Ref<Node>& parent, const Vector3& place = {}) {
        // The Root objects live as long as the layer. Only their target nodes are made here, and
        // Cleanup destroys them, so other code may keep a Root but must not keep its target beyond
        // a visit.
        root->CreateTarget();
        root->SetParent(parent, /*keepWorldPlace=*/false);
        root->SetLocationPosition(place);
    };
    create(WeatherRoot, map, aboveGround);
    create(TileRoot, map);
    create(MarchLineRoot, map);
    create(AreaRangeRoot, map, aboveGround);
    create(MarchTroopRoot, map);
    create(TilePlaceHolderRoot, mTileMapRoot);
    create(StandaloneEffectRoot, mTileMapRoot);
    // Unlike the other roots, this one is made anew at each entering and is null between visits.
    BadgeCacheRoot = Make<CategorizedRemoteAssetBundleGameObjectCacheProperty>("BadgeCache");
    BadgeCacheRoot->OffsetScreenRoot->SetParent(mTileMapRoot, /*keepWorldPlace=*/false);
    create(OffscreenCacheRoot, map);
    create(DebugGridRoot, map);
}

// The server let the player in, or didn't answer.
void BigMapLayer::OnEntered() {
    TryRecalcViewportScale();
    UpdateState();
    WorldMapSystem& world = *Systems().WorldMap();
    WorldMapNavigateController& navigation = world.NavigateController();
    // Navigation stays blocked until the clouds' animation calls back. The city's state and the
    // busy indicator below are set without waiting for that.
    UIManager::PlayExitTransactionAnimWithAutoClose({&navigation, [&navigation] {
                                                         navigation.UnblockNavigating();
                                                         ShowHeldToySoldierPoint();
                                                         StartProgress::Reach("map");
                                                     }});
    // The server has given his city a place if it had none.
    if (Ptr<CurPlayerWorldInfo> info = world.DataRef().CurrentPlayerWorldInfo())
        info->WorldMapCityState = CurPlayerWorldInfo::EnumPlayerWorldMapCityState::Normal;
    navigation.WorldMapNavigatorBusyIndicatorVisible.SetValue(false);
}

Routine BigMapLayer::OnPostEnter(SceneType, SceneType) {
    LoadingEvent::Trace("BigmapLayer.OnPostEnter");
    // OnEntering may have given up and called GoHome; then there is no ground to look at or to put
    // a border around.
    if (!IsLoaded() || !Systems().WorldMap()) return {};
    // After a journey to another kingdom no clouds hide the map until the server has let him in.
    const RapidVector2Int place = Systems().WorldMap()->NavigateController().EnterLogicPosition;
    if (!IsEnterBigMap) NavigateToLogicPosition(place.x, place.y);
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio != nullptr) audio->PlayBgm("m_field");
    const RapidVector2Int size = TileMapBridge::sWorldConfigMax();
    mBorder->LoadView({static_cast<float>(size.x), static_cast<float>(size.y)}, mTileMapRoot);
    MilitaryRank::RefreshRewardTips();
    if (User().IsSinglePVP()) Systems().WorldMap()->SinglePVPCloudController().InitVisualField();
    ShowWeather();
    if (User().IsToySoldierHq()) ToySoldiers().DoConnection();
    return {};
}

void BigMapLayer::ShowWeather() {
    const WeatherDataProvider& weather = GameEffects().GetWeatherDataProvider();
    if (weather.IsWeatherBuff()) ExplainWeather();
    Systems().WorldMap()->WeatherController().SetWeatherType(weather.GetWeatherEffectModelType());
}

// Only the first weather that changes something is explained.
void BigMapLayer::ExplainWeather() {
    constexpr const char* explainedKey = "Section_Worldmap_Weather";
    constexpr int32_t firstStep = 26000000;
    const Ptr<GuideSystem> guide = Systems().Guide();
    // These reasons to stay silent can pass, so they are checked before the flag is touched: a
    // player who is still in the tutorial gets the explanation on a later visit.
    if (!guide || GuideProvider::IsInTutorial() || IsActivityOpen(EnumActivityEventType::kEventTypeLightDark)) return;
    if (UserDefaultSecured::GetBoolForKeyWithUserId(explainedKey)) return;
    // Stored before the section starts, so breaking it off doesn't bring it back at the next
    // entering.
    UserDefaultSecured::SetBoolForKeyWithUserId(explainedKey, true);
    guide->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Worldmap_Weather, firstStep);
}

// ---- while it is shown ----

void BigMapLayer::OnTileInViewport(RapidVector2Int logic) {
    WorldMapSystem& world = *Systems().WorldMap();
    // The tile's render comes first, then territory and weather. Listeners from elsewhere are told
    // last, so they find the controllers' work done.
    world.TileController().AddOrUpdateTileRenderByLogicPosition(logic);
    world.AllianceAreaInfluence().ProcessTileInViewport(logic);
    world.WeatherController().ProcessTileInViewport(logic);
    TileInViewport.Invoke(logic);
}

void BigMapLayer::OnTileOffViewport(RapidVector2Int logic) {
    Ptr<WorldMapSystem> world = Systems().WorldMap();
    if (!world || !Systems().Session()) return;  // the systems are being taken down
    // The counterpart of OnTileInViewport, in the same order. A controller that is added there
    // needs its call here too, or it keeps what it holds for tiles that nobody sees.
    world->TileController().RemoveTileRenderByLogicPosition(logic);
    world->AllianceAreaInfluence().ProcessTileOffViewport(logic);
    world->WeatherController().ProcessTileOffViewport(logic);
    TileOffViewport.Invoke(logic);
}

void BigMapLayer::OnUpdate() {
    StandaloneSceneLayer::OnUpdate();
    // Until the server's answer the view stays where OnPostEnter put it and doesn't follow the
    // camera.
    if (!IsEnterBigMap || !CurrentCamera()) return;
    const Vector3 lookedAt = CurrentCamera()->GetLookatPosition();
    // Small moves only shift the viewport's centre; tiles are chosen anew when the move or the
    // zoom is large enough. Update runs in either case.
    if (SetViewpointCenterInWorldPosition({lookedAt.x, lookedAt.z})) mTileMapBridge->RefreshTilesInViewport();
    mTileMapBridge->Update();
}

bool BigMapLayer::TryRecalcViewportScale() {
    Ptr<CameraEntity> camera = CurrentCamera();
    if (!camera || !camera->GetCamera()) return false;
    const float ratio = camera->GetCamera()->FOV() / camera->GetCamera()->MinFov();
    // The ratio is 1 at the narrowest view. It is compared with the scale in use, not with that of
    // the last frame, so a slow zoom adds up until it counts. With 1.5 in use, 1.6 is ignored and
    // 1.75 is taken over.
    if (std::abs(ratio - mTileMapBridge->ViewportScale) <= scaleThreshold) return false;
    mTileMapBridge->ViewportScale = ratio;
    return true;
}

bool BigMapLayer::SetViewpointCenterInWorldPosition(Vector2 worldPosition) {
    // Done before the distance is checked, so a zoom on the spot is reported as well.
    const bool scaled = TryRecalcViewportScale();
    mTileMapBridge->SetViewportWorldCenter(worldPosition);
    // Measured from the last place that counted, not from the last call. In steps of 0.4 units,
    // 0.4 and 0.8 are too near, and the third step, at 1.2, asks for a refresh. Moving
    // mLastUpdatePlace at every call would let a slow drag run out of its tiles.
    if ((worldPosition - mLastUpdatePlace).Length() < refreshDistance) return scaled;
    mLastUpdatePlace = worldPosition;
    return true;
}

void BigMapLayer::OnViewportCenterChanged(Vector2 viewportCenter) {
    CurrentViewportCenterWorldPos = viewportCenter;
    CurrentViewportCenterLogicPos = WorldToLogic(viewportCenter);
    Views()->DataManager.WorldMapNavigatorCoord.SetValue(CurrentViewportCenterLogicPos);
    Views()->DataManager.HomeIndicatorCoord.SetValue(viewportCenter);
    const Vector2 logic{static_cast<float>(CurrentViewportCenterLogicPos.x),
                        static_cast<float>(CurrentViewportCenterLogicPos.y)};
    WorldMapSystem& world = *Systems().WorldMap();
    // The coordinates in the views follow the centre even before the server's answer, but the data
    // controller hears of it only afterwards.
    if (IsEnterBigMap) world.DataController().ProcessLogicCenterChanged(logic, /*forceRefresh=*/false);
    world.NavigateController().DetectBattleFieldJump(CurrentViewportCenterLogicPos.x, CurrentViewportCenterLogicPos.y);
}

void BigMapLayer::NavigateToLogicPosition(int32_t x, int32_t y) {
    Ptr<CameraEntity> camera = CurrentCamera();
    if (!camera) return;
    Views()->Inputfilter().FlippingProperty->InterruptFlipping();
    // A little inside the tile: on its corner, the bar of coordinates might name the next one.
    const Vector2 corner = LogicToWorld(RapidVector2Int{x, y}), next = LogicToWorld(RapidVector2Int{x + 1, y + 1});
    constexpr float partOfTile = 0.05f;
    // If a tile runs from 10 to 11, the camera is put at 10.05.
    const Vector2 place = corner + (next - corner) * partOfTile;
    camera->FocusCameraImediatly({place.x, 0, place.y}, middleOfScreen);
    // The viewport is centred on what the camera really shows after the jump, not on the wanted
    // place. If the camera gives no point there, the viewport stays as it was.
    if (std::optional<Vector3> screenCenter = camera->GetCurrentPostion(middleOfScreen)) {
        mTileMapBridge->SetViewportWorldCenter({screenCenter->x, screenCenter->z});
        // A jump always refreshes. mLastUpdatePlace isn't changed here, so the next OnUpdate may
        // well refresh once more.
        mTileMapBridge->RefreshTilesInViewport();
    }
}

void BigMapLayer::MoveFocusToWorldPosition(Vector2 worldPosition) {
    // Here the tiles are chosen before the camera moves, and a short step may need no new ones. A
    // current camera is a precondition.
    if (SetViewpointCenterInWorldPosition(worldPosition)) mTileMapBridge->RefreshTilesInViewport();
    CurrentCamera()->CancelCameraFocus();
    Views()->Inputfilter().FlippingProperty->InterruptFlipping();
    CurrentCamera()->FocusCameraImediatly({worldPosition.x, 0, worldPosition.y}, middleOfScreen);
}

bool BigMapLayer::IsCovered() {
    const bool isOpen =
        UIManager::AlertViewManager().VisibleTop() || UIManager::ActionBarViewMgr().HasPopViewExcludeUIMain();
    return isOpen && !GuideProvider::IsInTutorial();  // the tutorial must get its tap, whatever is open
}

void BigMapLayer::OnTileClicked(std::optional<Vector3> groundPos) {
    if (IsCovered() || SceneContext.LayerManager.InSwitching() || !groundPos) return;
    const RapidVector2Int logic = GetTileSeenAt(*groundPos);
    // Checked only after the search, because a press beyond the world's edge gives a position too.
    if (!mTileMapBridge->IsLogicPositionValide(logic)) return;
    Systems().WorldMap()->TileOperationController().ProcessTileClick(logic);
    Systems().WorldMap()->MarchController().MarchLineManager.CancelFocusMarch();
    TileClicked.Invoke(logic);
}

// Objects may hide the ground behind them: a press on a monster's head means the monster, not the tile behind it.
RapidVector2Int BigMapLayer::GetTileSeenAt(const Vector3& groundPos) const {
    // The ground point is projected back to the spot on the screen that was pressed, and the
    // render manager looks for an object drawn there. If there is none, or no manager, the ground
    // itself decides.
    const Ptr<TileRenderManager> renders = Systems().WorldMap()->TileController().TileRenderManager;
    const Ptr<Camera> camera = CurrentCamera()->GetCamera()->Target();
    const Ptr<BaseTileRender> render =
        renders ? renders->GetRenderSeenAt(*camera, camera->WorldToScreen(groundPos).XY()) : nullptr;
    // An object answers with its model's Location, so presses on different parts of it lead to the
    // same position.
    return render ? render->Model()->Location() : WorldToLogic({groundPos.x, groundPos.z});
}

bool BigMapLayer::IsStopTypeByLogicPosition(RapidVector2Int logic) const {
    Ptr<const TileMapTerrainConfig> terrain = GetTerrainConfigByLogicPosition(logic);
    return terrain && terrain->Type == EnumTileMapTerrainType::Stop &&
           GetAdorningTypeByLogicPosition(logic) == EnumTileAdorningType::None;
}

// The value is already true after the first call, so a plain assignment of the same value would
// tell nobody.
void BigMapLayer::UpdateState() { Views()->DataManager.UpdateState.SetValueAndForceNotify(true); }

void BigMapLayer::ListenToTouch(SingleTouchInputHandlerProperty& press) {
    press.OnNothingClick.AddListener({this, &BigMapLayer::OnTileClicked});
}

Ptr<CameraEntity> BigMapLayer::CurrentCamera() const { return SceneContext.Layer<CameraLayer>()->CurrentCamera(); }
Ptr<UIViewLayer> BigMapLayer::Views() const { return SceneContext.Layer<UIViewLayer>(); }

// ---- leaving ----

// Real-time battles show clouds of their own.
Routine BigMapLayer::OnPreExit(SceneType to) {
    // The animation's call returns the seconds to wait. The map is unloaded in OnExiting, after
    // the clouds have had that time to close.
    if (to == SceneType::Home || to == SceneType::Visit || to == SceneType::TDBattle)
        co_await Wait::Seconds{
            UIManager::ShowEnterTransactionCloudAnim(nullptr, ActivitySkinController::GetSceneCloudType())};
}

Routine BigMapLayer::OnExiting(SceneType) {
    Cleanup(/*aboutToDestroy=*/false);
    return {};
}

Routine BigMapLayer::OnPostExit(SceneType) {
    if (Ptr<UIActionBarBaseView> main = Views()->MainUI()) main->Hide();
    return {};
}

void BigMapLayer::OnLeave() {
    StandaloneSceneLayer::OnLeave();
    Cleanup(/*aboutToDestroy=*/true);
}

void BigMapLayer::Cleanup(bool aboutToDestroy) {
    // If another layer has become the target meanwhile, sending the system to the back would take
    // the map away from that one.
    if (Ptr<WorldMapSystem> world = Systems().WorldMap(); world != nullptr && world->TargetLayer == this) {
        // Set before SendToBack, so that whatever runs there can already see it.
        if (aboutToDestroy) world->IsAboutToDestroy = true;
        world->SendToBack();
    }
    mTileMapBridge->Unload();
    // Only the target nodes go; the Root objects stay for the next entering. A root that is added
    // to CreateRoots belongs in this list too.
    for (const Root* root : {&TileRoot, &MarchLineRoot, &MarchTroopRoot, &AreaRangeRoot, &TilePlaceHolderRoot,
                             &StandaloneEffectRoot, &DebugGridRoot, &WeatherRoot, &OffscreenCacheRoot})
        (*root)->DestroyTarget();
    // Null if the map was never loaded or has been cleaned up already. The member is emptied
    // before Dispose runs, so nothing that Dispose sets off can reach the dying cache through it.
    if (BadgeCacheRoot) std::exchange(BadgeCacheRoot, nullptr)->Dispose();
    mBorder->Destory();
    mTileMapRoot = nullptr;
}
