#include "scene/properties/motion/PathFindingProperty.h"

#include "engine/math/Round.h"

namespace {

constexpr int maxTries = 120;
constexpr int32_t margin = 20;  // of the search round the box of start and end
constexpr float step = 1.2f;
constexpr float nearEnd = step * 1.5f;  // so near to the end, the search is over

float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

}  // namespace

void PathFindingProperty::FindPath(const Vector3& start, const Vector3& end) {
    path.clear();
    next = 0;
    const int32_t width = std::abs(Truncate32(end.x - start.x)), depth = std::abs(Truncate32(end.z - start.z));
    if (width <= 1 && depth <= 1) {
        path.push_back(end);
        finished = false;
        return;
    }
    area.x = std::min(start.x, end.x) - margin;
    area.z = std::min(start.z, end.z) - margin;
    area.row = depth + 2 * margin;
    area.closed.assign(static_cast<size_t>(width + 2 * margin) * static_cast<size_t>(area.row), false);

    path.push_back(start);
    Vector3 current = start;
    bool reached = false;
    for (int tries = 0; tries < maxTries && !reached; ++tries) {
        if (Step(current, end)) {
            reached = std::abs(current.x - end.x) <= nearEnd && std::abs(current.z - end.z) <= nearEnd;
        } else {
            if (path.empty()) return;  // shut in: the next ReturnFirst finds nothing, and ends it
            current = path.back();
            path.pop_back();
        }
    }
    if (path.empty()) return;
    finished = false;
    next = 1;                              // the unit stands on the first one
    if (path.size() > 1) path.pop_back();  // usually the last step lies beside the end
    path.push_back(end);
}

bool PathFindingProperty::Step(Vector3& current, const Vector3& end) {
    if (const size_t cell = area.CellOf(current); cell < area.closed.size()) area.closed[cell] = true;
    const float dx = end.x - current.x, dz = end.z - current.z;
    if (std::abs(dx) <= step && std::abs(dz) <= step) {
        current = end;
        return true;
    }
    // Tries the longer way first, then aside, then back. If the end lies straight ahead, it tries both sides, and goes
    // step * step aside instead of one step: the paths depend on it.
    const float aheadX = std::abs(dx) > step ? Sign(dx) : 0, aheadZ = std::abs(dz) > step ? Sign(dz) : 0;
    const bool alongX = std::abs(dx) > std::abs(dz);
    const float ahead = alongX ? aheadX : aheadZ;
    const float aside = alongX ? (aheadZ != 0 ? aheadZ : step) : (aheadX != 0 ? aheadX : step);
    const Vector2 moves[] = {{ahead, alongX ? aheadZ : aheadX},
                             {ahead, 0},
                             {ahead, -aside},
                             {0, aside},
                             {0, -aside},
                             {-ahead, 0},
                             {-ahead, -aside},
                             {-ahead, aside}};
    for (const Vector2& move : moves) {
        const float x = alongX ? move.x : move.y, z = alongX ? move.y : move.x;
        const Vector3 position(current.x + step * x, current.y, current.z + step * z);
        if (!IsAvailable(position)) continue;
        path.push_back(position);
        current = position;
        return true;
    }
    return false;
}

// Both coordinates are truncated separately, so a few cells share a number. The paths depend on that.
size_t PathFindingProperty::Area::CellOf(const Vector3& place) const {
    const int32_t cell = Truncate32(place.z - z) + Truncate32((place.x - x) * static_cast<float>(row));
    return cell < 0 ? closed.size() : static_cast<size_t>(cell);
}

bool PathFindingProperty::IsAvailable(const Vector3& place) {
    const size_t cell = area.CellOf(place);
    if (cell >= area.closed.size() || area.closed[cell]) return false;
    if (!map || map->IsNodeAvailable(place.x, place.z)) return true;
    area.closed[cell] = true;
    return false;
}

std::optional<Vector3> PathFindingProperty::ReturnFirst() {
    if (HasNode()) return path[next++];
    finished = true;
    return {};
}

void PathFindingProperty::ReturnAll() {
    finished = true;
    path.clear();
    next = 0;
}
