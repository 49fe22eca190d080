#pragma once
// The renders of the tiles in view.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class ITileRender : public Counted {
public:
    virtual void ShowGuideHand() { Unbuilt(); }
};

class TileRenderManager : public Counted {
public:
    explicit TileRenderManager(WorldMapSystem& system) {}

    Ptr<ITileRender> GetRenderByModel(int64_t locationId) const { return Unbuilt(), nullptr; }
    void Clear() { Unbuilt(); }
    void Report(SystemDebugReport& report) const {
        Unbuilt();
    }  // "EffectCache", "StandaloneEffect", "RenderCache", the pools
};
