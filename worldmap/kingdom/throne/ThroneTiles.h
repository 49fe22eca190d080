#pragma once
// A kingdom's thrones on its map: the big one in the middle, the turrets beside it, and the small ones around.

#include "worldmap/contested/ContestedTile.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/kingdom/throne/ThroneCalendar.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

// The big throne and the turrets, which share the times of their war.
class ThroneWarTileModel : public HaveOwnerTileModel, public ThroneCalendar, public IContestedTile {
public:
    using HaveOwnerTileModel::HaveOwnerTileModel;

    std::string Uid;          // of the holder
    std::string Pic = "301";  // that the king has chosen

    // Always: for other tiles "st" is the time from which they stand, here that of the war's preparations.
    bool IsValideToPresent() const override { return true; }
    void Parse(const IDataReader& reader) override;
    ContestState State() const override;
    bool IsShielded() const override { return ThroneCalendar::IsShielded(); }
};

class BigThroneTileModel : public ThroneWarTileModel {
public:
    explicit BigThroneTileModel(WorldMapSystem& system) : ThroneWarTileModel(system, EnumTileType::Throne) {}

    bool IsSetTime = true;             // the next war's time is settled
    int64_t SecondStageBeginTime = 0;  // of the war: world milliseconds
    int32_t LastSetTime = 0;           // until when the king can settle it: world seconds; 0 in an arena

    void Parse(const IDataReader& reader) override;
};

class TrebuchetTileModel : public ThroneWarTileModel {
public:
    explicit TrebuchetTileModel(WorldMapSystem& system) : ThroneWarTileModel(system, EnumTileType::Trebuchet) {}
};

class SmallThroneTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    explicit SmallThroneTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::SmallThrone) {}

    static constexpr int64_t StatusEndTimeMax = 1'900'000'000'000;  // a date in the far future: the state has no end
    EnumSmallThroneInfoType SmallThroneInfoType{};
    EnumSmallThroneInfoStatus SmallThroneInfoStatus{};
    int32_t Range = 0;          // the side of its square
    int64_t StatusEndTime = 0;  // world milliseconds

    std::string ThroneName() const;
    ContestState State() const override;
    bool IsShielded() const override { return SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Protect; }
    void Parse(const IDataReader& reader) override;  // paints the ground around it, too
};
