#include "worldmap/tools/MoveTileRenderProperty.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/main/UIMainTD.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

constexpr float ghostHeight = 0.01f, markHeight = 0.05f;
const Vector3 hudOffset{1, 0, -1};       // from the ghost
constexpr float edgeScroll = 0.08f;      // of the way from the middle of the view to the finger, in each frame
constexpr float topOfCoordinates = 264;  // above the screen's lower edge, in the main screen
constexpr double secondsBetweenToasts = 1, secondsBetweenTests = 0.5;
constexpr const char *mayStandClip = "E_Moving_ground_Anm_lv", *mayNotStandClip = "E_Moving_ground_Anm_hong";

AssetBundleLocator BundleAt(const char* path) { return AssetBundleLocator::CreateWithFix(path); }

// Keeps both buttons on the screen when the ghost is at its edge, and off the coordinates.
Vector2 KeptInside(const Node& part, Vector2 place, float bottomMargin) {
    Rect room = part.Parent()->LocalRect();
    const float taken = std::max(topOfCoordinates - bottomMargin, 0.0f);
    room.y += taken;
    room.height -= taken;
    const Vector2 size{part.Size().x * part.LocalScale().x, part.Size().y * part.LocalScale().y}, pivot = part.Pivot();
    const Vector2 lowest{room.x + size.x * pivot.x, room.y + size.y * pivot.y};
    return {std::clamp(place.x, lowest.x, lowest.x + std::max(room.width - size.x, 0.0f)),
            std::clamp(place.y, lowest.y, lowest.y + std::max(room.height - size.y, 0.0f))};
}

Ptr<UIViewLayer> Views() { return LayerFinderProperty<UIViewLayer>::TryFindLayer(); }

