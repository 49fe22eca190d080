#pragma once
// What an explorer can find on the battlefield of single players: boxes and monsters. While clouds lie over one it
// isn't drawn, and a tap finds bare ground.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/tiles/FieldTileRenders.h"

class SinglePVPTileModel : public BaseTileModel {
public:
    using BaseTileModel::BaseTileModel;

    std::string ResName;   // of a monster's model
    std::string TileName;  // a key

    void Parse(const IDataReader& reader) override;
};

class SinglePVPBoxTileModel : public SinglePVPTileModel {
public:
    explicit SinglePVPBoxTileModel(WorldMapSystem& system)
        : SinglePVPTileModel(system, EnumTileType::BATTLE_ROYALE_BOX) {}
};

class SinglePVPMonsterTileModel : public SinglePVPTileModel {
public:
    explicit SinglePVPMonsterTileModel(WorldMapSystem& system)
        : SinglePVPTileModel(system, EnumTileType::BATTLE_ROYALE_MONSTER) {}
};

class SinglePVPBoxRender : public DownloadedTileRender<SinglePVPBoxTileModel, void> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const SinglePVPBoxTileModel& box) const override;
};

class SinglePVPMonsterRender : public LivingTileRender<SinglePVPMonsterTileModel, void> {
public:
    using LivingTileRender::LivingTileRender;

private:
    TileAsset AssetOf(const SinglePVPMonsterTileModel& monster) const override;
};

class BigMapSinglePVPTileView : public TileDetailView {
public:
    BigMapSinglePVPTileView() { SetAsset("bigmapview/prefab/tileview/bigmapemptyfieldview.assetbundle"); }
    static void Open(const Ref<SinglePVPTileModel>& model);

private:
    void ShowFind(const Ref<SinglePVPTileModel>& model);
};
