#pragma once
// The bunkers on the map of the battle league. BattleLeagueDataProvider knows how they are joined.

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/core/tiles/TileModels.h"

// Whether his alliance holds the ground there: the league lets him use no other.
bool IsOnOwnLeagueGround(RapidVector2Int place);

class BattleLeagueTileModel : public HaveOwnerTileModel, public IContestedTile {
public:
    explicit BattleLeagueTileModel(WorldMapSystem& system)
        : HaveOwnerTileModel(system, EnumTileType::BATTLE_LEAGUE_BUILD) {}

    int32_t Index = 0, Range = 0;                       // its number, and the side of its ground
    int64_t ReadyTimeStamp = 0, FightEndTimeStamp = 0;  // world seconds
    ReactiveProperty<EnumBattleLeagueStatus> BattleLeagueStatus;
    std::vector<int32_t> ConnectedList;  // its neighbours

    bool IsOccupied() const { return BattleLeagueStatus.Value() == EnumBattleLeagueStatus::PeaceTime; }
    bool IsSelfOrAlliance() const {
        return TileOwnerType == EnumTileOwnerType::PlayerSelf || TileOwnerType == EnumTileOwnerType::PlayerAlliance;
    }
    void Parse(const IDataReader& reader) override;
    void ResetOwnerType() override;
    ContestState State() const override;
    bool IsShielded() const override;

private:
    void SetStatus();
};

class BattleLeagueTileRender : public ContestedTileRender<BattleLeagueTileModel, void> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    TileAsset AssetOf(const BattleLeagueTileModel& bunker) const override;
};

class BattleLeagueTileView : public BigMapThroneTileView {
public:
    static void Open(const Ref<BattleLeagueTileModel>& model);

private:
    void ShowBunker(const Ref<BattleLeagueTileModel>& model);
};
