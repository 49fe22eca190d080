/*
 * Draws borders in small steps: tiles are put in mWaiting, and a timer takes some out each frame
 * and asks for the border that they have at that moment. As mWaiting is a set, a tile that changes
 * several times before its turn is drawn once. Renders move between mRunningRenders, by tile, and
 * mSpareRenders, which keeps detached ones for reuse.
 */
#include "worldmap/territory/influence/AreaInfluenceRenderManager.h"

#include "worldmap/scene/BigMapLayer.h"

void AreaInfluenceRenderManager::UpdateElementRender(RapidVector2Int tile) {
    mWaiting.insert(tile);
    ScheduleDrawing();
}

void AreaInfluenceRenderManager::UpdateAround(const TileSquare& changed) {
    const Ptr<BigMapLayer> map = mSystem.TargetLayer;
    if (!map) return;
    constexpr int32_t maxDistance = TileMapUpdateContext::Reach + 1;  // the tiles follow the middle up to a tile late
    const RapidVector2Int middle = map->CurrentViewportCenterLogicPos;
    // One tile more on each side, as the neighbours' borders change too: a change from 10 to 12
    // covers 9 to 13. Far from the view, first lies beyond last and the loops do nothing, so a
    // huge territory costs no more than the area around the screen.
    const RapidVector2Int first{std::max(changed.First.x - 1, middle.x - maxDistance),
                                std::max(changed.First.y - 1, middle.y - maxDistance)},
        last{std::min(changed.Last.x + 1, middle.x + maxDistance),
             std::min(changed.Last.y + 1, middle.y + maxDistance)};
    for (int32_t x = first.x; x <= last.x; ++x)
        for (int32_t y = first.y; y <= last.y; ++y)
            if (map->IsLogicPositionInViewport({x, y})) mWaiting.insert({x, y});
    ScheduleDrawing();
}

void AreaInfluenceRenderManager::ScheduleDrawing() {
    // One timer at a time. Draw disposes of it when nothing waits, so new tiles have to start it
    // again.
    if (!mWaiting.empty() && mNextFrame.IsDisposed()) mNextFrame = Timer::EveryFrame([this] { Draw(); });
}

void AreaInfluenceRenderManager::Draw() {
    // Tiles without a border count only towards the 300; the tenth border drawn ends the frame's
    // work sooner.
    constexpr int32_t tilesPerFrame = 300, bordersPerFrame = 10;
    int32_t drawn = 0;
    for (int32_t i = 0; i < tilesPerFrame && drawn < bordersPerFrame && !mWaiting.empty(); ++i) {
        const RapidVector2Int tile = *mWaiting.begin();
        mWaiting.erase(mWaiting.begin());
        const bool isInView = mSystem.TargetLayer && mSystem.TargetLayer->IsLogicPositionInViewport(tile);
        // A tile that left the view while it waited gets an empty border, which frees its render.
        const RangeRenderProperty border = isInView ? mBorderOf(tile) : RangeRenderProperty();
        if (border.Directions == 0) {
            RemoveRender(tile);
        } else {
            AddOrUpdateRender(tile, border);
            ++drawn;
        }
    }
    if (mWaiting.empty()) mNextFrame.Dispose();
}

void AreaInfluenceRenderManager::AddOrUpdateRender(RapidVector2Int tile, const RangeRenderProperty& border) {
    // For a new tile, operator[] adds an empty Ref, which is filled below from the spares or with
    // a new render.
    Ref<AreaRangeRender>& render = mRunningRenders[tile];
    if (!render && !mSpareRenders.empty()) {
        render = mSpareRenders.back();
        mSpareRenders.pop_back();
    }
    if (!render) render = Make<AreaRangeRender>(mSystem);
    render->AttachWithData(tile, border);
}

void AreaInfluenceRenderManager::RemoveRender(RapidVector2Int tile) {
    if (const auto gone = mRunningRenders.extract(tile)) mSpareRenders.emplace_back(gone.mapped())->Detach();
}

// Unlike RemoveRender, this keeps no renders for reuse.
void AreaInfluenceRenderManager::Clear() {
    mNextFrame.Dispose();
    mWaiting.clear();
    for (const auto& [tile, render] : std::exchange(mRunningRenders, {})) render->Detach();
    mSpareRenders.clear();
}
