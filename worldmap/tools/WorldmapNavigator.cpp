/*
 * Drives two pieces of the map screen: a bar with the looked-at coordinates, some buttons and a
 * countdown, and an arrow that leads back to the player's city. The bar reacts to events:
 * subscriptions made at initialization store the place, and SetSegments picks the optional parts
 * and refreshes the text. The arrow instead is worked out anew each frame from the camera and the
 * map, and hides itself when one of them is missing.
 */
#include "worldmap/tools/WorldmapNavigator.h"

#include "activities/battles/throne/KingdomKillView.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/SmallSpecs.h"
#include "engine/device/Screen.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "login/session/SessionSystem.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/input/SceneDrag.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tools/MoveToAlertContent.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"

namespace {

constexpr float kilometresPerTile = 1.81f;

WorldMapSystem& NavigatedMap() { return *Systems().WorldMap(); }

// For places beside and behind the camera it tells on which side they lie.
Vector2 ScreenPointProjected(const Camera& camera, const Vector3& place) {
    // A place at depth -10 is moved 10.1 along the view direction and ends 0.1 in front of the
    // eye, with its offset to the side and in height kept. Projected from behind the camera it
    // would come out mirrored, and the arrow would point the wrong way.
    constexpr float justBefore = 1.01f;
    const Vector3 eye = camera.GetNode()->Position(), forward = camera.GetNode()->Forward(), toPlace = place - eye;
    const float depth = Dot(forward, toPlace);
    return camera.WorldToScreen(depth > 0 ? place : eye + toPlace - forward * (depth * justBefore)).XY();
}

// The map shows the battle field on which his city stands, and he isn't moving it.
bool CanPointHome(WorldMapSystem& world) {
    // The layer is tested before it is used, and PointHome relies on this too: it dereferences
    // TargetLayer once this has returned true.
    return world.TargetLayer && world.TargetLayer->IsLoaded() && Scenes().CurrentSceneType() == SceneType::BigMap &&
           world.NavigateController().IsLookAtCurrentBattleField() && !world.MoveCityController().IsMoving();
}

}  // namespace

// ---- the bar ----

void WorldmapNavigator::OnBind(Binder& node) {
    node("Coords/MiniMapButton", [] { NavigatedMap().ShowMiniMapView(); });
    node("Coords/m_coordBG", &WorldmapNavigator::OnClickCoords);
    node("Coords/m_coordBG/mLblCoord", mCoordsText);
    node("Coords/mBtnFavorite", mFavoriteButton, [] { NavigatedMap().FavoriteController().ShowFavoriteListView(); });
    node("Coords/mBtnFavorite/RedPointDigital", mNewFavorites);
    node("GobackToSelfBattleField", mGoBackButton, [] { NavigatedMap().EnterWorldWithCheck(); });
    node("CrossLeftTimeNode", mTimeLeftPanel, [] { OpenAlert<Throne::KingdomKillView>(); });
    node("CrossLeftTimeNode/m_timeLabel", mTimeLeftText);
    node("CommandTimeoutInidcator", mBusy);
}

void WorldmapNavigator::OnInitializeComponent() {
    SetSegments(EnumNavigatorSegment::Coords);
    mFavoriteButton->SetActive(!User().IsAllianceArena());
    NavigatedMap()
        .FavoriteController()
        .IsHaveNew.Subscribe({this, [this](bool isNew) { mNewFavorites->SetDigital(isNew ? 1 : 0); }})
        .AddTo(Disposables());
    NavigatedMap()
        .NavigateController()
        .WorldMapNavigatorBusyIndicatorVisible.Subscribe({this, [this](bool isBusy) { mBusy->SetActive(isBusy); }})
        .AddTo(Disposables());
    // Without this layer nothing is subscribed, so mPlace stays empty and the text is left alone.
    if (const Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer())
        views->DataManager.WorldMapNavigatorCoord
            .Subscribe({this,
                        [this](RapidVector2Int place) {
                            mPlace = place;
                            ShowCoords();
                        }})
            .AddTo(Disposables());
}

// The segments are bits that can be joined: 6 shows both the way back and the countdown.
void WorldmapNavigator::SetSegments(int32_t segments) {
    const bool isFighting = (segments & EnumNavigatorSegment::CrossServerCountDown) != 0;
    mGoBackButton->SetActive((segments & EnumNavigatorSegment::GoBackToSelfServer) != 0);
    mTimeLeftPanel->SetActive(isFighting);
    // The old timer goes first, whatever the segments are, so that none keeps ticking for a hidden
    // panel or beside a new one.
    mCountdown.Dispose();
    if (mPlace) ShowCoords();  // the same place of another battle field, perhaps
    if (!isFighting) return;
    const auto showTime = [this] {
        mTimeLeftText->SetText(
            TimeSpec::SecondsToTimeString(NavigatedMap().CrossServerController().CrossServerEndDurationInSec()));
    };
    showTime();
    mCountdown = Timer::Every(1, {this, showTime});
}

