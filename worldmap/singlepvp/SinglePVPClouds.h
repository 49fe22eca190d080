#pragma once
// The clouds over the battlefield of single players, where each sees only the surroundings of his city and of his
// explorer's paths. The ground asks here what lies under clouds when it comes into view (TileMapBridge::CloudsAt).

#include <map>
#include <unordered_map>

#include "engine/math/RapidVector2Int.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"

class MarchQueueEntry;

// The clouded quarters of a position: left and right by its x, up where y is smaller.
namespace SinglePVPCloudEnum {
constexpr int32_t L_U = 1, R_U = 2, L_D = 4, R_D = 8, Normal = 15;
}

class WorldMapSinglePVPCloudController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    bool HasCloud(RapidVector2Int logic) const { return CloudsAt(logic) != 0; }
    int32_t CloudsAt(RapidVector2Int logic) const;

    void ParsePushInit(const SFSObject& data);  // where his explorer has been
    void InitVisualField();                     // on entering the map
    void AddScoutPointsByMarchEntry(const MarchQueueEntry& march);
    void ScoutAt(const MarchQueueEntry& march, RapidVector2Int logic);  // while it moves
    void Clear();

private:
    void OpenPath(RapidVector2Int from, RapidVector2Int to);
    void OpenAround(RapidVector2Int center);
    void Open(RapidVector2Int place, int32_t stillClouded);

    std::map<int64_t, int64_t> mScoutedPoints;  // locations, by the time when his explorer was there
    // The clouded quarters of the places that he has seen; all others lie under clouds.
    std::unordered_map<RapidVector2Int, int32_t> mSeen;
};
