/*
 * Shows one place of the city and keeps its model, level board, colliders and effects in step with
 * a display state. CreateRender makes the node under which the model hangs; SwitchDisplayState
 * then replaces the renderer, and OnModelShown rebuilds what depends on the model, at once or
 * again after a download. That step calls a hook which may switch the state itself, so the code
 * compares the current renderer with the one it started. Effects live in a layer of their own and
 * are kept here by name and entity id. The camera methods share one Disposable that restores the
 * zoom.
 */
#include "scene/home/BuildingEntity.h"

#include <cmath>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/logic/BuildingSpec.h"
#include "engine/anim/Animator.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/world/Collider.h"
#include "engine/world/TextMesh.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/extensions/GameObjectExtension.h"
#include "net/NetworkHelper.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/effects/RenderEffectLayer.h"

using State = EnumBuildingDisplayState;

namespace {

constexpr Vector2 middle{0.5f, 0.5f};
constexpr float buildingZoom = 5, jumpZoom = 8, focusSpeed = 2.5f;
constexpr float lowestAim = 5, aimAboveLarge = 7;  // heights in the world, and above a large building's foot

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

BuildingParents* ParentsIn(const SceneObjectContext& context) {
    return dynamic_cast<BuildingParents*>(context.LayerManager.TryGetLayer(context.CurrentSceneType()).Raw());
}

}  // namespace

// ---- the object ----

void BuildingParents::CreateParents() {
    EntityParent = Node::Create("HomeEntitys", Agent::sceneEntities());
    LevelBoardParent = Node::Create("LevelBoards", Agent::sceneEntities());
}

void BuildingParents::DestroyParents() {
    Destroy(std::exchange(EntityParent, nullptr));
    Destroy(std::exchange(LevelBoardParent, nullptr));
}

void BuildingEntity::CreateRender(const Vector3& worldPosition, int32_t buildingPos) {
    render->DestroyTarget();
    render->CreateTarget("entity_" + std::to_string(buildingPos));
    if (BuildingParents* parents = ParentsIn(SceneContext()))
        render->SetParent(parents->EntityParent, /*keepWorldPlace=*/false);
    render->SetPosition(worldPosition);
    OnCreateRender();
    LogAirport("BuildingEntity", "CreateRender Target=" + render->Name());
}

void BuildingEntity::DestoryRender() {
    // The hook runs first, while the model, board and effects still stand. The node goes last,
    // since the model hangs under it.
    OnDestoryRender();
    unlockEffect->DestroyTarget();
    levelBoard->DestroyTarget();
    // Whoever shows this entity again must set the type anew; displayState and showsArrow keep
    // their values.
    BuildingType = {};
    StopRenderer();
    UnRegisterCollierIds();
    StopAllEffect(/*keepsFinished=*/false);
    render->DestroyTarget();
}

void BuildingEntity::StopRenderer() {
    // The field is emptied before the renderer is destroyed, so whatever runs during
    // DestroyRenderer finds no renderer here.
    if (Ref<HomeRenderer> old = std::exchange(renderer, nullptr)) old->DestroyRenderer();
}

bool BuildingEntity::SwitchDisplayState(State state) {
    LogAirport("SwitchDisplayState", Format("BuildingDisplayState={0}, ReadyToRender={1}", EnumText(state),
                                            ReadyToRender() ? "True" : "False"));
    // Stored even without a node. CreateRender itself doesn't show a stored state, so the switch
    // has to be repeated after it.
    displayState = state;
    if (!ReadyToRender()) return false;
    StopRenderer();
    if (const char* templateName = TemplateOf(state)) {
        // Nothing stands there any more, so the effect of a finished upgrade ends, too.
        if (state == State::UnlockedBlank) StopAllEffect(/*keepsFinished=*/false);
        StartRenderer(Make<HomeTemplateRenderer>(render->Target(), templateName));
        // A free seat has none. Not `state`: a listener may have changed it meanwhile.
        if (displayState == State::UnlockedBlank) SetBuildingLevel(-1);
    } else {
        ShowOwnModel();
    }
    // Reads the field again instead of remembering a result: a listener may have put in another
    // renderer, or removed it by DestoryRender, and in that case the answer is false.
    return renderer && renderer->Root;
}

void BuildingEntity::ShowOwnModel() {
    const Ref<HomeRenderer> model =
        Make<HomeNormalBuildingRenderer>(render->Target(), BuildingSpecs::GetRenderParam(*this));
    // Two reasons to stop: the model is shown or loading, or a listener has meanwhile put another
    // renderer in its place, which the fallback mustn't overwrite.
    if (StartRenderer(model) || renderer != model) return;
    NetworkHelper::HTTP_SendSimpleLog("BuildingRenderError",
                                      EnumText(BuildingType) + "_" + std::to_string(BuildingLevel()));
    StopRenderer();
    StartRenderer(Make<HomeNormalBuildingRenderer>(render->Target(), BuildingSpecs::GetFirstRenderParam(BuildingType)));
}

