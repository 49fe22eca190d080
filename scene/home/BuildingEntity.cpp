#include "scene/home/BuildingEntity.h"

#include <cmath>

#include "city/buildings/BuildingType.h"
#include "city/buildings/BuildingUtils.h"
#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/world/Collider.h"
#include "engine/world/TextMesh.h"
#include "net/NetworkHelper.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "scene/effects/RenderEffectLayer.h"
#include "scene/home/CityLayer.h"

using State = EnumBuildingDisplayState;

namespace {

constexpr Vector2 middle{0.5f, 0.5f};
constexpr float buildingZoom = 5, jumpZoom = 8, focusSpeed = 2.5f;

// Null for states that show the building's own model.
const char* TemplateOf(State state) {
    switch (state) {
        case State::UnOpenedBlank: return "unopenedblank";
        case State::LockedBlank: return "lockedblank";
        case State::UnlockedBlank: return "unlockedblank";
        case State::Creating: return "creating";
        default: return nullptr;
    }
}

BuildingRenderParam FirstModel(EnumBuildingType type) {
    std::string name = "homebuilding_" + std::to_string(static_cast<int32_t>(type)) + "_1";
    return {.BuildingType = type, .AssetName = name, .Locator = AssetBundleLocator::CreateWithFix(name + "/res")};
}

Ptr<CityLayer> CityOf(const SceneObjectContext& context) {
    return Cast<CityLayer>(Ref(context.Layers.Find(context.CurrentSceneType())));
}

}  // namespace

// ---- the object ----

void BuildingEntity::CreateRender(const Vector3& worldPosition, int32_t buildingPos) {
    render->DestroyTarget();
    render->CreateTarget("entity_" + std::to_string(buildingPos));
    if (Ptr<CityLayer> city = CityOf(SceneContext()); city.WasSet()) render->SetParent(city->EntityParent, false);
    render->SetPosition(worldPosition);
    OnCreateRender();
}

void BuildingEntity::DestoryRender() {
    OnDestoryRender();
    unlockEffect->DestroyTarget();
    levelBoard->DestroyTarget();
    BuildingType = {};
    if (renderer.WasSet()) renderer->DestroyRenderer();
    renderer = nullptr;
    UnRegisterCollierIds();
    StopAllEffect(false);
    render->DestroyTarget();
}

bool BuildingEntity::SwitchDisplayState(State state) {
    displayState = state;
    if (!ReadyToRender()) return false;
    if (renderer.WasSet()) renderer->DestroyRenderer();
    if (state == State::UnlockedBlank) StopAllEffect(false);

    // What is loaded may change the state again, inside the call.
    const char* fixed = TemplateOf(state);
    Ref<HomeRenderer> next;
    if (fixed)
        next = Make<HomeTemplateRenderer>(render->Target(), fixed);
    else
        next = Make<HomeNormalBuildingRenderer>(render->Target(), RenderParam());
    renderer = next;
    if (!next->CreateRenderer({this, &BuildingEntity::OnRenderLoaded}) && !fixed && renderer == next) {
        NetworkHelper::HTTP_SendSimpleLog("BuildingRenderError",
                                          EnumText(BuildingType) + "_" + std::to_string(BuildingLevel()));
        next = Make<HomeNormalBuildingRenderer>(render->Target(), FirstModel(BuildingType));
        renderer = next;
        next->CreateRenderer({this, &BuildingEntity::OnRenderLoaded});
    }
    if (renderer == next && state == State::UnlockedBlank) ShowLevel(-1);
    return renderer.WasSet() && renderer->Root;
}

void BuildingEntity::OnRenderLoaded() {
    if (!renderer.WasSet() || !renderer->Root) return;
    StopAllEffect(true);
    LoadLevelBoard();
    if (renderer->Body) AddAndCommitColliders(renderer->Body->GetAllBelow<Collider>());
    ShowLevel(BuildingLevel());
    SetUpgradeArrowVisibility(showsArrow);
    UnlockedEffect(false);
    ReloadHud(true);
    UpgradeEffect(displayState == State::Upgrading || displayState == State::Packing ||
                  displayState == State::UnPacking);
    if (displayState == State::Creating)
        PlayEffect(EnumBuildingEffectType::E_Buildings_StartBuilding);
    else
        StopEffect(EnumBuildingEffectType::E_Buildings_StartBuilding);
}

// ---- level board ----

