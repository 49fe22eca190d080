#pragma once
// The points of the toy soldiers' headquarters: the headquarters itself, and the bases around it.
// ToySoldierDataProvider knows which of them his march can reach. They have rows in core/tiles/TileKinds.cpp and
// marches/TileSpecs.cpp.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"

// Three kinds of bases, and the headquarters.
enum class EnumToySoldierHqTransferType { None = 0, CommandoDef = 1, VehicleDef = 2, CopterDef = 3, TowerDef = 4 };

TileAsset ToySoldierBaseAsset(EnumToySoldierHqTransferType type);  // none for what is no base

class ToySoliderHqBaseTileModel : public BaseTileModel, public IContestedTile {
public:
    using BaseTileModel::BaseTileModel;

    int32_t Index = 0;
    EnumToySoldierHqTransferType Type{};
    std::vector<int32_t> NeighborPoints;                // their indexes
    bool SelfOccupid = false, IsInAttackRange = false;  // his march stands there; it can go there
    int64_t CdTime = 0;                                 // until then no march can go on from it: world seconds
    int64_t AttackCdTime = 0;                           // that of the point that he holds, if this one is next to it

    bool Status() const;  // the fight has begun
    std::string GetName() const;
    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return !Status(); }
};

class ToySoliderHqDefTileModel : public ToySoliderHqBaseTileModel {
public:
    explicit ToySoliderHqDefTileModel(WorldMapSystem& system)
        : ToySoliderHqBaseTileModel(system, EnumTileType::TOY_SOLDIER_HQ_DEF) {}
};

class ToySoliderHqTransferTileModel : public ToySoliderHqBaseTileModel {
public:
    explicit ToySoliderHqTransferTileModel(WorldMapSystem& system)
        : ToySoliderHqBaseTileModel(system, EnumTileType::TOY_SOLDIER_HQ_TRANSFER) {}
};

class BigMapToySoldierHqBottomeHud : public BigMapSimpleNameHudStyle {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;
};

class ToySoliderHqTileRender : public ContestedTileRender<ToySoliderHqBaseTileModel, BigMapToySoldierHqBottomeHud> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const ToySoliderHqBaseTileModel& point) const override;
    void OnStateEnded() override {}  // nothing of the tile changes with these times
};

class BigMapToySoliderHqTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<ToySoliderHqBaseTileModel>& point);

private:
    void ShowPoint(const Ref<ToySoliderHqBaseTileModel>& point);
    void AddMarchButton();
    void SendTroopsOn();
    void CallTroopsHome();

    Ref<ToySoliderHqBaseTileModel> mPoint;
};
