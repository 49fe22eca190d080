#pragma once
// A battle unit's way round blocked ground: it looks ahead in steps toward its target, slides along what bars the way,
// and backs out of dead ends. After 120 tries it goes straight on from where it got to.

#include <optional>
#include <vector>

#include "engine/math/Vector.h"

class IPathFindingMapInterface {
public:
    virtual ~IPathFindingMapInterface() = default;
    virtual bool IsNodeAvailable(float x, float z) const = 0;
};

class PathFindingProperty {
public:
    void SetMap(const IPathFindingMapInterface* newMap) { map = newMap; }  // must outlive this
    void FindPath(const Vector3& start, const Vector3& end);

    bool HasNode() const { return next < path.size(); }
    std::optional<Vector3> ReturnFirst();      // the next place to go to
    void ReturnAll();                          // drops the path
    bool bFinish() const { return finished; }  // the path was used up or dropped

private:
    // The ground that a search may use, and which of its cells it has done with.
    struct Area {
        float x = 0, z = 0;
        int32_t row = 0;
        std::vector<bool> closed;
        size_t CellOf(const Vector3& place) const;  // beyond the end for a place outside
    };
    void Search(const Vector3& start, const Vector3& end);
    bool Step(Vector3& current, const Vector3& end);
    bool IsAvailable(const Vector3& place);

    const IPathFindingMapInterface* map = nullptr;
    std::vector<Vector3> path;
    size_t next = 0;
    Area area;
    bool finished = false;
};
