/*
 * Reads the finds of the single players' battlefield, picks their bodies and shows a pop-up from
 * which an explorer can be sent to them.
 */
#include "worldmap/singlepvp/SinglePVPTiles.h"

#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

void SinglePVPTileModel::Parse(const IDataReader& reader) {
    BaseTileModel::Parse(reader);
    reader.Take("pvp_mb_s", ResName).Take("pvp_mb_n", TileName);
}

TileAsset SinglePVPBoxRender::AssetOf(const SinglePVPBoxTileModel&) const {
    return WorldMapRenderCacheManager::Asset("elfgiftitem/res", "elfgift_item");
}

TileAsset SinglePVPMonsterRender::AssetOf(const SinglePVPMonsterTileModel& monster) const {
    // The name is part of the bundle's path and also names the asset in it, so an empty one would
    // lead nowhere; such a monster gets the body for unknown tiles.
    if (monster.ResName.empty())
        return WorldMapRenderCacheManager::Asset("worldmapothers/prefab/unknowntilerender", "UnknownTileRender");
    return WorldMapRenderCacheManager::Asset("worldmapfieldmonsters/prefab/" + monster.ResName, monster.ResName);
}

void BigMapSinglePVPTileView::Open(const Ref<SinglePVPTileModel>& model) {
    ShowBigMapView<BigMapSinglePVPTileView>()->ShowFind(model);
}

void BigMapSinglePVPTileView::ShowFind(const Ref<SinglePVPTileModel>& model) {
    AttachTo(model, model->TileName.empty() ? "" : Lang::GetString(model->TileName));
    mTemplate->SetLineActive(false);
    PlaySound("outdoor_plain");
    // Outside this mode the pop-up shows only the name, without a button to explore.
    if (!User().IsSinglePVP()) return;
    AddAction("Qunxiongzhengba_45", [this, model] {  // "Explore"
        World().MarchController().SendSinglePVPMarch(model);
        CloseAlert();
    });
}
