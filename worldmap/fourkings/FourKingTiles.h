#pragma once
// What the four kingdoms' war brings to the map: strongholds and mines that camps fight for, and materials to explore.
// They have rows in core/tiles/TileKinds.cpp.

#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/kingdom/throne/ThroneHuds.h"

class FourKingBaseTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    explicit FourKingBaseTileModel(WorldMapSystem& system,
                                   EnumTileType type = EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW)
        : HaveOwnerTileModel(system, type) {}

    int64_t StatusEndTime = 0;  // until then it is fought for; world milliseconds, like the next
    int64_t ArrivalTime = 0;    // of the holder's troops
    ReactiveProperty<int32_t> CampId;

    bool IsMine() const { return TileType == EnumTileType::FOUR_KINGDOMS_MINE_NEW; }
    std::string Name() const;

    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return false; }
};

// It is free or held, and never at war.
class FourKingMineTileModel : public FourKingBaseTileModel {
public:
    explicit FourKingMineTileModel(WorldMapSystem& system)
        : FourKingBaseTileModel(system, EnumTileType::FOUR_KINGDOMS_MINE_NEW) {}
};

class FourKingMaterialTileModel : public BaseTileModel {
public:
    explicit FourKingMaterialTileModel(WorldMapSystem& system)
        : BaseTileModel(system, EnumTileType::FOUR_KINGDOMS_MATERIAL) {}
};

// ---- how they look ----

class BigMapFourKingBaseBottomeHud : public BigMapBigThroneBottomHudStyle {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;
};

class BigMapFourKingMaterialHud : public BigMapSimpleNameHudStyle {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;
};

class FourKingBaseTileRender : public ContestedTileRender<FourKingBaseTileModel, BigMapFourKingBaseBottomeHud> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const FourKingBaseTileModel& tile) const override;
};

class FourKingMineTileRender : public ContestedTileRender<FourKingMineTileModel, BigMapFourKingBaseBottomeHud, void> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const FourKingMineTileModel& tile) const override;
};

class FourKingMaterialTileRender : public DownloadedTileRender<FourKingMaterialTileModel, BigMapFourKingMaterialHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const FourKingMaterialTileModel& tile) const override;
};
