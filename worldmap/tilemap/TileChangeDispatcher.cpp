/*
 * Compares the old viewport with the new one, reports the ground that changed, and queues the
 * tiles still to appear. Update works through that queue over the next frames. mTiles records
 * which tiles have come in, so that only those are reported as going out.
 */
#include "worldmap/tilemap/TileChangeDispatcher.h"

#include "engine/core/Sort.h"
#include "engine/time/Clock.h"

namespace {
constexpr int32_t TileAddMaxBatchItemCount = 200;
constexpr double MaxDurationInFrameLoad = 0.05;  // seconds of real time
}  // namespace

void TileChangeDispatcher::OnRecalcTileContext(const TileMapUpdateContext& now) {
    // Replaced before the callbacks run, so IsGroundVisible already answers for the new viewport
    // in them.
    const TileMapUpdateContext before = std::exchange(mContext, now);
    before.ForEachVisible([&](RapidVector2Int cell) {
        if (now.IsVisible(cell)) return;
        OnGroundOut(cell);
        if (mTiles.erase(cell)) OnTileOut(cell);
    });
    now.ForEachVisible([&](RapidVector2Int cell) {
        if (!before.IsVisible(cell)) OnGroundIn(cell);
    });

    mWaiting.clear();
    now.ForEachVisible([&](RapidVector2Int cell) {
        if (!mTiles.contains(cell)) mWaiting.push_back(cell);
    });
    SortBy(mWaiting, [&](RapidVector2Int a, RapidVector2Int b) {
        return (a - now.Center).sqrMagnitude() > (b - now.Center).sqrMagnitude();
    });
}

void TileChangeDispatcher::Update() {
    const double start = Clock::RealTime();
    for (int32_t count = 0; count < TileAddMaxBatchItemCount && !mWaiting.empty(); ++count) {
        const RapidVector2Int cell = mWaiting.back();
        mWaiting.pop_back();
        mTiles.insert(cell);
        OnTileIn(cell);
        // The time is looked at after a tile, so a slow one can't keep the queue from moving on.
        if (Clock::RealTime() - start > MaxDurationInFrameLoad) break;
    }
}

void TileChangeDispatcher::Clear() {
    mContext = {};
    mTiles.clear();
    mWaiting.clear();
}