// While the finger is inside this part of the screen, it doesn't scroll the map.
Rect InnerMovingRect() {
    const Ptr<UIViewLayer> views = Views();
    const Ptr<UIMainTD> main = views ? Cast<UIMainTD>(views->MainUI()) : nullptr;
    return main ? main->MovePropertyRect()
                : Rect{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

// The map stands still under a finger that drags something over it; taps on the buttons reach the scene as well.
void LetFingerMoveMap(UIViewLayer& views, bool lets) {
    InputFilterProperty& input = views.Inputfilter();
    input.SwallowUiTouchEventEnabled = lets;
    if (const Ptr<CameraProperty> camera = input.PressInputProperty->OperatingCamera()) {
        camera->EnableFlipping(lets);
        camera->EnableMoving(lets);
    }
}

}  // namespace

MoveTileRenderProperty::MoveTileRenderProperty(WorldMapSystem& system)
    : SceneEntity(EntityType::GroundInput), System(system) {}

// ---- what is shown ----

void MoveTileRenderProperty::Initialize(const TileAsset& body, int32_t tileLength) {
    mTileLength = tileLength;
    const Ptr<BigMapLayer> map = System.TargetLayer;
    if (!map) return;
    SetSceneContext(Scenes());
    if (mRoot->ReloadSelfManagedAsset(EnumLoaderType::Scene, BundleAt("bigmapitem/prefab/movecityplaceholder"),
                                      "movecityplaceholder")) {
        mRoot->SetParent(*map->TilePlaceHolderRoot, /*keepWorldPlace=*/false);
        ShowBody(body);
        CreateMarks();
        OpenHud();
        Timer::EveryFrame({this, &MoveTileRenderProperty::PlaceHud}).AddTo(mDisposables);  // the map may be gliding
        // Tiles come and go, and those of a place to which the map has just jumped come after the ghost.
        Timer::Every(secondsBetweenTests, {this, &MoveTileRenderProperty::TestCells}).AddTo(mDisposables);
    }
    TakeFinger();
    const auto onEntered = [this](bool isNew) {
        if (!isNew || !System.TargetLayer) return;
        OnLogicPositionChanged();  // other tiles may stand there now
        System.TargetLayer->IsEnterBigMapNew.SetValue(false);
    };
    map->IsEnterBigMapNew.Subscribe({this, onEntered}).AddTo(mDisposables);
}

void MoveTileRenderProperty::ShowBody(const TileAsset& body) {
    if (!body) return;
    WorldMapRenderCacheManager& cache = System.RenderCacheManager();
    if (!AssetDownloader::NeedDownload(body->Loader, body->Locator)) return SetBody(cache.CreateBodyRender(body));
    SetBody(cache.CreateDownloadingPlaceHolder());
    const auto onDownloaded = [this, body](EnumLoaderType, const AssetBundleLocator&) {
        if (!mIsDisposed) SetBody(System.RenderCacheManager().CreateBodyRender(body));
    };
    mDownload = AssetDownloader::Download(body->Loader, body->Locator, {this, onDownloaded});
}

void MoveTileRenderProperty::SetBody(const TileBody& body) {
    if (mBody) mBody->Return();
    mBody = body;
    if (!body) return;
    body->SetParent(*mRoot, /*keepWorldPlace=*/false);
    body->SetLocationPosition({});
}

void MoveTileRenderProperty::CreateMarks() {
    constexpr const char* name = "e_moving_ground_1x1";
    for (const RapidVector2Int offset : GetTileOffsets()) {
        auto mark = Make<AssetBundleRenderProperty>(Format("{0}_({1}, {2})", name, offset.x, offset.y));
        if (!mark->ReloadSelfManagedAsset(EnumLoaderType::Scene,
                                          BundleAt("worldmapcityeffects/prefab/e_moving_ground_1x1"), name))
            continue;
        mark->SetParent(*System.TargetLayer->TilePlaceHolderRoot, /*keepWorldPlace=*/false);
        mMarks.push_back({offset, mark, mark->Target()->GetBelow<ClipPlayer>()});
    }
}

// It lies over the main screen, whose buttons can't be pressed meanwhile, and waits for an answer.
void MoveTileRenderProperty::OpenHud() {
    mHud = CreateHud();
    mHud->ConfirmClicked = {this, [this] { Confirm(OnConfirm); }};
    mHud->CancelClicked = {this, &MoveTileRenderProperty::Close};
    OpenAlert(mHud, {ViewLayer::Cover});
    const Ptr<UIAlertView> holder = mHud->Alert();
    if (!holder) return;
    holder->SetClickBGClose(false);
    holder->SetBgIsBlack(false);
    holder->OffSpecialCloseType(CloseTypeAll);
    holder->Root()->SetOffsets({0, mBottomMargin}, {0, 0});
}

// ---- where it stands ----

std::vector<RapidVector2Int> MoveTileRenderProperty::GetTileOffsets() const {
    const auto offsets = WorldMapSpec::GetTileOffsetBySize(mTileLength);
    return {offsets.begin(), offsets.end()};
}

bool MoveTileRenderProperty::IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const {
    const auto terrain = System.TargetLayer->GetTerrainConfigByLogicPosition(cell);
    return terrain && terrain->Type != EnumTileMapTerrainType::Stop &&
           !System.Tiles().GetModelByLogicPositionWithRangeCheck(cell);
}

void MoveTileRenderProperty::SetWorldPosition(Vector2 worldPos) {
    if (!mHud || !Root() || !System.TargetLayer) return;
    mWorldPlace = worldPos;
    const RapidVector2Int cell = System.TargetLayer->WorldToLogic(worldPos);
    if (cell == CurrentLogicLocation) return;
    CurrentLogicLocation = cell;
    OnLogicPositionChanged();
}

void MoveTileRenderProperty::OnLogicPositionChanged() {
    const Ptr<BigMapLayer> map = System.TargetLayer;
    if (!map || !Root()) return;
    mRoot->SetLocationPosition(map->GetTileCenterInWorld(CurrentLogicLocation, mTileLength, ghostHeight));
    PlaceHud();
    for (const Mark& mark : mMarks) {
        const Vector2 corner = map->LogicToWorld(CurrentLogicLocation + mark.offset);
        mark.render->SetLocationPosition({corner.x, markHeight, corner.y});
    }
    TestCells();
}

void MoveTileRenderProperty::TestCells() {
    if (!System.TargetLayer) return;
    mCanPutDown = true;
    for (const Mark& mark : mMarks) {
        const RapidVector2Int cell = CurrentLogicLocation + mark.offset;
        const bool fits = IsLogicPositionFitMoveRequirement(cell);
        const char* clip = fits ? mayStandClip : mayNotStandClip;
        if (mark.clips && !mark.clips->IsPlaying(clip)) mark.clips->Play(clip);
        if (!fits) mCanPutDown = false;
    }
    if (mHud) mHud->SetConfirmEnabled(mCanPutDown);
}

void MoveTileRenderProperty::PlaceHud() {
    if (!mHud || !mHud->Root()) return;
    const Ptr<CameraProperty> camera = Views()->Inputfilter().PressInputProperty->OperatingCamera();
    Vector2 point;
    if (camera && Agent::WorldToRectTransformLocalPosition(mHud->Root()->Parent(), camera->Target(),
                                                           Root()->WorldPoint(hudOffset), point))
        mHud->SetPosition(KeptInside(*mHud->Root(), point, mBottomMargin));
}

// ---- the finger ----

void MoveTileRenderProperty::TakeFinger() {
    const Ptr<UIViewLayer> views = Views();
    if (!views) return;
    views->Inputfilter().PressInputProperty->Capture(Ref<ITouchable>(this));
    LetFingerMoveMap(*views, /*lets=*/false);
}

// A second finger and the wheel end every press. He may zoom and then go on choosing a place.
void MoveTileRenderProperty::OnTouchCaptureReleased() {
    const Ptr<UIViewLayer> views = Views();
    if (mIsDisposed || !System.TargetLayer || !views) return;
    if (!views->Inputfilter().PressInputProperty->CapturedTouchable()) TakeFinger();
}

// A finger that slips while it presses a button must not take the ghost there, which it would confirm.
void MoveTileRenderProperty::OnTouchDown() {
    const Ptr<Node> buttons = mHud ? mHud->Root() : nullptr;
    Vector2 point;
    mIsOnButtons =
        buttons && Canvas::LocalPoint(buttons, Input::PointerPosition(), point) && buttons->LocalRect().Contains(point);
}

void MoveTileRenderProperty::OnTouchMove(CameraProperty& camera) {
    if (mIsOnButtons || mIsDisposed) return;  // closed, it keeps the finger until the frame ends
    if (CanNotMove) return TellItCantMove();
    const Vector2 finger = Input::PointerPosition();
    if (!IsInTouchArea(finger)) return;

    const Rect inner = InnerMovingRect();  // the window may have another size by now
    std::optional<Vector3> ground = GroundUnder(camera, {std::clamp(finger.x, inner.x, inner.x + inner.width),
                                                         std::clamp(finger.y, inner.y, inner.y + inner.height)});
    if (!ground) return;
    if (!inner.Contains(finger)) *ground += ScrollTowards(*ground, camera);
    if (!Root() || !Root()->Parent()) return;
    const Vector3 place = Root()->Parent()->LocalPoint(*ground);
    SetWorldPosition({place.x, place.z});
}

void MoveTileRenderProperty::TellItCantMove() {
    if (Clock::GameTime() < mNextCantMoveToast) return;
    mNextCantMoveToast = Clock::GameTime() + secondsBetweenToasts;
    OnCantMoveToast();
}

bool MoveTileRenderProperty::IsInTouchArea(Vector2 finger) const {
    const Vector2 screen = Screen::Size();
    const Ptr<Node> hud = mHud ? mHud->Root() : nullptr;
    const float lowest = hud ? mBottomMargin * Canvas::Of(hud)->Root()->PixelScale() : 0;
    return finger.x >= 0 && finger.x <= screen.x && finger.y >= lowest && finger.y <= screen.y;
}

// Returns how far the map has moved. Beyond its edge the view would change to the neighbouring kingdom, so it stops
// there.
Vector3 MoveTileRenderProperty::ScrollTowards(const Vector3& ground, CameraProperty& camera) {
    const std::optional<Vector3> middle = GroundUnder(camera, Screen::Size() * 0.5f);
    if (!middle || !System.TargetLayer) return {};
    Vector3 move = (ground - *middle) * edgeScroll;
    const Vector3 newMiddle = *middle + move;
    if (!WorldMapSpec::IsTileInMap(System.TargetLayer->WorldToLogic({newMiddle.x, newMiddle.z}))) return {};
    camera.MoveCameraByTouch(move);  // shortens it where the camera can't go on
    return move;
}

std::optional<Vector3> MoveTileRenderProperty::GroundUnder(CameraProperty& camera, Vector2 screen) const {
    const Vector2 viewportPoint{screen.x / Screen::Size().x, screen.y / Screen::Size().y};
    return camera.RaycastOnGround(camera.GetScreenPos(viewportPoint));
}

// ---- its end ----

void MoveTileRenderProperty::Confirm(Callback<RapidVector2Int> action) {
    const Ref<MoveTileRenderProperty> self = this;
    if (mIsDisposed) return;
    if (Root()) action(CurrentLogicLocation);
    Dispose();
}

// The click on its button, and the press behind it, are still being handled. Until they end, the map must not get them.
void MoveTileRenderProperty::Dispose() {
    const Ref<MoveTileRenderProperty> self = this;
    if (mIsDisposed) return;
    mIsDisposed = true;
    mDownload.Dispose();
    mDisposables.Clear();
    SetBody(nullptr);
    if (const Ref<MoveTileHud> hud = std::exchange(mHud, nullptr))
        if (const Ref<UIAlertView> holder = hud->Alert()) holder->Close();
    for (const Mark& mark : std::exchange(mMarks, {})) mark.render->DestroyTarget();
    OnDisposed();
    mRoot->DestroyTarget();
    OnClosed.Invoke();
    const Ref<UIViewLayer> views = Views();
    if (!views) return;
    Timer::PostToEndOfFrame({views, [self, views = views.Raw()] {
                                 SingleTouchInputHandlerProperty& press = *views->Inputfilter().PressInputProperty;
                                 press.ReleaseCapture(Ref<ITouchable>(self.Raw()));
                                 if (!press.CapturedTouchable()) LetFingerMoveMap(*views, /*lets=*/true);
                             }});
}
