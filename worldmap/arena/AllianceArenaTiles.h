/*
 * Declares the arena's buildings as contested tiles: one shared model, a renderer and a pop-up.
 * The centre and the bases differ in the tile type that they hand to the shared model, and the
 * name and the body are chosen by that type. Parse writes the status and its end time, which State
 * and IsShielded then read.
 */
#pragma once
// The buildings of the alliances' battle: one centre and its bases.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"

class AllianceArenaTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    using HaveOwnerTileModel::HaveOwnerTileModel;

    // Uses the small thrones' statuses, so that ContestState::Of can judge both. Protect replaces
    // the sent status while protection lasts.
    EnumSmallThroneInfoStatus SmallThroneInfoStatus{};
    int32_t Range = 0;          // as sent; nothing reads it
    // Belongs to the status above: the end of protection if Parse found the building protected,
    // otherwise the sent end_time.
    int64_t StatusEndTime = 0;  // world milliseconds

    std::string Name() const;
    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Protect; }
};

class AllianceArenaCenterTileModel : public AllianceArenaTileModel {
public:
    explicit AllianceArenaCenterTileModel(WorldMapSystem& system)
        : AllianceArenaTileModel(system, EnumTileType::ALLIANCE_ARENA_CENTER) {}
};

class AllianceArenaBaseTileModel : public AllianceArenaTileModel {
public:
    explicit AllianceArenaBaseTileModel(WorldMapSystem& system)
        : AllianceArenaTileModel(system, EnumTileType::ALLIANCE_ARENA_BASE) {}
};

class AllianceArenaRender : public ContestedTileRender<AllianceArenaTileModel, void> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const AllianceArenaTileModel& building) const override;
};

class BigMapAllianceArenaView : public BigMapThroneTileView {
public:
    // Takes the centre as well as a base, since both are AllianceArenaTileModels.
    static void Open(const Ref<AllianceArenaTileModel>& model);

private:
    void ShowBuilding(const Ref<AllianceArenaTileModel>& model);
};
