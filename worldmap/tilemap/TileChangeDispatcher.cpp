#include "worldmap/tilemap/TileChangeDispatcher.h"

#include "engine/core/Sort.h"
#include "engine/time/Clock.h"

namespace {
constexpr int32_t TileAddMaxBatchItemCount = 200;
constexpr double MaxDurationInFrameLoad = 0.05;  // seconds of real time
}  // namespace

void TileChangeDispatcher::OnRecalcTileContext(const TileMapUpdateContext& now) {
    const TileMapUpdateContext before = std::exchange(context, now);
    before.ForEachVisible([&](RapidVector2Int cell) {
        if (now.IsVisible(cell)) return;
        OnGroundOut(cell);
        if (tiles.erase(cell)) OnTileOut(cell);
    });
    now.ForEachVisible([&](RapidVector2Int cell) {
        if (!before.IsVisible(cell)) OnGroundIn(cell);
    });

    waiting.clear();
    now.ForEachVisible([&](RapidVector2Int cell) {
        if (!tiles.contains(cell)) waiting.push_back(cell);
    });
    SortBy(waiting, [&](RapidVector2Int a, RapidVector2Int b) {
        return (a - now.Center).sqrMagnitude() > (b - now.Center).sqrMagnitude();
    });
}

void TileChangeDispatcher::Update() {
    const double start = Clock::RealTime();
    for (int32_t count = 0; count < TileAddMaxBatchItemCount && !waiting.empty(); ++count) {
        const RapidVector2Int cell = waiting.back();
        waiting.pop_back();
        tiles.insert(cell);
        OnTileIn(cell);
        if (Clock::RealTime() - start > MaxDurationInFrameLoad) break;
    }
}

void TileChangeDispatcher::Clear() {
    context = {};
    tiles.clear();
    waiting.clear();
}
