#pragma once
// The pop-ups of the tiles on the battlefield of the national war.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/nationalwar/NationalWarTiles.h"
#include "worldmap/popups/BigMapPlayerView.h"
#include "worldmap/popups/MonsterTileView.h"

class NationalWarBaseTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<NationalWarBaseTileModel>& model);

private:
    void ShowBuilding(const Ref<NationalWarBaseTileModel>& model);
    void AddButtons(const NationalWarBaseTileModel& tile);
};

class NationalWarBoxTileView : public HuntTileView {
public:
    NationalWarBoxTileView() { SetAsset("bigmapview/prefab/tileview/hunttileview.assetbundle"); }
    static void Open(const Ref<NationalWarBoxTileModel>& model);

private:
    void ShowBox(const Ref<NationalWarBoxTileModel>& model);
};

// The best player of the last war: that player's alliance and server, and a way into the city.
class NationalWaWinnerTileView : public BigMapPlayerView {
public:
    static void Open(const Ref<CityTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowWinner(const Ref<CityTileModel>& model);
};
