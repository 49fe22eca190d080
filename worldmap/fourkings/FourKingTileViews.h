/*
 * Declares the war's two pop-ups, both built on the throne's view and opened through a static
 * Open.
 */
#pragma once
// The pop-ups of the tiles of the four kingdoms' war.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/fourkings/FourKingTiles.h"

class BigMapFourKingBaseTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<FourKingBaseTileModel>& model);

private:
    void ShowBuilding(const Ref<FourKingBaseTileModel>& model);
    // These two only add buttons, so they belong inside the ResetButtons call of ShowBuilding.
    void AddStrongholdButtons(EnumTileOwnerType owner);
    void AddMineButtons(EnumTileOwnerType owner);
};

class BigMapFourKingMaterialTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<FourKingMaterialTileModel>& model);
};
