#include "scene/camera/CameraLayer.h"

#include "foundation/basic/Agent.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/GroundLayer.h"

struct CameraLayer::Kind {
    const char *name, *bundle, *asset;
    Vector3 angles, position;
    std::optional<bool> orthographic;  // none, and 0 below: as the template has it
    float near, far;
    float minFov, maxFov, fov;
    bool probeGrows;
    bool stays;  // hidden while other scenes are shown; the others are made anew each time
};

namespace {
constexpr const char *homeCamera = "HomeCamera", *zoneCamera = "RTSZoneCamera", *mapCamera = "BigMapCamera",
                     *battleCamera = "RTSBattleCamera";
}

const CameraLayer::Kind* CameraLayer::KindOf(SceneType type) {
    // clang-format off
    static const Kind
        home{homeCamera, "scenecommon/prefab/maincamera", "", {30, -135, 0}, {501, 410, 422}, {}, 0, 0, 5, 9, 8, false, true},
        map{mapCamera, "bigmap/prefab/BigMapCamera", "BigMapCamera", {30, -45, 0}, {68, 56, -20}, true, 0, 2000, 4, 7, 5.5f, false, false},
        zone{zoneCamera, "Zone/Prefab/RTSZoneCamera", "RTSZoneCamera", {90, 0, 0}, {880, 359, -47}, true, 0, 0, 46, 60, 60, false, false},
        battle{battleCamera, "rtsbattle/prefab/RTSBattleCamera", "RTSBattleCamera", {30, 225, 0}, {300, 220, 300}, {}, 50, 650, 3, 15, 7.5f, true, true};
    // clang-format on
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
    entityMgr.Foreach([](CameraEntity& camera) {
        camera.Clear();
        camera.HideCamera();
    });
    return {};
}

Routine CameraLayer::OnEntering(SceneType, SceneType to) {
    if (const Kind* kind = KindOf(to)) SetUp(*kind);
    return {};
}

void CameraLayer::SetUp(const Kind& kind) {
    currentCamera = Find(kind.name);
    Ptr<Camera> camera = currentCamera.WasSet() ? currentCamera->GetCamera()->Target() : nullptr;
    if (!camera) {
        if (currentCamera.WasSet()) Discard(kind.name);
        Ref<AssetBundleRenderProperty> loader = Make<AssetBundleRenderProperty>(kind.name);
        loaders.Set(kind.name, loader);
        if (!loader->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(kind.bundle),
                                            kind.asset)) {
            Log::Error("{0} 的摄像机没有加载成功", kind.name);
            return;
        }
        loader->SetName(kind.name);
        camera = loader->Target()->GetBelow<Camera>(true);
        if (!camera) {
            Log::Error("{0} 相机组件没找到", kind.name);
            return;
        }
        currentCamera = entityMgr.CreateEntity();
    }

    Ptr<Node> node = camera->GetNode();
    node->SetParent(Agent::scenes());
    node->SetRotation(Quaternion::Euler(kind.angles));
    node->SetPosition(kind.position);
    if (kind.orthographic) camera->Orthographic = *kind.orthographic;
    if (kind.near > 0) camera->Near = kind.near;
    if (kind.far > 0) camera->Far = kind.far;

    currentCamera->SetCamera(kind.name, camera, 0);
    Ptr<CameraProperty> property = currentCamera->GetCamera();
    property->SetProbe(nullptr);
    property->SetFovRange(kind.minFov, kind.maxFov, kind.fov, kind.probeGrows);
    property->SetLock(false);
    if (auto lookat = std::exchange(SceneContext.Layers.CameraLookat, {}))
        currentCamera->FocusCameraImediatly(*lookat, {0.5f, 0.5f});
    currentCamera->ShowCamera();
}

Routine CameraLayer::OnPostEnter(SceneType, SceneType to) {
    const Kind* kind = KindOf(to);
    if (to == SceneType::TDBattle || (kind && kind->name == homeCamera)) {
        Discard(zoneCamera);
        Discard(mapCamera);
    }
    if (!kind || !currentCamera) return {};
    Ptr<GroundLayer> ground = SceneContext.Layer<GroundLayer>();
    if (ground.WasSet() && ground->CurrentGround().WasSet())
        currentCamera->GetCamera()->SetProbe(ground->CurrentGround()->CameraProbe());
    return {};
}

Ptr<CameraEntity> CameraLayer::Find(const std::string& name) const {
    return entityMgr.TryGetEntity(
        [&](CameraEntity& camera) { return camera.GetCamera().WasSet() && camera.GetCamera()->Name() == name; });
}

void CameraLayer::Discard(const char* name) {
    Ref<CameraEntity> camera = Find(name);
    if (!camera.WasSet()) return;
    if (currentCamera == camera) currentCamera = nullptr;
    camera->Clear();
    entityMgr.RemoveEntity(camera);
    loaders.Get(name)->DestroyTarget();
    loaders.Remove(name);
}

void CameraLayer::OnLeave() {
    currentCamera = nullptr;
    entityMgr.Clear();
}

void CameraLayer::OnDestroy() {
    for (const Ref<AssetBundleRenderProperty>& loader : loaders.Values()) loader->DestroyTarget();
    loaders.Clear();
    Agent::SetDefaultCameraEnabled(true);
}
