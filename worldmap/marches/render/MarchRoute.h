#pragma once
// The straight way of a troop over the ground, on which it is slower inside the relic's zone.

#include <vector>

#include "engine/math/Vector.h"
#include "worldmap/TileType.h"

class BigMapLayer;
class MarchQueueEntry;

class MarchRoute {
public:
    MarchRoute() = default;
    MarchRoute(const Vector3& from, const Vector3& to, double relicSlowDown);

    Vector3 LerpPosition(float ratio) const;  // when that share of its time has passed

    // The points between which lines are drawn.
    static Vector3 EndAt(const BigMapLayer& map, int64_t locationId, EnumTileType type);
    static std::pair<Vector3, Vector3> EndsOf(const BigMapLayer& map, const MarchQueueEntry& march);

private:
    struct Key {
        Vector3 place;
        float ratio;  // of the whole time, when the troop is there
    };
    std::vector<Key> mKeys{Key{}};
};
