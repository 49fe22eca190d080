/*
 * Loads the ladder's stage, puts it in place of the world scene and plays a troop's march from the
 * player's city to a rival's and back. Create loads first and hides the scene last; Destroy undoes
 * this in reverse. A march consists of a line, a moving node, a troop and two timers, which
 * ClearMarch removes together, whether the march has ended, is replaced or loses its stage.
 */
#include "activities/battles/ladder/LadderCompetitionStageRender.h"

#include "app/KelSystemManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/properties/InputIgnorProperty.h"
#include "scene/properties/looks/MarchLineProperty.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/render/MarchTroopBodies.h"
#include "worldmap/scene/BigMapLayer.h"

namespace Ladder {

LadderCompetitionStageRender::LadderCompetitionStageRender() : mPool(Make<GoPool>()) {}
LadderCompetitionStageRender::~LadderCompetitionStageRender() { Destroy(); }

// ---- the set ----

void LadderCompetitionStageRender::Create() {
    // A second Create first gives the scene its camera back, so that ShowScene below finds it
    // shown and can remember it again.
    Destroy();
    mLoader = Make<AssetBundleRenderProperty>("LadderCompetitionStageLoader");
    if (!mLoader->ReloadSelfManagedAsset(EnumLoaderType::Scene,
                                         AssetBundleLocator::CreateWithFix("LadderCompetitionActivity/Res"),
                                         "LadderCompetitionStage")) {
        // After a failed load the scene has not been hidden yet. With mLoader null, Destroy has
        // nothing to undo and IsLoaded stays false.
        mLoader = nullptr;
        return Log::Error("LadderCompetitionStageRender load fail");
    }
    const Ptr<Node> stage = mLoader->Target();
    stage->Add<IgnorInputObject>();
    mStageCamera = stage->GetBelow<Camera>(/*inactiveToo=*/true);
    for (int32_t i = 0; i < CITY_NUM; ++i) mHangs.push_back(stage->FindDeep(Format("City{0}", i)));
    mOwnCity = stage->FindDeep("CityMine");
    mMarchParent = stage->FindDeep("March");
    ShowScene(false);
}

void LadderCompetitionStageRender::Destroy() {
    // The destructor calls this too, perhaps after an explicit Destroy; the loader tells whether
    // there is still a stage to take down.
    if (!mLoader) return;
    // The line and the mover hang below the stage's March node, so they go before the stage does.
    ClearMarch();
    mStageCamera = nullptr;
    mOwnCity = mMarchParent = nullptr;
    mHangs.clear();
    mLoader->DestroyTarget();
    mLoader = nullptr;
    ShowScene(true);
}

void LadderCompetitionStageRender::ShowScene(bool show) {
    // The destructor can lead here when the systems are already gone; then there is no scene to
    // bring back.
    const Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
    if (!scenes) return;
    if (const Ptr<BigMapLayer> map = scenes->SceneContext().Layer<BigMapLayer>()) map->SetTileMapEnable(show);
    if (show) {
        if (const Ref<CameraEntity> camera = std::exchange(mSceneCamera, nullptr)) camera->ShowCamera();
    } else if (const Ptr<CameraLayer> cameras = scenes->SceneContext().Layer<CameraLayer>()) {
        // If another page has already hidden the scene's camera, null is kept, and the stage's end
        // leaves that camera hidden.
        mSceneCamera = cameras->ShownCamera();
        if (mSceneCamera) mSceneCamera->HideCamera();
    }
}

Ptr<Node> LadderCompetitionStageRender::CityHang(int32_t cityIndex) const {
    // Before Create and after Destroy the list is empty, so every index gives null.
    return cityIndex >= 0 && cityIndex < std::ssize(mHangs) ? mHangs[cityIndex].Raw() : nullptr;
}

// ---- marches ----

void LadderCompetitionStageRender::PlayMarchAnimation(int32_t cityIndex, int32_t planeId,
                                                      const std::map<ArmyType, int32_t>& troopInfo) {
    // Without this, the timers of a march still under way would turn or clear the new one.
    ClearMarch();
    const Ptr<Node> city = CityHang(cityIndex);
    if (!city || !mOwnCity || !mMarchParent) return;
    WorldMapSystem& world = *Systems().WorldMap();
    const auto march = Make<MarchQueueEntry>(world);
    march->TroopCategory = EnumMarchTroopCategory::DefaultBattle;
    march->AirPlaneId = planeId;
    march->Armys = troopInfo;
    mLine = Make<MarchLineProperty>(/*cull=*/false);
    mLine->LoadAndAttach(mMarchParent);
    mMover = Node::Create("MarchTroop", mMarchParent);
    mTroop = MarchTroopRenderFactory::CreateMarchTroopRender({world, mPool, mMarchParent}, march, mMover);
    mTroop->LeaveMap();
    mTroop->Move();

    // Local positions are read from the cities and set on a node below mMarchParent, so cities and
    // march need the same local frame.
    const Vector3 home = mOwnCity->LocalPosition(), enemy = city->LocalPosition();
    MarchTo(home, enemy, GO_TO_DURATION);
    // Both timers count from the start: with 1 second each way, the troop turns at 1 and is
    // cleared at 2.
    Timer::After(GO_TO_DURATION, {this, [=, this] { MarchTo(enemy, home, COME_BACK_DURATION); }}).AddTo(mMarchTimers);
    Timer::After(GO_TO_DURATION + COME_BACK_DURATION, {this, &LadderCompetitionStageRender::ClearMarch})
        .AddTo(mMarchTimers);
}

void LadderCompetitionStageRender::MarchTo(const Vector3& from, const Vector3& to, double seconds) {
    const Color green{0, 1, 0, 1};
    mLine->InitMarchLine(from, to, green, /*speed=*/1);
    mMover->SetLocalPosition(from);
    // The direction comes from the two ends, so the troop faces about on the way back; the ends
    // must differ for it to have one.
    mMover->SetForward((to - from).Normalized());
    Tween::MoveLocal(mMover, to, seconds);
}

void LadderCompetitionStageRender::ClearMarch() {
    // Timers go first: a return leg still waiting would otherwise call MarchTo when mLine and
    // mMover are null.
    mMarchTimers.Clear();
    mTroop = nullptr;
    if (mLine) mLine->DestroyTarget();
    mLine = nullptr;
    if (mMover) ::Destroy(mMover);
    mMover = nullptr;
}

}  // namespace Ladder