void BuildingEntity::LoadLevelBoard() {
    levelBoard->DestroyTarget();
    Ptr<CityLayer> city = CityOf(SceneContext());
    static const AssetBundleLocator bundle = AssetBundleLocator::Create("home/prefab/levelboard.assetbundle");
    if (!renderer->Level || !city.WasSet()) return;
    if (!levelBoard->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, "LevelBoard")) return;
    levelBoard->SetParent(city->LevelBoardParent, false);
    levelBoard->SetName("LevelBoard_" + std::to_string(EntityID()));
    levelBoard->SetPosition(renderer->Level->Position());
}

void BuildingEntity::ShowLevel(int32_t level) {
    Ptr<Node> board = levelBoard->Target();
    if (!board) return;
    board->SetActive(level >= 0);
    bool isRebuilt = level >= BuildingConstDefines::ExpandBaseLv + BuildingConstDefines::ExpandReconstructionLv;
    if (Ptr<Node> text = board->Find("Txt"); text.WasSet())
        if (Ptr<TextMesh> words = text->Get<TextMesh>(); words) {
            words->Words = std::to_string(BuildingUtils::GetBuildLevelDisplayNumber(level));
            if (isRebuilt) words->Shade = {0, 1, 0, 1};
        }
    if (Ptr<Node> mark = board->Find("ExpandBuild"); mark.WasSet()) mark->SetActive(isRebuilt);
}

void BuildingEntity::SetUpgradeArrowVisibility(bool visible) {
    showsArrow = visible;
    if (Ptr<Node> arrow = levelBoard->GetChildByPath("Arrow"); arrow.WasSet()) arrow->SetActive(visible);
}

// ---- effects ----

Ptr<RenderEffectEntity> BuildingEntity::PlayEffect(EnumBuildingEffectType type) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (!renderer.WasSet() || !renderer->Effect || !layer.WasSet()) return nullptr;
    std::string name = LowerAscii(EnumText(type));
    if (Ptr<RenderEffectEntity> playing = layer->TryGetEntity(effects.Get(name)); playing.WasSet()) return playing;
    HomeBuildingSize size = renderer->HBInfo ? renderer->HBInfo->BuildingSize : HomeBuildingSize::None;
    Ptr<RenderEffectEntity> effect = layer->PlayEffect({{name + "/res", name}}, size, renderer->Effect->Position(),
                                                       {this, [this, name] { effects.Remove(name); }});
    if (effect.WasSet()) effects.Set(name, effect->EntityID());
    return effect;
}

void BuildingEntity::StopEffect(EnumBuildingEffectType type) {
    std::string name = LowerAscii(EnumText(type));
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (layer.WasSet()) layer->StopEffect(effects.Get(name));
    effects.Remove(name);
}

// The one around a building that is worked on; it comes in the building's size.
void BuildingEntity::UpgradeEffect(bool play) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (!layer.WasSet()) return;
    layer->StopEffect(effects.Get("upgrade"));
    effects.Remove("upgrade");
    if (!play || !renderer->Effect || !renderer->HBInfo) return;
    HomeBuildingSize size = renderer->HBInfo->BuildingSize;
    Ptr<RenderEffectEntity> effect =
        layer->PlayEffect({{"e_buildings_buildingupgrades/res", "E_Buildings_BuildingUpgrades_" + EnumText(size)}},
                          size, renderer->Effect->Position());
    if (effect.WasSet()) effects.Set("upgrade", effect->EntityID());
}

void BuildingEntity::StopAllEffect(bool keepsFinished) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    for (const auto& [name, id] : std::exchange(effects, {}))
        if (layer.WasSet() && !(keepsFinished && name == "e_buildings_updatefinished")) layer->StopEffect(id);
}

void BuildingEntity::UnlockedEffect(bool play) {
    unlockEffect->DestroyTarget();
    if (!play || !renderer.WasSet() || !renderer->Effect || !renderer->HBInfo) return;
    const HomeBuildingInfo& info = *renderer->HBInfo;
    if (!info.HasUnlockedEffect()) return;
    if (!unlockEffect->ReloadSelfManagedAsset(EnumLoaderType::Scene,
                                              AssetBundleLocator::CreateWithFix(info.UnlockedEffectAssetBundleName),
                                              info.UnlockedEffectAssetName)) {
        Log::Error("建筑解锁特效资源没找到 AssetBundleName={0} AssetName={1}", info.UnlockedEffectAssetBundleName,
                   info.UnlockedEffectAssetName);
        return;
    }
    unlockEffect->SetParent(renderer->Effect, false);
    if (Ptr<ParticleSystem> particles = unlockEffect->Target()->GetBelow<ParticleSystem>(); particles)
        particles->Play();
}