// Returns whether something is shown or loading. Listeners may change the state again during this call.
bool BuildingEntity::StartRenderer(const Ref<HomeRenderer>& next) {
    // Must be set before CreateRenderer, which can call OnModelShown before it returns, and that
    // reads the field. The caller's reference keeps `next` alive even if a listener replaces the
    // field meanwhile.
    renderer = next;
    return next->CreateRenderer({this, &BuildingEntity::OnModelShown});
}

// Called again when the building's model has been downloaded and replaces its placeholder.
void BuildingEntity::OnModelShown() {
    const Ref<HomeRenderer> shownRenderer = renderer;
    if (!shownRenderer || !shownRenderer->Root) return;
    StopAllEffect(/*keepsFinished=*/true);
    LoadLevelBoard();
    AddAndCommitColliders(renderer->Body ? renderer->Body->GetAllBelow<Collider>(/*inactiveToo=*/true)
                                         : std::vector<Ref<Collider>>());
    // LoadLevelBoard has just replaced the board, and a new one knows neither level nor arrow, so
    // both are put on it here. That is also why SwitchDisplayState hides an unlocked seat's board
    // only after starting the renderer.
    SetBuildingLevel(BuildingLevel());
    SetUpgradeArrowVisibility(showsArrow);
    UnlockedEffect(false);
    ReloadHud(/*assetBundleUpdate=*/true);
    // A nested switch has been through this method for its own renderer and chosen its effects;
    // after DestoryRender there is no model to play them on.
    if (renderer != shownRenderer) return;  // a listener has changed the state
    ShowUpgradeEffect(displayState == State::Upgrading || displayState == State::Packing ||
                      displayState == State::UnPacking);
    if (displayState == State::Creating)
        PlayEffect(EnumBuildingEffectType::E_Buildings_StartBuilding);
    else
        StopEffect(EnumBuildingEffectType::E_Buildings_StartBuilding);
}

// The server may ask for every step of an airport's display.
void BuildingEntity::LogAirport(const char* step, const std::string& what) const {
    Ptr<PlayerSystem> player = SceneContext().SceneSystem.Manager().Player();
    if (BuildingType == EnumBuildingType::AIRPORT_TERMINAL && player != nullptr &&
        player->DataConfig.Switch.ItemSwitch.TraceAirportRenderLog)
        NetworkHelper::HTTP_SendSimpleLog(step, what);
}

// ---- level board ----

void BuildingEntity::LoadLevelBoard() {
    levelBoard->DestroyTarget();
    const BuildingParents* parents = ParentsIn(SceneContext());
    if (!renderer->Level || !parents) return;
    static const AssetBundleLocator bundle = AssetBundleLocator::Create("home/prefab/levelboard.assetbundle");
    if (!levelBoard->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, "LevelBoard")) return;
    levelBoard->SetParent(parents->LevelBoardParent, /*keepWorldPlace=*/false);
    levelBoard->SetName("LevelBoard_" + std::to_string(EntityID()));
    // Copied once: the board hangs under LevelBoardParent and not under the model, so it doesn't
    // follow a later move, and DestoryRender has to remove it separately.
    levelBoard->SetPosition(renderer->Level->Position());
}

void BuildingEntity::SetBuildingLevel(int32_t level) {
    Ptr<Node> board = levelBoard->Target();
    if (!board) return;
    board->SetActive(level >= 0);
    bool isRebuilt = level >= BuildingConstDefines::ExpandBaseLv + BuildingConstDefines::ExpandReconstructionLv;
    if (Ptr<Node> text = board->Find("Txt"); text != nullptr)
        if (Ptr<TextMesh> words = text->Get<TextMesh>()) {
            words->Words = std::to_string(BuildingUtils::GetBuildLevelDisplayNumber(level));
            if (isRebuilt) words->Shade = {0, 1, 0, 1};
        }
    if (Ptr<Node> mark = board->Find("ExpandBuild"); mark != nullptr) mark->SetActive(isRebuilt);
}

void BuildingEntity::SetUpgradeArrowVisibility(bool visible) {
    // Remembered even when there is no board yet; OnModelShown applies it to the next one.
    showsArrow = visible;
    if (Ptr<Node> arrow = levelBoard->GetChildByPath("Arrow"); arrow != nullptr) arrow->SetActive(visible);
}

// ---- effects ----

