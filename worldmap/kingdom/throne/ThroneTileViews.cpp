/*
 * Opens the pop-up of a throne tile and chooses its buttons by the state of the fight. Open makes
 * the view, and Show gives it a title and passes ResetButtons a function that adds the buttons
 * which fit the model at that moment.
 */
#include "worldmap/kingdom/throne/ThroneTileViews.h"

#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/kingdom/throne/ThroneViews.h"

void BigMapWarThroneView::Show(const Ref<ThroneWarTileModel>& model, const char* name, Callback<> showInfo) {
    ShowTile(model, Lang::GetString(name));
    // The function refers to this call's own arguments, so it can be used only while Show runs.
    ResetButtons(showInfo, [&] {
        const EnumBigThroneState state = model->BigThroneState();
        const bool isWar = state == EnumBigThroneState::WarTime;
        // Peace gets the info button alone and war the fighting buttons as well; in other states
        // this function adds nothing.
        if (isWar || state == EnumBigThroneState::PeaceTime) AddInfo(showInfo);
        if (isWar) AddWarButtons(model->TileOwnerType, /*canScoutEmpty=*/true);
    });
}

void BigMapBigThroneView::Open(const Ref<BigThroneTileModel>& model) {
    ShowBigMapView<BigMapBigThroneView>()->Show(model, "110172", [model] {  // "Throne"
        WorldMapSystem& world = World();
        // Asked when the callback runs, not when the pop-up opens.
        if (world.CrossArenaController().IsLookAtCrossArena())
            ArenaInfoView::Open();
        else
            world.ShowBigThroneStatusView();
    });
}

void BigMapTrebuchetView::Open(const Ref<TrebuchetTileModel>& model) {
    // "Turret"
    ShowBigMapView<BigMapTrebuchetView>()->Show(model, "110081", [model] { TrebuchetInfoView::Open(model); });
}

void BigMapSmallThroneView::Open(const Ref<SmallThroneTileModel>& model) {
    ShowBigMapView<BigMapSmallThroneView>()->Show(model);
}

void BigMapSmallThroneView::Show(const Ref<SmallThroneTileModel>& model) {
    const Callback<> showInfo = [model] { SmallThroneStatusView::Open(model); };
    ShowTile(model, model->ThroneName());
    ResetButtons(showInfo, [&] {
        const bool isBattle = model->SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Battle;
        // A small throne that is neither fought for nor protected gets no button here.
        if (isBattle || model->IsShielded()) AddInfo(showInfo);
        if (isBattle) AddWarButtons(model->TileOwnerType, /*canScoutEmpty=*/false);
    });
}