void BuildingEntity::SetCustomEffectShow(int32_t count, bool show) {
    if (!renderer.WasSet()) return;
    for (size_t i = 0; i < renderer->CustomEffects.size() && static_cast<int32_t>(i) < count; ++i)
        renderer->CustomEffects[i]->SetActive(show);
}

void BuildingEntity::PlayAnimator(const std::string& stateName) {
    if (!renderer.WasSet() || !renderer->Root) return;
    if (Ptr<Animator> animator = renderer->Root->GetBelow<Animator>(); animator) animator->Play(stateName);
}

// ---- camera ----

Disposable BuildingEntity::DoCameraFocus(CameraFocusType type, bool tween, bool returns, Callback<> callback) {
    switch (type) {
        case CameraFocusType::BuildingInfo:
        case CameraFocusType::Middle: return Focus(middle, buildingZoom, tween, returns, callback);
        case CameraFocusType::EnterScene: {
            Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
            if (!cameras.WasSet() || !cameras->CurrentCamera()) return runningInvoker;
            return Focus(middle, cameras->CurrentCamera()->GetCamera()->OriginalFieldOfView(), tween, returns,
                         callback);
        }
        case CameraFocusType::JumpTo: return Focus(middle, jumpZoom, tween, returns, callback);
        case CameraFocusType::MenuAdjust:
            if (std::optional<Vector2> point = PointNearMiddle()) return Focus(*point, {}, tween, returns, callback);
    }
    return runningInvoker;
}

Disposable BuildingEntity::DoCameraFocusWithBuildView(Vector2 focusPoint, bool tween, bool returns,
                                                      Callback<> callback) {
    return Focus(focusPoint, buildingZoom, tween, returns, callback);
}

Disposable BuildingEntity::Focus(Vector2 focusPoint, std::optional<float> fov, bool tween, bool returns,
                                 Callback<> callback) {
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    if (!ReadyToRender() || !renderer.WasSet() || !cameras.WasSet() || !cameras->CurrentCamera()) return runningInvoker;
    Ref<CameraEntity> camera = cameras->CurrentCamera();

    // A tall building is looked at above its foot: the view falls along (-1, -1, -1).
    Vector3 place = render->Target()->Position();
    bool isLarge = renderer->HBInfo && renderer->HBInfo->BuildingSize == HomeBuildingSize::L;
    float height = std::max(5.0f, place.y + (isLarge ? 7 : 0));
    Vector3 target(place.x - height, height, place.z - height);
    if (!tween) {
        camera->FocusCameraImediatly(target, focusPoint, fov);
        return runningInvoker;
    }
    if (returns) {
        zoomBeforeFocusing = camera->GetCamera()->FOV();
        if (runningInvoker.IsDisposed()) runningInvoker = Disposable({this, &BuildingEntity::RevertFromFocusing});
    }
    camera->FocusCameraGradiently(target, focusPoint, fov, callback, focusSpeed);
    return runningInvoker;
}

void BuildingEntity::RevertFromFocusing() {
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    std::optional<float> zoom = std::exchange(zoomBeforeFocusing, {});
    if (!zoom || !cameras.WasSet() || !cameras->CurrentCamera()) return;
    Ref<CameraEntity> camera = cameras->CurrentCamera();
    camera->RevertCameraGradiently(camera->GetCamera()->Position() + Vector3::One, *zoom);
}

void BuildingEntity::RemoveCameraInvoker() {
    zoomBeforeFocusing = {};
    runningInvoker = {};
}

// Where the line from the screen's middle to the building leaves the middle square; none when it stands inside.
std::optional<Vector2> BuildingEntity::PointNearMiddle() const {
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    if (!ReadyToRender() || !cameras.WasSet() || !cameras->CurrentCamera()) return {};
    constexpr float half = 0.2f;
    Vector2 away = cameras->CurrentCamera()->GetCamera()->WorldToScreenPoint(render->Target()->Position()) - middle;
    float farthest = std::max(std::abs(away.x), std::abs(away.y));
    if (farthest <= half) return {};
    return middle + away * (half / farthest);
}
