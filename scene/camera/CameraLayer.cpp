/*
 * Chooses a camera template by scene type, loads it when first needed and keeps it for later
 * visits. On entering, SetUp takes that camera, puts it back to its start, sets its zoom and shows
 * it; OnPostEnter then adds the border and the HUD's scaling, which need the finished scene.
 * Entities and loaders are kept under the same camera names, and currentCamera is one of those
 * entities or null. Discard therefore removes a camera from all three.
 */
#include "scene/camera/CameraLayer.h"

#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/extensions/GameObjectExtension.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/GroundLayer.h"
#include "ui/main/HudSpec.h"
#include "worldmap/tilemap/TileMapBridge.h"
#include "worldmap/weather/WorldMapWeatherFactory.h"

// Describes one camera. Its address is its identity: the methods below compare pointers with what
// KindOf returns, so a copy would not be recognized.
struct CameraLayer::Kind {
    const char *name, *title, *bundle, *asset = "";  // the title is for the log
    Vector3 angles, position;
    std::optional<bool> orthographic = {};  // none, and 0 in the next two: the template's value
    float near = 0, far = 0;
    float minFov, maxFov, fov;  // in battles the ground's own maximum counts instead
    bool probeGrows = false;
    HudSpec::Range hudDistance, hudScale;
};

namespace {

// Each name serves as the key of the loader and as the name of the camera's property, by which
// Find looks it up.
constexpr const char *HOME_CAMERA_NAME = "HomeCamera", *RTS_ZONE_CAMERA_NAME = "RTSZoneCamera",
                     *BIG_MAP_CAMERA_NAME = "BigMapCamera", *RTS_BATTLE_CAMERA_NAME = "RTSBattleCamera";
// The same for all cameras, unlike the two HUD ranges in Kind.
constexpr HudSpec::Range hudScaleOfZoom{1, 1.6f};
// What may be seen around the world. The two far sides are those towards which the camera looks.
constexpr float mapMargin = 12, farMapMargin = 14;

}  // namespace

// Home, Inspection and Visit share one kind and so one camera. Null means that this layer has no
// camera for the scene. The kinds are static, which keeps their addresses valid and equal between
// calls.
const CameraLayer::Kind* CameraLayer::KindOf(SceneType type) {
    static const Kind home{.name = HOME_CAMERA_NAME,
                           .title = "Home",
                           .bundle = "scenecommon/prefab/maincamera",
                           .angles = {30, -135, 0},
                           .position = {501, 410, 422},
                           .minFov = 5,
                           .maxFov = 9,
                           .fov = 8,
                           .hudDistance = {500, 1000},
                           .hudScale = {0.4f, 1}};
    static const Kind map{.name = BIG_MAP_CAMERA_NAME,
                          .title = "BigMap",
                          .bundle = "bigmap/prefab/BigMapCamera",
                          .asset = "BigMapCamera",
                          .angles = {30, -45, 0},
                          .position = {68, 56, -20},
                          .orthographic = true,
                          .far = 2000,
                          .minFov = 4,
                          .maxFov = 7,
                          .fov = 5.5f,
                          .hudDistance = {66, 178},
                          .hudScale = {0.4f, 1}};
    // Looks straight down, while the three others are tilted by 30 degrees.
    static const Kind zone{.name = RTS_ZONE_CAMERA_NAME,
                           .title = "RTSZone",
                           .bundle = "Zone/Prefab/RTSZoneCamera",
                           .asset = "RTSZoneCamera",
                           .angles = {90, 0, 0},
                           .position = {880, 359, -47},
                           .orthographic = true,
                           .minFov = 46,
                           .maxFov = 60,
                           .fov = 60,
                           .hudDistance = {16.5f, 44.5f},
                           .hudScale = {0.65f, 1}};
    static const Kind battle{.name = RTS_BATTLE_CAMERA_NAME,
                             .title = "RTSBattle",
                             .bundle = "rtsbattle/prefab/RTSBattleCamera",
                             .asset = "RTSBattleCamera",
                             .angles = {30, 225, 0},
                             .position = {300, 220, 300},
                             .near = 50,
                             .far = 650,
                             .minFov = 3,
                             .maxFov = 15,
                             .fov = 7.5f,
                             .probeGrows = true,
                             .hudDistance = {16.5f, 44.5f},
                             .hudScale = {0.55f, 1}};
    switch (type) {
        case SceneType::Home:
        case SceneType::Inspection:
        case SceneType::Visit: return &home;
        case SceneType::BigMap: return &map;
        case SceneType::RTSZone: return &zone;
        case SceneType::RTSBattle: return &battle;
        default: return nullptr;
    }
}

Routine CameraLayer::OnSwitching(SceneType, SceneType) {
    // Goes through all cameras, as those of earlier visits are kept too. Hiding them turns the
    // application's default camera on, which fills the gap until SetUp shows the next one.
    entityMgr.Foreach([](CameraEntity& camera) {
        camera.Clear();
        camera.HideCamera();
    });
    return {};
}