Ptr<RenderEffectEntity> BuildingEntity::StartEffect(const std::string& name, const std::string& bundle,
                                                    const std::string& asset) {
    // Callers must have checked that the renderer and its Effect node exist, as both are used here
    // without a test.
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (layer == nullptr) return nullptr;
    const HomeBuildingSize size = renderer->HBInfo ? renderer->HBInfo->BuildingSize : HomeBuildingSize::None;
    // When the effect ends by itself, the callback takes its name out. Effect entities are used
    // again afterwards, so an id left behind could stop the effect of another building. The lambda
    // copies the name because it outlives this call.
    Ptr<RenderEffectEntity> effect = layer->PlayEffect({{bundle, asset}}, size, renderer->Effect->Position(),
                                                       {this, [this, name] { effects.Remove(name); }});
    if (effect) effects.Set(name, effect->EntityID());
    return effect;
}

void BuildingEntity::EndEffect(const std::string& name) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (layer != nullptr) layer->StopEffect(effects.Get(name));
    effects.Remove(name);
}

Ptr<RenderEffectEntity> BuildingEntity::PlayEffect(EnumBuildingEffectType type) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    if (!renderer || !renderer->Effect || layer == nullptr) return nullptr;
    // One lower-case name serves as key, bundle folder and asset: E_Buildings_UpdateFinished gives
    // the key and asset e_buildings_updatefinished in the bundle e_buildings_updatefinished/res.
    const std::string name = LowerAscii(EnumText(type));
    if (Ptr<RenderEffectEntity> playing = layer->TryGetEntity(effects.Get(name))) return playing;
    return StartEffect(name, name + "/res", name);
}

void BuildingEntity::StopEffect(EnumBuildingEffectType type) { EndEffect(LowerAscii(EnumText(type))); }

// Shows or ends the effect around a building that is being raised. There is one for each size of buildings.
void BuildingEntity::ShowUpgradeEffect(bool play) {
    constexpr const char* name = "upgrade";
    // Ended even when it is to play, since the model's size or position may have changed. The key
    // is the same for all sizes, so the old effect is found whatever its size was.
    EndEffect(name);
    if (play && renderer->Effect && renderer->HBInfo)
        StartEffect(name, "e_buildings_buildingupgrades/res",
                    "E_Buildings_BuildingUpgrades_" + EnumText(renderer->HBInfo->BuildingSize));
}

void BuildingEntity::StopAllEffect(bool keepsFinished) {
    Ptr<RenderEffectLayer> layer = SceneContext().Layer<RenderEffectLayer>();
    // The map is emptied first, and the loop runs over the old content: a stopped effect may call
    // back and remove its name from `effects`, which would disturb a loop over the map itself.
    for (const auto& [name, id] : std::exchange(effects, {}))
        if (layer != nullptr && !(keepsFinished && name == "e_buildings_updatefinished")) layer->StopEffect(id);
}

void BuildingEntity::UnlockedEffect(bool play) {
    unlockEffect->DestroyTarget();
    if (!renderer || !renderer->Effect || !renderer->HBInfo || !renderer->HBInfo->HasUnlockedEffect()) return;
    const HomeBuildingInfo& info = *renderer->HBInfo;
    // Ends also what the building's own template shows there.
    if (!play) return GameObjectExtension::DestroyChildrenGO(renderer->Effect);
    if (!unlockEffect->ReloadSelfManagedAsset(EnumLoaderType::Scene,
                                              AssetBundleLocator::CreateWithFix(info.UnlockedEffectAssetBundleName),
                                              info.UnlockedEffectAssetName)) {
        Log::Error("The effect of an unlocked building is missing: bundle {0}, asset {1}",
                   info.UnlockedEffectAssetBundleName, info.UnlockedEffectAssetName);
        return;
    }
    unlockEffect->SetParent(renderer->Effect, /*keepWorldPlace=*/false);
    if (Ptr<ParticleSystem> particles = unlockEffect->Target()->GetBelow<ParticleSystem>()) particles->Play();
}

void BuildingEntity::SetCustomEffectShow(int32_t count, bool show) {
    if (!renderer) return;
    // With two effects, a count of 5 switches both and a count of 1 the first. The index is cast
    // to a signed number so that a negative count switches none.
    for (size_t i = 0; i < renderer->CustomEffects.size() && static_cast<int32_t>(i) < count; ++i)
        renderer->CustomEffects[i]->SetActive(show);
}

void BuildingEntity::PlayAnimator(const std::string& stateName) {
    if (!renderer || !renderer->Root) return;
    if (Ptr<Animator> animator = renderer->Root->GetBelow<Animator>()) animator->Play(stateName);
}

