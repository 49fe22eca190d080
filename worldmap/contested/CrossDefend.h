#pragma once
// The bastions that a kingdom and its alliances defend against others. Copy them for a new contested building. They
// have rows in core/tiles/TileKinds.cpp and marches/TileSpecs.cpp, and a request in
// core/tiles/WorldMapTileDetailInfoController.cpp.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"

class CrossDefendTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    explicit CrossDefendTileModel(WorldMapSystem& system, EnumTileType type = EnumTileType::CrossDefend)
        : HaveOwnerTileModel(system, type) {}

    int64_t StatusEndTime = 0;      // until then it is held against attacks, or safe; world milliseconds
    std::string OwnerAllianceName;  // whose building it is, whoever holds it

    bool IsOfAlliance() const { return TileType == EnumTileType::AllianceCrossDefend; }
    std::string Name() const;
    EnumSmallThroneInfoStatus SmallThroneInfoStatus() const;

    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return SmallThroneInfoStatus() == EnumSmallThroneInfoStatus::Protect; }
};

class AllianceCrossDefendTileModel : public CrossDefendTileModel {
public:
    explicit AllianceCrossDefendTileModel(WorldMapSystem& system)
        : CrossDefendTileModel(system, EnumTileType::AllianceCrossDefend) {}
};

// The plate over the building: the server or alliance to which it belongs, and the player who holds it.
class BigMapCrossDefendHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;

    Ref<Node> mOwnerPart;
    Ref<StyledText> mNameText, mOwnerAllianceText, mOwnerNameText;
};

class CrossDefendTileRender : public ContestedTileRender<CrossDefendTileModel, BigMapCrossDefendHud> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const CrossDefendTileModel& building) const override {
        return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(
            building.IsOfAlliance() ? EnumSmallThroneInfoType::AllianceCrossDefend
                                    : EnumSmallThroneInfoType::CrossDefend);
    }
};

class BigMapCrossDefendTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<CrossDefendTileModel>& model);

private:
    void ShowBastion(const Ref<CrossDefendTileModel>& model);
};
