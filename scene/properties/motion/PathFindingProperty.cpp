#include "scene/properties/motion/PathFindingProperty.h"

#include <array>

#include "engine/math/Round.h"

namespace {

constexpr int maxTries = 120;
constexpr int32_t margin = 20;          // of the search round the box of start and end
constexpr float step = 1.2f;            // in world units
constexpr float nearEnd = step * 1.5f;  // so near to the end, the search is over

float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

bool IsWithin(float distance, const Vector3& a, const Vector3& b) {
    return std::abs(a.x - b.x) <= distance && std::abs(a.z - b.z) <= distance;
}

// The moves to try, as x and z in steps: the longer way first, then aside, then back. If the end lies straight ahead,
// both sides are tried, step * step aside instead of one step: the paths depend on it.
std::array<Vector2, 8> MovesTowards(float dx, float dz) {
    const float towardsX = std::abs(dx) > step ? Sign(dx) : 0, towardsZ = std::abs(dz) > step ? Sign(dz) : 0;
    const bool alongX = std::abs(dx) > std::abs(dz);
    const float ahead = alongX ? towardsX : towardsZ, across = alongX ? towardsZ : towardsX;
    const float aside = across != 0 ? across : step;
    std::array<Vector2, 8> moves = {{{ahead, across},
                                     {ahead, 0},
                                     {ahead, -aside},
                                     {0, aside},
                                     {0, -aside},
                                     {-ahead, 0},
                                     {-ahead, -aside},
                                     {-ahead, aside}}};
    if (!alongX)
        for (Vector2& move : moves) std::swap(move.x, move.y);
    return moves;
}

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

    Search(start, end);
    if (path.empty()) return;  // shut in: the next ReturnFirst finds nothing, and ends it
    finished = false;
    next = 1;                              // the unit stands on the first one
    if (path.size() > 1) path.pop_back();  // usually the last step lies beside the end
    path.push_back(end);
}

void PathFindingProperty::Search(const Vector3& start, const Vector3& end) {
    path.push_back(start);
    Vector3 current = start;
    for (int tries = 0; tries < maxTries; ++tries) {
        const bool hasMoved = Step(current, end);
        if (hasMoved && IsWithin(nearEnd, current, end)) return;
        if (hasMoved) continue;
        if (path.empty()) return;
        current = path.back();  // out of a dead end
        path.pop_back();
    }
}

// False if every way on is barred.
bool PathFindingProperty::Step(Vector3& current, const Vector3& end) {
    if (const size_t cell = area.CellOf(current); cell < area.closed.size()) area.closed[cell] = true;
    if (IsWithin(step, current, end)) {
        current = end;
        return true;
    }
    for (const Vector2& move : MovesTowards(end.x - current.x, end.z - current.z)) {
        const Vector3 position(current.x + step * move.x, current.y, current.z + step * move.y);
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