// ---- camera ----

Disposable BuildingEntity::DoCameraFocus(CameraFocusType type, bool tweenAnim, bool needReverse, Callback<> callback) {
    switch (type) {
        case CameraFocusType::BuildingInfo:
        case CameraFocusType::Middle: return FocusCamera(middle, buildingZoom, tweenAnim, needReverse, callback);
        case CameraFocusType::EnterScene:
            if (Ptr<CameraEntity> camera = CurrentCamera())
                return FocusCamera(middle, camera->GetCamera()->OriginalFieldOfView(), tweenAnim, needReverse,
                                   callback);
            break;
        case CameraFocusType::JumpTo: return FocusCamera(middle, jumpZoom, tweenAnim, needReverse, callback);
        case CameraFocusType::MenuAdjust:
            if (std::optional<Vector2> point = PointNearMiddle())
                return FocusCamera(*point, {}, tweenAnim, needReverse, callback);
    }
    // Reached when nothing is moved: there is no camera for EnterScene, or the building already
    // stands near the middle or can't be placed on the screen. The callback isn't run then.
    return focusRevert;
}

Disposable BuildingEntity::DoCameraFocusWithBuildView(Vector2 focusPoint, bool tweenAnim, bool needReverse,
                                                      Callback<> callback) {
    return FocusCamera(focusPoint, buildingZoom, tweenAnim, needReverse, callback);
}

Disposable BuildingEntity::FocusCamera(Vector2 focusPoint, std::optional<float> fov, bool tweenAnim, bool needReverse,
                                       Callback<> callback) {
    const Ref<CameraEntity> camera = CurrentCamera();
    if (!ReadyToRender() || !renderer || !camera) return focusRevert;

    // Aims above the building's foot: the view falls along (-1, -1, -1), and meets the ground behind it.
    const Vector3 position = render->Target()->Position();
    const bool isLarge = renderer->HBInfo && renderer->HBInfo->BuildingSize == HomeBuildingSize::L;
    // A large building at (20, 0, 30) gets a height of max(5, 0 + 7) = 7 and the target (13, 7,
    // 23); a smaller one there gets 5 and (15, 5, 25).
    const float height = std::max(lowestAim, position.y + (isLarge ? aimAboveLarge : 0));
    const Vector3 target(position.x - height, height, position.z - height);
    // A jump ignores both `needReverse` and the callback; what comes back is the revert of an
    // earlier focusing, if there is one.
    if (!tweenAnim) {
        camera->FocusCameraImediatly(target, focusPoint, fov);
        return focusRevert;
    }
    if (needReverse) {
        zoomBeforeFocusing = camera->GetCamera()->FOV();
        if (focusRevert.IsDisposed()) focusRevert = Disposable({this, &BuildingEntity::RevertFromFocusing});
    }
    camera->FocusCameraGradiently(target, focusPoint, fov, callback, focusSpeed);
    return focusRevert;
}

Ptr<CameraEntity> BuildingEntity::CurrentCamera() const {
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    return cameras != nullptr ? cameras->CurrentCamera() : nullptr;
}

void BuildingEntity::RevertFromFocusing() {
    const Ref<CameraEntity> camera = CurrentCamera();
    const std::optional<float> zoom = std::exchange(zoomBeforeFocusing, {});
    // While the zoom returns, the camera moves on by one unit.
    if (zoom && camera) camera->RevertCameraGradiently(camera->GetCamera()->Position() + Vector3::One, *zoom);
}

void BuildingEntity::RemoveCameraInvoker() {
    // The zoom is forgotten first: giving up focusRevert may end it, and RevertFromFocusing then
    // finds nothing to restore and leaves the camera alone.
    zoomBeforeFocusing = {};
    focusRevert = {};
}

// Where the line from the screen's middle to the building leaves the middle square; none when it stands inside.
std::optional<Vector2> BuildingEntity::PointNearMiddle() const {
    const Ref<CameraEntity> camera = CurrentCamera();
    if (!ReadyToRender() || !camera) return {};
    constexpr float halfSquare = 0.2f;  // of the screen's size
    Vector2 offset = camera->GetCamera()->WorldToScreenPoint(render->Target()->Position()) - middle;
    float farthest = std::max(std::abs(offset.x), std::abs(offset.y));
    // Also keeps a building exactly in the middle from causing a division by zero below.
    if (farthest <= halfSquare) return {};
    // For a building seen at (0.9, 0.6), the offset is (0.4, 0.1) and the farthest side 0.4;
    // scaled by 0.2 / 0.4 = 0.5 it gives (0.7, 0.55), on the edge of the square.
    return middle + offset * (halfSquare / farthest);
}
