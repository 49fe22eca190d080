// Measures how long it takes to check whether 10,000 places lie on ground held by the player's side, in a league of 500
// areas. The peer is a bare set of the same cells. The areas need no work per frame.

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "player/PlayerSystem.h"
#include "worldmap/battleleague/BattleLeagueTile.h"

namespace {

void OwnGroundOfALeague(benchmark::State& state) {
    constexpr int32_t areas = 500, inARow = 25, apart = 20, range = 7;
    GameAtHome game;
    BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
    std::unordered_set<RapidVector2Int> cells;
    league.TileCount = areas;
    for (int32_t i = 0; i < areas; ++i) {
        const RapidVector2Int place{10 + i % inARow * apart, 10 + i / inARow * apart};
        const Ref<BattleLeagueTileModel> bunker = Make<BattleLeagueTileModel>(*Systems().WorldMap());
        bunker->LocationId = WorldMapSpec::LogicPositionToLocationId(place);
        bunker->Index = i + 1;
        bunker->Range = range;
        bunker->BattleLeagueStatus.SetValue(EnumBattleLeagueStatus::PeaceTime);
        bunker->TileOwnerType = EnumTileOwnerType::PlayerSelf;
        league.SetBattleLeagueConnectionData(*bunker);
        for (int32_t x = -range / 2 - 1; x <= range / 2; ++x)
            for (int32_t y = -range / 2 - 1; y <= range / 2; ++y) cells.insert(place + RapidVector2Int{x, y});
    }
    const auto count = [](const auto& isOwn) {
        constexpr int32_t side = 100;
        int32_t ownTiles = 0;
        for (int32_t x = 0; x < side; ++x)
            for (int32_t y = 0; y < side; ++y) ownTiles += isOwn(RapidVector2Int{x, y});
        benchmark::DoNotOptimize(ownTiles);
    };
    Beside(
        state, [&] { count([&](RapidVector2Int place) { return league.IsSelfAllianceOccupiedRange(place); }); },
        [&] { count([&](RapidVector2Int place) { return cells.contains(place); }); });
}
BENCHMARK(OwnGroundOfALeague);

}  // namespace
