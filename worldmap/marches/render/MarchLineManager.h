#pragma once
// Draws the marches while the map is shown: a troop for each, and a line for all that share a road.

#include <map>
#include <tuple>

#include "engine/reactive/ReactiveMap.h"
#include "worldmap/marches/MarchQueueEntry.h"

class GoPool;
class MarchLineProperty;
class MarchTroopRender;

class MarchLineManager {
public:
    explicit MarchLineManager(WorldMapSystem& system) : mSystem(system) {}

    void BindingRunningQueue(const ReactiveMap<std::string, Ref<MarchQueueEntry>>& marches);
    void UnbindRunningQueue();
    void FocusMarch(Ptr<MarchQueueEntry> march);                   // its panel opens, and the view follows it
    bool CancelFocusMarch();                                       // false: none was followed
    Ptr<MarchTroopRender> TroopOf(const std::string& uuid) const;  // none while it isn't on its way

private:
    void AddOrUpdateTroop(const Ref<MarchQueueEntry>& march);
    void RemoveTroop(const std::string& uuid);
    bool HasTroop(const MarchQueueEntry& march) const;
    void TickMove();

    WorldMapSystem& mSystem;
    OrderedMap<std::string, Ref<MarchTroopRender>> mRunningRenders;
    Ref<GoPool> mPool;
    DisposableGroup mBinding;
};

class MarchLineArrowPathManager {
public:
    explicit MarchLineArrowPathManager(WorldMapSystem& system) : mSystem(system) {}

    void AddMarchEntry(const MarchQueueEntry& march);  // one that has a line already is moved to its new road
    void RemoveMarchEntry(const MarchQueueEntry& march);
    void Clear();
    size_t LineCount() const { return mPaths.size(); }

private:
    using Key = std::tuple<int64_t, int64_t, int64_t>;  // from, to, and tenths of speed
    struct Path {
        int32_t marches = 0;
        Ref<MarchLineProperty> line;  // in the colour of the first
        Disposable stealth;
    };

    void Draw(Path& path, const MarchQueueEntry& march);

    WorldMapSystem& mSystem;
    std::map<Key, Path> mPaths;
    std::map<std::string, Key> mFiledUnder;  // by uuid: a record's times may have changed since
};
