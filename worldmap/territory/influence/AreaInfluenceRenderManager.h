#pragma once
// The borders between what alliances hold, drawn on the tiles in view. Tiles that came into view or changed their owner
// wait for their turn: some each frame, so that no frame has to draw the borders of a whole screen.

#include <unordered_map>
#include <unordered_set>

#include "engine/time/Timer.h"
#include "worldmap/territory/influence/InfluenceStorage.h"
#include "worldmap/tiles/AreaRangeRender.h"

class AreaInfluenceRenderManager {
public:
    // What to draw on a tile; nothing inside a territory and outside of all.
    using BorderOf = Function<RangeRenderProperty, RapidVector2Int>;
    AreaInfluenceRenderManager(WorldMapSystem& system, BorderOf borderOf)
        : mSystem(system), mBorderOf(std::move(borderOf)) {}

    void UpdateElementRender(RapidVector2Int tile);
    void UpdateAround(const TileSquare& changed);  // the tiles beside it, too
    void RemoveRender(RapidVector2Int tile);
    void Clear();

    size_t Count() const { return mRunningRenders.size(); }
    size_t WaitingCount() const { return mWaiting.size(); }

private:
    void ScheduleDrawing();
    void Draw();
    void AddOrUpdateRender(RapidVector2Int tile, const RangeRenderProperty& border);

    WorldMapSystem& mSystem;
    const BorderOf mBorderOf;
    std::unordered_set<RapidVector2Int> mWaiting;
    std::unordered_map<RapidVector2Int, Ref<AreaRangeRender>> mRunningRenders;
    RefList<AreaRangeRender> mSpareRenders;
    SerialDisposable mNextFrame;
};
