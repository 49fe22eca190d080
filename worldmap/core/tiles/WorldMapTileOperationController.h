#pragma once
// A tap on the map: marks the tile for a moment, and then opens what its kind has for it (TileKinds.cpp).

#include "engine/time/Routine.h"
#include "ui/alerts/UIAlertBody.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapTileOperationController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    RefList<BaseTileModel> SelectAllianceWeaponTileList;  // they show their range, until the next tap
    RapidVector2Int CurrentMonsterSearchResult;           // where the tutorial taps after a search

    void ProcessTileClick(RapidVector2Int logicPosition);
    void SetSingleSelectAllianceWeapon(const Ref<BaseTileModel>& model) { SelectAllianceWeaponTileList = {model}; }
    void ShowAlienDefendWallTileView(Ptr<BaseTileModel> model);
    // False if his city is too small to gather in that field, which he is told.
    static bool OnCheckResouceTileCanClick(const Ref<BaseTileModel>& model);

protected:
    void OnSendToBack() override;

private:
    static bool CanClickEmpty(RapidVector2Int logicPosition);
    void ClickEmpty(RapidVector2Int logicPosition);
    void ShowClickEffect(RapidVector2Int logicPosition, int32_t tileLength, Callback<> onClickTile);
    Routine PlayClickAndOpen(Ref<class AssetBundleRenderProperty> effect, Callback<> onClickTile);

    Routine mOpening;  // runs from a tap until its tile has opened. Meanwhile further taps are ignored
};

// How every pop-up of a tile opens.
template <class BODY>
Ref<BODY> ShowBigMapView() {
    return OpenAlert<BODY>();
}
