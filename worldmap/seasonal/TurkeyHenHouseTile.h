/*
 * Defines the turkeys' hen house on the map: a model filled from the map's data, a render that
 * draws it, and a pop-up that Open shows for a given model.
 */
#pragma once
// Where the turkeys of the event come from. Their marches are drawn in marches/render/MarchTroopBodies.cpp.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/BaseTileRender.h"

class TurkeyHenHouseTileModel : public BaseTileModel {
public:
    explicit TurkeyHenHouseTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::TurkeyHenhouse) {}

    std::string AllianceId;  // nobody reads it

    void Parse(const IDataReader& reader) override {
        BaseTileModel::Parse(reader);
        reader.Take("taid", AllianceId);
    }
};

class TurkeyHenHouseTileRender : public DownloadedTileRender<TurkeyHenHouseTileModel, void> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    // The model goes unused because all hen houses share one body.
    TileAsset AssetOf(const TurkeyHenHouseTileModel&) const override {
        return WorldMapRenderCacheManager::Asset("worldmapturkeycominghen/res", "turkeyHen");
    }
};

class TurkeyHenHouseTileView : public TileDetailView {
public:
    static void Open(const Ref<TurkeyHenHouseTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowHenHouse(const Ref<TurkeyHenHouseTileModel>& house);

    // Bound in OnBind and filled by ShowHenHouse with the difficulty and the number of waves that
    // the alliance has chosen.
    Ref<StyledText> mDropText;
};
