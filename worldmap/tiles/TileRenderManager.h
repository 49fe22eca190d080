#pragma once
// The renders of the tiles in view. One whose tile has gone waits in its type's pool for the next.

#include <map>
#include <unordered_map>

#include "foundation/basic/pools/ObjectPool.h"
#include "worldmap/tiles/BaseTileRender.h"

class Camera;

class TileRenderManager : public Counted {
public:
    explicit TileRenderManager(WorldMapSystem& system) : mSystem(system) {}

    Ptr<BaseTileRender> GetRenderByModel(int64_t locationId) const;
    const std::unordered_map<int64_t, Ref<BaseTileRender>>& GetRunnningRenders() const { return mRunning; }
    // The render whose body is visible there: it may hide the ground of tiles behind it. None if only ground is
    // visible.
    Ptr<BaseTileRender> GetRenderSeenAt(const Camera& camera, Vector2 screenPoint) const;
    Ptr<BaseTileRender> AddOrUpdateRender(const Ref<BaseTileModel>& model, bool& isAdded);
    bool RemoveRender(int64_t locationId, bool isDelay);  // its place is free at once
    void Clear();

    std::string GetDebugDesc() const;  // how many are in use, and how many there are
    void Report(SystemDebugReport& report) const;
    std::vector<std::pair<EnumTileType, ObjectPoolStatistics>> CacheStatistics() const;

private:
    using Pool = ObjectPool<Ref<BaseTileRender>, EnumTileType>;

    Pool& EnsureGetRenderPool(EnumTileType type);
    Ref<BaseTileRender> NewRender(EnumTileType type);
    void Return(Ref<BaseTileRender> render);

    WorldMapSystem& mSystem;
    std::unordered_map<int64_t, Ref<BaseTileRender>> mRunning;  // by location id
    RefList<BaseTileRender> mLeaving;
    std::map<EnumTileType, Pool> mPools;
};