void WorldmapNavigator::ShowCoords() {
    const RapidVector2Int size = TileMapBridge::sWorldMax();
    const WorldMapNavigateController& look = NavigatedMap().NavigateController();
    const Location now{std::clamp(mPlace->x, 0, size.x), std::clamp(mPlace->y, 0, size.y),
                       look.CurrentLookAtBattleFieldId, !look.IsLookAtCurrentBattleField()};
    // The battle field is part of the comparison, so the same cell on another one still rewrites
    // the text.
    if (mLocation == now) return;
    mLocation = now;
    mCoordsText->SetText((now.isElsewhere ? Format("G:{0} ", now.battleField) : "") +
                         Format("X:{0} Y:{1}", now.x, now.y));
}

void WorldmapNavigator::OnClickCoords() {
    MoveToAlertContent::Open(EnumMoveToAlertType::WorldMap, [](int32_t battleField, int32_t x, int32_t y) {
        NavigatedMap().NavigateController().NavigateToLogicPosition(battleField, x, y, /*autoClick=*/false, nullptr);
    });
}

// ---- the arrow ----

void WorldmapHomeIndicator::OnBind(Binder& node) {
    node("BgRoot", mArrow, [] {
        const RapidVector2Int home = NavigatedMap().GetHomePosition();
        if (NavigatedMap().TargetLayer) NavigatedMap().TargetLayer->NavigateToLogicPosition(home.x, home.y);
    });
    node("TxtDistance", mDistanceText);
}

void WorldmapHomeIndicator::OnInitializeComponent() {
    SetOffScreen();
    Root()->Add<SceneDrag>();
    // Runs while the arrow is hidden too, since PointHome is also what brings it back.
    Timer::EveryFrame({this, &WorldmapHomeIndicator::PointHome}).AddTo(Disposables());
}

void WorldmapHomeIndicator::SetOffScreen() { Root()->SetActive(false); }

void WorldmapHomeIndicator::PointHome() {
    const Ptr<WorldMapSystem> world = Systems().WorldMap();
    const Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    const Ptr<CameraEntity> eye = cameras ? cameras->CurrentCamera() : nullptr;
    const Ptr<Camera> camera = eye ? eye->GetCamera()->Target() : nullptr;
    if (!camera || !world || !CanPointHome(*world)) return SetOffScreen();

    const BigMapLayer& map = *world->TargetLayer;
    const RapidVector2Int home = world->GetHomePosition(), middle = map.CurrentViewportCenterLogicPos;
    const auto seenAt = [&](RapidVector2Int cell) {
        const Vector2 ground = map.LogicToWorld(cell);
        return ScreenPointProjected(*camera, {ground.x, 0, ground.y});
    };
    const Vector2 toHome = seenAt(home) - seenAt(middle), screen = Screen::Size();
    // On a 1080 by 1920 screen the city counts as in sight while it is less than 540 to the side
    // and less than 960 up or down. Past this line toHome isn't zero, so it has a direction.
    if (std::abs(toHome.x) < screen.x / 2 && std::abs(toHome.y) < screen.y / 2) return SetOffScreen();

    const Vector2 direction = toHome.Normalized(), size = Root()->Parent()->Size();
    Root()->SetActive(true);
    // Puts the arrow on the ellipse that fits in the parent: with a size of 1000 by 600 and a
    // direction of (0.6, 0.8) it gets (300, 240).
    SetPosition({size.x * direction.x / 2, size.y * direction.y / 2});
    // The angle is 0 for a city straight below, 90 to the right and 180 above, so the unturned
    // picture has to point down. The root isn't turned, which keeps the distance upright.
    mArrow->SetLocalRotation(
        Quaternion::Euler(0, 0, std::atan2(toHome.x, -toHome.y) * 180 / std::numbers::pi_v<float>));
    // Measured on the map, not on the screen: 30 tiles across and 40 down are 50 tiles or 90.5 km,
    // shown as 90.
    ShowDistance(Truncate32(std::sqrt((home - middle).sqrMagnitude()) * kilometresPerTile));
}

void WorldmapHomeIndicator::ShowDistance(int32_t kilometres) {
    // PointHome may ask each frame, so the text is built only for a new number. The first one
    // differs from the initial -1 and gets through.
    if (kilometres == mShownKilometres) return;
    mShownKilometres = kilometres;
    const bool isJapanese = LocalizationService::Instance().IsJapanese();
    mDistanceText->SetText(Format(isJapanese ? "{0}\n{1}" : "{0}{1}", kilometres, Lang::GetString(108653)));  // "km"
}