Ptr<CameraEntity> CameraLayer::ShownCamera() const {
    // The camera object can be destroyed by others while its entity remains, so the target is
    // tested as well.
    const Ptr<Camera> camera =
        currentCamera && currentCamera->GetCamera() ? currentCamera->GetCamera()->Target() : nullptr;
    return camera && camera->IsEnabled() ? CurrentCamera() : nullptr;
}

// ---- a scene gets its camera ----

Routine CameraLayer::OnEntering(SceneType, SceneType to) {
    // For a scene without a kind, currentCamera isn't touched here and may still be the hidden one
    // of the scene before; ShownCamera tells the difference.
    if (const Kind* kind = KindOf(to)) SetUp(*kind);
    return {};
}

void CameraLayer::SetUp(const Kind& kind) {
    const Ref<Camera> camera = TakeCamera(kind);
    if (!camera) return;
    // Must come before SetCamera, which for a kept entity only calls RefreshPosition and so has to
    // find the camera at its start already.
    Place(*camera, kind);
    currentCamera->SetCamera(kind.name, camera, /*groundHeight=*/0);
    Ptr<CameraProperty> property = currentCamera->GetCamera();
    property->SetProbe(nullptr);  // until the scene's ground stands
    const bool isBattle = &kind == KindOf(SceneType::RTSBattle);
    // The map's camera, for instance, may zoom between 4 and 7 and starts at 5.5.
    property->SetFovRange(kind.minFov, isBattle ? CurrentBattle::MaxCameraFov() : kind.maxFov, kind.fov,
                          kind.probeGrows);
    property->SetLock(false);
    property->EnableMoving(true);  // whoever held it in the last scene is gone
    property->EnableFlipping(true);
    // Takes the wish out of the manager, so it counts for this entry alone. The probe is still
    // null here, so the last scene's border can't hold the camera back.
    if (auto lookat = std::exchange(SceneContext.LayerManager.CameraLookat, {}))
        currentCamera->FocusCameraImediatly(*lookat, {0.5f, 0.5f});
    currentCamera->ShowCamera();
    if (&kind == KindOf(SceneType::RTSZone)) RTSZone::MoveZoneCamera();
}

// The camera of an earlier visit, or a new one. Its entity becomes the current camera.
Ref<Camera> CameraLayer::TakeCamera(const Kind& kind) {
    currentCamera = Find(kind.name);
    if (currentCamera) {
        if (const Ref<Camera> earlier = currentCamera->GetCamera()->Target()) return earlier;
        // Also sets currentCamera to null and drops the old loader, which frees the name for the
        // load below.
        Discard(kind.name);  // somebody else has destroyed its object
    }
    const Ref<Camera> loaded = Load(kind);
    // If loading fails, currentCamera is left null, which OnPostEnter and the weather test for. A
    // new entity has no camera property until SetUp calls SetCamera, and Find must not run before
    // that, as it reads the name of each property.
    if (loaded) currentCamera = entityMgr.CreateEntity();
    return loaded;
}

// Runs for kept cameras too and so undoes whatever the last visit did to their position. The map's
// kind sets far to 2000 but leaves near at 0, so the template's near plane stays.
void CameraLayer::Place(Camera& camera, const Kind& kind) {
    Ptr<Node> node = camera.GetNode();
    node->SetParent(Agent::scenes());
    node->SetRotation(Quaternion::Euler(kind.angles));
    node->SetPosition(kind.position);
    if (kind.orthographic) camera.Orthographic = *kind.orthographic;
    if (kind.near > 0) camera.Near = kind.near;
    if (kind.far > 0) camera.Far = kind.far;
}

Ref<Camera> CameraLayer::Load(const Kind& kind) {
    Ref<AssetBundleRenderProperty> loader = Make<AssetBundleRenderProperty>(kind.name);
    if (!loader->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(kind.bundle),
                                        kind.asset)) {
        Log::Error("The camera of {0} wasn't loaded", kind.title);
        return nullptr;
    }
    loader->SetName(kind.name);
    // Stored before the search for the camera, so that an object without one is still destroyed
    // along with the loaders.
    loaders.Set(kind.name, loader);
    // Includes inactive nodes, so a template that was saved switched off still yields its camera.
    Ptr<Camera> camera = loader->Target()->GetBelow<Camera>(/*inactiveToo=*/true);
    if (!camera) Log::Error("{0} has no camera", kind.title);
    return camera;
}

