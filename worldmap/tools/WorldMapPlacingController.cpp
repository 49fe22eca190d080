/*
 * Brings the player to a map where something can be placed, then shows one preview there and hands
 * its confirmation to the derived controller. StartPlacing chooses between opening the map,
 * travelling and placing at once; the paths meet in DoPlace. Leaving the map cancels a waiting
 * try, the object and the preview.
 */
#include "worldmap/tools/WorldMapPlacingController.h"

#include "engine/time/Timer.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tools/MoveTileRenderProperty.h"

WorldMapPlacingController::WorldMapPlacingController(WorldMapSystem& system) : KelSystemController(system) {}

Ptr<MoveTileRenderProperty> WorldMapPlacingController::Preview() const { return mPreview; }

void WorldMapPlacingController::StartPlacing() {
    if (Scenes().CurrentSceneType() != SceneType::BigMap)
        mParentSystem.EnterWorldWithCheck();  // there, WorldMapSystem::OnBringToFront continues
    else if (mParentSystem.NavigateController().IsLookAtCurrentBattleField())
        DoPlace();
    else  // the server would put it at the same place of his own kingdom, which he doesn't see
        mParentSystem.EnterWorldWithCheck(/*autoClick=*/false, {this, &WorldMapPlacingController::PlaceOnArrival});
}

void WorldMapPlacingController::PlaceOnArrival() {
    constexpr double secondsBetweenTries = 0.5;
    // He may have left while the timer ran, which ends the tries here. With a window open for 1.2
    // seconds, they come at 0, 0.5, 1.0 and 1.5, and the last one places.
    if (!IsPlacing() || !mParentSystem.TargetLayer) return;
    if (UIManager::IsShowingPopupView())
        mArrival = Timer::After(secondsBetweenTries, {this, &WorldMapPlacingController::PlaceOnArrival});
    else
        DoPlace();
}

void WorldMapPlacingController::DoPlace() {
    if (mPreview || !mParentSystem.TargetLayer) return;
    const Ref<MoveTileRenderProperty> preview = CreatePreview();
    // Nothing has been stored yet, so a later call can try again.
    if (!preview) return;
    mPreview = preview;
    preview->OnConfirm = {this, &WorldMapPlacingController::ConfirmToMoveCity};
    preview->OnClosed.AddListener({this, [this] { mPreview = nullptr; }});
    preview->SetWorldPosition(mParentSystem.TargetLayer->CurrentViewportCenterWorldPos);
}

void WorldMapPlacingController::OnSendToBack() {
    // The timer goes first, so that no try can follow once the object is forgotten.
    mArrival.Dispose();
    ForgetObject();
    if (const Ref<MoveTileRenderProperty> preview = mPreview) preview->Dispose();
}