Routine CameraLayer::OnPostEnter(SceneType, SceneType to) {
    const Kind* kind = KindOf(to);
    // Where he stays for long, these two needn't fill the memory.
    if (to == SceneType::TDBattle || (kind && kind == KindOf(SceneType::Home))) {
        // Inspection and Visit count as home here, since they share its kind. Discard skips a
        // camera that isn't there, and a later visit loads it again.
        Discard(RTS_ZONE_CAMERA_NAME);
        Discard(BIG_MAP_CAMERA_NAME);
    }
    if (!kind) return {};
    // These settings are shared by all scenes, so each entry has to overwrite those of the last.
    // The map sets 0.4 to 1 for the scale and 66 to 178 for the distance.
    HudSpec::SetCameraDistanceScaleRange(kind->hudScale.Min, kind->hudScale.Max);
    HudSpec::SetDistanceThreshold(kind->hudDistance.Min, kind->hudDistance.Max);
    HudSpec::SetFovScaleRange(hudScaleOfZoom.Min, hudScaleOfZoom.Max);
    if (currentCamera) currentCamera->SetCameraProbe(ProbeOf(*kind));
    // The offset is only read if GetCameraOffset returns true. The move comes after the probe is
    // set, so the battle's border is known by then.
    if (Vector2 offset; currentCamera && to == SceneType::RTSBattle && CurrentBattle::GetCameraOffset(offset)) {
        currentCamera->GetCamera()->MoveCamera(offset);
        currentCamera->GetCamera()->ClearLastRecord();  // or the first touch would make it glide on
    }
    return {};
}

Ref<CameraProbeProperty> CameraLayer::ProbeOf(const Kind& kind) const {
    if (&kind == KindOf(SceneType::BigMap)) {
        // A world of 100 by 100 gives a polygon from (-14, -12) to (112, 114). Turned by -45
        // degrees, the camera looks towards negative x and positive z, and these two sides get the
        // wider margin.
        const auto width = static_cast<float>(TileMapBridge::sWorldConfigMax().x) + mapMargin;
        const auto length = static_cast<float>(TileMapBridge::sWorldConfigMax().y) + farMapMargin;
        return Make<CameraProbeProperty>(
            "BigmapCameraProbe",
            CameraProbeProperty::Polygon{
                {-farMapMargin, -mapMargin}, {width, -mapMargin}, {width, length}, {-farMapMargin, length}});
    }
    // The other scenes take the border from their ground. Without a ground the probe stays null,
    // as SetUp left it.
    const Ptr<GroundLayer> grounds = SceneContext.Layer<GroundLayer>();
    const Ptr<GroundEntity> ground = grounds != nullptr ? grounds->CurrentGround() : nullptr;
    return ground != nullptr ? ground->CameraProbe() : nullptr;
}

void CameraLayer::ShowWeatherEffectInCamera(EnumWeatherType weather) {
    // Done before any test, so a weather without an effect, or a call in another scene, still
    // removes the old one.
    weatherEffect->DestroyTarget();
    std::string bundle, asset;
    if (!currentCamera || currentCamera->GetCamera()->Name() != BIG_MAP_CAMERA_NAME ||
        !WorldMapWeatherFactory::GetCameraEffectPropertyName(weather, bundle, asset))
        return;
    weatherEffect->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle), asset);
    // Below the camera's node the effect follows each of its moves.
    GameObjectExtension::SetParent(weatherEffect->Target(), currentCamera->GetCamera()->Target()->GetNode());
}

// ---- a scene loses its camera ----

Ptr<CameraEntity> CameraLayer::Find(const std::string& name) const {
    // Reads the property of every entity, so each of them must have had its SetCamera call.
    return entityMgr.TryGetEntity([&](CameraEntity& camera) { return camera.GetCamera()->Name() == name; });
}

void CameraLayer::Discard(const char* name) {
    // Held by a Ref, because the next lines may give up the other references while the entity is
    // still needed.
    Ref<CameraEntity> camera = Find(name);
    if (!camera) return;
    if (currentCamera == camera) currentCamera = nullptr;
    // Not Clear, which would make the UI the listener for sounds although OnPostEnter calls this
    // when the new scene's camera is already shown.
    camera->ClearCamera();
    entityMgr.RemoveEntity(camera);
    // The object goes last, after the entity has let go of it. TakeCamera creates an entity only
    // once Load has stored its loader, so there is one to get.
    loaders.Get(name)->DestroyTarget();
    loaders.Remove(name);
}

// Lets go of the entities only; the loaded objects belong to the loaders and stay until OnDestroy.
void CameraLayer::OnLeave() {
    currentCamera = nullptr;
    entityMgr.Clear();
}

void CameraLayer::OnDestroy() {
    // The effect may hang below a camera's node, so it goes before the cameras do.
    weatherEffect->DestroyTarget();
    for (const Ref<AssetBundleRenderProperty>& loader : loaders.Values()) loader->DestroyTarget();
    loaders.Clear();
    // None of this layer's cameras is left to show anything, so the application's own takes over.
    Agent::SetDefaultCameraEnabled(true);
}
